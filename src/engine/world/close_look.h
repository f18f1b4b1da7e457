#pragma once
#include "engine/world/hide.h"
#include "engine/world/limb_shape.h"

// What a close look shows of a surface: strands of hair, threads, folds and seams of cloth, the grain of
// wood. All of it is reckoned in the shape's own space, so that it moves with the shape.
class CloseLook {
public:
    // `samples`: so many pixels show the shape's radius.
    CloseLook(const Sight::Surface &surface, const OwnSpace &own, float samples)
        : surface(surface), own(own), detail(clamp(samples / 30 - 0.6f, 0, 1)),
          sharp(clamp(samples / 10, 1, 12)),
          rows(0.16f * float(surface.threads) *
               std::sqrt(own.x.squared() / std::max(own.y.squared(), 1e-9f))),
          color(toRgb(surface.color)), other(toRgb(surface.other)), hide(Hide::of(surface.stuff)),
          level(hide ? hide->level(surface.squares.x / (2 * Pi * std::max(samples, 0.1f))) : 0)
    {
    }

    struct Spot {
        Vec3s at;      // in the shape's own space
        Vec3s normal;  // bent by what stands out
        Floats relief; // how far that does
        Floats other;  // how much of the second colour shows
    };
    Spot look(Vec3s place, Vec3s normal) const;
    Vec3s colored(Vec3s rgb, const Spot &spot, Floats light, Floats edge, Vec3 up) const;

private:
    // A way around the upright axis. Doubled, it is the wave that goes around twice as often.
    struct Wave {
        Floats cosine, sine;
        Wave doubled() const { return {cosine * cosine - sine * sine, cosine * sine * 2}; }
    };
    void carve(Spot &spot) const;
    void comb(Spot &spot) const;
    void join(Spot &spot) const;
    void hem(Spot &spot) const;
    Vec3s mirrored(const Spot &spot, Floats light, Vec3 up) const;
    Vec3s litThrough(const Spot &spot, Floats light, Floats edge, Vec3 up) const;
    Floats woven(const Wave &threads, Floats height) const;
    Vec3s toOther(Vec3s rgb, Floats part) const;
    static Vec3s flushed(Vec3s rgb, Floats light);
    static Vec3s unit(Vec3s v) { return v * inverseRoot(dot(v, v)); }
    static Vec3s times(Vec3s rgb, Vec3 by) { return {rgb.x * by.x, rgb.y * by.y, rgb.z * by.z}; }

    const Sight::Surface &surface;
    const OwnSpace own;
    const float detail; // 0: too few pixels for what is thin
    const float sharp, rows;
    const Vec3 color, other;
    const Hide *hide; // if it has one
    const int level;
};

inline CloseLook::Spot CloseLook::look(Vec3s place, Vec3s normal) const
{
    Spot spot{{}, normal, {}, {}};
    if (surface.stuff == Sight::Stuff::Skin) // what is seen most costs least
        return spot;
    spot.at = own.at(place);
    switch (surface.stuff) {
    case Sight::Stuff::Plain:
    case Sight::Stuff::Skin:
    case Sight::Stuff::Iris:
        break;
    case Sight::Stuff::Blush: { // as round as the cheek that it lies on
        const Vec3s &at = spot.at;
        spot.normal = unit(own.aside * (at.x * 0.28f) + own.up() * (at.y * 0.19f) + every(own.ahead));
        spot.other = held((at.x * at.x + at.y * at.y) * 1.08f, 0, 1);
        break;
    }
    case Sight::Stuff::Metal:
    case Sight::Stuff::Glass:
        break;
    case Sight::Stuff::Boards:
        join(spot);
        break;
    case Sight::Stuff::Leather:
    case Sight::Stuff::Paper:
        hem(spot);
        break;
    case Sight::Stuff::Fur:
    case Sight::Stuff::Feathers:
    case Sight::Stuff::Scales:
    case Sight::Stuff::Shell:
    case Sight::Stuff::Stone:
        carve(spot);
        break;
    case Sight::Stuff::Cloth:
        if (surface.weave == Sight::Weave::None)
            break;
        [[fallthrough]];
    default:
        comb(spot);
    }
    return spot;
}

