/*
 * Keeps the list of the player's heroes: finds entries in it, turns them into owned ones, orders
 * them and picks sublists for windows. Look-ups lead back to the base id, so a hero is found
 * whatever skin it wears, and they hand out the shared entry itself, not a copy. Winning a hero,
 * by gift or by fragments, goes through RoleActivation to win, which sets up the entry, then sorts
 * and saves. The order depends on ownership, stars, level and fragments, so a change of these
 * calls for SortRoleList.
 */
#include "inventory/heroes/roster.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/heroes/skills.h"
#include "inventory/heroes/skin_data_manager.h"
#include "inventory/heroes/skin_rules.h"
#include "inventory/heroes/skins.h"
#include "inventory/inventory_events.h"
#include "inventory/item_data_manager.h"
#include "inventory/items_manager.h"
#include "inventory/odds.h"
#include "inventory/save_datas.h"

using Hero = HeroRows::Hero;
using Heroes = HeroRoster::Heroes;

// --- Look-ups

Hero HeroRoster::FindRoleInRolelist(const HeroData &hero) const
{
    return FindRoleInRolelistForTies(baseIdOf(hero));
}

Hero HeroRoster::FindRoleInRolelist(int id) const
{
    // The row of a skin lists its hero first among its skins, so the id of a skin leads to the
    // same entry as that of the hero. An id without a row gives null.
    const HeroRows::Row row = HeroRows::FindRoleNotClone(id);
    return row ? FindRoleInRolelist(*row) : nullptr;
}

Hero HeroRoster::FindRoleInRolelistForTies(int baseId) const
{
    // RoleID would miss a hero in another skin, so the base id is compared.
    const auto hero = std::ranges::find(roleList, baseId, [](const Hero &hero) { return baseIdOf(*hero); });
    return hero == roleList.end() ? nullptr : *hero;
}

Hero HeroRoster::FindRoleInFightRoleList(int id) const
{
    // Compares the id of the skin that is worn, not the base id, and steps over empty places.
    for (const Hero &hero : fightRoleList)
        if (hero && hero->RoleID == id)
            return hero;
    return nullptr;
}

bool HeroRoster::IsOwnRole(int id) const
{
    const Hero hero = FindRoleInRolelist(id);
    return hero && hero->isOwn;
}

bool HeroRoster::CheckRoleOwnOrNot(const HeroData &hero) const
{
    const Hero entry = FindRoleInRolelist(hero);
    return entry && entry->isOwn;
}

Hero HeroRoster::getNewRole() const
{
    // A fresh copy of the table's row, so changes to it do not reach the roster.
    return roleList.empty() ? nullptr : HeroRows::FindRole(anyOf(roleList)->RoleID);
}

void HeroRoster::save(HeroData &hero, bool send)
{
    SaveDatas &saves = SaveDatas::Instance();
    send ? saves.SaveRole(hero) : saves.SaveRoleInCache(hero);
    if (hasForms(hero) && FindRoleInRolelist(hero).get() == &hero) // a borrowed hero leaves nothing behind
        HeroSkins::keepForm(hero);
}

void HeroRoster::saveGrowth(HeroData &hero, bool send)
{
    // Stars and level are part of the sort key, so growth can move the hero in the list.
    SortRoleList();
    save(hero, send);
}

// --- Heroes that are won

void HeroRoster::RoleActivation(const HeroData &hero, bool send)
{
    // The passed hero may be the entry itself or a copy; what is changed is the entry, and one
    // that is owned already stays as it is.
    const Hero entry = FindRoleInRolelist(hero);
    if (entry && !entry->isOwn)
        win(*entry, hero.Level, hero.Quality, send);
}

void HeroRoster::RoleActivation(int id, int level, int stars)
{
    const Hero entry = FindRoleInRolelist(id);
    if (!entry)
        return;
    if (!entry->isOwn) {
        win(*entry, level, stars, true);
    } else if (entry->Quality < stars) { // who has the hero already gains its stars
        HeroGrowth::raiseStarsTo(*entry, stars);
        HeroGrowth::showGrowth(*entry);
        saveGrowth(*entry);
    }
}

