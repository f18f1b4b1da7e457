#include "engine/world/passage.h"
#include "engine/core/time.h"
#include "engine/world/navigation.h"
#include <algorithm>

constexpr float OutOfSight = 0.2f; // seconds
constexpr float Heavy = 1.1f;      // a blow of more weight throws him on his back, unless he stays up

bool Passage::isFresh() const
{
    return seenAt >= 0 && Time::sinceStart - seenAt < OutOfSight;
}

void Passage::hold(float seconds)
{
    heldFrom = Time::sinceStart; // from now on, so that the frame of the blow itself is still seen
    heldUntil = std::max(heldUntil, heldFrom + seconds);
}

void Passage::reel(Vec3 push, float weight, bool staysUp)
{
    const bool goesOn = isReeling();
    blow = normalized(Vec3(push.x, 0, push.z)) * (goesOn ? std::max(weight, blow.length()) : weight);
    pressed = clamp(-normalized(push).y, -1, 1);
    blowAge = 0;
    if (!goesOn)
        fallAge = 0;
    if (weight <= Heavy || staysUp)
        return;
    if (!isThrown() || thrownAge > Pose::Rises)
        thrownAge = 0;
    else if (thrownAge > Pose::Lands) // he lies there, and only bounces
        thrownAge = Pose::Lands;
    down = 1;
}

void Passage::watch(Vec3 point, float seconds)
{
    watched = point, watchedAt = Time::sinceStart + seconds;
}

void Passage::beware(Vec3 of)
{
    feared = of, fearedAt = Time::sinceStart;
}

void Passage::guard()
{
    guardedAt = Time::sinceStart;
}

void Passage::stepAside(Vec3 by)
{
    wantedBeside = by, asideAt = Time::sinceStart;
}

void Passage::begin(const Moment &now, const Place &place)
{
    shown = now, isHeld = false;
    at = real = place.position, turn = heading = place.rotation, pace = sway = swaying = shiver = {};
    thrown = throwing = {}, bumpAge = thrownAge = 99, down = 0, liesDead = false;
    gapLength = 0;
    footing.leave();
}

static bool isOver(const Moment &before, const Moment &now)
{
    return before.state != now.state || now.seconds < before.seconds;
}

// The part of a gap that closes within so many seconds.
static float partIn(float seconds, float rate)
{
    return 1 - std::exp(-rate * seconds);
}

// By a part of the way, and by so many degrees at most.
static Quat turned(const Quat &from, const Quat &to, float part, float most)
{
    const float angle = angleBetween(from, to);
    return slerp(from, to, angle * part > most ? most / angle : part);
}

static bool isAttack(std::string_view state)
{
    return state.find("Attack") != state.npos;
}

static bool isBlow(std::string_view state)
{
    return isAttack(state) || state.find("Skill") != state.npos;
}

static bool mindsOthers(std::string_view state)
{
    return state == "Idle" || state == "Marvel" || state.find("Hurt") != state.npos;
}

// A blow goes to who is seen a little beside its way, and to nobody else.
static bool aimsAt(Vec3 other, const Moment &now, const Quat &rotation)
{
    constexpr float near = 0.5f; // the cosine
    return isAttack(now.state) && dot(normalized(other), rotation * Vec3::Forward) > near;
}

// Who is killed on his back stays there.
bool Passage::liesDeadIn(const Moment &now)
{
    constexpr float tumbles = 0.1f;
    if (now.state != shown.state)
        liesDead =
            now.state == "Dead" && !isLow && isThrown() && thrownAge > tumbles && thrownAge < Pose::Rises;
    return liesDead;
}

