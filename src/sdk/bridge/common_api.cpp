/*
 * Asks the publisher's Java class for account cancellation, build data and its own pages.
 * Cancellation is answered later through a ResultReceiver, while the other calls finish at once.
 */
#include "sdk/bridge/common_api.h"
#include "sdk/bridge/java_call.h"
#include "sdk/bridge/result_receiver.h"
#include "sdk/common/test_helper.h"
#include <nlohmann/json.hpp>

static const JavaClass &rvsdk()
{
    // Looked up once, on first use. The Java side must be connected by then, or the class stays
    // empty for the whole run.
    static const JavaClass java("dad.ozeza.va.zero.account.RVSDK");
    return java;
}

void LCommonAPI::AccountCancellation(const std::function<void(bool)> &callback)
{
    const auto decode = [callback](bool cancelled, const std::string &) {
        if (callback)
            callback(cancelled);
    };
    // Without Java nobody would answer, so the caller hears false at once.
    if (!rvsdk() || isInEditor())
        return decode(false, "");
    const std::string receiver = ResultReceiver::createStatusCallback("AccountCancellation", decode);
    askJava(rvsdk(), "AccountLogout", receiver, {receiver, ResultReceiver::METHOD});
}

const GameInfo &LCommonAPI::GetGameInfo()
{
    // Kept for the whole run, including the defaults of 0 and empty text for fields that were
    // absent.
    static const GameInfo info = [] {
        const JavaCall<std::string()> getGameInfo(rvsdk(), "getGameInfo");
        const Json json = ParseToJson(
            isInEditor()
                ? TestHelper::invokeBlock("UTest_Utils.getTestGameInfo", {VOZA_Version::PLAT}).value_or("")
                : getGameInfo());
        return GameInfo{optInt(json, "appId", 0), optInt(json, "version", 0),
                        optString(json, "channel_id", ""), optString(json, "device", "")};
    }();
    return info;
}

void UserJumpAPI::jumpUserprivacyPage()
{
    JavaCall<void()>(rvsdk(), "openPrivacyPage")();
}

void UserJumpAPI::jumpUserServerPage()
{
    JavaCall<void()>(rvsdk(), "openUserServerPage")();
}
