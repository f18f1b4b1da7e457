#include "combat/core/states/playback.h"
#include "combat/core/actors/enemy.h"
#include "combat/core/actors/surroundings.h"
#include "combat/core/rules/archer_bullet.h"
#include "combat/core/rules/effect_audio_manager.h"

#include <charconv>

namespace combat {

// --- Which animation plays. Every fighter asks every frame, so the names are read, not built.

static bool skipWord(std::string_view &name, std::string_view word)
{
    if (!name.starts_with(word))
        return false;
    name.remove_prefix(word.size());
    return true;
}

static bool skipNumber(std::string_view &name, int wanted)
{
    int number = -1;
    name.remove_prefix(size_t(std::from_chars(name.begin(), name.end(), number).ptr - name.begin()));
    return number == wanted;
}

bool playsAttack(const Fighter &actor)
{
    std::string_view name = actor.animaInfo.name;
    skipWord(name, "Trans");
    return skipWord(name, "Attack") && skipNumber(name, actor.CurAttack) && name.empty();
}

bool playsSkill(const Fighter &actor, const Skill &skill)
{
    std::string_view name = actor.animaInfo.name;
    skipWord(name, "Trans");
    if (!skipWord(name, "Skill") || !skipNumber(name, actor.CurSkill))
        return false;
    return name.empty() || name[0] == '.' ||
           (skipWord(name, "-") && skipNumber(name, skill.curMultiAnima) && name.empty());
}

bool isInMoveWindow(const Skill &skill, float time)
{
    return skill.canMove && time > skill.moveStartAnimapoint && time < skill.moveEndAnimapoint;
}

bool isThing(const RoleBase &actor)
{
    const EnumRoleType type = actor.roleInfo->roleType;
    return type == EnumRoleType::Box || type == EnumRoleType::Nonliving;
}

bool movesCamera(const Fighter &actor)
{
    return actor.isControlled() && !isLevel(LevelType::MultiPvP);
}

// --- The queues

void clearStrikePoints(Fighter &actor)
{
    actor.moveMents.clear();
    actor.damagePoints.clear();
    actor.effectPoints.clear();
    actor.rotationPoints.clear();
}

void queueStrikePoints(Fighter &actor, const Points &points, int times)
{
    actor.moveMents.append(points.moveMents, times);
    actor.damagePoints.append(points.damagePoints, times);
    actor.effectPoints.append(points.effectPoints, times);
    actor.rotationPoints.append(points.rotationPoints);
}

void stopPushAfter(Fighter &actor, float time)
{
    if (actor.animaInfo.time > time && !actor.stopMove) {
        actor.stopMove = true;
        actor.AddForce({});
    }
}

void playMoves(Fighter &actor, Loops loops)
{
    actor.moveMents.play(actor.animaInfo.time, loops,
                         [&](const MovePoint &point) { actor.AddForce(point.force); });
}

void playTurns(Fighter &actor)
{
    actor.rotationPoints.play(actor.animaInfo.time, [&](const RotationPoint &) { actor.faceTarget(); });
}

void playSounds(Fighter &actor)
{
    actor.audioPoints.play(actor.animaInfo.time, [&](const AudioPoint &point) {
        EffectAudioManager::play(point.sound, point.volum, actor.object());
    });
}

void playScales(Fighter &actor)
{
    actor.scalePoints.play(actor.animaInfo.time, [&](const ScalePoint &point) {
        Tween::scaleTo(actor.animator->object(), Vec3::One * point.scale, point.duration);
        actor.haveScalePoint = true;
    });
}

void playEntranceEffects(Fighter &actor)
{
    actor.effectPoints.play(actor.animaInfo.time, [&](const EffectPoint &point) {
        if (GameManager::Instance().Quilty != GameQuilty::Low)
            for (const Effect &effect : point.effectIns)
                spawnEffect(effect, actor.object());
        for (const Ref<Object> &part : point.effectShow) {
            show(part);
            if (point.isAddshow || !actor.isHero())
                actor.curEffectPointShow.push_back(part);
        }
    });
}

// --- Hits

Hit hitOf(const Blow &blow, const AnimaPoint &point, float percent)
{
    const float damage = percent == 100 ? blow.damage : blow.damage * percent / 100;
    return {{{}, blow.hurtType, damage, blow.attackType, point.forceToPt}, blow.HurtEffect, {}, nullptr};
}

Vec3 pushOn(const RoleBase &victim, const Fighter &attacker, const AnimaPoint &point)
{
    if (!point.forceToPt)
        return normalized(victim.position() - attacker.position()) * point.force.z + Vec3::Up * point.force.y;
    const Vec3 centre = attacker.position() + attacker.object().rotation() * point.force;
    return normalized(centre - victim.position()) * point.forcePtPower;
}

void fireVolley(Fighter &archer, const AnimaPoint &point, const Hit &hit, const RoleBase *at)
{
    for (const Ref<Object> &muzzle : point.firePoint) {
        if (!muzzle)
            continue;
        const Vec3 from = muzzle->position();
        ArcherBullet *bullet = ArcherBullet::of(
            at && point.bullet ? spawn(point.bullet, from, muzzle->rotation())
                               : spawn(point.bulletName, point.bullet, from, muzzle->rotation()));
        if (!bullet)
            continue;
        bullet->BulletInit(hit.param, &archer, hit.effect, hit.condition, hit.data);
        if (at)
            bullet->object().setRotation(Quat::look(at->bodyCenter().position() - from));
    }
}

static float reachTo(const RoleBase &victim, const Fighter &attacker, std::optional<Vec3> around)
{
    if (around)
        return distance(victim.position(), *around) - (attacker.isHero() ? victim.bodyRadius() : 0);
    if (attacker.isHero())
        return attacker.GetTargetDistance(victim);
    return static_cast<const Enemy &>(attacker).distanceToRole.find(&victim).value_or(10000);
}

bool isInSector(const RoleBase &victim, const Fighter &attacker, const Blow &blow, std::optional<Vec3> around)
{
    return victim.object().isShown() && reachTo(victim, attacker, around) < blow.damageR &&
           angleTo(attacker, victim.position()) < blow.damageAngle;
}

void strikeThings(Group things, Fighter &hero, const Blow &blow)
{
    for (RoleBase &thing : Targets(things, hero.position(), blow.damageR))
        if (angleTo(hero, thing.position()) < blow.damageAngle)
            strike(thing, {{}, blow.hurtType, blow.damage}, &hero);
}

} // namespace combat
