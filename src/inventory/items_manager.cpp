/*
 * Holds the player's four currencies and is the common door for gaining and paying with any item;
 * whatever is no currency is passed on to the backpack. Payments first check the amount, then go
 * through take and change, which book and save the loss, update the spending totals and raise the
 * events. The caller's success action follows, and paid comes last. The balances and totals are
 * loaded once, when the component is created.
 */
#include "inventory/items_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/record_reader.h"
#include "data/save/save_data_manager.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/item_kinds.h"
#include "data/tables/rows/items.h"
#include "data/tables/rows/maps.h"
#include "engine/core/object.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include "framework/notice/tips_window.h"
#include "framework/text/text.h"
#include "inventory/item_data_manager.h"

COMPONENT(ItemsManager)

static constexpr int diamond = int(AllItems::钻石), gold = int(AllItems::金币), energy = int(AllItems::体力),
                     honour = int(AllItems::荣誉币), pyrelle = 2032, chaseOrder = 26;
// In the order of their save. Whatever else the player pays with lies in the backpack, as any item does.
static constexpr int currencies[] = {diamond, gold, energy, honour};

static constexpr const char *SAVE_CURRENCY_DATA = "curr", *SAVE_CONSUME_COUNT = "ds63a5g354co",
                            *RECORD_TODAY_CONSUME = "tcd", *RECORD_Weekly_CONSUME = "weekdiacon";

static bool isCurrency(int item)
{
    return std::ranges::count(currencies, item) > 0;
}

// Amounts stay at the highest that there is.
static int held(int64_t amount)
{
    // Sums reach this in 64 bits; one already made in int would have overflowed before it could be
    // clamped.
    return int(std::clamp<int64_t>(amount, INT32_MIN, INT32_MAX));
}

static int withoutSign(int amount)
{
    // Widened before abs, because the lowest int has no positive counterpart: -2147483648 becomes
    // 2147483647.
    return held(std::abs(int64_t(amount)));
}

ItemsManager &ItemsManager::Instances()
{
    // Made on first use. This relies on created() having set self by the time add returns.
    if (!self)
        Object::make("ItemsManager").add<ItemsManager>();
    return *self;
}

void ItemsManager::created()
{
    // Set before loading, so that a call to Instances() in the meantime finds this object and does
    // not make a second one.
    self = this;
    ReadData();
    ResetData();
}

int ItemsManager::GetItems(ItemId item) const
{
    return isCurrency(item) ? ItemsDic[item] : ItemDataManager::Instance().getItemAmount(item);
}

// --- Changes

int ItemsManager::AddItems(ItemId item, int Num, OUTPUTTYPE type, bool fromEndlessMode)
{
    return change(item, Num, type, fromEndlessMode, true);
}

int ItemsManager::AddItemsInCache(ItemId item, int Num, OUTPUTTYPE type, bool fromEndlessMode)
{
    return change(item, Num, type, fromEndlessMode, false);
}

void ItemsManager::AddItems(const std::vector<int> &items, const std::vector<int> &Num, OUTPUTTYPE type)
{
    // A Num shorter than items throws at the first missing entry, when the items before it are
    // already booked.
    for (size_t i = 0; i < items.size(); ++i)
        AddItems(items[i], Num.at(i), type);
}

int ItemsManager::SetItems(ItemId currency, int amount)
{
    // The difference is booked like any other change: setting gold from 500 to 200 also counts 300
    // as spent.
    AddItems(currency, held(int64_t(amount) - ItemsDic[currency]));
    SaveCurrency();
    return ItemsDic[currency];
}

int ItemsManager::change(int item, int count, OUTPUTTYPE type, bool fromEndlessMode, bool send)
{
    ItemDataManager &backpack = ItemDataManager::Instance();
    // Nothing here checks that enough is held: a currency can fall below zero, and the totals
    // count what was asked for, not what the backpack gave up. Callers that pay must check first,
    // as UseItem does.
    if (isCurrency(item)) {
        ItemsDic[item] = held(int64_t(ItemsDic[item]) + count);
        SaveCurrency(send);
        currencyChanged();
    } else if (count > 0) {
        backpack.AddToPackage(backpack.getItemInfo(item), count);
    } else {
        backpack.RemoveFromPackage(backpack.getItemFormPackage(item), withoutSign(count));
    }

    // A count of 0 comes here too and raises spent with 0; the test of used keeps it out of the
    // diamond totals. Spending in endless mode is left out of the weekly total but still counts
    // for today.
    if (count <= 0) {
        const int used = withoutSign(count);
        SaveConsumeData(item, used, send);
        spent(item, used);
        if (item == diamond && used) {
            if (!fromEndlessMode)
                SaveWeeklyDiamondConsume(used);
            SaveTodayConsumeDiamond(used);
        }
    } else if (type != OUTPUTTYPE::不发送) {
        gained(type, item, count);
    }
    // Raised for losses as well as gains, when the new amounts are in place.
    onAddItems();
    return GetItems(item);
}

