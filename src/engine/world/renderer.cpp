#include "engine/world/renderer.h"
#include <algorithm>

COMPONENT(Renderer)

float Material::get(const std::string &value) const
{
    const auto found = values.find(value);
    return found == values.end() ? 0 : found->second;
}

void Material::setKeyword(const std::string &keyword, bool on)
{
    std::erase(keywords, keyword);
    if (on)
        keywords.push_back(keyword);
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
    auto &twin = static_cast<Renderer &>(made.add(*ClassInfo::find(className())));
    for (const FieldTable *table : {&commonFields(), &fields()})
        for (const Field &field : *table)
            field.type->copy(field.in(&twin), field.in(this));
    twin.keepPose(*this);
    return made;
}
