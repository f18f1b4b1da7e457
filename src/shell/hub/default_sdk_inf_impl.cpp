/*
 * Answers the SDK's questions about items and stages from the game's own managers, and turns
 * server rewards into changes of the player's state. A reply enters at OnGotServerItemReward,
 * which hands the entries of its "data" to AnalysisString one by one. There special codes are
 * tried first, then the table of commands, and only what is left counts as goods to give or take
 * away. Codes and item ids share one range of numbers, so the order of these tests decides what an
 * entry means.
 */
#include "shell/hub/default_sdk_inf_impl.h"
#include "data/save/profile.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/core/log.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include "framework/text/text.h"
#include "inventory/gear/card_data_manager.h"
#include "inventory/items_manager.h"
#include "sdk/common/lenient_json.h"
#include "sdk/items/game_events.h"
#include "sdk/items/items.h"
#include "shell/hub/ui_game_manager.h"
#include <nlohmann/json.hpp>

// --- The SDK's own goods

std::string DefaultSDKInfImpl::getPackageData()
{
    return LItemManager::Instance().GetItemDataString();
}

static void synchronize(int itemId, int count, int level, bool isDoneAlready)
{
    if (isDoneAlready)
        MDebug::LogError("基础表已经处理完成了，不需要同步基础表");
    else
        LItemManager::Instance().SynchronizeItem(itemId, count, level);
}

bool DefaultSDKInfImpl::ChangeItemCount(int itemId, int count, bool isBasicDataAlreadyChanged)
{
    // The cap comes before the addition, which would overflow at INT32_MAX: that count goes out as
    // INT32_MAX, while 5 goes out as 6.
    synchronize(itemId, std::min(count, INT32_MAX - 1) + 1, 1, isBasicDataAlreadyChanged);
    return true;
}

void DefaultSDKInfImpl::UpgradeItem(int itemId, int changeLevel, bool isBasicDataAlreadyChanged)
{
    synchronize(itemId, 1, changeLevel, isBasicDataAlreadyChanged);
}

void DefaultSDKInfImpl::RegisterItemCountChanged(
    std::function<void(int, int, const std::optional<LogData> &)> action)
{
    LGameEventDispatcher::addListener<LItemCountChangeEvent>(
        UIGameManager::Instance(), [action](const auto &event) { action(event.itemId, event.nums, {}); });
}

void DefaultSDKInfImpl::OnConfirmBuyCurrenty(int itemId, int count, int, float money,
                                             std::function<void(bool)> chosen)
{
    // The SDK's own name for the item comes first; the game's item table serves for ids that the
    // SDK doesn't know.
    const LItem *item = LItemManager::Instance().GetItem(itemId);
    const std::string name = item ? item->name : HubDisplays::GetItmeName(itemId);
    HubServices::OpenPopWindow(
        name + "不足\n是否花费" + toText(money) + "元购买" + toText(count) + name + "?",
        [chosen] { chosen(true); }, [chosen] { chosen(false); });
}

// --- Stages

int DefaultSDKInfImpl::GetGameLevel(bool isMaxLevel)
{
    // Negative numbers stand for "no stage": -100 in the tutorial, even when the furthest stage is
    // asked for, and -9999 outside a fight. Elite stages are moved up by 1000 to keep them apart,
    // so elite stage 12 is told as 1012.
    if (HubState::gameType == GameType::Tutorial)
        return -100;
    if (isMaxLevel)
        return PlayerDataManager::Instance().Player.Scene;
    if (!HubState::isInGame)
        return -9999;
    return HubState::CurrentLevel + (HubState::tollgateMode == TOLLGATE_MODE::精英 ? 1000 : 0);
}

static void openAllStages(std::optional<TOLLGATE_MODE> mode = {})
{
    PlayerDataManager &profile = PlayerDataManager::Instance();
    profile.setCurrentMaxLevel(profile.Player.MaxScene, mode);
}

