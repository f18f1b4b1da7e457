/*
 * Holds the table by which the device answers: each class with its methods, and for each method
 * who hears the answer and what it is, a constant or the work of a function of Servers.
 * Android::call() looks up the class by its full name, then the method within it, and throws when
 * either is not found; Android::script() uses the same rows to tell which method names exist. The
 * table is built at its first use and does not change afterwards. To let the game call something
 * new, add a row here.
 */
#include "stand_in/device/methods.h"
#include <algorithm>

namespace stand_in {

using enum AnswerTo;
// The plain success of requests that bring back no data. It is JSON text, so it goes only to
// methods whose hearers read a status; some others answer with a bare "1".
static const char *const done = R"({"status":1})";

// Gives a row the page that the player gets to see. The method comes by value, so a row can be a
// bare name, as with "showKefu", or a full one in braces. The page does not replace the answer:
// getActivityPage shows "Events" and still returns true. It is shown only while the device asks
// the player.
static AndroidMethod opening(const char *page, AndroidMethod method)
{
    method.page = page;
    return method;
}

// What a device answers on which nothing is out of the ordinary.
const std::vector<AndroidClass> &androidClasses()
{
    // In a full row the name is followed by the hearer, the constant and the function, which wins
    // over the constant. For a Caller the constant also fixes the type that goes back, so it is
    // needed even beside a function: mailCount makes a text, and the 0 before it turns that into
    // an int. A long has to be written as std::int64_t(0), since a plain 0 would be an int. Rows
    // may share a function and differ in their hearer: the three with Servers::redeem answer the
    // Facade, the Callback and the Last, and call() knows them all by that function.
    static const std::vector<AndroidClass> classes{
        {"com.qorv.gamecenter.sdk.offline.api.SdkAPI",
         {
             {"initAPIT"},
             {"doInit", Last, "1"},
             {"loginUI", Last, "1"},
             {"getPacksListT", Facade, "", &Servers::packages},
             {"checkHeartT", Facade, "", &Servers::heartbeat},
             {"getMonthpaycodeT", Facade, "", &Servers::membership},
             {"getTotelPriceT", Facade, "", &Servers::paidTotal},

             {"getAccount", Caller, "", &Servers::account},
             {"getUid", Caller, "100001"},
             {"getChannelId", Caller, "0001000"},
             {"getNickNameT", Caller, "", &Servers::nickname},
             {"updateUserT", Facade, "", &Servers::rename},
             {"checkInvalidContentT", Last, R"({"status":0})"},

             {"getAllMailListT", Facade, "", &Servers::mails},
             {"getNeverReadMailNum", Caller, 0, &Servers::mailCount},
             {"delMailT", Facade, "", &Servers::deleteMails},
             {"getMailPage"},
             {"getCDKeyT", Facade, "", &Servers::redeem},

             {"gameArchiveT", Facade, "", &Servers::saveArchive},
             {"getgameArchiveT", Facade, "", &Servers::readArchive},
             {"resetgameArchiveT", Last, "", &Servers::clearArchive},

             {"getPvpUserListT", Facade},
             {"getPvpRankT", Facade},
             {"getPvpUserDataT", Facade},
             {"addPvpScoreT", Facade},
             {"getPVPWarRewardListT", Facade, R"({"status":1,"data":[]})"},
             {"get3V3RankT", Facade},
             {"get3V3Top10T", Facade},
             {"get3V3RandomByRangeT", Facade},
             {"save3V3ScoreT", Facade},
             {"getAllRanksT", Facade},
             {"setAllRanksT", Facade},
             {"getAddRankT", Facade, R"({"status":1,"data":[]})"},
             {"addRankDataT"},
             {"getGameParamWithCallback", Target, done},

             {"getActivityPageData", Facade, "", &Servers::activities},
             opening("Events", {"getActivityPage", Caller, true}),
             {"getBasicWebParams", Caller, "", &Servers::webParams},
             {"get307H5UrlOversea", Caller, ""},
             {"getEncryptionData", Caller, "", &Servers::sealed},
             {"getAdPage"},
             {"showWebPage"},
             opening("Service", "showKefu"),
             opening("Rating", "jumpPraise"),
             opening("Privacy", "jumpUserprivacyPage"),
             opening("Agreement", "jumpUserServerPage"),
             {"submitComments"},
             {"setPlayer*"},

             {"getPhoneScreenInfo", Caller, "", &Servers::screenInfo},
             {"getAndroidID", Caller, "", &Servers::deviceId},
             {"isInstall", Caller, false},
             {"isinstall*", Caller, false}, // DY, QQ, WX
             {"goToMarket"},
             {"getClipboardStr", Facade, ""},
             {"getGameResourceVersion", Last, R"({"status":1,"data":[]})"},
             {"isFormGameCenter", Caller, false},
             {"launchGameCenter"},
             {"jumpOPPOGameCenter", Last, "0"},
             {"doRestart", Quit},
         }},
        {"com.qorv.gamecenter.sdk.acc.AccInterface",
         {
             {"doPlatLogin", Last, done},
             {"doAutoPlatLogin", Last, done},
             {"doGameServerLogin", Last, "", &Servers::account},
         }},
        {"com.qorv.certification.api.CertifiactionAPI",
         {{"onLoginResultForVesion"}, {"setCertificationInfo"}, {"getGametimelenth", Caller, 0}}},
        {"com.qorv.gamecenter.sdk.p50011.GameAPI",
         {
             {"getServerActivityConfig", Target, R"({"status":1,"data":{"activities":[]}})"},
             {"getSeverRankData", Target, R"({"status":1,"data":{"list":{}}})"},
             {"setSeverRankData", Target, R"({"status":1,"data":{"stage":0}})"},
         }},
        {"com.qorv.gamecenter.sdk.offline.api.LogAPI", {{"initLogT"}, {"sendLogT"}, {"set*"}}},

        {"dad.ozeza.va.zero.account.RVSDK",
         {
             {"initAPI"},
             {"getNickName", Caller, "", &Servers::nickname},
             {"getChannelId", Caller, "0001000"},
             {"getUid", Caller, "100001"},
             {"getGameInfo", Caller, "", &Servers::gameInfo},
             {"updateUserInfo", Link, "", &Servers::renameOverseas},
             opening("Account", {"AccountLogout", Target, done}),
             {"getCDKey", Callback, "", &Servers::redeem},
             {"getCDKeyWithCallback", Last, "", &Servers::redeem},
             {"getAllMailListT", Last, "", &Servers::mails},
             {"getNeverReadMailNum", Caller, 0, &Servers::mailCount},
             {"delMails", Target, "", &Servers::deleteMails},
             {"sendGameRequest", First, "1"},
             opening("Share", {"shareFBWithCallback", First, "1"}),
             {"isInstallFB", Caller, true},
             opening("Group", "jumpToFBPage"),
             {"uploadRankScoreT", Link, done},
             {"getRanksDataT", Link, R"({"status":1,"data":[]})"},
             {"getRemoteStringParam", Caller, ""},
             {"getRemoteBooleanParam", Caller, false},
             {"getRemoteLongParam", Caller, std::int64_t(0)},
             {"getRemoteDoubleParam", Caller, 0.0},
             opening("Events", {"getActivityPage", Caller, true}),
             {"gethelpstr", Caller, "", &Servers::help},
             {"getaboutstr", Caller, "", &Servers::about},
             {"exitGame", Quit},
             {"requestPermission"},
             opening("Service", "showActivityDialog"),
             opening("Agreement", "openUserServerPage"),
             opening("Privacy", "openPrivacyPage"),
             opening("Rating", "jumpToRV"),
             {"open*"}, // other pages
             {"show*"},
             {"jump*"},
             {"getAdPage"},
             {"sendJoinGroupPageShow"},
             {"sendFB*"},
             {"setPlayer*"},
         }},
        {"com.games.playgames.PlayGameAPI", {{"signIn"}}}, // of which the game asks nothing
        {"dad.ozeza.va.zero.account.log.LogAPI", {{"initLogT"}, {"sendLog"}, {"set*"}}},
        {"dad.ozeza.va.zero.analysis.Analystics", {{"Send*"}, {"send*"}, {"setUserProperty"}}},
        {"dad.ozeza.va.zero.pay.Payment",
         {
             {"setProducts", Opener},
             {"Buy", Buyer, "", &Servers::purchase},
             {"upgradeMonthCharge", Buyer, "", &Servers::purchase},
             {"CheckMulMonthValidate", Store, "", &Servers::subscriptions},
             {"GetChargesDetail", Store, "", &Servers::products},
             {"getChargeDetailImmediate", Caller, "", &Servers::product},
             {"getSupplementary", Target, "", &Servers::product},
         }},
        {"dad.ozeza.va.zero.user.astrlonHero.AccountAPI",
         {{"accountLogin", Target, "", &Servers::signedLogin}}},
        {"dad.ozeza.va.zero.cloudArchive.CloudArchiveAPI",
         {
             {"bindAccount", Target, done},
             {"getStatus", Target, "", &Servers::cloudStatus},
             {"upload", Target, "", &Servers::cloudUpload},
             {"download", Target, "", &Servers::cloudDownload},
             {"notifyDownloadResult", Target, done},
             {"getGameArchivePath", Caller, "", &Servers::preferencePath},
             {"getGameArchivePathWithSDK", Caller, "", &Servers::archivePaths},
         }},
        {"did.aduva.re.rizu.RuDURO2",
         {
             {"hasAdType", Caller, true},
             {"getAdConfig", Target, "", &Servers::adConfig},
             {"getDefaultAdConfig", Caller, "", &Servers::adConfig},
             {"setEventObjName", Viewer},
             {"LoadAd", Viewer},
             {"ShowAd", Viewer},
             {"getBannerHeight", Caller, 0},
             {"isBannerShown", Caller, false},
             {"hideBanner"},
             {"CloseFloatIcon"},
             {"log"},
             {"send*"},
         }},
    };
    // Callers keep pointers to these rows for longer than one call, as when a late answer looks at
    // its method again on arrival. So the list must stay constant: a vector that grew could move
    // its rows.
    return classes;
}

const AndroidClass *findAndroidClass(std::string_view name)
{
    // Class names have to match in full, package included; patterns work for methods only. Null
    // means that the game is told there is no such class.
    const auto found = std::ranges::find(androidClasses(), name, &AndroidClass::name);
    return found == androidClasses().end() ? nullptr : &*found;
}

static bool fits(std::string_view pattern, std::string_view method)
{
    // A star counts only at the end, and letters must agree in case. "setPlayer*" loses its star
    // and fits whatever begins with "setPlayer", that name itself included. Without a star the
    // whole name must match, so "isInstall" does not fit isInstallFB.
    return pattern.ends_with('*') ? method.starts_with(pattern.substr(0, pattern.size() - 1))
                                  : method == pattern;
}

const AndroidMethod *AndroidClass::find(std::string_view method) const
{
    // The first row that fits is taken, so exact names must stand above the patterns that would
    // cover them. Were "open*" moved above "openPrivacyPage", that call would find the pattern's
    // row and no longer show its page. Scripts are kept by method name alone, without the class:
    // one for getUid holds for both classes that have it.
    const auto found =
        std::ranges::find_if(methods, [&](const AndroidMethod &known) { return fits(known.name, method); });
    return found == methods.end() ? nullptr : &*found;
}

} // namespace stand_in
