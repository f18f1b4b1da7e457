/*
 * Holds the table of places with their colours and hands out their photographs through a cache,
 * taking each when it is first asked for. A frame with time to spare can have the next one taken
 * ahead, in the table's order, one a call. Both ways lead through the same cache.
 */
#include "engine/draw/scenery.h"
#include "engine/draw/picture_cache.h"
#include "engine/draw/window_materials.h"

static constexpr Color sea = Color::hex(0x2F86C8);
// The most common first.
static constexpr Scenery sceneries[] = {
    {"harbour", Color::hex(0x3D8FE0)},     {"heroes", Color::hex(0x4A7BF0)},
    {"library", Color::hex(0x8D5BE0)},     {"forge", Color::hex(0xE0702E), sea},
    {"shop", Color::hex(0x1FA896)},        {"festival", Color::hex(0xE0457B)},
    {"arena", Color::hex(0xD4423A)},       {"union", Color::hex(0x3FA45A)},
    {"town", Color::hex(0xDB5A35), sea},   {"podium", Color::hex(0xE0457B)},
    {"deck", Color::hex(0xE8A23C), sea},   {"wilds", Color::hex(0x63A832)},
    {"tower", Color::hex(0x28A9CC)},       {"abyss", Color::hex(0xB03FC4), sea},
    {"summit", Color::hex(0x28A9CC)},      {"dawn", Color::hex(0xE0702E), sea},
    {"beacon", Color::hex(0x4A7BF0)},      {"hilltop", Color::hex(0x6C64E8)},
    {"lanterns", Color::hex(0xE0457B)},    {"throne", Color::hex(0xD4423A)},
    {"founding", Color::hex(0x3FA45A)},    {"workshop", Color::hex(0xB03FC4)},
    {"meadow", Color::hex(0xDB5A35), sea}, {"snow", Color::hex(0x2C9CD0)},
    {"skies", Color::hex(0x3D8FE0)},       {"nightfall", Color::hex(0x4A7BF0), sea},
};

std::span<const Scenery> Scenery::all()
{
    return sceneries;
}

// Eleven pictures have room. What was there longest goes, and is taken anew when it is asked for.
static constexpr size_t Kept = 11, Megabytes = 40;

const Picture &Scenery::picture() const
{
    // Never destroyed, so it outlasts all other statics. Places are told apart by address, so a
    // copy of one would get a picture of its own.
    static auto &taken = *new PictureCache<const Scenery *>(Megabytes);
    // `photograph` must be set before a picture has to be taken.
    return taken.get(this, 1, [this] { return photograph(*this); });
}

void Scenery::takeNextPicture()
{
    static size_t next = 0;
    // Calls before `photograph` is set skip no place. `Kept` must not exceed what the cache has
    // room for, or later pictures would push out the first.
    if (!photograph || next == Kept)
        return;
    const Scenery &place = sceneries[next++];
    WindowMaterial::of(place.name).weave();
    place.picture();
}
