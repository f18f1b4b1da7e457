#include "engine/core/log.h"
#include "engine/core/messages.h"
#include "engine/core/object.h"
#include "engine/text/delimited.h"
#include "sdk/bridge/java_call.h"
#include "sdk/bridge/result_receiver.h"
#include "sdk/common/sdk_host.h"
#include "sdk/common/server_params.h"
#include "sdk/domestic/l_qorvane.h"
#include "sdk/domestic/platforms.h"
#include "sdk/domestic/relayed_answer.h"
#include "sdk/domestic/sdk_account.h"
#include "sdk/items/items.h"
#include "sdk/overseas/tvxsdk.h"
#include "sdk/pay/l_payment.h"
#include <algorithm>

namespace {

enum Class { Sdk, SdkAtOnce, Account, Certification, Game };
constexpr const char *classNames[] = {
    "com.qorv.gamecenter.sdk.offline.api.SdkAPI", // waits for doInitQor()
    "com.qorv.gamecenter.sdk.offline.api.SdkAPI",  "com.qorv.gamecenter.sdk.acc.AccInterface",
    "com.qorv.certification.api.CertifiactionAPI", "com.qorv.gamecenter.sdk.p50011.GameAPI",
};

// A request becomes a call of this method with the same arguments. When it has an answer to come, the name of
// who wants it follows: the facade's own operation (see QorRelays), or a receiver made with this tag.
struct Call {
    QorOp request;
    const char *method;
    Class in = Sdk;
    const char *receiverTag = nullptr;
};

constexpr Call calls[] = {
    // These two hand each argument to a method of its own.
    {QorOp::SetParamJson, "setPlayerScore"},
    {QorOp::SetParamJson, "setPlayerDayCharge"},
    {QorOp::SetParamJson, "setPlayerTotalPrice"},
    {QorOp::SetParamJson, "setPlayerLevel"},
    {QorOp::SetParamJson, "setPlayerDropCount"},
    {QorOp::OpenWebPage, "setPlayerData"},
    {QorOp::OpenWebPage, "showWebPage"},

    {QorOp::doPlatLogin, "doPlatLogin", Account, "SDK_doPlatLogin___"},
    {QorOp::doAutoPlatLogin, "doAutoPlatLogin", Account, "SDK_doAutoPlatLogin___"},
    {QorOp::doGameServerLogin, "doGameServerLogin", Account, "SDK_doGameServerLogin___"},
    {QorOp::ValidateVIPStatus, "getMonthpaycodeT"},
    {QorOp::getPackageListData, "getPacksListT"},
    {QorOp::getChannelID, "getChannelId"},
    {QorOp::OpenKefu, "showKefu"},
    {QorOp::getUID, "getUid"},
    {QorOp::GetNickName, "getNickNameT"},
    {QorOp::UpdateNickName, "updateUserT"},
    {QorOp::GetCDKeyData, "getCDKeyT"},
    {QorOp::GetAdPage, "getAdPage"},
    {QorOp::ShowMailDialog, "getMailPage"},
    {QorOp::GetUnReadMailNum, "getNeverReadMailNum"},
    {QorOp::getMailList, "getAllMailListT"},
    {QorOp::RestartGame, "doRestart"},
    {QorOp::ShowActivityPage, "getActivityPage"},
    {QorOp::GetActivityPageData, "getActivityPageData"},
    {QorOp::GetGameRank, "getAddRankT"},
    {QorOp::submitRankScore, "addRankDataT"},
    {QorOp::GetTotelPriceFromServer, "getTotelPriceT"},
    {QorOp::IsPackageInstalled, "isInstall"},
    {QorOp::OpenApp, "goToMarket"},
    {QorOp::GetClipboardContent, "getClipboardStr"},
    {QorOp::DesEncrypt, "getEncryptionData"},
    {QorOp::GameArchive, "gameArchiveT"},
    {QorOp::getGameArchive, "getgameArchiveT"},
    {QorOp::resetUserArchives, "resetgameArchiveT", Sdk, "resetUserArchives"},
    {QorOp::addPvpScore, "addPvpScoreT"},
    {QorOp::getPvpUserList, "getPvpUserListT"},
    {QorOp::getPvpRank, "getPvpRankT"},
    {QorOp::getPvpUserData, "getPvpUserDataT"},
    {QorOp::getPVPWarRewardList, "getPVPWarRewardListT"},
    {QorOp::save3V3Score, "save3V3ScoreT"},
    {QorOp::get3V3Rank, "get3V3RankT"},
    {QorOp::get3V3RandomByRange, "get3V3RandomByRangeT"},
    {QorOp::get3V3Top10, "get3V3Top10T"},
    {QorOp::GetGameParam, "getGameParamWithCallback", Sdk, "GetGameParam"},
    {QorOp::getAllRanks, "getAllRanksT"},
    {QorOp::setAllRanks, "setAllRanksT"},
    {QorOp::getBasicWebParams, "getBasicWebParams"},
    {QorOp::checkHeart, "checkHeartT"},
    {QorOp::delMail, "delMailT"},
    {QorOp::jumpOPPOGameCenter, "jumpOPPOGameCenter", Sdk, "jumpOPPOGameCenter_"},
    {QorOp::jumpUserServerPage, "jumpUserServerPage"},
    {QorOp::jumpUserprivacyPage, "jumpUserprivacyPage"},
    {QorOp::getPhoneScreenInfo, "getPhoneScreenInfo"},
    {QorOp::getDeviceId, "getAndroidID"},
    {QorOp::isInstallDY, "isinstallDY", SdkAtOnce},
    {QorOp::isInstallQQ, "isinstallQQ", SdkAtOnce},
    {QorOp::isInstallWX, "isinstallWX", SdkAtOnce},
    {QorOp::getResVersion, "getGameResourceVersion", Sdk, "getResVersion"},
    {QorOp::isFormGameCenter, "isFormGameCenter"},
    {QorOp::launchGameCenter, "launchGameCenter"},
    {QorOp::checkInvalidWord, "checkInvalidContentT", Sdk, "checkInvalidContentT"},
    {QorOp::onGameLoginResultForVersion, "onLoginResultForVesion", Certification},
    {QorOp::setUserCertificationInfo, "setCertificationInfo", Certification},
    {QorOp::getGameTime, "getGametimelenth", Certification},
    {QorOp::jumpToMarket, "jumpPraise"},
    {QorOp::submitComments, "submitComments"},
    {QorOp::get307H5UrlOversea, "get307H5UrlOversea"},
    {QorOp::getNewServerActivityConfig, "getServerActivityConfig", Game},
    {QorOp::uploadNewServerRankResult, "setSeverRankData", Game},
    {QorOp::getNewServerRanks, "getSeverRankData", Game},
};

} // namespace