// The hide lies around it, and hangs down from its root. On flat ends it lies straight, or it would meet in a
// star.
inline void CloseLook::carve(Spot &spot) const
{
    const Vec3s &at = spot.at;
    const Floats out = root(at.x * at.x + at.z * at.z), around = 1 / (out + 1e-4f);
    Floats across = (turnOf(at.z, at.x) + 1) * surface.squares.x;
    Floats down = (own.isBall ? 0.5f - turnOf(out, at.y) : 0.5f - at.y * 0.5f) * surface.squares.y;
    Vec3s aside = own.ahead * (at.x * around) - own.aside * (at.z * around);
    Vec3s below = every(normalized(own.y) * (surface.squares.y < 0 ? 1.f : -1.f));
    if (const Ints isEnd = absolute(at.y) > 0.995f; own.hasFlatEnds && any(isEnd)) {
        const float perRadius = surface.squares.x / (2 * Pi);
        across = isEnd ? at.x * perRadius + 64 : across, down = isEnd ? at.z * perRadius : down;
        aside = choose(isEnd, every(own.aside), aside), below = choose(isEnd, every(own.ahead), below);
    }
    const Hide::Look look = hide->at(across, down + 64, level);
    spot.relief = look.tone;
    spot.normal = unit(spot.normal + aside * look.aside + below * look.down);
}

// What runs from root to tip, or from waist to hem.
inline void CloseLook::comb(Spot &spot) const
{
    const Vec3s &at = spot.at;
    const Floats around = inverseRoot(at.x * at.x + at.z * at.z + 1e-4f);
    const Wave one{at.x * around, at.z * around}, four = one.doubled().doubled(), eight = four.doubled(),
                                                  sixteen = eight.doubled();
    if (surface.weave != Sight::Weave::None)
        spot.other = woven(surface.threads <= 4 ? four : surface.threads <= 8 ? eight : sixteen, at.y);
    if (surface.stuff == Sight::Stuff::Cloth)
        return;

    Floats slope;
    if (surface.stuff == Sight::Stuff::Folds) {
        const Floats low = held(0.45f - at.y * 0.55f, 0, 1); // they open towards the hem, which has a seam
        spot.relief = (eight.sine + four.sine * 0.4f) * low;
        slope = (eight.cosine + four.cosine * 0.35f) * low * 0.55f;
        const Floats seam = held((0.035f - absolute(at.y + 0.78f)) * 60, 0, 1);
        const Floats stitches = held(sixteen.doubled().cosine * 4 + 1, 0, 1);
        spot.other = larger(spot.other, seam * stitches * (0.6f * detail));
    } else {
        const Floats open = held(1.15f - at.y * at.y, 0, 1); // strands meet at the crown
        const Floats thin = sixteen.doubled().sine * (detail * 0.5f);
        spot.relief = (sixteen.sine * 0.6f + eight.cosine * four.sine * 0.5f + thin) * open;
        slope = spot.relief * (surface.stuff == Sight::Stuff::Wood ? 0.12f : 0.2f);
    }
    spot.normal = unit(spot.normal + (own.ahead * (at.x * around) - own.aside * (at.z * around)) * slope);
}

// Boards lie across a box, and run along what is round. No two are of one tone.
inline void CloseLook::join(Spot &spot) const
{
    const Vec3s &at = spot.at;
    const auto wave = [](Floats v) { return absolute((v - toFloats(toInts(v))) * 2 - 1); };
    const Floats across =
        own.isBox ? (at.y + 1.001f) * 0.5f * surface.squares.y : (turnOf(at.z, at.x) + 1) * surface.squares.x;
    const Floats along = (own.isBox ? at.x + at.z : at.y) + 8, board = toFloats(toInts(across));
    const Floats fromMiddle = absolute(across - board - 0.5f);
    const Floats tone = wave(board * 0.37f + 0.2f) - 0.5f,
                 grain = wave(across * 3 + wave(along * 0.6f + board * 0.3f) * 0.7f) - 0.5f;
    const Floats gap = held((fromMiddle - 0.43f) * 14, 0, 1);
    spot.relief = tone * 0.2f + grain * (0.1f + 0.1f * detail) - gap * 0.55f;
}

