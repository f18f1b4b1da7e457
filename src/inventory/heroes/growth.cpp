// How heroes grow: by experience up to the level that their stars allow, star by star, and above level 60 by
// breaking through.
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/text/numbers.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "inventory/heroes/role_data_manager.h"
#include "inventory/heroes/skin_data_manager.h"
#include "inventory/inventory_events.h"
#include "inventory/save_datas.h"
#include "inventory/stats.h"

using Hero = RoleDataManager::Hero;

static constexpr int highestQuality = 6, firstBreakLevel = 60, lastBreakLevel = 80;

// --- What a hero is worth

std::shared_ptr<const RoleQuality> RoleDataManager::getRoleQualityData(const HeroData &role)
{
    return DataManager::RoleQualityDatas.find(&RoleQuality::Level, role.Quality);
}

std::shared_ptr<const RoleQuality> RoleDataManager::getRoleQualityData(int quality)
{
    return DataManager::RoleQualityDatas.find(&RoleQuality::Level, std::min(quality, highestQuality));
}

// Most skins are only looks; these fight with values of their own.
static bool hasOwnStats(int skinId)
{
    return skinId == 5132 || (skinId >= 5136 && skinId <= 5140);
}

FightAttribute RoleDataManager::getRoleAttribute(const HeroData &role, int level, int quality)
{
    return getRoleAttribute(hasOwnStats(role.RoleID) ? role.RoleID : baseIdOf(role), level, quality);
}

FightAttribute RoleDataManager::getRoleAttribute(int baseId, int level, int quality)
{
    const Row row = FindRoleNotClone(baseId);
    return row ? grownStats(*row, level, quality) : FightAttribute();
}

void RoleDataManager::showGrowth(HeroData &role)
{
    setMainStats(role, getRoleAttribute(role, role.Level, role.Quality),
                 1 + SkinDataManager::Instance().getSkinFulllAttributeBonus(role.RoleID));
}

int RoleDataManager::GetRoleDatePower(HeroData &role)
{
    return role.CurrentPower();
}

FightAttribute RoleDataManager::GetPVPFightAttribute(const HeroData &, int)
{
    const FightAttribute none;
    MDebug::Log(none.HP);
    return none;
}

int RoleDataManager::getOpenRuneHole(const HeroData &role)
{
    return int(std::ranges::count_if(runeHoleLevels, [&](int level) { return role.Level >= level; }));
}

Hero RoleDataManager::getBossData(int id, int quality, int level)
{
    if (quality < 1) {
        MDebug::LogError("品质太低了");
        return nullptr;
    }
    const Hero boss = FindRole(id);
    if (!boss)
        return nullptr;
    setInitialSkills(*boss);
    boss->Quality = 1;
    raiseQuality(*boss, quality);
    boss->Quality = quality;
    boss->Level = level;
    setMainStats(*boss, grownStats(*boss, level, quality));
    return boss;
}

// --- Saving

void RoleDataManager::keepForm(const HeroData &role)
{
    const Hero form = FindSkinInfo(role.RoleID);
    if (!form)
        return;
    form->Level = role.Level;
    form->RoleExp = role.RoleExp;
    form->breakExp = role.breakExp;
    form->Quality = role.Quality;
    SaveDatas::Instance().SaveSkinInfo();
}

void RoleDataManager::save(HeroData &role, bool send)
{
    SaveDatas &saves = SaveDatas::Instance();
    send ? saves.SaveRole(role) : saves.SaveRoleInCache(role);
    if (hasForms(role) && FindRoleInRolelist(role).get() == &role) // a borrowed hero leaves nothing behind
        keepForm(role);
}

void RoleDataManager::saveGrowth(HeroData &role, bool send)
{
    SortRoleList();
    save(role, send);
}

// --- Levels

int RoleDataManager::getRoleLevelUpExp(const HeroData &role)
{
    return role.Level >= role.MaxLevel() ? 0 : DataManager::RoleLevelUpExp.at(role.Level);
}

int RoleDataManager::getNeedExp(const HeroData &role)
{
    int needed = -role.RoleExp;
    for (int level = role.Level; level < role.MaxLevel(); ++level)
        needed += DataManager::RoleLevelUpExp.at(level);
    return needed;
}

std::pair<int, int> RoleDataManager::PreGetLevel(const HeroData &role, int exp)
{
    int level = role.Level, left = role.RoleExp + exp;
    while (level < std::min(role.MaxLevel(), firstBreakLevel) &&
           left >= DataManager::RoleLevelUpExp.at(level))
        left -= DataManager::RoleLevelUpExp.at(level++);
    return {level, left};
}

