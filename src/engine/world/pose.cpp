/*
 * Works out how a figure holds itself at a given moment: hands, trunk, feet, travel, mood.
 * Pose::of starts from a resting pose, taken from a Stance or from the manner of a Style, and
 * hands it to a blow or to a movement, chosen by the motion's name. Blows are pairs of poses in a
 * table with one common timing, movements are functions, and both are put together with blend,
 * ease, arc and wave. The other methods of Pose lay a further change over a finished pose. Nothing
 * is remembered between calls: the same moment gives the same pose.
 */
#include "engine/world/pose.h"
#include "engine/core/enum_names.h"
#include <array>
#include <span>

namespace {

using Hand = Pose::Hand;

// Counts in whole turns, not in radians: 0.25 is the peak. A shift of 0.25 makes it a cosine,
// which is 1 at the start, and a negative shift lags behind.
float wave(float turns, float shift = 0)
{
    return std::sin(2 * Pi * (turns + shift));
}

// From 0 to 1 between two moments, gently.
float ease(float from, float to, float now)
{
    // Held at 0 before and at 1 after, so a difference of two makes a plateau: ease(0, 0.2f, t) -
    // ease(0.8f, 1, t) rises, is 1 from 0.2 to 0.8, and falls again. The two moments must differ,
    // as their distance divides.
    const float t = clamp((now - from) / (to - from), 0, 1);
    return t * t * (3 - 2 * t);
}

// Up and down again between two moments, as what is thrown.
float arc(float from, float to, float now)
{
    // It is 0 outside the two moments and 1 halfway, so it can be added to a pose at any time
    // without a jerk.
    const float t = clamp((now - from) / (to - from), 0, 1);
    return 4 * t * (1 - t);
}

// Each measure of a pose is changed by another's; all else stays.
Pose combined(Pose pose, const Pose &other, auto change)
{
    // Works on its own copy of the first pose. Mood, dust, gone and the flags are not among the
    // measures, so they come from the first pose. A new measure has to be listed here, or blend,
    // gapFrom and moved will pass over it.
    for (const auto hand : {&Pose::right, &Pose::left})
        change((pose.*hand).at, (other.*hand).at), change((pose.*hand).grip, (other.*hand).grip);
    for (const auto part : {&Pose::body, &Pose::head, &Pose::hips, &Pose::rightFoot, &Pose::leftFoot,
                            &Pose::travel, &Pose::whole})
        change(pose.*part, other.*part);
    for (const auto amount : {&Pose::squash, &Pose::wind})
        change(pose.*amount, other.*amount);
    return pose;
}

// The blows ask for a t above 1 to swing past a pose. Angles are mixed as plain numbers, not the
// shorter way round. A mood cannot be mixed, so it changes over at one half.
Pose blend(const Pose &a, const Pose &b, float t)
{
    Pose pose = combined(a, b, [t](auto &own, const auto &to) { own = lerp(own, to, t); });
    pose.mood = t < 0.5f ? a.mood : b.mood;
    return pose;
}

// --- Ways of fighting

constexpr Hand Loose, OnHip{{0.4f, -0.7f, 0.25f}, {10, 0, -20}}, Fist{{0.4f, -0.35f, 0.65f}, {50, 0, -10}};
// The first three numbers say where the hand is: outwards from its own side, up, and ahead. As the
// first counts outwards, one Hand serves right and left alike, and a negative one reaches across
// the body. The other three turn what it holds, in degrees.
constexpr Hand Upright{{0.8f, -0.35f, 0.45f}, {4, 0, -10}}, Ready{{0.65f, -0.55f, 0.45f}, {28, 0, -32}};
constexpr Hand High{{1, 0.7f, 0.3f}, {8, 0, -20}}, Wide{{1.05f, 0, 0.1f}, {0, 0, -85}};
constexpr Hand Ahead{{-0.1f, 0, 1.1f}, {90, 0, 0}}, Offered{{0, 0.05f, 1.1f}, {8, 0, 0}};
constexpr Hand Back{{0.55f, -0.4f, -0.6f}, {-40, 0, -30}}, Overhead{{0.7f, 0.95f, -0.2f}, {-65, 0, 0}};
constexpr Hand Down{{-0.25f, -0.2f, 1.05f}, {78, 0, 0}}, Tucked{{-0.1f, -0.4f, 0.55f}, {10, 0, -25}};

// These names and the rows of manners both go by the number of the Style, which is the index into
// manners. The assertion below compares just the lengths, so a row that moves in one must move in
// the other too.
constexpr std::string_view styleNames[] = {"Blade", "Heavy",   "Spear", "Bow",   "Gun",
                                           "Staff", "Thrower", "Fists", "Claws", "Jaws"};
constexpr struct Manner {
    Hand right, left;
    // Picked by the digit in a state's name, counted from 0. Each has to be the full name of a row
    // in blows, as these names are looked up there as a whole.
    std::string_view attacks[3], skills[5];
} manners[] = {
    {Ready, OnHip, {"Slash", "Backslash", "Chop"}, {"Thrust", "Spin", "Leap", "Uppercut", "Raise"}},
    {{{0.75f, -0.4f, 0.4f}, {-8, 0, -26}},
     Loose,
     {"Slash", "Backslash", "Slam"},
     {"Slam", "Spin", "Leap", "Shout", "Stomp"}},
    {Upright, OnHip, {"Thrust", "Slash", "Chop"}, {"Thrust", "Spin", "Throw", "Leap", "Raise"}},
    {OnHip,
     {{0.95f, -0.35f, 0.45f}, {4, 75, -10}},
     {"Shoot", "Shoot", "Shoot"},
     {"Shoot", "Volley", "Flip", "Shoot", "Raise"}},
    {Ready, OnHip, {"Fire", "Fire", "Fire"}, {"Fire", "Throw", "Flip", "Spin", "Raise"}},
    {Upright, {{0.6f, -0.5f, 0.5f}}, {"Cast", "Slash", "Chop"}, {"Cast", "Raise", "Spin", "Slam", "Shout"}},
    {Ready, Loose, {"Throw", "Backslash", "Throw"}, {"Throw", "Spin", "Flip", "Cast", "Raise"}},
    {Fist, Fist, {"Jab", "Punch", "Kick"}, {"Uppercut", "Leap", "Spin", "Stomp", "Shout"}},
    {Ready, Ready, {"Slash", "Jab", "Spin"}, {"Dash", "Spin", "Leap", "Uppercut", "Shout"}},
    {Loose, Loose, {"Bite", "Bite", "Stomp"}, {"Dash", "Shout", "Leap", "Spin", "Stomp"}},
};
static_assert(std::size(manners) == std::size(styleNames));

Pose standing(const Manner &manner)
{
    Pose pose{.right = manner.right, .left = manner.left, .body = {1, 8, 0}, .head = {-4, 0, 0}};
    pose.rightFoot = {0.06f, 0, -0.08f}, pose.leftFoot = {0.06f, 0, 0.08f};
    return pose;
}

Pose standing(const Stance &stance)
{
    // What is not set here, such as travel and squash, stays at the defaults of Pose.
    Pose pose{.right = {stance.rightHand, stance.rightGrip}, .left = {stance.leftHand, stance.leftGrip}};
    pose.body = stance.body, pose.head = stance.head, pose.hips = stance.hips;
    pose.rightFoot = stance.rightFoot, pose.leftFoot = stance.leftFoot, pose.mood = stance.mood;
    return pose;
}

Pose breathing(Pose pose, float seconds, float depth)
{
    // One breath takes two seconds. The head follows 0.3 seconds later and sways to the side once
    // in two breaths.
    const float breath = depth * wave(seconds * 0.5f);
    pose.head += {1.5f * wave(seconds * 0.5f, -0.15f), 0, 2 * wave(seconds * 0.25f)};
    pose.hips.y += -0.8f + 0.7f * breath;
    pose.squash = -0.015f * breath;
    pose.right.at.y += 0.03f * breath, pose.left.at.y += 0.03f * breath;
    // Shut for the last 0.12 of every 3.4 seconds. Motions that set a mood of their own come later
    // and override it.
    if (std::fmod(seconds, 3.4f) > 3.28f)
        pose.mood = Mood::Shut; // a blink
    return pose;
}

// Ready for a blow: springy in his knees, the weight now on one foot and now on the other.
Pose poised(Pose pose, float seconds)
{
    // The knees give twice while the weight goes once to either side and back.
    const float bob = wave(seconds * 0.9f), weight = wave(seconds * 0.45f);
    // The wave less 1 lies between -2 and 0, so the hips sink by up to 5.2 and do not rise above
    // where they stood.
    pose.hips += {3.4f * weight, 2.6f * (wave(seconds * 0.9f, 0.25f) - 1), 0};
    // The head tilts against the body and so stays nearly upright.
    pose.body += {3 * bob, 7 * weight, -5 * weight}, pose.head.z += 4 * weight;
    pose.right.at += {0.07f * weight, 0.14f * bob, 0}, pose.left.at += {0, -0.14f * bob, 0.07f * weight};
    return pose;
}

// --- Blows: each winds up into one pose and strikes into another

constexpr Pose coiled(Hand right, Hand left, Vec3 body)
{
    // The values follow the order of the measures in Pose: right, left, body, head, hips, right
    // foot, left foot, travel, whole, squash, wind. A measure put in between would shift them in
    // all these lists. Here he draws back by 5 with his right foot behind him.
    return {right, left, body, {}, {0, -4, -4}, {0.1f, 0, -0.25f}, {0.1f, 0, 0.15f}, {0, 0, -5}, {}, 0.07f};
}
constexpr Pose lunging(Hand right, Hand left, Vec3 body, float far = 16)
{
    // The right foot is ahead and on the ground, which is how striking knows that he steps into
    // the blow. "far" is how far the whole figure gets ahead.
    return {right,       left, body, {},   {0, -5, 5}, {0.08f, 0, 0.45f}, {0.08f, 0, -0.4f},
            {0, 0, far}, {},   0,    0.55f};
}
constexpr Pose crouched(Hand hands, float lean)
{
    // Both feet are level, so a strike that ends like this is no step. A positive squash presses
    // him together, as a negative one in reaching stretches him.
    return {hands, hands, {lean, 0, 0}, {}, {0, -9, 0}, {0.25f, 0, 0}, {0.25f, 0, 0}, {}, {}, 0.14f};
}
constexpr Pose reaching(Hand right, Hand left, float rise = 0)
{
    return {right,        left,         {-12, 0, 0}, {-14, 0, 0}, {0, 1, 0}, {0.1f, 0, 0},
            {0.1f, 0, 0}, {0, rise, 0}, {},          -0.08f,      0.5f};
}

constexpr Hand SweptOut{{0.95f, 0.15f, 0}, {65, 100, 0}}, SweptIn{{-0.45f, -0.1f, 0.9f}, {95, -55, 0}};
// Beside his head, which would hide it.
constexpr Hand Couched{{1.1f, -0.05f, -0.55f}, {45, 0, -32}}, Speared{{1, 0.55f, 0.9f}, {54, 38, -14}};
// From over one shoulder down past the other side, so that it is never hidden before him.
constexpr Hand Aloft{{0.95f, 0.95f, 0.25f}, {0, 0, -42}}, Across{{-0.5f, -0.25f, 0.95f}, {85, -50, 0}},
    Grounded{{-0.3f, 0, 1}, {55, -48, 0}};
constexpr Hand Drawn{{0.45f, -0.3f, -0.45f}, {90, -40, 0}}, Stabbing{{0.45f, 0, 1.1f}, {80, 40, 0}};
constexpr Hand BowArm{{0.85f, 0.1f, 0.65f}, {0, 55, 0}}, RaisedBow{{0.7f, 0.6f, 0.6f}, {-40, 55, 0}};

constexpr struct Blow {
    // A row is found by its whole name, before the movements are looked at. The wind-up and the
    // strike are goals; striking decides when each is reached. leavesTrace turns on isSwinging and
    // a longer reach, jump is the height of the leap, and tumble the turn of the whole figure in
    // degrees.
    std::string_view name;
    Pose windUp, strike;
    bool leavesTrace = false;
    float jump = 0;
    Vec3 tumble{};
    bool sweeps = false; // through who is struck, and on past him
} blows[] = {
    {"Slash", coiled(SweptOut, Fist, {-4, 46, 0}), lunging(SweptIn, Back, {14, -55, 0}), true, 0, {}, true},
    {"Backslash",
     coiled(SweptIn, Back, {4, -60, 0}),
     lunging({{1, 0, 0.4f}, {85, 75, 0}}, Fist, {10, 52, 0}),
     true,
     0,
     {},
     true},
    {"Chop", coiled(Aloft, Fist, {-14, 30, 6}), lunging(Across, Back, {26, -48, -4}, 22), true, 8, {}, true},
    {"Thrust", coiled(Couched, Fist, {-8, 50, 0}), lunging(Speared, Back, {16, -40, 0}, 22), true},
    {"Spin",
     coiled(SweptOut, Tucked, {6, 60, 0}),
     lunging(Wide, Wide, {4, -20, 0}, 0),
     true,
     8,
     {0, -360, 0}},
    {"Slam", reaching(Overhead, Overhead), crouched(Grounded, 34), true, 12},
    {"Leap", reaching(Overhead, High), crouched(Grounded, 34), true, 55},
    {"Uppercut", coiled({{0.5f, -0.8f, 0}, {140, 0, 0}}, Fist, {24, 35, 0}), reaching(High, Back, 18), true},
    {"Punch", coiled(Drawn, Fist, {-4, 45, 0}), lunging(Stabbing, Tucked, {14, -42, 0}, 14)},
    {"Jab", coiled(Fist, Drawn, {0, -30, 0}), lunging(Tucked, Stabbing, {10, 40, 0}, 12)},
    {"Kick",
     coiled(Fist, Fist, {14, 25, 0}),
     {Back, Wide, {-26, -20, 0}, {}, {0, 1, 5}, {0, 0.8f, 0.95f}, {}, {0, 5, 10}},
     false,
     8},
    {"Flip", crouched(Back, 20), lunging(Ahead, Wide, {10, 0, 0}, 0), false, 38, {-360, 0, 0}},
    {"Dash", crouched(Back, 22), lunging(Wide, Back, {38, -20, 0}, 18), true},
    {"Shoot", coiled({{-0.1f, 0.1f, 0.3f}}, BowArm, {-3, 55, 0}),
     coiled({{0.8f, 0.25f, -0.3f}}, BowArm, {-8, 58, 0})},
    {"Volley", coiled(Tucked, RaisedBow, {-14, 55, 0}), coiled(Back, RaisedBow, {-24, 55, 0})},
    {"Fire", lunging({{0.3f, 0, 1}, {86, 25, 0}}, Tucked, {4, -25, 0}, 0),
     coiled({{0.4f, 0.3f, 0.75f}, {68, 20, 0}}, Wide, {-12, -20, 0})},
    {"Throw", coiled({{0.8f, 0.6f, -0.5f}, {-30, 0, 0}}, Offered, {-14, 45, 0}),
     lunging(Down, Back, {22, -35, 0})},
    {"Cast", coiled(High, Tucked, {-10, 25, 0}),
     lunging({{0.25f, 0.1f, 1}, {45, 0, 0}}, Offered, {12, -10, 0}, 3)},
    {"Raise", crouched(Tucked, 16), reaching(High, High, 12)},
    {"Shout", crouched(Tucked, 24), reaching({{1, 0.15f, -0.2f}, {0, 0, -40}}, {{1, 0.15f, -0.2f}})},
    {"Bite", coiled(Back, Back, {-24, 0, 0}), lunging(Fist, Fist, {32, 0, 0}, 22), false, 5},
    {"Stomp", reaching(High, High), crouched(Ready, 14), false, 26},
};

// Every blow lands at 0.4; a state that wants it elsewhere has the time before and after it stretched.
float blowTime(const Moment &moment)
{
    // The limits keep both divisions from meeting 0. With a blow at 0.25 of the state, 0.125
    // becomes 0.2, 0.25 becomes 0.4, and 0.625 becomes 0.7; the end stays 1.
    const float blow = clamp(moment.blow, 0.01f, 0.99f);
    return moment.part < blow ? 0.4f * moment.part / blow : 0.4f + 0.6f * (moment.part - blow) / (1 - blow);
}

// How much of a sweep is done. It lands while the weapon is still seen beside the body, and goes on.
float sweep(float time)
{
    constexpr float lands = 0.3f;
    // Gathers speed from 0.2 to 0.4 and loses it again until 0.72. So 0.3 gives 0.075, 0.4 gives
    // 0.3, 0.56 gives 0.825, and 0.72 gives 1; the two halves meet at 0.3 without a gap.
    const float before = clamp((time - 0.2f) / 0.2f, 0, 1), after = clamp((time - 0.4f) / 0.32f, 0, 1);
    return lands * before * before + (1 - lands) * (1 - (1 - after) * (1 - after));
}

// A blow up to where it has come by that time: wound up, let go, and a little past its end.
Pose swung(const Blow &blow, const Pose &rest, float time)
{
    // The fall is squared below, so the arm is fastest as it lands at 0.4. It then swings up to
    // 0.16 past the strike, furthest at 0.54, and is back in it at 0.68.
    const float fall = clamp((time - 0.26f) / 0.14f, 0, 1), overshoot = 0.16f * arc(0.4f, 0.68f, time);
    // Fully wound up at 0.17, then drawn back slowly to 1.12 of the way until 0.3, so that the arm
    // does not stand still before it is let go.
    const Pose woundUp = blend(rest, blow.windUp, ease(0, 0.17f, time) + 0.12f * ease(0.17f, 0.3f, time));
    return blend(woundUp, blow.strike, blow.sweeps ? sweep(time) : fall * fall + overshoot);
}

// The body follows gentle curves and the arms those of swung. Step, turn, way back, jump and
// tumble are then laid over them in this order. "time" is that of blowTime, in which the blow
// lands at 0.4.
Pose striking(const Blow &blow, const Pose &rest, float time)
{
    // Hips and shoulders set out first and take their time, then the arm whips after them, and reaches out.
    const Pose woundUp = blend(rest, blow.windUp, ease(0, 0.15f, time));
    const float done = blow.sweeps ? 0.67f : 0.42f; // a sweep goes on through who is struck
    Pose pose = blend(woundUp, blow.strike, ease(0.13f, done, time) + 0.16f * arc(done, done + 0.25f, time));
    const Pose arms = swung(blow, rest, time);
    // Replaces the arms that the body's slower blend has just given.
    pose.right = arms.right, pose.left = arms.left;
    if (blow.leavesTrace) {
        // In a sweep the weapon reaches furthest at 0.4, otherwise at 0.355, and the reach is gone
        // by 0.55 or 0.42.
        const float reaches = blow.sweeps ? arc(0.25f, 0.55f, time) : arc(0.29f, 0.42f, time);
        pose.right.at += Vec3(0.1f, 0.2f, 0.5f) * reaches, pose.right.grip.x -= 22 * reaches;
    }
    // True of the strikes made by lunging. A kick has its foot in the air, and the crouched and
    // reaching poses have theirs level.
    if (blow.strike.rightFoot.z > 0 && blow.strike.rightFoot.y == 0) { // he steps into it
        constexpr float sets = 0.14f, lands = 0.36f;
        // Set anew from the resting foot and not from the blend, so that the foot is down at 0.36,
        // shortly before the blow. It goes to 1.3 times the strike's place, 0.585 for 0.45.
        pose.rightFoot = lerp(rest.rightFoot, blow.strike.rightFoot * 1.3f, ease(sets, lands, time));
        pose.rightFoot.y = 0.34f * arc(sets, lands, time);
        pose.hips.y -= 5 * arc(0.34f, 0.6f, time); // onto a bent knee
    }
    // A little over half of the body's twist goes to the whole figure between 0.1 and 0.8. A twist
    // of -40 is split into -22 for all of him and -18 for the body, so the shoulders still face
    // the same way.
    const float turn = 0.55f * pose.body.y * (ease(0, 0.1f, time) - ease(0.8f, 1, time));
    pose.whole.y += turn, pose.body.y -= turn; // also of the feet
    if (!blow.leavesTrace)
        pose.head.y -= turn; // who aims looks there
    // What comes after this is added on top and does not fade with the way back. A sweep takes
    // until 1.14 to come to rest, so at the end of its time it has gone about 59% of that way.
    pose = blend(pose, rest, blow.sweeps ? ease(0.82f, 1.14f, time) : ease(0.72f, 1, time));
    const bool tumbles = blow.tumble != Vec3{};
    // Without a tumble he lands together with the blow at 0.4; with one he is in the air until it
    // ends at 0.6.
    pose.travel.y += blow.jump * arc(0.1f, tumbles ? 0.6f : 0.4f, time);
    // A full turn stays in the pose, as -360, until the blow is over. gapFrom takes such turns out
    // again.
    pose.whole += blow.tumble * ease(0.2f, 0.6f, time);
    pose.mood = time < 0.9f ? Mood::Fierce : Mood::Calm;
    pose.isSwinging = blow.leavesTrace && time > 0.28f && time < (tumbles ? 0.6f : 0.5f);
    return pose;
}

// --- All other motions, which begin with the resting pose

// On the ground a foot goes back as fast as its owner gets on.
Vec3 footAt(float strides, const Gait &gait)
{
    // The part of a stride that is under way, from 0 up to 1, also when strides are negative. The
    // other foot is asked for half a stride later.
    const float turn = strides - std::floor(strides);
    // On the ground for the first part of the stride, from reach ahead to reach behind; then it is
    // lifted and brought back. With a reach of 0.6 and a contact of 0.5 it is at 0.6, 0, -0.6 and
    // 0 after each quarter, the last time 0.48 high. Contact must lie between 0 and 1, as both
    // sides divide by it.
    if (turn < gait.contact)
        return {0, 0, gait.reach * (1 - 2 * turn / gait.contact)};
    const float swing = (turn - gait.contact) / (1 - gait.contact);
    return {0, gait.reach * 0.8f * std::sin(Pi * swing), gait.reach * (2 * ease(0, 1, swing) - 1)};
}

void stride(Pose &pose, const Moment &now, float usual, float vigour)
{
    // Who moves is led by the strides he has really made, so that his feet keep to the ground. Who
    // stays where he is treads on the spot, "usual" strides a second.
    const bool getsOn = now.pace > 0;
    const float strides = getsOn ? now.strides : now.seconds * usual;
    const Gait gait = getsOn ? Gait::at(now.pace) : Gait{vigour};
    const float swing = wave(strides, 0.25f);
    // Feet and body are set outright, whereas hands, head and hips are added to what the caller
    // has prepared.
    pose.rightFoot = footAt(strides, gait), pose.leftFoot = footAt(strides + 0.5f, gait);
    // Lowest over a foot that stands.
    const float rise = 1 - wave(2 * strides - gait.contact, 0.25f);
    // The rise goes from 0 to 2 twice a stride and is 0 at half the contact, when the standing
    // foot is right below him. The arms swing against the feet: with the right foot ahead, the
    // right hand goes back.
    pose.right.at += Vec3(0.1f * swing, 0.12f * rise, -0.95f * swing) * vigour;
    pose.left.at += Vec3(-0.1f * swing, 0.12f * rise, 1.1f * swing) * vigour;
    pose.right.grip += Vec3(-24 * swing, 0, 10 * swing) * vigour; // what he holds swings with the arm
    pose.hips.y += 6 * vigour * rise;
    pose.body = {(24 + 4 * rise) * vigour, 30 * vigour * swing, 7 * wave(strides, 0.5f)};
    pose.head += Vec3(-10 - 3 * rise, -22 * swing, 0) * vigour; // who looks ahead
    pose.wind = vigour * 1.4f;
}
// Who gets on while he does something else, such as a charge, runs all the same.
void keepStriding(Pose &pose, const Moment &now)
{
    // Up to a pace of 3 the feet stay as the blow has them, from 7 on they only run, and at 5 it
    // is half of each.
    const float part = clamp((now.pace - 3) / 4, 0, 1);
    const Gait gait = Gait::at(now.pace);
    pose.rightFoot = lerp(pose.rightFoot, footAt(now.strides, gait), part);
    pose.leftFoot = lerp(pose.leftFoot, footAt(now.strides + 0.5f, gait), part);
}
void walk(Pose &pose, const Moment &now)
{
    stride(pose, now, 1.4f, 0.35f);
}
void run(Pose &pose, const Moment &now)
{
    stride(pose, now, 2.3f, 0.65f);
}
void rush(Pose &pose, const Moment &now)
{
    // The arms come before stride, which adds its swing to them, and the lean after it, since
    // stride sets the body anew.
    pose.right = pose.left = {{0.5f, -0.4f, -0.7f}, {-110, 0, -15}};
    stride(pose, now, 3.4f, 0.75f);
    pose.body.x = 42, pose.mood = Mood::Fierce;
}
void burrow(Pose &pose, const Moment &now)
{
    stride(pose, now, 3, 0.4f);
    pose.travel.y -= 48;
}
void whirl(Pose &pose, const Moment &now)
{
    // Takes nothing from the resting pose. Two and a half turns a second follow, for as long as
    // the state lasts.
    pose = lunging(Wide, Wide, {4, 0, 0}, 0);
    pose.whole.y = -900 * now.seconds, pose.mood = Mood::Fierce, pose.isSwinging = true;
}
void charge(Pose &pose, const Moment &now)
{
    pose = blend(pose, coiled(Overhead, Tucked, {-10, 25, 0}), ease(0, 0.2f, now.seconds));
    // Trembles 14 times a second under the strain.
    pose.hips.x = 0.6f * wave(now.seconds * 14), pose.mood = Mood::Fierce;
}
void guard(Pose &pose, const Moment &now)
{
    pose = blend(pose, coiled(Tucked, {{-0.3f, 0, 0.85f}, {0, -20, 0}}, {12, 15, 0}),
                 ease(0, 0.12f, now.seconds));
    pose.mood = Mood::Fierce;
}
void hurt(Pose &pose, const Moment &now)
{
    Pose struck = coiled(Wide, Wide, {-26, -10, 8});
    struck.head.x = -14, struck.travel.z = -6, struck.mood = Mood::Pained;
    // Pushed away at a pace of 7 or more, he slides with his right foot far ahead and his hips
    // lower.
    const float dragged = clamp((now.pace - 3) / 4, 0, 1); // on his heels
    struck.rightFoot += Vec3(0, 0, 0.75f) * dragged, struck.leftFoot += Vec3(0, 0, 0.2f) * dragged;
    struck.hips.y -= 5 * dragged;
    // Goes by the part of the state and not by seconds: fully struck from 0.12 to 0.4, then slowly
    // back to rest.
    pose = blend(pose, struck, ease(0, 0.12f, now.part) - ease(0.4f, 1, now.part));
}
void dizzy(Pose &pose, const Moment &now)
{
    // A sine and a cosine together lead the upper body round in a circle, nearly once a second.
    // The head goes along and further, so it seems to loll.
    const float ahead = wave(now.seconds * 0.9f), aside = wave(now.seconds * 0.9f, 0.25f);
    pose.right = pose.left = {{0.45f, -0.85f, 0.3f}, {12, 0, -38}};
    pose.body = {10 + 8 * ahead, 0, 10 * aside}, pose.head = {8 + 10 * ahead, 0, 12 * aside};
    pose.hips.y = -3, pose.mood = Mood::Pained;
}
void dead(Pose &pose, const Moment &now)
{
    // All of this goes by the part of the state: struck until 0.04, on his knees by 0.12, tipping
    // over from 0.13, on the ground at 0.4, and at rest after the bounces, the last of which ends
    // at 0.56.
    constexpr float tips = 0.13f, lands = 0.4f, rests = 0.5f;
    constexpr Hand trailing{{0.5f, 0.35f, 0.9f}, {60, 0, -20}}, flung{{1, 0.2f, 0}, {0, 0, -85}};
    Pose struck = coiled(Wide, Back, {-26, -14, 8});
    struck.head.x = -16, struck.travel.z = -5;
    const Pose kneeling{trailing,     trailing,         {30, 8, 0},      {20, 0, 0},
                        {0, -19, -2}, {0.3f, 0, -0.5f}, {0.3f, 0, -0.3f}};
    const Pose lying{flung, flung, {}, {8, 25, 0}, {}, {0.3f, 0, 0}, {0.2f, 0, 0.3f}};
    pose = blend(pose, struck, ease(0, 0.04f, now.part));
    pose = blend(pose, kneeling, ease(0.04f, 0.12f, now.part));
    // The hips land first, then the shoulders, the head, and what he holds.
    Pose fallen = blend(pose, lying, ease(0.2f, lands, now.part));
    // These three override what the blend gave, as each part of him comes down later than the
    // hips.
    fallen.body = lerp(pose.body, lying.body, ease(lands - 0.05f, lands + 0.03f, now.part));
    fallen.head = lerp(pose.head, lying.head, ease(lands, lands + 0.06f, now.part));
    fallen.right = blend(pose, lying, ease(lands, rests, now.part)).right;
    pose = fallen;

    // Ever faster, and about the heels, which leave the ground for a moment.
    const float way = clamp((now.part - tips) / (lands - tips), 0, 1),
                bounce = arc(lands, rests, now.part) + 0.35f * arc(rests, 0.56f, now.part);
    // Halfway in time he has turned by only 30 of the 84 degrees.
    const float turn = 84 * std::pow(way, 1.5f), rise = std::cos(turn * Radians),
                far = std::sin(turn * Radians);
    pose.whole.x = 10 * bounce - turn;
    // Turning alone would leave him in the air, so the figure is shifted along with it. At the
    // full 84 degrees that makes about 31 down and 34 back.
    pose.travel += {0, 45 * (rise - 1) + 9 * far + 16 * bounce + 12 * arc(0.18f, lands, now.part), -34 * far};
    pose.squash += 0.14f * arc(lands, lands + 0.07f, now.part);
    // What is loose flies up once more.
    const float legs = arc(lands + 0.01f, lands + 0.15f, now.part), arms = arc(lands + 0.04f, 0.6f, now.part);
    pose.rightFoot += Vec3(0, 0, 0.9f) * legs, pose.leftFoot += Vec3(0.1f, 0, 0.6f) * legs;
    pose.right.at += Vec3(-0.2f, 0.2f, 0.7f) * arms, pose.left.at += Vec3(-0.2f, 0.3f, 0.9f) * arms;
    pose.head.x += 26 * arc(lands + 0.02f, lands + 0.14f, now.part);
    // The dust has run its course at 0.6, before gone sets in at 0.65; that one reaches 1 with the
    // end of the state.
    pose.dust = clamp((now.part - lands) / 0.2f, 0, 1);
    pose.wind = 0, pose.gone = ease(0.65f, 1, now.part), pose.mood = Mood::Pained;
}
// And lands before his cheer.
void leapIn(Pose &pose, float seconds)
{
    // The seconds are negative here and count up to 0. He comes down at -0.13, and by 0 the crouch
    // and the lean have faded into the resting pose, so win can go on from there.
    constexpr float lands = -0.13f;
    const Pose rest = pose;
    pose = blend(reaching(High, High), crouched(Ready, 24), ease(lands - 0.06f, lands + 0.03f, seconds));
    pose = blend(pose, rest, ease(lands + 0.06f, 0, seconds));
    pose.body.x += 24 * (1 - ease(lands - 0.15f, lands, seconds));
    pose.mood = Mood::Happy, pose.wind = 0.8f;
}
void win(Pose &pose, const Moment &now)
{
    if (now.seconds < 0)
        return leapIn(pose, now.seconds);
    // The cheer repeats every 1.6 seconds. All jumps and squashes in it are over by 1.42, and the
    // sway takes half as long as a round, so the next one begins without a jerk.
    const float beat = std::fmod(now.seconds, 1.6f);
    Pose proud = reaching(High, pose.left);
    proud.body = {-5, -10, 6}, proud.head = {-4, 0, 7}, proud.wind = 0.3f;
    pose = blend(pose, proud, ease(0.4f, 0.6f, now.seconds));
    const float gathers = ease(0.1f, 0.35f, beat) - ease(0.42f, 0.52f, beat);
    // Gathers himself before the first jump of a round: fully the first time, later just a little.
    pose = blend(pose, crouched(Tucked, 18), (now.seconds < 1.6f ? 1 : 0.4f) * gathers);
    const float sway = wave(now.seconds / 0.8f);
    pose.right.at.x += 0.18f * sway, pose.right.grip.z -= 16 * sway, pose.body.z += 4 * sway;
    // Two jumps a round, and below, each squash begins at the moment when a jump ends.
    pose.travel.y = 16 * arc(0.45f, 0.83f, beat) + 10 * arc(0.98f, 1.28f, beat);
    pose.squash += 0.1f * arc(0.83f, 0.98f, beat) + 0.08f * arc(1.28f, 1.42f, beat);
    pose.mood = Mood::Happy;
}
// Before a beaten boss: lowers his weapon, is shaken as that one lands, and raises it in triumph.
void marvel(Pose &pose, const Moment &now)
{
    // Both in seconds. The shock begins at "lands", and what belongs to the cheer is counted from
    // "cheers" on.
    constexpr float lands = 0.68f, cheers = 0.88f;
    Pose calm = pose;
    calm.right = {{0.5f, -0.75f, 0.3f}, {30, 0, -30}}, calm.left = Loose, calm.body = {-4, 0, 0};
    pose = blend(pose, calm, ease(0.05f, 0.45f, now.seconds));
    Pose shaken = crouched(Wide, -18);
    shaken.right.grip = calm.right.grip, shaken.travel.z = -8;
    pose = blend(pose, shaken, arc(lands, lands + 0.4f, now.seconds));
    pose.travel.y += 16 * arc(lands, lands + 0.24f, now.seconds);
    // At 1 second "since" is 0.12. It is negative before the cheer, where the eases built on it
    // still give 0. The waving comes twice a second and sets in only when the first jump is nearly
    // over.
    const float since = now.seconds - cheers, beat = wave(since / 0.5f) * ease(0.4f, 0.55f, since);
    pose = blend(pose, crouched(Tucked, 20), arc(-0.05f, 0.2f, since));
    Pose glad = reaching(High, Fist);
    glad.right.grip.z -= 34 * beat, glad.right.at.x += 0.2f * beat, glad.body.z += 8 * beat,
        glad.head.z -= 8 * beat;
    pose = blend(pose, glad, ease(0.08f, 0.24f, since));
    pose = blend(pose, reaching(High, High), arc(0.7f, 1.1f, since));
    pose.travel.y += 20 * arc(0.14f, 0.5f, since) + 16 * arc(0.72f, 1.04f, since);
    pose.squash += 0.1f * arc(0.5f, 0.74f, since) + 0.1f * arc(1.04f, 1.16f, since);
    pose.mood = now.seconds < lands ? Mood::Calm : since < 0 ? Mood::Amazed : Mood::Happy;
}
// Draws back behind its raised claws and snaps them, runs with them thrust out in turn, and skids to a stand.
void ram(Pose &pose, const Moment &now)
{
    // Parts of the state: he gets going around 0.34 and digs in from 0.8. The claws are thrust out
    // at 0.48, 0.62 and 0.76, the right one first and then in turn.
    constexpr float leaves = 0.34f, arrives = 0.8f, firstBite = 0.48f, apart = 0.14f;
    const float leaving = ease(leaves - 0.03f, leaves + 0.04f, now.part),
                left = ease(arrives, 0.86f, now.part);
    // From 0.3 on the shares of drawing back, running and braking add up to 1, so each phase hands
    // over to the next without the resting pose showing through.
    const float back = ease(0, 0.3f, now.part) - leaving, runs = leaving - left;
    const Hand raised{{1.25f, 1.35f, 0.2f}, {8, 0, -28}};
    Pose drawn = coiled(raised, raised, {-40, 0, 0});
    drawn.squash = -0.2f, drawn.travel = {5 * ease(0.2f, 0.28f, now.part) * wave(now.seconds * 30), 0, -34};
    drawn.rightFoot = drawn.leftFoot = {0.7f, 0, 0.3f};
    for (Hand *claw : {&drawn.right, &drawn.left}) {
        // The left claw is half a turn behind the right. Without the negative half of the wave
        // each claw rests, open, while the other snaps.
        const float snap = std::max(0.f, wave(now.part / 0.11f, claw == &drawn.left ? 0.5f : 0));
        claw->at += Vec3(-0.9f, -0.2f, 0.4f) * snap, claw->grip += Vec3(60, 0, 40) * snap;
    }
    pose = blend(pose, drawn, back);

    // 1 when the right claw is out and -1 when the left one is.
    const float snap = wave((now.part - firstBite) / (2 * apart), 0.25f);
    Pose running = lunging(Tucked, Tucked, {20, -14 * snap, 0}, 14);
    // Just the one hand is taken from the blend; the rest of that Pose, which is at its defaults,
    // is dropped.
    running.right = blend(running, {.right = Stabbing}, 0.5f + 0.5f * snap).right;
    running.left = blend(running, {.left = Stabbing}, 0.5f - 0.5f * snap).left;
    const float steps = now.part * 11;
    running.rightFoot = {0.2f, std::max(0.f, 1.1f * wave(steps)), 1.2f * wave(steps, 0.25f)};
    running.leftFoot = {0.2f, std::max(0.f, -1.1f * wave(steps)), -1.2f * wave(steps, 0.25f)};
    running.body.z = 15 * wave(steps), running.travel.y = 7 * std::abs(wave(steps));
    running.squash = 0.14f;
    pose = blend(pose, running, runs);

    // Digs his feet in, is carried on over them, and sits back.
    const float over = arc(0.82f, 0.97f, now.part);
    Pose braking = coiled(Wide, Wide, {-30 + 62 * over, 0, 0});
    braking.rightFoot = braking.leftFoot = {0.4f, 0, 0.9f}, braking.squash = 0.26f - 0.3f * over;
    braking.travel.z = 16 * over, braking.hips.z = 10 * over;
    pose = blend(pose, braking, left);
    pose.mood = Mood::Fierce;
}
void show(Pose &pose, const Moment &now)
{
    // Kept for the way back to rest and for its mood, since the poses made below bring their own.
    const Pose rest = pose;
    pose = blend(reaching(High, High), crouched(Ready, 22), ease(0.2f, 0.3f, now.part));
    pose = blend(pose, rest, ease(0.33f, 0.6f, now.part));
    // The first arc peaks at 0, so he begins at a height of 45 and falls until 0.26.
    pose.travel.y = 45 * arc(-0.26f, 0.26f, now.part) + 4 * arc(0.5f, 0.76f, now.part);
    pose.squash -= 0.07f * arc(0.46f, 0.72f, now.part);
    pose.head.x += 16 * arc(0.27f, 0.5f, now.part) - 8 * arc(0.5f, 0.72f, now.part); // follows a little late
    pose.mood = now.part > 0.27f && now.part < 0.4f ? Mood::Shut : rest.mood;
}
void talk(Pose &pose, const Moment &now)
{
    // Talking and the feelings below that move go by seconds, as such a state has no set length.
    // The hand is set and not added to, so it looks the same from whatever stance he comes.
    pose.left.at = {0.65f, -0.25f + 0.15f * wave(now.seconds * 1.1f), 0.65f};
    pose.head.x += 3 * wave(now.seconds * 2.2f);
}
void happy(Pose &pose, const Moment &now)
{
    pose.left.at = {0.95f + 0.15f * wave(now.seconds * 2.5f), 0.55f, 0.3f};
    pose.head.z = -8, pose.mood = now.seconds < 0.07f ? Mood::Shut : Mood::Happy;
}
void angry(Pose &pose, const Moment &now)
{
    pose.left.at = {0.4f, -0.1f + 0.1f * wave(now.seconds * 4), 0.7f};
    pose.body.x = 10, pose.mood = Mood::Fierce;
}
void sad(Pose &pose, const Moment &)
{
    pose.left = Loose, pose.right.at.y -= 0.2f;
    pose.body.x = 8, pose.head.x = 10, pose.mood = Mood::Sad;
}
void surprised(Pose &pose, const Moment &now)
{
    pose.left = High, pose.body.x = -10;
    pose.travel.y = 8 * arc(0, 0.3f, now.seconds), pose.mood = Mood::Amazed;
}
void think(Pose &pose, const Moment &)
{
    pose.left.at = {-0.3f, 0.2f, 0.8f}, pose.head = {-10, 12, 9};
}

// --- Small things, for somebody who waits: each begins and ends at rest

void look(Pose &pose, const Moment &now)
{
    // 1 from 0.18 to 0.4, then -1 from 0.62 to 0.82, and back to 0 at the end: first to one side,
    // then as far to the other.
    const float aside = ease(0, 0.18f, now.part) - 2 * ease(0.4f, 0.62f, now.part) + ease(0.82f, 1, now.part);
    pose.head.y += 48 * aside, pose.head.z += 5 * aside;
    pose.body.y += 20 * aside, pose.hips.x += 2 * aside;
}
void shift(Pose &pose, const Moment &now)
{
    Pose leaning = pose;
    leaning.left = {{0.5f, -0.62f, 0.2f}, {10, 0, -20}};
    // The head tilts against the body, as that of one who leans on one hip.
    leaning.hips += {6, -1.5f, 0}, leaning.body.z -= 10, leaning.head.z += 14;
    leaning.leftFoot += {0.3f, 0, 0.12f};
    pose = blend(pose, leaning, ease(0, 0.2f, now.part) - ease(0.4f, 0.6f, now.part));
    const float back = ease(0.4f, 0.65f, now.part) - ease(0.8f, 1, now.part); // and onto the other foot
    pose.hips.x -= 4 * back, pose.body.z += 6 * back, pose.head.z -= 9 * back;
}
void swing(Pose &pose, const Moment &now)
{
    // Three swings, which "there" lets in at the start and out at the end.
    const float there = ease(0, 0.2f, now.part) - ease(0.8f, 1, now.part), beat = wave(now.part * 3);
    Pose raised = pose;
    raised.right.at = {0.85f, 0.1f, 0.6f}, raised.right.grip = {10, 0, -12 + 26 * beat};
    raised.body.z += 5 * beat, raised.head += {-5, -14, 6 * beat};
    pose = blend(pose, raised, there);
}
void stretch(Pose &pose, const Moment &now)
{
    Pose tall = reaching(High, High, 3);
    // The blend takes this mood while it is at least halfway, so the eyes are shut from 0.15 to
    // 0.8.
    tall.mood = Mood::Shut;
    pose = blend(pose, tall, ease(0, 0.3f, now.part) - ease(0.65f, 0.95f, now.part));
}
void hop(Pose &pose, const Moment &now)
{
    // The second hop is 0.7 as high as the first. He is pressed together before, between and after
    // them.
    const float up = arc(0.12f, 0.42f, now.part) + 0.7f * arc(0.5f, 0.76f, now.part);
    pose = blend(pose, reaching(High, High), 0.8f * up);
    pose.travel.y += 11 * up;
    pose.squash += 0.1f * (arc(0, 0.14f, now.part) + arc(0.4f, 0.52f, now.part) + arc(0.74f, 0.9f, now.part));
    pose.mood = Mood::Happy;
}

// A state without a motion gets the first whose name is part of its own.
constexpr struct Movement {
    // The order counts, as the first name found inside the motion's wins: "UnderGroundRun" has to
    // meet UnderGround before Run. Capitals count too, which keeps "Win" from being found in
    // "Swing".
    std::string_view name;
    void (*change)(Pose &pose, const Moment &now);
} movements[] = {{"UnderGround", burrow},  {"Walk", walk},   {"Run", run},         {"Rush", rush},
                 {"Hurt", hurt},           {"Dizzy", dizzy}, {"Dead", dead},       {"Win", win},
                 {"Show", show},           {"Whirl", whirl}, {"Guard", guard},     {"Charge", charge},
                 {"Marvel", marvel},       {"Ram", ram},     {"SkillPre", charge}, {"Talk", talk},
                 {"Happy", happy},         {"Angry", angry}, {"Sad", sad},         {"Think", think},
                 {"Surprised", surprised}, {"Look", look},   {"Shift", shift},     {"Swing", swing},
                 {"Stretch", stretch},     {"Hop", hop}};

// "Attack1" and "TransSkill3-2" are told by the digit after the word.
std::string_view usualMotion(std::string_view state, const Manner &manner)
{
    // Only the first digit counts, and none means 0. A number past the end of the list starts
    // over: with three attacks, "Attack4" gives the same as "Attack1".
    const size_t digit = state.find_first_of("0123456789");
    const size_t number = digit == state.npos ? 0 : size_t(state[digit] - '0');
    if (state.find("Attack") != state.npos)
        return manner.attacks[number % std::size(manner.attacks)];
    // "SkillPre" keeps its own name, for which there is a movement.
    if (state.find("Skill") != state.npos && state.find("SkillPre") == state.npos)
        return manner.skills[number % std::size(manner.skills)];
    return state;
}

// A motion that is named beats the state. So "Idle", which is neither a blow nor a movement, keeps
// him at rest even in an attack.
std::string_view motionOf(const Moment &moment, const Manner &manner)
{
    return moment.motion.name.empty() ? usualMotion(moment.state, manner) : moment.motion.name;
}

} // namespace

