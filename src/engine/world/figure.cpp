#include "engine/world/animator.h"
#include "engine/world/pose.h"
#include "engine/world/renderer.h"
#include "engine/world/sight.h"
#include <algorithm>

COMPONENT(Figure)

namespace {

// Puts limbs into what the camera sees, and their shadows on the ground. Places are those of a figure of 1.8
// metres that stands at the origin and looks along z.
class Sculptor {
public:
    Sculptor(Sight &sight, const Place &toEye, const Place &root, const Material &material)
        : sight(sight), root(root), seen(toEye * root), material(material)
    {
    }
    void add(Vec3 a, float radiusA, Vec3 b, float radiusB, Color color, float shine = 0, float glow = 0)
    {
        const auto tinted = [&](int own, int tint) {
            return uint8_t(float(own * tint) / 255 * (1 - material.glow) + float(tint) * material.glow);
        };
        const Color tint = material.color;
        const Color mixed{tinted(color.r, tint.r), tinted(color.g, tint.g), tinted(color.b, tint.b), tint.a};
        const float scale = root.scale.y;
        sight.limbs.push_back({seen(a),
                               seen(b),
                               radiusA * scale,
                               radiusB * scale,
                               {mixed, std::max(glow, material.glow * 0.7f), shine}});
        if (castsShadow && tint.a > 128)
            sight.shadows.push_back(
                {onGround(root(a)), onGround(root(b)), radiusA * scale, radiusB * scale, {}});
    }
    void ball(Vec3 center, float radius, Color color, float shine = 0, float glow = 0)
    {
        add(center, radius, center, radius, color, shine, glow);
    }
    void light(Vec3 center, float radius, Color color)
    {
        const float width = radius * root.scale.y;
        sight.streaks.push_back({seen(center), seen(center), width, width, color, color});
    }
    bool castsShadow = true;
    float ground = 0;

private:
    Vec2 onGround(Vec3 point) const
    {
        const Vec3 down = sight.toSun * ((point.y - ground) / std::max(sight.toSun.y, 0.2f));
        return {point.x - down.x, point.z - down.z};
    }
    Sight &sight;
    const Place root, seen;
    const Material &material;
};

struct Joint {
    Vec3 at;
    Quat turn;
    Vec3 operator()(Vec3 local) const { return at + turn * local; }
};

// Upper part, lower part, and what it ends in.
struct LimbSize {
    float upper, lower, thick, thin;
};

// Returns the hand or foot.
Joint addLimb(Sculptor &sculptor, const Joint &from, const Pose::Limb &pose, float side, bool isArm,
              LimbSize size, Color upper, Color lower, Color end)
{
    const Quat turn =
        from.turn * Quat::around(Vec3::Forward, side * pose.out) * Quat::around(Vec3::Right, -pose.forward);
    const Vec3 knee = from.at + turn * Vec3(0, -size.upper, 0);
    const Quat bent = turn * Quat::around(Vec3::Right, isArm ? -pose.bend : pose.bend);
    const Joint tip{knee + bent * Vec3(0, -size.lower, 0), bent};
    sculptor.add(from.at, size.thick, knee, (size.thick + size.thin) / 2, upper);
    sculptor.add(knee, (size.thick + size.thin) / 2, tip.at, size.thin, lower);
    if (isArm)
        sculptor.ball(tip.at, size.thin * 1.25f, end);
    else
        sculptor.add(tip.at, size.thin * 1.15f, tip({0, -0.02f, size.thin * 1.9f}), size.thin * 0.95f, end);
    return tip;
}

void addWeapon(Sculptor &sculptor, Figure::Weapon weapon, const Joint &hand, const Figure &figure)
{
    const Color wood = Color::hex(0x6B4A32);
    switch (weapon) {
    case Figure::Bare:
        break;
    case Figure::Sword:
        sculptor.add(hand({0, 0, -0.12f}), 0.025f, hand({0, 0, 0.08f}), 0.025f, wood);
        sculptor.add(hand({-0.11f, 0, 0.1f}), 0.028f, hand({0.11f, 0, 0.1f}), 0.028f, figure.trim, 0.6f);
        sculptor.add(hand({0, 0, 0.12f}), 0.05f, hand({0, 0, 0.95f}), 0.018f, figure.metal, 1, 0.1f);
        break;
    case Figure::Hammer:
        sculptor.add(hand({0, 0, -0.25f}), 0.03f, hand({0, 0, 0.8f}), 0.03f, wood);
        sculptor.add(hand({0, -0.16f, 0.82f}), 0.14f, hand({0, 0.16f, 0.82f}), 0.14f, figure.metal, 0.7f);
        break;
    case Figure::Staff:
        sculptor.add(hand({0, 0, -0.6f}), 0.025f, hand({0, 0, 0.7f}), 0.03f, wood);
        sculptor.ball(hand({0, 0, 0.8f}), 0.09f, figure.trim, 0.5f, 0.9f);
        sculptor.light(hand({0, 0, 0.8f}), 0.3f, figure.trim.withAlpha(0.5f));
        break;
    case Figure::Gun:
        sculptor.add(hand({0, 0.05f, 0.02f}), 0.05f, hand({0, -0.42f, 0.05f}), 0.035f, figure.metal, 0.8f);
        break;
    case Figure::Blades:
        sculptor.add(hand({0, 0, 0.04f}), 0.035f, hand({0, -0.05f, 0.5f}), 0.01f, figure.metal, 1, 0.1f);
        break;
    }
}

void addHead(Sculptor &sculptor, const Joint &neck, const Figure &figure, float sway)
{
    const bool isMachine = figure.kind == Figure::Machine, isBrute = figure.kind == Figure::Brute;
    const Joint head{neck({0, 0.2f, 0.02f}), neck.turn};
    const float size = isBrute ? 0.17f : 0.215f;
    sculptor.ball(head.at, size, isMachine ? figure.metal : figure.skin, isMachine ? 0.8f : 0);
    sculptor.castsShadow = false; // of what is too small to be seen there
    if (isMachine) {
        sculptor.add(head({-0.1f, 0.02f, 0.17f}), 0.045f, head({0.1f, 0.02f, 0.17f}), 0.045f, figure.trim, 0,
                     1);
        sculptor.add(head({0, 0.2f, 0}), 0.015f, head({0, 0.36f, -0.03f}), 0.015f, figure.metal);
        sculptor.ball(head({0, 0.38f, -0.03f}), 0.035f, figure.trim, 0, 1);
        sculptor.castsShadow = true;
        return;
    }
    for (const float side : {-1.f, 1.f}) {
        const Color eye = isBrute ? Color::hex(0xFFD23E) : Color::hex(0x1B2233);
        sculptor.add(head({side * size * 0.36f, -0.02f, size * 0.88f}), size * 0.13f,
                     head({side * size * 0.36f, 0.03f, size * 0.88f}), size * 0.13f, eye, 0, isBrute ? 1 : 0);
        if (isBrute) {
            sculptor.add(head({side * 0.12f, 0.08f, 0}), 0.055f, head({side * 0.27f, 0.14f, 0.03f}), 0.04f,
                         figure.trim);
            sculptor.add(head({side * 0.27f, 0.14f, 0.03f}), 0.04f, head({side * 0.31f, 0.33f, 0.08f}), 0.01f,
                         figure.trim);
        }
    }
    if (!isBrute) { // a mop of hair, and the tufts that make a hero
        sculptor.ball(head({0, 0.055f, -0.045f}), size * 1.02f, figure.hair);
        sculptor.add(head({0.07f, 0.17f, 0.1f}), 0.085f, head({-0.12f, 0.13f, 0.17f}), 0.045f, figure.hair);
        sculptor.add(head({0, 0.2f, -0.02f}), 0.1f, head({0.03f + sway * 0.02f, 0.36f, -0.13f}), 0.015f,
                     figure.hair);
        sculptor.add(head({0, 0.1f, -0.15f}), 0.11f, head({sway * 0.03f, 0.2f, -0.36f}), 0.015f, figure.hair);
        sculptor.add(head({0, -0.04f, -0.15f}), 0.1f, head({sway * 0.04f, -0.08f, -0.31f}), 0.015f,
                     figure.hair);
    }
    sculptor.castsShadow = true;
}

void addPerson(Sculptor &sculptor, const Figure &figure, const Pose &pose, float seconds)
{
    const bool isBrute = figure.kind == Figure::Brute, isMachine = figure.kind == Figure::Machine;
    const float wide = isBrute ? 1.45f : isMachine ? 1.2f : 1, sway = std::sin(seconds * 5);
    const Color sleeve = isMachine ? figure.metal : isBrute ? figure.skin : figure.cloth;
    const Color dark{uint8_t(figure.cloth.r / 2), uint8_t(figure.cloth.g / 2),
                     uint8_t(figure.cloth.b / 2 + 12)};
    const Color leather = Color::hex(0x4A3B34);

    const Joint hips{{0, 0.79f + pose.lift * 1.8f, 0}, Quat::euler({0, pose.turn * 0.4f, 0})};
    const Joint body{hips.at, Quat::euler({pose.lean, pose.turn, pose.tilt})};
    const LimbSize leg{0.35f, 0.34f, 0.095f * wide, 0.065f * wide},
        arm{0.24f, 0.23f, 0.075f * wide, 0.055f * wide};
    addLimb(sculptor, {hips({0.1f * wide, 0, 0}), hips.turn}, pose.rightLeg, 1, false, leg, dark, dark,
            leather);
    addLimb(sculptor, {hips({-0.1f * wide, 0, 0}), hips.turn}, pose.leftLeg, -1, false, leg, dark, dark,
            leather);

    sculptor.add(body({0, 0.04f, 0}), 0.15f * wide, body({0, 0.36f, 0}), 0.185f * wide, figure.cloth,
                 isMachine ? 0.5f : 0);
    sculptor.castsShadow = false;
    sculptor.add(body({-0.09f * wide, 0.06f, 0}), 0.105f * wide, body({0.09f * wide, 0.06f, 0}),
                 0.105f * wide, leather);
    sculptor.ball(body({0, 0.07f, 0.14f * wide}), 0.04f, figure.trim, 0.8f);
    sculptor.castsShadow = true;

    const Joint rightHand =
        addLimb(sculptor, {body({0.22f * wide, 0.42f, 0}), body.turn}, pose.rightArm, 1, true, arm, sleeve,
                isBrute ? figure.skin : sleeve, isMachine ? figure.metal : figure.skin);
    const Joint leftHand =
        addLimb(sculptor, {body({-0.22f * wide, 0.42f, 0}), body.turn}, pose.leftArm, -1, true, arm, sleeve,
                isBrute ? figure.skin : sleeve, isMachine ? figure.metal : figure.skin);
    for (const float side : {-1.f, 1.f}) // shoulder plates
        sculptor.ball(body({side * 0.235f * wide, 0.455f, 0}), 0.1f * wide, isBrute ? leather : figure.trim,
                      0.5f);
    addWeapon(sculptor, figure.weapon, rightHand, figure);
    if (figure.weapon == Figure::Blades)
        addWeapon(sculptor, figure.weapon, leftHand, figure);

    const Joint neck{body({0, 0.5f, 0}), body.turn * Quat::euler({pose.nod, -pose.turn * 0.6f, 0})};
    addHead(sculptor, neck, figure, sway);
    if (figure.kind == Figure::Hero) { // a scarf that blows behind
        const Vec3 knot = body({0, 0.5f, -0.1f});
        const Vec3 middle = knot + hips.turn * Vec3(0.05f * sway, -0.1f, -0.24f);
        sculptor.add(body({-0.07f, 0.5f, 0}), 0.105f, body({0.07f, 0.5f, 0}), 0.105f, figure.trim);
        sculptor.add(knot, 0.07f, middle, 0.06f, figure.trim);
        sculptor.add(middle, 0.06f, middle + hips.turn * Vec3(-0.08f * sway, -0.08f + 0.04f * sway, -0.26f),
                     0.02f, figure.trim);
    }
}

void addBeast(Sculptor &sculptor, const Figure &figure, const Pose &pose, float seconds)
{
    const Joint body{{0, 0.62f + pose.lift * 1.8f, 0},
                     Quat::euler({pose.lean * 0.5f, pose.turn * 0.3f, pose.tilt})};
    const LimbSize leg{0.27f, 0.26f, 0.1f, 0.05f};
    const auto addLeg = [&](Vec3 at, const Pose::Limb &limb, float side) {
        addLimb(sculptor, {body(at), body.turn}, {limb.forward, 4, limb.bend * 0.6f}, side, false, leg,
                figure.cloth, figure.cloth, figure.trim);
    };
    addLeg({0.15f, 0, 0.34f}, pose.rightLeg, 1);
    addLeg({-0.15f, 0, 0.34f}, pose.leftLeg, -1);
    addLeg({0.14f, 0, -0.4f}, pose.leftLeg, 1);
    addLeg({-0.14f, 0, -0.4f}, pose.rightLeg, -1);
    sculptor.add(body({0, 0.08f, 0.32f}), 0.25f, body({0, 0.02f, -0.4f}), 0.18f, figure.cloth);
    const float wag = 0.12f * std::sin(seconds * 6);
    sculptor.add(body({0, 0.06f, -0.52f}), 0.07f, body({wag, 0.3f, -0.85f}), 0.025f, figure.trim);
    // It bites when it strikes.
    const Joint head{body({0, 0.3f, 0.55f + pose.lean * 0.006f}), body.turn * Quat::euler({pose.nod, 0, 0})};
    sculptor.add(body({0, 0.14f, 0.36f}), 0.17f, head.at, 0.15f, figure.cloth);
    sculptor.add(head.at, 0.17f, head({0, -0.05f, 0.24f}), 0.085f, figure.cloth);
    sculptor.castsShadow = false;
    for (const float side : {-1.f, 1.f}) {
        sculptor.ball(head({side * 0.085f, 0.07f, 0.14f}), 0.035f, Color::hex(0xFFD23E), 0, 1);
        sculptor.add(head({side * 0.09f, 0.1f, -0.02f}), 0.06f, head({side * 0.14f, 0.31f, -0.09f}), 0.01f,
                     figure.trim);
        for (const float back : {0.2f, -0.02f, -0.24f}) // spikes along its back
            sculptor.add(body({side * 0.05f, 0.22f, back}), 0.06f, body({side * 0.09f, 0.43f, back - 0.1f}),
                         0.01f, figure.trim);
    }
}

void addGhost(Sculptor &sculptor, const Figure &figure, const Pose &pose, float seconds)
{
    const float hover = 0.06f * std::sin(seconds * 2.2f), sway = 0.08f * std::sin(seconds * 3.1f);
    const Joint body{{0, 0.85f + hover + pose.lift * 1.8f, 0},
                     Quat::euler({pose.lean + 6, pose.turn, pose.tilt})};
    sculptor.add(body({0, 0.42f, 0}), 0.25f, body({0, -0.05f, -0.04f}), 0.2f, figure.cloth, 0, 0.25f);
    sculptor.add(body({0, -0.05f, -0.04f}), 0.2f, body({sway, -0.62f, -0.3f}), 0.02f, figure.cloth, 0, 0.25f);
    const LimbSize arm{0.2f, 0.24f, 0.07f, 0.05f};
    const Joint hand = addLimb(sculptor, {body({0.25f, 0.3f, 0}), body.turn}, pose.rightArm, 1, true, arm,
                               figure.cloth, figure.cloth, figure.trim);
    addLimb(sculptor, {body({-0.25f, 0.3f, 0}), body.turn}, pose.leftArm, -1, true, arm, figure.cloth,
            figure.cloth, figure.trim);
    addWeapon(sculptor, figure.weapon, hand, figure);
    sculptor.castsShadow = false;
    sculptor.ball(body({0, 0.5f, 0.06f}), 0.2f, Color::hex(0x1A1430));
    for (const float side : {-1.f, 1.f})
        sculptor.ball(body({side * 0.08f, 0.52f, 0.24f}), 0.04f, figure.trim, 0, 1);
    sculptor.light(body({0, 0.52f, 0.26f}), 0.3f, figure.trim.withAlpha(0.35f));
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
    static constexpr struct {
        void (*add)(Sculptor &, const Figure &, const Pose &, float);
    } kinds[] = {{addPerson}, {addPerson}, {addBeast}, {addGhost}, {addPerson}};

    const Moment now = this->now();
    const Pose pose = Pose::of(now.state, now.part, now.seconds);

    Place root = object().world();
    const float ground = root.position.y;
    root.scale = Vec3::One * (root.scale.y * height / 1.8f);
    if (pose.fall > 0) {
        root.rotation = root.rotation * Quat::euler({-88 * pose.fall, 0, 0});
        root.position.y += 0.16f * root.scale.y * pose.fall;
    }
    Sculptor sculptor(sight, toEye, root, material);
    sculptor.ground = ground;
    kinds[kind].add(sculptor, *this, pose, now.seconds);
}
