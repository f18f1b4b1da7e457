#include "combat/projectiles/homing.h"
#include "combat/core/actors/enemy.h"
#include "combat/core/actors/player.h"
#include "combat/core/rules/fight.h"
#include "combat/core/scene/pvp_manager.h"
#include "engine/core/draws.h"
#include "engine/core/time.h"

using namespace combat;

COMPONENT(CurveBullet)
COMPONENT(TornadoBullet)
COMPONENT(MissilSkill)
COMPONENT(RanVeilDart)
COMPONENT(RanVeilDartWeapon)

// --- The healing orb

void CurveBullet::shown()
{
    targetSorb = touched = nullptr;
    canEat = false;
    star = speedArrow;
}

void CurveBullet::frame()
{
    if (position().y > groundHeight())
        Move();
    else if (!std::exchange(canEat, true) && touched &&
             distance(touched->position(), position()) < trgDistance)
        return heal(*touched);
    findTaker();
    if (targetSorb)
        object().setPosition(position() +
                             normalized(flat(targetSorb->position() - position())) * sorbSpeed * Time::delta);
}

// Its own turn counts twice, which scatters the orbs of a volley.
void CurveBullet::Move()
{
    Object &orb = object();
    orb.setPosition(position() + orb.rotation() * (orb.forward() * star.x + orb.up() * star.y) * Time::delta);
    star.y -= gravity * Time::delta;
}

void CurveBullet::findTaker()
{
    if (!archer || (!isHeroes() && !isPvpLevel()))
        return;
    if (const Targets near(isHeroes() ? Group::Heroes : Group::Enemies, position(), trgDistance);
        !near.empty())
        targetSorb = near[0];
}

void CurveBullet::triggerEntered(Collider &other)
{
    RoleBase *taker =
        archer && other.object().tag == (isHeroes() ? "Player" : "Enemy") ? other.get<RoleBase>() : nullptr;
    if (taker && canEat)
        heal(*taker);
    else if (taker)
        touched = *taker;
}

void CurveBullet::heal(RoleBase &taker)
{
    if (archer) {
        RoleInfo &giver = *archer->roleInfo;
        taker.addHp(PvPManager::paced(float(giver.areaAmount(giver.skill(curSkill).HurtRateAdd))));
        spawn(hpeffect, taker.position());
    }
    end();
}

// --- The tornado

void TornadoBullet::ChangeTarget()
{
    if (bulletType == BulletType::EnemyBullet)
        return;
    mTarget = Targets(Group::Enemies, position(), findRadius).any();
    if (!mTarget)
        curTargetPos = anyPlaceNear(position(), 30);
}

void TornadoBullet::frame()
{
    fly(speed);
    const Vec3 way = (mTarget ? mTarget->position() : curTargetPos) - position();
    if (way.length() <= 15)
        ChangeTarget();
    else
        turnTowards(object(), flat(way), RotateSpeed);
}

// Only one whose archer is gone can end by a hit.
void TornadoBullet::triggerEntered(Collider &other)
{
    if (delay > 0)
        return;
    if (RoleBase *foe = foeOf(other))
        hit(*foe, archer ? data.get() : nullptr);
    if (isTaggedFoe(other) && isShark)
        shakeForPlayer();
    const bool isStopped = isHeroes() ? hitBox(other) : isTaggedFoe(other);
    if (isStopped && !archer)
        endUnlessPiercing();
}

// --- The missile

void MissilSkill::shown()
{
    curstoptime = tempmiss = 0;
    if (!isRunning())
        return;
    missdelay = 0.01f;
    const float pitch = Draws::between(-randomangle, randomangle),
                yaw = Draws::between(-randomangle, randomangle);
    object().setLocalRotation(Quat::euler(object().localRotation().euler() + Vec3(pitch, yaw, 0)));
    enemys.clear();
    isInit = false;
}

