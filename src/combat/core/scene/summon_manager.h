#pragma once
#include "combat/records/summon_plan.h"
#include "engine/core/object.h"

class Spline;

// A group of points. A single point with children is a cluster: standing hazards spread over the children.
struct SumPoint {
    std::vector<Ref<Object>> points;
    FIELDS(points)
};

// Releases the hazards of a special boss's stage, by its plan.
class SummonManager final : public Component {
public:
    static inline Ref<SummonManager> Instance;

    int MapId = 0;
    std::vector<SumPoint> AllPoints;
    int argIndex = -1; // the current stage; a scene whose plan no boss raises sets it

    LevelSummon levelsm;
    bool isStart = false;

    void getArgIndex(int percent); // the boss has so much of its hit points left
    void bossReachedCenter();      // lets the current stage's entries run
    std::vector<Ref<Object>> getPoints(int index, int count, bool isRoad) const;

    void created() override;
    void frame() override;
    FIELDS(MapId, AllPoints, argIndex)

private:
    void run(SummonTs &entry);
    void CreatSummons(const SummonTs &entry, const SummonWave &wave);
    Routine WaitWarning(const SummonTs &entry, SummonWave wave, Ref<Object> point);
};

// Carries a hazard along its road.
class SplineAnimatorCustomValue final : public Component {
public:
    enum WrapMode { Clamp = 1, Loop = 2, PingPong = 4 };

    Ref<Spline> spline;
    WrapMode wrapMode = Clamp;
    float speed = 1, offSet = 0, passedTime = 0, life = 0;

    void frame() override;
    void hidden() override;
    FIELDS(spline, wrapMode, speed, offSet)
};
