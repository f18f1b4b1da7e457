/*
 * Decides which buffs passive skills give as a fight goes on. For a blow, firePassives picks the
 * owner by the moment and holds its passives against the table of rules; a matching rule sets the
 * number of tries, give picks the recipient and the base damage, and admit adds the buff. Damage
 * stages, heals and harmful buffs have functions of their own. Two pieces of state last between
 * calls: noTrg, set by a heal and used up by a blow, and preDamageSum, the damage at the last
 * stage.
 */
#include "combat/core/rules/passives.h"
#include "combat/core/rules/fight.h"
#include "combat/core/rules/targets.h"
#include "framework/core/m_debug.h"

namespace combat {
namespace {
namespace passives {

// --- How many tries a passive has in an exchange

int once(SkillData &, const Exchange &)
{
    return 1;
}

// The comparison becomes a count of one try or none. It is strict: with a ConditionNum of 30, a
// target at 299 of 1000 hit points counts as weak and one at 300 does not.
int ifTargetWeak(SkillData &passive, const Exchange &exchange)
{
    const RoleInfo &target = *exchange.target.roleInfo;
    return target.curHp / target.HP < float(passive.ConditionNum) / 100;
}

// One with `MultiTrg` has to be armed again by a heal.
int ifWeakAndArmed(SkillData &passive, const Exchange &exchange)
{
    // noTrg is true while the passive is armed, and the exchange disarms it on use. It is reached
    // only when the target is weak, so a blow that leaves the target above the limit does not use
    // up the arming.
    return ifTargetWeak(passive, exchange) && (passive.MultiTrg < 1 || std::exchange(passive.noTrg, false));
}

int ifTargetCursed(SkillData &, const Exchange &exchange)
{
    return std::ranges::any_of(exchange.target.buffLists, &Buff::isBad);
}

// The counterpart of perStatus: of the two rules for striking a hero, this one serves passives
// that name no status.
int ifNoStatus(SkillData &passive, const Exchange &)
{
    return passive.ConditionArgu == 0;
}

// Three buffs of the wanted status on the target give three tries, each with its own roll. Status
// 0 gives none, or ifNoStatus and this would both fire.
int perStatus(SkillData &passive, const Exchange &exchange)
{
    const int status = passive.ConditionArgu;
    return status == 0 ? 0 : int(std::ranges::count(exchange.target.buffLists, status, &Buff::status));
}

// --- The rules

enum Side { Either, OnEnemy, OnHero }; // who is struck
// Sure skips the roll in firePassives.
enum Luck { Sure, Roll };
enum Recipient { Nobody, A, T, AllEnemies }; // the attacker, the target
// These values index the array bases in give, so both have to keep the same order.
enum Base { Zero, Raw, AttackOfA, AttackOfT };
// Plain adds the buff as it is, and the two stacking kinds hand ConditionNum to stacking(). Renew
// makes no new buff but adds once more one that the recipient already holds.
enum Admission { Plain, Stack, PassiveStack, Renew };

// By default nobody receives anything, so an empty pair of braces in the table means that this
// target gives nothing.
struct Gift {
    Recipient to = Nobody;
    Base base = Zero; // of the buff's damage
};

// for3 stands last so that a row can leave it out and get the same as otherwise. The row for a
// struck hero fills it in, to reach all enemies.
struct Rule {
    Passive condition;
    Side side;
    Occasion moment;
    int (*tries)(SkillData &, const Exchange &);
    Luck luck;
    Admission admission;
    Gift for1, for2, for4, otherwise = {}, for3 = otherwise; // by the passive's "BuffTarget"
};

using enum Occasion;
// clang-format off
constexpr Rule rules[] = {
//   condition             struck   moment              tries           luck  admission     1               2               4               other           3
    {OnStrikingWeak,       OnEnemy, Striking,           ifTargetWeak,   Roll, Plain,        {A, AttackOfA}, {A, AttackOfA}, {T, AttackOfA}},
    {OnStrikingWeak,       OnHero,  Striking,           ifTargetWeak,   Roll, Plain,        {A, Raw},       {A, Raw},       {T, Raw}},
    {OnStrikingCursed,     Either,  Striking,           ifTargetCursed, Roll, Plain,        {A, AttackOfA}, {A, AttackOfA}, {T, AttackOfA}},
    {OnStriking,           OnEnemy, Striking,           once,           Roll, Plain,        {A, AttackOfA}, {A, AttackOfA}, {T, AttackOfA}},
    {OnStriking,           OnHero,  Striking,           ifNoStatus,     Roll, Plain,        {A, Raw},       {A, Raw},       {T, AttackOfA}},
    {OnStriking,           OnHero,  Striking,           perStatus,      Roll, Plain,        {A, AttackOfA}, {A, AttackOfA}, {T, AttackOfA}},
    {OnStrikingStack,      OnEnemy, Striking,           once,           Roll, PassiveStack, {A, AttackOfA}, {T, AttackOfA}, {T, AttackOfA}, {T, AttackOfA}},
    {OnStrikingStack,      OnHero,  Striking,           once,           Roll, Stack,        {A, AttackOfA}, {A, AttackOfA}, {T, AttackOfA}, {A, AttackOfA}},
    {WhenStruck,           OnEnemy, Struck,             once,           Roll, Plain,        {T, Raw},       {},             {A, AttackOfT}},
    {WhenStruck,           OnHero,  Struck,             once,           Roll, Plain,        {T, Raw},       {T, Raw},       {A, AttackOfT}, {},             {AllEnemies}},
    {WhenStruckStack,      Either,  Struck,             once,           Roll, Stack,        {T, AttackOfT}, {T, AttackOfT}, {A, AttackOfT}},
    {WhenLowOnHp,          Either,  Struck,             ifWeakAndArmed, Sure, Plain,        {T},            {T},            {T},            {T}},
    {OnDodging,            Either,  Dodging,            once,           Roll, Plain,        {T, Raw},       {},             {A, Raw}},
    {OnDodgingStack,       OnEnemy, Dodging,            once,           Roll, Stack,        {T, AttackOfA}, {},             {A, AttackOfA}},
    {OnDodgingStack,       OnHero,  Dodging,            once,           Roll, Stack,        {T, AttackOfT}, {},             {A, AttackOfA}},
    {OnMissing,            Either,  Missing,            once,           Sure, Plain,        {A, Raw},       {},             {T, Raw}},
    {OnCritical,           OnEnemy, StrikingCritically, once,           Roll, Plain,        {A, Raw},       {},             {T, Raw}},
    {OnCritical,           OnHero,  StrikingCritically, once,           Roll, Plain,        {A, AttackOfA}, {},             {T, AttackOfA}},
    {OnCriticalRenew,      Either,  StrikingCritically, once,           Roll, Renew,        {A},            {A},            {A},            {A}},
    {OnCriticalStack,      OnEnemy, StrikingCritically, once,           Roll, Stack,        {T, AttackOfA}, {T, AttackOfA}, {T, AttackOfA}, {T, AttackOfA}},
    {OnCriticalStack,      OnHero,  StrikingCritically, once,           Roll, PassiveStack, {A, AttackOfA}, {T, AttackOfA}, {T, AttackOfA}, {T, AttackOfA}},
    {WhenStruckCritically, Either,  StruckCritically,   once,           Sure, Plain,        {T},            {T},            {A},            {T}},
};
// clang-format on

bool rolls(const SkillData &passive)
{
    return chance(float(passive.BuffRatio));
}

void admit(RoleBase &recipient, const SkillData &passive, Admission admission, float base)
{
    if (admission == Renew) {
        // The buff is sought by ConditionNum and not by BuffID. A recipient who does not hold it
        // gets nothing.
        if (const Buff *held = recipient.findBuff(passive.ConditionNum))
            recipient.addBuffToList(*held, true);
        return;
    }
    const Buff buff(passive.BuffID, passive.BuffRound, base);
    if (admission == Plain)
        recipient.addBuffToList(buff);
    else
        recipient.addBuffToList(buff.stacking(passive.ConditionNum), true, admission == PassiveStack);
}

void give(const Rule &rule, const SkillData &passive, const Exchange &exchange)
{
    // The places follow BuffTarget from 0 to 4, where 0 means otherwise. The cast below makes
    // negative values huge, so they fall back to otherwise just as those above 4 do.
    const Gift byTarget[] = {rule.otherwise, rule.for1, rule.for2, rule.for3, rule.for4};
    const Gift gift =
        size_t(passive.BuffTarget) < std::size(byTarget) ? byTarget[passive.BuffTarget] : rule.otherwise;
    const float bases[] = {0, exchange.rawDamage, exchange.attacker.roleInfo->attckNum,
                           exchange.target.roleInfo->attckNum};
    if (gift.to == AllEnemies) {
        // Each enemy has a roll of its own, on top of the one firePassives has already made. If a
        // roll succeeds half of the time, a given enemy is reached a quarter of the time.
        for (RoleBase &enemy : Targets(Group::ActiveEnemies))
            if (rolls(passive))
                admit(enemy, passive, rule.admission, bases[gift.base]);
    } else if (gift.to != Nobody) {
        admit(gift.to == A ? exchange.attacker : exchange.target, passive, rule.admission, bases[gift.base]);
    }
}

} // namespace passives
} // namespace

void firePassives(Occasion moment, const Exchange &exchange)
{
    using namespace passives;
    // Relies on the order of Occasion: moments before Struck belong to the attacker, the others to
    // the target. A new moment has to be inserted on the right side of it.
    RoleBase &owner = moment < Occasion::Struck ? exchange.attacker : exchange.target;
    const passives::Side struck = exchange.target.isHero() ? OnHero : OnEnemy;
    // The search does not stop at the first match: every rule that fits gets its tries. The
    // passives are not const because a try may disarm one.
    for (SkillData &passive : owner.PassiveSkills)
        for (const passives::Rule &rule : rules)
            if (rule.condition == passive.ConditionID && rule.moment == moment &&
                (rule.side == Either || rule.side == struck))
                for (int tries = rule.tries(passive, exchange); tries > 0; --tries)
                    if (rule.luck == Sure || rolls(passive))
                        give(rule, passive, exchange);
}

void fireDamageStages(RoleBase &owner, DamageStages form)
{
    RoleInfo &info = *owner.roleInfo;
    for (const SkillData &passive : owner.PassiveSkills) {
        // With 1000 HP and a ConditionNum of 10 a stage is 100 damage. The check for a stage above
        // zero also protects the division further down.
        const float stage = info.HP * float(passive.ConditionNum) / 100;
        if (passive.ConditionID != ByDamageTaken || !(stage > 0))
            continue;
        const float taken = info.curDamageSum, sinceLast = taken - info.preDamageSum;
        const bool isShaken = form == DamageStages::OfShakenBoss; // has neither a least nor a last stage
        // With a stage of 100, an unmoved boss needs more than 10 new damage, and only while the
        // sum noted last is below 100. The other forms need more than 100 new damage.
        const bool hasGrown = form == DamageStages::OfUnmovedBoss
                                  ? info.preDamageSum < stage && sinceLast > stage * 0.1f
                                  : sinceLast > stage;
        // Unless the boss is shaken, stages end at eleven times their size: with a stage of 100,
        // nothing more is given from 1100 damage on.
        if (!hasGrown || !(isShaken || taken < 11 * stage))
            continue;

        // Ten for each whole stage: 250 damage at a stage of 100 gives 20. The least of 10 matters
        // for an unmoved boss, who can fire before one stage is full, and the bound of 1e6 keeps
        // the conversion to int in range.
        const int percentage = std::max(isShaken ? 0 : 10, int(std::min(taken / stage, 1e6f)) * 10);
        owner.addBuffToList(Buff(passive.BuffID, passive.BuffRound, 0, true, percentage), true, !isShaken,
                            !isShaken);
        // Noted inside the loop, so a later passive in the same call measures from this sum and
        // finds no new damage.
        info.preDamageSum = taken;
        if (form == DamageStages::OfHero)
            MDebug::Log(info.curDamageSum, info.preDamageSum);
    }
}

void rearmPassives(RoleBase &healed)
{
    const RoleInfo &info = *healed.roleInfo;
    const auto isMet = [&](const SkillData &passive) {
        return passive.ConditionID == WhenHealedUp &&
               info.curHp / info.HP > float(passive.ConditionArgu) / 100;
    };
    // One WhenHealedUp passive past its mark is enough to arm all WhenLowOnHp ones. With a
    // ConditionArgu of 50, 501 of 1000 hit points suffice and 500 do not. The |= never disarms a
    // passive.
    if (std::ranges::any_of(healed.PassiveSkills, isMet))
        for (SkillData &passive : healed.PassiveSkills)
            passive.noTrg |= passive.ConditionID == WhenLowOnHp || isMet(passive);
}

void answerHarmfulBuff(RoleBase &owner)
{
    // Each passive rolls for itself, so a single call can bring several buffs or none.
    for (const SkillData &passive : owner.PassiveSkills)
        if (passive.ConditionID == WhenCursed && passives::rolls(passive))
            owner.addBuffToList(Buff(passive.BuffID, passive.BuffRound));
}

} // namespace combat
