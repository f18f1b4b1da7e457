#include "engine/world/skeleton.h"
#include "engine/core/enum_names.h"
#include "engine/world/pose.h"

static constexpr std::string_view buildNames[] = {"Plain", "Small",    "Tall",   "Sturdy", "Broad", "Round",
                                                  "Giant", "Floating", "Flying", "Squat",  "Beast"};
ENUM_FIELD(Build, buildNames)

// Pieces are cut for the plain build, and stretched to fit the others.
struct Skeleton::Measures {
    float hips;  // above the ground
    Vec3 trunk;  // stretched by this
    float head;  // and so on
    float limbs; // thickness
    float arms;  // length
    Vec3 neck{0, 27, 0};
    float hover = 0; // how far it bobs in the air
    bool onFours = false;
};

const Skeleton::Measures &Skeleton::measuresOf(Build build)
{
    static constexpr Measures all[] = {
        {30, {1, 1, 1}, 1, 1, 20},
        {23, {0.98f, 0.84f, 0.98f}, 1.07f, 1, 17},
        {39, {0.88f, 1.12f, 0.9f}, 0.9f, 0.9f, 24},
        {28, {1.2f, 1.08f, 1.15f}, 0.97f, 1.22f, 21},
        {28, {1.45f, 1.2f, 1.3f}, 0.95f, 1.35f, 23},
        {22, {1.75f, 1.3f, 1.85f}, 0.95f, 1.25f, 21},
        {27, {1.85f, 1.55f, 1.6f}, 0.85f, 1.8f, 31, {0, 24, 3}},
        {38, {1, 1, 1}, 1, 1, 20, {0, 27, 0}, 3},
        {42, {1, 1, 1}, 1, 1, 18, {0, 10, 4}, 5},
        {16, {1.7f, 0.7f, 1.7f}, 1, 1.2f, 22, {0, 0, 0}},
        {28, {1, 1, 1}, 1, 1.1f, 20, {0, 4, 26}, 0, true},
    };
    static_assert(std::size(all) == std::size(buildNames));
    return all[int(build)];
}

float Skeleton::legs(Build build)
{
    return measuresOf(build).hips;
}

// The joint of an arm or leg that is drawn 20 long.
static Place stretched(Vec3 from, Vec3 to, Quat facing, float thickness)
{
    const Vec3 up = normalized(from - to), ahead = cross(facing * Vec3::Right, up);
    return {from, Quat::look(ahead, up), {thickness, distance(from, to) / 20, thickness}};
}

Skeleton::Skeleton(Build build, const Pose &pose, float seconds)
{
    const Measures &measures = measuresOf(build);
    placeTrunk(measures, pose, seconds);
    for (const bool isLeft : {false, true})
        placeSide(measures, pose, seconds, isLeft);
}

void Skeleton::placeTrunk(const Measures &measures, const Pose &pose, float seconds)
{
    // It tumbles about its middle.
    const Vec3 middle{0, 45, 0};
    const Quat whole = Quat::euler(measures.onFours ? Vec3(0, pose.whole.y, pose.whole.x) : pose.whole);
    const Place root{pose.travel + middle - whole * middle, whole};
    const Vec3 hips = root(pose.hips + Vec3(0, measures.hips + measures.hover * std::sin(seconds * 2.6f), 0));
    const Vec3 bend = pose.body * (measures.onFours ? 0.4f : 1);
    const Vec3 squash{1 + pose.squash / 2, 1 - pose.squash, 1 + pose.squash / 2};
    const Place body{hips, whole * Quat::euler(bend), measures.trunk * squash};
    // The eyes stay on what is ahead while the body turns.
    const Quat head = whole * Quat::euler(bend * Vec3(0.45f, 0.35f, 0.6f) + pose.head);
    const float flutter = std::sin(seconds * (3 + 9 * float(pose.wind > 0.6f)));

    joint(Bone::Root) = root;
    joint(Bone::Hips) = {hips, whole * Quat::euler(bend * 0.35f), measures.trunk};
    joint(Bone::Body) = body;
    joint(Bone::Head) = {body(measures.neck) + head * Vec3(0, 19 * measures.head, 0), head,
                         Vec3(1.07f, 0.98f, 1) * squash * measures.head};
    joint(Bone::Cape) = {body({0, 26, -7}),
                         body.rotation * Quat::euler({12 + 42 * pose.wind + 4 * flutter, 0, 2 * flutter}),
                         {measures.trunk.x, (measures.hips + 26 * measures.trunk.y) / 56, 1}};
    joint(Bone::Tail) = {body({0, 2, measures.onFours ? -24.f : -8.f}),
                         body.rotation * Quat::euler({0, 18 * flutter, 0})};
    joint(Bone::Orbit) = {hips + Vec3(0, 22 + 2 * std::sin(seconds * 2), 0),
                          Quat::euler({0, seconds * 70 + 80, 0})};
}

void Skeleton::placeSide(const Measures &measures, const Pose &pose, float seconds, bool isLeft)
{
    const float side = isLeft ? -1 : 1;
    const Vec3 mirror{side, 1, 1}, thick = Vec3::One * measures.limbs;
    const Place &root = joint(Bone::Root), &body = joint(Bone::Body);
    const auto stand = [&](Bone limb, Bone end, Vec3 at, Vec3 step) {
        const Vec3 hip = joint(Bone::Hips)(at * mirror);
        const Vec3 below = at * measures.trunk + Vec3(1, 5 * measures.limbs, 0) + step * measures.hips;
        const Vec3 foot = root(below * mirror + Vec3(0, measures.hover > 0 ? 10.f : 0, 0));
        joint(limb, isLeft) = stretched(hip, foot, root.rotation, measures.limbs);
        joint(end, isLeft) = {foot, root.rotation * Quat::euler({-step.z * step.y * 220, 10 * side, 0}),
                              thick};
    };
    const Vec3 step = (isLeft ? pose.leftFoot : pose.rightFoot) * pose.steps;
    if (measures.onFours) { // the fore legs step against the hind ones
        stand(Bone::Leg, Bone::Foot, {9, 0, -17}, step);
        stand(Bone::Arm, Bone::Hand, {9, 0, 15}, isLeft ? pose.rightFoot : pose.leftFoot);
    } else {
        const Pose::Hand &held = isLeft ? pose.left : pose.right;
        const Vec3 shoulder = body(Vec3(11.5f, 21, 0) * mirror);
        const Vec3 hand = shoulder + body.rotation * (held.at * mirror * measures.arms);
        stand(Bone::Leg, Bone::Foot, {6, 0, 0}, step);
        joint(Bone::Arm, isLeft) = stretched(shoulder, hand, body.rotation, measures.limbs);
        joint(Bone::Hand, isLeft) = {hand, body.rotation * Quat::euler(held.grip * Vec3(1, side, side)),
                                     Vec3::One * (0.5f + measures.limbs / 2)};
    }
    const float beat = measures.hover > 4 ? 30 * std::sin(seconds * 14) : 9 * std::sin(seconds * 3);
    joint(Bone::Wing, isLeft) = {body(Vec3(3, 19, -9) * mirror),
                                 body.rotation * Quat::euler({0, (20 + beat) * side, beat * side / 3})};
}
