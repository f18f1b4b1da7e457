#include "engine/core/enum_names.h"
#include "engine/world/animator.h"
#include "engine/world/figure_parts.h"
#include "engine/world/pose.h"
#include "engine/world/sight.h"
#include <algorithm>

COMPONENT(Figure)

static constexpr std::string_view kinds[] = {"Hero", "Brute", "Beast", "Ghost", "Machine"};

bool parseField(std::string_view text, Figure::Kind &kind)
{
    return parseName(kinds, text, kind);
}
void formatField(Figure::Kind kind, std::string &out)
{
    out += kinds[kind];
}

static constexpr std::string_view weapons[] = {"Bare", "Sword", "Hammer", "Staff", "Gun", "Blades"};

bool parseField(std::string_view text, Figure::Weapon &weapon)
{
    return parseName(weapons, text, weapon);
}
void formatField(Figure::Weapon weapon, std::string &out)
{
    out += weapons[weapon];
}

namespace {

struct Joint {
    Vec3 at;
    Quat turn;
    Vec3 operator()(Vec3 local) const { return at + turn * local; }
};

// Where all bones are in a pose.
class Skeleton {
public:
    Skeleton(const FigureBuild &build, const Pose &pose, float seconds)
    {
        if (build.onFours)
            standOnFours(pose);
        else
            stand(build, pose, build.hovers ? 0.06f * std::sin(seconds * 2.2f) : 0);
    }
    const Joint &operator[](int bone) const { return joints[bone]; }

private:
    void stand(const FigureBuild &build, const Pose &pose, float hover)
    {
        const Joint hips{{0, 0.79f + hover + pose.lift * 1.8f, 0}, Quat::euler({0, pose.turn * 0.4f, 0})};
        const Joint body{hips.at, Quat::euler({pose.lean, pose.turn, pose.tilt})};
        joints[Hips] = hips, joints[Body] = body;
        joints[Head] = {body({0, 0.7f, 0}), body.turn * Quat::euler({pose.nod, -pose.turn * 0.6f, 0})};
        const float shoulder = 0.22f * build.wide, hip = 0.1f * build.wide;
        bend(RightArm, {body({shoulder, 0.42f, 0}), body.turn}, pose.rightArm, 1, {0.24f, 0.23f}, -1);
        bend(LeftArm, {body({-shoulder, 0.42f, 0}), body.turn}, pose.leftArm, -1, {0.24f, 0.23f}, -1);
        bend(RightLeg, {hips({hip, 0, 0}), hips.turn}, pose.rightLeg, 1, {0.35f, 0.34f});
        bend(LeftLeg, {hips({-hip, 0, 0}), hips.turn}, pose.leftLeg, -1, {0.35f, 0.34f});
    }
    // The fore legs take the place of the arms, and step against the hind ones. It bites when it leans ahead.
    void standOnFours(const Pose &pose)
    {
        const Joint body{{0, 0.62f + pose.lift * 1.8f, 0},
                         Quat::euler({pose.lean * 0.5f, pose.turn * 0.3f, pose.tilt})};
        joints[Hips] = joints[Body] = body;
        joints[Head] = {body({0, 0.3f, 0.55f + pose.lean * 0.006f}),
                        body.turn * Quat::euler({pose.nod, 0, 0})};
        bend(RightArm, {body({0.15f, 0, 0.34f}), body.turn}, pose.rightLeg, 1, {0.27f, 0.26f});
        bend(LeftArm, {body({-0.15f, 0, 0.34f}), body.turn}, pose.leftLeg, -1, {0.27f, 0.26f});
        bend(RightLeg, {body({0.14f, 0, -0.4f}), body.turn}, pose.leftLeg, 1, {0.27f, 0.26f});
        bend(LeftLeg, {body({-0.14f, 0, -0.4f}), body.turn}, pose.rightLeg, -1, {0.27f, 0.26f});
    }
    void bend(int first, const Joint &root, const Pose::Limb &pose, float side, Vec2 lengths, float knee = 1)
    {
        const Quat turn = root.turn * Quat::around(Vec3::Forward, side * pose.out) *
                          Quat::around(Vec3::Right, -pose.forward);
        const Quat lower = turn * Quat::around(Vec3::Right, knee * pose.bend);
        joints[first] = {root.at, turn};
        joints[first + 1] = {joints[first]({0, -lengths.x, 0}), lower};
        joints[first + 2] = {joints[first + 1]({0, -lengths.y, 0}), lower};
    }
    Joint joints[BoneCount];
};

// Puts parts into what the camera sees, and their shadows on the ground.
class Sculptor {
public:
    Sculptor(const Figure &figure, const FigureBuild &build, const Skeleton &skeleton, const Place &root,
             float seconds)
        : figure(figure), build(build), skeleton(skeleton), root(root), swing(std::sin(seconds * 5))
    {
    }
    void show(std::span<const FigurePart> parts, Sight &sight, const Place &toEye) const
    {
        const Place seen = toEye * root;
        for (const FigurePart &part : parts) {
            add(part, 1, sight, seen);
            if (part.isTwice)
                add(part, -1, sight, seen);
        }
    }

private:
    void add(const FigurePart &part, float side, Sight &sight, const Place &seen) const;
    Color colorOf(Tint tint) const;
    Color painted(Color own) const;

