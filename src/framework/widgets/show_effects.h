// What objects do by themselves while they are shown: fade in, turn, go away.
#pragma once
#include "engine/tween/tween.h"
#include "engine/world/animator.h"

// Fades all below its object, along a curve.
class DOAlpha final : public Component {
public:
    bool IgnoreTime = false; // goes on while game time stands still
    float AlphaDelay = 0;
    bool AlphaLoop = false;
    LoopType AlphaLoopType = LoopType::Restart;
    int AlphaLoopTimes = 0;
    float startAlpha = 0, endAlpha = 0;
    float ALife = 0; // seconds
    Curve curve;

    void Alpha();
    void shown() override { Alpha(); }
    void hidden() override;
    FIELDS(IgnoreTime, AlphaDelay, AlphaLoop, AlphaLoopType, AlphaLoopTimes, startAlpha, endAlpha, ALife,
           curve)
    OPERATIONS(Alpha)
};

// Turns to an angle, and back to where it was when it is hidden.
class MyRotate final : public Component {
public:
    Vec3 InitV3;    // its local angles when it was created
    Vec3 RotateV3;  // where it turns to
    float Time = 1; // seconds
    float calm = 0; // for so many it keeps an angle: what turns slowly needs no new picture in each frame
    bool settles = false; // turns ever more slowly; one that loops doesn't
    bool IsLoop = false, yoyoLoop = false;

    void created() override { InitV3 = object().localRotation().euler(); }
    void shown() override;
    void hidden() override;
    FIELDS(RotateV3, Time, calm, settles, IsLoop, yoyoLoop)
};

// Hides its object after a time. It is not destroyed, so the pool can hand it out again.
class autoDestroy final : public Component {
public:
    float t = 0;              // seconds
    bool unTimescale = false; // of real time
    double realBeginTime = 0;

    void shown() override;
    void frame() override;
    FIELDS(t, unTimescale)

private:
    Routine hideLater();
};
