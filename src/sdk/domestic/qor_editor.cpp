/*
 * Answers the SDK operations of the game on a PC, with a test server and functions of the test
 * build behind it. Qor_Editor::call first settles what it can from constants, the test
 * configuration and the facade. What is left is looked up in testRequests by operation and by the
 * group of the running app, and a matching row sends its tag and the named arguments through
 * TestHelper. Without a row the call ends at IQor::call. Results come back either as the return
 * value or through the answer callback, so a caller has to know which of the two its operation
 * uses.
 */
#include "engine/core/log.h"
#include "engine/core/messages.h"
#include "engine/device/device.h"
#include "sdk/bridge/result_receiver.h"
#include "sdk/common/lenient_json.h"
#include "sdk/common/player_utils.h"
#include "sdk/common/test_helper.h"
#include "sdk/domestic/l_qorvane.h"
#include "sdk/domestic/platforms.h"
#include "sdk/domestic/sdk_account.h"
#include <algorithm>
#include <nlohmann/json.hpp>

namespace {

// A missing configuration and a missing name both give an empty text, so callers can build strings
// from the result without a check.
std::string testSetting(const std::string &name)
{
    const auto &config = TestHelper::getTestConfig();
    return config && config->extras.contains(name) ? config->extras.at(name) : "";
}

// The test server keeps the builds of the game apart.
enum Group { SG = 1, Offline307 = 2, Online50011 = 4, Online120014 = 8, Others = 16, Online = 12, All = 31 };

// The tests run in order and the first that holds decides, so 50011 keeps its own group even if
// Is307Online holds for it too. The result is a single bit, which findRequest tests against the
// masks of the table.
Group groupOf(const LQorvane &facade)
{
    const bool isSecondDomestic = testSetting("domesticAppId") == std::to_string(facade.appId);
    return facade.Is100100() || isSecondDomestic ? SG
           : facade.Is307Offline()               ? Offline307
           : facade.appId == 50011               ? Online50011
           : facade.Is307Online()                ? Online120014
                                                 : Others;
}

// A request goes to the test server under this tag, with its arguments under these names.
struct TestRequest {
    QorOp request;
    // A mask of Group bits. Online is 12, that is 4 | 8, so its rows serve both Online50011 and
    // Online120014.
    int groups;
    const char *tag;
    // Position counts: the first name takes the first argument of the call, the second name the
    // second.
    std::vector<const char *> names;
};

// An operation may have several rows as long as their masks share no bit, because findRequest
// takes the first match. The rows of getMailList cover all groups with 1, 2, 12 and 16, while
// checkHeart has none for Others and goes on to IQor::call there.
const TestRequest testRequests[] = {
    {QorOp::getPackageListData, SG, "getPacksList_SG", {}},
    {QorOp::UpdateNickName, All, "updateUser", {"nickname", "phone"}},
    {QorOp::GetCDKeyData, All, "cdkey", {"cdkey"}},
    {QorOp::getMailList, SG, "getMailList_SG", {}},
    {QorOp::getMailList, Offline307, "getMailList_307", {}},
    {QorOp::getMailList, Online, "getMailList_50011", {}},
    {QorOp::getMailList, Others, "getMailList", {}},
    {QorOp::delMail, SG, "delMail_SG", {"mail_ids"}},
    {QorOp::delMail, Offline307, "delMail_307", {"mail_ids"}},
    {QorOp::delMail, Online, "delMail_50011", {"mail_ids"}},
    {QorOp::checkHeart, SG, "heart_SG", {}},
    {QorOp::checkHeart, Offline307, "heart_307", {}},
    {QorOp::checkHeart, Online, "heart_50011", {}},
    {QorOp::GetActivityPageData, SG | Offline307 | Online50011, "GetActivityPageData_307", {}},
    {QorOp::GetGameParam, Offline307, "307_GetGameParam", {"user_data"}},
    {QorOp::GetGameParam, Online50011, "50011_GetGameParam", {"user_data"}},
    {QorOp::getResVersion, All, "getResVersion", {"name", "resource_version"}},
    {QorOp::getNewServerActivityConfig, All, "50011_newServerActivityConfig", {}},
    {QorOp::uploadNewServerRankResult, All, "50011_uploadNewServerRankResult", {"rank_type", "score"}},
    {QorOp::getNewServerRanks, All, "50011_getNewServerRanks", {"rank_type"}},
};

// The pages want the bare list; a failed answer becomes an empty object.
std::string activityPages(const std::string &answer)
{
    const Json json = ParseToJson(answer);
    const Json &pages = optArray(optJson(json, "data"), "getActData");
    return textOf(pages.is_array() ? Json{{"status", 1}, {"data", pages}} : Json::object());
}

// Some answers come from a function of the test build instead, which wants to know the receiver.
void askTestFunction(const std::string &function, const char *tag, std::vector<std::string> arguments,
                     const IQor::Answer &answer)
{
    // Without the function the answer is not called. The check comes before createCallback, so no
    // receiver is made for a reply that cannot come.
    if (!TestHelper::functions.contains(function))
        return;
    // The receiver and its method go last, in this order, behind the caller's own arguments.
    arguments.push_back(ResultReceiver::createCallback(tag, answer));
    arguments.push_back(ResultReceiver::METHOD);
    TestHelper::invokeBlock(function, arguments);
}

const TestRequest *findRequest(QorOp operation, Group group)
{
    const auto found = std::ranges::find_if(
        testRequests, [&](const TestRequest &row) { return row.request == operation && row.groups & group; });
    return found == std::end(testRequests) ? nullptr : found;
}

JavaValue askTestServer(const TestRequest &request, const std::vector<std::string> &arguments,
                        IQor::Answer answer)
{
    TestHelper::Data data;
    // at() throws std::out_of_range when the call brings fewer arguments than the row has names,
    // and then nothing is sent.
    for (size_t i = 0; i < request.names.size(); ++i)
        data[request.names[i]] = arguments.at(i);
    if (request.request == QorOp::GetActivityPageData)
        answer = [answer](const std::string &pages) { answer(activityPages(pages)); };
    // Where more arguments come than the server wants, they name who wants the answer.
    const size_t rest = request.names.size();
    // For delMail rest is 1, so three arguments are mail_ids, object and method. Any other surplus
    // leaves the caller's answer in place.
    const bool isForObject = arguments.size() == rest + 2;
    // Object and method are copied, because the reply may come when the caller's arguments are
    // gone. The new answer replaces the caller's, which then hears nothing.
    if (isForObject)
        answer = [object = arguments[rest], method = arguments[rest + 1]](const std::string &reply) {
            Messages::send(object, method, reply);
        };
    TestHelper::invoke(request.tag, VOZA_Version::PLAT, data, answer);
    return isForObject ? JavaValue(true) : JavaValue();
}

} // namespace

