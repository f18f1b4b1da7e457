// Who the player's heroes are: the roster, how heroes come into it, and the lists that windows make of it.
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include "framework/text/language_manager.h"
#include "inventory/heroes/role_data_manager.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/heroes/skin_data_manager.h"
#include "inventory/heroes/skin_rules.h"
#include "inventory/inventory_events.h"
#include "inventory/item_data_manager.h"
#include "inventory/items_manager.h"
#include "inventory/odds.h"
#include "inventory/save_datas.h"

COMPONENT(RoleDataManager)

using Hero = RoleDataManager::Hero;
using Heroes = RoleDataManager::Heroes;

static constexpr int formedHero = 5040;

int baseIdOf(const HeroData &role)
{
    return role.skins.empty() ? role.RoleID : role.skins[0];
}

bool hasForms(const HeroData &role)
{
    return baseIdOf(role) == formedHero;
}

void RoleDataManager::created()
{
    Init();
    ItemDataManager::debrisChanged.listen(*this, [this](const ItemData &debris, bool came) {
        const auto role = std::ranges::find(roleList, debris.ItemID,
                                            [](const Hero &hero) { return SkinRules::fragmentOf(*hero); });
        if (!came || (role != roleList.end() && CanBeCompound(**role)))
            SortRoleList();
    });
}

// Heroes are shown with the bonus of their skin's level, so those levels come first; forms copy the hero.
void RoleDataManager::Init()
{
    beginRoster();
    readRoster();
    SkinInfoLsit = SaveDatas::Instance().ReadSkinInfoList();
    skinList = SaveDatas::Instance().ReadSkinList();
    CorrectForlanArchive();
    finishRoster();
}

Routine RoleDataManager::InitData()
{
    beginRoster();
    co_await nextFrame();
    readRoster();
    co_await nextFrame();
    skinList = SaveDatas::Instance().ReadSkinList();
    co_await nextFrame();
    MDebug::Log(SkinInfoLsit.size());
    finishRoster();
}

void RoleDataManager::beginRoster()
{
    fightRoleList.assign(3, nullptr);
    skinLevelList = SaveDatas::Instance().ReadSkinLevelList();
}

void RoleDataManager::readRoster()
{
    roleList = SaveDatas::Instance().ReadRoleList();
    SaveDatas::Instance().ClearHeroCardList(); // also heroes that are not the player's count, as partners
}

void RoleDataManager::finishRoster()
{
    MDebug::Log(skinLevelList.size());
    SortRoleList();
    for (const Hero &role : roleList)
        role->SetLastPower();
}

// The hero with forms has the stars of the form that it wears.
void RoleDataManager::CorrectForlanArchive()
{
    const Hero role = FindRoleInRolelistForTies(formedHero),
               form = role ? FindSkinInfo(role->RoleID) : nullptr;
    if (!form)
        return;
    role->Quality = form->Quality;
    addSkill(*role);
    showGrowth(*role);
}

// --- Look-ups

Hero RoleDataManager::FindRole(int id)
{
    const Row row = FindRoleNotClone(id);
    return row ? DataManager::Clone(*row) : nullptr;
}

RoleDataManager::Row RoleDataManager::FindRoleNotClone(int id)
{
    return DataManager::Roles.find(id);
}

Hero RoleDataManager::CreateRole(int id)
{
    const Hero role = FindRole(id);
    if (role)
        setInitialSkills(*role);
    return role;
}

Hero RoleDataManager::CreateRole(int id, int quality, int level)
{
    const Hero role = CreateRole(id);
    if (role) {
        role->Level = level;
        raiseQuality(*role, quality);
    }
    return role;
}

void RoleDataManager::raiseQuality(HeroData &role, int quality)
{
    while (role.Quality < std::min(quality, 6)) {
        ++role.Quality;
        addSkill(role);
    }
}

Hero RoleDataManager::FindRoleInRolelist(const HeroData &role) const
{
    return FindRoleInRolelistForTies(baseIdOf(role));
}

Hero RoleDataManager::FindRoleInRolelist(int id) const
{
    const Row row = FindRoleNotClone(id);
    return row ? FindRoleInRolelist(*row) : nullptr;
}

Hero RoleDataManager::FindRoleInRolelistForTies(int baseId) const
{
    const auto role = std::ranges::find(roleList, baseId, [](const Hero &role) { return baseIdOf(*role); });
    return role == roleList.end() ? nullptr : *role;
}

Hero RoleDataManager::FindRoleInFightRoleList(int id) const
{
    for (const Hero &role : fightRoleList)
        if (role && role->RoleID == id)
            return role;
    return nullptr;
}

