#include "engine/core/resources.h"
#include "engine/ui/canvas.h"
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
        : owner(owner), depth(depth), isBare(depth > 0 || owner.object().childCount() == 0)
    {
    }
    void complete();

private:
    // From top to bottom.
    enum Section { Pictures, Facts, Switches, Controls, Marks, Groups, Buttons, Sections };

    void makeWindow();
    void arrange();
    Object &section(Section section);

    void completeField(const FieldType &type, void *field, const std::string &name);
    void completeList(const FieldType &type, void *field, const std::string &name);
    Component *make(const ClassInfo &info, const std::string &name);
    Component *makeControl(const ClassInfo &info, const std::string &name);
    Component *makePart(const ClassInfo &info, const std::string &name);
    Object &cell(Section section, const std::string &name);
    Object &box(Section section, const std::string &name);

    void completeOperations();
    void completeOperation(const Operation &operation);
    void completeChoice(const Choice &choice);
    Button &button(const std::string &name, const std::string &label);
    template<class Control> Control &control(const std::string &name)
    {
        return static_cast<Control &>(*make(classInfo<Control>(), name));
    }

    Component &owner;
    const int depth; // how many others it lies in
    const bool isBare;
    Object *content = nullptr, *header = nullptr;
    std::array<Object *, Sections> sections{};
    std::vector<Button *> buttons; // they serve the operations of the same name
};

// --- The window

// A panel in the middle, as high as its content; it scrolls once that is too much. What an authored template
// left open stands at the lower edge.
void Plain::makeWindow()
{
    Object &object = owner.object();
    if (!content && depth)
        content = &object;
    if (content)
        return;
    if (isBare)
        object.getOrAdd<RectTransform>().stretch();
    Object &frame = child(object, "Plain");
    frame.get<RectTransform>()->stretch();
    layout<VerticalLayout>(frame, 24, 0).align = isBare ? TextAlign::MiddleCenter : TextAlign::LowerCenter;
    const size_t things = owner.fields().size() + owner.commonFields().size() + owner.operations().size();
    Object &panel = child(frame, "Panel");
    prefer(panel, {things > 10 ? 1080.f : 720.f, -1});
    panel.add<Image>().setSprite("window");
    auto &column = layout<VerticalLayout>(panel, 24, 16);
    column.padding.right -= ScrollBar;
    column.expandWidth = true;
    if (isBare) {
        header = &child(panel, "Header");
        auto &line = layout<HorizontalLayout>(*header, 0, 12);
        line.padding.right = ScrollBar;
        line.align = TextAlign::MiddleLeft;
        const Text &title =
            words(*header, "Title", readable(owner.className()), Theme::TitleSize, Theme::Gold);
        prefer(title.object(), {-1, -1}, {1, 0});
    }
    content = &scrolling(panel, "Body");
}

Object &Plain::section(Section section)
{
    struct Grid {
        const char *name;
        Vec2 cell;
        int columns, columnsNested;
    };
    static constexpr Grid grids[Sections] = {{"Pictures", {110, 0}, 0, 0}, {"Facts", {0, 0}, 3, 1},
                                             {"Switches", {0, 0}, 3, 1},   {"Controls", {0, 0}, 3, 1},
                                             {"Marks", {0, 0}, 3, 1},      {"Groups", {0, 0}, 3, 1},
                                             {"Buttons", {0, 52}, 4, 1}};
    if (!sections[section]) {
        makeWindow();
        const bool isFooter = section == Buttons && depth == 0; // stays while the rest scrolls
        Object &above = isFooter ? scrolling(*content->parent()->parent(), "Footer") : *content;
        sections[section] = &child(above, grids[section].name);
        auto &grid = layout<GridLayout>(*sections[section], 0, 12);
        grid.cellSize = grids[section].cell;
        grid.columns = depth ? grids[section].columnsNested : grids[section].columns;
        grid.spans = section != Pictures;
        grid.align = section == Buttons ? TextAlign::UpperCenter : TextAlign::UpperLeft;
    }
    return *sections[section];
}

// --- Fields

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
        type.reference(field) = AnyRef(&box(Marks, name));
    else if (info && info->make)
        type.reference(field) = AnyRef(make(*info, name));
}