void Passage::follow(Moment now, const Place &place, float legs, bool raisesDust)
{
    if (isFresh() && liesDeadIn(now))
        now.part = std::max(now.part, Pose::Fallen);
    const float seconds = float(Time::sinceStart - seenAt);
    const bool wasSeen = isFresh(), isOther = isOver(shown, now);
    seenAt = Time::sinceStart;
    hasChanged = false;
    if (wasSeen && seconds <= 0 && !isOther && place.position == real) {
        shown.part = now.part, shown.seconds = now.seconds;
        return;
    }
    const float way = distance(place.position, real);
    if (!wasSeen)
        blowAge = fallAge = 99; // what hit him then is over
    if (!wasSeen || seconds <= 0 || (legs > 0 && way > 2.5f * legs))
        return begin(now, place);

    const Vec3 speed = (place.position - real) / seconds;
    pace = lerp(pace, speed, partIn(seconds, 10));
    real = place.position;
    if (seenAt > heldFrom && seenAt < heldUntil) {
        isHeld = true;
        if (blowAge < 0.1f) // who was struck
            shiver = cross(Vec3::Up, normalized(blow)) * (0.12f * legs * float(std::sin(seenAt * 130)));
        return;
    }
    shiver = {};
    hasChanged = std::exchange(isHeld, false) || isOther;
    gapAge += seconds, since = seconds;
    fallAge += seconds, blowAge += seconds;
    if (hasChanged)
        isNextBlow = legs > 0 && isOther && isAttack(shown.state) && isAttack(now.state);
    shown = now;
    turnTo(wantedHeading(place.rotation, growWary(seconds) ? feared : watched, legs), legs, seconds);
    if (legs > 0)
        moveOn(speed, legs, seconds, raisesDust);
    else
        at = real;
}

// To who is at that point, if he minds him, or else as his object does.
Quat Passage::wantedHeading(const Quat &own, Vec3 point, float legs) const
{
    if (isThrown() && thrownAge < Pose::Lands) // he flies with his back first
        return Quat::look(blow * -1, Vec3::Up);
    const Vec3 way{point.x - real.x, 0, point.z - real.z};
    const bool isBraking = shown.state == "Idle" && pace.length() > 2.5f * legs &&
                           blowAge > 1; // comes to a stand first, unless he was thrown there
    if (seenAt - watchedAt < OutOfSight && way.squared() > 1 && !isBraking &&
        (mindsOthers(shown.state) || aimsAt(way, shown, own)))
        return Quat::look(way, Vec3::Up);
    return liesDead ? heading : own;
}

void Passage::turnTo(const Quat &wanted, float legs, float seconds)
{
    if (isBlow(shown.state) || legs <= 0) {
        heading = slerp(heading, wanted, partIn(seconds, 45));
        turn = slerp(turn, heading, partIn(seconds, legs > 0 ? 45 : 14));
    } else { // the head is there first
        heading = turned(heading, wanted, partIn(seconds, 26), 1300 * seconds);
        turn = turned(turn, heading, partIn(seconds, 14), 800 * seconds);
    }
}

void Passage::moveOn(Vec3 speed, float legs, float seconds, bool raisesDust)
{
    const Vec3 change = (speed - pace) / legs;
    const float strode = strides;
    tread(legs, seconds);
    fly(legs, seconds);
    leanInto(change * clamp(2 * blowAge - 0.8f, 0, 1), seconds); // who is thrown doesn't lean into it
    if (raisesDust)
        raiseDust(speed / legs, change, legs, strode);
    fall(legs, seconds, raisesDust);
}

// Only who has nothing else to do.
bool Passage::growWary(float seconds)
{
    const bool isFree = shown.state == "Idle" && !isReeling(),
               fears = seenAt - fearedAt < OutOfSight && isFree,
               guards = seenAt - guardedAt < OutOfSight && isFree && !fears;
    wary = lerp(wary, fears ? 1.f : 0.f, partIn(seconds, 11));
    guarded = lerp(guarded, guards ? 1.f : 0.f, partIn(seconds, 9));
    waryFor = wary > 0.02f ? waryFor + seconds : 0;
    return fears;
}

// Whoever sets out, turns or brakes leans that way, and swings back a little past upright.
void Passage::leanInto(Vec3 change, float seconds)
{
    constexpr float whole = 10, spring = 320, friction = 17; // at so many legs' lengths a second
    const float step = std::min(seconds, 1 / 30.f), size = change.length() / whole;
    const Vec3 wanted = change / (whole * std::max(size, 1.f));
    swaying += ((wanted - sway) * spring - swaying * friction) * step;
    sway += swaying * step;
}

void Passage::raisePuff(Vec3 place, Vec3 drift, float size)
{
    latestPuff = (latestPuff + 1) % puffs.size();
    puffs[latestPuff] = {place, drift, size, Time::sinceStart};
}