bool RoleDataManager::IsOwnRole(int id) const
{
    const Hero role = FindRoleInRolelist(id);
    return role && role->isOwn;
}

bool RoleDataManager::CheckRoleOwnOrNot(const HeroData &role) const
{
    const Hero entry = FindRoleInRolelist(role);
    return entry && entry->isOwn;
}

Hero RoleDataManager::getNewRole() const
{
    return roleList.empty() ? nullptr : FindRole(anyOf(roleList)->RoleID);
}

std::shared_ptr<const EnemyData> RoleDataManager::getEnemyData(int id)
{
    return DataManager::Enemies.find(&EnemyData::RoleID, id);
}

Hero RoleDataManager::CreateHelpRole(int id, int level)
{
    const Hero role = FindRole(id);
    if (!role)
        return nullptr;
    role->Level = level;
    for (size_t slot = 0; slot < SkillSlot::shown; ++slot)
        role->ownSkills[slot] = SkillDataManager::CreateSkill(skillOfSlot(*role, slot));
    return role;
}

// --- Heroes that are won

void RoleDataManager::RoleActivation(const HeroData &role, bool send)
{
    const Hero entry = FindRoleInRolelist(role);
    if (entry && !entry->isOwn)
        win(*entry, role.Level, role.Quality, send);
}

void RoleDataManager::RoleActivation(int id, int level, int quality)
{
    const Hero entry = FindRoleInRolelist(id);
    if (!entry)
        return;
    if (!entry->isOwn) {
        win(*entry, level, quality, true);
    } else if (entry->Quality < quality) { // who has the hero already gains its stars
        raiseQuality(*entry, quality);
        showGrowth(*entry);
        saveGrowth(*entry);
    }
}

void RoleDataManager::win(HeroData &role, int level, int quality, bool send)
{
    role.isOwn = true;
    role.Level = level;
    setInitialSkills(role);
    raiseQuality(role, quality);
    showGrowth(role);
    MDebug::LogError("add:", SkinDataManager::Instance().getSkinFulllAttributeBonus(role.RoleID));
    SetHeroNew(role, true);
    saveGrowth(role, send);
    InventoryEvents::heroGrew(role.Quality, role.Level);
}

void RoleDataManager::SetHeroNew(HeroData &role, bool isNew)
{
    role.IsNewRole = isNew;
    NewestRoleID = isNew ? role.RoleID : -1;
    if (!isNew)
        SortRoleList();
    save(role);
}

// --- The order

template<class Wanted> static void toFront(Heroes &roles, const Wanted &isWanted)
{
    for (auto role = roles.begin(); role != roles.end(); ++role)
        if (isWanted(**role))
            std::rotate(roles.begin(), role, role + 1);
}

// Heroes that can be called come first, then the newest one, then the strongest.
void RoleDataManager::SortRoleList()
{
    std::ranges::sort(roleList, {}, [](const Hero &role) {
        return std::tuple(!role->IsNewRole, !role->isOwn, -role->Quality, -role->Level, baseIdOf(*role));
    });
    toFront(roleList, [&](const HeroData &role) { return role.RoleID == NewestRoleID; });
    toFront(roleList, [&](const HeroData &role) { return CanBeCompound(role); });
}

// --- Fragments

std::shared_ptr<ItemData> RoleDataManager::getDebrisOfRole(const HeroData &role)
{
    const auto debris = ItemDataManager::Instance().getItemFormPackage(role.DebrisID);
    return debris ? debris : ItemDataManager::CreateItem(role.DebrisID);
}

int RoleDataManager::getNumofDebris(const HeroData &role)
{
    return ItemDataManager::Instance().getItemAmount(role.DebrisID);
}

bool RoleDataManager::CanBeCompound(const HeroData &role) const
{
    const Hero entry = FindRoleInRolelist(role);
    const auto quality = entry ? getRoleQualityData(*entry) : nullptr;
    return quality && !entry->isOwn && getNumofDebris(role) >= quality->Need;
}

void RoleDataManager::RoleCompound(const HeroData &role)
{
    if (!CanBeCompound(role))
        return;
    const Hero entry = FindRoleInRolelist(role);
    ItemsManager::Instances().UseItem(
        entry->DebrisID, getRoleQualityData(*entry)->Need, [&] { RoleActivation(*entry, true); }, {},
        LPayReason::购买物品, entry->RoleID);
}

int RoleDataManager::getCommonDribesNumer(const HeroData &role)
{
    const Row row = FindRoleNotClone(role.RoleID);
    const auto quality = row ? getRoleQualityData(*row) : nullptr;
    return quality ? quality->Sell : 0;
}