ENUM_FIELD(Style, styleNames)
static constexpr std::string_view moodNames[] = {"calm", "fierce", "happy", "shut",
                                                 "sad",  "amazed", "pained"};
ENUM_FIELD(Mood, moodNames)

bool parseField(std::string_view text, Motion &motion)
{
    // The whole name has to fit here, although a movement is later found by a part of it. With an
    // unknown name the motion stays as it was.
    const auto isIt = [&](const auto &row) { return row.name == text; };
    if (!text.empty() && text != "Idle" && std::ranges::none_of(blows, isIt) &&
        std::ranges::none_of(movements, isIt))
        return false;
    motion.name = text;
    return true;
}
void formatField(const Motion &motion, std::string &out)
{
    out += motion.name;
}

Gait Gait::at(float pace)
{
    // At a pace of 4 both values are 0.48; they stop changing at paces of about 9 and 13. Both
    // stay above 0 and below 1, which footAt needs for its divisions.
    return {clamp(0.3f + 0.045f * pace, 0.3f, 0.7f), clamp(0.6f - 0.03f * pace, 0.22f, 0.6f)};
}

Pose Pose::gapFrom(const Pose &other) const
{
    // What has to be added to the other pose to get this one: other.moved(gap, 1) is this pose
    // again, save for full turns and for what combined leaves alone.
    Pose gap = combined(*this, other, [](auto &own, const auto &from) { own = own - from; });
    for (float Vec3::*axis : {&Vec3::x, &Vec3::y, &Vec3::z})
        gap.whole.*axis = std::remainder(gap.whole.*axis, 360.f);
    return gap;
}

