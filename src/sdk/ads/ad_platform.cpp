/*
 * Passes the ad module's requests to Java and gives it timers and a log. Callers ask
 * PlatManager::CurrentPlat() and get either the do-nothing editor side or PlatRV, which turns each
 * call into a Java method named by a string. Units cross over as JSON text built by ToJson, and
 * what the device later says of them comes in through LoadEvents. Log lines lose their app keys
 * before they go to the device's log or the engine's.
 */
#include "sdk/ads/ad_platform.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "sdk/bridge/java_call.h"
#include "sdk/bridge/result_receiver.h"
#include <nlohmann/json.hpp>

Json IPlat::ToJson(AdType poolType, const AdDetail &detail)
{
    const AdPlacing &placing = detail.placing;
    Json json = {{"channel", detail.mAdPlat},  {"type", int(detail.mAdUnitType)}, {"appId", detail.mAdAppID},
                 {"appKey", detail.mAdAppKey}, {"unit", detail.mAdUnitID},        {"bottom", placing.bottom},
                 {"bgColor", placing.bgColor}};
    // Offsets go over as a pair or not at all; a placing with just one of them is sent without
    // either.
    if (placing.offsetX && placing.offsetY) {
        json["offsetX"] = *placing.offsetX;
        json["offsetY"] = *placing.offsetY;
    }
    // Comes back with the device's events, where EventData::parse reads the unit, pool, request
    // and position from it.
    json["revert"] = detail.toJson(poolType);
    return json;
}

namespace {
class PlatRV final : public IPlat {
    const JavaClass java{"did.aduva.re.rizu.RuDURO2"};

    bool HasAdType(Text platName, AdType type) override
    {
        return JavaCall<bool(std::string, int)>(java, "hasAdType")(platName, int(type));
    }
    void ShowAd(int position, AdType pool, const AdDetail &item) override
    {
        // beginAd files the waiting callback after this returns, so an exception here leaves
        // nothing waiting.
        java.call("ShowAd", position, textOf(ToJson(pool, item)));
    }
    void GetAdConfig(std::function<void(Text)> answer) override
    {
        const auto hear = [answer](Text config) {
            answer(config);
            LogHelper::logI("ADStringCallback OnResult: ", config);
        };
        const std::string receiver = ResultReceiver::createCallback("getADConfig", hear);
        askJava(java, "getAdConfig", receiver, {receiver, ResultReceiver::METHOD});
    }
    std::string GetDefaultAdConfig() override
    {
        return JavaCall<std::string()>(java, "getDefaultAdConfig")();
    }
    void LoadAd(AdType pool, const AdUnits &items) override
    {
        Json list = Json::array();
        for (const AdUnit &item : items)
            list.push_back(ToJson(pool, *item));
        isSent(java, "LoadAd", {int(pool), textOf(list)});
    }
    int GetBannerHeight() override { return JavaCall<int()>(java, "getBannerHeight")(); }
    bool IsBannerShown() override { return JavaCall<bool()>(java, "isBannerShown")(); }
    void HideBanner() override { isSent(java, "hideBanner", {}); }
    void CloseFloatIcon() override { isSent(java, "CloseFloatIcon", {}); }
    void setEventObjName(Text name) override { isSent(java, "setEventObjName", {name}); }

    // A report that fails must not cost the player a reward.
    void SendWYLog(Text plat, AdType type, int position, Text message, Text unit) override
    {
        JavaCall<void(std::string, int, int, std::string, std::string)>(java, "sendWYLog")(
            plat, int(type), position, message, unit);
    }
    void SendFirebaseLog(Text category, Text action) override
    {
        JavaCall<void(std::string, std::string)>(java, "sendFirebaseLog")(category, action);
    }
    void SendFacebookLog(Text eventName, Text data) override
    {
        JavaCall<void(std::string, std::string)>(java, "sendFacebookLog")(eventName, data);
    }
    void log(Text message) override { JavaCall<void(std::string)>(java, "log")(message); }
};
}

IPlat &PlatManager::CurrentPlat()
{
    static PlatEmpty editor;
    static PlatRV device;
    return isInEditor() ? editor : static_cast<IPlat &>(device);
}

GHandler::Timer GHandler::WaitForMillSeconds(int64_t timeDelay, std::function<void()> callback)
{
    const Timer timer;
    // The copy shares isStopped with the caller's handle, so stop() works after this returns; the
    // posted action still comes due and then does nothing. The division is in double: 500 gives
    // 0.5 seconds, not 0.
    Loop::postAfter(double(timeDelay) / 1000, [timer, callback] {
        if (!*timer.isStopped)
            callback();
    });
    return timer;
}

// The configuration writes each unit as "platform|app id|app key|...".
static std::string withoutAppKeys(std::string line)
{
    int bars = 0;
    for (char &c : line) {
        // Bars are counted from the latest quote, so each quoted unit starts anew, and what stands
        // between the second and third bar is starred: "a|12|key|9" becomes "a|12|***|9".
        bars = c == '"' ? 0 : bars + (c == '|');
        if (bars == 2 && c != '|')
            c = '*';
    }
    return line;
}

void LogHelper::write(bool isError, const std::string &text)
{
    const std::string line = withoutAppKeys(text);
    // The device's log takes errors and plain lines alike; the engine's keeps them apart.
    if (useSDKLog)
        PlatManager::CurrentPlat().log(line);
    else
        isError ? Log::error(line) : Log::info(line);
}
