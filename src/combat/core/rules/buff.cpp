#include "combat/core/rules/buff.h"
#include "combat/core/actors/enemy.h"
#include "combat/core/rules/fight.h"
#include "combat/core/rules/labels.h"
#include "combat/core/scene/pvp_manager.h"
#include "combat/ports/battle_hud.h"
#include "data/tables/data_manager.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/ui/image.h"
#include "engine/world/figure.h"
#include "engine/world/layers.h"
#include "framework/battle/resource_pool.h"
#include "framework/core/m_debug.h"
#include "framework/text/my_extend_script.h"

using namespace combat;

COMPONENT(BuffIconInit)

namespace {
constexpr float noCountdown = -100; // for the HUD
constexpr int cooldownEnders[] = {114, 125, 142, 161};

// What a column of the buff table adds to which number of the carrier.
template<class Column, class Number> struct BuffShare {
    Column BuffData::*column;
    Number FightingNumbers::*number;
    BuffInfluenceName influence;
};
using Influence = BuffInfluenceName;
constexpr BuffShare<int, float> percentShares[] = {
    {&BuffData::HitAdd, &FightingNumbers::hitRatio, Influence::hitAdd},
    {&BuffData::DodgeAdd, &FightingNumbers::missRadio, Influence::dodgeAdd},
    {&BuffData::CritRate, &FightingNumbers::criRate, Influence::critRate},
};
// These are cut to whole numbers.
constexpr BuffShare<int, int> defenceShares[] = {
    {&BuffData::PhysicsDefenseAdd, &FightingNumbers::invalidphysics, Influence::defAdd},
    {&BuffData::MagicDefenseAdd, &FightingNumbers::invalidmagic, Influence::mdefAdd},
};
constexpr BuffShare<float, float> ratingShares[] = {
    {&BuffData::AntiPd, &FightingNumbers::AntiPd, Influence::AntiPd},
    {&BuffData::AntiMd, &FightingNumbers::AntiMd, Influence::AntiMd},
    {&BuffData::AntiCri, &FightingNumbers::AntiCri, Influence::AntiCri},
    {&BuffData::HitRate, &FightingNumbers::HitRate, Influence::HitRate},
    {&BuffData::AntiIgoD, &FightingNumbers::AntiIgoD, Influence::AntiIgoD},
    {&BuffData::AntiCriD, &FightingNumbers::AntiCriDmg, Influence::AntiCriD},
    {&BuffData::Dodgeup, &FightingNumbers::Miss, Influence::Dodgeup},
    {&BuffData::Critup, &FightingNumbers::CritChance, Influence::Critup},
};

// The statuses that take an actor's will away.
struct Control {
    int status;
    bool RoleBase::*flag;
    Reaction reaction;
};
constexpr Control controls[] = {
    {Buff::Stun, &RoleBase::dizzytime, Reaction::Dizzy},
    {Buff::Paralysis, &RoleBase::paralysistime, Reaction::Dizzy},
    {Buff::Freeze, &RoleBase::freezetime, Reaction::Frozen},
    {Buff::Fear, &RoleBase::fearstime, Reaction::Run},
    {Buff::TimeStop, &RoleBase::timeStop, Reaction::Frozen},
};

const Control *controlOf(int status)
{
    const auto found = std::ranges::find(controls, status, &Control::status);
    return found == std::end(controls) ? nullptr : found;
}

bool standsForSkill(RoleBase &actor)
{
    const Enemy *enemy = actor.as<Enemy>();
    return enemy && enemy->state == EnemyStateType::StandSkill;
}

// A boss is not held up on its way through its plan.
bool isBusyWithPlan(RoleBase &actor, const Control &control)
{
    const Enemy *enemy = actor.as<Enemy>();
    const AiData *step = enemy ? enemy->ai.get() : nullptr;
    return standsForSkill(actor) ||
           (step && (step->isChangeModel || (step->isReturnCenter && control.status == Buff::Fear)));
}

void takeControl(RoleBase &actor, const Control &control)
{
    const bool iceHolds = actor.freezetime && control.reaction != Reaction::Frozen;
    const bool resists = actor.isDead || actor.NoBuffState || isBusyWithPlan(actor, control);
    if (!iceHolds && !resists) {
        actor.*control.flag = true;
        actor.react(control.reaction);
    } else if (actor.isHero()) {
        // A hero stays as it is, but is stunned all the same.
        actor.*control.flag |= control.reaction == Reaction::Dizzy;
    } else if (!iceHolds && (control.reaction != Reaction::Frozen || isBusyWithPlan(actor, control))) {
        actor.*control.flag = false;
    }
}

// Entries that are missing, or no numbers, count as 0.
uint32_t influenceBits(std::string_view list)
{
    uint32_t bits = 0;
    for (int position = 0; position <= int(Influence::Critup) && !list.empty(); ++position) {
        const size_t comma = std::min(list.find(','), list.size());
        if (int entry = 0; parseField(list.substr(0, comma), entry) && entry >= 1)
            bits |= 1u << position;
        list.remove_prefix(std::min(comma + 1, list.size()));
    }
    return bits;
}

const BuffData &buffRow(int id)
{
    static const BuffData none;
    const auto row = DataManager::Buffs.find(id);
    if (!row && id > 0)
        Log::error("there is no buff " + std::to_string(id));
    return row ? *row : none;
}

bool namesSomething(const std::string &name)
{
    return !name.empty() && name != "0" && name != "-1";
}
} // namespace