Pose Pose::moved(const Pose &gap, float part) const
{
    // The part may be negative or above 1; along makes use of the former.
    return combined(*this, gap, [part](auto &own, const auto &by) { own += by * part; });
}

Pose Pose::mirrored() const
{
    Pose other = *this;
    other.isLeftHanded = !isLeftHanded;
    // Hands and feet count outwards from their own side, so it is enough to swap them. Hips and
    // travel have one common sideways direction and change its sign below, as do twists and tilts;
    // nodding stays.
    std::swap(other.right, other.left), std::swap(other.rightFoot, other.leftFoot);
    for (const auto turn : {&Pose::body, &Pose::head, &Pose::whole})
        (other.*turn).y *= -1, (other.*turn).z *= -1;
    other.hips.x *= -1, other.travel.x *= -1;
    return other;
}

Pose Pose::looming() const
{
    Pose pose = *this;
    pose.body += {13, 10, -3};
    pose.head += {2, -6, 7};
    pose.right.at += {-0.1f, 0.25f, 0.2f}, pose.right.grip.z += 14;
    // Set and not added, so this hand comes up from wherever it was.
    pose.left.at = {0.8f, 0.3f, 0.6f};
    pose.rightFoot += {0.12f, 0, 0.08f}, pose.leftFoot += {0.12f, 0, -0.08f};
    return pose;
}

