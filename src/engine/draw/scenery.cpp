#include "engine/draw/scenery.h"
#include "engine/draw/picture.h"
#include <map>

static constexpr Color sea = Color::hex(0x2F86C8);
static constexpr Scenery sceneries[] = {
    {"harbour", Color::hex(0x3D8FE0)},
    {"heroes", Color::hex(0x4A7BF0)},
    {"library", Color::hex(0x8D5BE0)},
    {"forge", Color::hex(0xE0702E), sea},
    {"shop", Color::hex(0x1FA896)},
    {"festival", Color::hex(0xE0457B)},
    {"arena", Color::hex(0xD4423A)},
    {"union", Color::hex(0x3FA45A)},
    {"town", Color::hex(0xDB5A35), sea},
    {"wilds", Color::hex(0x63A832)},
    {"tower", Color::hex(0x28A9CC)},
    {"abyss", Color::hex(0xB03FC4)},
    {"deck", Color::hex(0xE8A23C), sea},
    {"summit", Color::hex(0x28A9CC)},
    {"dawn", Color::hex(0xE0702E), sea},
    {"beacon", Color::hex(0x4A7BF0)},
    {"hilltop", Color::hex(0x6C64E8)},
    {"lanterns", Color::hex(0xE0457B)},
    {"throne", Color::hex(0xD4423A)},
    {"founding", Color::hex(0x3FA45A)},
    {"podium", Color::hex(0xE0457B)},
    {"workshop", Color::hex(0xB03FC4)},
};

std::span<const Scenery> Scenery::all()
{
    return sceneries;
}

const Picture &Scenery::picture() const
{
    static auto &taken = *new std::map<const Scenery *, Picture>;
    const auto [known, isNew] = taken.try_emplace(this);
    if (isNew)
        known->second = photograph(*this);
    return known->second;
}

void Scenery::takeNextPicture()
{
    static size_t next = 0;
    if (photograph && next < std::size(sceneries))
        sceneries[next++].picture();
}
