#include "engine/world/flourish.h"
#include "engine/core/enum_names.h"
#include "engine/core/time.h"
#include "engine/world/effects.h"
#include "engine/world/sight.h"

COMPONENT(Flourish)

namespace {

// A flourish at one moment, and the pens that it is drawn with. Places are in its object's space.
struct Sketch {
    const Flourish &of;
    Sight &sight;
    const Place &toEye, &place;
    Color color;
    float seconds, part; // of its life; 0 for one that stays

    float opened() const { return of.life > 0 ? 1 - (1 - part) * (1 - part) * (1 - part) : 1; }
    float left() const { return 1 - part * part; }
    Color faded() const { return color.withAlpha(float(color.a) / 255 * left()); }
    float turnOf(int i) const { return 360.f * float(i) / float(of.count); }

    void light(Vec3 a, Vec3 b, float widthA, float widthB, bool isLink = false) const
    {
        sight.streaks.push_back({toEye(place(a)), toEye(place(b)), widthA * place.scale.x,
                                 widthB * place.scale.x, faded(), faded(), isLink});
    }
    void solid(Vec3 a, Vec3 b, float radiusA, float radiusB) const
    {
        sight.limbs.push_back({toEye(place(a)),
                               toEye(place(b)),
                               radiusA * place.scale.x,
                               radiusB * place.scale.x,
                               {color, 0.45f, 0.8f}});
    }
    // A light along a way; both functions take the part of it, from 0 to 1.
    template<class Way, class Width> void stroke(int pieces, Way way, Width width) const
    {
        for (int i = 0; i < pieces; ++i) {
            const float from = float(i) / float(pieces), to = float(i + 1) / float(pieces);
            light(way(from), way(to), width(from), width(to), of.shape != Flourish::Bolt);
        }
    }
};

Vec3 onCircle(float degrees, float radius, float height = 0)
{
    return {std::sin(degrees * Radians) * radius, height, std::cos(degrees * Radians) * radius};
}

// Looks like chance, from -1 to 1, and is the same every time.
float scatter(float seed)
{
    return std::fmod(std::abs(std::sin(seed * 12.9898f)) * 437.585f, 2.f) - 1;
}

// Thin at both ends, and thickest near the head.
float crescent(float along)
{
    return 0.12f + 0.88f * std::sin(along * along * Pi);
}

void sketchArc(const Sketch &s)
{
    const float head = s.of.life > 0 ? std::min(1.f, 0.25f + s.part * 3) : 1, tail = s.part * s.part * 0.8f;
    for (const float strand : {0.f, 1.f, 2.f})
        s.stroke(
            6 + int(s.of.angle / 9),
            [&](float along) {
                const float swept = lerp(lerp(tail, head, strand * 0.15f), head, along);
                return onCircle((swept * 2 - 1) * s.of.angle, s.of.radius * (1 - strand * 0.13f));
            },
            [&](float along) { return s.of.width * crescent(along) / (1 + strand * 0.7f); });
}

void sketchRing(const Sketch &s)
{
    s.stroke(
        8 + int(s.of.radius * 1.5f),
        [&](float along) { return onCircle(along * 360, s.of.radius * s.opened()); },
        [&](float) { return s.of.width * (1 - s.part * 0.7f); });
}

void sketchDisc(const Sketch &s)
{
    s.sight.marks.push_back({s.place.position, s.of.radius * s.place.scale.x, 1, false, s.faded()});
}

void sketchBeam(const Sketch &s)
{
    const float head = s.of.life > 0 ? std::min(1.f, 0.3f + s.part * 6) : 1, tail = s.part * s.part;
    s.stroke(
        8, [&](float along) { return Vec3::Forward * (lerp(tail, head, along) * s.of.length); },
        [&](float along) { return s.of.width * crescent(along) * s.left(); });
}

void sketchBolt(const Sketch &s)
{
    const float flicker = std::floor(s.seconds * 18);
    s.stroke(
        9,
        [&](float along) {
            const float aside = along > 0 ? s.of.radius : 0, seed = along * 9 + flicker;
            return Vec3(scatter(seed) * aside, scatter(seed + 40) * aside, along * s.of.length);
        },
        [&](float) { return s.of.width * s.left(); });
}

void sketchRays(const Sketch &s)
{
    for (int i = 0; i < s.of.count; ++i) {
        const float luck = scatter(float(i + 1));
        const Vec3 tip = onCircle(s.turnOf(i) + luck * 15, 1, 0.3f + luck * 0.5f) * s.of.radius * s.opened();
        s.light(tip * (0.1f + s.part * 0.8f), tip, s.of.width * s.left(), s.of.width * 0.15f);
    }
}

void sketchPillars(const Sketch &s)
{
    for (int i = 0; i < s.of.count; ++i)
        s.light(onCircle(s.turnOf(i), s.of.radius, 1),
                onCircle(s.turnOf(i), s.of.radius, s.of.length * s.opened()), s.of.width * s.left(),
                s.of.width * 0.2f);
}

void sketchSpiral(const Sketch &s)
{
    for (int i = 0; i < s.of.count; ++i)
        s.stroke(
            16,
            [&](float along) {
                return onCircle(s.turnOf(i) + along * s.of.angle * 2 - s.seconds * 620,
                                lerp(0.15f, 1.f, along) * s.of.radius * s.opened(), along * s.of.length);
            },
            [&](float along) { return s.of.width * crescent(along); });
}

void sketchOrbit(const Sketch &s)
{
    for (int i = 0; i < s.of.count; ++i)
        s.stroke(
            3, [&](float along) { return onCircle(s.turnOf(i) + s.seconds * 300 + along * 55, s.of.radius); },
            [&](float along) { return s.of.width * (0.15f + 0.85f * along * along); });
}

// From the middle outwards, spread as the seeds of a sunflower are.
void sketchSpikes(const Sketch &s)
{
    for (int i = 0; i < s.of.count; ++i) {
        const float out = std::sqrt((float(i) + 0.7f) / float(s.of.count));
        const float risen = s.of.life > 0 ? std::min({1.f, (s.part - out * 0.2f) * 9, (1 - s.part) * 4}) : 1;
        if (risen <= 0)
            continue;
        const float turn = (std::fmod(float(i) * 0.618f, 1.f) * 2 - 1) * s.of.angle;
        const float height = s.of.length * risen * (0.8f + 0.25f * scatter(float(i + 1)));
        s.solid(onCircle(turn, out * s.of.radius),
                onCircle(turn, out * (s.of.radius + height * 0.4f), height), s.of.width * risen, 0.08f);
    }
}

void sketchShard(const Sketch &s)
{
    s.solid({}, {0, 0, -s.of.length}, s.of.width, s.of.width * 0.3f);
    s.solid({}, {0, 0, s.of.width * 3}, s.of.width, 0.05f);
}

void sketchBlades(const Sketch &s)
{
    for (int i = 0; i < s.of.count; ++i)
        s.solid({}, onCircle(s.turnOf(i) + s.seconds * 1000, s.of.radius), s.of.width, s.of.width * 0.2f);
}

constexpr std::string_view flourishNames[] = {"Arc",     "Ring",   "Disc",  "Beam",   "Bolt",  "Rays",
                                              "Pillars", "Spiral", "Orbit", "Spikes", "Shard", "Blades"};
constexpr void (*sketchers[])(const Sketch &) = {sketchArc,   sketchRing,   sketchDisc,    sketchBeam,
                                                 sketchBolt,  sketchRays,   sketchPillars, sketchSpiral,
                                                 sketchOrbit, sketchSpikes, sketchShard,   sketchBlades};
static_assert(std::size(sketchers) == std::size(flourishNames));

} // namespace

ENUM_FIELD(Flourish::Shape, flourishNames)

void Flourish::shown()
{
    Renderer::shown();
    age = 0;
}

void Flourish::lateFrame()
{
    const float step = unscaled ? Time::unscaledDelta : Time::delta;
    age += step;
    Object::revision += step > 0;
}

void Flourish::show(Sight &sight, const Place &toEye) const
{
    const float seconds = age - delay, part = life > 0 ? seconds / life : 0;
    if (seconds >= 0 && part < 1 && size_t(shape) < std::size(sketchers))
        sketchers[shape]({*this, sight, toEye, object().world(), Dye::of(*this), seconds, part});
}
