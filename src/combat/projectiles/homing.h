// Projectiles that choose whom they go to.
#pragma once
#include "combat/core/rules/archer_bullet.h"

// A healing orb: lands, and is drawn to an ally who comes near.
class CurveBullet final : public ArcherBullet {
public:
    Vec2 speedArrow{10, 30}; // forward and upward, at the start
    Vec2 star;               // and now
    float gravity = 90;
    float trgDistance = 15, sorbSpeed = 30;
    int curSkill = 0; // the archer's slot that says how much it heals
    Ref<Object> hpeffect;

    void shown() override;
    void frame() override;
    void triggerEntered(Collider &other) override;
    FIELDS(speedArrow, gravity, trgDistance, sorbSpeed, curSkill, hpeffect)

private:
    void Move();
    void findTaker();
    void heal(RoleBase &taker);

    Ref<RoleBase> touched; // while it flew
    Ref<RoleBase> targetSorb;
    bool canEat = false; // it has landed
};

// Wanders from enemy to enemy, and passes through them. An enemy's one keeps its first aim.
class TornadoBullet final : public ArcherBullet {
public:
    float findRadius = 40;
    float RotateSpeed = 3; // the part of the turn that a second makes
    Ref<RoleBase> mTarget;

    void shown() override { ChangeTarget(); }
    void frame() override;
    void triggerEntered(Collider &other) override;
    FIELDS(findRadius, RotateSpeed)

private:
    void ChangeTarget();

    Vec3 curTargetPos; // while it has no target
};

// A missile: leaves at a slant, may hover, and homes in. One that pierces goes on to further targets.
class MissilSkill final : public ArcherBullet {
public:
    float randomangle = 40, delaytime = 0.3f; // of its launch
    bool isStop = false;                      // hovers then
    float stoptime = 0;
    float RoteSpeed = 6;
    float MissTime = 1; // within this time it turns to a next target at once
    Ref<RoleBase> Target;

    void shown() override;
    void frame() override;
    FIELDS(randomangle, delaytime, isStop, stoptime, RoteSpeed, MissTime)

private:
    void chooseFirstTarget();
    void steer(Vec3 way);
    void arrive();

    std::vector<Ref<RoleBase>> enemys; // the further targets
    float missdelay = 0.0001f;         // left of the launch
    float curstoptime = 0, tempmiss = 0;
    bool isInit = false;
};

// A dart that bounces among the enemies around its archer's target.
class RanVeilDart final : public ArcherBullet {
public:
    int DartCount = 3;
    Ref<RoleBase> target;

    void shown() override { isInit = false; }
    void frame() override;
    FIELDS(DartCount)

private:
    void collectTargets();
    void GetTarget();

    std::vector<Ref<RoleBase>> enemys;
    int atkCount = 0;
    bool isInit = false;
};

// A blade that is a part of an actor, and cuts for it while a skill shows it.
class RanVeilDartWeapon final : public ArcherBullet {
public:
    RanVeilDartWeapon() { speed = 0; }

    Ref<RoleInfo> role; // left out: the one above it
    int skill = 3;      // the slot whose hit effect it shows

    void shown() override;
    void triggerEntered(Collider &other) override;
    FIELDS(role, skill)

private:
    RoleBase *owner() const;
};