// Seams and edges run close to where a side ends.
inline void CloseLook::hem(Spot &spot) const
{
    const Vec3s &at = spot.at;
    const Floats high = absolute(at.y), aside = smaller(absolute(at.x), absolute(at.z));
    const Floats out = own.isBox ? larger(high < 0.999f ? high : aside, aside) : high;
    if (surface.stuff == Sight::Stuff::Paper) {
        spot.relief = held((out - 0.9f) * 14, 0, 1) * (own.isBox ? 1.f : 0.f);
        return;
    }
    const Floats along =
        own.isBox ? (high > aside ? at.x + at.z : at.y) * 6 + 64 : (turnOf(at.z, at.x) + 1) * 20;
    const Floats stitch = held((0.34f - absolute(along - toFloats(toInts(along)) - 0.5f)) * 8, 0, 1);
    spot.relief = held((0.05f - absolute(out - 0.84f)) * 30, 0, 1);
    spot.other = held((0.028f - absolute(out - 0.84f)) * 60, 0, 1) * stitch * detail;
}

// 1 where the second colour of the weave shows.
inline Floats CloseLook::woven(const Wave &threads, Floats height) const
{
    const Floats rise = height * rows + 64, part = rise - toFloats(toInts(rise));
    const Floats straight = absolute(part - 0.5f) * 4 - 1, up = straight * (2 - absolute(straight));
    const Floats across = threads.cosine;
    const auto cut = [&](Floats v) { return held(v * sharp + 0.5f, 0, 1); };
    switch (surface.weave) {
    case Sight::Weave::Stripes:
        return cut(across - 0.3f);
    case Sight::Weave::Hoops:
        return cut(up);
    case Sight::Weave::Dots:
        return cut(across + up - 1.1f);
    case Sight::Weave::Checks:
        return (cut(across) + cut(up)) * 0.5f;
    case Sight::Weave::Diamonds:
        return cut((across + up) * 0.7f);
    case Sight::Weave::None:
        break;
    }
    return Floats{};
}

// The second colour in the same light, for which the first one needs some of each channel.
inline Vec3s CloseLook::toOther(Vec3s rgb, Floats part) const
{
    const Vec3 from = color + Vec3::One, to = other + Vec3::One;
    return mixed(rgb, times(rgb, {to.x / from.x, to.y / from.y, to.z / from.z}), part);
}

// Blood shines through where the light ends.
inline Vec3s CloseLook::flushed(Vec3s rgb, Floats light)
{
    const Floats half = held(1 - absolute(light - 0.45f) * 2.2f, 0, 1);
    return {rgb.x, rgb.y * (1 - half * 0.1f), rgb.z * (1 - half * 0.13f)};
}

// Polished: a bright sky over a dark horizon, and some light from the floor. What is flat mirrors a part of
// that, too.
inline Vec3s CloseLook::mirrored(const Spot &spot, Floats light, Vec3 up) const
{
    const Vec3 dark = color * color * 0.0026f;
    const Vec3s &at = spot.at;
    const float flat = own.hasFlatEnds ? 0.16f : 0;
    const Floats high = dot(spot.normal, up) * spot.normal.z * -2 + (at.y + at.z - at.x) * flat + 0.24f;
    const Floats sky = held(high * 2.4f + 0.5f, 0, 1);
    const Vec3s below = mixed(every(dark), every(color * 0.86f), held(high * -1.3f, 0, 1)),
                above = mixed(every(other), every(color), held(high * 1.7f - 0.1f, 0, 1));
    return mixed(below, above, sky) * (light * 0.26f + 0.8f);
}