Pose Pose::lurking(const Moment &moment) const
{
    // He crouches for the first 70% of the time before the blow, then springs up within 0.05. With
    // a blow at 0.5 he is lowest at 0.35 and up at 0.4. The blow must be above 0, as it divides
    // here.
    const float leaps = 0.7f * moment.blow, waited = moment.part / leaps;
    const float low = std::min(waited, 1.f) * (1 - ease(leaps, leaps + 0.05f, moment.part));
    Pose pose = *this;
    // Trembles only towards the end of the wait, from 60% of it on.
    const float shiver = low * ease(0.6f, 0.75f, waited) * wave(moment.seconds * 30);
    pose.hips.y -= 8 * low, pose.squash += 0.22f * low, pose.travel.z -= 7 * low;
    pose.travel.x += 2.5f * shiver, pose.body.z += 6 * shiver;
    return pose;
}

Pose Pose::wary(Vec3 from, float seconds, float much) const
{
    Pose pose = *this;
    // He starts up within the first 0.26 seconds, looks round until about 0.58, and from 0.35 on
    // stands ready, stepping from foot to foot.
    const float starts = arc(0, 0.26f, seconds), ready = ease(0.12f, 0.35f, seconds),
                looks = ease(0.18f, 0.28f, seconds) - ease(0.46f, 0.58f, seconds),
                step = wave(seconds * 2.2f) * ready;
    // "from" points to what alarms him, in his own directions. With it straight ahead, at z = 1,
    // he leans back by 16 degrees and, further down, gives way by 6.
    pose.body += Vec3(-16 * from.z, 0, 16 * from.x) * ready + Vec3(-14 * starts, 16 * step, 12 * step);
    pose.head += Vec3(26, 34, 0) * looks + Vec3(0, 0, 6 * step);
    pose.hips += Vec3(10 * step, -7 * ready + 5 * std::abs(step), 0);
    pose.squash += 0.08f * ready - 0.12f * starts;
    pose.travel += Vec3(0, 20 * starts, 0) - from * (6 * ready);
    pose.right.at += Vec3(0.05f, 0.3f, 0.25f) * ready + Vec3(0.1f, 0.4f, 0) * starts;
    pose.left.at = lerp(pose.left.at, Vec3(0.55f, 0.1f, 0.7f), ready) + Vec3(0.2f, 0.5f, 0) * starts;
    pose.rightFoot += {0.16f * ready, 0.55f * std::max(0.f, -step), 0.1f * ready};
    pose.leftFoot += {0.16f * ready, 0.55f * std::max(0.f, step), -0.1f * ready};
    pose.mood = seconds < 0.45f ? Mood::Amazed : Mood::Fierce;
    // The mood, too, comes through only when "much" is at least one half.
    return blend(*this, pose, much);
}

