#include "inventory/logs/log_manager.h"
#include "data/save/profile.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/time.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/roster.h"
#include "inventory/items_manager.h"
#include "inventory/stages/fight_state.h"
#include "sdk/common/log_page.h"
#include "sdk/domestic/l_qorvane.h"
#include "sdk/logs/log_sender.h"

static bool isLogged(int item)
{
    static constexpr std::pair<int, int> needOutputItemsId[] = {
        {6007, 6008}, {6015, 6016}, {6023, 6024}, {6031, 6032}, {6101, 6124}, {1, 2},
        {7, 8},       {14, 17},     {21, 28},     {200, 200},   {2001, 2045},
    };
    return std::ranges::any_of(needOutputItemsId,
                               [&](const auto &ids) { return item >= ids.first && item <= ids.second; });
}

void LogManager::SendOutputGoods(OUTPUTTYPE type, int itemId, int outputNum)
{
    LLogSender *sender = LQorvane::sender();
    if (!sender || !isLogged(itemId))
        return;
    const int stock = std::max(ItemsManager::Instances().GetItems(itemId), 1);
    MDebug::LogError("发送产出日志---->>>" + toText(itemId));
    sender->send307ProductLog(int(type), toText(itemId), toText(outputNum), toText(stock));
}

void LogManager::SendConsumeLog(int itemId, int forItemId, LPayReason reason, int num, int afterLevel)
{
    LLogSender *sender = LQorvane::sender();
    if (!sender || !isLogged(itemId))
        return;
    MDebug::LogError("消耗日志---->>>" + toText(itemId));
    sender->send307ConsumeLog(int(reason), forItemId, num, itemId, ItemsManager::Instances().GetItems(itemId),
                              afterLevel, LLogPageManager::Instance().TopPageId());
}

void LogManager::SendPlayLog(int itemsCosts, int revieveCount, int result, int gameLevel)
{
    std::vector<int> fighters;
    for (const auto &hero : HeroRoster::Instance().fightRoleList)
        if (hero)
            fighters.push_back(hero->RoleID);
    if (LLogSender *sender = LQorvane::sender())
        sender->send307PlayLog(result, itemsCosts, revieveCount, gameLevel,
                               ItemsManager::Instances().GetItems(AllItems::钻石), join(fighters, "_"),
                               PlayerDataManager::Instance().Player.Level,
                               int(Time::sinceStart - HudState::GameTime));
}