// A little with each step of a run, and more from a foot that pushes off or holds against the way.
void Passage::raiseDust(Vec3 speed, Vec3 change, float legs, float strodeBefore)
{
    constexpr float run = 6, kick = 7, apart = 0.3f;
    if (std::abs(speed.y) > run || change.y < -1) // in the air
        return;
    const Vec3 aside = turn * Vec3::Right * (0.25f * legs);
    if (change.length() > kick && Time::sinceStart > kickedAt + apart) {
        kickedAt = Time::sinceStart;
        if (change.y > kick) { // down from a leap: to both sides, and not before him
            for (const float side : {-1.f, 1.f})
                raisePuff(at + aside * (5 * side), aside * (6 * side / legs), 0.5f);
            return;
        }
        if (isAttack(shown.state)) // a step into a blow
            return;
        const Vec3 back = normalized(change) * -1.f;
        if (isBlow(shown.state)) { // a charge begins with a burst and ends in a skid, to both sides of him
            for (const float side : {-1.f, 1.f})
                for (const float far : {0.6f, 1.8f})
                    raisePuff(at + back * (far * legs) + aside * (7 * side),
                              back * (2 * far) + aside * (5 * side / legs), 1.7f - 0.3f * far);
            return;
        }
        for (const float side : {-1.f, 0.f, 1.f})
            raisePuff(at + back * (0.5f * legs) + aside * (1.6f * side),
                      back * (2.4f - std::abs(side)) + aside * side, 0.85f - 0.2f * std::abs(side));
    } else if (const float step = std::floor(2 * strides);
               shown.pace > run && step != std::floor(2 * strodeBefore)) {
        const float side = std::fmod(step, 2.f) == 0 ? 1.f : -1.f;
        raisePuff(at + aside * side, turn * Vec3::Forward * -0.8f, isBlow(shown.state) ? 1.1f : 0.55f);
    }
}

// The figure is drawn a little behind its object: at a run by less than half the length of its legs, and when
// it is slow by more, so that a single shove hardly moves it.
void Passage::tread(float legs, float seconds)
{
    const float speed = pace.length() / legs, least = 1; // who is held up treads on a little
    beside = lerp(beside, seenAt - asideAt < OutOfSight ? wantedBeside : Vec3{}, partIn(seconds, 9));
    // After a blow's hold he flies to where he is by now, and doesn't just appear there.
    const float rate =
        std::min(6 + 2.5f * speed, 11 + 120 * std::max(0.f, float(seenAt - heldUntil) - 0.08f));
    const Vec3 before = std::exchange(at, lerp(at, real + beside, partIn(seconds, rate)));
    const float way = dot(at - before, turn * Vec3::Forward) / legs;
    shown.pace = std::max(speed, least);
    strides += std::copysign(std::max(std::abs(way), least * seconds), way) / Gait::at(shown.pace).stride();
    shown.strides = strides;
}

// From a blow he flies off, finds his feet, and comes back to his place. Where the ground ends he bounces
// off.
void Passage::fly(float legs, float seconds)
{
    constexpr float flies = 0.06f, stays = 0.3f, friction = 15, home = 70, far = 0.8f,
                    least = 1.5f; // short legs fly as far
    const float step = std::min(seconds, 1 / 30.f);
    bumpAge += seconds;
    // When his own place flies, he is thrown no farther, and comes down there.
    const bool isPushed = dot(pace, normalized(blow)) > 5 * legs;
    if (blowAge < flies && !isPushed) // also from where the blow before has sent him
        throwing = (blow * (far * std::max(legs, least)) - thrown) * friction;
    const bool isLying = liesDead || (isThrown() && thrownAge < Pose::Rises);
    throwing -=
        (throwing * friction + ((blowAge > stays && !isLying) || isPushed ? thrown * home : Vec3{})) * step;
    thrown += throwing * step;
    if ((thrown + beside).squared() < 0.01f)
        return;
    // Who was pressed against a wall stands a little beside the mesh.
    const Vec3 ground = Navigation::nearest(real), wanted = at + thrown,
               reached = Navigation::slide(ground, wanted) + (real - ground);
    const Vec3 beyond{wanted.x - reached.x, 0, wanted.z - reached.z};
    if (beyond.squared() < 0.01f || beyond.squared() > 16 * legs * legs)
        return;
    const Vec3 out = normalized(beyond);
    thrown -= beyond;
    if (const float speed = dot(throwing, out); speed > 0) {
        throwing -= out * (1.5f * speed);
        if (bumpAge > stays)
            bump = out * std::min(speed / (friction * legs), 1.f), bumpAge = 0;
    }
}

