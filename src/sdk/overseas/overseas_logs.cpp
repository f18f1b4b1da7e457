#include "sdk/overseas/overseas_logs.h"
#include "engine/core/log.h"
#include "engine/text/numbers.h"
#include "sdk/common/lenient_json.h"
#include "sdk/overseas/charge_config.h"
#include "sdk/overseas/tvxsdk.h"
#include <nlohmann/json.hpp>

static JavaClass logs;

void OverseasLogs::InitLogs()
{
    if (isInEditor())
        return;
    logs = JavaClass("dad.ozeza.va.zero.account.log.LogAPI");
    analytics = JavaClass("dad.ozeza.va.zero.analysis.Analystics");
}

// --- Records

void OverseasLogs::SendLog(LogKind kind, const std::vector<LogField> &fields)
{
    try {
        logs.call("initLogT", int(kind));
        for (const LogField &field : fields)
            logs.send(field.setter, {field.value});
        logs.call("sendLog", int(kind));
    } catch (const JavaError &error) {
        logFailedCall("sendLog", error);
    }
}

static int gameLevel(int type)
{
    return TVXSDK::mInf ? TVXSDK::mInf->GetGameLevel(type) : 1;
}

// Why it was spent, and for which item.
static std::string purpose(bool isBuyItem, int itemId)
{
    return (isBuyItem ? "1_" : "4_") + toText(itemId);
}

void OverseasLogs::SendPlayLog(int result, int reviveCount, int gameTime, int coins, float distance,
                               float score)
{
    SendLog(Play, {{"setDeathScore", int(score)},
                   {"setDeathDistance", int(distance)},
                   {"setDeathRoadName", gameLevel(0)},
                   {"setDeathRevieveCount", reviveCount},
                   {"setDeathCoinCollection", coins},
                   {"setDeathGameTime", gameTime},
                   {"setDeathResult", result}});
}

void OverseasLogs::SendConsumeLog(bool isBuyItem, int diamonds, int cards, int itemId, int consumePath)
{
    SendLog(Consume, {{"setConsumeHeroId", purpose(isBuyItem, itemId)},
                      {"setConsumeCardNum", cards},
                      {"setConsumeItemId", itemId},
                      {"setConsumeDiamondNum", diamonds},
                      {"setConsumePath", consumePath},
                      {"setConsumeMaxLevel", gameLevel(1)}});
}

void OverseasLogs::SendPaymentLog(bool isBuyItem, int chargeIndex, int itemId, int consumePath)
{
    const auto item = KLDPayConfig::GetPayItem(chargeIndex);
    SendLog(Charge, {{"setChargeId", chargeIndex},
                     {"setChargeHeroId", purpose(isBuyItem, itemId)},
                     {"setChargeMoney", item ? item->chargeAmount : 0.0f},
                     {"setChargeLevel", gameLevel(0)},
                     {"setChargePath", consumePath},
                     {"setChargeMaxLevel", gameLevel(1)}});
}

void OverseasLogs::SendPageLog(bool isPage, Text from, Text to, Text remark)
{
    SendLog(Page, {{"setPageType", isPage ? 1 : 2},
                   {"setPageFrom", from},
                   {"setPageTo", to},
                   {"setPageRemark", remark}});
}

// --- Analytics

void OverseasLogs::SendStreamEvent(Text name, Text parameter, bool isNewUserEvent)
{
    Log::info("SendStreamEvent:" + name + ", " + parameter + ", " + toText(isNewUserEvent));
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
    if (!item)
        return Json::object();
    return {{"id", item->chargeName},
            {"name", item->chargeDesc},
            {"index", toText(item->chargeIndex)},
            {"price", toText(item->chargeAmount)}};
}

void OverseasLogs::SendViewCharges(Text page, const std::vector<int> &chargeIndexes)
{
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
