#pragma once
#include <string>
#include <string_view>

class Object;

// Makes a pattern of a template or a scene, written as docs/templates.md tells. All that does not fit goes
// into one message, and the rest is built.
Object *readTemplate(const std::string &file, std::string text);
void dropTemplate(Object *pattern); // its copies stay

// What the canvas adds to the language: the core knows no rectangles.
struct TemplatePlacing {
    enum Outcome { Unknown, Done, Unfit };
    static inline Outcome (*set)(Object &object, std::string_view attribute,
                                 std::string_view value) = nullptr;
    static inline void (*loosen)(Object &part) = nullptr; // places and sizes are meant from the anchors again
    static inline void (*fit)(Object &pattern) = nullptr; // and follow their parents
};