Pose Pose::guarded(float seconds, float much) const
{
    // He bobs twice for each sway, and the shift of his whole body lags a little behind both.
    const float step = wave(seconds * 0.8f), bob = wave(seconds * 1.6f), way = wave(seconds * 0.8f, -0.15f);
    Pose pose = *this;
    pose.travel.x += 8 * way;
    pose.body += Vec3(12 + 4 * bob, 14 + 18 * step, 8 * step);
    pose.head += Vec3(-7, -6 - 7 * step, -4 * step); // his eyes stay on the foe
    pose.hips += Vec3(6 * step, -7 + 4 * bob, 4 * step);
    pose.right.at += Vec3(-0.1f, 0.1f + 0.3f * step, 0.3f), pose.right.grip += Vec3(28 - 22 * step, 0, 0);
    pose.left.at = lerp(pose.left.at, Vec3(0.4f, -0.15f - 0.2f * step, 0.75f), 0.8f);
    pose.rightFoot += Vec3(0.2f, 0, -0.25f), pose.leftFoot += Vec3(0.15f, 0, 0.35f);
    return blend(*this, pose, much);
}

namespace {

struct Key {
    // Seconds since the blow. They must grow from key to key, as along divides by the time between
    // them.
    float when;
    Pose pose;
};

// Of somebody thrown on his back, from the blow until he is up again.
const Key fall[] = {
    {0.015f, // the blow presses him together
     {{{0.7f, -0.1f, 0.6f}, {28, 0, -22}},
      {{0.65f, -0.1f, 0.7f}},
      {-26, 0, 0},
      {-14, 0, 0},
      {0, -10, -5},
      {0.2f, 0, 0.25f},
      {0.2f, 0, -0.1f},
      {},
      {},
      0.28f}},
    {0.08f, // his chest and head go first
     {{{0.75f, 0.2f, 0.85f}, {25, 0, -28}},
      {{0.6f, 0.25f, 0.95f}},
      {-42, 0, 0},
      {-24, 0, 0},
      {0, -3, -9},
      {0.12f, 0.1f, 0.5f},
      {0.2f, 0, 0.2f},
      {},
      {},
      -0.1f}},
    {0.18f, // and pull the rest along
     {{{0.75f, 0.45f, 0.8f}, {32, 0, -38}},
      {{0.65f, 0.5f, 0.85f}},
      {-52, 0, 0},
      {-4, 0, 0},
      {0, -8, -6},
      {0.2f, 0.45f, 0.95f},
      {0.25f, 0.2f, 0.75f}}},
    {Pose::Lands,
     {{{0.9f, 0.35f, 0.6f}, {38, 0, -48}},
      {{0.9f, 0.45f, 0.5f}},
      {-58, 0, 0},
      {10, 0, 0},
      {0, -17, -1},
      {0.25f, 0.7f, 0.95f},
      {0.25f, 0.5f, 0.95f}}},
    {Pose::Lands + 0.1f, // rolls onto his back
     {{{0.95f, 0.1f, 0.5f}, {42, 0, -56}},
      {{1, 0.1f, 0.2f}},
      {-76, 0, 0},
      {30, 0, 0},
      {0, -20, 2},
      {0.2f, 1.05f, 0.7f},
      {0.25f, 0.8f, 0.85f}}},
    {Pose::Lands + 0.24f, // swings up by his legs
     {{{0.95f, -0.15f, 0.5f}, {42, 0, -56}},
      {{0.95f, -0.35f, -0.1f}},
      {-42, 0, 0},
      {16, 0, 0},
      {0, -20, 2},
      {0.25f, 0.4f, 0.95f},
      {0.3f, 0.3f, 0.9f}}},
    {Pose::Lands + 0.38f, // sits
     {{{0.95f, -0.35f, 0.45f}, {38, 0, -52}},
      {{0.85f, -0.8f, -0.2f}},
      {-16, -4, -6},
      {4, 0, 4},
      {0, -20, 2},
      {0.25f, 0.05f, 0.9f},
      {0.35f, 0.05f, 0.75f}}},
    {Pose::Rises, // draws his legs in, over to one hand
     {{{0.9f, -0.3f, 0.55f}, {24, 0, -40}},
      {{0.9f, -1, 0}},
      {14, -14, 30},
      {-6, 4, -14},
      {-4, -20, 0},
      {0.3f, 0.05f, 0.6f},
      {0.35f, 0.05f, 0.2f}}},
    {Pose::Rises + 0.13f, // pushes himself off it
     {{{0.75f, 0, 0.65f}, {4, 0, -20}},
      {{0.8f, -0.95f, 0.25f}},
      {34, -16, 24},
      {-20, 8, -14},
      {-5, -13, -2},
      {0.25f, 0, 0.6f},
      {0.3f, 0, -0.4f}}},
    {Pose::Rises + 0.26f, // from one knee
     {{{0.65f, 0.1f, 0.75f}, {4, 0, -12}},
      {{0.5f, -0.5f, 0.5f}},
      {30, -4, 4},
      {-14, 4, -4},
      {0, -9, 2},
      {0.2f, 0, 0.5f},
      {0.2f, 0, -0.7f}}},
};

// One curve through all of them, or each limb would stop at each.
Pose along(std::span<const Key> keys, float now)
{
    // "at" is the key before now, and along also reads one key ahead of it and two after it. So
    // the search stays between the second key and the third from last, and there must be at least
    // four.
    size_t next = 2;
    while (next + 2 < keys.size() && now > keys[next].when)
        ++next;
    const Key *at = &keys[next - 1];
    // Outside the inner keys the part is held at 0 or 1, which gives the pose of the nearest of
    // them.
    const float length = at[1].when - at[0].when, part = clamp((now - at[0].when) / length, 0, 1),
                rest = 1 - part;
    // First the gentle way from this key to the next, then the speed at either one, taken from the
    // keys on both sides of it. Each speed's share is 0 at both ends, so the curve goes through
    // the keys themselves, and neighbouring pieces meet with the same speed.
    return at[0]
        .pose.moved(at[1].pose.gapFrom(at[0].pose), part * part * (3 - 2 * part))
        .moved(at[1].pose.gapFrom(at[-1].pose), part * rest * rest * length / (at[1].when - at[-1].when))
        .moved(at[2].pose.gapFrom(at[0].pose), -part * part * rest * length / (at[2].when - at[0].when));
}

} // namespace