Buff::Buff(int buffid, float time, float dm, bool isnodead, int percentage)
    : nodead(isnodead), life(time), templift(time), damage(dm), percentage(percentage), row(&buffRow(buffid))
{
    BuffID = row->ID;
    status = row->Status;
    isBad = row->isBad > 0;
    IsSuperpose = row->IsSuperpose;
    cd = row->CD;
    effectiveTime = row->Type;
    triggerRate = float(row->TriggerRate);
    hurtRate = float(row->HurtRate);
    value = status == DamageCap ? row->TriggerRate : 0;
    influens = influenceBits(row->Influence);
    timeReduce = float(row->MaxTime);
}

Buff Buff::stacking(int most) const
{
    Buff first = *this;
    first.isAdd = true;
    first.curAddcount = 1;
    first.maxAddcount = most;
    return first;
}

// --- Its life

// Several steps can end this very buff, by a purge or by killing its carrier.
bool Buff::BuffTick(RoleBase &actor)
{
    if (!iseffectived && !isremove)
        begin(actor);
    if (status == Cleansing)
        actor.removeBuffs(&Buff::isBad);
    if (isremove || !(templift > 0 || nodead)) {
        BuffRemove(actor);
        return false;
    }

    follow(actor);
    if (tick < 0) {
        tick = 1;
        eachSecond(actor);
        if (isremove)
            return false;
    } else {
        tick -= Time::delta;
    }
    if (!nodead)
        templift -= Time::delta;
    timeReduce -= Time::delta;
    // Each buff writes both, so the last one decides.
    actor.roleInfo->isInvalidphysics = row->Invalidphysics > 0;
    actor.roleInfo->isInvalidmagic = row->Invalidmagic > 0;
    return true;
}

void Buff::begin(RoleBase &actor)
{
    RoleInfo &info = *actor.roleInfo;
    if (status != RandomBonus)
        attackAdd = float(row->AttackAdd) + info.attckNum * hurtRate / 100;
    speedAdd = row->SpeedAdd;
    iseffectived = true;
    if (std::ranges::count(cooldownEnders, BuffID))
        for (size_t slot = 0; slot + 1 < info.skills.size(); ++slot)
            info.skills[slot]->curCDtime = 0;
    showOn(actor);
    addUnscaledShare(actor, 1);
    addScaledShare(actor, 1);
    MDebug::Log("防御增加", info.invalidphysics);
    info.refreshDamage();
    beginStatus(actor);
}

