#include "combat/skills/warning.h"
#include "combat/core/actors/enemy.h"
#include "combat/core/rules/fight.h"
#include "combat/core/states/casting.h"
#include "combat/core/states/enemy_states.h"
#include "engine/core/enum_names.h"
#include "engine/core/time.h"
#include "engine/world/effects.h"

COMPONENT(SkillWarning)

static constexpr std::string_view placeNames[] = {"Caster", "Aim", "Hunt"};
ENUM_FIELD(WarnPlace, placeNames)

const combat::Blow &SkillWarning::blow() const
{
    if (announced)
        return *announced;
    return caster->roleInfo->attack(caster->CurAttack);
}

// Red strikes, violet takes one's will or drags one along, green strengthens the foes.
Color SkillWarning::meaning() const
{
    constexpr uint32_t strikes = 0xFF2010, holds = 0xA838FF, helps = 0x20E070;
    const BuffProperties buff = announced ? announced->buffProperties : BuffProperties();
    if (buff.BuffTarget == combat::ToOwnSide)
        return Color::hex(helps);
    const bool pulls = !caster->damagePoints.empty() && caster->damagePoints.front().force.z < 0;
    const bool takesWill = buff.BuffTarget == combat::ToOpponent && Buff(buff.BuffID, 0).status > 0;
    return Color::hex(pulls || takesWill ? holds : strikes);
}

// Whoever strikes the caster sees the mark, ends the blow, turns and runs out of it. The end of the wind-up
// comes on top.
float SkillWarning::timeToLeave() const
{
    constexpr float look = 0.6f, runs = 30, body = 2.5f, nearest = 4, furthest = 20;
    const GroundMark &mark = *get<GroundMark>();
    const bool isAllAround = mark.angle > 90;
    const float outwards = mark.radius - (place == WarnPlace::Caster ? nearest : 0);
    const float aside = std::min(mark.radius, furthest) * std::sin(mark.angle * Radians);
    return look + ((isAllAround ? outwards : aside) + body) / runs;
}

void SkillWarning::shown()
{
    Enemy *enemy = begin() ? caster->as<Enemy>() : nullptr;
    if (!enemy)
        return end();
    announced = enemy->isIn<EnemySkill>() ? enemy->roleInfo->skills.at(size_t(enemy->CurSkill)) : nullptr;
    lands = caster->damagePoints.empty() ? 0.4f : caster->damagePoints.front().animaPoint;
    const Color color = meaning();
    for (GroundMark *mark : object().getAllBelow<GroundMark>()) {
        mark->radius = radius > 0 ? radius : blow().damageR;
        mark->angle = radius > 0 ? angle : blow().damageAngle;
        mark->material.color = color.withAlpha(float(mark->material.color.a) / 255);
    }
    get<GroundMark>()->filled = 0;
    holds = std::max(hold, timeToLeave());
    waited = combat::isPvpLevel() ? holds : 0;
    takeAim();
}

void SkillWarning::takeAim()
{
    if (place == WarnPlace::Caster || !caster->Target)
        return;
    const Vec3 at = caster->Target->position();
    if (place == WarnPlace::Aim)
        caster->aim = {at, radius};
    object().setPosition(at);
}

void SkillWarning::frame()
{
    const Enemy *enemy = caster ? caster->as<Enemy>() : nullptr;
    const bool isUnderWay =
        enemy && (announced ? enemy->isIn<EnemySkill>() : enemy->isIn<EnemyNormalAttck>());
    if (!isUnderWay || castTime() > lands)
        return end();
    if (!combat::isRunning()) // nobody can leave it while a boss has the screen
        return;
    if (place == WarnPlace::Hunt)
        takeAim();
    else if (place == WarnPlace::Aim && caster->aim)
        object().setPosition(caster->aim->place);

    constexpr float shareOfHold = 0.8f;
    float filled = castTime() / lands;
    if (announced && waited < holds) {
        waited += Time::delta;
        announced->SkillSpeed = waited >= holds; // from then on others may hold it
    }
    if (announced)
        filled = waited < holds ? waited / holds * shareOfHold : lerp(shareOfHold, 1.f, filled);
    get<GroundMark>()->filled = filled;
}

void SkillWarning::hidden()
{
    if (const auto skill = std::exchange(announced, nullptr); skill && waited < holds)
        skill->SkillSpeed = 1;
}