void MissilSkill::frame()
{
    if (!isRunning())
        return end();
    const bool hovers = isStop && (missdelay == 0 || (missdelay < 0 && curstoptime <= stoptime));
    if (!hovers)
        fly(speed);
    if (!std::exchange(isInit, true)) {
        chooseFirstTarget();
        missdelay = delaytime;
    }
    if (!Target)
        return end();

    tempmiss += Time::delta;
    const Vec3 way = Target->bodyCenter().position() - position();
    way.length() > 6 ? steer(way) : arrive();
}

// Seven times in ten it is any of those in the reach of the archer's skill, else the archer's own target.
void MissilSkill::chooseFirstTarget()
{
    Target = archer ? archer->Target : nullptr;
    if (!archer)
        return;
    const float reach = archer->currentSkill().damageR;
    if (const Enemy *enemy = archer->as<Enemy>()) {
        for (RoleBase &hero : Targets(Group::ActiveHeroes))
            if (enemy->distanceToRole.to(hero.as<Player>()) < reach)
                enemys.emplace_back(hero);
    } else if (Target) {
        for (RoleBase &near : Targets(Group::Enemies, Target->position(), reach))
            enemys.emplace_back(near);
    }
    if (Draws::below(0, 100) <= 70 && !enemys.empty())
        Target = drawOne(enemys);
}

void MissilSkill::steer(Vec3 way)
{
    if (missdelay >= 0)
        missdelay -= Time::delta;
    else if (curstoptime < stoptime || (isStop && curstoptime == stoptime)) // the hover ends only past it
        curstoptime += Time::delta;
    else
        turnTowards(object(), way, RoteSpeed);
}

void MissilSkill::arrive()
{
    hit(*Target, data.get());
    shakeForPlayer();
    if (isTrgBoom || enemys.empty())
        return end();
    const size_t next = drawPlace(enemys);
    Target = enemys[next];
    enemys.erase(enemys.begin() + ptrdiff_t(next));
    if (Target && tempmiss < MissTime)
        object().setRotation(Quat::look(Target->bodyCenter().position() - position()));
}

// --- The dart

void RanVeilDart::frame()
{
    fly(speed);
    if (!std::exchange(isInit, true))
        collectTargets();
    if (!target || !target->object().isActive() || atkCount >= DartCount)
        return end();

    const Vec3 way = flat(target->position() - position());
    if (way.length() > 3)
        return turnTowards(object(), way, 300);
    shakeForPlayer();
    hit(*target, data.get());
    GetTarget();
}

// An enemy's dart has nobody to bounce to.
void RanVeilDart::collectTargets()
{
    enemys.clear();
    atkCount = 0;
    target = archer ? archer->Target : nullptr;
    if (target && isHeroes() && FightState::curPlayer)
        for (RoleBase &near :
             Targets(Group::ActiveEnemies, target->position(), FightState::curPlayer->currentSkill().damageR))
            enemys.emplace_back(near);
}

void RanVeilDart::GetTarget()
{
    const Ref<RoleBase> struck = std::exchange(target, nullptr);
    if (enemys.size() <= 1 || !struck)
        return;
    std::erase(enemys, struck);
    target = drawOne(enemys);
    enemys.push_back(struck);
    ++atkCount;
}

// --- The carried blade

RoleBase *RanVeilDartWeapon::owner() const
{
    return (role ? role->object() : object()).getAbove<RoleBase>();
}

void RanVeilDartWeapon::shown()
{
    const RoleBase *bearer = owner();
    if (!isRunning() || !bearer || !bearer->roleInfo)
        return;
    hurtEffect = bearer->roleInfo->skill(skill).HurtEffect;
    setHit({{}, HurtType::NormalHurt, bearer->currentSkill().damage});
}

void RanVeilDartWeapon::triggerEntered(Collider &other)
{
    RoleBase *bearer = owner();
    if (!bearer)
        return;
    bulletType = bearer->isHero() ? BulletType::PlayerBullet : BulletType::EnemyBullet;
    if (isTaggedFoe(other) && bearer->isControlled())
        shake();
    if (RoleBase *foe = foeOf(other))
        strike(*foe, *attackParams, bearer, hurtEffect);
}
