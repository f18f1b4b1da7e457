/*
 * What renderers share: looking up a material's values and keywords, laying frost and snow over a
 * surface, and copying a renderer into a still object by way of its field tables.
 */
#include "engine/world/renderer.h"
#include "engine/world/sight.h"
#include <algorithm>

COMPONENT(Renderer)

float Material::get(const std::string &value) const
{
    // A missing value reads as 0 and isn't added, so asking never changes how materials compare.
    const auto found = values.find(value);
    return found == values.end() ? 0 : found->second;
}

void Material::setKeyword(const std::string &keyword, bool on)
{
    // Removed first even when switched on, so a keyword is never listed twice.
    std::erase(keywords, keyword);
    if (on)
        keywords.push_back(keyword);
}

Sight::Surface inWeather(Sight::Surface surface, const Material &material)
{
    if (!material.isShader("snow"))
        return surface;
    const float frost = clamp(material.get("_FrostHeight"), 0, 1);
    // Full frost goes 70% of the way to the ice: a red of 100 becomes 152.
    const auto pale = [&](uint8_t own, float ice) { return uint8_t(lerp(float(own), ice, frost * 0.7f)); };
    const Color own = surface.color;
    surface.color = {pale(own.r, 175), pale(own.g, 222), pale(own.b, 255), own.a};
    surface.glow = std::max(surface.glow, frost * 0.4f);
    surface.shine = std::max(surface.shine, frost);
    surface.snow = clamp(material.get("_SnowHeight"), 0, 1);
    return surface;
}

const FieldTable &Renderer::commonFields() const
{
    static const FieldTable table("material, sortingOrder", this, material, sortingOrder);
    return table;
}

Object &Renderer::still() const
{
    Object &made = Object::make(name());
    made.layer = object().layer;
    made.setWorld(object().world());
    // Made by its class's name, so the twin has this one's own type and the same fields in both
    // tables.
    auto &twin = static_cast<Renderer &>(made.add(*ClassInfo::find(className())));
    for (const FieldTable *table : {&commonFields(), &fields()})
        for (const Field &field : *table)
            field.type->copy(field.in(&twin), field.in(this));
    // Comes after the fields, for state that they don't hold; by default it does nothing.
    twin.keepPose(*this);
    return made;
}
