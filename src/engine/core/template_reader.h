#pragma once
#include <string>

class Object;

// Templates and scenes are written like this:
//
//     <object name="Shop" active="false">
//         <EnergyWindow price="Panel/Price" cells="Panel/A, Panel/B"/>
//         <object name="Panel" position="0,40">
//             <Image sprite="panel"/>
//             <object name="Price"> <Text text="0"/> </object>
//             <object template="Cell" name="A"/>
//
// An element named object is a child, any other a component, its attributes their fields. A reference is a
// path below the component's own object, from the outermost one with a leading "/", or another template with
// a leading "@": hitEffect="@Prefab/Sparks". Records and lists of them are elements below the component,
// named like the field. All that does not fit goes into one message, and the rest is built.
Object *readTemplate(const std::string &file, const std::string &text);
