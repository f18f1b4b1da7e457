/*
 * Makes a window for a component from its own tables: fields that refer to nothing get widgets,
 * and on a bare object its operations get controls that call them. complete() runs the steps in
 * order: fields, operations, then arrange(). Widgets are put into sections, which section() makes
 * at first use; that in turn calls makeWindow() for the panel, so nothing is built before it is
 * needed. The list of buttons is shared: those made for fields are found again by operations of
 * the same name.
 */
#include "engine/ui/plain_window.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/plain_parts.h"
#include "engine/ui/readable.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"

using namespace PlainParts;

// Whether the object is bare is settled here, before children are added to it; asked later, the
// window's own nodes would count as an authored template. Nested parts are always bare.
PlainWindow::PlainWindow(Component &owner, int depth)
    : owner(owner), depth(depth), isBare(depth > 0 || owner.object().childCount() == 0)
{
}

// A panel in the middle, as high as its content; it scrolls once that is too much. What an authored template
// left open stands at the lower edge.
void PlainWindow::makeWindow()
{
    Object &object = owner.object();
    // A nested part gets no panel or header: its sections stand directly in its own object.
    if (!content && depth)
        content = &object;
    if (content)
        return;
    if (isBare)
        object.getOrAdd<RectTransform>().stretch();
    Object &frame = child(object, "Plain");
    frame.get<RectTransform>()->stretch();
    layout<VerticalLayout>(frame, 24, 0).align = isBare ? TextAlign::MiddleCenter : TextAlign::LowerCenter;
    // Counts what may need room: 11 entries give the wide panel, 10 still the narrow one.
    // Operations of the base are not counted.
    const size_t things = owner.fields().size() + owner.commonFields().size() + owner.operations().size();
    Object &panel = child(frame, "Panel");
    prefer(panel, {things > 10 ? 1080.f : 720.f, -1});
    panel.add<Image>().setSprite("window");
    auto &column = layout<VerticalLayout>(panel, 24, 16);
    // The scrolled content keeps the bar's room free itself. 12 here and 12 there make 24, the
    // same as at the left; the header adds its 12 for the same reason.
    column.padding.right -= ScrollBar;
    column.expandWidth = true;
    if (isBare) {
        header = &child(panel, "Header");
        auto &line = layout<HorizontalLayout>(*header, 0, 12);
        line.padding.right = ScrollBar;
        line.align = TextAlign::MiddleLeft;
        Text &title = words(*header, "Title", readable(owner.className()), Theme::TitleSize, Theme::Gold);
        title.setBold(true);
        // The title takes the width that is left, which moves the ways out to the right end.
        prefer(title.object(), {-1, -1}, {1, 0});
    }
    content = &scrolling(panel, "Body");
}

