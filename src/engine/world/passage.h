#pragma once
#include "engine/world/footing.h"
#include <array>

// What the eye sees of somebody who acts. In the game a new state, a turn and a shove are there from one
// frame to the next; here each runs into the next. Only pictures ask for it: ways, times and blows go by the
// object itself.
class Passage {
public:
    // Goes on to this frame, in which the object is at `place` and its state at `now`. What changes within no
    // time at all, after a while out of sight or by a leap, is a cut. Legs are as long as in the world; none:
    // in a window, which moves with all that is in it.
    void follow(Moment now, const Place &place, float legs, bool raisesDust = false);
    // The pose of `moment`, of a figure with legs so long when it is 100 high; none: its feet move with it.
    void passInto(Pose wanted, float legs = 0, float scale = 1);
    // All of it stands still for so long, and then catches up.
    void hold(float seconds);
    // A blow from the other side: is thrown that way, as far as the ground reaches, and recovers. Each
    // further one of a series throws him on. One from above flattens him first.
    void reel(Vec3 push, float weight, bool staysUp);
    bool isReeling() const { return blowAge < 0.35f; }
    // In this frame, or for so long, he minds what is there: he turns to it while he has nothing to do, and
    // when he is hurt.
    void watch(Vec3 point, float seconds = 0);
    void beware(Vec3 of);    // in this frame he sees from where he will be struck
    void guard();            // in this frame a foe is near
    void stepAside(Vec3 by); // in this frame, to be seen

    // Dust from under the feet of who runs, sets out or brakes.
    struct Puff {
        Vec3 at, drift; // in the world, in legs' lengths a second
        float size = 0; // in legs' lengths
        double when = -99;
    };
    const auto &dust() const { return puffs; }

    bool isFresh() const; // somebody saw it just now
    const Moment &moment() const { return shown; }
    const Pose &pose() const { return felt; }
    Vec3 position() const { return at + thrown + shiver; }
    // How far from `now`, its object's place, it is drawn: who is held stays while that moves on.
    Vec3 aside(Vec3 now) const { return position() - (isHeld ? now : real); }
    const Quat &rotation() const { return turn; }

private:
    void begin(const Moment &now, const Place &place);
    Quat wantedHeading(const Quat &own, Vec3 point, float legs) const;
    void turnTo(const Quat &wanted, float legs, float seconds);
    void moveOn(Vec3 speed, float legs, float seconds, bool raisesDust);
    void tread(float legs, float seconds);
    void fly(float legs, float seconds);
    void fall(float legs, float seconds, bool raisesDust);
    void leanInto(Vec3 change, float seconds);
    void raiseDust(Vec3 speed, Vec3 change, float legs, float strodeBefore);
    void raisePuff(Vec3 at, Vec3 drift, float size);
    Pose swingingBack(const Pose &wanted, float part) const;
    Pose reeling(float legs) const;
    void turnRound(Pose &pose) const;
    void lean(Pose &pose) const;
    void flinch(Pose &pose, float much) const;
    bool growWary(float seconds);
    bool isThrown() const;
    bool liesDeadIn(const Moment &now);

    double seenAt = -1, heldFrom = -1, heldUntil = -1; // by Time::sinceStart
    bool isHeld = false, hasChanged = false, isNextBlow = false;
    Moment shown;
    Pose seen, gap;                  // the gap to what the state wants closes
    float gapAge = 0, gapLength = 0; // seconds
    Pose felt;                       // as seen, with the latest blow
    Footing footing;
    float since = 0;       // seconds since the frame before
    Vec3 sway, swaying;    // how far it leans in the world, and how fast that changes
    Vec3 blow;             // its way, level, as long as its weight
    float pressed = 0;     // how much it came from above; below 0 from beneath
    Vec3 thrown, throwing; // how far it has sent him, and how fast
    Vec3 bump;             // the latest one against the edge of the ground
    float bumpAge = 99;
    float down = 0;                   // 1: was thrown on his back, and has nothing to do but to get up
    float blowAge = 99, fallAge = 99; // seconds since it, and since the first of its series
    float thrownAge = 99;             // since he was thrown on his back
    bool isLow = false;               // a crab, who is never on its back
    bool liesDead = false;
    Vec3 at, real, pace; // where it is seen, where it is, and how fast that moves
    Vec3 shiver;         // while all of it is held
    Quat turn, heading;  // the body follows the head
    float strides = 0;
    std::array<Puff, 12> puffs;
    size_t latestPuff = 0;
    double kickedAt = -99;
    Vec3 watched;
    double watchedAt = -99;
    Vec3 feared;
    double fearedAt = -99;
    float wary = 0, waryFor = 0; // how much, and seconds
    double guardedAt = -99;
    float guarded = 0; // how much
    Vec3 wantedBeside, beside;
    double asideAt = -99;
};
