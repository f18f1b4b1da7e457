/*
 * Carries account, mail, sharing, rank and parameter requests to the Java object rvsdk and brings
 * the answers back to the game. Init() fills rvsdk outside the editor, and many calls test it to
 * choose between Java and a substitute answer. Where an answer comes later, the callback is first
 * stored in a ResultReceiver or in SDKLinkUI, and Java is told where to send the text. That text
 * is then parsed and reduced to what the callback takes.
 */
#include "sdk/overseas/user.h"
#include "engine/core/log.h"
#include "engine/core/messages.h"
#include "engine/core/object.h"
#include "engine/device/device.h"
#include "engine/text/numbers.h"
#include "sdk/bridge/result_receiver.h"
#include "sdk/common/test_helper.h"
#include "sdk/overseas/receivers.h"
#include "sdk/overseas/tvxsdk.h"
#include <nlohmann/json.hpp>

// Lets the SDK's pages ask for the player's progress.
class SDKGetterInf final : public JavaProxy {
public:
    SDKGetterInf() { Log::info("SDKGetterInf Init"); }

    std::string call(std::string_view method) override
    {
        if (method == "getUserData") // nobody gives it any
            Log::info("SDKGetterInf getUserData");
        // Any other method name gets an empty text. The test of mInf belongs here, since
        // GetActivityNeedDataJson() dereferences it.
        return method == "GetActivityNeedDataJson" && TVXSDK::mInf ? GetActivityNeedDataJson() : "";
    }

private:
    static std::string GetActivityNeedDataJson()
    {
        Log::info("SDKGetterInf GetActivityNeedData");
        SDKCallback &game = *TVXSDK::mInf;
        // Score, drop count and level come from the game, the two sums from the payment side. The
        // argument 1 asks for the highest level, not the current one.
        return textOf({{"score", game.GetMaxScore()},
                       {"dropCount", game.GetUserData()},
                       {"level", game.GetGameLevel(1)},
                       {"dayCharge", asWritten(TVXSDK::TodayPay())},
                       {"totalPrice", asWritten(TVXSDK::TotalPay())}});
    }
};

// Only a text that is no JSON object gives nullopt. Missing keys become empty fields, so a result
// may still lack its playerId.
std::optional<PlayGameUserInfo> PlayGameUserInfo::Parse(const std::string &text)
{
    const Json json = ParseToJson(text);
    if (!json.is_object())
        return std::nullopt;
    return PlayGameUserInfo{optString(json, "displayName", ""), optString(json, "playerId", ""),
                            optString(json, "name", "")};
}

void User::Init()
{
    // Makes a repeated call harmless: a second SDKCallbackInf object would otherwise answer to the
    // same name. In the editor rvsdk stays empty, which the functions below use as their sign.
    if (rvsdk || Device::isEditor())
        return;
    rvsdk = JavaClass("dad.ozeza.va.zero.account.RVSDK");
    // Has to exist before initAPI, which hands its name to Java as the target for messages.
    Object::make(SDKCallbackInf::ObjectName).add<SDKCallbackInf>();
    // A square screen counts as upright: 1920 by 1080 gives true, 1080 by 1080 gives false.
    const bool isLandscape = Device::screenHeight() < Device::screenWidth();
    Log::info("width=" + toText(Device::screenWidth()) + " height=" + toText(Device::screenHeight()) +
              " isHorizontal=" + toText(isLandscape));
    rvsdk.call("initAPI", JavaActivity(), isLandscape, std::shared_ptr<JavaProxy>(new SDKGetterInf),
               SDKCallbackInf::ObjectName);
}

std::string User::getCountry()
{
    return Device::isEditor() ? "CN" : Device::country();
}

std::string User::getLanguage()
{
    return Device::isEditor() ? "ZH" : Device::language();
}

void User::showToast(Text message)
{
    Log::info("ShowToast: " + message);
    JavaCall<void(std::string)>(rvsdk, "showToastT")(message);
}

// --- Mail

void User::getMailList(const std::function<void(Text)> &callback)
{
    if (Device::isEditor()) {
        TestHelper::invoke("getMailList", VOZA_Version::PLAT, {}, callback);
    } else if (rvsdk) {
        const std::string receiver = ResultReceiver::createCallback("getMailList_Callback_", callback);
        askJava(rvsdk, "getAllMailListT", receiver, {receiver});
    } else {
        // On a device without the SDK the caller gets its answer at once, as an empty text.
        callback("");
    }
}

