#include "combat/projectiles/thrown.h"
#include "combat/core/rules/fight.h"
#include "engine/core/time.h"

using namespace combat;

COMPONENT(CircleBullet)
COMPONENT(GravityBullet)
COMPONENT(RebackBullet)

// --- The circling blade

void CircleBullet::shown()
{
    bulletTarget = nullptr;
    curRotate = 0;
    isFind = false;
}

void CircleBullet::InitAct()
{
    if (staticPt)
        pt = archer ? archer->position() : position();
}

void CircleBullet::frame()
{
    if (!staticPt && !archer)
        return fly(speed);
    if (!staticPt && distance(archer->position(), position()) - archer->bodyRadius() > RotateDistance) {
        rollTowards(archer->position());
        return fly(speed);
    }
    if (curRotate < RotateTime)
        return circle(staticPt ? pt : archer->position());

    if (!std::exchange(isFind, true))
        FindTarget();
    if (bulletTarget)
        staticPt ? rollTowards(bulletTarget->position()) : face(object(), bulletTarget->position());
    fly(speed);
}

void CircleBullet::circle(Vec3 centre)
{
    const Quat turn = Quat::around(Vec3::Up, RotateSpeed * Time::delta);
    object().setPosition(centre + turn * (position() - centre));
    object().setRotation(turn * object().rotation());
    curRotate += Time::delta;
}

// Its heading stays.
void CircleBullet::rollTowards(Vec3 point)
{
    object().setRotation(Quat::look(object().forward(), flat(point - position())));
}

void CircleBullet::FindTarget()
{
    if (const Targets near(allFoes(), position(), Radius); !near.empty())
        bulletTarget = near[near.size() - 1];
}

// --- The grenade

void GravityBullet::shown()
{
    star = speedArrow;
    boomed = isBoom = false;
    dir = object().forward();
}

void GravityBullet::InitAct()
{
    const float height = std::max(0.f, position().y - groundHeight());
    const float seconds = (star.y + std::sqrt(star.y * star.y + 2 * gravity * height)) / gravity;
    const Vec3 place = position() + normalized(flat(dir)) * (star.x * seconds) - Vec3::Up * height;
    mark = spawn(landing, place);
}

void GravityBullet::hidden()
{
    combat::show(std::exchange(mark, {}), false);
}

void GravityBullet::frame()
{
    if (position().y > groundHeight())
        return Move();
    if (std::exchange(isBoom, true))
        return;
    dyedBy(object(), spawn(boomEffect, position()));
    if (isRadiusBoom && !std::exchange(boomed, true))
        burst();
    boomdisable ? Move() : end();
}

void GravityBullet::Move()
{
    const float ahead = star.x * Time::delta, up = star.y * Time::delta;
    object().setPosition(position() + normalized(dir) * ahead + Vec3::Up * up);
    star.y -= gravity * Time::delta;

    // Its nose follows the arc.
    Vec3 angles = object().rotation().euler();
    angles.x = -std::atan2(up, ahead) / Radians;
    object().setRotation(Quat::euler(angles));
}

void GravityBullet::burst()
{
    if (!isHeroes())
        return hitWithin(Group::ActiveHeroes, position(), boomradius);
    hitWithin(Group::Enemies, position(), radiusboom);
    hitWithin(Group::Nonlivings, position(), boomradius);
    shakeForPlayer();
}

// --- The boomerang

void RebackBullet::shown()
{
    tempTime = frontTime;
    isReturning = false;
}

void RebackBullet::frame()
{
    if (!runsOrLeaves(object()))
        return;
    if (delay > 0) {
        delay -= Time::delta;
    } else if (isReturning) {
        comeBack();
    } else if (tempTime > 0) {
        fly(speed);
        tempTime -= Time::delta;
    } else {
        isReturning = true;
    }
}

void RebackBullet::comeBack()
{
    if (!archer)
        return end();
    object().setPosition(position() + flat(archer->position() - position()) * backSpeed * Time::delta);
    if (distance(position(), archer->position()) < 3)
        end();
}
