// The widgets that a plain window gives to the fields of its class.
#include "engine/core/mistakes.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/icon.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/plain_parts.h"
#include "engine/ui/plain_window.h"
#include "engine/ui/readable.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"

using namespace PlainParts;

static constexpr int ListLength = 6; // where neither the class nor the template tells it
static constexpr int MostNested = 3;

template<class... Kinds> static bool isAny(const Component &component)
{
    return (dynamic_cast<const Kinds *>(&component) || ...);
}

// So that a list of them fits into a row.
static bool isSmall(const FieldType &type)
{
    const ClassInfo *info = type.kind == FieldType::Reference ? ClassInfo::find(type.name) : nullptr;
    if (!info || !info->make)
        return type.name == "Object";
    return isAny<Text, Image, RawImage, Button, Toggle>(*info->make());
}

// By the template, all of it.
static bool isGiven(const FieldType &list, void *field)
{
    const FieldType &type = list.element();
    for (size_t i = 0; i < list.size(field); ++i)
        if (type.kind != FieldType::Reference || !type.reference(list.at(field, i)).target())
            return false;
    return true;
}

// Calls are left to whoever writes templates.
static bool wantsWidgets(const FieldType &type, const void *field)
{
    if (type.name == "Call" || type.kind == FieldType::Value)
        return false;
    if (type.kind == FieldType::List)
        return type.element().kind != FieldType::Value;
    if (type.kind == FieldType::Reference)
        return true;
    const FieldTable &inner = type.fields(field);
    return std::any_of(inner.begin(), inner.end(),
                       [&](const Field &each) { return wantsWidgets(*each.type, each.in(field)); });
}

void PlainWindow::completeField(const FieldType &type, void *field, const std::string &name)
{
    if (type.kind == FieldType::List)
        return completeList(type, field, name);
    if (type.kind == FieldType::Record)
        for (const Field &inner : type.fields(field))
            completeField(*inner.type, inner.in(field), name + "_" + std::string(inner.name));
    if (type.kind != FieldType::Reference || type.reference(field).target())
        return;
    if (!isBare)
        Mistakes::report("the template of " + owner.name() + " forgets the field " + name);
    const ClassInfo *info = ClassInfo::find(type.name);
    if (type.name == "Object")
        type.reference(field) = AnyRef(&mark(name));
    else if (info && info->make)
        type.reference(field) = AnyRef(make(*info, name));
}

void PlainWindow::completeList(const FieldType &type, void *field, const std::string &name)
{
    if (!wantsWidgets(type, field))
        return;
    if (type.size(field) == 0)
        type.resize(field, ListLength);
    else if (isGiven(type, field))
        return;
    if (isSmall(type.element())) {
        row = &child(box(Lists, name), "Row");
        auto &grid = layout<GridLayout>(*row, 0, 8);
        grid.cellSize = {Flow, 0};
        grid.spans = true;
    }
    for (size_t i = 0; i < type.size(field); ++i)
        completeField(type.element(), type.at(field, i), name + std::to_string(i + 1));
    row = nullptr;
}

// In a row the name stands above all, and the number is enough.
std::string PlainWindow::label(const std::string &name) const
{
    return row ? std::to_string(row->childCount()) : readable(name);
}

// With its name in small letters above what it holds.
Object &PlainWindow::cell(Section section, const std::string &name)
{
    Object &made = child(place(section), name);
    layout<VerticalLayout>(made, 0, 2).expandWidth = true;
    if (!row)
        caption(made, readable(name));
    return made;
}

// For what the code puts into it.
Object &PlainWindow::box(Section section, const std::string &name)
{
    Object &made = child(place(section), name);
    made.add<Image>().setSprite("panel");
    layout<VerticalLayout>(made, 12, 8).expandWidth = true;
    caption(made, label(name));
    if (const ClassInfo *models = ClassInfo::find("ModelView")) // it lies above the widgets
        made.add(*models);
    return made;
}

// A cell of a list is chosen: that is shown by a frame around the whole.
bool PlainWindow::isFrame(const std::string &name) const
{
    static constexpr std::string_view words[] = {"elect", "HighLight", "Highlight", "highLight"};
    return depth > 0 && !row && std::any_of(std::begin(words), std::end(words), [&](std::string_view word) {
               return name.find(word) != std::string::npos;
           });
}

Object &PlainWindow::frame(const std::string &name)
{
    Object &made = child(owner.object(), name);
    made.get<RectTransform>()->stretch();
    made.add<LayoutElement>().ignore = true;
    auto &look = made.add<Image>();
    look.setSprite("chosen");
    look.setBlocksPointer(false);
    return made;
}

