#include "engine/core/messages.h"
#include "engine/text/dates.h"
#include "engine/web/http.h"
#include "facade_run.h"
#include "sdk/common/player_utils.h"
#include "sdk/common/server_params.h"
#include "sdk/common/test_helper.h"
#include "sdk/common/voza_control.h"
#include "sdk/domestic/platforms.h"
#include "sdk/domestic/sdk_account.h"
#include "sdk/items/items.h"
#include "sdk/spare/server_test.h"
#include <gmock/gmock.h>

using Facade = FacadeRun;

TEST_F(Facade, RequestsBecomeCallsOfTheAndroidSide)
{
    const auto ignore = [](const auto &...) {};
    const std::pair<std::function<void()>, const char *> cases[] = {
        {[&] { facade->addPvpScore(true, 10, 5, 20, ignore); },
         R"(addPvpScoreT("1", "10", "5", "20", "OnAddPvpScoreResult"))"},
        {[&] { facade->getPvpRank(50, ignore); }, R"(getPvpRankT("50", "OnGetPvpRankResult"))"},
        {[&] { facade->get3V3Rank(50, ignore); }, R"(get3V3RankT(50, "OnGet3V3RankResult"))"},
        {[&] {
             facade->delMail({"7", "12"}, ignore);
         },
         R"(delMailT("7|12", "OnDelMailResultCallback"))"},
        {[&] { facade->delMail({}, ignore); }, ""},
        {[&] { facade->RestartGame(); }, "doRestart(1000)"},
        {[&] { facade->submitComments("nice"); }, R"(submitComments("nice"))"},
        {[&] { facade->GetTotelPriceFromServer(DateTime(2024, 3, 5), DateTime(2024, 4, 12), ignore); },
         R"(getTotelPriceT("20240305", "20240412", "OnGotTotelPriceFromServer"))"},
        {[&] { facade->OpenWebPage("data", "3"); },
         "setPlayerScore(0)\nsetPlayerDayCharge(0)\nsetPlayerTotalPrice(0)\nsetPlayerLevel(10)\n"
         "setPlayerDropCount(\"2_5_1,\")\nsetPlayerData(\"data\")\nshowWebPage(\"3\")"},
        {[&] { facade->IsCanDoCharge("|12|discountT"); }, R"(discountT("12", true))"},
        {[&] {
             EXPECT_TRUE(VOZAControl::getQor().uploadNewServerRankResult("power", 5, "ranks", "OnResult"));
         },
         R"(setSeverRankData("power", "5", "ranks", "OnResult"))"},
        {[&] { facade->resetUserArchives({}); }, R"(resetgameArchiveT(""))"},
    };
    for (const auto &[request, call] : cases) {
        try {
            request();
        } catch (const JavaError &) {
            // the SDK has no such method; the call was made
        }
        EXPECT_EQ(calls(), *call ? std::string(call) + "\n" : "");
    }
}

TEST_F(Facade, EveryRequestHasItsWayOnTheDomesticPlatform)
{
    std::string missing;
    for (int request = 0; request < int(QorOp::Count); ++request) {
        calls();
        try {
            Qor_CN platform;
            platform.doInitQor();
            calls();
            platform.call(QorOp(request), {"a", "b", "c", "d", "e"}, [](const std::string &) {});
        } catch (const JavaError &error) {
            ADD_FAILURE() << error.what();
        }
        if (android.calls.empty())
            missing += std::to_string(request) + " ";
    }
    EXPECT_EQ(missing, std::to_string(int(QorOp::GetCDKeyDataWithCallback)) + " " +
                           std::to_string(int(QorOp::initLogFlag)) + " ");
}

TEST_F(Facade, StartsEvenWhenTheSdkDoesNot)
{
    android.script("fail initAPIT");
    EXPECT_NO_THROW(Qor_CN().doInitQor());
}

TEST_F(Facade, PagesReadPricesAsTheyAreWritten)
{
    LPlayerUtils::Save("L_Pay_TotalPay", 4.99f);
    EXPECT_EQ(facade->getParamJson("3"),
              R"({"distance":0,"score":0,"dropCount":"2_5_1,","dayCharge":0.0,"totalPrice":4.99,"level":10,)"
              R"("linkType":"3"})");
}

