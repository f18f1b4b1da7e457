#include "engine/world/portrait.h"
#include "engine/core/resources.h"
#include "engine/draw/picture.h"
#include "engine/draw/picture_cache.h"
#include "engine/world/figure.h"
#include "engine/world/studio.h"
#include <algorithm>

static Portrait moodyFace(std::string_view name)
{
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
    static constexpr std::pair<std::string_view, bool> kinds[] = {
        {"hero_", false}, {"monster_", false}, {"name_", false}, {"shard_", true}, {"cloth_", true}};
    for (const auto &[prefix, isFragment] : kinds) {
        if (!sprite.starts_with(prefix))
            continue;
        std::string path = "figures/" + std::string(sprite.substr(prefix.size()));
        std::erase(path, '_');
        if (Resources::has(path))
            return {path, isFragment, {}};
    }
    return {};
}

static constexpr float SitterDistance = 400;

static void addCrystal(Sight &sight, float half)
{
    const float corner = half * 0.49f;
    for (const float size : {1.f, 0.88f}) {
        const Vec3 behind{0, 0, SitterDistance + size * 30};
        const Sight::Surface surface{size == 1 ? Color::hex(0xE4F6FF) : Color::hex(0x58A6F0), 0.6f, 0.5f};
        const float reach = corner * size * behind.z / SitterDistance;
        sight.lumps.push_back(
            {Sight::Lump::Box, behind, {reach, reach, 0}, {-reach, reach, 0}, {0, 0, 1}, 1, surface});
    }
}

static Picture paintPortrait(const Portrait &portrait, int pixels)
{
    const auto model = Resources::borrow(portrait.figure);
    const Figure &sitter = *model->get<Figure>();
    Pose pose = Pose::of({}, sitter.style, sitter.stance.get());
    pose.mood = portrait.mood.value_or(pose.mood);
    const Skeleton skeleton(sitter.build, pose, 0);
    const Place &head = skeleton.at(Bone::Head);
    const bool isPerson = sitter.build <= Build::Floating;
    const float half = head.scale.z * (isPerson ? 35.f : 42.f) * (portrait.isFragment ? 1.25f : 1);
    const Quat turn = Quat::euler({-5, 0, 0}) * Quat::euler({0, 194, 0});
    const Vec3 middle = head.position + Vec3(0, 2, 0);

    // Twice as fine and halved: small ones need that most, and cost least.
    const int fine = pixels <= 96 ? 2 : 1;
    Sight sight = studio(pixels * fine, pixels * fine, {half, half}, SitterDistance);
    sitter.show(sight, {Vec3(0, 0, SitterDistance) - turn * middle, turn}, pose, skeleton,
                portrait.isFragment || portrait.mood ? Figure::Part::Head : Figure::Part::Bust);
    if (portrait.isFragment)
        addCrystal(sight, half);
    Picture picture(sight.width, sight.height);
    paintInStudio(sight, 100, picture);
    if (fine == 2)
        return picture.reduced(1);
    return picture;
}

const Picture &Portrait::picture(int pixels) const
{
    // In steps, so that one that grows on the screen is not painted anew for every frame.
    int size = 32;
    while (size < std::min(pixels, 1024))
        size += size < 128 ? 16 : size < 256 ? 32 : size < 512 ? 64 : 128;
    static PictureCache<std::tuple<std::string, bool, std::optional<Mood>>> painted(32);
    return painted.get({figure, isFragment, mood}, size, [&] { return paintPortrait(*this, size); });
}
