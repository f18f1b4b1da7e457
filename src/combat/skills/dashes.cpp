#include "combat/skills/dashes.h"

#include "combat/core/actors/player.h"
#include "combat/core/rules/fight.h"
#include "combat/core/rules/targets.h"
#include "combat/core/scene/camera_manager.h"
#include "combat/skills/strikes.h"
#include "engine/core/time.h"
#include "framework/core/m_debug.h"

COMPONENT(MorgathRushSkill)
COMPONENT(TovricChongjiSkill)
COMPONENT(SKNRandomJumpSkill)
COMPONENT(ImpactSkill)
COMPONENT(AnyDirMove)

// --- Around the target

void MorgathRushSkill::shown()
{
    if (!begin() || isCutShort() || !caster->Target)
        return;
    isattack = false;
    tempend.clear();
    hurtByTouch(true);
    if (caster->isHero())
        caster->SetFsmPause();
    windUp();
    rushing = start(rush(caster->Target->position()));
}

Routine MorgathRushSkill::rush(Vec3 centerPoint)
{
    Vec3 from = caster->position();
    for (int dash = 0; dash < 3; ++dash) {
        co_await until(combat::isRunning);
        letCameraFollow(false);
        leaveTrails();
        co_await glide(from + normalized(centerPoint - from) * Length, speed);

        from = centerPoint + Quat::around(Vec3::Up, -60) * (from - centerPoint);
        caster->object().setRotation(Quat::look(combat::flat(centerPoint - from)));
        letCameraFollow(true);
        co_await glide(from, 0.1f);
        letCameraFollow(true, 0.1f);
        windUp();
        co_await seconds(waittime);
    }
    co_await until(combat::isRunning);
    MDebug::Log("sd1");
    hurtByTouch(false);
    const Vec3 outwards = normalized(from - centerPoint);
    const bool isBlocked = combat::wallAhead(centerPoint, outwards, endDistance);
    co_await glide(isBlocked ? centerPoint : centerPoint + outwards * endDistance, 0.15f);
    caster->play("Skill3end");
    tempend.refill(endEffect, 2);
    co_await nextFrame(); // for the caster to sample it
    isEnding = true;
}

Routine MorgathRushSkill::glide(Vec3 to, float time)
{
    move = Tween::moveToWorld(caster->object(), to, time);
    co_await until([this] { return !move.isRunning(); });
}

void MorgathRushSkill::windUp()
{
    caster->play("Skill3_1");
    temprush.refill(rushEffect);
}

void MorgathRushSkill::frame()
{
    if (!caster)
        return;
    if (combat::gameState() == GameState::Win) {
        move.complete();
        caster->react(combat::Reaction::Idle);
        return end();
    }
    if (!combat::runsOrLeaves(object()) || isCutShort())
        return;
    if (!rushing && !isEnding)
        endSkill(); // there was no target
    else if (isEnding && !caster->animaInfo.is("Skill3end"))
        end(); // its last animation would never end
    else if (isEnding)
        playEnding();
    else if (caster->animaInfo.is("Skill3_1"))
        temprush.play(castTime(), [&](const EffectPoint &point) { combat::playEffects(point, object()); });
}

void MorgathRushSkill::playEnding()
{
    tempend.play(castTime(), [&](const EffectPoint &point) { combat::playEffects(point, object()); });
    if (castTime() > 0.6f && !std::exchange(isattack, true))
        finalStrike();
    if (castTime() > 1) {
        endSkill();
        letCameraFollow(true, 0.5f);
    }
}

// An enemy's strike finds its target wherever that is.
void MorgathRushSkill::finalStrike()
{
    if (!caster->isHero()) {
        if (caster->Target)
            combat::strike(*caster->Target, skillHit(), caster.get());
        return;
    }
    for (RoleBase &enemy : combat::Targets(combat::Group::Enemies)) {
        const Vec3 away = normalized(combat::flat(enemy.position() - caster->position()));
        if (combat::recordedDistance(*caster, enemy) < damageR &&
            combat::angleTo(*caster, enemy.position()) < 90)
            combat::strike(enemy, skillHit(away * lastAttackForce), caster.get());
    }
    shakeForPlayer();
}