// On his back, in a ring of dust.
void Passage::fall(float legs, float seconds, bool raisesDust)
{
    const bool wasFlying = thrownAge < Pose::Lands;
    thrownAge += seconds;
    if (!mindsOthers(shown.state)) // he is up at once
        down *= std::exp(-25 * seconds);
    if (!wasFlying || thrownAge < Pose::Lands || !isThrown() || !raisesDust)
        return;
    for (const Vec3 out : {Vec3(1, 0, 1), Vec3(-1, 0, 1), Vec3(1, 0, -1), Vec3(-1, 0, -1)})
        raisePuff(position() + out * (0.7f * legs), out * 2.5f, 1.1f);
}

bool Passage::isThrown() const
{
    return down > 0.5f && thrownAge < Pose::Stands;
}

// Blows and wounds are there at once, and all others come gently.
static float secondsInto(std::string_view state)
{
    return isBlow(state) || state.find("Hurt") != state.npos ? 0.07f : 0.13f;
}

// From a blow into the next one of its series: what has swept to his other side comes back over his head.
Pose Passage::swingingBack(const Pose &wanted, float part) const
{
    const float left = 1 - part;
    Pose pose = wanted.moved(gap, left * left * (1 + 2 * part));
    const bool isLeft = wanted.isLeftHanded;
    const float across = clamp(-(isLeft ? gap.left : gap.right).at.x, 0, 1) * part * left;
    Pose::Hand &hand = isLeft ? pose.left : pose.right;
    hand.at.y += 5 * across, hand.grip.x -= 200 * across;
    return pose;
}

void Passage::passInto(Pose wanted, float legs, float scale)
{
    constexpr float betweenBlows = 0.14f, sinksBack = 0.25f;
    if (isHeld)
        return;
    isLow = legs < 20;
    if (liesDead) // his hips stay where he sat
        wanted.travel.z = 0;
    if (hasChanged) {
        gap = (liesDead ? felt : seen).gapFrom(wanted), gapAge = 1 / 60.f;
        gapLength = liesDead ? sinksBack : isNextBlow ? betweenBlows : secondsInto(shown.state);
    }
    hasChanged = false;
    const float part = gapAge < gapLength ? gapAge / gapLength : 1, left = 1 - part;
    seen = left <= 0 ? wanted : isNextBlow ? swingingBack(wanted, part) : wanted.moved(gap, left * left);
    felt = reeling(legs);
    const bool isDragged = shown.state.find("Hurt") != std::string::npos && shown.pace > 3;
    if (legs <= 0 || isDragged || (isThrown() && thrownAge < Pose::Rises))
        footing.leave();
    else
        footing.hold(felt, {at + thrown, turn, Vec3::One * scale}, legs, std::exchange(since, 0));
}

// How much of a blow is still felt: it is held for a moment, or nobody would see it.
static float leftOf(float age)
{
    constexpr float hits = 0.04f, held = 0.24f, lasts = 0.75f;
    if (age < held)
        return std::min((age + 0.01f) / hits, 1.f) * (1 - 0.3f * age / held);
    const float part = std::min((age - held) / (lasts - held), 1.f), rest = 1 - part;
    return 0.7f * rest * std::cos(1.4f * Pi * part);
}

// Whoever turns looks there first, his shoulders follow, then his hips; until then he stands on both feet.
void Passage::turnRound(Pose &pose) const
{
    constexpr float pivots = 55;
    const Vec3 ahead = turn.inverse() * (heading * Vec3::Forward);
    const float left = std::atan2(ahead.x, ahead.z) / Radians;
    pose.head.y += clamp(left, -60, 60) * 0.8f;
    pose.body.y += clamp(left, -70, 70) * 0.45f;
    if (std::abs(left) > pivots)
        pose.rightFoot = {0.15f, 0, -0.25f}, pose.leftFoot = {0.15f, 0, 0.25f}, pose.hips.y -= 4;
}

void Passage::lean(Pose &pose) const
{
    const float leans = isBlow(shown.state) ? 0.25f : 1; // a blow has a stance of its own
    const Vec3 swayed = turn.inverse() * sway * leans, swung = turn.inverse() * swaying * leans;
    pose.right.grip += Vec3(-2.2f * swung.z, 0, 2.2f * swung.x); // what he holds swings on
    pose.body += Vec3(24 * swayed.z, 0, -20 * swayed.x);
    pose.hips.y -= 5 * swayed.length();
    if (const float pushed = std::max(swayed.z, 0.f); pushed > 0) // off a foot behind
        pose.leftFoot.z -= 0.5f * pushed, pose.travel.z += 4 * pushed;
    if (const float braked = std::max(-swayed.z, 0.f); braked > 0) // against a foot ahead
        pose.rightFoot.z += 0.9f * braked, pose.leftFoot.z -= 0.2f * braked, pose.travel.z -= 6 * braked,
            pose.hips += Vec3(0, -5, -6) * braked, pose.body.x -= 14 * braked, pose.head.x += 16 * braked,
            pose.left.at += Vec3(0.4f, 0.5f, 0.2f) * braked;
}