void Plain::completeList(const FieldType &type, void *field, const std::string &name)
{
    if (!wantsWidgets(type, field))
        return;
    if (type.size(field) == 0)
        type.resize(field, ListLength);
    for (size_t i = 0; i < type.size(field); ++i)
        completeField(type.element(), type.at(field, i), name + std::to_string(i + 1));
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
Object &Plain::box(Section section, const std::string &name)
{
    Object &made = child(this->section(section), name);
    made.add<Image>().setSprite("panel");
    layout<VerticalLayout>(made, 12, 8).expandWidth = true;
    caption(made, readable(name));
    if (const ClassInfo *models = ClassInfo::find("ModelView")) // it lies above the widgets
        made.add(*models);
    return made;
}

Component *Plain::make(const ClassInfo &info, const std::string &name)
{
    // A class of the game may derive from a widget: what it is, one that is thrown away tells.
    const std::unique_ptr<Component> sample = info.make();
    const auto is = [&]<class... Kinds>(Kinds *...) { return (dynamic_cast<Kinds *>(sample.get()) || ...); };

    if (is((Text *)nullptr)) {
        Object &made = cell(Facts, name);
        made.add<Image>().setSprite("panel");
        made.get<VerticalLayout>()->padding = {12, 12, 6, 8};
        return &child(made, "Value").add(info);
    }
    if (is((Image *)nullptr, (RawImage *)nullptr)) {
        Object &made = child(section(Pictures), name), &picture = child(made, "Picture");
        layout<VerticalLayout>(made, 0, 4).align = TextAlign::UpperCenter;
        prefer(picture, {96, 96});
        if (is((RawImage *)nullptr))
            picture.add<Image>().setSprite("well");
        Component &shown = picture.add(info);
        if (auto *image = dynamic_cast<Image *>(&shown))
            image->setSprite(readable(name));
        caption(made, readable(name));
        return &shown;
    }
    if (is((Button *)nullptr)) {
        Object &made = child(section(Buttons), name);
        Component &button = made.add(info);
        dressButton(made, readable(name));
        buttons.push_back(made.get<Button>());
        return &button;
    }
    if (is((Toggle *)nullptr)) {
        Object &made = child(section(Switches), name);
        Component &toggle = made.add(info);
        dressToggle(made, readable(name));
        return &toggle;
    }
    if (is((Selectable *)nullptr))
        return makeControl(info, name);
    if (is((ScrollView *)nullptr)) {
        Object &inside = scrolling(box(Groups, name), "View"), &view = *inside.parent();
        inside.get<VerticalLayout>()->padding = {8, 8, 8, 8};
        view.add<Image>().setSprite("well");
        prefer(view, {1000, 280}); // a row of its own
        return view.get<ScrollView>();
    }
    if (is((RectTransform *)nullptr))
        return box(Groups, name).get<RectTransform>();
    if (is((LayoutGroup *)nullptr))
        return &child(box(Groups, name), "Content").add(info);
    return makePart(info, name);
}

Component *Plain::makeControl(const ClassInfo &info, const std::string &name)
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
Component *Plain::makePart(const ClassInfo &info, const std::string &name)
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
        Plain(made, depth + 1).complete();
    return &made;
}

// --- Operations

static bool isWayOut(const std::string &label)
{
    static constexpr std::string_view words[] = {"Close", "Return", "Back", "Exit", "Hide", "Cancel"};
    return std::find(std::begin(words), std::end(words), label) != std::end(words);
}

Button &Plain::button(const std::string &name, const std::string &label)
{
    for (Button *button : buttons)
        if (readable(button->name()) == label)
            return *button;
    makeWindow();
    if (header && isWayOut(label)) {
        Object &made = child(*header, name);
        dressButton(made, label);
        prefer(made, {140, 48});
        return made.add<Button>();
    }
    Object &made = child(section(Buttons), name);
    dressButton(made, label);
    buttons.push_back(&made.add<Button>());
    return *buttons.back();
}

