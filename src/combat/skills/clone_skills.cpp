#include "combat/skills/clone_skills.h"

#include "combat/core/actors/player.h"
#include "combat/core/rules/fight.h"
#include "combat/core/scene/placing.h"
#include "combat/core/scene/player_manager.h"
#include "combat/skills/body_clones.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/log.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/rows.h"

COMPONENT(FLCloneCreat)
COMPONENT(DivideBodySkill)
COMPONENT(RoleClone)

namespace combat {

bool BodyCloneSkill::beginCast(size_t count)
{
    if (!runsOrLeaves(object()) || !begin())
        return false;
    if (cloners.size() < count)
        return true;
    // The pool may have lent one that left by itself to another caster.
    for (const Ref<Object> &old : std::exchange(cloners, {}))
        if (old && old->get<BodyClone>()->parent.get() == caster.get())
            old->setActive(false);
    return true;
}

void BodyCloneSkill::place(Vec3 position, Quat rotation)
{
    if (Object *placed = spawn(clone, position, rotation)) {
        cloners.push_back(dyedBy(object(), placed));
        placed->get<BodyClone>()->Init(*caster);
    }
}

} // namespace combat

void FLCloneCreat::shown()
{
    if (!beginCast(size_t(CloneCount)))
        return;
    held = &caster->currentSkill();
    held->SkillSpeed = 0;
    combat::setActive(disapear, false);
    MDebug::Log(caster->animator->speed);
    start(placeRing((Point ? *Point : object()).position() - caster->position()));
}

Routine FLCloneCreat::placeRing(Vec3 dir)
{
    for (int i = 0; i < CloneCount; ++i) {
        const Vec3 outwards = Quat::around(Vec3::Up, 360.f / float(CloneCount) * float(i)) * dir;
        place(caster->position() + outwards, Quat::look(-outwards));
        co_await seconds(CreatRate);
    }
    co_await seconds(actAnimatortime);
    MDebug::Log("end yield");
    end();
    caster->play("Skill" + std::to_string(caster->CurSkill), animShowtime);
}

void FLCloneCreat::frame()
{
    if (caster && isCutShort())
        return;
    if (combat::gameState() == GameState::Win)
        combat::setActive(disapear, true);
}

// Also when the cast is cut short, or the skill would stand still for ever.
void FLCloneCreat::hidden()
{
    if (Skill *skill = std::exchange(held, nullptr); skill && caster && caster->roleInfo) {
        skill->SkillSpeed = 1;
        combat::setActive(disapear, true);
    }
}

void DivideBodySkill::shown()
{
    if (!beginCast(point.size()))
        return;
    for (const Ref<Object> &each : point)
        place(each->position(), each->rotation());
    end();
}

// --- Whole actors

void RoleClone::shown()
{
    if (!begin() || caster->roleInfo->isClone)
        return;
    if (!damagebase)
        damagebase = caster->currentSkill().HurtRateAdd / 100;
    if (const auto row = HeroRows::FindRoleNotClone(caster->roleInfo->RoleID); !role && row)
        role = actorTemplate(row->RoleModel);
    if (!role)
        return Log::error(caster->name() + " has no role to clone");

    if (!cloners.empty())
        PlayerManager::Instance->clones.clear();
    for (const Ref<Object> &old : std::exchange(cloners, {}))
        if (old)
            old->destroyNow();
    for (const Ref<Object> &place : point)
        makeClone(*role, *place);
}

void RoleClone::makeClone(const Object &pattern, const Object &place)
{
    const RoleInfo &own = *caster->roleInfo;
    const Vec3 here = caster->position(), way = combat::flat(place.position() - here);
    const bool isBehindWall = combat::wallAhead(here + Vec3::Up, way, way.length());
    RoleInfo &info = placeActor(pattern, isBehindWall ? here : place.position(), place.rotation());
    info.isClone = true;
    info.roleType = own.roleType;
    if (info.RoleID == 0) {
        info.RoleID = own.RoleID;
        info.level = own.level;
        info.slv = own.slv;
    }
    info.Init();
    cloners.push_back(info.object());

    Fighter &actor = *info.get<Fighter>();
    actor.roleInfo = info;
    actor.CloneProperty(*caster, *damagebase);
    actor.setCloneParent(caster.get());
    if (Player *hero = actor.as<Player>()) {
        hero->automatic = true;
        PlayerManager::Instance->clones.push_back(hero);
        MDebug::Log("role clone");
    }
}
