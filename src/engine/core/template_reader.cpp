/*
 * Builds a pattern from XML in two passes. The first walks the elements, makes or finds the
 * objects and components they mean, and notes them with their nodes in `fillings`. The second
 * gives the values, so a value may name an object that stands further down in the file. Open
 * references are bound after that, and the placing and finishing hooks run last. A part written in
 * the file gets a reader of its own, which shares the gaps and the parts read before it. Aliases
 * lie in one map by object address, so they are copied and forgotten together with the objects.
 */
#include "engine/core/template_reader.h"
#include "engine/core/resources.h"
#include "engine/core/template_fields.h"
#include <algorithm>

namespace {

// What a part lets its users write: a word stands for "Child", "Child.attribute" or "Class.field".
using Aliases = std::map<std::string, std::string, std::less<>>;
using OwnParts = std::map<std::string, std::shared_ptr<const Object>, std::less<>>;

// Beside the patterns, not in them: the copies that the game makes have no use for it. Those that templates
// make share the aliases of their part.
std::unordered_map<const Object *, std::shared_ptr<const Aliases>> &allAliases()
{
    // Never destroyed, so dropTemplate can still reach it while static objects go at exit.
    static auto &all = *new std::unordered_map<const Object *, std::shared_ptr<const Aliases>>;
    return all;
}

// Empty when the object has no such alias. The view points into the stored map and is sure to hold
// only until the aliases of this object change.
std::string_view aliasOf(const Object &object, std::string_view word)
{
    const auto aliases = allAliases().find(&object);
    if (aliases == allAliases().end())
        return {};
    const auto found = aliases->second->find(word);
    return found == aliases->second->end() ? std::string_view() : found->second;
}

void addAliases(pugi::xml_node node, const Object &object)
{
    if (!node.child("alias"))
        return;
    // The map may be shared with the part and its other copies, so it is copied, changed and put
    // back. Written in place, the new words would turn up in all of them.
    std::shared_ptr<const Aliases> &all = allAliases()[&object];
    Aliases words = all ? *all : Aliases();
    for (const pugi::xml_node alias : node.children("alias"))
        for (const auto word : alias.attributes())
            words[word.name()] = word.value();
    all = std::make_shared<const Aliases>(std::move(words));
}

// Builds the objects first, and gives them their values when all are there.
class TemplateReader {
public:
    TemplateReader(TemplateFiles &files, OwnParts &ownParts) : files(files), ownParts(ownParts), fields(files)
    {
    }
    Object *read(pugi::xml_node root);

private:
    void readChild(pugi::xml_node node, Object &object);
    void readObject(pugi::xml_node node, Object &object);
    void readComponent(pugi::xml_node node, const ClassInfo &info, Object &object);
    const Object *partFor(pugi::xml_node node);
    Object &make(pugi::xml_node node, const Object *part, Object *parent);
    Object *inheritedChild(Object &parent, std::string_view name) const;

    struct Filling {
        pugi::xml_node node;
        Object &object;
        Component *component; // none: the object's own attributes
    };
    void fill(const Filling &filling);
    void readAttributes(pugi::xml_node node, Object &object);
    void set(pugi::xml_node node, Object &object, std::string_view name, std::string_view value,
             int depth = 0);
    bool forward(pugi::xml_node node, Object &object, std::string_view to, std::string_view value, int depth);

