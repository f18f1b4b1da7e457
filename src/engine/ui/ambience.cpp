#include "engine/ui/ambience.h"
#include "engine/core/resources.h"
#include "engine/draw/lanes.h"
#include "engine/draw/picture.h"
#include "engine/draw/scenery.h"
#include "engine/world/world_picture.h"
COMPONENT(Ambience)
COMPONENT(Backdrop)

const Scenery &Ambience::around(const Object &object)
{
    const Ref<Ambience> ambience = object.getAbove<Ambience>();
    return ambience && ambience->place ? *ambience->place : Scenery::all().front();
}

bool parseField(std::string_view text, const Scenery *&value)
{
    for (const Scenery &scenery : Scenery::all())
        if (scenery.name == text)
            return value = &scenery, true;
    return false;
}

void formatField(const Scenery *value, std::string &out)
{
    out += value ? value->name : "";
}

// Each time half of a pixel becomes its neighbours'.
static void soften(Picture &picture, int times)
{
    for (const int last = picture.height() - 2; times > 0; --times) {
        const Picture sharp = picture;
        for (int y = 1; y < last; ++y)
            changeRow(picture.row(y), 1, picture.width() - 1, [&](int x, Pixels own) {
                const auto at = [&](int aside, int down) {
                    return load<Pixels>(sharp.row(y + down) + x + aside);
                };
                const Ints half = Ints{} + 128;
                return mix(own, mix(mix(at(-1, 0), at(1, 0), half), mix(at(0, -1), at(0, 1), half), half),
                           half);
            });
    }
}

// Out of focus, and dim where most texts stand: so it may be small.
static Picture photographOf(const Scenery &place)
{
    constexpr float AtTop = 1, AtFoot = 0.72f;
    const auto scene = Resources::borrow("backdrops/" + std::string(place.name));
    if (!scene)
        return Picture::broken();
    if (place.isStage)
        return photograph(*scene, 1280, 720);
    Picture picture = photograph(*scene, 640, 360).reduced(1);
    soften(picture, 3);
    for (int y = 0; y < picture.height(); ++y) {
        const Ints light = Ints{} + int(256 * lerp(AtTop, AtFoot, float(y) / float(picture.height())));
        changeRow(picture.row(y), 0, picture.width(),
                  [&](int, Pixels pixels) { return scaled(pixels, light) | 0xFF000000; });
    }
    picture.touch();
    return picture;
}
static const bool isPhotographer = (Scenery::photograph = photographOf, true);

void Backdrop::paint(Painter &painter) const
{
    const Rect area = rect().rect();
    if (area.w <= 0 || area.h <= 0)
        return;
    const Picture &picture = Ambience::around(object()).picture();
    const float wider = area.w / area.h * float(picture.height()) / float(picture.width());
    const Vec2 seen{std::min(1.f, wider), std::min(1.f, 1 / wider)};
    painter.picture(area, picture,
                    {.part = {(1 - seen.x) / 2, (1 - seen.y) / 2, seen.x, seen.y}, .isOpaque = true});
    painter.ground(area, Ground::Stage);
}
