#include "engine/world/still_life.h"
#include "engine/draw/painter.h"
#include "engine/draw/pixels.h"
#include "engine/world/lump_shape.h"
#include "engine/world/wardrobe.h"

namespace {

constexpr float Outline = 0.03f, Seam = 0.008f; // in parts of the picture

// What a sight covers, as seen from far away.
struct Extent {
    Vec3 least{1e9f, 1e9f, 1e9f}, most{-1e9f, -1e9f, -1e9f};

    void add(Vec3 center, Vec3 half)
    {
        least = {std::min(least.x, center.x - half.x), std::min(least.y, center.y - half.y),
                 std::min(least.z, center.z - half.z)};
        most = {std::max(most.x, center.x + half.x), std::max(most.y, center.y + half.y),
                std::max(most.z, center.z + half.z)};
    }
    explicit Extent(const Sight &sight)
    {
        for (const Sight::Limb &limb : sight.limbs) {
            add(limb.a, Vec3::One * limb.radiusA);
            add(limb.b, Vec3::One * limb.radiusB);
        }
        for (const Sight::Lump &lump : sight.lumps)
            add(lump.center,
                {reachOf(lump, Vec3::Right), reachOf(lump, Vec3::Up), reachOf(lump, Vec3::Forward)});
        for (const Sight::Face &face : sight.faces)
            for (const Vec3 corner : face.corners)
                add(corner, {});
    }
    Vec3 middle() const { return (least + most) / 2; }
    float half() const { return std::max(most.x - least.x, most.y - least.y) / 2; }
};

void place(Sight &sight, const Piece &piece, const Tint &main, const Place &at)
{
    for (const Piece::Shape &shape : piece.shapes) {
        Place own = at;
        if (shape.isMirrored)
            own.scale.x = -own.scale.x;
        const Tint tint = shape.tintWith(main);
        shape.show(sight, own, {tint.stepped(tint.own), std::max(shape.glow, 0.42f), shape.shine});
    }
    sight.streaks.clear(); // lights need something behind them
}

Sight arrange(const Piece &piece, const Tint &main, float turn, int pixels)
{
    const Quat view = Quat::euler({0, 0, turn}) * Quat::euler({-18, 0, 0}) * Quat::euler({0, 160, 0}) *
                      Quat::euler({piece.stance.x, -piece.stance.y, -piece.stance.z});
    const Vec3 facing{-1, 1, 1}; // +x is to the right, and +z towards the viewer
    Sight sight;
    place(sight, piece, main, {{}, view, facing});
    const Extent extent(sight);
    const float half = extent.half() / (1 - 2 * Outline - 0.02f), away = half * 12;

    sight = {};
    sight.width = sight.height = pixels;
    sight.halfSize = Vec2{half, half} / away;
    sight.nearest = half;
    sight.keepsPicture = true;
    sight.toSun = normalized({-0.42f, 0.55f, -1});
    sight.sun = Color::hex(0xFFFCF6), sight.shade = Color::hex(0x8E80B4);
    sight.fog = 1e9f;
    place(sight, piece, main, {Vec3(0, 0, away) - extent.middle(), view, facing});
    return sight;
}

// The same without light and shade: where it changes, one thing ends and another begins.
Sight flat(Sight sight)
{
    const auto flatten = [](auto &shapes) {
        for (auto &shape : shapes)
            shape.surface.glow = 1, shape.surface.shine = 0;
    };
    flatten(sight.limbs), flatten(sight.lumps), flatten(sight.faces);
    for (size_t i = 0; i < sight.faces.size(); ++i) // the sides of a cut stone, too
        sight.faces[i].surface.color.b = uint8_t(i * 8);
    return sight;
}

class Liner {
public:
    Liner(const Picture &flat, int pixels) : flat(flat), size(pixels), marks(size_t(pixels) * size_t(pixels))
    {
    }

    // Marks all that is near a border between two colours, or between the thing and nothing.
    template<class IsBorder> void mark(float width, uint8_t as, IsBorder isBorder)
    {
        const int reach = std::max(int(std::ceil(width)), 1);
        for (int y = 0; y + 1 < size; ++y)
            for (int x = 0; x + 1 < size; ++x)
                if (const uint32_t own = flat.row(y)[x];
                    isBorder(own, flat.row(y)[x + 1]) || isBorder(own, flat.row(y + 1)[x]))
                    stamp(x, y, reach, width, as);
    }
    uint8_t at(int x, int y) const { return marks[size_t(y) * size_t(size) + size_t(x)]; }

private:
    void stamp(int x, int y, int reach, float width, uint8_t as)
    {
        for (int dy = std::max(-reach, -y); dy <= std::min(reach, size - 1 - y); ++dy)
            for (int dx = std::max(-reach, -x); dx <= std::min(reach, size - 1 - x); ++dx)
                if (float(dx * dx + dy * dy) <= width * width)
                    marks[size_t(y + dy) * size_t(size) + size_t(x + dx)] = as;
    }
    const Picture &flat;
    int size;
    std::vector<uint8_t> marks;
};

void drawLines(Picture &picture, const Picture &flat)
{
    enum : uint8_t { None, Inner, Outer };
    const int size = picture.width();
    Liner liner(flat, size);
    liner.mark(Seam * float(size), Inner,
               [](uint32_t a, uint32_t b) { return a != b && alphaOf(a) && alphaOf(b); });
    Liner around(flat, size);
    around.mark(Outline * float(size), Outer,
                [](uint32_t a, uint32_t b) { return !alphaOf(a) != !alphaOf(b); });
    const uint32_t ink = toPixel(IconInk);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            uint32_t &pixel = picture.row(y)[x];
            if (!alphaOf(pixel) && around.at(x, y))
                pixel = ink;
            else if (alphaOf(pixel) && liner.at(x, y))
                pixel = mix(pixel, ink, 150, 128);
        }
}

} // namespace

bool hasStillLife(std::string_view name)
{
    return signNamed(name);
}

Picture paintStillLife(std::string_view name, std::optional<Color> main, float turn, int pixels)
{
    const Piece &piece = *signNamed(name);
    const Tint tint = main ? Tint{Tint::Own, *main} : piece.main;
    // Finer than asked for, and then reduced: small ones need that most, and cost least.
    // Sights are painted in whole lanes.
    const int level = pixels <= 128 ? 2 : 1, fine = ((pixels + 7) & ~7) << level;
    const Sight sight = arrange(piece, tint, turn, fine);
    const PixelBox whole[] = {{0, 0, fine, fine}};
    Picture lit(fine, fine), plain(fine, fine);
    paintSight(sight, lit, whole);
    paintSight(flat(sight), plain, whole);
    drawLines(lit, plain);
    lit.touch();
    return lit.reduced(level);
}
