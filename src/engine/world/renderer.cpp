#include "engine/world/renderer.h"
#include <algorithm>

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
