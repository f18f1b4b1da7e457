/*
 * Sends the game's records and analytics events to two Java classes, both looked up by InitLogs. A
 * record goes out in steps: InitLog with its kind, one setter for each field, then SendLog with
 * the same kind. Charge events take a shorter path: a charge index is looked up in KLDPayConfig,
 * turned into JSON and handed over in a single call.
 */
#include "sdk/overseas/overseas_logs.h"
#include "engine/core/log.h"
#include "engine/text/numbers.h"
#include "sdk/common/lenient_json.h"
#include "sdk/overseas/charge_config.h"
#include "sdk/overseas/tvxsdk.h"
#include <nlohmann/json.hpp>

using LogRecord = TVXSDKLOG::ILog;

void OverseasLogs::InitLogs()
{
    // In the editor neither class is looked up. Elsewhere InitLogs has to run before the first
    // record or event, since the calls go through what it stores.
    if (isInEditor())
        return;
    LogRecord::Init();
    analytics = JavaClass("dad.ozeza.va.zero.analysis.Analystics");
}

// --- Records

static int gameLevel(int type)
{
    // While mInf is null the level is 1, whichever type is asked for.
    return TVXSDK::mInf ? TVXSDK::mInf->GetGameLevel(type) : 1;
}

// Why it was spent, and for which item.
static std::string purpose(bool isBuyItem, int itemId)
{
    // Item 7 gives "1_7" when an item is bought and "4_7" otherwise.
    return (isBuyItem ? "1_" : "4_") + toText(itemId);
}

void OverseasLogs::SendPlayLog(int result, int reviveCount, int gameTime, int coins, float distance,
                               float score)
{
    LogRecord::InitLog(LogRecord::Play);
    // The setters for score and distance take whole numbers, so the fraction is cut off: 12.9 goes
    // as 12, and the -1 of a game's start stays -1.
    LogRecord::SetDeathScore(int(score));
    LogRecord::SetDeathDistance(int(distance));
    LogRecord::SetDeathRoadName(gameLevel(0));
    LogRecord::SetDeathRevieveCount(reviveCount);
    LogRecord::SetDeathCoinCollection(coins);
    LogRecord::SetDeathGameTime(gameTime);
    LogRecord::SetDeathResult(result);
    LogRecord::SendLog(LogRecord::Play);
}

void OverseasLogs::SendConsumeLog(bool isBuyItem, int diamonds, int cards, int itemId, int consumePath)
{
    LogRecord::InitLog(LogRecord::Consume);
    LogRecord::SetConsumeHeroId(purpose(isBuyItem, itemId));
    LogRecord::SetConsumeCardNum(cards);
    // The item goes twice: bare here, and behind its prefix in the hero id.
    LogRecord::SetConsumeItemId(itemId);
    LogRecord::SetConsumeDiamondNum(diamonds);
    LogRecord::SetConsumePath(consumePath);
    LogRecord::SetConsumeMaxLevel(gameLevel(1));
    LogRecord::SendLog(LogRecord::Consume);
}

void OverseasLogs::SendPaymentLog(bool isBuyItem, int chargeIndex, int itemId, int consumePath)
{
    const auto item = KLDPayConfig::GetPayItem(chargeIndex);
    LogRecord::InitLog(LogRecord::Charge);
    LogRecord::SetChargeId(chargeIndex);
    LogRecord::SetChargeHeroId(purpose(isBuyItem, itemId));
    // A charge that the configuration doesn't list is still logged, with 0 as its money.
    LogRecord::SetChargeMoney(item ? item->chargeAmount : 0.0f);
    LogRecord::SetChargeLevel(gameLevel(0));
    LogRecord::SetChargePath(consumePath);
    LogRecord::SetChargeMaxLevel(gameLevel(1));
    LogRecord::SendLog(LogRecord::Charge);
}

void OverseasLogs::SendPageLog(bool isPage, Text from, Text to, Text remark)
{
    LogRecord::InitLog(LogRecord::Page);
    LogRecord::SetPageType(isPage ? 1 : 2);
    LogRecord::SetPageFrom(from);
    LogRecord::SetPageTo(to);
    LogRecord::SetPageRemark(remark);
    LogRecord::SendLog(LogRecord::Page);
}

// --- Analytics

void OverseasLogs::SendStreamEvent(Text name, Text parameter, bool isNewUserEvent)
{
    Log::info("SendStreamEvent:" + name + ", " + parameter + ", " + toText(isNewUserEvent));
    // The flag crosses to Java as an int, true as 1 and false as 0.
    JavaCall<void(std::string, std::string, int)>(analytics, "sendStreamEvent")(name, parameter,
                                                                                isNewUserEvent);
}

void OverseasLogs::SendStreamEventJson(Text name, Text json, bool isNewUserEvent)
{
    Log::info("SendStreamEventJson:" + name + ", " + json + ", " + toText(isNewUserEvent));
    JavaCall<void(std::string, std::string, int)>(analytics, "sendStreamEventJson")(name, json,
                                                                                    isNewUserEvent);
}

static Json chargeObject(int chargeIndex)
{
    const auto item = KLDPayConfig::GetPayItem(chargeIndex);
    // An unlisted charge becomes an empty object, so the array in SendViewCharges keeps one entry
    // for each index, in the order given.
    if (!item)
        return Json::object();
    // Index and price are written as text, not as JSON numbers.
    return {{"id", item->chargeName},
            {"name", item->chargeDesc},
            {"index", toText(item->chargeIndex)},
            {"price", toText(item->chargeAmount)}};
}

void OverseasLogs::SendViewCharges(Text page, const std::vector<int> &chargeIndexes)
{
    // With no charges to show nothing is sent, not even an empty array.
    if (chargeIndexes.empty())
        return;
    Json charges = Json::array();
    for (int index : chargeIndexes)
        charges.push_back(chargeObject(index));
    JavaCall<void(std::string, std::string)>(analytics, "sendViewCharges")(page, textOf(charges));
}

void OverseasLogs::SendCallCharge(Text page, int chargeIndex)
{
    JavaCall<void(std::string, std::string)>(analytics, "sendCallCharge")(page,
                                                                          textOf(chargeObject(chargeIndex)));
}

void OverseasLogs::SendChargeSuccess(Text page, int chargeIndex)
{
    JavaCall<void(std::string, std::string)>(analytics,
                                             "sendChargeSuccess")(page, textOf(chargeObject(chargeIndex)));
}
