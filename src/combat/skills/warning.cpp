#include "combat/skills/warning.h"
#include "combat/core/actors/enemy.h"
#include "combat/core/rules/fight.h"
#include "combat/core/states/enemy_states.h"
#include "engine/core/time.h"
#include "engine/world/effects.h"

COMPONENT(SkillWarning)

void SkillWarning::shown()
{
    if (!begin() || caster->isHero())
        return end();
    announced = caster->roleInfo->skills.at(size_t(caster->CurSkill));
    waited = combat::isPvpLevel() ? hold : 0;
    get<GroundMark>()->filled = 0;
    if (fitsSkill)
        for (GroundMark *mark : object().getAllBelow<GroundMark>()) {
            mark->radius = announced->damageR;
            mark->angle = announced->damageAngle;
        }
}

void SkillWarning::frame()
{
    if (!announced || !caster->as<Enemy>()->isIn<EnemySkill>() || castTime() > until)
        return end();
    constexpr float restOfWindUp = 0.2f;
    waited += Time::delta;
    announced->SkillSpeed = waited >= hold;
    get<GroundMark>()->filled = std::min(1.f, waited / (hold + restOfWindUp));
}

void SkillWarning::hidden()
{
    if (const auto skill = std::exchange(announced, nullptr))
        skill->SkillSpeed = 1;
}
