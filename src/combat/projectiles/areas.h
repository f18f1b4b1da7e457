// Projectiles that do not fly into their targets: they act on an area, cling to somebody, or fire others.
#pragma once
#include "combat/core/rules/archer_bullet.h"

// A vortex: pulls the other side in, and strikes after each pull or at times of its archer's animation.
class AdSorpSkill final : public ArcherBullet {
public:
    AdSorpSkill() { speed = 0; }

    // Set: it is fired, and pulls to itself. Else it is a part of its owner, sits on that one's target, and
    // pulls to the owner.
    bool isThisOrRole = true;
    float adsorpRadius = 20, force = 20;
    float addforceTime = 0.5f; // of one pull
    bool SorpNoDamage = false;
    bool useDmpt = false; // strikes at `damagePoint` instead
    std::vector<float> damagePoint;
    Ref<Object> trail; // on who is pulled

    void shown() override;
    void frame() override;
    void hidden() override;
    FIELDS(isThisOrRole, adsorpRadius, force, addforceTime, SorpNoDamage, useDmpt, damagePoint, trail)

private:
    void sitOnTarget();
    bool reaches(const RoleBase &victim) const;
    void strikeAll(combat::Group victims, const Ref<Object> &effect = {},
                   const ConditionData *with = nullptr);
    void pull(RoleBase &victim) const;

    float temptime = 0;    // left of this pull
    float curstop = 0;     // seconds that it has moved
    size_t nextStrike = 0; // in `damagePoint`
};

// A bomb that slows down, and explodes however it ends.
class BombSkill final : public ArcherBullet {
public:
    float dump = 30; // speed lost in a second
    float boomRadius = 10;
    Ref<Object> destroyEffect;

    void shown() override;
    void frame() override;
    void triggerEntered(Collider &other) override;
    void hidden() override;
    FIELDS(dump, boomRadius, destroyEffect)

private:
    float curspeed = 0;
};

// Drops volleys of blasts on random points around it.
class RandomBoom final : public ArcherBullet {
public:
    float RamdonRange = 15, damgaeR = 6; // of the area, of a blast
    float randomtime = 0.4f;             // between volleys
    int Count = 1;
    Ref<Object> RandomEffect;

    void shown() override { tempT = 0; }
    void frame() override;
    FIELDS(RamdonRange, damgaeR, randomtime, Count, RandomEffect)

private:
    void blast(Vec3 point);

    float tempT = 0;
};

// Damage over time, left on somebody by another projectile.
class KeepDamageBullet final : public ArcherBullet {
public:
    // One for each tick, with its effects. The waits are drawn from all their times, which are seconds here.
    std::vector<EffectPoint> damagePoints;
    Ref<RoleBase> targetRole;

    void shown() override;
    void frame() override;
    void hidden() override {}
    FIELDS(damagePoints)

private:
    void stickTo(RoleBase &victim) override { targetRole = victim; }
    void drawWait();

    float temp = 0, randomTime = 0; // waited, and to wait
    size_t curCount = 0;
    bool isInit = false;
};

// Stands still and fires volleys of other projectiles.
class LoopBullet final : public ArcherBullet {
public:
    float Looptime = 0.5f;
    std::vector<Ref<Object>> firePoints;
    std::string BulletName;

    void frame() override;
    FIELDS(Looptime, firePoints, BulletName)

private:
    float temp = 0;
};

class OutbodyBullet final : public Component {};
