// What a hero is worth in a fight with all that it has and wears, and the one number that windows show for
// it.
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skin_data_manager.h"
#include "inventory/heroes/skins.h"
#include "inventory/heroes/ties_data_manager.h"
#include "inventory/stats.h"

using Hero = HeroRows::Hero;
using Stat = float FightAttribute::*;

static constexpr Stat mainStats[] = {&FightAttribute::HP, &FightAttribute::Attack,
                                     &FightAttribute::PhysicsDefense, &FightAttribute::MagicDefense};

static bool isMain(Stat stat)
{
    return std::ranges::count(mainStats, stat) > 0;
}

static FightAttribute baseOf(const HeroData &hero)
{
    return HeroGrowth::getRoleAttribute(hero, hero.Level, hero.Quality);
}

// --- What comes on top of the hero itself

// Zecters and cards are worth percents of the hero with its equipment and its runes.
static FightAttribute bonusOf(const HeroData &hero, const FightAttribute &cards, bool includeTies)
{
    const FightAttribute base = baseOf(hero), zecter = WornStats::zecter(hero),
                         equipment = WornStats::equipment(hero), runes = WornStats::runes(hero);
    FightAttribute bonus = includeTies ? TiesDataManager::GetFightAttribute(hero) : FightAttribute();
    for (const Stat stat : FightAttribute::all) {
        const float share = zecter.*stat / 100 + cards.*stat / 100;
        const float sum = base.*stat + equipment.*stat + runes.*stat;
        bonus.*stat += runes.*stat + (equipment.*stat + sum * share);
    }
    return bonus;
}

FightAttribute DataManager::getExternalAttribute(const HeroData &hero, bool includeTies)
{
    return bonusOf(hero, WornStats::cards(hero.cards), includeTies);
}

FightAttribute DataManager::getExternalAttributeInRole(const HeroData &hero, bool includeTies)
{
    return bonusOf(hero, WornStats::equippedCards(), includeTies);
}

// --- All together

// The main stats grow with the skin, and each stat with its gems. Cooldown counts in thirtieths.
static FightAttribute total(const FightAttribute &bonus, const FightAttribute &base, float skinBonus,
                            const FightAttribute &gems = {})
{
    FightAttribute sum;
    for (const Stat stat : FightAttribute::all)
        sum.*stat = bonus.*stat + (1 + (isMain(stat) ? skinBonus : 0) + gems.*stat) * base.*stat;
    sum.ColdDown /= 30;
    return sum;
}

// Fighters of the arena have half of it, but hit and move as they would elsewhere.
static FightAttribute halved(const FightAttribute &bonus, const FightAttribute &base)
{
    FightAttribute sum;
    for (const Stat stat : FightAttribute::all)
        sum.*stat = (bonus.*stat + base.*stat) * 0.5f;
    sum.CritChance = bonus.CritChance + base.CritChance;
    sum.Speed = bonus.Speed + base.Speed;
    sum.ColdDown = (bonus.ColdDown + base.ColdDown) / 60;
    return sum;
}

FightAttribute DataManager::getFightAttribute(const HeroData &hero, bool intoRole, bool includeTies)
{
    const FightAttribute bonus = getExternalAttribute(hero, includeTies), base = baseOf(hero);
    return intoRole ? halved(bonus, base)
                    : total(bonus, base, SkinDataManager::Instance().getSkinFulllAttributeBonus(hero.RoleID));
}

// What the gems in the skin that the hero wears add, as fractions of its own values.
static FightAttribute gemsOf(const HeroData &hero)
{
    static constexpr Stat byId[] = {&FightAttribute::Attack,       &FightAttribute::HP,
                                    &FightAttribute::Dodge,        &FightAttribute::PhysicsDefense,
                                    &FightAttribute::MagicDefense, &FightAttribute::CritChance,
                                    &FightAttribute::CritDamage};
    FightAttribute sum;
    const auto owner = HeroRoster::Instance().FindRoleInRolelist(hero.RoleID);
    if (!owner)
        return sum;
    const auto place = std::ranges::find(owner->skins, hero.RoleID) - owner->skins.begin();
    const auto gems = owner->skinEquipmentDic.find(int(place));
    if (gems == owner->skinEquipmentDic.end())
        return sum;
    for (const auto &[slot, gem] : gems->second)
        for (const auto &[id, value] : gem ? gem->Attribute : std::vector<AttributeSaveData>())
            if (id >= 1 && id <= int(std::size(byId)))
                sum.*byId[id - 1] += value;
    return sum;
}

FightAttribute DataManager::getFightAttributeForpower(const HeroData &hero, bool, bool includeTies)
{
    return total(getExternalAttribute(hero, includeTies), baseOf(hero),
                 SkinDataManager::Instance().getSkinFulllAttributeBonus(hero.RoleID), gemsOf(hero));
}

FightAttribute DataManager::getFightAttributeForpowerWithSkinLevel(const HeroData &hero, int SkinID,
                                                                   int skinLevel, bool isPVP,
                                                                   bool includeTies)
{
    const auto form = hasForms(hero) && !isPVP ? HeroSkins::FindSkinInfo(SkinID) : nullptr;
    const HeroData &grown = form ? *form : hero;
    return total(getExternalAttribute(hero, includeTies),
                 HeroGrowth::getRoleAttribute(hero, grown.Level, grown.Quality),
                 SkinDataManager::Instance().getSkinFullAttributeBonusWithLevel(SkinID, skinLevel));
}

// --- The power

// The last digit depends on the order of the sums.
static int powerOf(const FightAttribute &stats)
{
    float power = stats.HP * 0.04f + stats.Attack;
    power += (stats.PhysicsDefense + stats.MagicDefense) * 13;
    power += stats.CritDamage * 3;
    power += (stats.Dodge + stats.CritChance) * 13;
    power += stats.IgnoreDefense * 13;
    power += (stats.AntiPd + stats.AntiMd) * 13;
    power += (stats.AntiCri + stats.HitRate + stats.ColdDown * 30) * 15;
    power += stats.AntiIgoD * 24;
    power += stats.AntiCriDmg * 11;
    return int(std::clamp(power, 0.f, 2e9f));
}

int HeroData::CalculatePower()
{
    return powerOf(DataManager::Instance().getFightAttributeForpower(*this, false, true));
}

int HeroData::CurrentPower()
{
    return currentPower = CalculatePower();
}

// What was reckoned last, not what the hero has just become: a rise is measured from it.
void HeroData::SetLastPower()
{
    const auto [known, isNew] = HubState::lastPowerDic.try_emplace(baseIdOf(*this));
    if (currentPower == 0)
        currentPower = isNew ? CalculatePower() : known->second;
    known->second = currentPower;
}

int HeroData::lastPower() const
{
    return HubState::lastPowerDic.at(baseIdOf(*this));
}

int HeroGrowth::CalculatePowerWithSkinLevel(int skinId, int skinLevel)
{
    const Hero hero = HeroRoster::Instance().FindRoleInRolelist(skinId);
    if (!hero)
        return 0;
    const FightAttribute stats =
        DataManager::Instance().getFightAttributeForpowerWithSkinLevel(*hero, skinId, skinLevel, false, true);
    MDebug::Log(stats.HP);
    return powerOf(stats);
}
