#include "framework/effects/living_scenery.h"
#include "engine/core/time.h"
#include "engine/world/sight.h"

COMPONENT(Sway)
COMPONENT(Smoke)
COMPONENT(Glints)
COMPONENT(Tide)
COMPONENT(Beam)
COMPONENT(LightColumn)

static float wave(float turns)
{
    return std::sin(turns * 2 * Pi);
}

// How often something that takes so long has come round, and how far it is on its way again.
static float rounds(float seconds, float ahead)
{
    return float(std::fmod(Time::sinceStart / seconds, 4096.)) + ahead;
}

// What is slow moves in steps too small to be seen, each at a time of its own: so each picture is new in few
// places.
static float inSteps(float turns, float seconds, float perSecond)
{
    return std::floor(turns * seconds * perSecond) / (seconds * perSecond);
}

// All water moves in the same frames, as it fills much of the picture.
static double tide()
{
    constexpr double perSecond = 3;
    return std::floor(Time::sinceStart * perSecond) / perSecond;
}

static float beatOf(const Object &object)
{
    const Vec3 at = object.position();
    return std::abs(std::fmod(at.x * 0.137f + at.z * 0.071f, 1.f));
}

void Sway::shown()
{
    phase = beatOf(object());
}

// In steps too small to be seen: what has not moved need not be painted anew.
void Sway::frame()
{
    constexpr float steps = 20;
    const float turns = std::floor(rounds(seconds, phase) * steps) / steps;
    if (std::exchange(seen, turns) == turns)
        return;
    const float swing = wave(turns) * 0.8f + wave(turns * 0.62f) * 0.2f; // no two swings are alike
    object().setLocal({rest.position + move * swing, rest.rotation * Quat::euler(turn * swing), rest.scale});
}

void Smoke::show(Sight &sight, const Place &toEye) const
{
    const Place &place = object().world();
    const float turns = inSteps(rounds(seconds, beatOf(object())), seconds, 6);
    for (int i = 0; i < puffs; ++i) {
        const float puff = float(i) / float(puffs), age = std::fmod(turns + puff, 1.f);
        const float there = std::min(age * 6, 1.f) * (1 - age);
        const float aside = wave(age * 1.3f + puff * 3) * 0.25f * age;
        const Vec3 at = toEye(place.position + Vec3(aside, height * age, 0) + wind * (age * age));
        const float size = radius * (0.35f + age) * place.scale.x;
        const Color color = material.color.withAlpha(float(material.color.a) / 255 * there);
        sight.streaks.push_back({at, at, size, size, color, color});
    }
}

void Glints::show(Sight &sight, const Place &toEye) const
{
    const Place &place = object().world();
    const auto dice = [](uint32_t seed) { // each glint has a place of its own
        seed = (seed ^ seed >> 15) * 2654435761u;
        return float((seed ^ seed >> 13) & 0xFFFF) / 0xFFFF - 0.5f;
    };
    for (int i = 0; i < count; ++i) {
        const float ahead = float(i) * 0.618f;
        const float turns = isFlat ? float(std::fmod(tide() / seconds, 4096.)) + ahead
                                   : inSteps(rounds(seconds, ahead), seconds, 8);
        const uint32_t seed = uint32_t(turns) * 64 + uint32_t(i);
        const float age = std::fmod(turns, 1.f), light = wave(age / 2);
        const Vec2 from{dice(2 * seed) * field.x, dice(2 * seed + 1) * field.y}, now = from + drift * age;
        const Vec3 at = toEye(place({now.x, 0, now.y}));
        const Color bright = material.color.withAlpha(float(material.color.a) / 255 * light),
                    faint = bright.withAlpha(0);
        const Vec3 rays[] = {{size, 0, 0}, {-size, 0, 0}, {0, size * 0.6f, 0}, {0, -size * 0.6f, 0}};
        for (const Vec3 ray : std::span(rays).first(isFlat ? 2 : 4))
            sight.streaks.push_back({at, at + ray * light, size * (isFlat ? 0.06f : 0.2f), 0, bright, faint});
    }
}

void Tide::frame()
{
    const double now = tide();
    if (std::exchange(seen, now) == now)
        return;
    const float seconds = float(std::fmod(now, 7200.)); // then both have come round
    get<Renderer>()->material.offset = drift * seconds + swell * wave(seconds / 4.5f);
}

void Beam::show(Sight &sight, const Place &toEye) const
{
    const Vec3 root = toEye(object().position()), end = toEye(object().world()({0, 0, length}));
    if (std::min(root.z, end.z) > 5)
        sight.streaks.push_back({root, end, from, to, material.color, material.color.withAlpha(0)});
}

// Broad strands, each on a point of the floor, make its body; fine lights fall through it.
void LightColumn::show(Sight &sight, const Place &toEye) const
{
    constexpr int strands = 48;
    const Place &place = object().world();
    if (strength <= 0)
        return;
    sight.marks.push_back(
        {place.position, radius * 1.3f * place.scale.x, 1, false, material.color.withAlpha(0.8f * strength)});
    for (int i = 0; i < strands; ++i) {
        const float out = std::sqrt((float(i) + 0.5f) / strands), turn = float(i) * 0.618f;
        const Vec3 foot{wave(turn) * out * radius, 0, wave(turn + 0.25f) * out * radius};
        const auto at = [&](float part) {
            return toEye(place(foot * (1 - 0.5f * part) + Vec3{0, height * part, 0}));
        };
        const auto light = [&](float from, float to, float width, Color first, Color last) {
            sight.streaks.push_back({at(from), at(to), width, width * 0.6f, first, last, true});
        };
        if (i % 3 == 0) {
            const float fallen = std::fmod(rounds(0.4f, turn * 5), 1.f);
            const Color white = Color{}.withAlpha(strength), none = white.withAlpha(0);
            const float head = 0.9f * (1 - fallen);
            light(head, head + 0.3f, radius * 0.08f, white.withAlpha(strength * std::min(4 * fallen, 1.f)),
                  none);
        } else {
            const Color color = material.color.withAlpha(strength * (1 - 0.6f * out * out));
            light(0, 0.1f, radius * 0.4f, color.withAlpha(0), color);
            light(0.1f, 1, radius * 0.4f, color, color.withAlpha(0));
        }
    }
}
