// Which buffs an actor admits, and how it keeps them.
#include "combat/core/actors/role_base.h"
#include "combat/core/rules/fight.h"
#include "combat/core/rules/passives.h"
#include "combat/core/scene/level_manager.h"
#include "engine/core/time.h"
#include "framework/core/m_debug.h"

using namespace combat;

void RoleBase::addBuffToList(const Buff &buff, bool replace, bool isPassiveBuff, bool willcd)
{
    if (buff.BuffID < 1 || isLevel(LevelType::TestMod))
        return;

    // The cooldown begins anew even for a buff that is then merged or refused.
    const bool isCooling = BuffIsInCD(buff.BuffID);
    if (isCooling && (buff.isAdd || !(willcd || replace || buff.IsSuperpose)))
        return;
    AddtoBuffRecord(buff.BuffID, buff.isAdd ? buff.cd : buff.cd + buff.life);

    Buff *held = findBuff(buff.BuffID);
    if (held && replace) {
        if (held->isAdd)
            held->curAddcount = std::min(held->maxAddcount, held->curAddcount + 1);
        return held->BuffReplace(held->isAdd ? held->curAddcount * 100 : buff.percentage, *this);
    }
    if (held && !buff.IsSuperpose)
        return held->BuffRest(buff);
    const bool interrupts =
        buff.status == Buff::Stun || buff.status == Buff::Paralysis || buff.status == Buff::Freeze;
    if (!held && nochangeState && interrupts)
        return;

    Buff &added = *buffLists.emplace_back(std::make_shared<Buff>(buff));
    added.isPassive = isPassiveBuff;
    if (held)
        added.curAddcount = 1;
    else if (added.isBad)
        answerHarmfulBuff(*this);
}

void RoleBase::removeBuffFromList(const Buff &buff)
{
    std::erase_if(buffLists, [which = &buff](const auto &held) { return held.get() == which; });
}

// Undoing a buff may change the actor's state, and that the list: so each search begins anew.
void RoleBase::removeBuffs(const std::function<bool(const Buff &)> &test)
{
    for (;;) {
        const auto found = std::ranges::find_if(buffLists, [&](const auto &held) { return test(*held); });
        if (found == buffLists.end())
            return;
        const std::shared_ptr<Buff> buff = *found;
        buffLists.erase(found);
        buff->BuffRemove(*this);
    }
}

void RoleBase::BuffClear()
{
    removeBuffs([](const Buff &) { return true; });
}

void RoleBase::BuffUpdate()
{
    for (size_t place = 0; place < buffLists.size();) {
        const std::shared_ptr<Buff> buff = buffLists[place];
        if (buff->effectiveTime == Buff::neverTicked)
            MDebug::Log("a buff is held without ticking", buff->BuffID);
        else if (!buff->BuffTick(*this))
            removeBuffFromList(*buff);
        // A tick may purge others, or kill and so empty the list.
        if (const auto now = std::ranges::find(buffLists, buff); now != buffLists.end())
            place = size_t(now - buffLists.begin()) + 1;
    }
}

void RoleBase::BuffCdUpdate()
{
    for (BuffCdRecord &record : buffRecords)
        record.curBuffCD -= Time::delta;
}

bool RoleBase::BuffIsInCD(int id) const
{
    const auto record = std::ranges::find(buffRecords, id, &BuffCdRecord::buffID);
    return record != buffRecords.end() && record->curBuffCD > 0;
}

void RoleBase::AddtoBuffRecord(int buffid, float cd)
{
    const auto record = std::ranges::find(buffRecords, buffid, &BuffCdRecord::buffID);
    if (record != buffRecords.end())
        record->curBuffCD = cd;
    else
        buffRecords.push_back({buffid, cd});
}

Buff *RoleBase::findBuff(int buffid) const
{
    const auto found = std::ranges::find(buffLists, buffid, &Buff::BuffID);
    return found == buffLists.end() ? nullptr : found->get();
}
