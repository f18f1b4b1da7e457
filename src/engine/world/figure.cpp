#include "engine/world/figure.h"
#include "engine/world/animator.h"
#include <algorithm>

COMPONENT(Figure)

static constexpr Color FoeEyes = Color::hex(0xFF4A3D), FoeEdge = Color::hex(0xFF3D6E);

// A hero's double wears the hero's colours, but stronger, and red for white and grey. His skin is the
// night's.
static Color asShadow(Color own, bool isSkin)
{
    if (isSkin)
        return towards(own, Color::hex(0x8C58E6), 0.72f);
    const auto [low, high] = std::minmax({own.r, own.g, own.b});
    const float pale = float(low) / std::max(float(high), 1.f), white = pale * pale;
    const int mean = (own.r + own.g + own.b) / 3;
    const auto stronger = [&](int part) { return uint8_t(std::clamp(part + (part - mean) / 4, 0, 255)); };
    const Color strong{stronger(own.r), stronger(own.g), stronger(own.b), own.a};
    return towards(strong, Color::hex(0x8A0C34), white * white * 0.9f);
}

static const Outfit &ofDoubles()
{
    static const Outfit outfit = [] {
        Outfit worn;
        parseField("nightshade", worn);
        return worn;
    }();
    return outfit;
}

// The material's colour over a shape's own: the more it glows, the less is left of that.
static Color underMaterial(Color own, const Material &material)
{
    const Color over = material.color;
    const auto times = [](int a, int b) { return uint8_t(a * b / 255); };
    return towards({times(own.r, over.r), times(own.g, over.g), times(own.b, over.b), times(own.a, over.a)},
                   over, material.glow);
}

Sight::Surface Figure::surfaceOf(const Piece::Shape &shape, const Tint &main) const
{
    const Tint tint = shape.tintWith(main);
    const bool burns = isFoe && tint.source == Tint::Eyes;
    const Color colors[] = {skin, hair, eyes, cloth, trim, metal, light, cloth, tint.own};
    Color color = burns ? FoeEyes : tint.stepped(colors[tint.source]);
    if (isDouble() && !burns && shape.glow < 1) {
        const bool isAllSkin =
            body.worn.empty() || body.worn[0].piece->main.source == Tint::Skin; // as a whale
        color = asShadow(color, tint.source == Tint::Skin && !isAllSkin);
    }
    // A little light of their own keeps figures clear of the ground, however dark the place.
    const float glow = std::max({burns ? 1 : shape.glow, material.glow * 0.7f, 0.3f});
    return {underMaterial(color, material), glow, shape.shine, isFoe ? FoeEdge : Color{0, 0, 0, 0}};
}

void Figure::show(Sight &sight, const Place &place, const Pose &pose, const Skeleton &skeleton,
                  Part part) const
{
    const Mood mood = isFoe && pose.mood == Mood::Calm ? Mood::Fierce : pose.mood;
    const auto wear = [&](const Outfit &outfit, bool swapsSides) {
        for (const auto &[piece, main] : outfit.worn)
            for (const Piece::Shape &shape : piece->shapes) {
                if (!(shape.moods >> int(mood) & 1) || (part == Part::Head && shape.bone != Bone::Head))
                    continue;
                Place joint = place * skeleton.at(shape.bone, shape.isLeft != swapsSides);
                if (shape.isMirrored != swapsSides)
                    joint.scale.x = -joint.scale.x;
                Sight::Surface surface = inWeather(surfaceOf(shape, main), material);
                surface.color.a = uint8_t(float(surface.color.a) * (1 - pose.gone));
                surface.isBeacon = isBeacon;
                if (surface.shine < 0.5f && !sight.isStudio) // the gloss of hair is for a close look
                    surface.shine = 0;
                shape.show(sight, joint, surface);
            }
    };
    for (const Outfit *outfit : {&body, &face, &hairdo, &hat, &clothes, &back})
        wear(*outfit, false);
    if (isDouble())
        wear(ofDoubles(), false);
    if (part == Part::Whole) {
        wear(extra, false);
        wear(weapon, pose.isLeftHanded);
        wear(offhand, !pose.isLeftHanded);
    }
}