Object &PlainWindow::section(Section section)
{
    struct Grid {
        const char *name;
        Vec2 cell;
        int columns, columnsNested;
    };
    // Indexed by section, so the rows must keep the order of that enum.
    static constexpr Grid grids[Sections] = {{"Pictures", {110, 0}, 0, 0}, {"Facts", {0, 0}, 3, 1},
                                             {"Lists", {Flow, 0}, 0, 0},   {"Switches", {0, 0}, 3, 1},
                                             {"Controls", {0, 0}, 3, 1},   {"Marks", {Flow, 0}, 0, 0},
                                             {"Groups", {0, 0}, 3, 1},     {"Buttons", {0, 52}, 4, 1}};
    if (!sections[section]) {
        // Must come first: content is null until the window stands.
        makeWindow();
        const bool isFooter = section == Buttons && depth == 0; // stays while the rest scrolls
        // From the content up to its view and on to the panel, so the footer becomes a sibling of
        // the scrolling body.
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

// --- Operations

static bool isWayOut(const std::string &label)
{
    static constexpr std::string_view words[] = {"Close", "Return", "Back", "Exit", "Hide", "Cancel"};
    return std::find(std::begin(words), std::end(words), label) != std::end(words);
}

// Returns an existing button if its readable name is the same, so an operation is attached to the
// button that a field of that name already got. Ways out in the header are not entered in the
// list: they are neither found again nor taken for the main button.
Button &PlainWindow::button(const std::string &name, const std::string &label)
{
    for (Button *button : buttons)
        if (readable(button->name()) == label)
            return *button;
    // The header exists only after this, so it has to precede the test.
    makeWindow();
    if (header && isWayOut(label)) {
        Object &made = child(*header, name);
        dressButton(made, label);
        // Replaces the size that dressButton() asked for.
        prefer(made, {140, 48});
        return addButton(made);
    }
    Object &made = child(section(Buttons), name);
    dressButton(made, label);
    buttons.push_back(&addButton(made));
    return *buttons.back();
}

// Players count from one. What goes below zero leads back and forth.
static std::string labelOf(const Choice &choice, int number)
{
    // Only the range from -1 to 1 gets arrows. A range from 0 to 4 is labelled 1 to 5, while the
    // calls still pass 0 to 4.
    if (choice.first == -1 && choice.last == 1)
        return number < 0 ? "<size=36>\u2039</size>" : "<size=36>\u203A</size>";
    return std::to_string(choice.first == 0 ? number + 1 : number);
}

// One small button for each number.
void PlainWindow::completeChoice(const Choice &choice)
{
    Object &made = cell(Controls, std::string(choice.operation)), &numbers = child(made, "Numbers");
    layout<GridLayout>(numbers, 0, 8).cellSize = {52, 48};
    for (int i = choice.first; i <= choice.last; ++i) {
        // Zero would lead nowhere in a range that starts below it: -1 to 1 gives two buttons.
        if (i == 0 && choice.first < 0)
            continue;
        Object &number = child(numbers, std::string(choice.operation) + std::to_string(i));
        dressButton(number, labelOf(choice, i));
        addButton(number).onClick.push_back(
            {owner.object(), std::string(choice.operation), std::to_string(i)});
    }
}

template<class Control> Control &PlainWindow::control(const std::string &name)
{
    // The cast holds because make() returns the component that it added from this same class info.
    return static_cast<Control &>(*make(classInfo<Control>(), name));
}

// Declared choices go before the type of the argument. Otherwise a bool gets a toggle, a float a
// slider and a string an input field; the rest get a button.
void PlainWindow::completeOperation(const Operation &operation)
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
    // A button has no value to pass on, so a number without choices is called with 0.
    const bool isNumber = std::holds_alternative<int>(operation.takes);
    button(name, readable(name)).onClick.push_back({owner.object(), name, isNumber ? "0" : ""});
}

// The class's own ones come first. One way out is enough, though its base may know others.
void PlainWindow::completeOperations()
{
    bool hasWayOut = false;
    for (const auto operations : {owner.operations(), owner.commonOperations()})
        for (const Operation &operation : operations) {
            const bool leads = isWayOut(readable(operation.name));
            // The class's own ways out are all kept. One of the base is left out once any was
            // seen: with an own "Close", a "Hide" of the base gets no button.
            if (!leads || !hasWayOut || operations.data() == owner.operations().data())
                completeOperation(operation);
            hasWayOut |= leads;
        }
}

// Fields go first so that button() can find what they made, and arrange() goes last because it
// needs all sections filled.
void PlainWindow::complete()
{
    for (const FieldTable *table : {&owner.commonFields(), &owner.fields()})
        for (const Field &field : *table)
            completeField(*field.type, field.in(&owner), std::string(field.name));
    if (isBare)
        completeOperations();
    arrange();
}

// Few pictures stand beside the facts, and the first button is what the window is for.
void PlainWindow::arrange()
{
    // Sections came into being in the order of the fields; moving each in turn gives them one
    // fixed order. This precedes the sibling index read below.
    for (Object *section : sections)
        if (section)
            section->toBack();
    Object *pictures = sections[Pictures], *facts = sections[Facts];
    if (pictures && facts && pictures->childCount() <= (depth ? 1 : 2) && facts->childCount() <= 12) {
        Object &top = child(*pictures->parent(), "Top");
        layout<HorizontalLayout>(top, 0, 16);
        // Read while the pictures still stand in their old parent, so the new row takes their
        // place.
        top.setSiblingIndex(pictures->siblingIndex());
        pictures->setParent(&top);
        facts->setParent(&top);
        // Cells of 110 with gaps of 12: two pictures need 2 * 122 - 12 = 232.
        prefer(*pictures, {float(pictures->childCount()) * 122 - 12, -1});
        // Asks for no width but takes what the pictures leave, hence also fewer columns than
        // usual.
        prefer(*facts, {0, -1}, {1, 0});
        facts->get<GridLayout>()->columns = depth ? 1 : 2;
    }
    if (!buttons.empty() && depth == 0) {
        // Relies on dressButton() having given each listed button its image and its "Text" child.
        buttons.front()->get<Image>()->setSprite("button-main");
        buttons.front()->object().find("Text")->get<Text>()->setColor(
            Theme::buttonText(Theme::ButtonState::Idle, Theme::ButtonKind::Main));
    }
}