void DefaultSDKInfImpl::OpenLevel(int levelCount, LOpenLevelType type)
{
    PlayerDataManager &profile = PlayerDataManager::Instance();
    // For UpTo this keeps the target within the last stage. Further counts from the player's
    // Scene, so 5 at Scene 12 asks for 17, and All ignores the count.
    levelCount = std::min(levelCount, profile.Player.MaxScene);
    if (type == LOpenLevelType::UpTo)
        profile.setCurrentMaxLevel(levelCount);
    else if (type == LOpenLevelType::Further)
        profile.setCurrentMaxLevel(profile.Player.Scene + levelCount);
    else if (type == LOpenLevelType::All)
        openAllStages();
}

// --- Rewards

static void giveVipLevel(int level)
{
    VipTowerSys::ForceVipLevel(level);
    VipTowerSys::CheckUpgrade(); // none that was paid for is taken away
}

static void giveGoods(const GoodsInfo &goods, OUTPUTTYPE type)
{
    // The warning doesn't stop the grant. When give() returns another type than was asked for, a
    // tip tells the player what came in its place.
    if (!Grants::canGive(goods.Type))
        Log::warning("gift codes: there are no goods " + toText(goods.Type));
    if (const GoodsInfo got = Grants::give(goods, type, false); got.Type != goods.Type)
        HubServices::CreatTips(text("code_owned", got.TypeName(), got.Num));
}

// As many as there are.
static void takeAway(int itemId, int count)
{
    // Taking 10 from a player who has 3 removes 3, and with none there is no call at all.
    if (const int taken = std::min(count, ItemsManager::Instances().GetItems(itemId)); taken > 0)
        ItemsManager::Instances().AddItems(itemId, -taken);
}

// These run without the entry's count, so a count of 5 with 90034 still gives a single 5036.
std::map<int, std::function<void()>> DefaultSDKInfImpl::commands = {
    {AllEliteStages, [] { openAllStages(TOLLGATE_MODE::精英); }},
    {NoCards, [] { CardDataManager::Instance().DeleteAllCard(); }},
    {90034,
     [] {
         giveGoods({5036, 1, 1}, OUTPUTTYPE::兑换码);
     }},
    {7010, [] { ChargeGoods::valuePackBought(9); }},
};

bool DefaultSDKInfImpl::AnalysisString(const std::string &entry, OUTPUTTYPE type)
{
    const auto parts = split(entry, "_");
    const auto part = [&](size_t place) { return place < parts.size() ? toInt(parts[place]) : std::nullopt; };
    const auto kind = part(0), code = part(1), count = part(2);
    // The kind may be unreadable only for AllStages; the code is always needed, even where
    // stageReward makes its value irrelevant.
    if (!code || (!kind && code != AllStages))
        return false;

    // The VIP range is tested before the commands and would hide those inside it: for 90034 to
    // run, MAX_VIP_LEVEL must stay below 14. Within the range the level is the distance from
    // VipZero, so 90025 gives level 5. A missing count matters only after the commands. The lowest
    // int has no positive counterpart, hence the limit of -INT_MAX before the sign is turned.
    if (code == AllStages || kind == stageReward)
        openAllStages();
    else if (*code > VipZero && *code <= VipZero + VipTowerSys::MAX_VIP_LEVEL)
        giveVipLevel(*code - VipZero);
    else if (commands.contains(*code))
        commands[*code]();
    else if (!count)
        return false;
    else if (*count < 0)
        takeAway(*code, -std::max(*count, -INT_MAX));
    else if (code == Experience)
        Grants::SetPlayData(*count);
    else
        giveGoods({*code, *count, 1}, type);
    return true;
}

void DefaultSDKInfImpl::OnGotServerItemReward(const std::string &serverData)
{
    MDebug::Log("获取到服务器的奖励信息:" + serverData);
    const Json reply = ParseToJson(serverData);
    // The mere presence of "from" marks a gift code; its value isn't read.
    const OUTPUTTYPE type = reply.contains("from") ? OUTPUTTYPE::兑换码 : OUTPUTTYPE::H5活动;
    // Entries take effect as they are read, so those before an unreadable one stay given.
    for (const Json &entry : optArray(reply, "data"))
        if (!AnalysisString(textOf(entry), type))
            return Log::warning("gift codes: nobody can read " + textOf(entry) +
                                ", nor is given what follows");
}