// Light comes in by the side of the lamp and gathers on the other one. A long gleam
// lies along the bright side.
inline Vec3s CloseLook::litThrough(const Spot &spot, Floats light, Floats edge, Vec3 up) const
{
    const Vec3 deep = color * color * 0.0022f;
    const Floats high = dot(spot.normal, up), aside = spot.normal.x;
    const Floats through = held(1.05f - light, 0, 1);
    Vec3s rgb = mixed(every(deep), every(color), held(through * 1.2f + 0.35f, 0, 1));
    rgb = mixed(rgb, every(other), through * through * held(1.1f - edge, 0, 1) * 0.75f);
    rgb = mixed(rgb, every(other), edge * edge * edge * 0.8f);
    const Floats out = high * 0.77f - aside * 0.63f - 0.7f, along = high * 0.63f + aside * 0.77f;
    const Floats gleam = held((1 - out * out * 70 - along * along * 9) * 1.6f, 0, 1);
    return mixed(rgb, every({255, 255, 255}), gleam * 0.8f);
}

// At most as bright as a pixel can be.
inline Vec3s CloseLook::colored(Vec3s rgb, const Spot &spot, Floats light, Floats edge, Vec3 up) const
{
    const Floats high = held(spot.at.y * 0.5f + 0.5f, 0, 1);
    const auto change = [&](Vec3 low, Vec3 top, Floats part) { // from one tone to another
        const Vec3 way = top - low;
        rgb = {rgb.x * (part * way.x + low.x), rgb.y * (part * way.y + low.y),
               rgb.z * (part * way.z + low.z)};
    };
    switch (surface.stuff) {
    case Sight::Stuff::Plain:
        break;
    case Sight::Stuff::Skin:
        return flushed(rgb, light);
    case Sight::Stuff::Blush:
        return toOther(flushed(rgb, light), spot.other);
    case Sight::Stuff::Metal:
        rgb = mirrored(spot, light, up);
        break;
    case Sight::Stuff::Glass:
        rgb = litThrough(spot, light, edge, up);
        break;
    case Sight::Stuff::Boards:
        rgb = rgb * (spot.relief + 1.04f);
        break;
    case Sight::Stuff::Leather:
        rgb = toOther(rgb * (1 - spot.relief * 0.2f), spot.other);
        break;
    case Sight::Stuff::Paper:
        rgb = rgb * (1 - spot.relief * 0.14f);
        change({0.98f, 0.95f, 0.92f}, {1.12f, 1.11f, 1.1f}, high);
        break;
    case Sight::Stuff::Fur:
    case Sight::Stuff::Feathers:
    case Sight::Stuff::Scales:
    case Sight::Stuff::Shell:
    case Sight::Stuff::Stone: { // its shades are cool
        const Floats dark = held(spot.relief * -2, 0, 1);
        rgb = rgb * (spot.relief + 1);
        change(Vec3::One, {0.5f, 0.42f, 0.62f}, dark);
        break;
    }
    case Sight::Stuff::Hair: { // dark at its roots, and with a ring of light
        change({1.16f, 1.1f, 1.02f}, {0.85f, 0.79f, 0.86f}, high);
        const Floats ring = held(1 - absolute(dot(spot.normal, up) - 0.5f - spot.relief * 0.1f) * 5.5f, 0, 1);
        rgb = mixed(rgb * (spot.relief * 0.07f + 1), every(other),
                    ring * held(1.1f - edge, 0, 1) * (light * 0.45f + 0.15f));
        break;
    }
    case Sight::Stuff::Cloth:
        rgb = toOther(rgb, spot.other);
        change({0.87f, 0.85f, 0.91f}, {1.1f, 1.08f, 1.04f}, held(high * 1.6f, 0, 1));
        break;
    case Sight::Stuff::Folds:
        rgb = toOther(rgb, spot.other) * (spot.relief * 0.1f + 1);
        change({1.1f, 1.08f, 1.04f}, {0.74f, 0.7f, 0.84f}, high);
        break;
    case Sight::Stuff::Wood:
        rgb = rgb * (spot.relief * 0.1f + (high * 0.2f + 0.86f));
        break;
    case Sight::Stuff::Flame: // brightest where it begins
        rgb = toOther(rgb, held(high * 1.3f + spot.relief * 0.12f - 0.3f, 0, 1));
        break;
    case Sight::Stuff::Iris:
        change({1.35f, 1.35f, 1.3f}, {0.4f, 0.36f, 0.5f}, high);
        break;
    }
    const Floats most = every(255.f);
    return {smaller(rgb.x, most), smaller(rgb.y, most), smaller(rgb.z, most)};
}