// An object that the code shows and hides, or fills. In a row, stars and dots are drawn as what they are.
Object &PlainWindow::mark(const std::string &name)
{
    if (isFrame(name)) {
        Object &made = frame(name);
        made.setActive(false); // until the code says so
        return made;
    }
    const std::string is = readable(row ? row->parent()->name() : name);
    const std::string kind = is.substr(is.rfind(' ') + 1);
    const bool isDot = is.ends_with("ed dot") || is.ends_with("ed point"); // "Red dot", "Shop red point"
    if (!isDot && !(row && hasIcon(kind)))
        return box(Marks, name);
    Object &made = child(place(Marks), name);
    layout<HorizontalLayout>(made, row ? 0 : 12, 8).align = TextAlign::MiddleLeft;
    Object &sign = child(made, "Sign");
    prefer(sign, isDot ? Vec2{16, 16} : Vec2{36, 36});
    sign.add<Image>().setSprite(isDot ? "dot" : kind);
    made.setActive(!isDot);
    if (!row)
        caption(made, is.substr(0, is.find(" red ")));
    return made;
}

Component *PlainWindow::makeText(const ClassInfo &info, const std::string &name)
{
    Object &made = cell(Facts, name);
    made.add<Image>().setSprite(row ? "well" : "panel");
    made.get<VerticalLayout>()->padding = row ? Padding{8, 8, 4, 6} : Padding{12, 12, 6, 8};
    Component &value = child(made, "Value").add(info);
    goWith(made, value);
    return &value;
}

Component *PlainWindow::makePicture(const ClassInfo &info, const std::string &name)
{
    Object &made = child(place(Pictures), name), &picture = child(made, "Picture");
    layout<VerticalLayout>(made, 0, 4).align = TextAlign::UpperCenter;
    prefer(picture, row ? Vec2{72, 72} : Vec2{96, 96});
    Component &shown = picture.add(info);
    if (auto *image = dynamic_cast<Image *>(&shown))
        image->setSprite(readable(name));
    else
        made.add<Image>().setSprite("well");
    if (!row)
        caption(made, readable(name));
    goWith(made, shown);
    return &shown;
}

Component *PlainWindow::make(const ClassInfo &info, const std::string &name)
{
    // A class of the game may derive from a widget: what it is, one that is thrown away tells.
    const std::unique_ptr<Component> sample = info.make();
    if (isAny<Text>(*sample))
        return makeText(info, name);
    if (info.name == typeName<Image>() && isFrame(name))
        return frame(name).get<Image>();
    if (isAny<Image, RawImage>(*sample))
        return makePicture(info, name);
    if (isAny<Button>(*sample)) {
        Object &made = child(place(Buttons), name);
        Component &button = &info == &classInfo<Button>() ? addButton(made) : made.add(info);
        dressButton(made, label(name));
        if (!row)
            buttons.push_back(made.get<Button>());
        return &button;
    }
    if (isAny<Toggle>(*sample)) {
        Object &made = child(place(Switches), name);
        Component &toggle = made.add(info);
        dressToggle(made, label(name));
        return &toggle;
    }
    if (isAny<Selectable>(*sample))
        return makeControl(info, name);
    if (isAny<ScrollView>(*sample)) {
        Object &inside = scrolling(box(Groups, name), "View", depth ? 1 : 3), &view = *inside.parent();
        inside.get<LayoutGroup>()->padding = {8, 8 + ScrollBar, 8, 8};
        view.add<Image>().setSprite("well");
        prefer(view, {1000, 300}); // a row of its own
        return view.get<ScrollView>();
    }
    if (isAny<RectTransform>(*sample))
        return box(Groups, name).get<RectTransform>();
    if (isAny<LayoutGroup>(*sample))
        return &child(box(Groups, name), "Content").add(info);
    return makePart(info, name);
}

Component *PlainWindow::makeControl(const ClassInfo &info, const std::string &name)
{
    Object &control = child(cell(Controls, name), "Control");
    Component &made = control.add(info);
    if (control.get<Slider>())
        dressSlider(control);
    else if (control.get<Dropdown>())
        dressDropdown(control);
    else if (control.get<InputField>())
        dressInput(control, "...");
    return &made;
}

// A part of the game with widgets of its own, or one that does something to its object.
Component *PlainWindow::makePart(const ClassInfo &info, const std::string &name)
{
    // A cell that asks for its window means the one that it lies in.
    for (const Object *above = &owner.object(); above; above = above->parent())
        for (Component *component : above->allComponents())
            if (info.is(*component))
                return component;
    const std::unique_ptr<Component> sample = info.make();
    if (const ClassInfo *needed = ClassInfo::find(sample->needs()))
        return &make(*needed, name)->object().add(info);
    const FieldTable &fields = sample->fields();
    const bool isGroup = std::any_of(fields.begin(), fields.end(), [&](const Field &field) {
        return wantsWidgets(*field.type, field.in(sample.get()));
    });
    Component &made = box(isGroup ? Groups : Marks, name).add(info);
    if (isGroup && depth < MostNested)
        PlainWindow(made, depth + 1).complete();
    return &made;
}