// A save that is taken for another one is lost.
TEST_F(Facade, EachAnswerWithASaveReachesItsOwnRequestOnce)
{
    std::string heard;
    android.script("answer getgameArchiveT late");
    android.script("twice getgameArchiveT");
    android.script("late getgameArchiveT 0.3");
    const auto hearAs = [&](const char *name) {
        return [&heard, name](const std::string &answer) { heard += name + answer + ';'; };
    };
    facade->getGameArchive("1", hearAs("first "));
    android.script("normal getgameArchiveT");
    android.script("answer getgameArchiveT quick");
    facade->getGameArchive("1", hearAs("second "));
    android.script("fail getgameArchiveT");
    facade->getGameArchive("1", hearAs("third "));
    frames(10);
    EXPECT_EQ(heard, "second quick;third ;first late;");
}

TEST_F(Facade, OtherAnswersGoToWhoeverHasAskedLast)
{
    std::string heard;
    android.script("answer checkHeartT beat");
    for (const char *name : {"first ", "second "})
        facade->checkHeart([&heard, name](const std::string &answer) { heard += name + answer + ';'; });
    frames(2);
    Messages::send(SdkHost::ObjectName, "OnCheckHeartResult", "again");
    frames(1);
    EXPECT_EQ(heard, "second beat;second beat;second again;");
}

TEST_F(Facade, ThePackageListSetsParametersAndPreferences)
{
    preferences().setInt("old", 5);
    android.script(R"(answer getPacksListT {"status":"1","param":{"addLocal_2_speed":"1.5","delLocal_old":1,)"
                   R"("mobileCnf":"x","price":12,"isShowCostConfirm":0}})");
    facade->getPackageListData();
    frames(1);
    EXPECT_FLOAT_EQ(preferences().getFloat("speed"), 1.5f);
    EXPECT_FALSE(preferences().has("old"));
    EXPECT_EQ(LBaseData::GetServerParamI("price", 0), 12);
    EXPECT_EQ(LBaseData::GetServerParamS("delLocal_old", ""), "1");
    EXPECT_EQ(LBaseData::GetServerParamS("mobileCnf", "none"), "none");
    EXPECT_FALSE(LBaseData::isNeedCurrencyConfirm);

    // Whoever comes late hears of it as well, and so does everybody of a bad answer.
    int heard = 0;
    LQorvane::OnGotPackageListData.listen(*facade, [&] { ++heard; });
    EXPECT_EQ(heard, 1);
    android.script(R"(answer getPacksListT {"status":0,"param":{"price":13}})");
    facade->getPackageListData();
    frames(1);
    EXPECT_EQ(heard, 2);
    EXPECT_EQ(LBaseData::GetServerParamI("price", 0), 12);
}

TEST_F(Facade, AnswersAreRead)
{
    std::string heard;
    const auto hear = [&](bool yes, const std::string &) { heard += yes ? "yes " : "no "; };
    for (const char *answer : {R"({"status":2})", R"({"status":"x"})", R"({"data":2})", "2"}) {
        android.script(std::string("answer getMonthpaycodeT ") + answer);
        facade->ValidateVIPStatus(hear);
        frames(1);
        heard += "| ";
    }
    EXPECT_EQ(std::exchange(heard, {}), "no | yes | | | ");

    for (const char *answer : {"1", "-3", "x"}) {
        android.script(std::string("answer doInit ") + answer);
        facade->doInit(
            0, [&](const SDKAccount *account) { heard += std::to_string(account->loginStatus) + " "; });
        frames(1);
    }
    EXPECT_EQ(std::exchange(heard, {}), "1 -3 0 ");

    for (const char *answer : {R"({"status":0})", R"({"msg":""})", "0"}) {
        android.script(std::string("answer checkInvalidContentT ") + answer);
        facade->checkInvalidWord("word", [&](bool acceptable) { hear(acceptable, ""); });
        frames(1);
    }
    EXPECT_EQ(heard, "yes no no ");
}

TEST_F(Facade, RewardsOfTheServersReachTheGame)
{
    const std::tuple<const char *, const char *, const char *> cases[] = {
        {"giveUserReward", R"({"status":1,"data":["1_5_3","3_0_10"]})",
         "item 5 3;open 10 1;tip 恭喜你获得keyx3\n恭喜你解锁了10关卡\n;reward;"},
        {"AddItem", R"({"status":1,"data":["2_5_1","3_1_8"]})",
         "upgrade 5 1;tip 恭喜你升级key x 1级\n;reward;"},
        {"giveUserReward", R"({"status":"0","data":["1_5_3"]})", "tip 无效的操作！;"},
        {"giveUserReward", R"({"data":["1_5_3"]})", ""},
        {"giveUserReward", R"({"status":1,"data":["1_5_3","1_5"]})", "item 5 3;"},
        {"giveUserReward", "", "tip 无效的操作！;"},
    };
    for (const auto &[operation, text, effect] : cases) {
        Messages::send(SdkHost::ObjectName, operation, text);
        frames(1);
        EXPECT_EQ(said(), effect) << text;
    }
}

