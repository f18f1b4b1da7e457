/*
 * Raises skins to their next level for materials and gold, and sets power gems into the slots of a
 * skin or takes them out. The two meet in the skin's level, which selects the row with the costs
 * and also decides how many slots are open. A gem moves between the loose list and the
 * `skinEquipmentDic` of the skin's hero, and both sides are saved after each move. Selling touches
 * loose gems only.
 */
#include "inventory/gear/skin_craft.h"
#include "data/tables/rows/heroes.h"
#include "inventory/gear/materials.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skin_data_manager.h"
#include "inventory/heroes/skin_rules.h"
#include "inventory/heroes/skins.h"
#include "inventory/save_datas.h"

// --- Levels

static int levelOfSkin(int skinId)
{
    return SkinDataManager::Instance().getSkinLevel(skinId);
}

// Null means that the skin cannot rise: no row knows it, it is at its highest level, or the next
// level has no row. Costs then come out empty or 0, so `raise` has to ask this first.
static std::shared_ptr<const SkinLevelData> nextLevelOfSkin(int skinId)
{
    return HeroRows::FindRoleNotClone(skinId) && !SkinLevels::isFull(skinId)
               ? SkinDataManager::FindSkin(skinId, levelOfSkin(skinId) + 1)
               : nullptr;
}

bool SkinLevels::isFull(int skinId)
{
    return levelOfSkin(skinId) >= SkinRules::maxSkinLevel;
}

std::vector<ItemAmount> SkinLevels::materials(int skinId)
{
    const auto row = nextLevelOfSkin(skinId);
    if (!row)
        return {};
    std::vector<ItemAmount> all = {{HeroRows::FindRoleNotClone(skinId)->SkinDebris, row->SkinDebris},
                                   {row->Material, row->MaterialNum},
                                   {row->CoreRarity, row->CoreNum}};
    // Parts that the row leaves at 0 are dropped, so they are neither listed nor asked for.
    std::erase_if(all, [](const ItemAmount &part) { return part.count < 1; });
    return all;
}

int SkinLevels::gold(int skinId)
{
    const auto row = nextLevelOfSkin(skinId);
    return row ? row->Gold : 0;
}

bool SkinLevels::raise(int skinId, std::function<void()> onShortOfGold)
{
    constexpr int logId = 100030;
    // Materials are checked before gold is paid, as gold leaves with the payment itself. In the
    // other order, a lack of materials would cost the gold for nothing.
    if (!nextLevelOfSkin(skinId) || !canPay(materials(skinId)) ||
        !pay({{Currencies::Gold, gold(skinId)}}, PayPurpose::upgrade(logId, 1), std::move(onShortOfGold)))
        return false;
    // This must come before the upgrade, because afterwards `materials` names the costs of the
    // following level.
    for (const auto &[item, count] : materials(skinId))
        ItemsManager::Instances().AddItems(item, -count);
    HeroSkins::UpgradeSkin(skinId);
    return true;
}

ItemAmount SkinLevels::rewardOfVideo(int skinId)
{
    const auto row = HeroRows::FindRole(skinId);
    // The row is read unchecked, so the skin must be a known one.
    return {row->SkinDebris, row->SkinRarity < 4 ? 5 : 2};
}

// --- Gems

static PowerGemDataManager::Gems &looseGems()
{
    return PowerGemDataManager::Instance().skinPowerGemList;
}

// The hero of a skin, and the skin's key in its `skinEquipmentDic`.
static std::pair<HeroRows::Hero, int> ownerOfSkin(int skinId)
{
    const auto hero = HeroRoster::Instance().FindRoleInRolelist(skinId);
    return {hero, SkinRules::FindSkinPos(hero.get(), skinId)};
}

// A moved gem changes both saves. With only one written, it would be doubled or lost at the next
// load.
static void saveGemsOf(HeroData &hero)
{
    SaveDatas::Instance().SaveRole(hero);
    SaveDatas::Instance().SaveSkinPowerGemList();
}

bool GemSlots::isOpen(int slot) const
{
    // The division is whole, so slot 0 is open from the start, slot 1 from one full `levelsOfStar`
    // and slot 2 from two.
    return slot >= 0 && slot < count && slot <= levelOfSkin(skinId) / SkinRules::levelsOfStar;
}

GemSlots::Gem GemSlots::at(int slot) const
{
    const auto [hero, key] = ownerOfSkin(skinId);
    // The keys are tested first because [] would add empty entries to the hero, which `set` uses
    // on purpose.
    if (!hero || !hero->skinEquipmentDic.contains(key) || !hero->skinEquipmentDic[key].contains(slot))
        return nullptr;
    return hero->skinEquipmentDic[key][slot];
}

std::array<float, 7> GemSlots::totals() const
{
    std::array<float, 7> sums{};
    for (int slot = 0; slot < count; ++slot)
        if (const Gem gem = at(slot))
            for (const auto &[id, value] : gem->Attribute)
                if (id >= 1 && size_t(id) <= sums.size())
                    sums[size_t(id - 1)] += value;
    return sums;
}

// A hero that the player does not have takes none: saving it would give it to the player.
GemSlots::Outcome GemSlots::set(int slot, const Gem &gem) const
{
    const auto [hero, key] = ownerOfSkin(skinId);
    // `isOpen` also checks the range of the slot, so it has to come before the slot is used as an
    // index below.
    if (!hero || !hero->isOwn || !isAmong(gem, looseGems()) || !isOpen(slot))
        return Outcome::Impossible;
    if (gem->Attribute.empty() || gem->Attribute[0].ID != equipmentRoles[slot])
        return Outcome::WrongKind;
    if (at(slot))
        return Outcome::Taken;
    hero->skinEquipmentDic[key][slot] = gem;
    // The gem is looked up in its slot because `gem` may refer to an element of the loose list,
    // which changes while the list is erased from.
    std::erase(looseGems(), at(slot));
    saveGemsOf(*hero);
    return Outcome::Done;
}

bool GemSlots::takeOut(int slot) const
{
    const Gem gem = at(slot);
    if (!gem || !isOpen(slot))
        return false;
    const auto [hero, key] = ownerOfSkin(skinId);
    hero->skinEquipmentDic[key].erase(slot);
    // An entry without gems is removed, so a skin with all slots empty looks like one that never
    // had a gem.
    if (hero->skinEquipmentDic[key].empty())
        hero->skinEquipmentDic.erase(key);
    looseGems().push_back(gem);
    saveGemsOf(*hero);
    return true;
}

int GemSlots::priceOf(const PowerGemDataManager::Gems &gems)
{
    int gold = 0;
    // Going through the loose gems means that a gem listed twice is paid once, and one that is no
    // longer loose is not paid.
    for (const Gem &gem : looseGems())
        if (isAmong(gem, gems))
            gold += PowerGemDataManager::GetPowerGemSellPrice(*gem);
    return gold;
}

void GemSlots::sell(const PowerGemDataManager::Gems &gems)
{
    // The price must be taken before the gems are erased, since it counts only loose ones.
    ItemsManager::Instances().AddItems(Currencies::Gold, priceOf(gems));
    std::erase_if(looseGems(), [&](const Gem &gem) { return isAmong(gem, gems); });
    SaveDatas::Instance().SaveSkinPowerGemList();
}
