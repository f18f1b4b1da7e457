#include "engine/world/pose.h"
#include "engine/math/vector.h"
#include <algorithm>

namespace {

float wave(float turns, float shift = 0)
{
    return std::sin(2 * Pi * (turns + shift));
}

// From 0 to 1 between two moments, gently.
float ease(float from, float to, float now)
{
    const float t = clamp((now - from) / (to - from), 0, 1);
    return t * t * (3 - 2 * t);
}

// Back, through the blow, and to rest again: -1, then 1, then 0.
float blow(float part)
{
    return -ease(0, 0.28f, part) + 2 * ease(0.3f, 0.46f, part) - ease(0.65f, 1, part);
}

Pose idle(float, float seconds)
{
    const float breath = wave(seconds * 0.45f);
    Pose pose;
    pose.rightArm = {12, 14, 62 + 3 * breath};
    pose.leftArm = {-4, 16, 28 - 3 * breath};
    pose.rightLeg = {-6, 7, 6}, pose.leftLeg = {12, 7, 10};
    pose.lift = -0.012f + 0.006f * breath;
    pose.lean = 4, pose.turn = 12, pose.nod = 2 * breath;
    return pose;
}

Pose stride(float steps, float reach, float lean)
{
    const float swing = wave(steps);
    Pose pose;
    pose.rightLeg = {reach * swing, 3, 12 + reach * std::max(0.f, wave(steps, 0.3f))};
    pose.leftLeg = {-reach * swing, 3, 12 + reach * std::max(0.f, wave(steps, 0.8f))};
    pose.rightArm = {-reach * 0.9f * swing, 14, 65};
    pose.leftArm = {reach * 0.9f * swing, 14, 65};
    pose.lift = 0.03f * std::abs(wave(steps, 0.25f)) - 0.02f;
    pose.lean = lean, pose.turn = -8 * swing, pose.nod = -lean / 2;
    return pose;
}
Pose walk(float, float seconds)
{
    return stride(seconds * 0.95f, 26, 4);
}
Pose run(float, float seconds)
{
    return stride(seconds * 1.6f, 48, 16);
}

Pose lunge(float strength)
{
    Pose pose = idle(0, 0);
    pose.rightLeg = {-22 * strength, 8, 12}, pose.leftLeg = {30 * strength, 8, 26 * strength};
    pose.lift = -0.05f * strength;
    return pose;
}
Pose slash(float part, float)
{
    const float hit = blow(part);
    Pose pose = lunge(ease(0.2f, 0.4f, part) - ease(0.7f, 1, part));
    pose.rightArm = {80 - 80 * hit, 14, 40 - 30 * std::abs(hit)};
    pose.leftArm = {20 - 40 * hit, 30, 40};
    pose.turn = 12 - 38 * hit, pose.lean = 4 + 16 * std::max(hit, 0.f);
    return pose;
}
Pose sweep(float part, float)
{
    const float hit = blow(part);
    Pose pose = lunge(ease(0.2f, 0.4f, part) - ease(0.7f, 1, part));
    pose.rightArm = {70, 40 - 50 * hit, 12};
    pose.leftArm = {-10, 40, 50};
    pose.turn = 10 - 80 * hit, pose.lean = 10;
    return pose;
}
Pose spin(float part, float)
{
    Pose pose = lunge(0.8f);
    pose.turn = -360 * ease(0.15f, 0.7f, part);
    const float out = ease(0, 0.2f, part) - ease(0.7f, 1, part);
    pose.rightArm = {30 + 50 * out, 14 + 60 * out, 60 - 55 * out}, pose.leftArm = {0, 16 + 60 * out, 28};
    pose.lift = 0.1f * wave(0.5f * ease(0.15f, 0.7f, part));
    return pose;
}
Pose cast(float part, float)
{
    const float up = ease(0, 0.3f, part), out = ease(0.42f, 0.55f, part), rest = ease(0.75f, 1, part);
    const float raised = up * (1 - rest);
    Pose pose = lunge(out * (1 - rest));
    pose.rightArm = {12 + raised * (150 - 70 * out), 14 + 10 * raised, 62 * (1 - raised)};
    pose.leftArm = {raised * (140 - 55 * out), 16 + 10 * raised, 28 * (1 - raised)};
    pose.lean = 4 - 14 * raised + 30 * out * (1 - rest);
    pose.lift += 0.06f * up * (1 - out);
    return pose;
}

Pose hurt(float part, float)
{
    const float back = ease(0, 0.15f, part) - ease(0.4f, 1, part);
    Pose pose = idle(0, 0);
    pose.rightArm.out += 40 * back, pose.leftArm.out += 50 * back;
    pose.lean = -24 * back, pose.nod = -20 * back, pose.tilt = 8 * back, pose.lift = -0.03f * back;
    return pose;
}
Pose dizzy(float, float seconds)
{
    Pose pose = idle(0, 0);
    pose.rightArm = {6, 10, 8}, pose.leftArm = {6, 10, 8};
    pose.lean = 12 + 5 * wave(seconds * 0.7f), pose.tilt = 9 * wave(seconds * 0.5f);
    pose.nod = 22, pose.lift = -0.03f;
    return pose;
}
Pose dead(float part, float)
{
    Pose pose;
    pose.fall = ease(0.05f, 0.75f, part);
    pose.rightArm = {20 * pose.fall, 20 + 50 * pose.fall, 20}, pose.leftArm = {0, 20 + 60 * pose.fall, 10};
    pose.leftLeg = {20 * pose.fall, 12, 30 * pose.fall}, pose.rightLeg = {0, 12, 5};
    return pose;
}
Pose win(float, float seconds)
{
    Pose pose = idle(0, seconds);
    const float hop = std::abs(wave(seconds * 0.8f));
    pose.rightArm = {165, 12, 5}, pose.leftArm = {-10, 40, 80};
    pose.lift = 0.05f * hop, pose.lean = -4, pose.nod = -8;
    return pose;
}
Pose show(float part, float seconds)
{
    Pose pose = idle(part, seconds);
    const float still = ease(0.3f, 1, part), low = 1 - still;
    pose.lift -= 0.14f * low, pose.lean += 30 * low, pose.nod = 10 * low;
    pose.rightLeg.forward -= 20 * low, pose.rightLeg.bend += 70 * low;
    pose.leftLeg.forward += 50 * low, pose.leftLeg.bend += 70 * low;
    pose.leftArm.forward += 40 * low;
    return pose;
}

// The first that is part of the state's name.
constexpr struct {
    std::string_view name;
    Pose (*pose)(float part, float seconds);
} poses[] = {{"Attack0", slash}, {"Attack1", sweep}, {"Attack2", spin}, {"Attack", slash}, {"Skill1", spin},
             {"Skill", cast},    {"Walk", walk},     {"Run", run},      {"Rush", run},     {"Hurt", hurt},
             {"Dizzy", dizzy},   {"Dead", dead},     {"Win", win},      {"Show", show}};

} // namespace

Pose Pose::of(std::string_view state, float part, float seconds)
{
    for (const auto &row : poses)
        if (state.find(row.name) != state.npos)
            return row.pose(part, seconds);
    return idle(part, seconds);
}
