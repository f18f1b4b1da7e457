/*
 * Finds or adds an object's rectangle, and reports a new colour or material through changed() only
 * when it differs.
 */
#include "engine/ui/widget.h"

RectTransform &Widget::rect() const
{
    return object().getOrAdd<RectTransform>();
}

void Graphic::setColor(Color color)
{
    if (color_ == color)
        return;
    color_ = color;
    changed();
}

void Graphic::setMaterial(std::string material)
{
    if (material_ == material)
        return;
    material_ = std::move(material);
    changed();
}
