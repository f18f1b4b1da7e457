/*
 * Keeps the player's items in two lists, one for hero fragments and one for the rest, and adds,
 * removes, sells, filters and saves them. A stacked item is one entry with an amount, an unstacked
 * one has an entry for each piece. Init must fill the lists before they are used; later changes
 * edit them, tell the listeners about fragments and then save. Pieces set out for sale wait in a
 * third list that is saved together with the props. The capsules ever received are remembered
 * apart, in the device's preferences.
 */
#include "inventory/item_data_manager.h"
#include "data/save/save_key.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/items.h"
#include "engine/store/preferences.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include "inventory/goods_entry.h"
#include "inventory/hero_lists.h"
#include "inventory/items_manager.h"
#include "inventory/odds.h"
#include "inventory/save_datas.h"

COMPONENT(ItemDataManager)

using Item = ItemDataManager::Item;
using Items = ItemDataManager::Items;

enum ItemKind { ExperienceChip = 2, AdvancementVolume = 4, Debris = 5, UpgradeCapsule = 9, Capsule = 11 };

static bool isStacked(const ItemData &item)
{
    return item.PileAmount >= 2;
}

// The fragments of heroes lie in a list of their own.
static bool isFragment(const ItemData &item)
{
    // Both tests matter: an item of this type with a PileAmount below 2 lies in propList like any
    // unstacked piece.
    return isStacked(item) && item.ItemType == Debris;
}

static bool isCapsule(const ItemData &item)
{
    return item.ItemType == UpgradeCapsule || item.ItemType == Capsule;
}

static Item found(const Items &items, int id)
{
    const auto item = std::ranges::find(items, id, &ItemData::ItemID);
    return item == items.end() ? nullptr : *item;
}

void ItemDataManager::Init()
{
    debrisList = SaveDatas::Instance().ReadDebriseList();
    propList = SaveDatas::Instance().ReadPropList();
}

ItemDataManager::Row ItemDataManager::getItemInfo(int id)
{
    return DataManager::Items.find(id);
}

Item ItemDataManager::CreateItem(int id)
{
    const Row row = getItemInfo(id);
    // The table row is shared and constant, so the player's item has to be a copy whose amount can
    // change.
    return row ? DataManager::Clone(*row) : nullptr;
}

Item ItemDataManager::getItemFormPackage(int id) const
{
    // The row decides which list is searched, so an ID without a row gives null. Pieces in
    // ItemSellList are not found here.
    const Row row = getItemInfo(id);
    return row ? found(isFragment(*row) ? debrisList : propList, id) : nullptr;
}

int ItemDataManager::getItemAmount(int id) const
{
    const Item item = getItemFormPackage(id);
    return item ? item->Amount : 0;
}

// --- Coming and going

void ItemDataManager::SortPropList()
{
    // CanBeUsed is negated to bring usable items to the front: (-1, 30) sorts before (0, 4).
    // Within each group the lower ID comes first, and equal pieces keep their order.
    std::ranges::stable_sort(propList, {},
                             [](const Item &item) { return std::pair(-item->CanBeUsed, item->ItemID); });
}

void ItemDataManager::SortDebrisList()
{
    std::ranges::stable_sort(debrisList, {}, &ItemData::ItemID);
}

void ItemDataManager::AddToPackage(const Row &item, int num)
{
    if (!item)
        return;
    const auto add = [&](int amount) {
        Items &list = isFragment(*item) ? debrisList : propList;
        list.push_back(DataManager::Clone(*item));
        list.back()->Amount = amount;
    };
    // Three cases: unstacked pieces get an entry each, an existing stack grows up to the highest
    // int, and a first stack is created. Only the last records a capsule, since an existing stack
    // was recorded when it began.
    if (!isStacked(*item)) {
        for (int i = 0; i < std::min(num, DataManager::PackageCapacity); ++i) // a mail may name any count
            add(1);
    } else if (const Item stack = getItemFormPackage(item->ItemID)) {
        stack->Amount = int(std::min<int64_t>(int64_t(stack->Amount) + num, INT32_MAX));
    } else {
        add(num);
        RecordHadCapsule(*item);
    }
    SortPropList();
    SortDebrisList();
    // Listeners are called when the list already holds the new amount, but before it is saved.
    if (isFragment(*item))
        fragmentsChanged(*item, true);

    MDebug::LogError("SavePropList");
    SaveDatas::Instance().SavePropListInCache();
    MDebug::LogError("SaveDebrisList");
    SaveDatas::Instance().SaveDebrisListInCache();
    MDebug::LogError("SaveDebrisList end");
}