// One small button for each number.
void Plain::completeChoice(const Choice &choice)
{
    Object &made = cell(Controls, std::string(choice.operation)), &row = child(made, "Numbers");
    layout<GridLayout>(row, 0, 8).cellSize = {52, 48};
    for (int i = choice.first; i <= choice.last; ++i) {
        Object &number = child(row, std::string(choice.operation) + std::to_string(i));
        dressButton(number, std::to_string(choice.first ? i : i + 1)); // players count from one
        number.add<Button>().onClick.push_back(
            {owner.object(), std::string(choice.operation), std::to_string(i)});
    }
}

void Plain::completeOperation(const Operation &operation)
{
    const std::string name(operation.name);
    for (const Choice &choice : owner.choices())
        if (choice.operation == name)
            return completeChoice(choice);
    // Without an argument of its own, a call passes on what the control tells.
    const Call call{owner.object(), name, ""};
    if (std::holds_alternative<bool>(operation.takes))
        return control<Toggle>(name).onChanged.push_back(call);
    if (std::holds_alternative<float>(operation.takes))
        return control<Slider>(name).onChanged.push_back(call);
    if (std::holds_alternative<std::string>(operation.takes))
        return control<InputField>(name).onEnded.push_back(call);
    const bool isNumber = std::holds_alternative<int>(operation.takes);
    button(name, readable(name)).onClick.push_back({owner.object(), name, isNumber ? "0" : ""});
}

// The class's own ones come first. One way out is enough, though its base may know others.
void Plain::completeOperations()
{
    bool hasWayOut = false;
    for (const auto operations : {owner.operations(), owner.commonOperations()})
        for (const Operation &operation : operations) {
            const bool leads = isWayOut(readable(operation.name));
            if (!leads || !hasWayOut || operations.data() == owner.operations().data())
                completeOperation(operation);
            hasWayOut |= leads;
        }
}

void Plain::complete()
{
    for (const FieldTable *table : {&owner.commonFields(), &owner.fields()})
        for (const Field &field : *table)
            completeField(*field.type, field.in(&owner), std::string(field.name));
    if (isBare)
        completeOperations();
    arrange();
}

// Few pictures stand beside the facts, and the first button is what the window is for.
void Plain::arrange()
{
    for (Object *section : sections)
        if (section)
            section->toBack();
    Object *pictures = sections[Pictures], *facts = sections[Facts];
    if (pictures && facts && pictures->childCount() <= 2 && facts->childCount() <= 8) {
        Object &top = child(*pictures->parent(), "Top");
        layout<HorizontalLayout>(top, 0, 16);
        top.setSiblingIndex(pictures->siblingIndex());
        pictures->setParent(&top);
        facts->setParent(&top);
        prefer(*pictures, {float(pictures->childCount()) * 122 - 12, -1});
        prefer(*facts, {0, -1}, {1, 0});
        facts->get<GridLayout>()->columns = depth ? 1 : 2;
    }
    if (!buttons.empty() && depth == 0) {
        buttons.front()->get<Image>()->setSprite("button-main");
        buttons.front()->object().find("Text")->get<Text>()->setColor(
            Theme::buttonText(Theme::ButtonState::Idle, Theme::ButtonKind::Main));
    }
}

// One without a file stands alone on an object of its own name.
bool isAskedByName(const Component &component)
{
    const Object &object = component.object();
    const ClassInfo *asked = ClassInfo::find(object.name()); // a class may be known by other names, too
    return !object.parent() && object.childCount() == 0 && asked && asked->is(component);
}

void complete(Component &component)
{
    if (auto *rect = component.as<RectTransform>())
        rect->fit();
    else if (const auto *widget = component.widget())
        widget->rect().fit();
    else if (component.wantsPlain() || isAskedByName(component))
        Plain(component).complete();
}

// Code that fills a window asks for sizes before the first frame has laid it out.
void layOut(Object &pattern)
{
    auto *rect = pattern.get<RectTransform>();
    const Vec2 screen = Canvas::screenSize();
    if (rect && rect->anchorMin() != rect->anchorMax())
        rect->fitInto({-screen.x / 2, -screen.y / 2, screen.x, screen.y});
    LayoutGroup::layOutPattern(pattern);
}

const bool hooks = (Resources::completePlain = complete, Resources::layOut = layOut, true);

} // namespace