void Qor_CN::doInitQor()
{
    if (mJavaClass)
        return;
    mJavaClass = JavaClass(classNames[Sdk]);
    Log::info(std::string("mJavaClass:") + classNames[Sdk]);
    Log::info("initAPIT start");
    if (!isSent(mJavaClass, "initAPIT", {JavaActivity(), LBaseData::appId, std::string()}))
        return;
    Log::info("InitSDK end");
    // Purchases take the overseas road on this platform too.
    TVXSDK::Init();
}

// The calls that a request becomes: one, or one for each argument.
static std::span<const Call> callsOf(QorOp request)
{
    const auto isWanted = [request](const Call &call) { return call.request == request; };
    const auto first = std::ranges::find_if(calls, isWanted);
    return {first, std::find_if_not(first, std::end(calls), isWanted)};
}

// A call that fails gives an empty result, and an empty answer to whoever waits for one.
static JavaValue sendRequest(const JavaClass &java, const Call &call, JavaArguments arguments,
                             const IQor::Answer &answer)
{
    if (call.receiverTag) {
        const std::string receiver = answer ? ResultReceiver::createCallback(call.receiverTag, answer) : "";
        arguments.emplace_back(receiver);
        if (call.request == QorOp::GetGameParam)
            arguments.emplace_back(ResultReceiver::METHOD);
        askJava(java, call.method, receiver, arguments);
        return {};
    }
    std::string relay;
    if (const QorRelay *named = relayOf(call.request)) {
        relay = named->operation;
        if (answer && named->isNumbered)
            relay = RelayedAnswer::await(LQorvane::Instance()->object(), relay, answer);
        arguments.emplace_back(relay);
    }
    try {
        return java.send(call.method, std::move(arguments));
    } catch (const JavaError &error) {
        logFailedCall(call.method, error);
        if (!relay.empty())
            Messages::send(LQorvane::Instance()->object().name(), relay, "");
        return {};
    }
}