void ItemDataManager::RemoveFromPackage(const Item &item, int num)
{
    if (!item || num == 0)
        return;
    MDebug::Log(item->LItemName());
    Items &list = isFragment(*item) ? debrisList : propList;
    // The search compares pointers, not IDs: the caller must pass the very entry that
    // getItemFormPackage or a list gave out, as a copy with the same ID is not found.
    const auto place = std::ranges::find(list, item);
    if (place == list.end()) {
        MDebug::LogError("背包无此物品");
        return;
    }
    // A stack that is too small is left whole; nothing is taken in part.
    if (isStacked(*item) && item->Amount < num) {
        MDebug::LogError("没那么多");
        return;
    }
    // The argument may also refer to the element inside the list. Erasing moves the next entry
    // into that place, and the name would then mean another item.
    const Item kept = item; // the list may hold the last reference
    if (isStacked(*kept))
        kept->Amount -= num;
    // For an unstacked piece the whole entry goes, whatever num says.
    if (!isStacked(*kept) || kept->Amount == 0)
        list.erase(place);
    if (&list == &debrisList)
        fragmentsChanged(*kept, false);
    SaveDatas::Instance().SavePropList();
    SaveDatas::Instance().SaveDebrisList();
}

// --- Selling

int ItemDataManager::getItemPrice(const ItemData &item, int num)
{
    // The sign of num is dropped, as UseItem does: 3 or -3 pieces at 500 both give 1500. The
    // product is formed in 64 bits and capped, so that it cannot wrap.
    return int(std::min<int64_t>(std::abs(int64_t(num)) * item.SellPrice, INT32_MAX));
}

void ItemDataManager::SellItem(const ItemData &item, int num)
{
    // The price is worked out first and copied into the action, which runs after the goods are
    // taken, when the item referred to may be gone.
    const int price = getItemPrice(item, num);
    ItemsManager::Instances().UseItem(
        item.ItemID, num,
        [=] { ItemsManager::Instances().AddItems(AllItems::金币, price, OUTPUTTYPE::货币兑换); }, {},
        LPayReason::购买物品, 2);
}

// Works as a switch: a piece for sale goes back to the props, a prop goes up for sale, and one in
// neither list is ignored. The item is passed by value, because a reference into a list would not
// survive the erasing. Stacks are refused.
void ItemDataManager::RefreshSellList(Item item)
{
    if (!item || isStacked(*item))
        return;
    const bool isBack = std::erase(ItemSellList, item);
    if (isBack)
        propList.push_back(item);
    else if (std::erase(propList, item))
        ItemSellList.push_back(item);
    SortPropList();
}

// --- Lists for the windows

template<class Wanted> Items ItemDataManager::props(const Wanted &isWanted) const
{
    // The result shares its items with the backpack, so changing an amount in it changes the
    // player's own.
    Items wanted;
    std::ranges::copy_if(propList, std::back_inserter(wanted),
                         [&](const Item &item) { return isWanted(*item); });
    return wanted;
}

std::optional<Items> ItemDataManager::ScreenItemList(int type) const
{
    // No value means that there are no props at all; an empty list means that there are some, but
    // none of this type.
    if (propList.empty())
        return {};
    return props([=](const ItemData &item) { return item.ItemType == type; });
}

// Two items serve every quality, one of them not the last.
std::optional<Items> ItemDataManager::ScreenPropByQuality(int quality) const
{
    if (propList.empty())
        return {};
    return props([=](const ItemData &item) {
        return item.ItemID == 17 || (item.ItemID == 16 && quality != 5) ||
               (item.ItemType == AdvancementVolume && item.NeedQuality == quality);
    });
}

Items ItemDataManager::GetProps() const
{
    return props([](const ItemData &item) {
        return !isCapsule(item) && item.ItemType != 14 && item.ItemType != 15; // they have pages of their own
    });
}

Items ItemDataManager::GetUseUpgradeCapsule() const
{
    return props([](const ItemData &item) { return item.ItemType == UpgradeCapsule && item.Amount > 0; });
}

