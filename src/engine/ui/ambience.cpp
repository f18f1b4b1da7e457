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

// As through a lens that looks at the floor: what lies behind it is softer, so who stands on it is seen
// first.
static void focusOnFloor(Picture &picture)
{
    const int floor = picture.height() * 2 / 3, width = picture.width();
    for (const int reach : {1, 2, 3, 2}) {
        const Picture sharp = picture;
        for (int y = reach; y < floor; ++y) {
            const Ints half = Ints{} + 128, softness = Ints{} + std::min(200, 2 * (floor - y));
            changeRow(picture.row(y), reach, width - reach, [&](int x, Pixels own) {
                const auto at = [&](int aside, int down) {
                    return load<Pixels>(sharp.row(y + down) + x + aside);
                };
                const Pixels beside = mix(at(-reach, 0), at(reach, 0), half);
                const Pixels above = mix(at(0, -reach), at(0, reach), half);
                return mix(own, mix(beside, above, half), softness);
            });
        }
    }
    picture.touch();
}

static Picture photographOf(const Scenery &place)
{
    const auto scene = Resources::borrow("backdrops/" + std::string(place.name));
    if (!scene)
        return Picture::broken();
    Picture picture = photograph(*scene, 1280, 720);
    if (scene->tag != "Vista") // which is looked at itself
        focusOnFloor(picture);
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
