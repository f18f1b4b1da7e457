#include "engine/world/still_life.h"
#include "engine/draw/painter.h"
#include "engine/draw/pixels.h"
#include "engine/world/hide.h"
#include "engine/world/lump_shape.h"
#include "engine/world/studio.h"
#include "engine/world/wardrobe.h"

namespace {

constexpr float Outline = 0.03f, Seam = 0.008f; // at most, in parts of the picture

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

// With what its stuff needs for a close look.
Sight::Surface finished(const Piece::Shape &shape, Sight::Surface surface)
{
    using enum Sight::Stuff;
    constexpr float BoardWidth = 2.7f;
    const auto paler = [&](Color to, float part) { surface.other = towards(surface.color, to, part); };
    surface.stuff = shape.glow > 0.5f ? Plain : shape.stuff.value_or(shape.isJewel ? Glass : shape.ofPaint);
    switch (surface.stuff) {
    case Metal: // they have a shine of their own
        surface.shine = 0;
        paler(Color::hex(0xFFFFFF), 0.46f);
        break;
    case Glass:
        surface.shine = 0;
        paler(Color::hex(0xFFFFFF), 0.52f);
        break;
    case Boards: {
        const auto boards = [](float length) { return std::max(std::round(length / BoardWidth), 1.f); };
        surface.squares = {boards(2 * Pi * shape.lump.x.length()), boards(2 * shape.lump.y.length())};
        break;
    }
    case Flame:
        paler(Color::hex(0xFFD860), 0.6f);
        break;
    case Leather:
    case Cloth:
    case Folds:
        surface.shine = std::min(surface.shine, 0.3f); // also where its colour is a metal's
        paler(Color::hex(0xFFF4E0), 0.55f);
        break;
    default:
        if (surface.stuff >= Fur) {
            Hide::of(surface.stuff); // works it out now, or all painting threads would wait for it
            surface.squares = shape.squares();
        }
    }
    return surface;
}

// One in front of the viewer, turned as its sign asks.
struct Arrangement {
    const Piece &piece;
    Tint main;
    Quat view;

    explicit Arrangement(const StillLife &thing)
        : piece(*signNamed(thing.name)), main(thing.main ? Tint{Tint::Own, *thing.main} : piece.main),
          view(Quat::euler({0, 0, thing.turn}) * Quat::euler({-18, 0, 0}) * Quat::euler({0, 160, 0}) *
               Quat::euler({piece.stance.x, -piece.stance.y, -piece.stance.z}))
    {
    }

    // Nothing is less bright and glossy than told.
    void place(Sight &sight, Vec3 at, float glow, float shine, bool isClose) const
    {
        constexpr Vec3 facing{-1, 1, 1}; // +x is to the right, and +z towards the viewer
        for (const Piece::Shape &shape : piece.shapes) {
            if (shape.isFine && !isClose)
                continue;
            Place own{at, view, facing};
            if (shape.isMirrored)
                own.scale.x = -own.scale.x;
            const Tint tint = shape.tintWith(main);
            shape.show(sight, own,
                       finished(shape, {tint.stepped(tint.own), std::max(shape.glow, glow),
                                        std::max(shape.shine, shine)}));
        }
        sight.streaks.clear(); // lights need something behind them
    }
    Extent extent() const
    {
        Sight sight;
        place(sight, {}, 0, 0, false);
        return Extent(sight);
    }
};

// The same without light and shade: where it changes, one thing ends and another begins.
Sight flat(Sight sight)
{
    const auto flatten = [](auto &shapes) {
        for (auto &shape : shapes)
            shape.surface = {shape.surface.color, 1};
    };
    for (size_t i = 0; i < sight.faces.size(); ++i) // the sides of a cut stone, too
        if (Sight::Surface &surface = sight.faces[i].surface; surface.stuff != Sight::Stuff::Glass)
            surface.color.b = uint8_t(i * 8);
    flatten(sight.limbs), flatten(sight.lumps), flatten(sight.faces);
    return sight;
}

// Draws with a round pen around what a flat picture shows.
class Pen {
public:
    explicit Pen(const Picture &flat) : flat(flat), size(flat.width()), marks(size_t(size) * size_t(size)) {}

