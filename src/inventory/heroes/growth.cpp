#include "inventory/heroes/growth.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/text/numbers.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/power_news.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skills.h"
#include "inventory/heroes/skin_data_manager.h"
#include "inventory/heroes/skins.h"
#include "inventory/inventory_events.h"
#include "inventory/item_data_manager.h"
#include "inventory/save_datas.h"
#include "inventory/stats.h"

using Hero = HeroRows::Hero;

static constexpr int mostStars = 6, firstBreakLevel = 60, lastBreakLevel = 80;

// --- What a hero is worth

std::shared_ptr<const RoleQuality> HeroGrowth::getRoleQualityData(const HeroData &hero)
{
    return DataManager::RoleQualityDatas.find(&RoleQuality::Level, hero.Quality);
}

std::shared_ptr<const RoleQuality> HeroGrowth::getRoleQualityData(int stars)
{
    return DataManager::RoleQualityDatas.find(&RoleQuality::Level, std::min(stars, mostStars));
}

// Most skins are only looks; these fight with values of their own.
static bool hasOwnStats(int skinId)
{
    return skinId == 5132 || (skinId >= 5136 && skinId <= 5140);
}

FightAttribute HeroGrowth::getRoleAttribute(const HeroData &hero, int level, int stars)
{
    return getRoleAttribute(hasOwnStats(hero.RoleID) ? hero.RoleID : baseIdOf(hero), level, stars);
}

FightAttribute HeroGrowth::getRoleAttribute(int baseId, int level, int stars)
{
    const HeroRows::Row row = HeroRows::FindRoleNotClone(baseId);
    return row ? grownStats(*row, level, stars) : FightAttribute();
}

void HeroGrowth::showGrowth(HeroData &hero)
{
    setMainStats(hero, getRoleAttribute(hero, hero.Level, hero.Quality),
                 1 + SkinDataManager::Instance().getSkinFulllAttributeBonus(hero.RoleID));
}

int HeroGrowth::GetRoleDatePower(HeroData &hero)
{
    return hero.CurrentPower();
}

FightAttribute HeroGrowth::GetPVPFightAttribute(const HeroData &, int)
{
    const FightAttribute none;
    MDebug::Log(none.HP);
    return none;
}

int HeroGrowth::getOpenRuneHole(const HeroData &hero)
{
    return int(std::ranges::count_if(runeHoleLevels, [&](int level) { return hero.Level >= level; }));
}

// --- Fragments

std::shared_ptr<ItemData> HeroGrowth::getDebrisOfRole(const HeroData &hero)
{
    const auto debris = ItemDataManager::Instance().getItemFormPackage(hero.DebrisID);
    return debris ? debris : ItemDataManager::CreateItem(hero.DebrisID);
}

int HeroGrowth::getNumofDebris(const HeroData &hero)
{
    return ItemDataManager::Instance().getItemAmount(hero.DebrisID);
}

int HeroGrowth::getCommonDribesNumer(const HeroData &hero)
{
    const HeroRows::Row row = HeroRows::FindRoleNotClone(hero.RoleID);
    const auto quality = row ? getRoleQualityData(*row) : nullptr;
    return quality ? quality->Sell : 0;
}

// --- Levels

int HeroGrowth::getRoleLevelUpExp(const HeroData &hero)
{
    return hero.Level >= hero.MaxLevel() ? 0 : DataManager::RoleLevelUpExp.at(hero.Level);
}

int HeroGrowth::getNeedExp(const HeroData &hero)
{
    int needed = -hero.RoleExp;
    for (int level = hero.Level; level < hero.MaxLevel(); ++level)
        needed += DataManager::RoleLevelUpExp.at(level);
    return needed;
}

std::pair<int, int> HeroGrowth::PreGetLevel(const HeroData &hero, int exp)
{
    int level = hero.Level, left = hero.RoleExp + exp;
    while (level < std::min(hero.MaxLevel(), firstBreakLevel) &&
           left >= DataManager::RoleLevelUpExp.at(level))
        left -= DataManager::RoleLevelUpExp.at(level++);
    return {level, left};
}

void HeroGrowth::AddExp(HeroData &hero, int exp, bool send)
{
    if (hero.Level >= hero.MaxLevel()) {
        hero.RoleExp = 0;
    } else if (getNeedExp(hero) >= 1) {
        hero.RoleExp += exp;
        HeroRoster::Instance().save(hero, send);
    }
}