JavaValue Qor_Editor::call(QorOp operation, const Arguments &arguments, const Answer &answer)
{
    const LQorvane &facade = *LQorvane::Instance();
    switch (operation) {
    case QorOp::getChannelID:
        return facade.chanelId;
    case QorOp::getUID:
        if (const auto &config = TestHelper::getTestConfig(); config && !config->uid.empty())
            return config->uid;
        return facade.testUidOnPC;
    case QorOp::GetNickName:
        return LPlayerUtils::GetString("nickname", "PC_" + Device::name());
    case QorOp::GetUnReadMailNum:
        return 1;
    case QorOp::getDeviceId:
        return "device_pc";
    case QorOp::get307H5UrlOversea:
        return testSetting("h5Url");
    case QorOp::ShowMailDialog:
        Log::info("显示邮箱");
        return {};
    case QorOp::GetGameRank:
        // The answer runs before call returns, so the caller must be ready for it by then.
        answer("");
        return {};
    case QorOp::OpenWebPage:
        // The parameters are joined on with '&', so the rankPage setting must already have its '?'
        // and a first parameter.
        Device::openWebPage(testSetting("rankPage") + "&appid=" + std::to_string(facade.appId) +
                            "&uid=" + testSetting("rankUid") + "&channel_id=" + facade.chanelId);
        return {};
    case QorOp::getPVPWarRewardList:
        askTestFunction("LZORGAME_BossWar.getPVPWarRewardList", "getPVPWarRewardList",
                        {VOZA_Version::PLAT, textsOf(arguments).at(0)}, answer);
        return {};
    default:
        break;
    }
    // SG has a row for getPackageListData and returns here, so the branch below serves the other
    // groups.
    if (const TestRequest *request = findRequest(operation, groupOf(facade)))
        return askTestServer(*request, textsOf(arguments), answer);
    if (operation == QorOp::getPackageListData)
        askTestFunction("Game_Common_Func.getPackageListData", "getPackageListData", {VOZA_Version::PLAT},
                        answer);
    return IQor::call(operation, arguments, answer);
}

void Qor_Editor::doInit(int logType, const AccountAnswer &callback)
{
    const auto facade = LQorvane::Instance();
    SDKAccount account;
    account.uid = facade->UID();
    account.nickname = facade->NickName();
    account.userType = logType == 3 ? SDKAccount::USER_GUEST : SDKAccount::USER_ACCOUNT;
    // The account lives in this function's frame. Whoever wants it after the callback must copy
    // it, not keep the pointer.
    callback(&account);
}