bool ItemDataManager::HaveExpDebris() const
{
    return !props([](const ItemData &item) {
                return item.ItemType == ExperienceChip && item.Amount > 0;
            }).empty();
}

int ItemDataManager::GetSkinDebrisQuality(int id)
{
    const Row row = getItemInfo(id);
    return row ? row->Quality : 0;
}

Item ItemDataManager::RandomCreateDebrise()
{
    // The candidates come from the whole table, not from what the player holds, and the new item
    // is not put into the backpack.
    std::vector<int> debris;
    for (const auto &[id, row] : DataManager::Items)
        if (row->ItemType == Debris && !HeroLists::CANNT_CREAT_DEBRIS.contains(id))
            debris.push_back(id);
    return debris.empty() ? nullptr : CreateItem(anyOf(debris));
}

// --- Capsules

// On the device alone: it is no part of the game that an account takes along.
static constexpr const char *ownedCapsules = "cps";

std::vector<ItemDataManager::Row> ItemDataManager::GetCapsuleList()
{
    std::vector<Row> capsules;
    for (const auto &[id, row] : DataManager::Items)
        if (isCapsule(*row))
            capsules.push_back(row);
    return capsules;
}

// The list is read on first use, so code that touches hadCapsuleId directly must have come through
// here.
const std::vector<int> &ItemDataManager::GetHadCapsuleList()
{
    if (!hadCapsuleId)
        ReadHadCapsule();
    return *hadCapsuleId;
}

void ItemDataManager::RecordHadCapsule(const ItemData &item)
{
    // The test also loads the list when the item is a capsule, which the push_back below relies
    // on.
    if (!isCapsule(item) || std::ranges::count(GetHadCapsuleList(), item.ItemID))
        return;
    hadCapsuleId->push_back(item.ItemID);
    SaveHadCapsule();
}

void ItemDataManager::ReadHadCapsule()
{
    // Set before reading, so that even an empty save counts as read. Pieces that are no number are
    // skipped: "12_x_15" gives 12 and 15.
    hadCapsuleId.emplace();
    for (const std::string &piece : split(preferences().getString(ownedCapsules), "_"))
        if (const auto id = toInt(piece))
            hadCapsuleId->push_back(*id);
}

void ItemDataManager::SaveHadCapsule() const
{
    // A list that was never read must not be written, or it would replace the stored one with
    // nothing.
    if (!hadCapsuleId)
        return;
    preferences().setString(ownedCapsules, join(*hadCapsuleId, "_"));
    preferences().save();
}

// --- Saves

static constexpr GoodsEntry propEntry{SaveKey::PropSaving, "PropSaving", "f8ds7a5af1a2d"},
    fragmentEntry{SaveKey::DebrisSaving, "DebrisSaving", "adg4afsdg3541a5"};

static Item readItem(const GoodsSaveData &record)
{
    const Item item = ItemDataManager::CreateItem(record.ID);
    if (item)
        item->Amount = record.Num;
    return item;
}

// What lies ready for sale is still the player's.
static Items allProps()
{
    const ItemDataManager &backpack = ItemDataManager::Instance();
    Items all;
    all.reserve(backpack.propList.size() + backpack.ItemSellList.size());
    all = backpack.propList;
    all.insert(all.end(), backpack.ItemSellList.begin(), backpack.ItemSellList.end());
    return all;
}

void SaveDatas::SavePropList(Given<ItemData> props)
{
    propEntry.write(props ? *props : allProps());
}

void SaveDatas::SavePropListInCache(Given<ItemData> props)
{
    propEntry.write(props ? *props : allProps(), true);
}

Items SaveDatas::ReadPropList()
{
    // The list just read is passed along explicitly: during Init propList is not filled yet, and
    // saving without an argument would write the old contents.
    return propEntry.readPieces<ItemData>(readItem, [this](const Items &props) { SavePropList(&props); });
}

void SaveDatas::SaveDebrisList(Given<ItemData> debris)
{
    fragmentEntry.write(debris ? *debris : ItemDataManager::Instance().debrisList);
}

void SaveDatas::SaveDebrisListInCache(Given<ItemData> debris)
{
    fragmentEntry.write(debris ? *debris : ItemDataManager::Instance().debrisList, true);
}

Items SaveDatas::ReadDebriseList()
{
    return fragmentEntry.readPieces<ItemData>(readItem,
                                              [this](const Items &debris) { SaveDebrisList(&debris); });
}
