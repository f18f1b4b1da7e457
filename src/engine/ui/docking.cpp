// How templates place things without sums: dock, margin, size, width, height and gap.
#include "engine/core/template_reader.h"
#include "engine/ui/layout.h"

namespace {

enum Side { Low, Middle, High, Across };

struct Dock {
    std::string_view name;
    Side x, y;
};
constexpr Dock docks[] = {
    {"fill", Across, Across},     {"center", Middle, Middle},     {"top", Across, High},
    {"bottom", Across, Low},      {"left", Low, Across},          {"right", High, Across},
    {"top-left", Low, High},      {"top-center", Middle, High},   {"top-right", High, High},
    {"bottom-left", Low, Low},    {"bottom-center", Middle, Low}, {"bottom-right", High, Low},
    {"left-center", Low, Middle}, {"right-center", High, Middle},
};

using Axis = float Vec2::*;

void hang(RectTransform::Hanging &hanging, Axis axis, Side side)
{
    const float at = side == Across ? 0.5f : float(side) / 2;
    hanging.anchorMin.*axis = side == Across ? 0 : at;
    hanging.anchorMax.*axis = side == Across ? 1 : at;
    hanging.pivot.*axis = at;
    hanging.position.*axis = 0;
    if (side == Across)
        hanging.size.*axis = 0;
}

void keepAway(RectTransform::Hanging &hanging, Axis axis, float low, float high)
{
    const float at = hanging.anchorMin.*axis;
    if (at != hanging.anchorMax.*axis) {
        hanging.size.*axis = -low - high;
        hanging.position.*axis = lerp(low, -high, hanging.pivot.*axis);
    } else {
        hanging.position.*axis = at == 0 ? low : at == 1 ? -high : low - high;
    }
}

bool setDock(Object &object, RectTransform::Hanging &hanging, std::string_view value)
{
    const Dock *dock = std::ranges::find(docks, value, &Dock::name);
    if (dock == std::end(docks))
        return false;
    hang(hanging, &Vec2::x, dock->x);
    hang(hanging, &Vec2::y, dock->y);
    object.getOrAdd<LayoutElement>().ignore = true;
    return true;
}

bool setMargin(Object &, RectTransform::Hanging &hanging, std::string_view value)
{
    Padding margin;
    if (!parseField(value, margin))
        return false;
    keepAway(hanging, &Vec2::x, margin.left, margin.right);
    keepAway(hanging, &Vec2::y, margin.bottom, margin.top);
    return true;
}

// A number, "fit" for what its content needs, "fit 400" for no more than that, or "fill" and "fill 2" for
// shares of what a row or column leaves.
template<Axis axis> bool setLength(Object &object, RectTransform::Hanging &hanging, std::string_view value)
{
    auto &element = object.getOrAdd<LayoutElement>();
    element.most.*axis = -1;
    if (value.starts_with("fit ")) {
        element.preferred.*axis = -1;
        element.flexible.*axis = 0;
        return parseField(value.substr(4), element.most.*axis);
    }
    float length = value == "fit" ? -1 : 0, share = value == "fill";
    if (length == 0 && share == 0 &&
        !(value.starts_with("fill ") ? parseField(value.substr(5), share) : parseField(value, length)))
        return false;
    element.preferred.*axis = length;
    element.flexible.*axis = share;
    if (const auto layout = object.get<LayoutGroup>())
        (axis == &Vec2::x ? layout->fitWidth : layout->fitHeight) = length < 0;
    if (hanging.anchorMin.*axis != hanging.anchorMax.*axis)
        hang(hanging, axis, Middle);
    if (share > 0)
        element.ignore = false;
    else if (length >= 0)
        hanging.size.*axis = length;
    return true;
}

// "120,60", or "64" for a square.
bool setSize(Object &object, RectTransform::Hanging &hanging, std::string_view value)
{
    const size_t comma = value.find(',');
    return setLength<&Vec2::x>(object, hanging, value.substr(0, comma)) &&
           setLength<&Vec2::y>(object, hanging, value.substr(comma + 1));
}

bool setGap(Object &object, RectTransform::Hanging &, std::string_view value)
{
    const auto layout = object.get<LayoutGroup>();
    float gap = 0;
    if (!layout || !parseField(value, gap))
        return false;
    layout->spacing = {gap, gap};
    return true;
}

TemplatePlacing::Outcome setPlacing(Object &object, std::string_view attribute, std::string_view value)
{
    static constexpr std::pair<std::string_view, decltype(&setDock)> words[] = {
        {"dock", setDock}, {"margin", setMargin},          {"size", setSize},
        {"gap", setGap},   {"width", setLength<&Vec2::x>}, {"height", setLength<&Vec2::y>}};
    for (const auto &[word, set] : words)
        if (word == attribute) {
            auto &rect = object.getOrAdd<RectTransform>();
            RectTransform::Hanging hanging = rect.hanging();
            const bool fits = set(object, hanging, value);
            rect.hangLoosely(hanging);
            return fits ? TemplatePlacing::Done : TemplatePlacing::Unfit;
        }
    return TemplatePlacing::Unknown;
}

void loosenPart(Object &part)
{
    for (RectTransform *rect : part.getAllBelow<RectTransform>(true))
        rect->hangLoosely(rect->hanging());
}

void fitPattern(Object &pattern)
{
    for (Widget *widget : pattern.getAllBelow<Widget>(true))
        widget->rect();
    for (RectTransform *rect : pattern.getAllBelow<RectTransform>(true))
        rect->fit();
}

const bool placesTemplates = (TemplatePlacing::set = setPlacing, TemplatePlacing::loosen = loosenPart,
                              TemplatePlacing::fit = fitPattern, true);

} // namespace