Pose Pose::thrown(float seconds, float much) const
{
    // The very first and last keys are not reached. They only tell along how fast to pass the
    // second one and the last but one.
    std::array<Key, std::size(fall) + 3> keys; // he begins and ends as he stands
    keys.front() = {-0.03f, *this};
    std::ranges::copy(fall, keys.begin() + 1);
    keys.end()[-2] = {Stands, *this};
    keys.back() = {Stands + 0.1f, *this};
    Pose pose = along(keys, seconds);

    constexpr float bounces = Lands + 0.18f;
    // The height is laid over the keys: a flight until he lands, and a lower bounce. Each landing
    // presses him together in the line below.
    pose.travel.y += 30 * arc(0.02f, Lands, seconds) + 13 * arc(Lands + 0.02f, bounces, seconds);
    pose.squash +=
        0.2f * arc(Lands - 0.02f, Lands + 0.08f, seconds) + 0.1f * arc(bounces, bounces + 0.1f, seconds);
    // To come to himself again.
    constexpr float shakes = Lands + 0.26f;
    const float shaking = clamp((seconds - shakes) / (Rises - shakes), 0, 1);
    // One full turn from side to side, so the head ends where it began. The tilt is shifted
    // against it and would not start at 0, which is why it is faded in and out.
    pose.head += Vec3(0, 20 * wave(shaking), 9 * wave(shaking, -0.1f) * arc(0, 1, shaking));
    pose.mood = shaking <= 0 ? Mood::Pained : shaking < 1 ? Mood::Shut : mood;
    return blend(*this, pose, much);
}

