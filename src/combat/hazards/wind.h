#pragma once
#include "combat/core/scene/summon_base.h"
#include "combat/records/hits.h"
#include "engine/world/collider.h"

// A whirlwind. It strikes in pulses and on touch, and may pull, leave a trail, and blast when it vanishes.
class Wind final : public SummonBase, public TriggerListener {
public:
    float DamageRadius = 8, angle = 360, cycleTime = 1;
    int force = 0;
    HurtType hurt = HurtType::NormalHurt;
    bool Trgdamage = false;     // no pulses
    bool isOnlyBuff = false;    // no hits
    bool isTrgDisapear = false; // vanishes with the first hero that a pulse finds

    bool isADsorb = false;
    int AdsorbForce = 2;

    bool isBoomdisapear = false;
    float BoomRadius = 10;
    Ref<Object> BoomEffect;

    bool isTraiDamage = false;
    Ref<Object> trailBullet;
    float trailPeriod = 0.3f; // "frame" in templates

    void TrailAttack();

    void shown() override { curtime = 0; }
    void frame() override;
    void hidden() override;
    void triggerEntered(Collider &other) override;
    const FieldTable &fields() const override;

private:
    void hit(RoleBase &hero) const;
    bool faces(const RoleBase &actor) const;
    void layTrail();
    void pulse();
    void pull() const;
    void Boom();

    float curtime = 0;     // the next pulse comes at 0
    float tempframe = 0;   // since the last piece of the trail
    float TrailCdtime = 0; // until the trail can hurt again
};

// One piece of a whirlwind's trail.
class WindBullet final : public Component, public TriggerListener {
public:
    int damage = 0, radius = 3;
    bool isTrg = false; // hurts by its trigger alone
    Ref<Wind> parent;

    void Init(int hit, Wind &wind) { damage = hit, parent = wind; }

    void frame() override;
    void triggerEntered(Collider &other) override;
    FIELDS(damage, radius, isTrg)

private:
    void goOff();
};

class Bigwind final : public Component {};
