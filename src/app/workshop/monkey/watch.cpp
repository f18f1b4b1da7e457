/*
 * Checks, while the monkey plays, that the log and the currencies are in order, and compares what
 * the player owns before and after a restart. Watch gets the lines of the log as they are written
 * and keeps the first bad one; check() has to be called between the steps to turn it into a
 * failure. The holdings are plain texts by kind, so comparing them takes no knowledge of the
 * records behind them.
 */
#include "app/workshop/monkey/watch.h"
#include "app/workshop/monkey/secrets.h"
#include "data/save/profile.h"
#include "data/save/saved.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/mistakes.h"
#include "engine/steps/steps.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include "inventory/gear/card_data_manager.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/gear/rune_data_manager.h"
#include "inventory/gear/zecter_data_manager.h"
#include "inventory/goods_entry.h"
#include "inventory/heroes/roster.h"
#include "inventory/item_data_manager.h"
#include "inventory/save_datas.h"
#include "sdk/common/l_log.h"
#include <set>

namespace workshop::monkey {

// --- The log

// What the SDK calls an error, although the device or the monkey has asked for it.
static constexpr std::string_view ordinaryErrors[] = {
    "MissionOrders>>>>",
    "前往服务器验证",
    "OnGotValidateVIPStatusData:",
    "OnGotTotelPriceFromServer",
    "GetCharge>>",
    "failed as it was told to",
    "调用日志方法",
    "tmpPath empty",
    "ShowAdAndVideo ",
    "ShowFloatIcon ",
    "closeFloatIcon",
    "ShowBanner>>>",
};

// The capture is declared last in the class, so isTalkative and found exist before the first line
// can arrive and outlive the capture at the end.
Watch::Watch(bool isTalkative)
    : isTalkative(isTalkative),
      capture([this](Log::Level level, std::string_view line) { read(level, line); })
{
    openAllLogs();
    MDebug::AllowLogError = isTalkative;
}

// Runs inside the call that logs, so it stores what it finds instead of throwing there. Later
// lines are ignored until check() has taken the first. Secrets count at any level, errors only
// when the game is not talkative.
void Watch::read(Log::Level level, std::string_view line)
{
    const auto has = [&](std::string_view text) { return line.find(text) != line.npos; };
    if (!found.empty())
        return;
    if (holdsSecret(line))
        found = "a secret is in the log: " + std::string(line);
    else if ((level == Log::Error || level == Log::SdkError) && !isTalkative &&
             std::ranges::none_of(ordinaryErrors, has))
        found = "an error is in the log: " + std::string(line);
}

void Watch::check()
{
    LLog::isShowError = isTalkative; // the hub turns it on with the rest
    if (const auto mistakes = Mistakes::take(); !mistakes.empty())
        throw StepFailed(join(mistakes, "\n    "));
    // The exchange empties found before the throw, so that read() takes up new lines afterwards.
    if (!found.empty())
        throw StepFailed(std::exchange(found, {}));
    for (const auto &[currency, amount] : ItemsManager::ItemsDic)
        if (amount < 0)
            throw StepFailed("the player has " + toText(amount) + " of the currency " + toText(currency));
}

// --- The save

template<class... Lists> static std::string inAnyOrder(const Lists &...lists)
{
    // The multiset sorts the records, so a new order in the save is no difference, yet it keeps
    // duplicates: losing one of two equal records still shows.
    std::multiset<std::string> records;
    for (const auto &list : {recordsOf(lists)...})
        for (const GoodsSaveData &record : list)
            records.insert(record.ToString());
    return join(records, " ");
}

Holdings holdingsNow()
{
    const ItemDataManager &backpack = ItemDataManager::Instance();
    const PlayerData &player = PlayerDataManager::Instance().Player;
    Holdings all = {
        {"level and stages",
         join(std::array{player.Level, player.Exp, player.Scene, player.EliteScene}, " ")},
        {"name", player.PlayerName},
        {"items", inAnyOrder(backpack.propList, backpack.ItemSellList)},
        {"fragments", inAnyOrder(backpack.debrisList)},
        {"equipment", inAnyOrder(EquipmentDataManager::Instance().equipmentList)},
        {"runes", inAnyOrder(RuneDataManager::Instance().runeList)},
        {"zecters", inAnyOrder(ZecterDataManager::Instance().zecterList)},
        {"cards", inAnyOrder(CardDataManager::Instance().cardList)},
    };
    for (const AllItems currency :
         {AllItems::钻石, AllItems::金币, AllItems::荣誉币}) // energy comes by itself
        all["currency " + toText(int(currency))] = toText(ItemsManager::Instances().GetItems(currency));
    // The text of a hero is the one made for the save. Heroes not owned are left out, so one that
    // gets lost leaves its key missing.
    for (const auto &hero : HeroRoster::Instance().roleList)
        if (hero->isOwn)
            all["hero " + toText(hero->RoleID)] = SaveDatas::Instance().GetRoleSaveJson(*hero, false);
    return all;
}

// The words of the one that the other lacks.
static std::string onlyIn(const std::string &one, const std::string &other)
{
    // One word of the other takes away one equal word here, so repeats count: "5 5 7" against "5 7
    // 9" leaves "5".
    std::vector<std::string> words = split(one, " ");
    for (const std::string &word : split(other, " "))
        if (const auto same = std::ranges::find(words, word); same != words.end())
            words.erase(same);
    return join(words, " ");
}

void expectHoldings(const Holdings &before)
{
    Holdings now = holdingsNow();
    // now[kind] makes an empty text for a kind that is missing, which then differs from what was
    // there before. The first kind that differs ends the comparison.
    for (const auto &[kind, was] : before)
        if (now[kind] != was)
            throw StepFailed("the save does not read back the same: " + kind + "\n    was " +
                             onlyIn(was, now[kind]) + "\n    is  " + onlyIn(now[kind], was));
}

void expectFaithfulRecords()
{
    // The views of videos get one place more when they are first read again.
    if (const std::string key = SavedEntry::firstUnfaithful("video"); !key.empty())
        throw StepFailed("the save entry " + key + " does not read back the same");
}

} // namespace workshop::monkey