    TemplateFiles &files;
    OwnParts &ownParts;
    TemplateFields fields;
    std::set<const Object *> fresh; // all others came with parts
    // Those that an element of this template has claimed; readComponent gives none of them out
    // twice.
    std::vector<Component *> components;
    // An object is added after its children, so what a parent says through an alias overrides what
    // the child's own element says.
    std::vector<Filling> fillings;
};

Object *TemplateReader::read(pugi::xml_node root)
{
    Object &made = make(root, partFor(root), nullptr);
    fields.outermost = &made;
    readObject(root, made);
    for (const Filling &filling : fillings)
        fill(filling);
    // After all fillings, so that a reference which a later filling sets is not bound by its name
    // first.
    for (Component *component : components)
        fields.bindByName(*component);
    if (TemplatePlacing::fit)
        TemplatePlacing::fit(made);
    if (Resources::finishComponent)
        for (Component *component : components)
            Resources::finishComponent(*component);
    return &made;
}

// --- Objects

void TemplateReader::readObject(pugi::xml_node node, Object &object)
{
    fields.written.insert(&object);
    for (const pugi::xml_node child : node.children())
        if (child.type() == pugi::node_element)
            readChild(child, object);
    // Its aliases are for those who use it.
    addAliases(node, object);
    // The attributes are read in the second pass and so do see the aliases just added; the tags of
    // the children were read without them.
    fillings.push_back({node, object, nullptr});
}

// A copy has the aliases of its pattern, not of one that lay here before.
void shareAliases(const Object &pattern, const Object &copy)
{
    // This has to go even when the pattern has aliases, since emplace would keep an entry that is
    // already there.
    allAliases().erase(&copy);
    if (const auto aliases = allAliases().find(&pattern); aliases != allAliases().end())
        allAliases().emplace(&copy, aliases->second);
    // Walks both trees in step, so it must run while the copy still has the same children in the
    // same order, before the template adds its own.
    for (size_t i = 0; i < pattern.children().size(); ++i)
        shareAliases(*pattern.children()[i], *copy.children()[i]);
}

// Where new children of the object go. With the alias inside="Content", an element written in a
// window lands under its Content; without one, or when the path leads nowhere, it lands in the
// object itself.
Object &insideOf(Object &object)
{
    const std::string_view path = aliasOf(object, "inside");
    Object *inside = path.empty() ? nullptr : findNearest(object, path);
    return inside ? *inside : object;
}

// The first meaning that fits wins: an alias of the object, then a class that can be made, then a
// part or a plain object. An alias therefore hides a class of the same name here.
void TemplateReader::readChild(pugi::xml_node node, Object &object)
{
    const std::string_view tag = node.name();
    if (tag == "alias")
        return;
    if (tag == "parts") {
        // The new reader keeps the part's claimed components and fillings apart from ours. A part
        // can use those above it, and one with a name already taken replaces the earlier, whose
        // copies stay.
        for (const pugi::xml_node part : node.children())
            ownParts[part.attribute("name").value()].reset(TemplateReader(files, ownParts).read(part),
                                                           dropTemplate);
        return;
    }
    // The element stands for an inner object: its attributes and children go there, and nothing is
    // made.
    if (const std::string_view path = aliasOf(object, tag); !path.empty())
        if (Object *meant = findNearest(object, path))
            return readObject(node, *meant);
    if (const ClassInfo *info = ClassInfo::find(tag); info && info->make)
        return readComponent(node, *info, object);

    const Object *part = partFor(node);
    if (!part && tag != "object")
        return files.gap(node, "no component " + std::string(tag));
    // A part makes a new object each time. Only an element without one can mean an object that is
    // there already, and then `times` is not looked at.
    if (Object *known = part ? nullptr : inheritedChild(object, node.attribute("name").value()))
        return readObject(node, *known);
    constexpr size_t plenty = 5000; // repeats within repeats end somewhere
    // With the name "row", times="3" makes row0, row1 and row2. 0 makes none and 500 makes 100. An
    // element met when 5000 fillings are noted is built once, whatever it asks for.
    const int times = fillings.size() < plenty ? std::min(node.attribute("times").as_int(1), 100) : 1;
    for (int i = 0; i < times; ++i) {
        Object &made = make(node, part, &insideOf(object));
        if (node.attribute("times"))
            made.setName(made.name() + std::to_string(i));
        readObject(node, made);
    }
}

// <mainButton> begins as parts/MainButton, unless the file has a part of this name. Those stay: nearly every
// window is made of them.
const Object *TemplateReader::partFor(pugi::xml_node node)
{
    // The attribute goes before the tag, and a path that leads nowhere does not fall back to it.
    if (const std::string path = node.attribute("template").value(); !path.empty()) {
        const Object *pattern = Resources::pattern(path);
        if (!pattern)
            files.gap(node, "no template " + path);
        return pattern;
    }
    const std::string_view name = node.name();
    if (const auto own = ownParts.find(name); own != ownParts.end())
        return own->second.get();
    std::string path = "parts/";
    const size_t first = path.size();
    path += name;
    // Part files begin with a capital, their tags with a small letter from a to z; another first
    // character can't mean one.
    if (name == "object" || path[first] < 'a' || path[first] > 'z')
        return nullptr;
    path[first] += 'A' - 'a';
    return Resources::has(path) ? Resources::keep(path) : nullptr;
}

Object &TemplateReader::make(pugi::xml_node node, const Object *part, Object *parent)
{
    Object &made = part ? part->copyPattern(parent) : Object::makePattern("", parent);
    if (part)
        shareAliases(*part, made);
    else
        allAliases().erase(&made), fresh.insert(&made);
    if (part && TemplatePlacing::loosen)
        TemplatePlacing::loosen(made);
    if (const auto name = node.attribute("name"))
        made.setName(name.value());
    return made;
}

// What came with a part is changed, not doubled.
Object *TemplateReader::inheritedChild(Object &parent, std::string_view name) const
{
    if (name.find('/') != name.npos)
        return findNearest(parent, name);
    // Fresh objects are passed over, so two <object name="a"> side by side become two objects,
    // while one that names a child of the part changes that child.
    for (const Object *above : {&parent, &insideOf(parent)})
        for (Object *child : above->children())
            if (!name.empty() && child->name() == name && !fresh.contains(child))
                return child;
    return nullptr;
}

void TemplateReader::readComponent(pugi::xml_node node, const ClassInfo &info, Object &object)
{
    Component *component = nullptr;
    // One that came with a part is changed, not doubled, also when it is of a class derived from this one.
    object.eachComponent([&](Component &each) {
        // Passing over the claimed ones lets two elements of one class change two inherited
        // components, or add what is lacking. Where several fit, the last one visited is taken.
        if (info.is(each) && std::ranges::count(components, &each) == 0)
            component = &each;
    });
    if (!component)
        component = &object.add(info);
    components.push_back(component);
    fillings.push_back({node, object, component});
}

// --- Values

void TemplateReader::fill(const Filling &filling)
{
    const auto &[node, object, component] = filling;
    if (!component)
        return readAttributes(node, object);
    // Starts from the present state, so without the attribute a component stays as its part had
    // it.
    bool enabled = component->enabled();
    if (const auto given = node.attribute("enabled"); given && !parseField(given.value(), enabled))
        files.gap(node, "\"" + std::string(given.value()) + "\" is no enabled");
    component->setEnabled(enabled);
    fields.read(node, *component);
}

// --- Attributes of objects

void TemplateReader::readAttributes(pugi::xml_node node, Object &object)
{
    // Docking sets all that the others then change.
    const auto turnOf = [](std::string_view name) {
        // Endings are compared, so "Title.position" has its turn too. The word counts as written:
        // an alias "spot" for "Title.position" goes in turn 1.
        return name.ends_with("dock") ? 0 : name.ends_with("margin") ? 2 : name.ends_with("position") ? 3 : 1;
    };
    for (int turn = 0; turn < 4; ++turn)
        for (const auto attribute : node.attributes())
            if (const std::string_view name = attribute.name();
                turnOf(name) == turn && name != "name" && name != "template" && name != "times")
                set(node, object, name, attribute.value());
}

TemplatePlacing::Outcome setOwn(Object &object, std::string_view name, std::string_view value)
{
    Place place = object.local();
    bool active = object.isActive(), fits = false;
    if (name == "tag")
        fits = parseField(value, object.tag);
    else if (name == "layer")
        fits = parseField(value, object.layer);
    else if (name == "active")
        fits = parseField(value, active);
    else if (name == "position")
        fits = parseField(value, place.position);
    else if (name == "scale")
        fits = parseField(value, place.scale);
    else if (Vec3 degrees; name == "rotation")
        fits = parseField(value, degrees), place.rotation = Quat::euler(degrees);
    else
        return TemplatePlacing::set ? TemplatePlacing::set(object, name, value) : TemplatePlacing::Unknown;
    // A word left to TemplatePlacing::set has returned above; writing `place` back after it would
    // undo what it changed.
    object.setActive(active);
    object.setLocal(place);
    return fits ? TemplatePlacing::Done : TemplatePlacing::Unfit;
}

// An alias of the part, a word of all objects, or a field of one of its components.
void TemplateReader::set(pugi::xml_node node, Object &object, std::string_view name, std::string_view value,
                         int depth)
{
    // With the alias label="Caption.text", label="Hi" becomes "Caption.text" in forward, which
    // finds the child Caption and calls set there with "text".
    const std::string_view alias = aliasOf(object, name);
    if (forward(node, object, alias.empty() ? name : alias, value, depth))
        return;
    const TemplatePlacing::Outcome outcome = setOwn(object, name, value);
    if (outcome == TemplatePlacing::Unfit)
        files.gap(node, "\"" + std::string(value) + "\" is no " + std::string(name));
    if (outcome != TemplatePlacing::Unknown)
        return;
    // The last component is asked first, and the search ends at the first one that knows the
    // field.
    const std::vector<Component *> all = object.allComponents();
    if (std::none_of(all.rbegin(), all.rend(),
                     [&](Component *each) { return fields.set(node, *each, name, value); }))
        files.gap(node, "an object has no " + std::string(name));
}

// To "Child.attribute", or to "Class.field" of a component that is added if need be.
bool TemplateReader::forward(pugi::xml_node node, Object &object, std::string_view to, std::string_view value,
                             int depth)
{
    // Each child entered adds one, so a chain passes through eight at most. Then the word is tried
    // as a plain attribute where it has arrived.
    constexpr int deepest = 8;
    const size_t point = to.find('.');
    if (point == to.npos || depth == deepest)
        return false;
    // Split at the first point: "A.B.size" goes to A, where "B.size" is split again.
    const std::string_view head = to.substr(0, point), rest = to.substr(point + 1);
    // A child goes before a class of the same name. The inner set notes its own gap, so the word
    // counts as dealt with even when nothing there took it.
    if (Object *child = findNearest(object, head))
        return set(node, *child, rest, value, depth + 1), true;
    const ClassInfo *info = ClassInfo::find(head);
    if (!info || !info->make)
        return false;
    const std::vector<Component *> all = object.allComponents();
    const auto known = std::ranges::find_if(all, [&](const Component *each) { return info->is(*each); });
    return fields.set(node, known == all.end() ? object.add(*info) : **known, rest, value);
}

void forgetAliases(const Object &pattern)
{
    allAliases().erase(&pattern);
    for (const Object *child : pattern.children())
        forgetAliases(*child);
}

} // namespace

void dropTemplate(Object *pattern)
{
    // Must come first, since it walks the children that destroyNow takes away.
    forgetAliases(*pattern);
    pattern->destroyNow();
}

Object *readTemplate(const std::string &file, std::string text)
{
    // Both must outlive the reader: its nodes point into the documents of `files`, and its copies
    // are made from `ownParts`. Those parts are dropped on return.
    TemplateFiles files;
    OwnParts ownParts;
    const pugi::xml_node root = files.open(file, std::move(text));
    Object *made = root ? TemplateReader(files, ownParts).read(root) : nullptr;
    files.report();
    return made;
}