void HeroRoster::win(HeroData &hero, int level, int stars, bool send)
{
    // Level, skills and stars are set before the power is reckoned, because CurrentPower reads
    // them from the hero and keeps the result in currentPower.
    hero.isOwn = true;
    hero.Level = level;
    HeroSkills::setInitialSkills(hero);
    HeroGrowth::raiseStarsTo(hero, stars);
    HeroGrowth::showGrowth(hero);
    MDebug::LogError("add:", SkinDataManager::Instance().getSkinFulllAttributeBonus(hero.RoleID));
    hero.CurrentPower(); // he comes with it: that is no rise
    SetHeroNew(hero, true);
    saveGrowth(hero, send);
    InventoryEvents::heroGrew(hero.Quality, hero.Level);
}

void HeroRoster::SetHeroNew(HeroData &hero, bool isNew)
{
    hero.IsNewRole = isNew;
    // No hero has the id -1, so SortRoleList then moves nobody forward as the newest.
    NewestRoleID = isNew ? hero.RoleID : -1;
    if (!isNew)
        SortRoleList();
    save(hero);
}

// --- The order

template<class Wanted> static void toFront(Heroes &heroes, const Wanted &isWanted)
{
    // Each hit moves to the very front and those before it shift by one, so the wanted ones end up
    // in reverse: from A B C D with B and D wanted comes first B A C D, then D B A C.
    for (auto hero = heroes.begin(); hero != heroes.end(); ++hero)
        if (isWanted(**hero))
            std::rotate(heroes.begin(), hero, hero + 1);
}

// Heroes that can be called come first, then the newest one, then the strongest.
void HeroRoster::SortRoleList()
{
    // False sorts before true, hence the negated flags; the minus signs put more stars and higher
    // levels first. The base id settles ties, as this sort does not keep equal elements in their
    // order.
    std::ranges::sort(roleList, {}, [](const Hero &hero) {
        return std::tuple(!hero->IsNewRole, !hero->isOwn, -hero->Quality, -hero->Level, baseIdOf(*hero));
    });
    toFront(roleList, [&](const HeroData &hero) { return hero.RoleID == NewestRoleID; });
    // Must be the last move, since what is moved last stands in front.
    toFront(roleList, [&](const HeroData &hero) { return CanBeCompound(hero); });
}

// --- Fragments

bool HeroRoster::CanBeCompound(const HeroData &hero) const
{
    // Ownership and need are read from the roster's entry, as the passed hero may be a copy. A
    // need of 10 is met by exactly 10 fragments.
    const Hero entry = FindRoleInRolelist(hero);
    const auto quality = entry ? HeroGrowth::getRoleQualityData(*entry) : nullptr;
    return quality && !entry->isOwn && HeroGrowth::getNumofDebris(hero) >= quality->Need;
}

void HeroRoster::RoleCompound(const HeroData &hero)
{
    // This check also guarantees that the entry and its quality data exist, which are used below
    // without another test.
    if (!CanBeCompound(hero))
        return;
    const Hero entry = FindRoleInRolelist(hero);
    ItemsManager::Instances().UseItem(
        entry->DebrisID, HeroGrowth::getRoleQualityData(*entry)->Need, [&] { RoleActivation(*entry, true); },
        {}, LPayReason::购买物品, entry->RoleID);
}

std::shared_ptr<HeroData> ItemDataManager::getRoleOfDebris(const ItemData &debris) const
{
    constexpr int heroFragment = 5;
    if (debris.ItemType != heroFragment) {
        MDebug::LogError("这个不是碎片");
        return nullptr;
    }
    const Heroes &heroes = HeroRoster::Instance().roleList;
    // Searches unowned heroes too, since the roster holds both.
    const auto hero = std::ranges::find(heroes, debris.ItemID,
                                        [](const Hero &each) { return SkinRules::fragmentOf(*each); });
    return hero == heroes.end() ? nullptr : *hero;
}

int ItemDataManager::getExpCardNumber(const HeroData &hero, const ItemData &chip) const
{
    int count = 0;
    // Counts cards until the need is exceeded or the cards run out: for a need of 250 and cards of
    // 100 it goes 250, 150, 50, -50 and gives 3. A card's value counts as at least 1, so the need
    // shrinks with each step.
    for (int64_t needed = HeroGrowth::getNeedExp(hero); count < chip.Amount && needed >= 0;
         needed -= std::max(chip.Value, 1))
        ++count;
    return count;
}