Vec3 Pose::wayOfBlow(const Moment &moment, Style style)
{
    // The way of the right hand from the wind-up to the strike, with a length of 1. For "Thrust"
    // that is (-0.1, 0.6, 1.45) before it is scaled: ahead and somewhat up. What is no blow gives
    // zero.
    const std::string_view motion = motionOf(moment, manners[int(style)]);
    for (const Blow &blow : blows)
        if (blow.name == motion)
            return normalized(blow.strike.right.at - blow.windUp.right.at);
    return {};
}

Pose Pose::of(const Moment &moment, Style style, const Stance *stance)
{
    const Manner &manner = manners[int(style)];
    const std::string_view motion = motionOf(moment, manner);
    // This comes first, as blows and most movements set out from the resting pose and go back to
    // it. With a Stance he breathes more deeply but does not shift his weight.
    Pose pose = stance ? breathing(standing(*stance), moment.seconds, 1.7f) // he is looked at closely
                       : breathing(poised(standing(manner), moment.seconds), moment.seconds, 1);
    for (const Blow &blow : blows)
        if (blow.name == motion) {
            pose = striking(blow, pose, blowTime(moment));
            // After the blow, so that its own footing gives way to running when he is fast.
            keepStriding(pose, moment);
            return pose;
        }
    for (const Movement &movement : movements)
        if (motion.find(movement.name) != motion.npos) {
            movement.change(pose, moment);
            break;
        }
    return pose;
}