void HeroGrowth::LevelUp(HeroData &hero, bool send)
{
    if (hero.Level >= hero.MaxLevel() || hero.RoleExp < getRoleLevelUpExp(hero))
        return;
    while (hero.Level < hero.MaxLevel() && hero.RoleExp >= getRoleLevelUpExp(hero)) {
        hero.RoleExp -= getRoleLevelUpExp(hero);
        ++hero.Level;
    }
    if (hero.Level >= hero.MaxLevel())
        hero.RoleExp = 0;
    showGrowth(hero);
    HeroRoster::Instance().saveGrowth(hero, send);
}

void HeroGrowth::AddLevelUp(HeroData &hero, int count)
{
    LevelUpTo(hero, hero.Level + count);
}

void HeroGrowth::LevelUpTo(HeroData &hero, int level)
{
    hero.RoleExp = 0;
    hero.Level = std::max(hero.Level, std::min(level, hero.MaxLevel())); // who broke through stays above
    showGrowth(hero);
    HeroRoster::Instance().saveGrowth(hero);
}

// --- Stars

void HeroGrowth::raiseStarsTo(HeroData &hero, int stars)
{
    while (hero.Quality < std::min(stars, 6)) {
        ++hero.Quality;
        HeroSkills::addSkill(hero);
    }
}

// One hero earns its second skin.
static void giveSkinOfStars(const HeroData &hero)
{
    if (baseIdOf(hero) == 5029 && hero.Quality >= 5 && hero.skins.size() > 1 &&
        !HeroSkins::FindSkin(hero.skins[1])->isOwn)
        HeroSkins::BuySkin(hero, 1);
}

int HeroGrowth::getQualityUpGold(const HeroData &hero)
{
    static constexpr int QualityUpGold[] = {20000, 40000, 100000, 200000, 400000};
    return hero.Quality >= 1 && hero.Quality < mostStars ? QualityUpGold[hero.Quality - 1] : 0;
}

std::pair<int, int> HeroGrowth::getQualityUpMat(const HeroData &hero)
{
    return {getNumofDebris(hero), hero.Quality * 1000};
}

bool HeroGrowth::CanQualityUp(const HeroData &hero)
{
    const auto quality = getRoleQualityData(hero);
    return quality && hero.Quality < mostStars && getNumofDebris(hero) > quality->Need;
}

void HeroGrowth::QualityUp(HeroData &hero)
{
    raiseStarsTo(hero, hero.Quality + 1);
    showGrowth(hero);
    MDebug::LogError("-hp-", hero.HP);
    giveSkinOfStars(hero);
    HeroRoster::Instance().saveGrowth(hero);
    PowerNews::ShowPower(&hero);
    InventoryEvents::heroGotStar(hero.RoleID);
    if (const Hero form = hasForms(hero) ? HeroSkins::FindSkinInfo(hero.RoleID) : nullptr)
        MDebug::Log(toText(form->Quality) + ':' + toText(hero.Quality));
    InventoryEvents::heroGrew(hero.Quality, hero.Level);
}

// --- Breaking through

const HeroBreakClass &HeroGrowth::GetBreakData(int level)
{
    static const HeroBreakClass none;
    const size_t row = size_t(level - firstBreakLevel);
    return level >= firstBreakLevel && level < lastBreakLevel && row < DataManager::heroBreak.size()
               ? *DataManager::heroBreak[row]
               : none;
}

int HeroGrowth::GetBreakNeedExp(int level)
{
    return GetBreakData(level).NeedExp;
}

int HeroGrowth::GetBreakNeedDebris(const HeroData &hero)
{
    return GetBreakData(hero.Level).Debris;
}

bool HeroGrowth::HeroBreak(int id, int exp)
{
    const Hero hero = HeroRoster::Instance().FindRoleInRolelist(id);
    if (!hero || hero->Level < firstBreakLevel || hero->Level >= lastBreakLevel)
        return false;
    hero->breakExp += exp;
    const bool isThrough = hero->breakExp >= GetBreakNeedExp(hero->Level);
    if (isThrough) {
        hero->breakExp = 0;
        ++hero->Level;
        showGrowth(*hero);
    }
    HeroRoster::Instance().saveGrowth(*hero);
    return isThrough;
}

// --- For the buttons of test builds

void HeroGrowth::TestBreak(HeroData &hero)
{
    hero.Level = lastBreakLevel;
    showGrowth(hero);
    HeroRoster::Instance().saveGrowth(hero);
}

void HeroGrowth::TestToMaxLevel(HeroData &hero)
{
    if (hero.Quality < mostStars) {
        raiseStarsTo(hero, mostStars);
        giveSkinOfStars(hero);
        return;
    }
    hero.Level = hero.Level < firstBreakLevel ? firstBreakLevel : lastBreakLevel;
    showGrowth(hero);
    HeroRoster::Instance().saveGrowth(hero);
}