// --- Lists

void HeroRoster::ChangePlace(int m, int n)
{
    MDebug::LogError(std::string(20, '!'));
    // A place outside the list makes at() throw; a negative one becomes a huge size_t and does so
    // too.
    std::swap(fightRoleList.at(size_t(m)), fightRoleList.at(size_t(n)));
}

template<class Wanted> static Heroes filtered(const Heroes &heroes, const Wanted &isWanted)
{
    // The new list shares its heroes with the old one: a change to one of them shows in both.
    Heroes wanted;
    std::ranges::copy_if(heroes, std::back_inserter(wanted),
                         [&](const Hero &hero) { return isWanted(*hero); });
    return wanted;
}

std::optional<Heroes> HeroRoster::ScreenShowRole(const Heroes &heroes, AttributeEnum kind, int value)
{
    switch (kind) {
    case AttributeEnum::RoleAttackType:
        return filtered(heroes, [=](const HeroData &hero) { return hero.AttackType == value; });
    case AttributeEnum::RoleIsOwn:
        return filtered(heroes, [](const HeroData &hero) { return hero.isOwn; });
    default:
        // No value at all, which differs from an empty list, where the kind is known but no hero
        // fits.
        return {};
    }
}

std::optional<Heroes> HeroRoster::ScreenRole(AttributeEnum kind, int value) const
{
    switch (kind) {
    case AttributeEnum::RoleQuality:
        return filtered(roleList, [=](const HeroData &hero) { return hero.Quality == value; });
    case AttributeEnum::RoleSpecies:
        return filtered(roleList, [=](const HeroData &hero) { return hero.Species == value; });
    case AttributeEnum::RoleSkin: {
        // The first skin is the hero's own look, so only from two on is there one to choose. The
        // value is not used for this kind.
        Heroes skinned = filtered(roleList, [](const HeroData &hero) { return hero.skins.size() > 1; });
        std::ranges::sort(skinned, {},
                          [](const Hero &hero) { return std::pair(!hero->isOwn, baseIdOf(*hero)); });
        return skinned;
    }
    default:
        return ScreenShowRole(roleList, kind, value);
    }
}

Heroes HeroRoster::getShowRoleList() const
{
    Heroes shown;
    for (int id = HeroRows::lastHero; id >= HeroRows::firstHero; --id)
        if (const Hero hero = HeroRows::FindRole(id)) {
            // FindRole gives copies, so the stars and level set here do not touch the roster.
            // Ownership has to be fetched from there.
            hero->isOwn = IsOwnRole(id);
            hero->Quality = 6;
            hero->Level = 60;
            shown.push_back(hero);
        }
    return shown;
}

Heroes HeroRoster::CanUseInWorldBoss(int level) const
{
    return filtered(roleList, [=](const HeroData &hero) { return hero.isOwn && hero.Level >= level; });
}

std::vector<std::string> HeroRoster::getHeadIconList() const
{
    std::vector<std::string> icons;
    // Ids up to lastHero are the heroes' own looks and follow the ownership of the hero; skins
    // above carry a flag of their own.
    for (const Hero &skin : skinList)
        if (skin->RoleID <= HeroRows::lastHero ? IsOwnRole(skin->RoleID) : skin->isOwn)
            icons.push_back(skin->RoleIcon);
    return icons;
}

std::string HeroRoster::GetVantheonInfo() const
{
    static constexpr int reported[] = {5006, 5014, 5018, 5019, 5025, 5026, 5029, 5036, 5040};
    std::vector<std::string> infos;
    // Owned or not, a listed hero is reported as base id, level and stars: 5006 at level 60 with 6
    // stars gives "5006-60-6".
    for (const Hero &hero : roleList)
        if (std::ranges::count(reported, baseIdOf(*hero)))
            infos.push_back(join(std::array{baseIdOf(*hero), hero->Level, hero->Quality}, "-"));
    return join(infos, ",");
}