void User::delMails(Text mailIds, const std::function<void(bool, Text)> &callback)
{
    // Only status 1 means that the mails are gone. The callback also gets the raw answer, for the
    // details.
    const auto read = [callback](Text answer) { callback(statusOf(answer) == 1, answer); };
    if (rvsdk) {
        const std::string receiver = ResultReceiver::createCallback("delMails", read);
        askJava(rvsdk, "delMails", receiver, {mailIds, receiver, ResultReceiver::METHOD});
    } else if (!Device::isEditor() ||
               !TestHelper::invoke("delMails", VOZA_Version::PLAT, {{"mailIds", mailIds}}, read)) {
        callback(false, "");
    }
}

// --- Nickname and gift codes

void User::updateUserInfo(Text nickname, Text phone, std::function<void(bool, Text)> callback)
{
    // Takes over the callback, because the answer may come after this function has returned.
    const auto read = [callback = std::move(callback)](Text answer) {
        const Json json = ParseToJson(answer);
        // An empty answer is a success, and so is {"status":1}; an object without a status reads
        // as -1 and fails. Other text that is no object is ignored without a call.
        if (callback && (answer.empty() || json.is_object()))
            callback(answer.empty() || optInt(json, "status", -1) == 1, answer);
    };
    if (Device::isEditor()) {
        TestHelper::Data data{{"nickname", nickname}};
        // The phone is left out when empty, so that the test data has no blank entry for it.
        if (!phone.empty())
            data["phone"] = phone;
        TestHelper::invoke("updateUser", VOZA_Version::PLAT, data, read);
    } else if (rvsdk) {
        // The answer comes to the object that stays, without a word for which request: the latest gets it.
        SDKLinkUI::Instance().object().getOrAdd<ResultReceiver>().callback = read;
        if (!isSent(rvsdk, "updateUserInfo", {phone, nickname, ResultReceiver::METHOD}))
            read(R"({"status":-1})"); // an empty answer would mean that it went well
    }
}

void User::getCDKey(Text code)
{
    JavaCall<void(std::string)>(rvsdk, "getCDKey")(code);
}

void User::getCDKey(Text code, const std::function<void(Text, const Rewards *)> &callback)
{
    // A refused code and an answer without a list look the same to the caller: an empty text and
    // nullptr. A missing status does not refuse, so then the list alone decides.
    const auto read = [callback](Text answer) {
        Log::info("getCDKeyWithCallback>>> " + answer);
        const Json json = ParseToJson(answer);
        const Json &entries = optArray(json, "data");
        const bool isRefused = optString(json, "status", "") == "0";
        if (isRefused)
            Log::error("getCDKeyWithCallback>>> status==0 ");
        else if (!answer.empty() && !json.is_object())
            Log::error("解析出来的数据 = ");
        if (isRefused || !entries.is_array())
            return callback("", nullptr);
        const Rewards rewards = readRewards(entries);
        // The list lives only until the callback returns; whoever needs the rewards later has to
        // copy them, not the pointer.
        callback(answer, &rewards);
    };
    // Covers the editor as well, where rvsdk is never set.
    if (!rvsdk)
        return callback("", nullptr);
    const std::string receiver = ResultReceiver::createCallback("SDK_CDKEY_RESULT__", read);
    askJava(rvsdk, "getCDKeyWithCallback", receiver, {code, receiver});
}

// --- Friends

void User::shareFackbook(const std::function<void(bool)> &callback, Text imagePath)
{
    // Text that is no number compares unequal to 1 and so counts as not shared.
    const auto read = [callback](Text answer) { callback(toInt(answer) == 1); };
    if (rvsdk) {
        const std::string receiver = ResultReceiver::createCallback("Share_Facebook_Callback_", read);
        askJava(rvsdk, "shareFBWithCallback", receiver, {receiver, false, imagePath});
    } else if (Device::isEditor()) {
        callback(true);
    }
}

void User::sendGameRequest(Text message, const std::function<void(int)> &callback)
{
    // An answer that cannot be read as a number reaches the caller as -1. In the editor the answer
    // is 1, given at once.
    const auto read = [callback](Text answer) { callback(toInt(answer).value_or(-1)); };
    if (rvsdk) {
        const std::string receiver = ResultReceiver::createCallback("App_Request_Facebook_Callback_", read);
        askJava(rvsdk, "sendGameRequest", receiver, {receiver, message});
    } else if (Device::isEditor()) {
        callback(1);
    }
}

