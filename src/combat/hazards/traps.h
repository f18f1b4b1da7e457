// Hazards that stay in their place. They keep their clocks from one use to the next.
#pragma once
#include "engine/world/collider.h"

class Animator;
class RoleBase;

// A turret: warns when the controlled hero is near, rises, fires in bursts and sinks. Its animator has the
// states Idle, Up, Shoot and Down.
class Gun final : public Component {
public:
    float Radius = 20, attackCd = 3;
    float showTime = 0.7f;  // of the warning
    float shootTime = 0.3f; // between two bursts
    bool isdamage = true;
    float Damage = 0;
    Ref<Object> showEffect;
    std::vector<Ref<Object>> shootEffect;

    void firstFrame() override;
    void frame() override;
    FIELDS(Radius, attackCd, showTime, shootTime, isdamage, Damage, showEffect, shootEffect)

private:
    void warn(bool heroIsNear);
    void shoot(RoleBase *heroInReach);

    Ref<Animator> anima;
    bool isshow = false, isShoot = false;
    float cd = 0, tempshow = 0;
    float tempTime = 100; // since the last burst
};

// Shows its bullet object again and again; that does the shooting.
class MachineGun final : public Component {
public:
    Ref<Object> bulletPre;
    float ShootTime = 1;
    float delay = 0; // counts as waited already

    void firstFrame() override { temptime = delay; }
    void frame() override;
    FIELDS(bulletPre, ShootTime, delay)

private:
    float temptime = 0;
};

// An electric field: in each cycle it warns, then pulses for a while.
class Dianci final : public Component {
public:
    float warningtime = 1, startShoot = 2, endShoot = 4; // seconds of the cycle
    float shootTime = 0.5f;                              // between two pulses
    float Radius = 10, force = 20, damage = 0;
    Ref<Object> showEffect, effect; // the warning and the field

    void frame() override;
    FIELDS(warningtime, startShoot, endShoot, shootTime, Radius, force, damage, showEffect, effect)

private:
    void pulse();

    float tempT = 0;       // the cycle's clock
    float tempShoot = 100; // since the last pulse
    bool warded = false;
};

namespace combat {
// Hurts a hero who touches it.
class Gear final : public Component, public TriggerListener {
public:
    int damage = 0;

    void triggerEntered(Collider &other) override;
    FIELDS(damage)
};
} // namespace combat

// Slows heroes and enemies inside it.
class SlowArea final : public Component {
public:
    float SlowRadius = 10, SlowSpeed = 0.5f;

    void frame() override;
    void hidden() override;
    FIELDS(SlowRadius, SlowSpeed)

private:
    void findActors();

    std::vector<Ref<RoleBase>> roles;
};