    const Figure &figure;
    const FigureBuild &build;
    const Skeleton &skeleton;
    const Place &root;
    float swing;
};

void Sculptor::add(const FigurePart &part, float side, Sight &sight, const Place &seen) const
{
    const Joint &joint = skeleton[side < 0 && part.bone >= RightArm ? part.bone + 3 : part.bone];
    const bool isHead = part.bone == Head || part.bone == RightHand;
    const float wide = isHead ? 1 : build.wide, scale = root.scale.y * wide;
    const auto place = [&](Vec3 at) { return joint({at.x * side * wide, at.y, at.z}); };
    const Vec3 a = place(part.a), b = place(part.b + Vec3(part.sway * swing, 0, 0));
    const Color color = painted(colorOf(part.tint));
    const float glow = std::max(part.glow, figure.material.glow * 0.7f);
    const float radiusA = part.radiusA * scale, radiusB = part.radiusB * scale;
    sight.limbs.push_back({seen(a), seen(b), radiusA, radiusB, {color, glow, part.shine}});
    if (part.glow == 1)
        sight.streaks.push_back(
            {seen(a), seen(b), radiusA * 3.5f, radiusB * 3.5f, color.withAlpha(0.4f), color.withAlpha(0.4f)});

    // What is thin, or half gone, throws none.
    if (part.radiusA < 0.045f || color.a < 128)
        return;
    const auto onGround = [&](Vec3 local) {
        const Vec3 at = root(local);
        const Vec3 down =
            sight.toSun * ((at.y - figure.object().position().y) / std::max(sight.toSun.y, 0.2f));
        return Vec2(at.x - down.x, at.z - down.z);
    };
    sight.shadows.push_back({onGround(a), onGround(b), radiusA, radiusB, {}});
}

Color Sculptor::colorOf(Tint tint) const
{
    const auto half = [](uint8_t part) { return uint8_t(part / 2); };
    const Color cloth = figure.cloth;
    const Color colors[] = {figure.skin,
                            figure.hair,
                            cloth,
                            {half(cloth.r), half(cloth.g), uint8_t(half(cloth.b) + 12)},
                            figure.trim,
                            figure.metal,
                            Color::hex(0x4A3B34),
                            Color::hex(0x6B4A32),
                            Color::hex(0x1B2233),
                            Color::hex(0xFFD23E)};
    if (tint == Tint::Sleeve)
        return colorOf(build.sleeve);
    return tint == Tint::Plate ? colorOf(build.plate) : colors[int(tint)];
}

// The material's colour over the part's own: the more it glows, the less is left of that.
Color Sculptor::painted(Color own) const
{
    const Color over = figure.material.color;
    const float glow = figure.material.glow;
    const auto mixed = [&](int own, int over) {
        return uint8_t(float(own * over) / 255 * (1 - glow) + float(over) * glow);
    };
    return {mixed(own.r, over.r), mixed(own.g, over.g), mixed(own.b, over.b), over.a};
}

} // namespace

Figure::Moment Figure::now() const
{
    if (kept)
        return *kept;
    const Animator *animator = object().getAbove<Animator>();
    if (!animator)
        animator = object().getBelow<Animator>();
    if (!animator)
        return {};
    const auto &[state, time] = animator->current();
    return {state, time, time * animator->length(state)};
}

void Figure::show(Sight &sight, const Place &toEye) const
{
    const auto [state, part, seconds] = now();
    const Pose pose = Pose::of(state, part, seconds);
    Place root = object().world();
    root.scale = Vec3::One * (root.scale.y * height / 1.8f);
    if (pose.fall > 0) {
        root.rotation = root.rotation * Quat::euler({-88 * pose.fall, 0, 0});
        root.position.y += 0.16f * root.scale.y * pose.fall;
    }
    const FigureBuild &build = buildOf(kind);
    const Skeleton skeleton(build, pose, seconds);
    const Sculptor sculptor(*this, build, skeleton, root, seconds);
    for (const auto parts : {build.parts, build.head, partsOf(build.onFours ? Bare : weapon)})
        sculptor.show(parts, sight, toEye);
}