void User::sendFBEvent(Text name, const std::map<std::string, std::string> &details)
{
    // Without details an empty text is sent in place of an empty JSON object.
    JavaCall<void(std::string, std::string)>(rvsdk, "sendFBEvent")(name,
                                                                   details.empty() ? "" : textOf(details));
}

void User::sendFBEvent(Text name, double value)
{
    JavaCall<void(std::string, double)>(rvsdk, "sendFBValueEvent")(name, value);
}

void User::sendCompleLevelEvent(int level)
{
    // The level travels as text: level 12 becomes {"fb_level":"12"}.
    sendFBEvent("fb_mobile_level_achieved", {{"fb_level", std::to_string(level)}});
}

// --- Ranks, and the SDK's pages

void User::uploadRankScore(int score, std::function<void(Text)> callback)
{
    if (!rvsdk)
        return callback("");
    // Stored before sending, so that the answer finds it. There is one place for it: a second
    // upload before the first answer takes over that answer.
    SDKLinkUI::Instance().uploadRankCB = std::move(callback);
    // If the request cannot be sent, an empty answer goes the same way as a real one, through
    // SDKLinkUI, so the callback is still reached.
    if (!isSent(rvsdk, "uploadRankScoreT", {score, "OnUploadRankScoreResultReceiver"}))
        Messages::send(SDKLinkUI::ObjectName, "OnUploadRankScoreResultReceiver", "");
}

void User::getRankData(std::function<void(Text)> callback)
{
    if (!rvsdk)
        return callback("");
    // Has its own place beside uploadRankCB, so an upload and a query can be under way together.
    SDKLinkUI::Instance().getRanksDataCB = std::move(callback);
    if (!isSent(rvsdk, "getRanksDataT", {"OnGetRankDataResultReceiver"}))
        Messages::send(SDKLinkUI::ObjectName, "OnGetRankDataResultReceiver", "");
}

void User::SetParamJson(int score, int chargeToday, int chargeTotal, int highestLevel, Text items)
{
    // Each number goes through its own Java method with one int. The items are text and need
    // another signature, so they follow outside the loop.
    const std::pair<const char *, int> numbers[] = {{"setPlayerScore", score},
                                                    {"setPlayerDayCharge", chargeToday},
                                                    {"setPlayerTotalPrice", chargeTotal},
                                                    {"setPlayerLevel", highestLevel}};
    for (const auto &[method, number] : numbers)
        JavaCall<void(int)>(rvsdk, method)(number);
    JavaCall<void(std::string)>(rvsdk, "setPlayerDropCount")(items);
}

// --- Remote parameters

std::string User::getRemoteStringParam(Text name, Text otherwise)
{
    // Java gets "" as its default, not the caller's, so an empty result shows that there is no
    // value. A remote value that is itself empty therefore counts as missing.
    const std::string text =
        JavaCall<std::string(std::string, std::string)>(rvsdk, "getRemoteStringParam")(name, "");
    return text.empty() ? otherwise : text;
}

bool User::hasRemoteParam(Text name)
{
    // Works because the default passed is empty too: any text that comes back must be the remote
    // one.
    return !getRemoteStringParam(name, "").empty();
}

// Asks twice: first for the text, to learn whether the parameter exists, then for the typed value.
// The type of the default fixes the Java signature, so callers must pass exactly bool,
// std::int64_t or double to match the method they name.
template<class Value>
static Value remoteParam(const JavaClass &rvsdk, const char *method, const std::string &name, Value otherwise)
{
    return User::hasRemoteParam(name) ? JavaCall<Value(std::string, Value)>(rvsdk, method)(name, otherwise)
                                      : otherwise;
}

bool User::getRemoteBooleanParam(Text name, bool otherwise)
{
    return remoteParam(rvsdk, "getRemoteBooleanParam", name, otherwise);
}

std::int64_t User::getRemoteLongParam(Text name, std::int64_t otherwise)
{
    return remoteParam(rvsdk, "getRemoteLongParam", name, otherwise);
}

double User::getRemoteDoubleParam(Text name, double otherwise)
{
    // TVXSDK::GetServerParamF() passes a float default through here; widened to double and
    // narrowed again, it keeps its value.
    return remoteParam(rvsdk, "getRemoteDoubleParam", name, otherwise);
}
