// Hit points and body. Buffs are in role_buffs.cpp, skills in role_skills.cpp.
#include "combat/core/actors/role_base.h"
#include "combat/core/actors/enemy.h"
#include "combat/core/actors/player.h"
#include "combat/core/rules/fight.h"
#include "combat/core/rules/labels.h"
#include "combat/core/rules/passives.h"
#include "combat/core/scene/level_manager.h"
#include "engine/core/time.h"
#include "engine/world/camera.h"
#include "engine/world/collider.h"
#include "engine/world/figure.h"

using namespace combat;

COMPONENT(RoleBase)

bool RoleBase::isControlled() const
{
    return FightState::curPlayer.get() == this;
}

// --- Hit points

void RoleBase::addHp(float hp)
{
    if (isDead || (hp < 0 && invincible > 0) || !(std::abs(hp) >= 0.01f))
        return;
    RoleInfo &info = *roleInfo;
    info.curHp = std::min(info.HP, info.curHp + hp);
    showDamageNum(shownAmount(std::abs(hp)), hp > 0 ? Number::Heal : Number::Loss);
    if (hp > 0)
        rearmPassives(*this);
    if (info.curHp >= 0)
        return;

    isDead = true;
    if (Enemy *enemy = as<Enemy>(); enemy && LevelManger::Instance)
        LevelManger::Instance->RemoveEnemy(*enemy);
    react(Reaction::Dead);
}

void RoleBase::showDamageNum(int damage, Number type)
{
    static constexpr std::string RoleInfo::*names[] = {&RoleInfo::DamageNum, &RoleInfo::CritHitNum,
                                                       &RoleInfo::AddHpnum, &RoleInfo::ReduceHpNum};
    showLabel((*roleInfo).*names[int(type)], damage);
}

void RoleBase::showTag(Tag type)
{
    showLabel(type == Tag::Dodged ? roleInfo->MissPrefab : roleInfo->MianyiPrefab, 0);
}

void RoleBase::showLabel(const std::string &name, int number)
{
    if (isLevel(LevelType::TestMod) || !Camera::main())
        return;
    Object &over = headOrSelf();
    if (Object *label = spawn(name, over.position())) {
        hangOverHead(*label, over);
        if (DamageNum *shown = label->get<DamageNum>())
            shown->Init(over, number);
    }
}

// --- Body

std::optional<Vec3> RoleBase::lockedPlace() const
{
    return Target ? std::optional(Target->position()) : std::nullopt;
}

Figure *RoleBase::figure() const
{
    return animator ? animator->object().getBelow<Figure>() : nullptr;
}

Object &RoleBase::headOrSelf() const
{
    return head ? *head : object();
}

Object &RoleBase::bodyCenter() const
{
    return roleInfo && roleInfo->bodyCenter ? *roleInfo->bodyCenter : object();
}

float RoleBase::bodyRadius() const
{
    return moveControl ? moveControl->radius : 0;
}

float RoleBase::GetTargetDistance(const RoleBase &target) const
{
    constexpr float outOfReach = 1000000, radiusOfThings = 2;
    if (!target.object().isActive())
        return outOfReach;
    const float centres = distance(position(), target.position());
    const EnumRoleType type = target.roleInfo->roleType;
    if (type == EnumRoleType::Nonliving)
        return centres - radiusOfThings;
    return std::max(0.f, centres - bodyRadius() -
                             (type == EnumRoleType::Box ? radiusOfThings : target.bodyRadius()));
}

void RoleBase::PlayAnimation(std::string_view anima)
{
    if (animator)
        animator->play(anima);
}

void RoleBase::explodeForce(Vec3 explodePoint, float t, float force)
{
    explodePt = explodePoint;
    explodeTime = t;
    explodeZ = force;
}

// The push weakens with the distance.
void RoleBase::explodeMove()
{
    if (explodeTime <= 0 || roleInfo->neverHurt)
        return;
    explodeTime -= Time::delta;
    const Vec3 away = position() - explodePt, direction = normalized(flat(away));
    if (moveControl && direction != Vec3())
        moveControl->move(direction * explodeZ * Time::delta * 20 / away.length());
}
