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
    constexpr float feet = 0.04f; // how high in its picture a figure stands
    const Rect area = rect().rect();
    const auto pixels = [&](float length) {
        return length > 0 ? int(std::min(length * painter.pixelsPerUnit(), 4096.f)) : 0;
    };
    constexpr float reach = 1.2f; // a weapon that is raised may stand out above
    const Rect room{area.x, area.y - area.h * feet * (reach - 1), area.w, area.h * reach};
    const int width = pixels(room.w), tall = pixels(room.h);
    if (width <= 0 || tall <= 0 || !hasFigures())
        return;
    if (!picture || picture->width() != width || picture->height() != tall)
        picture = std::make_shared<Picture>(width, tall);
    drawModel(*picture, object(), height * reach);
    const float wide = area.h * 0.34f, low = wide / 6;
    const Rect shadow{area.center().x - wide / 2, area.y + area.h * feet - low / 2, wide, low};
    painter.box(shadow, {.radius = low / 2, .fill = Color::hex(0x000000, 70), .rim = {}});
    painter.picture(room, *picture);
}
