/*
 * Shows a thing by passing each shape of its pieces to the sight, placed, tinted and weathered,
 * and adds ground shadows for those that don't fully glow. A reach measured from the shapes lets
 * it first skip a thing out of view.
 */
#include "engine/world/prop.h"

COMPONENT(Prop)

// How far it stands out from its foot.
float Prop::reach() const
{
    // Zero means not measured yet; after that the first result is kept.
    if (measured > 0)
        return measured;
    for (const Outfit::Worn &worn : pieces.worn)
        for (const Piece::Shape &shape : worn.piece->shapes) {
            const Sight::Limb &rod = shape.rod;
            const float size =
                shape.isRod ? rod.radiusA : (shape.lump.x + shape.lump.y + shape.lump.z).length();
            measured = std::max(measured, std::max(rod.a.length(), rod.b.length()) + size);
        }
    return measured;
}

// The shadow of a rod or a ball that is about as large.
static void castShadowOf(const Piece::Shape &shape, const Place &place, Sight &sight)
{
    Sight::Limb rod = shape.rod;
    if (!shape.isRod) {
        const Sight::Lump &lump = shape.lump;
        const float width = (lump.x.length() + lump.z.length()) / 2, height = lump.y.length();
        const bool isPointed = lump.form == Sight::Lump::Cone;
        // The rod's round ends add its radius, so it is shortened by that: height 2 and width 0.5
        // give 1.5 plus 0.5. A lump wider than high becomes a ball; a cone keeps its full length.
        const Vec3 half = lump.y * (isPointed ? 1 : std::max(0.f, 1 - width / height));
        rod = {lump.center - half, lump.center + half, width, isPointed ? width * lump.top : width, {}};
    }
    const Vec3 a = place(rod.a), b = place(rod.b);
    if (std::max(a.y, b.y) < 0.6f || rod.radiusA < 0.3f)
        return;
    const auto onGround = [&](Vec3 at) {
        // Slides the point along the sun's direction down to height 0. The lower limit of 0.1
        // keeps a low sun from stretching shadows without end.
        const Vec3 below = at - sight.toSun * (at.y / std::max(sight.toSun.y, 0.1f));
        return Vec2{below.x, below.z};
    };
    const float size = place.scale.y;
    // Scaled by y, because a mirrored shape comes with its x scale negated.
    sight.shadows.push_back({onGround(a), onGround(b), rod.radiusA * size, rod.radiusB * size, {}});
}

void Prop::show(Sight &sight, const Place &toEye) const
{
    const Place &place = object().world();
    if (!sight.maySee(toEye(place.position), reach() * place.scale.y * 1.3f)) // its shadow lies further
        return;
    for (const auto &[piece, main] : pieces.worn)
        for (const Piece::Shape &shape : piece->shapes) {
            // A copy for each shape, so that mirroring one leaves the next as it was.
            Place own = place;
            if (shape.isMirrored)
                own.scale.x = -own.scale.x;
            const Tint tint = shape.tintWith(main);
            shape.show(sight, toEye * own,
                       inWeather({tint.stepped(tint.own), std::max(shape.glow, material.glow), shape.shine},
                                 material));
            // Only the shape's own glow decides; that of the material does not take the shadow
            // away.
            if (shape.glow < 1)
                castShadowOf(shape, own, sight);
        }
}