    void drawInto(Picture &picture)
    {
        // Large things need less of it to stand out.
        const std::vector<int> thick = tip(std::min(Outline, 0.012f + 2.4f / float(size))), thin = tip(Seam);
        for (int y = 0; y + 1 < size; ++y) {
            const uint32_t *row = flat.row(y), *below = flat.row(y + 1);
            for (int x = 0; x + 1 < size; ++x)
                if (row[x] != row[x + 1] || row[x] != below[x]) {
                    const bool isEdge = !row[x] || !row[x + 1] || !below[x];
                    touch(x, y, isEdge ? thick : thin, isEdge ? Around : Within);
                }
        }
        const uint32_t ink = toPixel(IconInk);
        for (int y = 0; y < size; ++y) {
            uint32_t *row = picture.row(y);
            const uint8_t *mark = &marks[size_t(y) * size_t(size)];
            for (int x = 0; x < size; ++x)
                if (mark[x] & (row[x] ? Within : Around))
                    row[x] = row[x] ? mix(row[x], ink, 150, 128) : ink;
        }
    }

private:
    enum : uint8_t { Around = 1, Within = 2 };

    // How far it reaches to the sides, for each of its rows from the middle.
    std::vector<int> tip(float width) const
    {
        const float radius = width * float(size);
        std::vector<int> sides;
        for (int y = 0; float(y) <= radius; ++y)
            sides.push_back(int(std::sqrt(radius * radius - float(y * y))));
        return sides;
    }
    void touch(int x, int y, const std::vector<int> &tip, uint8_t as)
    {
        const int reach = int(tip.size()) - 1;
        for (int at = std::max(y - reach, 0); at <= std::min(y + reach, size - 1); ++at) {
            const int side = tip[size_t(std::abs(at - y))];
            uint8_t *row = &marks[size_t(at) * size_t(size)];
            for (int i = std::max(x - side, 0); i <= std::min(x + side, size - 1); ++i)
                row[i] |= as;
        }
    }

    const Picture &flat;
    const int size;
    std::vector<uint8_t> marks;
};

} // namespace

bool hasStillLife(std::string_view name)
{
    return signNamed(name);
}

Picture StillLife::asSign(int pixels) const
{
    const Arrangement arrangement(*this);
    const Extent extent = arrangement.extent();
    const float half = extent.half() / (1 - 2 * Outline - 0.02f), away = half * 12;
    // Finer than asked for, and then reduced: small ones need that most, and cost least.
    // Sights are painted in whole lanes.
    const int level = pixels <= 40 ? 2 : 1, fine = ((pixels + 7) & ~7) << level;
    Sight sight;
    sight.width = sight.height = fine;
    sight.halfSize = Vec2{half, half} / away;
    sight.nearest = half;
    sight.keepsPicture = true;
    sight.toSun = normalized({-0.42f, 0.55f, -1});
    sight.sun = Color::hex(0xFFFCF6), sight.shade = Color::hex(0x8E80B4);
    sight.fog = 1e9f;
    arrangement.place(sight, Vec3(0, 0, away) - extent.middle(), 0.42f, 0, false);

    const PixelBox whole[] = {{0, 0, fine, fine}};
    Picture lit(fine, fine), plain(fine, fine);
    paintSight(sight, lit, whole);
    paintSight(flat(sight), plain, whole);
    Pen(plain).drawInto(lit);
    lit.touch();
    return lit.reduced(level);
}

// All of it shines in its own colours, out of dark grooves.
Picture StillLife::asCarving(int pixels, Color stone) const
{
    constexpr uint32_t White = 0xFFFFFFFF, Pale = 76; // of 256
    Picture picture = asSign(pixels);
    const uint32_t groove = toPixel(towards(stone, IconInk, 0.62f));
    for (int y = 0; y < picture.height(); ++y)
        for (uint32_t *pixel = picture.row(y), *end = pixel + picture.width(); pixel < end; ++pixel) {
            const auto part = [from = *pixel](int shift) { return from >> shift & 0xFF; };
            const uint32_t solid = part(24), bright = std::max({part(16), part(8), part(0)});
            if (!bright)
                continue;
            const auto lit = [&](int shift) { return part(shift) * 255 / bright << shift; };
            const uint32_t light = mix(0xFF000000 | lit(16) | lit(8) | lit(0), White, Pale, 128);
            *pixel = mix(0, mix(groove, light, std::min(bright * 300 / solid, 256u), 128),
                         solid + solid / 128, 128);
        }
    picture.touch();
    return picture;
}

Picture StillLife::asThing(int pixels) const
{
    constexpr float Air = 0.06f; // around it, and twice as much below, where its shadow falls
    const Arrangement arrangement(*this);
    const Extent extent = arrangement.extent();
    const float half = extent.half() / (1 - 3 * Air), away = half * 20;
    const int size = (pixels + 15) & ~15;
    Sight sight = studio(size, size, {half, half}, away);
    const Vec3 middle{0, half * Air, away};
    arrangement.place(sight, middle - extent.middle(), 0.35f, 0.3f, true);

    Picture picture(size, size);
    paintInStudio(sight, half * 2, picture);
    return picture;
}

bool StillLife::isAloft() const
{
    return signNamed(name)->isAloft;
}