TEST_F(Facade, AGiftCodeIsGrantedOnce)
{
    std::string heard;
    android.script(R"(answer getCDKeyT {"status":1,"data":["1_2_100"]})");
    android.script("twice getCDKeyT");
    facade->GetCDKeyData("CODE", [&](bool valid, const std::string &) { heard += valid ? "yes " : "no "; });
    frames(3);
    EXPECT_EQ(said(), "item 2 100;tip ;reward;");
    android.script(R"(answer getCDKeyT {"status":1,"data":["nonsense"]})");
    facade->GetCDKeyData("CODE", [&](bool valid, const std::string &) { heard += valid ? "yes " : "no "; });
    frames(3);
    Device::online = false;
    facade->GetCDKeyData("CODE", [&](bool valid, const std::string &) { heard += valid ? "yes " : "no "; });
    EXPECT_EQ(heard, "yes no no ");
}

TEST_F(Facade, AGiftCodeWithoutGoodsLeavesAReasonInTheLog)
{
    const std::pair<const char *, const char *> cases[] = {
        {R"({"status":0,"msg":"used"})", R"(gift codes: {"status":0,"msg":"used"})"},
        {R"({"status":1,"data":[]})", R"(gift codes: no goods in {"status":1,"data":[]})"},
    };
    for (const auto &[answer, reason] : cases) {
        const Log::Capture log;
        android.script(std::string("answer getCDKeyT ") + answer);
        facade->GetCDKeyData("CODE", [](bool, const std::string &) {});
        frames(3);
        EXPECT_THAT(log.text, testing::HasSubstr(reason));
    }
}

TEST_F(Facade, ADiscountBringsItsOwnGoodsOnly)
{
    std::string heard;
    const auto hear = [&](bool paid) { heard += paid ? "paid " : "failed "; };
    facade->CallDiscount(R"({"chargeId":3,"data":"1_5_1,1_6_2"})", hear);
    frames(3);
    EXPECT_EQ(said(), "item 5 1;item 6 2;tip 恭喜你获得keyx1\n;reward;");
    facade->CallDiscount(R"({"chargeId":3})", hear);
    frames(3);
    EXPECT_EQ(said(), "");
    android.script("refuse Buy");
    facade->CallDiscount(R"({"chargeId":3,"data":"1_5_1"})", hear);
    frames(3);
    EXPECT_EQ(said(), "");
    EXPECT_EQ(heard, "paid paid failed ");
}

TEST_F(Facade, EachDiscountAnswersItsOwnCaller)
{
    std::string heard;
    android.script("late Buy 5");
    facade->CallDiscount(R"({"chargeId":3})",
                         [&](bool paid) { heard += paid ? "first paid;" : "first failed;"; });
    frames(40); // long enough for another charge to start
    android.script("refuse Buy");
    android.script("late Buy 0");
    facade->CallDiscount(R"({"chargeId":4})",
                         [&](bool paid) { heard += paid ? "second paid;" : "second failed;"; });
    frames(30);
    EXPECT_EQ(heard, "second failed;first paid;");
}