void RoleDataManager::AddExp(HeroData &role, int exp, bool send)
{
    if (role.Level >= role.MaxLevel()) {
        role.RoleExp = 0;
    } else if (getNeedExp(role) >= 1) {
        role.RoleExp += exp;
        save(role, send);
    }
}

void RoleDataManager::LevelUp(HeroData &role, bool send)
{
    if (role.Level >= role.MaxLevel() || role.RoleExp < getRoleLevelUpExp(role))
        return;
    while (role.Level < role.MaxLevel() && role.RoleExp >= getRoleLevelUpExp(role)) {
        role.RoleExp -= getRoleLevelUpExp(role);
        ++role.Level;
    }
    if (role.Level >= role.MaxLevel())
        role.RoleExp = 0;
    showGrowth(role);
    saveGrowth(role, send);
}

void RoleDataManager::AddLevelUp(HeroData &role, int count)
{
    LevelUpTo(role, role.Level + count);
}

void RoleDataManager::LevelUpTo(HeroData &role, int level)
{
    role.RoleExp = 0;
    role.Level = std::max(role.Level, std::min(level, role.MaxLevel())); // who broke through stays above
    showGrowth(role);
    saveGrowth(role);
}

// --- Stars

int RoleDataManager::getQualityUpGold(const HeroData &role)
{
    static constexpr int QualityUpGold[] = {20000, 40000, 100000, 200000, 400000};
    return role.Quality >= 1 && role.Quality < highestQuality ? QualityUpGold[role.Quality - 1] : 0;
}

std::pair<int, int> RoleDataManager::getQualityUpMat(const HeroData &role)
{
    return {getNumofDebris(role), role.Quality * 1000};
}

bool RoleDataManager::CanQualityUp(const HeroData &role)
{
    const auto quality = getRoleQualityData(role);
    return quality && role.Quality < highestQuality && getNumofDebris(role) > quality->Need;
}

void RoleDataManager::QualityUp(HeroData &role)
{
    raiseQuality(role, role.Quality + 1);
    showGrowth(role);
    MDebug::LogError("-hp-", role.HP);
    giveSkinOfStars(role);
    saveGrowth(role);
    InventoryEvents::powerChanged(&role);
    InventoryEvents::heroGotStar(role.RoleID);
    if (const Hero form = hasForms(role) ? FindSkinInfo(role.RoleID) : nullptr)
        MDebug::Log(toText(form->Quality) + ':' + toText(role.Quality));
    InventoryEvents::heroGrew(role.Quality, role.Level);
}

// One hero earns its second skin.
void RoleDataManager::giveSkinOfStars(const HeroData &role)
{
    if (baseIdOf(role) == 5029 && role.Quality >= 5 && role.skins.size() > 1 &&
        !FindSkin(role.skins[1])->isOwn)
        BuySkin(role, 1);
}

// --- Breaking through

const HeroBreakClass &RoleDataManager::GetBreakData(int level)
{
    static const HeroBreakClass none;
    const size_t row = size_t(level - firstBreakLevel);
    return level >= firstBreakLevel && level < lastBreakLevel && row < DataManager::heroBreak.size()
               ? *DataManager::heroBreak[row]
               : none;
}

int RoleDataManager::GetBreakNeedExp(int level)
{
    return GetBreakData(level).NeedExp;
}

int RoleDataManager::GetBreakNeedDebris(const HeroData &role)
{
    return GetBreakData(role.Level).Debris;
}

bool RoleDataManager::HeroBreak(int id, int exp)
{
    const Hero role = FindRoleInRolelist(id);
    if (!role || role->Level < firstBreakLevel || role->Level >= lastBreakLevel)
        return false;
    role->breakExp += exp;
    const bool isThrough = role->breakExp >= GetBreakNeedExp(role->Level);
    if (isThrough) {
        role->breakExp = 0;
        ++role->Level;
        showGrowth(*role);
    }
    saveGrowth(*role);
    return isThrough;
}

// --- For the buttons of test builds

void RoleDataManager::TestBreak(HeroData &role)
{
    role.Level = lastBreakLevel;
    showGrowth(role);
    saveGrowth(role);
}

void RoleDataManager::TestToMaxLevel(HeroData &role)
{
    if (role.Quality < highestQuality) {
        raiseQuality(role, highestQuality);
        giveSkinOfStars(role);
        return;
    }
    role.Level = role.Level < firstBreakLevel ? firstBreakLevel : lastBreakLevel;
    showGrowth(role);
    saveGrowth(role);
}
