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
#include <nlohmann/json.hpp>

namespace {

std::string testSetting(const std::string &name)
{
    return TestHelper::config ? TestHelper::config->extras[name] : "";
}

// The test server keeps the builds of the game apart.
enum Group { SG = 1, Offline307 = 2, Online50011 = 4, Others = 8, Groups = 7, All = 15 };

Group groupOf(const LQorvane &facade)
{
    const bool isSecondDomestic = testSetting("domesticAppId") == std::to_string(facade.appId);
    return facade.isDomestic() || isSecondDomestic ? SG
           : facade.Is307Offline()                 ? Offline307
           : facade.Is307Online()                  ? Online50011
                                                   : Others;
}

// A request goes to the test server under this tag, with its arguments under these names.
struct TestRequest {
    QorOp request;
    int groups;
    const char *tag;
    std::vector<const char *> names;
};

const TestRequest testRequests[] = {
    {QorOp::getPackageListData, SG, "getPacksList_SG", {}},
    {QorOp::UpdateNickName, All, "updateUser", {"nickname", "phone"}},
    {QorOp::GetCDKeyData, All, "cdkey", {"cdkey"}},
    {QorOp::getMailList, SG, "getMailList_SG", {}},
    {QorOp::getMailList, Offline307, "getMailList_307", {}},
    {QorOp::getMailList, Online50011, "getMailList_50011", {}},
    {QorOp::getMailList, Others, "getMailList", {}},
    {QorOp::delMail, SG, "delMail_SG", {"mail_ids"}},
    {QorOp::delMail, Offline307, "delMail_307", {"mail_ids"}},
    {QorOp::delMail, Online50011, "delMail_50011", {"mail_ids"}},
    {QorOp::checkHeart, SG, "heart_SG", {}},
    {QorOp::checkHeart, Offline307, "heart_307", {}},
    {QorOp::checkHeart, Online50011, "heart_50011", {}},
    {QorOp::GetActivityPageData, Groups, "GetActivityPageData_307", {}},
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

std::string plainText(const JavaValue &value)
{
    const int *number = std::get_if<int>(&value);
    return number ? std::to_string(*number) : std::get<std::string>(value);
}

// Some answers come from a function of the test build instead, which wants to know the receiver.
void askTestFunction(const std::string &function, const char *tag, std::vector<std::string> arguments,
                     const IQor::Answer &answer)
{
    if (!TestHelper::functions.contains(function))
        return;
    arguments.push_back(ResultReceiver::createCallback(tag, answer));
    arguments.push_back(ResultReceiver::METHOD);
    TestHelper::invokeBlock(function, arguments);
}

JavaValue askTestServer(QorOp operation, Group group, const IQor::Arguments &arguments, IQor::Answer answer)
{
    if (operation == QorOp::getPVPWarRewardList)
        askTestFunction("LZORGAME_BossWar.getPVPWarRewardList", "getPVPWarRewardList",
                        {"RV", plainText(arguments.at(0))}, answer);
    if (operation == QorOp::getPackageListData && group != SG)
        askTestFunction("Game_Common_Func.getPackageListData", "getPackageListData", {"RV"}, answer);

    for (const TestRequest &row : testRequests) {
        if (row.request != operation || !(row.groups & group))
            continue;
        TestHelper::Data data;
        for (size_t i = 0; i < row.names.size(); ++i)
            data[row.names[i]] = plainText(arguments.at(i));
        if (operation == QorOp::GetActivityPageData)
            answer = [answer](const std::string &pages) { answer(activityPages(pages)); };
        // Where more arguments come than the server wants, they name who wants the answer.
        const size_t rest = row.names.size();
        const bool isForObject = arguments.size() == rest + 2;
        if (isForObject)
            answer = [object = plainText(arguments[rest]), method = plainText(arguments[rest + 1])](
                         const std::string &reply) { Messages::send(object, method, reply); };
        TestHelper::invoke(row.tag, "RV", data, answer);
        return isForObject ? JavaValue(true) : JavaValue();
    }
    return {};
}

} // namespace

JavaValue Qor_Editor::call(QorOp operation, const Arguments &arguments, const Answer &answer)
{
    const LQorvane &facade = *LQorvane::Instance();
    switch (operation) {
    case QorOp::getChannelID:
        return facade.chanelId;
    case QorOp::getUID:
        return TestHelper::config && !TestHelper::config->uid.empty() ? TestHelper::config->uid
                                                                      : facade.testUidOnPC;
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
        answer("");
        return {};
    case QorOp::OpenWebPage:
        Device::openWebPage(testSetting("rankPage") + "&appid=" + std::to_string(facade.appId) +
                            "&uid=" + testSetting("rankUid") + "&channel_id=" + facade.chanelId);
        return {};
    default:
        return askTestServer(operation, groupOf(facade), arguments, answer);
    }
}

void Qor_Editor::doInit(int logType, const AccountAnswer &callback)
{
    const auto facade = LQorvane::Instance();
    SDKAccount account;
    account.uid = facade->UID();
    account.nickname = facade->NickName();
    account.userType = logType == 3 ? SDKAccount::USER_GUEST : SDKAccount::USER_ACCOUNT;
    callback(&account);
}
