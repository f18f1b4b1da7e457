#include "engine/core/resources.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/plain_parts.h"
#include "engine/ui/readable.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include <array>

// What a class lists and its template does not give: a widget for each field, a button for each operation, in
// groups that are laid out like a window. So each window can be opened, read and pressed from the day on
// which its class exists.

namespace {

using namespace PlainParts;

constexpr int ListLength = 6; // where neither the class nor the template tells it
constexpr int MostNested = 3;

class Plain {
public:
    Plain(Component &owner, int depth = 0)
        : owner(owner), depth(depth), isBare(owner.object().childCount() == 0)
    {
    }
    void complete();

private:
    // From top to bottom.
    enum Section { Pictures, Facts, Controls, Groups, Buttons, Sections };

    void makeWindow();
    Object &section(Section section);

    void completeField(const FieldType &type, void *field, const std::string &name);
    void completeList(const FieldType &type, void *field, const std::string &name);
    Component *make(const ClassInfo &info, const std::string &name);
    Object &cell(Section section, const std::string &name);
    Object &box(const std::string &name);

    void completeOperation(const Operation &operation);
    Object &control(const std::string &name);
    Button &buttonFor(const Operation &operation, const std::string &name, const std::string &label);

    Component &owner;
    const int depth; // how many others it lies in
    const bool isBare;
    Object *content = nullptr, *header = nullptr, *footer = nullptr;
    std::array<Object *, Sections> sections{};
    std::vector<Button *> buttons; // of fields: they serve the operations of the same name
};

// --- The window

// A panel in the middle, as high as its content; it scrolls once that is too much. What an authored template
// left open stands at the lower edge.
void Plain::makeWindow()
{
    Object &object = owner.object();
    if (isBare)
        object.getOrAdd<RectTransform>().stretch();
    Object &frame = child(object, "Plain");
    frame.get<RectTransform>()->stretch();
    layout<VerticalLayout>(frame, 24, 0).align = isBare ? TextAlign::MiddleCenter : TextAlign::LowerCenter;
    Object &panel = child(frame, "Panel");
    prefer(panel, {1040, -1});
    panel.add<Image>().setSprite("window");
    layout<VerticalLayout>(panel, 24, 16).expandWidth = true;
    if (isBare) {
        header = &child(panel, "Header");
        layout<HorizontalLayout>(*header, 0, 12).align = TextAlign::MiddleLeft;
        const Text &title =
            words(*header, "Title", readable(owner.className()), Theme::TitleSize, Theme::Gold);
        prefer(title.object(), {-1, -1}, {1, 0});
    }
    content = &scrolling(panel, "Body");
    footer = &scrolling(panel, "Footer");
}

Object &Plain::section(Section section)
{
    struct Grid {
        const char *name;
        Vec2 cell;
        int columns, columnsNested;
    };
    static constexpr Grid grids[Sections] = {{"Pictures", {116, 0}, 0, 0},
                                             {"Facts", {0, 0}, 2, 1},
                                             {"Controls", {0, 0}, 2, 1},
                                             {"Groups", {0, 0}, 2, 1},
                                             {"Buttons", {0, 52}, 4, 1}};
    if (!content && depth == 0)
        makeWindow();
    if (!sections[section]) {
        Object &above = section == Buttons && footer ? *footer : content ? *content : owner.object();
        sections[section] = &child(above, grids[section].name);
        auto &grid = layout<GridLayout>(*sections[section], 0, 12);
        grid.cellSize = grids[section].cell;
        grid.columns = depth ? grids[section].columnsNested : grids[section].columns;
    }
    return *sections[section];
}

// --- Fields

void Plain::completeField(const FieldType &type, void *field, const std::string &name)
{
    if (type.kind == FieldType::List)
        return completeList(type, field, name);
    if (type.kind == FieldType::Record)
        for (const Field &inner : type.fields(field))
            completeField(*inner.type, inner.in(field), name + "_" + std::string(inner.name));
    if (type.kind != FieldType::Reference || type.reference(field).target())
        return;
    const ClassInfo *info = ClassInfo::find(type.name);
    if (type.name == "Object")
        type.reference(field) = AnyRef(&box(name));
    else if (info && info->make)
        type.reference(field) = AnyRef(make(*info, name));
}

void Plain::completeList(const FieldType &type, void *field, const std::string &name)
{
    const auto kind = type.element().kind;
    if (kind != FieldType::Reference && kind != FieldType::Record)
        return;
    if (type.size(field) == 0)
        type.resize(field, ListLength);
    for (size_t i = 0; i < type.size(field); ++i)
        completeField(type.element(), type.at(field, i), name + std::to_string(i));
}

// With its name in small letters above what it holds.
Object &Plain::cell(Section section, const std::string &name)
{
    Object &made = child(this->section(section), name);
    layout<VerticalLayout>(made, 0, 2).expandWidth = true;
    caption(made, readable(name));
    return made;
}

// For what the code puts into it, or a mark that it shows and hides.
Object &Plain::box(const std::string &name)
{
    Object &made = child(section(Groups), name);
    made.add<Image>().setSprite("panel");
    layout<VerticalLayout>(made, 12, 8);
    caption(made, readable(name));
    return made;
}

Component *Plain::make(const ClassInfo &info, const std::string &name)
{
    // A class of the game may derive from a widget: what it is, is asked of one that is thrown away.
    const std::unique_ptr<Component> sample = info.make();
    const auto is = [&]<class T>(T *) { return dynamic_cast<const T *>(sample.get()) != nullptr; };
    const std::string label = readable(name);

    if (is((Text *)nullptr))
        return &child(cell(Facts, name), "Value").add(info);
    if (is((Graphic *)nullptr)) {
        Object &picture = child(cell(Pictures, name), "Picture");
        prefer(picture, {96, 96});
        Component &made = picture.add(info);
        if (auto *image = picture.get<Image>())
            image->setSprite(label);
        return &made;
    }
    if (is((Button *)nullptr)) {
        Object &button = child(section(Buttons), name);
        Component &made = button.add(info);
        dressButton(button, label);
        buttons.push_back(button.get<Button>());
        return &made;
    }
    if (is((Selectable *)nullptr)) {
        Object &control = child(cell(Controls, name), "Control");
        Component &made = control.add(info);
        if (control.get<Slider>())
            dressSlider(control);
        else if (control.get<Toggle>())
            dressToggle(control, label);
        else if (control.get<Dropdown>())
            dressDropdown(control);
        else if (control.get<InputField>())
            dressInput(control, label);
        return &made;
    }
    if (is((ScrollView *)nullptr)) {
        Object &inside = scrolling(box(name), "View");
        return inside.parent()->get<ScrollView>();
    }
    if (is((RectTransform *)nullptr))
        return box(name).get<RectTransform>();
    // A part of the game with widgets of its own, or something that cannot be seen.
    const bool lists = sample->fields().size() + sample->operations().size() > 0;
    Component &made = (lists ? box(name) : child(section(Groups), name)).add(info);
    if (lists && depth < MostNested)
        Plain(made, depth + 1).complete();
    return &made;
}

// --- Operations

static bool closes(const std::string &name)
{
    static constexpr std::string_view words[] = {"Close", "Return", "Back", "Exit", "Hide", "Cancel"};
    return std::find(std::begin(words), std::end(words), name) != std::end(words);
}

Object &Plain::control(const std::string &name)
{
    return child(cell(Controls, name), "Control");
}

Button &Plain::buttonFor(const Operation &operation, const std::string &name, const std::string &label)
{
    for (Button *button : buttons)
        if (readable(button->name()) == label)
            return *button;
    const bool isWayOut = closes(readable(operation.name));
    section(Buttons);
    Object &object = child(isWayOut && header ? *header : section(Buttons), name);
    dressButton(object, label);
    if (isWayOut)
        prefer(object, {150, 48});
    return object.add<Button>();
}

void Plain::completeOperation(const Operation &operation)
{
    const std::string name(operation.name), label = readable(name);
    const Call call{owner.object(), name, ""};
    if (std::holds_alternative<bool>(operation.takes)) {
        Object &object = control(name);
        object.add<Toggle>().onChanged.push_back(call);
        return dressToggle(object, label);
    }
    if (std::holds_alternative<float>(operation.takes)) {
        Object &object = control(name);
        object.add<Slider>().onChanged.push_back(call);
        return dressSlider(object);
    }
    if (std::holds_alternative<std::string>(operation.takes)) {
        Object &object = control(name);
        object.add<InputField>().onEnded.push_back(call);
        return dressInput(object, label);
    }
    if (!std::holds_alternative<int>(operation.takes)) {
        buttonFor(operation, name, label).onClick.push_back(call);
        return;
    }
    Choice numbers{operation.name, 0, 0};
    for (const Choice &choice : owner.choices())
        if (choice.operation == operation.name)
            numbers = choice;
    for (int i = numbers.first; i <= numbers.last; ++i) {
        const std::string number = std::to_string(i);
        const std::string words = numbers.first == numbers.last ? label : label + " " + number;
        buttonFor(operation, name + number, words).onClick.push_back({owner.object(), name, number});
    }
}

void Plain::complete()
{
    for (const FieldTable *table : {&owner.commonFields(), &owner.fields()})
        for (const Field &field : *table)
            completeField(*field.type, field.in(&owner), std::string(field.name));
    if (isBare || depth)
        for (const auto operations : {owner.commonOperations(), owner.operations()})
            for (const Operation &operation : operations)
                completeOperation(operation);
    for (Object *section : sections)
        if (section)
            section->toBack();
}

// One without a file stands alone on an object of its own name.
bool isAskedByName(const Component &component)
{
    const Object &object = component.object();
    return !object.parent() && object.childCount() == 0 && object.name() == component.className();
}

void complete(Component &component)
{
    if (auto *rect = component.as<RectTransform>())
        rect->fit();
    else if (const auto *widget = component.as<Widget>())
        widget->rect().fit();
    else if (component.wantsPlain() || isAskedByName(component))
        Plain(component).complete();
}

const bool completes = (Resources::completePlain = complete, true);

} // namespace
