#include "engine/world/passage.h"
#include "engine/core/time.h"
#include <algorithm>

constexpr float OutOfSight = 0.2f; // seconds

bool Passage::isFresh() const
{
    return seenAt >= 0 && Time::sinceStart - seenAt < OutOfSight;
}

void Passage::hold(float seconds)
{
    heldFrom = Time::sinceStart; // from now on, so that the frame of the blow itself is still seen
    heldUntil = std::max(heldUntil, heldFrom + seconds);
}

void Passage::reel(Vec3 push)
{
    blow = normalized(Vec3(push.x, 0, push.z)), blowAge = 0;
}

void Passage::begin(const Moment &now, const Place &place)
{
    shown = now, isHeld = false;
    at = real = place.position, turn = place.rotation, pace = {};
    gapLength = 0;
}

static bool isOver(const Moment &before, const Moment &now)
{
    return before.state != now.state || now.seconds < before.seconds;
}

// Of what is left, at so much a second.
static float partIn(float seconds, float rate)
{
    return 1 - std::exp(-rate * seconds);
}

void Passage::follow(const Moment &now, const Place &place, float legs)
{
    const float seconds = float(Time::sinceStart - seenAt);
    const bool wasSeen = isFresh(), isOther = isOver(shown, now);
    seenAt = Time::sinceStart;
    hasChanged = false;
    if (wasSeen && seconds <= 0 && !isOther && place.position == real) {
        shown.part = now.part, shown.seconds = now.seconds;
        return;
    }
    const float way = distance(place.position, real);
    if (!wasSeen || seconds <= 0 || (legs > 0 && way > 2.5f * legs))
        return begin(now, place);

    pace = lerp(pace, (place.position - real) / seconds, partIn(seconds, 10));
    real = place.position;
    if (seenAt > heldFrom && seenAt < heldUntil) {
        isHeld = true;
        return;
    }
    hasChanged = std::exchange(isHeld, false) || isOther;
    gapAge += seconds, blowAge += seconds;
    shown = now;
    turn = slerp(turn, place.rotation, partIn(seconds, 22));
    if (legs > 0)
        tread(legs, seconds);
    else
        at = real;
}

// The figure is drawn a little behind its object: at a run by less than half the length of its legs, and when
// it is slow by more, so that a single shove hardly moves it.
void Passage::tread(float legs, float seconds)
{
    const float speed = pace.length() / legs, least = 1; // who is held up treads on a little
    const Vec3 before = std::exchange(at, lerp(at, real, partIn(seconds, 6 + 2.5f * speed)));
    const float way = dot(at - before, turn * Vec3::Forward) / legs;
    shown.pace = std::max(speed, least);
    strides += std::copysign(std::max(std::abs(way), least * seconds), way) / Gait::at(shown.pace).stride();
    shown.strides = strides;
}

// Blows and wounds are there at once, and all others come gently.
static float secondsInto(std::string_view state)
{
    const auto isPartly = [&](std::string_view word) { return state.find(word) != state.npos; };
    return isPartly("Attack") || isPartly("Skill") || isPartly("Hurt") ? 0.07f : 0.13f;
}

void Passage::passInto(const Pose &wanted)
{
    if (isHeld)
        return;
    if (hasChanged)
        gap = seen.gapFrom(wanted), gapAge = 1 / 60.f, gapLength = secondsInto(shown.state);
    hasChanged = false;
    const float left = gapAge < gapLength ? 1 - gapAge / gapLength : 0;
    seen = left > 0 ? wanted.moved(gap, left * left) : wanted;
    felt = reeling();
}

Pose Passage::reeling() const
{
    constexpr float lasts = 0.4f;
    if (blowAge >= lasts || shown.state == "Dead")
        return seen;
    const float rest = 1 - blowAge / lasts, spring = rest * rest * std::cos(2 * Pi * blowAge / 0.3f);
    const Vec3 way = turn.inverse() * blow;
    Pose pose = seen;
    pose.body += Vec3(26 * way.z, 0, -26 * way.x) * spring;
    pose.head += Vec3(10 * way.z, 0, -10 * way.x) * spring;
    pose.hips += way * (5 * spring);
    pose.squash += 0.22f * spring;
    return pose;
}