void Buff::eachSecond(RoleBase &actor)
{
    const RoleInfo &info = *actor.roleInfo;
    const float defence = float(std::max(1, info.invalidmagic));
    const float absorbed = std::min(defence / (defence + 300), 0.89f) + 0.1f;
    const float gain = info.attckNum * float(row->PerResumeHp) / 100;
    const float loss = damage * float(row->PerHurt) / 100 * (1 - absorbed) * float(info.DebuffAdd) / 100;
    if (std::abs(gain - loss) > 0.1f)
        actor.addHp(PvPManager::paced((gain - loss) * float(percentage) / 100));

    if (grows() && !isremove) {
        const float whole = float(row->MaxTime);
        changeStrength(
            actor, whole > 0 ? int(std::min(100.f, (whole - std::max(0.f, timeReduce)) * 100 / whole)) : 100);
    }
}

bool Buff::burns() const
{
    return row->PerHurt > 0;
}

bool Buff::grows() const
{
    return row->TimeInf == 1;
}

void Buff::BuffReplace(int percent, RoleBase &actor)
{
    MDebug::Log("取代", attackAdd);
    templift = life;
    if (iseffectived)
        changeStrength(actor, percent);
    else
        percentage = percent; // there is nothing to take back yet
}

void Buff::BuffRemove(RoleBase &actor)
{
    if (std::exchange(isremove, true))
        return;
    if (InstatiateEffect)
        InstatiateEffect->setActive(false);
    if (actor.isControlled())
        hud().RemoveBuffShow(BuffID);
    if (!iseffectived)
        return;
    RoleInfo &info = *actor.roleInfo;
    addScaledShare(actor, -1);
    addUnscaledShare(actor, -1);
    info.refreshDamage();
    endStatus(actor);
    info.isInvalidphysics = info.isInvalidmagic = false;
}

// --- Numbers

float Buff::strengthOf(BuffInfluenceName number) const
{
    return influens >> int(number) & 1 ? float(percentage) : 100;
}

void Buff::changeStrength(RoleBase &actor, int percent)
{
    addScaledShare(actor, -1);
    percentage = percent;
    addScaledShare(actor, 1);
    actor.roleInfo->refreshDamage();
}

void Buff::addScaledShare(RoleBase &actor, int sign)
{
    RoleInfo &info = *actor.roleInfo;
    const auto share = [&](float full, Influence number) {
        return float(sign) * full * strengthOf(number) / 100;
    };
    info.attckNum += share(attackAdd, Influence::attackAdd);
    info.puncture += share(row->IgnoreDefense, Influence::IgnoreDefense);
    info.reduceDamage += float(sign * row->ReduceHurtRate) * float(percentage) / 100;
    for (const auto &[column, number, influence] : percentShares)
        info.*number += share(float(row->*column), influence);
    for (const auto &[column, number, influence] : defenceShares)
        info.*number += int(share(float(row->*column), influence));
    for (const auto &[column, number, influence] : ratingShares)
        info.*number += std::trunc(share(row->*column, influence));

    // By the time it is taken back, other records may sit in the slots.
    if (sign > 0 && row->Cooldown != 0)
        hastened = info.skills;
    for (const auto &skill : hastened)
        skill->reduceCD += float(sign * percentage * row->Cooldown) / 10000;
}

void Buff::addUnscaledShare(RoleBase &actor, int sign) const
{
    actor.slowRate += float(sign * speedAdd) * 0.01f;
    actor.roleInfo->DebuffAdd += sign * row->DebuffAdd;
    actor.roleInfo->bloodsuck += float(sign) * row->SuckBlood;
}

// --- Statuses

