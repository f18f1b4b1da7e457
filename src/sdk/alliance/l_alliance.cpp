/*
 * Turns each typed alliance call into an operation name and a list of texts, and passes both to
 * the virtual request(). Numbers become texts on the way, and the order of the list is the only
 * thing that tells an implementation which argument is which. Instance() supplies the object that
 * receives the calls, and its fallback answers with an empty text. Nothing here checks arguments
 * or reads answers; the callback goes through unchanged.
 */
#include "sdk/alliance/l_alliance.h"
#include "engine/text/numbers.h"
#include "sdk/common/l_log.h"
#include "sdk/common/lenient_json.h"
#include <nlohmann/json.hpp>

LAllianceInf &LAllianceAPI::Instance()
{
    // The fallback is made only when nothing is installed at the time of the call. Replacing the
    // object later destroys the old one, so callers should ask for Instance() each time and not
    // keep the reference.
    if (!mAllianceAPI)
        mAllianceAPI = std::make_unique<LAllianceDef>();
    return *mAllianceAPI;
}

// The callback runs before this returns, so a caller must be ready for its answer during its own
// call. The answer is an empty text, which is not valid JSON and has to be handled before parsing.
void LAllianceDef::request(Text operation, const Arguments &, Callback callback)
{
    LLog::d(operation + " >>> Not imple on this platform");
    // Calling an empty std::function would throw, so a caller that wants no answer may pass none.
    if (callback)
        callback("");
}

// A limit of 500 travels as the text "500" in third place. The list is a temporary that lives
// until request() returns, so an implementation that works later must copy what it needs.
void LAllianceInf::createAlliance(Text allianceName, Text allianceIconName, int allianceFightLimitMin,
                                  Callback callback)
{
    request("createAlliance", {allianceName, allianceIconName, toText(allianceFightLimitMin)}, callback);
}

void LAllianceInf::getAllAlliance(Callback callback)
{
    // An operation without arguments still passes a list, an empty one.
    request("getAllAlliance", {}, callback);
}

void LAllianceInf::queryAllianceByName(Text allianceName, Callback callback)
{
    request("queryAllianceByName", {allianceName}, callback);
}

void LAllianceInf::queryAllianceById(int allianceId, Callback callback)
{
    request("queryAllianceById", {toText(allianceId)}, callback);
}

void LAllianceInf::getAllianceUsers(int allianceId, Callback callback)
{
    request("getAllianceUsers", {toText(allianceId)}, callback);
}

// Level comes before fight in the list; both are plain numbers, so a swap would go unnoticed by
// the compiler.
void LAllianceInf::intentJoinAlliance(int allianceId, int userLevel, int userFight, Callback callback)
{
    request("intentJoinAlliance", {toText(allianceId), toText(userLevel), toText(userFight)}, callback);
}

void LAllianceInf::getIntentJoinAllianceDatas(int allianceId, Callback callback)
{
    request("getIntentJoinAllianceDatas", {toText(allianceId)}, callback);
}

void LAllianceInf::accessJoinAlliance(int allianceId, Text accesserUid, int accesserFight, Callback callback)
{
    request("accessJoinAlliance", {toText(allianceId), accesserUid, toText(accesserFight)}, callback);
}

void LAllianceInf::refuseJoinAlliance(int allianceId, Text refuseUid, Callback callback)
{
    request("refuseJoinAlliance", {toText(allianceId), refuseUid}, callback);
}

void LAllianceInf::leaveAlliance(int allianceId, Text accesserUid, Callback callback)
{
    request("leaveAlliance", {toText(allianceId), accesserUid}, callback);
}

void LAllianceInf::upgradeAlliance(int allianceId, int currentAllianceLevel, Callback callback)
{
    request("upgradeAlliance", {toText(allianceId), toText(currentAllianceLevel)}, callback);
}

