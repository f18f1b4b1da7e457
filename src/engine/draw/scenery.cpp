#include "engine/draw/scenery.h"
#include "engine/draw/picture.h"
#include <map>

static constexpr Color sea = Color::hex(0x2F86C8);
static constexpr Scenery sceneries[] = {
    {"harbour", Color::hex(0x3D8FE0)},
    {"heroes", Color::hex(0x4A7BF0), true},
    {"library", Color::hex(0x8D5BE0), true},
    {"forge", Color::hex(0xE0702E), true, sea},
    {"shop", Color::hex(0x1FA896), true},
    {"festival", Color::hex(0xE0457B), true},
    {"arena", Color::hex(0xD4423A), true},
    {"union", Color::hex(0x3FA45A), true},
    {"town", Color::hex(0xDB5A35), false, sea},
    {"wilds", Color::hex(0x63A832), true},
    {"tower", Color::hex(0x28A9CC), true},
    {"abyss", Color::hex(0xB03FC4), true},
    {"deck", Color::hex(0xE8A23C), true, sea},
    {"summit", Color::hex(0x28A9CC), true},
    {"dawn", Color::hex(0xE0702E), true, sea},
    {"beacon", Color::hex(0x4A7BF0), true},
    {"hilltop", Color::hex(0x6C64E8), true},
    {"lanterns", Color::hex(0xE0457B), true},
    {"throne", Color::hex(0xD4423A), true},
    {"founding", Color::hex(0x3FA45A), true},
    {"podium", Color::hex(0xE0457B), true},
    {"workshop", Color::hex(0xB03FC4), true},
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