void Buff::beginStatus(RoleBase &actor)
{
    if (const Control *control = controlOf(status)) {
        takeControl(actor, *control);
    } else if (status == Silence) {
        actor.silenttime = true;
        if (actor.isControlled() && !actor.isDead && !actor.NoBuffState)
            hud().OpenSilenceMask(true);
    } else if (status == Purge) {
        const auto isPurged = [this](const Buff &other) {
            return !other.isPassive && other.BuffID != BuffID;
        };
        for (const auto &other : actor.buffLists)
            if (isPurged(*other))
                actor.AddtoBuffRecord(other->BuffID, 0);
        actor.removeBuffs(isPurged);
    } else if (status == Execution) {
        actor.roleInfo->curHp = 1;
        actor.addHp(-actor.roleInfo->HP);
    }
}

// The dizzy and the frozen state end by themselves when their flags fall.
void Buff::endStatus(RoleBase &actor) const
{
    if (const Control *control = controlOf(status)) {
        actor.*control->flag = false;
        // A blow or a stun may have ended the frozen state before.
        if (actor.isHero() && control->reaction == Reaction::Frozen)
            actor.as<Fighter>()->wearPresentMaterial();
    }
    if (status == Fear && !actor.isDead && !actor.freezetime && !standsForSkill(actor))
        actor.react(Reaction::Idle);
    if (status == Silence) {
        actor.silenttime = false;
        if (actor.isControlled())
            hud().OpenSilenceMask(false);
    }
}

// --- What the player sees

void Buff::showBuffIcon() const
{
    hud().AddBuffShow(BuffID, nodead ? noCountdown : life, 1);
}

float Buff::firstCountdown() const
{
    if (percentage < 100)
        return float(percentage / 10);
    if (nodead)
        return maxAddcount >= 1 ? float(curAddcount) : noCountdown;
    return curAddcount >= 1 ? float(curAddcount) : life;
}

int Buff::shownCount() const
{
    if (percentage < 100 || grows())
        return percentage / 10;
    return curAddcount >= 1 && maxAddcount >= 1 ? curAddcount : 1;
}

Object *Buff::pointOn(const RoleBase &actor) const
{
    const std::vector<Ref<Object>> &points = actor.roleInfo->buffPoints;
    return size_t(row->BuffPoint) < points.size() ? points[size_t(row->BuffPoint)].get() : nullptr;
}

void Buff::showOn(RoleBase &actor)
{
    if (actor.isControlled())
        hud().AddBuffShow(BuffID, firstCountdown(), 1);
    if (GameManager::Instance().Quilty == GameQuilty::Low)
        return;

    ResourcePool &pool = ResourcePool::Instance();
    if (!nodead && namesSomething(row->Icon)) {
        std::string icon = row->Icon;
        for (size_t at; (at = icon.find("buff")) != icon.npos;)
            icon.erase(at, 4);
        if ((buffObj = pool.Spawn(icon, {}, {}, PoolType::BuffIcon))) {
            if (BuffIconInit *shown = buffObj->get<BuffIconInit>())
                shown->InitIcon(icon);
            hangOverHead(*buffObj, actor.headOrSelf());
        }
    }
    if (const Object *point = pointOn(actor); point && namesSomething(row->BuffEffectName))
        InstatiateEffect = pool.Spawn(row->BuffEffectName, point->position(), {}, PoolType::Buff);
}

void Buff::follow(RoleBase &actor)
{
    if (actor.isControlled())
        hud().UpdateBuffCD(BuffID, life, templift, shownCount());

    // An icon that has faded is back in the pool, and may be another buff's.
    if (buffObj && buffObj->isActive())
        placeOverHead(*buffObj, actor.headOrSelf());
    else
        buffObj = nullptr;

    Object *effect = InstatiateEffect.get();
    Object *point = pointOn(actor);
    if (!effect || !point)
        return;
    if (effect->parent() != point) {
        // A boss's introduction leaves out the heroes, and so what is on them.
        setLayer(*effect, actor.isHero() ? Layer::Passing : Layer::Default);
        effect->setParent(point, true);
        effect->setLocalRotation({});
    }
    effect->setPosition(point->position() + Figure::asideOf(actor.figure()));
}

void BuffIconInit::InitIcon(const std::string &icon)
{
    if (Icon)
        MyExtendScript::SetSprite(*Icon, icon);
}
