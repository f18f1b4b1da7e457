// Projectiles that follow a path of their own, and strike with a plain touch.
#pragma once
#include "combat/core/rules/archer_bullet.h"

// A blade that circles its archer, or the place where that one stood, and then flies off.
class CircleBullet final : public ArcherBullet {
public:
    float RotateSpeed = 360, RotateTime = 2; // degrees a second, seconds
    bool staticPt = false;
    float RotateDistance = 15; // further from its archer it flies straight
    float Radius = 30;         // in which it looks for a target
    Ref<RoleBase> bulletTarget;

    void InitAct() override;
    void shown() override;
    void frame() override;
    void triggerEntered(Collider &other) override { touch(other, Touch::Plain); }
    FIELDS(RotateSpeed, RotateTime, staticPt, RotateDistance, Radius)

private:
    void circle(Vec3 centre);
    void rollTowards(Vec3 point);
    void FindTarget();

    float curRotate = 0;
    Vec3 pt;
    bool isFind = false;
};

// A grenade: flies in an arc and bursts on the ground.
class GravityBullet final : public ArcherBullet {
public:
    Vec2 speedArrow{30, 30}; // forward and upward, at the start
    Vec2 star;               // and now
    float gravity = 90;
    Ref<Object> landing; // lies where it will burst, while it flies

    void InitAct() override;
    void shown() override;
    void frame() override;
    void triggerEntered(Collider &other) override { touch(other, Touch::Plain); }
    void hidden() override;
    FIELDS(speedArrow, gravity, landing)

private:
    void Move();
    void burst();

    Vec3 dir;
    bool isBoom = false;
    Ref<Object> mark;
};

// A boomerang.
class RebackBullet final : public ArcherBullet {
public:
    RebackBullet() { isTrgBoom = false; }

    float frontTime = 0.6f;
    float backSpeed = 5; // times its distance, a second

    void shown() override;
    void frame() override;
    void triggerEntered(Collider &other) override { touch(other, Touch::Plain); }
    FIELDS(frontTime, backSpeed)

private:
    void comeBack();

    float tempTime = 0; // left of its way out
    bool isReturning = false;
};
