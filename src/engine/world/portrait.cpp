/*
 * Finds the figure that a sprite's name stands for and paints it into a square picture.
 * Portrait::named turns the name into a figure's path and a few choices. Portrait::picture rounds
 * the wanted size up to a step and asks a cache, which has paintPortrait make what it lacks. That
 * one poses a model, shows its head once to measure it, then shows it again, shifted into the
 * frame, and paints that.
 */
#include "engine/world/portrait.h"
#include "engine/core/resources.h"
#include "engine/draw/lanes.h"
#include "engine/draw/picture.h"
#include "engine/draw/picture_cache.h"
#include "engine/world/cut_stone.h"
#include "engine/world/figure.h"
#include "engine/world/studio.h"
#include <algorithm>

static Portrait moodyFace(std::string_view name)
{
    // Without a dot, find gives npos, so the end of the name is taken. The second min keeps substr
    // from starting past the end, where it would throw.
    const size_t dot = std::min(name.find('.'), name.size());
    const std::string path = "figures/" + std::string(name.substr(0, dot));
    Mood mood{};
    return Resources::has(path) && parseField(name.substr(std::min(dot + 1, name.size())), mood)
               ? Portrait{path, false, mood}
               : Portrait();
}

Portrait Portrait::named(std::string_view sprite)
{
    if (constexpr std::string_view face = "face_"; sprite.starts_with(face))
        return moodyFace(sprite.substr(face.size()));
    static constexpr struct Kind {
        std::string_view prefix;
        bool isFragment = false, isFoe = false;
    } kinds[] = {{"hero_"},        {"monster_"},    {"name_"}, {"foe_", false, true},
                 {"shard_", true}, {"cloth_", true}};
    for (const auto &[prefix, isFragment, isFoe] : kinds) {
        if (!sprite.starts_with(prefix))
            continue;
        std::string path = "figures/" + std::string(sprite.substr(prefix.size()));
        // "hero_Pim_5101" becomes "figures/Pim5101".
        std::erase(path, '_');
        if (Resources::has(path))
            return {path, isFragment, {}, isFoe};
    }
    return {};
}

static constexpr float SitterDistance = 400;

// A jewel that stands on its point, with its table towards the viewer.
static void addCrystal(Sight &sight, float half)
{
    constexpr float depth = 24;
    // It stands 72 behind the sitter, so it is made 472 / 400 = 1.18 times larger to look as large
    // as it would beside him.
    const float out = half * 0.69f * (SitterDistance + 3 * depth) / SitterDistance;
    Sight::Surface glass{Color::hex(0x4C9CF0), 0.5f};
    glass.stuff = Sight::Stuff::Glass, glass.other = Color::hex(0xE4F6FF);
    addJewel(sight,
             {Sight::Lump::Cone,
              {0, 0, SitterDistance + 3 * depth},
              {out, out, 0},
              {0, 0, -depth},
              {-out, out, 0},
              0.76f,
              glass},
             4);
}

namespace {
struct Frame {
    Vec2 middle; // from the head's
    float half;
};
} // namespace

// Head and shoulders, with as much more room as horns or a hat need.
static Frame frameAround(const Rect &head, float usual)
{
    constexpr float most = 1.25f;
    // The lower edge of the frame. The middle is low + half, so a larger frame grows upwards and
    // to the sides while the shoulders are cut at the same height.
    const float low = 2 - usual;
    const float half = clamp(std::max(head.top() + 1 - low, head.w + 2) / 2, usual, usual * most);
    // Between these two the frame holds both sides of the head. With a head from -10 to 30 and a
    // half of 25 they are 5 and 15, so the middle moves from 0 to 5.
    const float left = head.right() - half, right = head.x + half;
    return {{clamp(0, std::min(left, right), std::max(left, right)), low + half}, half};
}

// Shoulders end in a round edge, and wings and capes fade at the sides, so that nothing looks cut off where
// no frame is near.
static void roundOff(Picture &picture)
{
    constexpr float fading = 0.07f;
    const float half = float(picture.height()) / 2;
    for (int y = 0; y < picture.height(); ++y) {
        const float down = std::max((float(y) + 0.5f) / half - 1, 0.f), deep = down * down;
        changeRow(picture.row(y), 0, picture.width(), [&](int x, Pixels pixels) {
            const Floats across = absolute((toFloats(Lane + x) + 0.5f) * (1 / half) - 1),
                         wide = across * across;
            // The sides fade over 7% of the half width. The round edge is where the fourth powers
            // add up to 1; they change by about 4 / half for each pixel there, so half / 4 makes
            // that edge one pixel wide.
            const Floats inside =
                smaller((1 - across) * (1 / fading), (1 - deep * deep - wide * wide) * (half / 4));
            return any(inside < 1) ? scaled(pixels, toInts(held(inside, 0, 1) * 256)) : pixels;
        });
    }
}

static Picture paintPortrait(const Portrait &portrait, int pixels)
{
    Object &model = Resources::borrow(portrait.figure)->copyPattern();
    Figure &sitter = *model.get<Figure>();
    sitter.isFoe |= portrait.isFoe;
    Pose pose = Pose::of({}, sitter.style, sitter.stance.get());
    pose.mood = portrait.mood.value_or(pose.mood);
    pose.right = pose.left = {{0.12f, -0.98f, 0}, {}}; // nobody waves into the frame
    const Skeleton skeleton(sitter.build, pose, 0);
    const Place &head = skeleton.at(Bone::Head);
    const bool isPerson = sitter.build <= Build::Floating, isHead = portrait.isFragment || portrait.mood;
    const float usual = head.scale.z * (isPerson ? 35.f : 42.f);
    const Quat turn = Quat::euler({-5, 0, 0}) * Quat::euler({0, 194, 0});
    // Turned and then shifted, the head comes to lie at (0, 0, SitterDistance), straight before
    // the eye.
    const Place toEye{Vec3(0, 0, SitterDistance) - turn * head.position, turn};

    Sight outline;
    sitter.show(outline, toEye, pose, skeleton, Figure::Part::Head);
    const Frame frame =
        portrait.isFragment ? Frame{{0, 2}, usual * 1.25f} : frameAround(outlineOf(outline), usual);

    Sight sight = studio(pixels, pixels, {frame.half, frame.half}, SitterDistance);
    const Vec3 aside{-frame.middle.x, -frame.middle.y, 0};
    sitter.show(sight, {toEye.position + aside, turn}, pose, skeleton,
                isHead ? Figure::Part::Head : Figure::Part::Bust);
    model.destroyNow();
    if (portrait.isFragment)
        addCrystal(sight, frame.half);
    Picture picture(pixels, pixels);
    paintInStudio(sight, 100, picture);
    if (!isHead)
        roundOff(picture);
    return picture;
}

const Picture &Portrait::picture(int pixels) const
{
    // In steps, so that one that grows on the screen is not painted anew for every frame.
    int size = 32;
    // 100 pixels give 112, and 300 give 320. Above 1024 the picture stays at 1024.
    while (size < std::min(pixels, 1024))
        size += size < 128 ? 16 : size < 256 ? 32 : size < 512 ? 64 : 128;
    // What flies into a list begins at more than twice its size.
    static PictureCache<std::tuple<std::string, bool, std::optional<Mood>, bool>> painted(32, 4);
    // The key holds all that paintPortrait reads from the portrait; a new field that changes the
    // picture must join it.
    return painted.get({figure, isFragment, mood, isFoe}, size, [&] { return paintPortrait(*this, size); });
}
