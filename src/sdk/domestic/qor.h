#pragma once
#include "sdk/bridge/java_class.h"
#include <functional>

struct SDKAccount;

// What the facade asks of the platform below it. Arguments travel in the form in which platforms send them.
enum class QorOp {
    SetParamJson, // score, paid today, paid in all, highest level, items
    doPlatLogin,
    doAutoPlatLogin,
    doGameServerLogin,
    ValidateVIPStatus,
    getPackageListData,
    getChannelID,
    OpenKefu,
    getUID,
    GetNickName,
    UpdateNickName, // nickname, phone number
    GetCDKeyData,
    GetCDKeyDataWithCallback,
    GetAdPage,
    OpenWebPage, // data, kind of link, what the page wants to know
    ShowMailDialog,
    GetUnReadMailNum,
    getMailList,
    RestartGame, // after milliseconds
    ShowActivityPage,
    GetActivityPageData,
    GetGameRank,
    submitRankScore,
    GetTotelPriceFromServer,
    initLogFlag,
    IsPackageInstalled,
    OpenApp,
    GetClipboardContent,
    DesEncrypt,
    GameArchive,
    getGameArchive,
    resetUserArchives,
    addPvpScore,
    getPvpUserList,
    getPvpRank,
    getPvpUserData,
    getPVPWarRewardList,
    save3V3Score,
    get3V3Rank,
    get3V3RandomByRange,
    get3V3Top10,
    GetGameParam,
    getAllRanks,
    setAllRanks,
    getBasicWebParams,
    checkHeart,
    delMail,
    jumpOPPOGameCenter,
    jumpUserServerPage,
    jumpUserprivacyPage,
    getPhoneScreenInfo,
    getDeviceId,
    isInstallDY,
    isInstallQQ,
    isInstallWX,
    getResVersion, // name, version
    isFormGameCenter,
    launchGameCenter,
    checkInvalidWord,
    onGameLoginResultForVersion,
    setUserCertificationInfo,
    getGameTime,
    jumpToMarket,
    submitComments,
    get307H5UrlOversea,
    getNewServerActivityConfig,
    uploadNewServerRankResult,
    getNewServerRanks,
    Count
};

// Requests whose answer the device's side sends to the facade's object, at an operation of this name. The
// facade hands it to whoever has asked last. Where the wrong answer would cost a save or goods, each request
// has a name of its own: see RelayedAnswer.
struct QorRelay {
    QorOp request;
    const char *operation;
    bool isNumbered = false;
};
inline constexpr QorRelay QorRelays[] = {
    {QorOp::ValidateVIPStatus, "OnGotValidateVIPStatusData", true},
    {QorOp::getPackageListData, "onGotPackageListData"},
    {QorOp::UpdateNickName, "IsNameOK"},
    {QorOp::GetCDKeyData, "OnGotCDKeyData", true},
    {QorOp::getMailList, "OnGetMailResult"},
    {QorOp::GetActivityPageData, "OnGotActivityPageData"},
    {QorOp::GetGameRank, "OnGotRankInfo"},
    {QorOp::GetTotelPriceFromServer, "OnGotTotelPriceFromServer"},
    {QorOp::GetClipboardContent, "OnGotClipboardResult"},
    {QorOp::GameArchive, "OnGameArchiveResult"},
    {QorOp::getGameArchive, "OnGetGameArchiveResult", true},
    {QorOp::addPvpScore, "OnAddPvpScoreResult"},
    {QorOp::getPvpUserList, "OnGetPvpUserListResult"},
    {QorOp::getPvpRank, "OnGetPvpRankResult"},
    {QorOp::getPvpUserData, "OnGetPvpUserDataResult"},
    {QorOp::getPVPWarRewardList, "OnGetPVPWarRewardListResult"},
    {QorOp::save3V3Score, "OnSave3V3ScoreResult"},
    {QorOp::get3V3Rank, "OnGet3V3RankResult"},
    {QorOp::get3V3RandomByRange, "OnGet3V3RandomByRangeResult"},
    {QorOp::get3V3Top10, "OnGet3V3Top10Result"},
    {QorOp::getAllRanks, "OnGetAllRanksResult"},
    {QorOp::setAllRanks, "OnSetAllRanksResult"},
    {QorOp::checkHeart, "OnCheckHeartResult"},
    {QorOp::delMail, "OnDelMailResultCallback", true},
};
const QorRelay *relayOf(QorOp request); // none: it is answered in another way

std::vector<std::string> textsOf(const JavaArguments &numbersAndTexts);

// A platform of the publisher's services. What it does not know it leaves out: the caller gets nothing back,
// and an answer never comes.
class IQor {
public:
    using Answer = std::function<void(const std::string &)>;
    using AccountAnswer = std::function<void(const SDKAccount *)>;
    using Arguments = JavaArguments;

    virtual ~IQor() = default;

    virtual void doInitQor() = 0;
    virtual JavaValue call(QorOp operation, const Arguments &arguments = {}, const Answer &answer = {});

    // The new server's activity and its ranks. The answer comes to this operation of the named object; false
    // when nobody could be asked.
    bool getNewServerActivityConfig(const std::string &callbackName, const std::string &methodName);
    bool uploadNewServerRankResult(const std::string &rankType, int value, const std::string &callbackName,
                                   const std::string &methodName);
    bool getNewServerRanks(const std::string &rankType, const std::string &callbackName,
                           const std::string &methodName);

    virtual void doInit(int /*logType*/, const AccountAnswer &) {}
    virtual void showLoginUI(const AccountAnswer &) {}
    // "rules|item|method": runs the method of the platform, telling it whether the rules allow the charge.
    virtual void IsCanDoCharge(const std::string & /*data*/) {}
};
