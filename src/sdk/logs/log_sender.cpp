/*
 * Turns what happens in the game into log records and hands them to the ILog that
 * VOZAControl::getLog() returns. Once Initialize has run, payments and the spending of currency
 * arrive through its two listeners, while battles, page changes and the 307 records are sent by
 * direct calls. Where ILog has a call of its own for the event, some senders make that call first
 * and then send the same facts as setter fields. Records of battles, spending and payments are
 * dropped while SdkHost::isOnline() is false; those of pages and gains go out regardless.
 */
#include "sdk/logs/log_sender.h"
#include "engine/core/log.h"
#include "sdk/common/l_log.h"
#include "sdk/common/sdk_host.h"
#include "sdk/common/voza_control.h"
#include "sdk/common/voza_inf.h"
#include "sdk/items/game_events.h"
#include "sdk/items/items.h"
#include "sdk/logs/log_platform.h"
#include "sdk/pay/l_payment.h"

using VOZA_LOG::ILog;

void LLogSender::Initialize()
{
    Log::info("LogSender Initialize");
    // Without a payment instance this listener is left out, and purchases then reach the log
    // through direct calls of sendPaymentLog alone.
    if (const auto payment = LPayment::Instance())
        payment->onPayEvent.listen(*this, std::bind_front(&LLogSender::OnPayResult, this));
    LGameEventDispatcher::addListener<LItemCountChangeEvent>(
        *this, std::bind_front(&LLogSender::OnItemCountChanged, this));
    VOZAControl::getLog().doInitLog();
    Log::info("LogSender Initialize end");
}

void LLogSender::InitLog(LLogType type)
{
    VOZAControl::getLog().InitLog(type);
}

void LLogSender::SendLog(LLogType type)
{
    VOZAControl::getLog().SendLog(type);
}

// The money that comes with the event is ignored, since sendPaymentLog looks the price up by
// charge id. A payment that failed leaves no record.
void LLogSender::OnPayResult(bool paid, int chargeId, float, const std::optional<LogData> &data)
{
    if (paid)
        sendPaymentLog(chargeId, data);
}

void LLogSender::OnItemCountChanged(const LItemCountChangeEvent &change)
{
    // Gains of currency and changes of other items are passed over. The sign is turned for the
    // record, so a change of -30 is reported as 30 spent.
    if (Constants::isMoney(change.itemId) && change.isConsume())
        sendConsumeLog(-change.nums, change.itemId, change.mLogData);
}

// The level the game itself reports, the flag going straight to GetGameLevel. It is -1 while no
// game is registered with the host, so records can still be sent then.
static int levelOfPlayer(bool isMaxLevel)
{
    VOZAInf *game = SdkHost::game();
    return game ? game->GetGameLevel(isMaxLevel) : -1;
}

// A record without a proper reason is sent all the same, with a line for whoever forgot it.
static LogData reasonOr(const std::optional<LogData> &data, const std::string &complaint)
{
    // The check has to come before the dereference, because the optional may hold nothing.
    if (!LogData::IsNullOrEmpty(data))
        return *data;
    LLog::e(complaint + " 的日志数据不规范，请检查输出LOG");
    return LogData::Get(-1, -1, -1, -1);
}

// Why, and for which item.
static std::string GetData(const LogData &data)
{
    // Type 2 and item 15 give "2_15".
    return std::to_string(data.type) + "_" + std::to_string(data.forItemId);
}

void LLogSender::sendPlayLog(int code, int revieveCount, float distance, float score, int gameTimeSeconds,
                             int coinCollection)
{
    if (!SdkHost::isOnline())
        return;
    ILog &log = VOZAControl::getLog();
    log.played({code, revieveCount, distance, score, gameTimeSeconds, coinCollection});
    // Score and distance lose their fraction here, so 99.9 is sent as 99, while played() above
    // gets the full floats. SendStartGameLog comes this way too, with code -100 and -1 for
    // revivals, distance and score.
    log.send(LLogType::死亡日志, {{"setDeathScore", int(score)},
                                  {"setDeathDistance", int(distance)},
                                  {"setDeathRoadName", levelOfPlayer(false)},
                                  {"setDeathRevieveCount", revieveCount},
                                  {"setDeathCoinCollection", coinCollection},
                                  {"setDeathGameTime", gameTimeSeconds},
                                  {"setDeathResult", code}});
}