// However the cast ends, the caster and the camera are free again.
void MorgathRushSkill::hidden()
{
    move.kill();
    rushing.stop();
    isEnding = false;
    if (!caster)
        return;
    caster->SetFsmAct();
    letCameraFollow(true, 0.1f);
}

void MorgathRushSkill::leaveTrails() const
{
    if (!trail)
        return;
    for (const Ref<Object> &point : trailPoint) {
        Object &copy = trail->copyPattern();
        copy.setPosition(point->position());
        copy.setRotation(point->rotation());
        copy.setParent(point.get(), true);
        copy.destroyAfter(destroyTrailTime);
    }
}

void MorgathRushSkill::hurtByTouch(bool hurts) const
{
    if (PlayerSkillTrgDamage *trg = get<PlayerSkillTrgDamage>())
        trg->setEnabled(hurts);
}

void MorgathRushSkill::letCameraFollow(bool follows, std::optional<float> dump) const
{
    CameraManager *camera = CameraManager::getInstance();
    if (!camera || !caster->isHero())
        return;
    camera->Lookat = camera->useLookat = follows;
    camera->dump = dump.value_or(camera->dump);
}

// --- From target to target

void TovricChongjiSkill::shown()
{
    if (!begin())
        return;
    stopmove = true;
    temcout = stops = 0;
    targetPoint = caster->position() + caster->object().right() * 7 + caster->object().forward() * 12;
    caster->closeForce = true;
    passThroughOthers(true);
}

void TovricChongjiSkill::frame()
{
    if (!combat::runsOrLeaves(object()) || !caster || isCutShort())
        return;
    if (Player *hero = caster->as<Player>(); hero && !hero->Target)
        hero->FindNearstEnemy(true);
    if (!caster->Target)
        return endSkill();

    if (temcout == eventPoint.size())
        passThroughOthers(false);
    if (!stopmove)
        caster->DoForceMove(false);
    if (temcout < eventPoint.size() && castTime() > eventPoint[temcout])
        charge();
    if (stops < stopPoint.size() && castTime() > stopPoint[stops])
        stop();
}

void TovricChongjiSkill::charge()
{
    Object &body = caster->object();
    body.setRotation(Quat::look(targetPoint - body.position()));
    caster->AddForce(body.forward() * (caster->isHero() ? force : 140), false);
    stopmove = false;
    ++temcout;
    targetPoint = caster->Target->position();
}

void TovricChongjiSkill::stop()
{
    ++stops;
    if (!std::exchange(stopmove, true)) {
        caster->AddForce({}, false);
        enemys.clear();
    }
    if (!caster->isHero())
        return;
    for (RoleBase &enemy : combat::Targets(combat::Group::Enemies))
        if (combat::recordedDistance(*caster, enemy) < Radius)
            enemys.push_back(enemy);
    if (!enemys.empty())
        caster->Target = combat::drawOne(enemys);
}

void TovricChongjiSkill::hidden()
{
    if (!caster)
        return;
    caster->AddForce({}, false);
    caster->closeForce = false;
    passThroughOthers(false);
}

void SKNRandomJumpSkill::shown()
{
    if (begin())
        caster->faceTarget();
}

void SKNRandomJumpSkill::frame()
{
    if (!caster || isCutShort() || getTargetAnimaTime.empty() || castTime() <= getTargetAnimaTime.front())
        return;
    for (RoleBase &foe : combat::Targets(combat::foesOf(*caster), caster->position(), TargetRadius))
        if (!foe.isDead) {
            caster->Target = foe;
            return caster->faceTarget();
        }
    endSkill();
}

// --- Straight ahead

void ImpactSkill::shown()
{
    if (begin() && skine)
        skine->setActive(false);
}

void ImpactSkill::frame()
{
    if (!caster || isCutShort())
        return;
    const Object &body = caster->object();
    caster->moveControl->move(body.forward() * (speed * Time::delta));
    if (combat::wallAhead(body.position(), body.forward(), 7))
        turns ? caster->faceTarget() : end();
}

void ImpactSkill::hidden()
{
    if (skine)
        skine->setActive(true);
}
