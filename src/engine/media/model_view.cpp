#include "engine/media/model_view.h"
#include "engine/draw/painter.h"
#include "engine/draw/picture.h"
#include "engine/world/world_picture.h"

COMPONENT(ModelView)

void ModelView::frame()
{
    if (hasFigures()) // and they move
        changed();
}

void ModelView::paint(Painter &painter) const
{
    const Rect area = rect().rect();
    const auto pixels = [&](float length) {
        return length > 0 ? int(std::min(length * painter.pixelsPerUnit(), 4096.f)) : 0;
    };
    const int width = pixels(area.w), tall = pixels(area.h);
    if (width <= 0 || tall <= 0 || !hasFigures())
        return;
    if (!picture || picture->width() != width || picture->height() != tall)
        picture = std::make_shared<Picture>(width, tall);
    drawModel(*picture, object(), height);
    const float wide = area.h * 0.34f, low = wide / 6;
    const Rect shadow{area.center().x - wide / 2, area.y + area.h * 0.04f - low / 2, wide, low};
    painter.box(shadow, {.radius = low / 2, .fill = Color::hex(0x000000, 70), .rim = {}});
    painter.picture(area, *picture);
}
