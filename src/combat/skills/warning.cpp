#include "combat/skills/warning.h"
#include "combat/core/actors/enemy.h"
#include "combat/core/rules/fight.h"
#include "combat/core/states/casting.h"
#include "combat/core/states/enemy_states.h"
#include "engine/core/time.h"
#include "engine/world/effects.h"
#include "engine/world/figure.h"

COMPONENT(SkillWarning)

const combat::Blow &SkillWarning::blow() const
{
    if (isSkill)
        return caster->currentSkill();
    return caster->roleInfo->attack(caster->CurAttack);
}

bool SkillWarning::isForFriends() const
{
    return isSkill && caster->currentSkill().buffProperties.BuffTarget == combat::ToOwnSide;
}

// Red strikes, amber goes with whom it will strike, violet takes one's will or drags one along, green
// strengthens the foes.
Color SkillWarning::meaning() const
{
    constexpr uint32_t strikes = 0xFF2010, hunting = 0xFFB020, holds = 0xA838FF, helps = 0x20E070;
    const BuffProperties buff = isSkill ? caster->currentSkill().buffProperties : BuffProperties();
    if (isForFriends())
        return Color::hex(helps);
    if (hunts)
        return Color::hex(hunting);
    const bool pulls = !caster->damagePoints.empty() && caster->damagePoints.front().force.z < 0;
    const bool takesWill = buff.BuffTarget == combat::ToOpponent && Buff(buff.BuffID, 0).status > 0;
    return Color::hex(pulls || takesWill ? holds : strikes);
}

void SkillWarning::shown()
{
    const Enemy *enemy = begin() ? caster->as<Enemy>() : nullptr;
    if (!enemy)
        return end();
    isSkill = enemy->isIn<EnemySkill>();
    strikes = !caster->damagePoints.empty();
    began = castTime();
    lands = strikes ? caster->damagePoints.front().animaPoint : 0.4f;
    left = age = 0;
    grow();
    const Color color = meaning();
    for (GroundMark *mark : object().getAllBelow<GroundMark>()) {
        mark->radius = radius > 0 ? radius : blow().damageR;
        mark->angle = radius > 0 ? angle : blow().damageAngle;
        mark->breadth = breadth;
        mark->passed = 0;
        mark->material.color = color.withAlpha(float(mark->material.color.a) / 255);
    }
    get<GroundMark>()->filled = 0;
    if (!home)
        home = object().local();
    object().setLocal(*home); // and not where the last one stayed
    lie();
}

// It spreads from where the blow comes from, or all of it would be there from one frame to the next.
void SkillWarning::grow()
{
    constexpr float whole = 0.15f;
    const float rest = 1 - std::min(age / whole, 1.f);
    for (GroundMark *mark : object().getAllBelow<GroundMark>())
        mark->grown = 1 - 0.8f * rest * rest;
}

// On the ground, also below a caster who is thrown up. What has been thrown keeps its way.
void SkillWarning::lie()
{
    const bool stays = !hunts && (left > 0 || castTime() > runsOff);
    if (stays) {
        object().setPosition(ground.position);
        object().setRotation(ground.rotation);
        return leaveBehind();
    }
    const Vec3 at = hunts && caster->Target ? caster->Target->position() : object().position();
    object().setPosition({at.x, caster->navY, at.z});
    ground = object().world();
}

// Where he who runs along it has been, nobody is struck any more.
void SkillWarning::leaveBehind()
{
    constexpr float behindHim = 5;
    if (breadth <= 0 || castTime() <= runsOff)
        return;
    const float way = dot(caster->position() - ground.position, ground.rotation * Vec3::Forward) - behindHim;
    for (GroundMark *mark : object().getAllBelow<GroundMark>())
        mark->passed = std::max(mark->passed, clamp(way / mark->radius, 0, 1));
}

// Whoever stands in the mark looks to the foe and gets ready to leap away.
void SkillWarning::alarm() const
{
    const GroundMark &mark = *get<GroundMark>();
    for (RoleBase &foe : combat::Targets(combat::foesOf(*caster)))
        if (Fighter *fighter = foe.as<Fighter>(); fighter && mark.covers(foe.position()))
            if (Figure *figure = fighter->figure())
                figure->beware(caster->position());
}

// A part of the skill that strikes by itself is let loose when the others strike.
bool SkillWarning::isThrown() const
{
    return strikes ? caster->damagePoints.empty() : flies > 0 && castTime() > lands;
}

void SkillWarning::lateFrame()
{
    if (caster)
        lie();
}

void SkillWarning::fade()
{
    combat::leaveAfterglow(object());
    end();
}

void SkillWarning::frame()
{
    const Enemy *enemy = caster ? caster->as<Enemy>() : nullptr;
    if (!enemy || enemy->isDead)
        return fade();
    age += Time::delta;
    grow();
    if (!isForFriends())
        alarm();
    if (left > 0) {
        left -= Time::delta;
        return left > 0 ? void() : fade();
    }
    if (!(isSkill ? enemy->isIn<EnemySkill>() : enemy->isIn<EnemyNormalAttck>()))
        return fade();
    get<GroundMark>()->filled = clamp((castTime() - began) / std::max(lands - began, 0.01f), 0, 1);
    if (isThrown()) {
        left = flies;
        if (flies <= 0)
            fade();
    }
}