TEST_F(Facade, NothingThatComesInBreaksTheRun)
{
    const std::string texts[] = {
        "",
        "x",
        "5",
        "[1,2]",
        "{}",
        R"({"status":1,"data":{"a":[]},"param":[1]})",
        R"({"status":1,"data":["1_5_2147483647","2_5_2147483647"]})",
        "_|_,",
        "1_x_",
        "null",
        "\xff\xfe{",
        std::string(100'000, '[') + "1",
        R"({"status":1,"chargeId":"x","data":)" + std::string(1000, '[') + std::string(1000, ']') + "}",
    };
    for (const Operation &operation : facade->operations())
        for (const std::string &text : texts)
            Messages::send(SdkHost::ObjectName, std::string(operation.name), text);
    frames(2);
    EXPECT_TRUE(facade);
}

TEST_F(Facade, RulesSayWhetherAChargeMayGoAhead)
{
    LItemManager::Instance().SynchronizeItem(5, 2, 3);
    const std::pair<const char *, bool> cases[] = {
        {"", true},      {"0_1_1", true},       {"1_999_1", true}, // an item that nobody knows
        {"3_3_1", true}, {"3_3_1,0_0_0", true}, {"7_1_1", false},  {"1_2", false},
    };
    for (const auto &[rules, allowed] : cases)
        EXPECT_EQ(Qor_CN::CheckChargeValidate(rules), allowed) << rules;
}

struct OverseasFacade : FacadeRun {
    OverseasFacade() : FacadeRun(307) {}
};

TEST_F(OverseasFacade, GoesToTheOverseasSdkOrAnswersAtOnce)
{
    EXPECT_EQ(sdkPlatform(), SdkPlatform::Overseas);
    int status = 0;
    facade->doPlatLogin(1, [&](int code, const std::string &) { status = code; });
    EXPECT_EQ(status, 1);
    EXPECT_EQ(facade->DesEncrypt("plain"), "plain");
    EXPECT_EQ(facade->getBasicWebParams(), "");

    // The game waits for the end of every code, also where the servers refuse it.
    std::string heard;
    android.script("refuse getCDKeyWithCallback");
    facade->GetCDKeyData("CODE", [&](bool valid, const std::string &) { heard += valid ? "yes" : "no"; });
    frames(3);
    EXPECT_EQ(heard, "no");
}

struct EditorFacade : FacadeRun {
    EditorFacade() : FacadeRun(100100, Device::Editor) {}
};

TEST_F(EditorFacade, AsksTheTestServerOfItsBuild)
{
    std::string asked;
    TestHelper::server = [&](const std::string &tag, const std::string &, const TestHelper::Data &data,
                             const TestHelper::Answer &answer) {
        asked += tag;
        for (const auto &[name, value] : data)
            asked += " " + name + "=" + value;
        asked += ";";
        answer(R"({"data":{"getActData":[7]}})");
    };
    const std::pair<int, const char *> cases[] = {
        {100100, "getMailList_SG;heart_SG;delMail_SG mail_ids=1|2;"},
        {307, "getMailList_307;heart_307;delMail_307 mail_ids=1|2;307_GetGameParam user_data={};"},
        {50011, "getMailList_50011;heart_50011;delMail_50011 mail_ids=1|2;50011_GetGameParam user_data={};"},
        {120014, "getMailList_50011;heart_50011;delMail_50011 mail_ids=1|2;"},
        {5, "getMailList;"},
    };
    const auto ignore = [](const std::string &) {};
    for (const auto &[appId, tags] : cases) {
        facade->appId = appId;
        facade->getMailList(ignore);
        facade->checkHeart(ignore);
        facade->delMail({"1", "2"}, ignore);
        facade->GetGameParam("{}");
        EXPECT_EQ(std::exchange(asked, {}), tags);
    }
    std::string pages;
    facade->appId = 307;
    facade->GetActivityPageData([&](const std::string &answer) { pages = answer; });
    EXPECT_EQ(pages, R"({"status":1,"data":[7]})");
    TestHelper::server = nullptr;
}

TEST_F(EditorFacade, NeedsNoServerForWhatEveryPlatformAnswers)
{
    std::string heard;
    facade->doPlatLogin(1, [&](int code, const std::string &) { heard += std::to_string(code); });
    facade->checkInvalidWord("word", [&](bool acceptable) { heard += acceptable ? " yes" : " no"; });
    EXPECT_EQ(heard, "1 no");
    EXPECT_EQ(facade->DesEncrypt("plain"), "plain");
}

TEST_F(EditorFacade, TriesRequestsOnATestServer)
{
    std::string sent, heard;
    Http::standIn = [&](const std::string &address, const Http::Form &form) {
        sent = address;
        for (const auto &[name, value] : form)
            sent += " " + name + "=" + value;
        return Http::Answer{200, "pong"};
    };
    auto &server = Object::make("test").add<LServerTest>();
    server.address = "https://test/";
    LServerTest::Instance()->getFromServer_("ping", {{"a", "b"}},
                                            [&](const std::string &answer) { heard = answer; });
    frames(2);
    EXPECT_EQ(sent, "https://test/ping channel_id= app_id=100100 guid=*** version=1 unlock=1 a=b");
    EXPECT_EQ(heard, "pong");
    Http::standIn = nullptr;
}