// Changes one number, named by updateType. Several values in one request go through
// updateAllianceInfoMulti, and text values through modifyAllianceInfo.
void LAllianceInf::updateAllianceInfo(int allianceId, Text updateType, int updateNum, Callback callback)
{
    request("updateAllianceInfo", {toText(allianceId), updateType, toText(updateNum)}, callback);
}

void LAllianceInf::updateAllianceInfoMulti(int allianceId, const std::map<std::string, std::string> &datas,
                                           Callback callback)
{
    // The whole map becomes one argument, a compact JSON object with its keys in map order, such
    // as {"a":"1","b":"2"}. The values stay JSON strings even when they hold digits. With the
    // replace handler, invalid UTF-8 turns into the replacement character; the default handler
    // would throw.
    request("updateAllianceInfoMulti",
            {toText(allianceId), Json(datas).dump(-1, ' ', false, Json::error_handler_t::replace)}, callback);
}

void LAllianceInf::modifyAllianceInfo(int allianceId, Text modifyType, Text modifyContent, Callback callback)
{
    request("modifyAllianceInfo", {toText(allianceId), modifyType, modifyContent}, callback);
}

void LAllianceInf::uploadEnterGameStatus(int allianceId, Callback callback)
{
    request("uploadEnterGameStatus", {toText(allianceId)}, callback);
}

void LAllianceInf::uploadExitGameStaus(int allianceId, Callback callback)
{
    // The operation name is spelled just as the method is. An implementation matches on this text,
    // so correcting one side alone would break the call.
    request("uploadExitGameStaus", {toText(allianceId)}, callback);
}

void LAllianceInf::getAllianceDynamicInfo(int allianceId, Callback callback)
{
    request("getAllianceDynamicInfo", {toText(allianceId)}, callback);
}

void LAllianceInf::changeAlliancePosition(int allianceId, int type, Text targetUserId, Callback callback)
{
    // The numeric type goes between the two ids, as a text like the rest.
    request("changeAlliancePosition", {toText(allianceId), toText(type), targetUserId}, callback);
}

void LAllianceInf::intentAlliancePresident(int allianceId, Callback callback)
{
    request("intentAlliancePresident", {toText(allianceId)}, callback);
}

void LAllianceInf::getIntentAlliancePresidentInfo(int allianceId, Callback callback)
{
    request("getIntentAlliancePresidentInfo", {toText(allianceId)}, callback);
}

void LAllianceInf::queryUserAllianceId(Callback callback)
{
    request("queryUserAllianceId", {}, callback);
}

void LAllianceInf::queryAllianceRedPackInfo(int allianceId, Callback callback)
{
    request("queryAllianceRedPackInfo", {toText(allianceId)}, callback);
}

void LAllianceInf::uploadOpenAllianceRedPack(int allianceId, Text redPackOwnerUID, Text redPackPublishTime,
                                             Callback callback)
{
    // The publish time is already a text and is passed on as given, so its format is the caller's
    // concern.
    request("uploadOpenAllianceRedPack", {toText(allianceId), redPackOwnerUID, redPackPublishTime}, callback);
}

void LAllianceInf::queryRoleInfo(Text roleId, Callback callback)
{
    request("queryRoleInfo", {roleId}, callback);
}

void LAllianceInf::getAllianceOnlineInfo(int allianceId, Callback callback)
{
    request("getAllianceOnlineInfo", {toText(allianceId)}, callback);
}

void LAllianceInf::uploadLikeSomeoneEvent(Text targetUserId, Callback callback)
{
    request("uploadLikeSomeoneEvent", {targetUserId}, callback);
}

void LAllianceInf::addAllianceSystemMessage(int allianceId, Text type, Text message, Callback callback)
{
    request("addAllianceSystemMessage", {toText(allianceId), type, message}, callback);
}

void LAllianceInf::getAllianceSystemMessages(int allianceId, Callback callback)
{
    request("getAllianceSystemMessages", {toText(allianceId)}, callback);
}

void LAllianceInf::queryChatServerId(Callback callback)
{
    request("queryChatServerId", {}, callback);
}