JavaValue Qor_CN::call(QorOp operation, const Arguments &arguments, const Answer &answer)
{
    const auto wanted = callsOf(operation);
    if (wanted.empty() || (operation == QorOp::ValidateVIPStatus && !SdkHost::isOnline()))
        return {};

    const Call &first = wanted.front();
    const JavaClass java = first.in == Sdk ? mJavaClass : JavaClass(classNames[first.in]);
    if (!java) {
        // The only two whose callers cannot go on without an answer.
        if (operation == QorOp::getResVersion || operation == QorOp::checkInvalidWord)
            answer("");
        return {};
    }
    if (wanted.size() > 1) {
        for (size_t i = 0; i < wanted.size(); ++i)
            isSent(java, wanted[i].method, {arguments.at(i)});
        return {};
    }
    if (first.in == Game)
        return isSent(java, first.method, arguments);
    if (static bool isAccountNew = true; first.in == Account && std::exchange(isAccountNew, false))
        Log::info(std::string("_onLineAccountJavaCls:") + classNames[first.in]);
    if (first.in == Account)
        Log::error(std::string(first.method) + ">>>" + join(textsOf(arguments), ", "));
    return sendRequest(java, first, arguments, answer);
}

// --- Account

std::optional<SDKAccount> Qor_CN::getAccount() const
{
    return mJavaClass ? SDKAccount::Parse(JavaCall<std::string()>(mJavaClass, "getAccount")()) : std::nullopt;
}

void Qor_CN::doInit(int logType, const AccountAnswer &callback)
{
    Log::error("doInit>>>" + std::to_string(logType));
    const auto decode = [this, callback](const std::string &answer) {
        Log::info("doInit Result >>> " + answer);
        std::optional<SDKAccount> account;
        if (answer != "1")
            account = SDKAccount::refused(toInt(answer).value_or(0));
        else if ((account = getAccount()))
            account->loginStatus = 1;
        if (callback)
            callback(account ? &*account : nullptr);
    };
    if (!mJavaClass)
        return;
    const std::string receiver = ResultReceiver::createCallback("SDK_doInit___", decode);
    askJava(mJavaClass, "doInit", receiver, {logType, receiver});
}

void Qor_CN::showLoginUI(const AccountAnswer &callback)
{
    const auto decode = [this, callback](const std::string &answer) {
        const auto account = answer == "1" ? getAccount() : std::nullopt;
        if (callback)
            callback(account ? &*account : nullptr);
    };
    if (!mJavaClass)
        return;
    const std::string receiver = ResultReceiver::createCallback("SDK_showLoginUI___", decode);
    askJava(mJavaClass, "loginUI", receiver, {receiver});
}

// --- Charges that the device's side asks about

void Qor_CN::IsCanDoCharge(const std::string &data)
{
    const auto parts = split(data, "|");
    if (parts.size() < 3)
        throw std::runtime_error("IsCanDoCharge: fewer than three parts");
    if (mJavaClass)
        mJavaClass.call(parts[2], parts[1], CheckChargeValidate(parts[0]));
}

enum ChargeRule { Always = 0, WithoutItem = 1, BelowLevel = 2, OnlyOnce = 3 };

bool Qor_CN::CheckChargeValidate(const std::string &validateStr)
{
    if (validateStr.empty())
        return true;
    for (const std::string &rule : split(validateStr, ",")) {
        const auto parts = split(rule, "_");
        if (parts.size() < 3)
            continue;
        const int kind = toInt(parts[0]).value_or(0);
        const int id = toInt(parts[1]).value_or(0);
        const int value = toInt(parts[2]).value_or(0);
        if (kind == Always)
            return true;
        if (kind == OnlyOnce)
            return LPayment::GetPaySuccessTimes(id) < 1;
        if (kind != WithoutItem && kind != BelowLevel)
            continue;
        // An item that the SDK does not know stands in no one's way.
        const LItem *item = LItemManager::Instance().GetItem(id);
        if (!item || (kind == WithoutItem ? item->Count == 0 : item->Level < value))
            return true;
    }
    return false;
}