// Along the way that the weapon's tip has just come.
void Figure::showTrace(Sight &sight, const Place &place, Moment moment) const
{
    constexpr int Steps = 14;
    constexpr float Step = 0.007f; // of the state
    if (weapon.worn.empty() || moment.part <= 0)
        return;
    const float reach = weapon.worn[0].piece->reach * 0.9f, length = moment.seconds / moment.part;
    const auto tip = [&] {
        const Skeleton skeleton(build, poseAt(moment), moment.seconds);
        return place(skeleton.at(Bone::Hand, isLeftHanded)({0, reach, 0}));
    };
    const Color color = isFoe ? FoeEdge : light;
    Vec3 from = tip();
    for (int i = Steps; i > 0; --i) {
        moment.part -= Step, moment.seconds -= Step * length;
        const Vec3 to = tip();
        const float fresh = float(i) / Steps, older = float(i - 1) / Steps, width = 9 * place.scale.y;
        sight.streaks.push_back({from, to, width * fresh, width * older, color.withAlpha(0.7f * fresh),
                                 color.withAlpha(0.7f * older)});
        from = to;
    }
}

Moment Figure::now() const
{
    if (kept)
        return *kept;
    const Animator *animator = object().getAbove<Animator>();
    if (!animator)
        animator = object().getBelow<Animator>();
    const AnimationState *state = animator ? animator->find(animator->current().name) : nullptr;
    if (!state)
        return {};
    const auto &[name, time] = animator->current();
    return {name, state->motion, state->loop ? time - std::floor(time) : time, time * state->length,
            state->blow};
}

Pose Figure::poseAt(const Moment &moment) const
{
    const bool isLookedAt = object().getAbove<ModelPlace>();
    Pose pose = Pose::of(moment, style, isLookedAt && !isFoe ? stance.get() : nullptr);
    if (isLookedAt && isFoe && moment.state == "Idle")
        pose = pose.looming();
    return isLeftHanded ? pose.mirrored() : pose;
}

const Passage &Figure::seen() const
{
    const Place place = object().world();
    const float legs = Skeleton::legs(build) * place.scale.y * height / 100;
    passage.follow(now(), place, object().getAbove<ModelPlace>() ? 0 : legs);
    passage.passInto(poseAt(passage.moment()));
    return passage;
}

Vec3 Figure::aside() const
{
    return passage.isFresh() ? passage.position() - object().position() : Vec3{};
}

void Figure::show(Sight &sight, const Place &toEye) const
{
    Place root = object().world();
    if (!kept) {
        seen();
        root.position = passage.position(), root.rotation = passage.rotation();
    }
    const Moment moment = kept ? *kept : passage.moment();
    const Pose pose = kept ? poseAt(moment) : passage.pose();
    if (pose.gone >= 1)
        return;
    root.scale = Vec3::One * (root.scale.y * height / 100);
    const Skeleton skeleton(build, pose, moment.seconds);
    show(sight, toEye * root, pose, skeleton, Part::Whole);
    if (pose.isSwinging)
        showTrace(sight, toEye * root, moment);

    // One short shadow from hips to head tells where it stands, and costs little.
    if (material.color.a < 128 || pose.gone > 0.5f)
        return;
    const auto onGround = [&](Bone bone) {
        const Vec3 at = root(skeleton.at(bone).position);
        const Vec3 below = at - sight.toSun * ((at.y - root.position.y) * 0.4f);
        return Vec2{below.x, below.z};
    };
    const float size = root.scale.y;
    sight.shadows.push_back({onGround(Bone::Hips),
                             onGround(Bone::Head),
                             16 * size * skeleton.at(Bone::Hips).scale.x,
                             21 * size,
                             {}});
}