// --- Payments

static bool isEarned(int item)
{
    const auto row = ItemDataManager::getItemInfo(item);
    return row && !row->Source.empty();
}

static void askToGetMore(int item, std::string question)
{
    // A second line names the chapter whose stage brings the item, worded by whether its row names
    // a source.
    if (const auto stage = MapDataManager::stageWith(item)) // nobody should pay for what the story brings
        question += "\n" + text(isEarned(item) ? "item_in_story" : "item_free_or_sold", stage->MapChapter);
    TipsWindow::Instance().CreatPopWindow(question, [item] { ItemsManager::Instances().JudgePanel(item); });
}

// "Not enough of the item: go and get some?"
static void askByName(int item)
{
    // Chase orders are worded like earned items even without a source; JudgePanel has a window of
    // their own for them.
    askToGetMore(item, EnumOfItems::GetItemsType(item, ItemType::Name) + text("kqe_367") +
                           text(isEarned(item) || item == chaseOrder ? "kqe_366" : "kqe_150") + "？");
}

bool ItemsManager::UseItem(ItemId item, int Num, Action success, Action failure, LPayReason Type,
                           int forItemID, int Level, bool send)
{
    // Callers may pass 5 or -5 for five pieces. Dropping the sign first keeps a negative count
    // from passing the check and adding items.
    Num = withoutSign(Num);
    if (GetItems(item) < Num) {
        failure ? failure() : askToGetMore(item, text("rvo_151"));
        return false;
    }
    take({item, Num, forItemID, Type, Level}, success, true, send);
    return true;
}

bool ItemsManager::UseItem(ItemId item, int Num, Action success, Action failure, bool send)
{
    Num = withoutSign(Num);
    if (GetItems(item) < Num) {
        failure ? failure() : askByName(item);
        return false;
    }
    // Unlike the overload above, this one does not raise spentForTask, names the missing item in
    // its question, and reports the payment with fixed details.
    take({item, Num, 0, LPayReason::购买物品, 1}, success, false, send);
    return true;
}

void ItemsManager::take(const Spending &spending, const Action &success, bool isForTask, bool send)
{
    // The loss is booked before success runs, so that action sees the reduced amount and may
    // itself add or spend. Payments made here always count for the weekly diamonds.
    change(spending.item, -spending.count, OUTPUTTYPE::不发送, false, send);
    if (isForTask)
        spentForTask(spending.item, spending.count);
    if (success)
        success();
    paid(spending);
}

bool ItemsManager::UseItems(const std::vector<int> &items, const std::vector<int> &Num, Action success,
                            Action failure, LPayReason Type, int forItemID, int Level, bool send)
{
    // The amounts are summed for each item and checked before anything is taken. With 50 held,
    // paying 30 and then 40 of the same item fails at 70, and the 30 stay. Empty lists count as
    // paid.
    std::map<int, int64_t> needed; // an item may be named twice
    for (size_t i = 0; i < items.size(); ++i)
        if (GetItems(items[i]) < (needed[items[i]] += withoutSign(Num.at(i)))) {
            failure ? failure() : askByName(items[i]);
            return false;
        }
    // Each item is paid on its own and raises its own events, but gets no action, so success runs
    // once, after the last.
    for (size_t i = 0; i < items.size(); ++i)
        UseItem(items[i], Num[i], {}, {}, Type, forItemID, Level, send);
    if (success)
        success();
    return true;
}

// --- Saves

void ItemsManager::SaveCurrency(bool send)
{
    // The amounts are told apart by position alone, as in "5_1000_100_0". Reordering currencies
    // would swap the balances of existing saves.
    std::vector<int> amounts;
    for (const int currency : currencies)
        amounts.push_back(ItemsDic[currency]);
    MPlayerPrefs::SetString(SAVE_CURRENCY_DATA, join(amounts, "_"), send);
}