std::shared_ptr<HeroData> ItemDataManager::getRoleOfDebris(const ItemData &debris) const
{
    constexpr int heroDebris = 5;
    if (debris.ItemType != heroDebris) {
        MDebug::LogError("这个不是碎片");
        return nullptr;
    }
    const Heroes &roles = RoleDataManager::Instance().roleList;
    const auto role = std::ranges::find(roles, debris.ItemID,
                                        [](const Hero &hero) { return SkinRules::fragmentOf(*hero); });
    return role == roles.end() ? nullptr : *role;
}

int ItemDataManager::getExpCardNumber(const HeroData &hero, const ItemData &chip) const
{
    int count = 0;
    for (int64_t needed = RoleDataManager::getNeedExp(hero); count < chip.Amount && needed >= 0;
         needed -= std::max(chip.Value, 1))
        ++count;
    return count;
}

// --- Lists

void RoleDataManager::ChangePlace(int m, int n)
{
    MDebug::LogError(std::string(20, '!'));
    std::swap(fightRoleList.at(size_t(m)), fightRoleList.at(size_t(n)));
}

template<class Wanted> static Heroes filtered(const Heroes &roles, const Wanted &isWanted)
{
    Heroes wanted;
    std::ranges::copy_if(roles, std::back_inserter(wanted),
                         [&](const Hero &role) { return isWanted(*role); });
    return wanted;
}

std::optional<Heroes> RoleDataManager::ScreenShowRole(const Heroes &roles, AttributeEnum kind, int value)
{
    switch (kind) {
    case AttributeEnum::RoleAttackType:
        return filtered(roles, [=](const HeroData &role) { return role.AttackType == value; });
    case AttributeEnum::RoleIsOwn:
        return filtered(roles, [](const HeroData &role) { return role.isOwn; });
    default:
        return {};
    }
}

std::optional<Heroes> RoleDataManager::ScreenRole(AttributeEnum kind, int value) const
{
    switch (kind) {
    case AttributeEnum::RoleQuality:
        return filtered(roleList, [=](const HeroData &role) { return role.Quality == value; });
    case AttributeEnum::RoleSpecies:
        return filtered(roleList, [=](const HeroData &role) { return role.Species == value; });
    case AttributeEnum::RoleSkin: {
        Heroes skinned = filtered(roleList, [](const HeroData &role) { return role.skins.size() > 1; });
        std::ranges::sort(skinned, {},
                          [](const Hero &role) { return std::pair(!role->isOwn, baseIdOf(*role)); });
        return skinned;
    }
    default:
        return ScreenShowRole(roleList, kind, value);
    }
}

Heroes RoleDataManager::getShowRoleList() const
{
    Heroes shown;
    for (int id = lastHero; id >= firstHero; --id)
        if (const Hero role = FindRole(id)) {
            role->isOwn = IsOwnRole(id);
            role->Quality = 6;
            role->Level = 60;
            shown.push_back(role);
        }
    return shown;
}

Heroes RoleDataManager::CanUseInWorldBoss(int level) const
{
    return filtered(roleList, [=](const HeroData &role) { return role.isOwn && role.Level >= level; });
}

std::vector<std::string> RoleDataManager::getHeadIconList() const
{
    std::vector<std::string> icons;
    for (const Hero &skin : skinList)
        if (skin->RoleID <= lastHero ? IsOwnRole(skin->RoleID) : skin->isOwn)
            icons.push_back(skin->RoleIcon);
    return icons;
}

std::string RoleDataManager::GetVantheonInfo() const
{
    static constexpr int reported[] = {5006, 5014, 5018, 5019, 5025, 5026, 5029, 5036, 5040};
    std::vector<std::string> infos;
    for (const Hero &role : roleList)
        if (std::ranges::count(reported, baseIdOf(*role)))
            infos.push_back(join(std::array{baseIdOf(*role), role->Level, role->Quality}, "-"));
    return join(infos, ",");
}

std::string RoleDataManager::GetRaceName(int race)
{
    static constexpr const char *names[] = {"kqe_219", "kqe_220", "kqe_221"};
    return race >= 1 && race <= 3 ? LanguageManager::GetText(names[race - 1]) : "";
}

const RoleDataManager::Sets &RoleDataManager::getEquipmentsCOmbination(const HeroData *role)
{
    equipmentsCombinations.clear();
    for (const auto &set : DataManager::EquipmentsCombinations)
        if (role && set->Hero == baseIdOf(*role))
            equipmentsCombinations.push_back(set);
    return equipmentsCombinations;
}