// Who isn't thrown on his back leans away from a blow, hops, and springs back.
void Passage::flinch(Pose &pose, float much) const
{
    constexpr float steepest = 1.3f, farthest = 1.3f; // or claws would leave their crab
    const float weight = blow.length(), left = leftOf(blowAge) * much;
    const Vec3 way = turn.inverse() * blow, leaning = way / std::max(weight / steepest, 1.f);
    const float flattened = pressed * std::sin(Pi * clamp(blowAge / 0.18f, 0, 1)) * much;
    const float hop = std::sin(Pi * clamp((fallAge - 0.03f) / 0.2f, 0, 1)) * much;
    pose.travel.y += (12 - 9 * pressed) * weight * hop;
    if (weight > Heavy)
        pose.whole += Vec3(26 * way.z, 0, -26 * way.x) * (hop / weight);
    pose.squash += 0.12f * left * weight + 0.34f * flattened;
    pose.body += Vec3(32 * leaning.z, 50 * leaning.x, -42 * leaning.x) * left;
    const float lag = std::cos(Pi * clamp(fallAge / 0.18f, 0, 1)); // it stays behind, and is then thrown back
    pose.head -= Vec3(26 * leaning.z, 30 * leaning.x, -20 * leaning.x) * (left * lag);
    pose.hips += leaning * (8 * left) - Vec3::Up * (6 * left * leaning.length());
    // The arm from whose side it came flies up, and the other one is left behind.
    for (const bool isLeft : {false, true}) {
        const float side = isLeft ? way.x : -way.x;
        (isLeft ? pose.left : pose.right).at +=
            Vec3(0.35f + 0.2f * side, 0.55f + 0.45f * side - 0.8f * flattened, -0.3f * side) *
            (left * std::min(weight, farthest));
    }
    const Vec3 back = turn.inverse() * bump * std::sin(Pi * clamp(bumpAge / 0.22f, 0, 1));
    pose.body -= Vec3(38 * back.z, 0, -38 * back.x), pose.head += Vec3(30 * back.z, 0, -30 * back.x);
    pose.squash -= 0.16f * back.length();
}

Pose Passage::reeling(float legs) const
{
    constexpr float hurts = 0.38f, over = 1.4f;
    Pose pose = seen;
    if (shown.state == "Dead")
        return pose;
    if (guarded > 0.02f)
        pose = pose.guarded(float(seenAt), guarded);
    if (wary > 0.02f)
        pose = pose.wary(turn.inverse() * normalized(Vec3(feared.x - real.x, 0, feared.z - real.z)), waryFor,
                         wary);
    turnRound(pose);
    lean(pose);
    const float bends = clamp((legs - 10) / 15, 0.3f, 1); // a crab is all head, and would fall on its back
    const float falls = isLow || thrownAge > Pose::Stands ? 0 : down;
    if (falls > 0)
        pose = pose.thrown(thrownAge, falls);
    const bool isAnother = thrownAge - blowAge > Pose::Lands + 0.05f; // while he gets up
    const float feels = isAnother ? 1 : 1 - falls;
    if (blowAge < over && feels > 0) {
        const Pose before = pose;
        flinch(pose, feels);
        pose.body.x = lerp(before.body.x, pose.body.x, bends);
        pose.head.x = lerp(before.head.x, pose.head.x, bends);
        if (isLow && shown.state.find("Hurt") != std::string::npos) {
            // It is flattened where it stands, or it would seem to hang over its shadow.
            for (float *way :
                 {&pose.body.x, &pose.head.x, &pose.hips.z, &pose.travel.y, &pose.travel.z, &pose.whole.x})
                *way *= 0.25f;
            pose.squash = std::min(pose.squash + 0.3f * leftOf(blowAge), 0.42f);
            pose.hips.y -= 21 * std::max(pose.squash, 0.f);
        }
        if (blowAge < hurts && blow != Vec3{} && shown.state != "Win" && shown.state != "Marvel")
            pose.mood = Mood::Pained; // else all pain is forgotten
    }
    return pose;
}
