#pragma once
#include "engine/draw/font.h"
#include "engine/draw/theme.h"
#include "engine/ui/layout.h"
#include "engine/ui/selectable.h"

class Text;

// The pieces from which plain windows are put together. All are patterns: they come to a scene as copies.
namespace PlainParts {

inline constexpr float ScrollBar = 12; // the room that its bar takes at a view's right side

Object &child(Object &parent, const std::string &name);
void prefer(Object &object, Vec2 size, Vec2 flexible = {});
void goWith(Object &frame, Component &widget); // no frame without something in it
template<class Layout> Layout &layout(Object &object, float padding, float spacing)
{
    auto &made = object.add<Layout>();
    made.padding = {padding, padding, padding, padding};
    made.spacing = {spacing, spacing};
    return made;
}

Text &words(Object &parent, const std::string &name, const std::string &text, float size = Theme::TextSize,
            Color color = Theme::Text, TextAlign align = TextAlign::MiddleLeft);
void caption(Object &parent, const std::string &text);
// A game with a class of its own for its buttons makes them here.
inline Button &(*addButton)(Object &object) = [](Object &object) -> Button & { return object.add<Button>(); };
void dressButton(Object &object, const std::string &text, const char *sprite = "button");

// A view that scrolls what is put into the object that it returns, in one column or in several.
Object &scrolling(Object &parent, const std::string &name, int columns = 1);
// A control's own nodes; it is there already.
void dressSlider(Object &object);
void dressToggle(Object &object, const std::string &text);
void dressDropdown(Object &object);
void dressInput(Object &object, const std::string &placeholder);

}