void ItemsManager::ResetData()
{
    // Must stand in the order of currencies, as both are walked with one index. The numbers are
    // what a player without any save starts with.
    static constexpr std::pair<const char *, int> oldNames[] = {
        {"Diamond", 0}, {"Gold", 1000}, {"Energy", 100}, {"HonorCurrency", 0}};

    if (const std::string saved = MPlayerPrefs::GetString(SAVE_CURRENCY_DATA); !saved.empty()) {
        RecordReader amounts(saved, "_");
        for (size_t i = 0; i < std::size(currencies); ++i)
            ItemsDic[currencies[i]] = amounts.number();
        // The original text is handed over before a later SaveCurrency writes over it.
        if (!amounts.sound())
            SaveDataManager::putAside(SAVE_CURRENCY_DATA, saved);
        return;
    }
    for (size_t i = 0; i < std::size(oldNames); ++i)
        ItemsDic[currencies[i]] = SaveDataManager::ReadData<int>(oldNames[i].first, oldNames[i].second);
    // The new save is written before the old keys are deleted, so that a stop in between does not
    // lose the balances.
    SaveCurrency();
    for (const auto &[name, start] : oldNames)
        SaveDataManager::DeleteKey(name);
}

void ItemsManager::SaveConsumeData(ItemId item, int count, bool send)
{
    const auto add = [&](auto &total) { total = held(int64_t(total) + count); };
    switch (item) {
    case diamond:
        add(consumeDia);
        break;
    case gold:
        consumeCoin += count;
        break;
    case honour:
        add(consumeHonorCurrency);
        break;
    case pyrelle:
        add(consumePyrelle);
        break;
    }
    // The order here is gold, diamonds, pyrelle, honour, not that of currencies, and ReadData
    // depends on it. Items without a total change nothing, but the text is still written.
    const int64_t totals[] = {consumeCoin, consumeDia, consumePyrelle, consumeHonorCurrency};
    MPlayerPrefs::SetString(SAVE_CONSUME_COUNT, join(totals, "_"), send);
}

void ItemsManager::ReadData()
{
    totalDiamond = MPlayerPrefs::GetInt(RECORD_TODAY_CONSUME);
    weeklyDiamondConsume = MPlayerPrefs::GetInt(RECORD_Weekly_CONSUME);
    if (const std::string saved = MPlayerPrefs::GetString(SAVE_CONSUME_COUNT); !saved.empty()) {
        // A text without "_" is split at "-". Of five pieces the first is dropped: "7-100-20-3-4"
        // gives 100 gold, 20 diamonds, 3 pyrelle and 4 honour. Missing or unreadable pieces count
        // as 0.
        auto pieces = split(saved, saved.find('_') == saved.npos ? "-" : "_");
        if (pieces.size() == 5) // as older versions wrote it
            pieces.erase(pieces.begin());
        std::array<int64_t, 4> totals{};
        for (size_t i = 0; i < std::min(pieces.size(), totals.size()); ++i)
            totals[i] = toLong(pieces[i]).value_or(0);
        consumeCoin = totals[0];
        consumeDia = held(totals[1]);
        consumePyrelle = held(totals[2]);
        consumeHonorCurrency = held(totals[3]);
    }
    MDebug::LogError("weeklyDiamondConsume:", weeklyDiamondConsume);
}

int ItemsManager::GetWeeklyDiamondConsume()
{
    MDebug::Log("weeklyDiamondConsume:", weeklyDiamondConsume);
    return weeklyDiamondConsume;
}

void ItemsManager::SaveTodayConsumeDiamond(int count)
{
    totalDiamond = held(int64_t(totalDiamond) + count);
    MPlayerPrefs::SetInt(RECORD_TODAY_CONSUME, totalDiamond);
    // Listeners get the day's total so far, not the amount just spent.
    diamondsSpent(totalDiamond);
}

void ItemsManager::SaveWeeklyDiamondConsume(int count)
{
    MDebug::Log("SaveWeeklyDiamondConsume", count);
    weeklyDiamondConsume = held(int64_t(weeklyDiamondConsume) + count);
    MPlayerPrefs::SetInt(RECORD_Weekly_CONSUME, weeklyDiamondConsume);
}

void ItemsManager::ClearData()
{
    // The field and the save are reset together: the field alone would come back at the next
    // start, the save alone at the next payment.
    totalDiamond = 0;
    MPlayerPrefs::SetInt(RECORD_TODAY_CONSUME, 0);
}

void ItemsManager::WeeklyClearData()
{
    weeklyDiamondConsume = 0;
    MPlayerPrefs::DeleteKey(RECORD_Weekly_CONSUME);
}
