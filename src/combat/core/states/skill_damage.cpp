// A damage point of a skill: the roll for its buff, then a volley or a strike into a sector.
#include "combat/core/actors/player.h"
#include "combat/core/actors/surroundings.h"
#include "combat/core/states/casting.h"

namespace combat {

// --- The buff that the cast carries. One that is spent or missed is dropped, so the hits do not carry it.

static void buffSelf(Fighter &caster, const BuffProperties &buff, float damage, const Condition &condition)
{
    // A stacking buff needs its count from the condition, so it does not go through giveBuff, and
    // an id of 0 or less adds nothing.
    if (condition.ConditionID != StacksOnSelf)
        giveBuff(caster, buff.BuffID, buff.BuffRound, damage);
    else if (buff.BuffID > 0)
        caster.addBuffToList(Buff(buff.BuffID, buff.BuffRound, damage).stacking(condition.ConditionNum),
                             true);
}

static bool rollsBuff(const ConditionData &data)
{
    // The two add up: a ratio of 30 and a rate of 20 give a chance of 50.
    return chance(data.buff.BuffRatio + data.buffRate);
}

static void rollForHeroVolley(Fighter &hero, const Skill &cast, const Condition &condition)
{
    // A copy, because hero.data is dropped below while its values are still needed.
    const ConditionData data = *hero.data;
    // A buff meant for the opponent stays in hero.data, from where skillHit passes it on to the
    // hits.
    if (data.buff.BuffTarget == ToOpponent)
        return;
    if (rollsBuff(data)) {
        if (data.buff.BuffID <= 0 && condition.ConditionID != StacksOnSelf)
            return;
        buffSelf(hero, data.buff, cast.damage, condition);
    }
    hero.data = nullptr;
}

static void rollForHeroStrike(Fighter &hero, const Skill &cast, const Condition &condition)
{
    const ConditionData data = *hero.data;
    if (data.condition.ConditionID == StacksOnTarget || data.buff.BuffTarget == ToOpponent)
        return;
    // Dropped before the roll, so a miss and a success alike leave nothing for the hits to carry.
    hero.data = nullptr;
    if (!rollsBuff(data))
        return;
    if (condition.ConditionID != GrowsWithStacks && condition.ConditionID != StacksOnTarget)
        buffSelf(hero, data.buff, cast.damage, condition);
    if (data.buff.BuffTarget != ToOwnSide)
        return;
    // The guest hero is served by itself, then the active heroes whom the player does not control.
    // They get the buff with a damage of 0, unlike the caster.
    if (const Ref<Player> &guest = PlayerManager::Instance->curRadomRole)
        giveBuff(*guest, data.buff.BuffID, data.buff.BuffRound, 0);
    for (RoleBase &ally : Targets(Group::ActiveHeroes))
        if (!ally.isControlled())
            giveBuff(ally, data.buff.BuffID, data.buff.BuffRound, 0);
}

static void rollForEnemy(Fighter &enemy, const Skill &skill)
{
    const BuffProperties buff = enemy.data->buff;
    const bool isMarked = enemy.data->condition.ConditionID == StacksOnTarget;
    // Rolled once for whichever branch follows, so the allies or heroes served in a loop share one
    // result.
    const bool succeeds = rollsBuff(*enemy.data);
    if (buff.BuffTarget == ToSelf && !isMarked) {
        if (succeeds && buff.BuffID > 0 && skill.condition.ConditionID == StacksOnTarget)
            return;
        if (succeeds)
            buffSelf(enemy, buff, skill.damage, skill.condition);
        enemy.data = nullptr;
    } else if (buff.BuffTarget == ToOwnSide) {
        if (succeeds)
            for (RoleBase &ally : Targets(Group::ActiveEnemies))
                giveBuff(ally, buff.BuffID, buff.BuffRound, skill.damage);
        // A miss keeps the data if it is marked to stack on the target, so that the hits can still
        // carry it.
        if (succeeds || !isMarked)
            enemy.data = nullptr;
    } else if (buff.BuffTarget == ToOpponent && !isMarked) {
        // Success leaves the data in place for the hits, while a miss takes it from them.
        if (!succeeds)
            enemy.data = nullptr;
        else if (!Buff(buff.BuffID, 0).burns()) // a fire comes with the hits
            for (RoleBase &hero : Targets(Group::ActiveHeroes))
                giveBuff(hero, buff.BuffID, buff.BuffRound, 0);
    }
}

// --- The hits. Their numbers are the slot's, also in the transformed form.

static Hit skillHit(const Fighter &caster, const Skill &cast, const AnimaPoint &point)
{
    Hit hit = hitOf(caster.currentSkill(), point, caster.SkillHurtAddBase);
    hit.condition = cast.condition;
    // Shares the data as it stands now, so the buff roll has to be over before a hit is built.
    hit.data = caster.data;
    return hit;
}

static void fireSkillVolley(Fighter &caster, const Skill &cast, const AnimaPoint &point)
{
    Hit hit = skillHit(caster, cast, point);
    if (!caster.isHero())
        return fireVolley(caster, point, hit);
    // The point's force is turned into the hero's direction: z pushes forward and y lifts, so y 2
    // and z 5 give 5 ahead and 2 up. The x part is not used.
    hit.param.force = normalized(caster.object().forward()) * point.force.z + Vec3::Up * point.force.y;
    if (!point.isFaceToTarget)
        return fireVolley(caster, point, hit);
    if (!point.isMultiTarget)
        return;
    if (point.bullet)
        hit.effect = cast.HurtEffect;
    const Targets inReach(Group::Enemies, caster.position(), float(point.MaxTargetRadius));
    // One volley for each enemy in reach, up to the limit: five enemies and a limit of 3 give
    // three volleys, two enemies give two.
    for (int i = 0; i < std::min(inReach.size(), point.MaxBulletCount); ++i)
        fireVolley(caster, point, hit, &inReach[i]);
}

static bool isDebuffed(const RoleBase &actor)
{
    // A debuff whose time has run out may still be in the list and does not count.
    return std::ranges::any_of(actor.buffLists,
                               [](const auto &buff) { return buff->isBad && buff->templift > 0; });
}

static void applyStrikeCondition(Fighter &caster, const RoleBase &victim, float &damage)
{
    const Condition &condition = caster.currentSkill().condition;
    if (condition.ConditionID == TargetHpBelow) {
        if (victim.roleInfo->curHp / victim.roleInfo->HP > condition.ConditionArgu / 100)
            caster.data = nullptr;
    } else if (condition.ConditionID == AgainstDebuffed) {
        // A ConditionNum of 25 raises a damage of 100 to 125.
        if (isDebuffed(victim))
            damage *= 1 + float(condition.ConditionNum) / 100;
    } else if (condition.ConditionID == GrowsWithStacks) {
        // Each stack adds a tenth: four of them raise 100 to 140. Without the buff the damage
        // stays as it is.
        if (const Buff *stacks = caster.findBuff(condition.ConditionNum))
            damage += damage * 0.1f * float(stacks->curAddcount);
        caster.data = nullptr;
    }
}

static void strikeWithSkill(Fighter &caster, const Skill &cast, const AnimaPoint &point)
{
    const Skill &slot = caster.currentSkill();
    const auto around = point.isLockTarget ? caster.lockedPlace() : std::nullopt;
    for (RoleBase &foe : Targets(foesOf(caster))) {
        if (!isInSector(foe, caster, slot, around))
            continue;
        Hit hit = skillHit(caster, cast, point);
        hit.param.force = pushOn(foe, caster, point);
        // Comes before the strike, as it may change the damage and drop the caster's data, which
        // are both passed on next.
        applyStrikeCondition(caster, foe, hit.param.damage);
        // The temporary shared_ptr lives until the call returns, so the data outlasts the strike
        // even if caster.data is replaced during it.
        strike(foe, hit.param, &caster, hit.effect, std::shared_ptr(caster.data).get());
    }
    if (caster.isHero()) {
        strikeThings(Group::Boxes, caster, slot);
        strikeThings(Group::Nonlivings, caster, slot);
    }
}

void playSkillDamage(Fighter &caster, const Skill &cast)
{
    const Loops loops = loopsOf(cast, &Points::damagePoints);
    caster.damagePoints.play(caster.animaInfo.time, loops, [&](const AnimaPoint &point) {
        const bool drains = chance(float(cast.TriggerRatio));
        // Written at each damage point, also as 0, so a lucky roll does not reach into the next
        // one. A damage of 200 with SuckBlood 15 gives 30.
        caster.roleInfo->suckBlood = drains ? int(cast.damage * float(cast.SuckBlood) / 100) : 0;

        // The roll precedes the hit, which carries whatever is left of the data. Once it has been
        // dropped, later points of the cast roll no more.
        if (caster.data && !caster.isHero())
            rollForEnemy(caster, cast);
        else if (caster.data)
            (point.isAncher ? rollForHeroVolley : rollForHeroStrike)(caster, cast,
                                                                     caster.currentSkill().condition);

        if (point.isAncher)
            fireSkillVolley(caster, cast, point);
        else
            strikeWithSkill(caster, cast, point);
    });
}

} // namespace combat
