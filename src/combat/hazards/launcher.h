#pragma once
#include "combat/core/scene/summon_base.h"
#include <deque>

// Waits until the controlled hero comes near, then turns into one homing shot.
class FollowBullet final : public SummonBase {
public:
    float active_distance = 10, delay = 0.5f;
    Ref<Object> bullet, effect;

    void shown() override { isAct = false; }
    void frame() override;
    FIELDS(active_distance, delay, bullet, effect)

private:
    void watch();
    void launch();

    bool isAct = false;
    float temp = 0; // until the launch
};

// Homes in on the controlled hero, even during a pause.
class AutoBullet final : public Component {
public:
    float speed = 20, distance = 4; // strikes when it is nearer
    float damage = 0, Bufflife = 0;
    int BuffID = 0, BuffTarget = 4;

    void Init(float hit, int value, float bufflife, int target);

    void frame() override;
    FIELDS(speed, distance, damage, Bufflife, BuffID, BuffTarget)
};

// A summon point that goes the steered hero's way, so many seconds behind him. Its child, where the warning
// lies, is with him: when these seconds are the warning's, what comes strikes where he stood as he was
// warned.
class HeroHeels final : public Component {
public:
    float behind = 2;

    void frame() override;
    FIELDS(behind)

private:
    std::deque<std::pair<double, Vec3>> way; // when he was where
};