void LLogSender::sendConsumeLog(int costCoinOrDiamondCount, int costItemId,
                                const std::optional<LogData> &data)
{
    if (!SdkHost::isOnline())
        return;
    const LItem *item = LItemManager::Instance().GetItem(costItemId);
    // The item is needed just for its name in the complaint, so an unknown id leaves the name out
    // and the record is still sent.
    const LogData why = reasonOr(data, "调用消费 " + std::to_string(costCoinOrDiamondCount) + "个" +
                                           (item ? item->name : ""));
    ILog &log = VOZAControl::getLog();
    // Whether something was bought is decided by the reason's type alone; with any other type the
    // platform hears of an improvement.
    log.consumed({why.type == int(LPayReason::购买物品), costCoinOrDiamondCount, costItemId, why.forItemId,
                  why.pageName});
    // The setter names don't all tell what they carry: the hero id holds reason and item as one
    // text, the card number the id of what was spent, and the distance the player's level.
    log.send(LLogType::消费日志, {{"setConsumeHeroId", GetData(why)},
                                  {"setConsumeCardNum", costItemId},
                                  {"setConsumeItemId", why.forItemId},
                                  {"setConsumeDistance", levelOfPlayer(false)},
                                  {"setConsumeDiamondNum", costCoinOrDiamondCount},
                                  {"setConsumePath", why.pageName},
                                  {"setConsumeMaxLevel", levelOfPlayer(true)}});
}

void LLogSender::sendPaymentLog(int chargeId, const std::optional<LogData> &data)
{
    if (!SdkHost::isOnline())
        return;
    const LogData why = reasonOr(data, "调用计费点" + std::to_string(chargeId));
    const LChargeItem *charge = LPaymentConfigManager::GetCharge(chargeId);
    // The charge is null when the configuration doesn't know the id; the record then goes out with
    // a price of -1.
    VOZAControl::getLog().send(LLogType::计费日志, {{"setChargeId", chargeId},
                                                    {"setChargeHeroId", GetData(why)},
                                                    {"setChargeMoney", charge ? charge->money : -1.0f},
                                                    {"setChargeLevel", levelOfPlayer(false)},
                                                    {"setChargePath", why.pageName},
                                                    {"setChargeMaxLevel", levelOfPlayer(true)}});
}

void LLogSender::SendPageLog(bool isPage, const std::string &from, const std::string &to,
                             const std::string &mark)
{
    // The windows are joined for the log, so "shop" and "home" with the mark "x" read
    // "shop__homex".
    LLog::d("发送界面跳转日志 ： " + from + "__" + to + mark);
    ILog &log = VOZAControl::getLog();
    log.pageChanged(isPage, from, to, mark);
    // The kind travels as a number, 1 for a page and 2 otherwise.
    log.send(
        LLogType::页面跳转日志,
        {{"setPageType", isPage ? 1 : 2}, {"setPageFrom", from}, {"setPageTo", to}, {"setPageRemark", mark}});
}

void LLogSender::send307ConsumeLog(int costType, int costForItem, int costCount, int costItemId,
                                   int countAfterCost, int levelAfterCost, int pageId)
{
    if (!SdkHost::isOnline())
        return;
    // The cost type itself isn't sent. It is reduced to this flag, which also makes the prefix
    // below: item 7 gives "1_7" when bought and "0_7" otherwise. sendConsumeLog differs here,
    // putting the reason's type in front.
    const bool isBuyItem = costType == int(LPayReason::购买物品);
    ILog &log = VOZAControl::getLog();
    log.consumed({isBuyItem, costCount, costItemId, costForItem, pageId});
    // The same setters as in sendConsumeLog with other contents: the distance carries what is left
    // after the spending, and the highest level the level reached by it. The caller gives both,
    // and the game isn't asked.
    log.send(LLogType::消费日志,
             {{"setConsumeCardNum", costItemId},
              {"setConsumeItemId", costForItem},
              {"setConsumeHeroId", (isBuyItem ? "1_" : "0_") + std::to_string(costForItem)},
              {"setConsumeDiamondNum", costCount},
              {"setConsumeDistance", countAfterCost},
              {"setConsumeMaxLevel", levelAfterCost},
              {"setConsumePath", pageId}});
}

void LLogSender::send307PlayLog(int result, int costItemId, int itemCostCount, int modeName,
                                int diamondNumRemain, const std::string &roleIds, int playerLevel,
                                int gameTimeSeconds)
{
    if (!SdkHost::isOnline())
        return;
    // played() isn't called for this record, so a platform that listens to that call alone won't
    // hear of it. The revival count carries how many items were used, the road name the mode, and
    // the path the player's level.
    VOZAControl::getLog().send(LLogType::死亡日志, {{"setDeathItemCosts", std::to_string(costItemId)},
                                                    {"setDeathRevieveCount", itemCostCount},
                                                    {"setDeathRoadName", modeName},
                                                    {"setDeathResult", result},
                                                    {"setDeathDiamondNum", diamondNumRemain},
                                                    {"setDeathItems", roleIds},
                                                    {"setDeathGameTime", gameTimeSeconds},
                                                    {"setDeathPath", playerLevel}});
}

void LLogSender::send307ProductLog(int type, const std::string &items, const std::string &param1,
                                   const std::string &param2)
{
    // Type, items and parameters are passed on as they come, without a check for being online.
    VOZAControl::getLog().send(LLogType::产出日志, {{"setOutPutType", type},
                                                    {"setOutPutItems", items},
                                                    {"setOutPutParam", param1},
                                                    {"setOutPutParam2", param2}});
}
