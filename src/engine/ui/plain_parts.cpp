/*
 * Builds the object trees of plain controls: a node comes from child(), gets its image or text,
 * and tells a surrounding layout its size through prefer(). Both prefer() and goWith() write to
 * the one LayoutElement of an object, so they can be combined in either order. The dress functions
 * for slider, toggle, dropdown and input field look up the control on the object and link the new
 * nodes to it, so that component must be added first; dressButton() needs none.
 */
#include "engine/ui/plain_parts.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"

namespace PlainParts {

constexpr float ControlHeight = 48;

Object &child(Object &parent, const std::string &name)
{
    Object &made = Object::makePattern(name, &parent);
    made.add<RectTransform>().fit();
    return made;
}

// Sets both values anew: a later call without a share takes back an earlier one. A size of -1
// leaves that direction to the content.
void prefer(Object &object, Vec2 size, Vec2 flexible)
{
    auto &element = object.getOrAdd<LayoutElement>();
    element.preferred = size;
    element.flexible = flexible;
}

void goWith(Object &frame, Component &widget)
{
    frame.getOrAdd<LayoutElement>().with = *widget.widget();
    if (auto image = frame.get<Image>())
        image->setBlocksPointer(false); // where it was, something else may lie
}

Text &words(Object &parent, const std::string &name, const std::string &text, float size, Color color,
            TextAlign align)
{
    auto &made = child(parent, name).add<Text>();
    made.set(text);
    made.setFontSize(size);
    made.setColor(color);
    made.setAlign(align);
    return made;
}

void caption(Object &parent, const std::string &text)
{
    words(parent, "Caption", text, Theme::SmallSize, Theme::DimText);
}

// May run before or after the button component is added. The name "Text" matters: dressDropdown()
// and PlainWindow::arrange() find the label by it.
void dressButton(Object &object, const std::string &text, const char *sprite)
{
    prefer(object, {-1, ControlHeight + 4});
    object.getOrAdd<Image>().setSprite(sprite);
    Text &label = words(object, "Text", text, Theme::TextSize, Theme::Text, TextAlign::MiddleCenter);
    // Stretched first, because the next line takes its margin off the size that this gives.
    label.rect().stretch();
    label.rect().setSize(label.rect().size() - Vec2{16, 4});
    label.setBestFit(true);
}

// A part of the control that lies over its whole rectangle, less a margin at each side.
static Object &overlay(Object &object, const std::string &name, float side, float edge)
{
    Object &made = child(object, name);
    auto &rect = *made.get<RectTransform>();
    rect.stretch();
    // The margin counts twice, once for each side: 5 and 5 in a well of 30 by 30 leave 20 by 20.
    rect.setSize(rect.size() - Vec2{2 * side, 2 * edge});
    return made;
}

static LayoutGroup &columnsOf(Object &object, int count)
{
    if (count == 1) {
        auto &column = layout<VerticalLayout>(object, 0, 16);
        column.expandWidth = true;
        return column;
    }
    auto &grid = layout<GridLayout>(object, 0, 12);
    // Zero replaces the default of 100 by 100, so that the columns share the width and rows follow
    // their highest child.
    grid.cellSize = {};
    grid.columns = count;
    grid.spans = true;
    return grid;
}

Object &scrolling(Object &parent, const std::string &name, int columns)
{
    Object &view = child(parent, name), &inside = child(view, "Content");
    auto &rect = *inside.get<RectTransform>();
    // Held at the view's upper edge with the pivot there too, so the content grows downward as its
    // layout sets the height.
    rect.setAnchors({0, 1}, {1, 1});
    rect.setPivot({0.5f, 1});
    const Rect room = view.get<RectTransform>()->rect();
    // Starts as wide as the view and without height; fitHeight below supplies that.
    rect.setInParent({room.x, room.top(), room.w, 0});
    LayoutGroup &group = columnsOf(inside, columns);
    group.padding = {0, ScrollBar, 0, 6}; // the last shadow is seen
    group.fitHeight = true;
    view.add<ScrollView>().content = rect;
    return inside;
}

void dressSlider(Object &object)
{
    prefer(object, {-1, 34});
    overlay(object, "Track", 0, 10).add<Image>().setSprite("well");
    auto &slider = *object.get<Slider>();
    Object &fillArea = overlay(object, "Fill Area", 2, 12), &fill = child(fillArea, "Fill");
    fill.add<Image>().setSprite("bar");
    // The margin of 12 is half of the handle's width of 24, so a handle centred on either end of
    // this area stays within the control.
    Object &handleArea = overlay(object, "Handle Area", 12, 0), &handle = child(handleArea, "Handle");
    handle.add<Image>().setSprite("knob");
    slider.fill = fill.get<RectTransform>();
    slider.handle = handle.get<RectTransform>();
    slider.handle->setSize({24, 24});
    // Comes last, when both parts are linked and the handle has its size.
    slider.place();
}

// A box with a mark in it, and the words behind.
void dressToggle(Object &object, const std::string &text)
{
    prefer(object, {-1, ControlHeight});
    object.add<Image>().setSprite("panel");
    Object &well = child(object, "Well");
    well.add<Image>().setSprite("well");
    auto &place = *well.get<RectTransform>();
    place.setAnchor({0, 0.5f});
    place.setSize({30, 30});
    place.setAnchoredPosition({27, 0});
    Object &mark = overlay(well, "Mark", 5, 5);
    mark.add<Image>().setSprite("check");
    object.get<Toggle>()->mark = mark;
    // 26 are taken off at both sides and the rest moves right by 26: 52 stay free at the left for
    // the well, none at the right.
    Text &label = overlay(object, "Text", 26, 2).add<Text>();
    label.rect().setAnchoredPosition({26, 0});
    label.set(text);
    label.setBestFit(true);
}

void dressDropdown(Object &object)
{
    dressButton(object, "");
    // Works only after dressButton(), which made this node.
    object.get<Dropdown>()->label = object.find("Text")->get<Text>();
    Object &sign = child(object, "Sign");
    sign.add<Image>().setSprite("arrow down");
    auto &place = *sign.get<RectTransform>();
    place.setAnchor({1, 0.5f});
    place.setSize({20, 20});
    place.setAnchoredPosition({-24, 0});
}

void dressInput(Object &object, const std::string &placeholder)
{
    prefer(object, {-1, ControlHeight});
    object.add<Image>().setSprite("well");
    auto &field = *object.get<InputField>();
    // Both texts cover the same area, so typed words appear where the placeholder stood.
    for (const bool isLabel : {true, false}) {
        Text &made = overlay(object, isLabel ? "Text" : "Placeholder", 12, 2).add<Text>();
        made.setColor(isLabel ? Theme::Text : Theme::DimText);
        made.set(isLabel ? "" : placeholder);
        (isLabel ? field.label : field.placeholder) = made;
    }
}

}
