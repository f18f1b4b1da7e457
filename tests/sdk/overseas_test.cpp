/*
 * Runs TVXSDK against a simulated Android device that records the calls made to it and answers as
 * a script tells it, while a Game object writes down what comes back. A test scripts an answer,
 * starts an operation, lets some frames pass and then compares texts. Device, game and charge list
 * are created once for the whole suite, so payments and added products stay from one test to the
 * next, and only the recorded texts are emptied before each test.
 */
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/object.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/store/places.h"
#include "engine/store/preferences.h"
#include "sdk/overseas/charge_check.h"
#include "sdk/overseas/charge_config.h"
#include "sdk/overseas/tvxsdk.h"
#include "stand_in/device/android.h"
#include <gtest/gtest.h>

namespace {

// What the SDK has to say to the game, in order.
struct Game : SDKCallback {
    // Grows in the order of the callbacks, so one comparison checks both what arrived and in which
    // order.
    std::string heard;
    void OnMailCountChanged(int count) override { heard += "mails " + std::to_string(count) + "; "; }
    void UseUIMode(int mode) override { heard += "mode " + std::to_string(mode) + "; "; }
    // The first argument is left out of the record. An item of type 0 with id 2001 and count 5
    // becomes "0:2001x5; ".
    void OnGotServerData(const std::string &, const std::vector<GRewardItem> &items) override
    {
        for (const GRewardItem &item : items)
            heard += std::to_string(int(item.type)) + ":" + std::to_string(item.itemId) + "x" +
                     std::to_string(item.count) + "; ";
    }
    std::string GetUserData() override { return "7_3_1,"; }
    void JumpPage(const std::string &page) override { heard += "page " + page + "; "; }
    int GetMaxScore() override { return 9; }
    int GetGameLevel(int type) override { return type == 0 ? 12 : 15; }
    void ShowTips(const std::string &text) override { heard += text + "; "; }
};

// What the tests share is static, because the suite is set up once. A test that needs amounts must
// compare with the state it found, not with zero.
class Overseas : public testing::Test {
protected:
    static void SetUpTestSuite()
    {
        Clock::set(1'767'600'000); // 2026-01-05
        // Static, so that the device lives on after this function and the pointer in the fixture
        // stays valid for the tests.
        static stand_in::Android device(Places::dataFolder() + "/servers.json");
        android = &device;
        auto &config = Object::make("pay").add<KLDPayConfig>();
        // Each entry serves a case: 1 is an ordinary charge, 7 and 8 are month cards, 9 has no
        // product id and can't be bought, and 10 has a second product name and amount for the
        // iPhone.
        config.RVPayItems = {{1, false, "60 diamonds", "gems60", "mi60", 4.99f, 30},
                             {7, true, "month card", "month", "miMonth", 9.5f, 68},
                             {8, true, "better month card", "month2", "miMonth2", 20, 128},
                             {9, false, "nameless", "", "", 1, 1},
                             {10, false, "for phones", "gems10", "", 10, 0, "phone10", 12}};
        game = std::make_shared<Game>();
        TVXSDK::Init();
        TVXSDK::mInf = game;
    }
    // Calls made during setup or by an earlier test would otherwise be taken for those of this
    // test, which matters where the complete list is compared.
    void SetUp() override
    {
        android->calls.clear();
        game->heard.clear();
    }
    // The device outlives the test and so do its scripts. Without this, a test that made purchases
    // fail would spoil the purchases of the next one.
    void TearDown() override
    {
        for (const char *method :
             {"Buy", "CheckMulMonthValidate", "GetChargesDetail", "getRemoteStringParam"})
            android->script(std::string("normal ") + method);
    }
    // Answers of the device reach the game while the loop runs, so a test must let frames pass
    // before it looks. Each frame lasts 0.1 seconds, which makes 0.2 seconds by default.
    static void frames(int count = 2)
    {
        while (count--)
            Loop::frame(0.1f);
    }
    // Gives an empty text when nothing was called, since back() of an empty container is
    // undefined.
    static std::string lastCall() { return android->calls.empty() ? "" : android->calls.back(); }

    static inline stand_in::Android *android;
    static inline std::shared_ptr<Game> game;
};

TEST_F(Overseas, OperationsBecomeTheCallsThatTheSdkKnows)
{
    // Only the last recorded call is compared, so an operation may make others before it. Note the
    // order of arguments: updateUserInfo takes the name first but passes the id first, and the
    // level 3 travels as the text "3" inside JSON.
    const std::pair<std::function<void()>, const char *> operations[] = {
        {[] { TVXSDK::showToast("hi"); }, R"(showToastT("hi"))"},
        {[] { TVXSDK::jumpToFBPage("page"); }, R"(jumpToFBPage("page"))"},
        {[] { TVXSDK::sendCompleLevelEvent(3); },
         R"(sendFBEvent("fb_mobile_level_achieved", "{"fb_level":"3"}"))"},
        {[] { TVXSDK::uploadRankScore(5, {}); }, R"(uploadRankScoreT(5, "OnUploadRankScoreResultReceiver"))"},
        {[] { TVXSDK::SetParamJson(1, 2, 3, 4, "5"); }, R"(setPlayerDropCount("5"))"},
        {[] { TVXSDK::updateUserInfo("Ann", "123", {}); }, R"(updateUserInfo("123", "Ann", "OnResult"))"},
        {[] { TVXSDK::SendStreamEvent("start", "1", true); }, R"(sendStreamEvent("start", "1", 1))"},
        {[] { TVXSDK::SendCallCharge("shop", 1); },
         R"(sendCallCharge("shop", "{"id":"gems60","name":"60 diamonds","index":"1","price":"4.99"}"))"},
    };
    for (const auto &[operation, call] : operations) {
        operation();
        EXPECT_EQ(lastCall(), call);
    }
    // Emptied first, so that an empty last call proves that a view without charges sends nothing
    // at all.
    android->calls.clear();
    TVXSDK::SendViewCharges("shop", {});
    EXPECT_EQ(lastCall(), "");
}

TEST_F(Overseas, ALogIsFilledFieldByFieldAndSent)
{
    // The whole list is compared because the order counts: the log is opened under number 8,
    // filled, and sent under the same number. The argument false becomes page type 2.
    TVXSDK::SendPageLog(false, "a", "b", "c");
    const std::deque<std::string> page{"initLogT(8)",       "setPageType(2)",        R"(setPageFrom("a"))",
                                       R"(setPageTo("b"))", R"(setPageRemark("c"))", "sendLog(8)"};
    EXPECT_EQ(android->calls, page);
}

TEST_F(Overseas, AChargeIsAnsweredAndCountedOnce)
{
    // Earlier tests may have paid already, so only the difference is checked at the end.
    const float before = TVXSDK::TotalPay();
    std::string answers;
    std::vector<std::string> reasons;
    // Starts a charge and waits for its end. The result picks the word by its number: 0 is paid, 1
    // declined and 2 refused. A charge answered twice would add two words, one never answered
    // none.
    const auto buy = [&](int index) {
        TVXSDK::DoCharge(index, true, 5007, 3, [&](PayEnd end) {
            answers += std::array{"paid ", "declined ", "refused "}[end.how];
            reasons.push_back(end.reason);
        });
        frames();
    };
    buy(1);
    // Searched for among all the calls, since its place between them is left open.
    EXPECT_NE(std::ranges::find(android->calls, R"(setChargeHeroId("1_5007"))"), android->calls.end());
    // The device reports this purchase twice, yet the answers below hold a single "paid " for it.
    android->script("twice Buy");
    buy(1);
    android->script("refuse Buy");
    buy(1);
    android->script("normal Buy");
    android->script("fail Buy");
    buy(1);
    buy(9); // no product id
    buy(1000);
    EXPECT_EQ(answers, "paid paid refused refused refused refused ");
    EXPECT_THAT(reasons, testing::ElementsAre("", "", "refused", "no store", "payConfig.xml doesn't list it",
                                              "payConfig.xml doesn't list it"));
    // Two charges of 4.99 were paid, which makes 9.98. The repeated result and the four refusals
    // add nothing.
    EXPECT_FLOAT_EQ(TVXSDK::TotalPay() - before, 2 * 4.99f);
    // The suite keeps the clock on one day, so whatever was paid in total was also paid today.
    EXPECT_FLOAT_EQ(TVXSDK::TodayPay(), TVXSDK::TotalPay());
}

TEST_F(Overseas, TwoChargesAtOnceEachGetTheirOwnAnswer)
{
    std::string answers;
    // The first answer is held back for a second and the second one is not. The 15 frames below
    // cover 1.5 seconds, enough for both, and the answers arrive in the opposite order of the
    // charges.
    android->script("late Buy 1");
    TVXSDK::DoCharge(1, true, 0, 0, [&](bool) { answers += "first "; });
    android->script("normal Buy");
    TVXSDK::DoCharge(7, true, 0, 0, [&](bool) { answers += "second "; });
    frames(15);
    EXPECT_EQ(answers, "second first ");
}

TEST_F(Overseas, PhonesOfTheOtherKindHaveTheirOwnPrices)
{
    Device::platform = Device::IPhone;
    const auto item = TVXSDK::getChargeInfo(10);
    // Set back before the first assertion, because a failed ASSERT leaves the test at once and
    // later tests would then run as an iPhone. The item keeps the values chosen when it was asked
    // for.
    Device::platform = Device::Android;
    ASSERT_TRUE(item);
    EXPECT_EQ(item->chargeName, "phone10");
    EXPECT_EQ(item->chargeAmount, 12);
}

TEST_F(Overseas, SubscriptionsAreThoseThatTheStoreNames)
{
    // What can't be read is no answer: nobody loses a card by it.
    const std::pair<const char *, std::optional<bool>> answers[] = {
        {"3|7", true}, {"3", false}, {"", false}, {"x|7", true}, {"word", {}}};
    // The answer is a list of charge indices divided by bars, searched for 7. In "x|7" the
    // unreadable part is passed over and 7 is still found. An empty list is a clear no, while
    // "word" holds nothing readable and leaves the question open.
    for (const auto &[answer, expected] : answers) {
        android->script(std::string("answer CheckMulMonthValidate ") + answer);
        std::optional<bool> valid;
        // The outer optional tells whether the callback ran, the inner one what it said. With a
        // single one, an unknown answer would look like a missing callback.
        std::optional<std::optional<bool>> told;
        TVXSDK::CheckMonthValidate(7, [&](bool isValid) { valid = isValid; });
        TVXSDK::askWhetherItRuns(7, [&](std::optional<bool> runs) { told = runs; });
        frames();
        // The simpler query has no third state and turns the unknown into false. A callback that
        // never ran leaves the optional empty, which doesn't equal false and fails here.
        EXPECT_EQ(valid, expected.value_or(false)) << answer;
        ASSERT_TRUE(told) << answer;
        EXPECT_EQ(*told, expected) << answer;
    }
}

TEST_F(Overseas, ProductDetailsAlwaysCallBack)
{
    std::string price;
    // The price is overwritten before each question, so a callback that stays away shows as
    // "unanswered" and isn't confused with the null pointer that becomes "none". The pointer is
    // used only within the callback.
    const auto ask = [&] {
        price = "unanswered";
        TVXSDK::GetChargeDetail(
            1, [&](const SkuDetails *details) { price = details ? details->getDisplayPrice() : "none"; });
        frames();
        return price;
    };
    EXPECT_EQ(ask(), "USD 4.99");
    // The last two are valid JSON of the wrong shape: a list in place of an object, and a number
    // where the details of product 1 belong.
    for (const std::string bad : {"", "no json", "[1]", "{\"1\": 5}"}) {
        android->script("answer GetChargesDetail " + bad);
        EXPECT_EQ(ask(), "none") << bad;
    }
    for (const char *store : {"normal", "refuse"}) { // the configuration knows the price as well
        android->script(std::string(store) + " getChargeDetailImmediate");
        EXPECT_EQ(TVXSDK::getChargeDetailImmediate(7)->getDisplayPrice(), "USD 9.50") << store;
    }
    EXPECT_FALSE(TVXSDK::getChargeDetailImmediate(1000));

    SkuDetails round;
    // Amounts are in millionths: 100'000'000 is 100 whole units and is shown without decimals,
    // while 9.5 above is shown as 9.50.
    round.mPriceCurrencyCode = "USD";
    round.mPriceAmountMicros = 100'000'000;
    EXPECT_EQ(round.getDisplayPrice(), "USD 100");
}

TEST_F(Overseas, AQueriedProductJoinsTheConfiguration)
{
    // An unknown product has index -1. The new one can be found as soon as the query was made,
    // without waiting for a frame, and it stays in the shared list after this test.
    EXPECT_EQ(TVXSDK::GetChargeIndexByProductId("special"), -1);
    TVXSDK::QueryChargetInfo(50, false, "special", [](const SkuDetails *) {});
    EXPECT_EQ(TVXSDK::GetChargeIndexByProductId("special"), 50);
}

TEST_F(Overseas, MessagesOfTheSdkReachTheGame)
{
    // A reward reads type_item_count, and its type is translated on the way: 1 is heard as 0, 2 as
    // 1, 3 as 4 and 9 as 6. So "3_-1_0" becomes "4:-1x0; ". Items to be taken away carry no type
    // and are heard as type 5. Rewards need status 1 and a list, or nothing is passed on.
    const std::pair<const char *, const char *> messages[] = {
        {R"(JavaCallback11 giveUserReward {"status":1,"data":["1_2001_5","3_-1_0","9_7_1"]})",
         "0:2001x5; 4:-1x0; 6:7x1; "},
        {R"(JavaCallback11 giveUserReward {"status":"0","data":["1_2001_5"]})", ""},
        {R"(JavaCallback11 giveUserReward {"status":1,"data":5})", ""},
        {R"(SDKLinkUI AddItem {"status":1,"data":["2_1_1"]})", "1:1x1; "},
        {R"(JavaCallback11 onGotCDKey {"status":"0"})", "Invalid Code; "},
        {"JavaCallback11 onGotCDKey word", "Invalid Code; "},
        {"JavaCallback11 reduceUserItems 12_3", "5:12x3; "},
        {"JavaCallback11 reduceUserItems 12", ""},
        {"JavaCallback11 onMailCountChanged 4", "mails 4; "},
        {"JavaCallback11 onMailCountChanged many", ""},
    };
    for (const auto &[message, heard] : messages) {
        game->heard.clear();
        EXPECT_TRUE(android->script(std::string("send ") + message));
        frames();
        EXPECT_EQ(game->heard, heard) << message;
    }
}

TEST_F(Overseas, MissedOrdersWaitForTheirFirstListener)
{
    // Sent while nobody listens, so these orders have to be kept. The empty one is dropped.
    for (const char *orders : {"a", "", "damaged", "b+c"})
        android->script(std::string("send SDKLinkUI TVXMissionOrders ") + orders);
    frames();
    std::string heard;
    // What was kept is handed over during this very call, as no frame passes before the check. An
    // exception thrown for one order must not cost the orders behind it: "b+c" still arrives after
    // "damaged".
    TVXSDK::OnTVXMissOrderEvent.listen([&](const std::string &orders) {
        if (orders == "damaged")
            throw std::runtime_error("no such product");
        heard += orders + ' ';
    });
    EXPECT_EQ(heard, "a b+c ");
}

TEST_F(Overseas, OfTwoRenamingsTheLatestHearsTheAnswer)
{
    std::string heard;
    // The first request stays open, so that the answer to the second one arrives while two callers
    // could claim it.
    android->script("never updateUserInfo");
    TVXSDK::updateUserInfo("Ann", "", [&](bool, const std::string &) { heard += "first "; });
    android->script("normal updateUserInfo");
    TVXSDK::updateUserInfo("Ben", "", [&](bool, const std::string &) { heard += "second "; });
    frames();
    EXPECT_EQ(heard, "second ");
    EXPECT_EQ(TVXSDK::getNickName(), "Ben");
}

TEST_F(Overseas, APlayerWhoClosesTheStorageHearsWhatIsMissing)
{
    // The refusal comes first because both checks below depend on it. The dialog then appears only
    // for a resource that can't be found, not for one that is present.
    android->script("send SDKLinkUI RefuseStoragePermission x");
    frames();
    TVXSDK::checkObbStoragePermission("data/payConfig", "not this one");
    EXPECT_FALSE(lastCall().starts_with("showDialog"));
    TVXSDK::checkObbStoragePermission("no/such", "Please allow it");
    EXPECT_EQ(lastCall(), R"(showDialog("Please allow it"))");
}

TEST_F(Overseas, SomeStoresSellInSomeCountriesOnly)
{
    auto &store = Object::make("store").add<RV_OppoChargeConfig>();
    EXPECT_EQ(RV_ChargeConfigBase::of(EnumChargeType::OPPO), &store);
    EXPECT_FALSE(RV_ChargeConfigBase::of(EnumChargeType::MI));
    store.groups = {{"", "TW", {{1, 200, "gems.tw", "gems", false}}},
                    {"", "IN", {{1, 300, "gems.in", "gems", false}}}};
    store.resetNames();
    // The two groups given above are kept, and the list is filled up to seven.
    EXPECT_EQ(store.groups.size(), 7u);
    // Whether a country is served is decided without regard to upper and lower case, but the
    // charge is searched with the code as written. So "in" counts as sold and yet gets the charge
    // of TW, as does FR, which isn't sold at all.
    for (const auto &[country, sold, product] :
         {std::tuple("IN", true, "gems.in"), {"in", true, "gems.tw"}, {"FR", false, "gems.tw"}}) {
        EXPECT_EQ(store.isValidCountry(country), sold) << country;
        EXPECT_EQ(store.findByChargeIndex(country, 1)->chargeName, product) << country;
    }
    // Stores are found by their type among the living objects, so this one must go before another
    // test asks. The reference is dead afterwards.
    store.object().destroyNow();
}

TEST_F(Overseas, RemoteParametersGoBeforeThoseOfThePackageList)
{
    android->script(
        R"(send JavaCallback11 onGotPackListData {"param":{"on":2,"off":"-3","word":"abc","rate":0.5,"nested":{"a":1},"":1}})");
    frames();
    // As a switch, 2 is on and -3 is off, even as text. A word is no number and leaves the
    // default, and so does 0.5 when a whole number is wanted.
    EXPECT_TRUE(TVXSDK::GetServerParamB("on", false));
    EXPECT_FALSE(TVXSDK::GetServerParamB("off", true));
    EXPECT_TRUE(TVXSDK::GetServerParamB("word", true));
    EXPECT_EQ(TVXSDK::GetServerParamI("rate", 8), 8);
    EXPECT_EQ(TVXSDK::GetServerParamF("rate", 8), 0.5f);
    EXPECT_EQ(TVXSDK::GetServerParamS("nested", ""), R"({"a":1})");
    EXPECT_EQ(TVXSDK::GetServerParamS("missing", "x"), "x");
    // From here on the device answers too, and its value replaces the "abc" that the package list
    // gave.
    android->script("answer getRemoteStringParam remote");
    EXPECT_EQ(TVXSDK::GetServerParamS("word", ""), "remote");
}

TEST(ChargeCheck, NamesEveryFaultOfAList)
{
    // Group A repeats index 1, has a price of 150 that is no multiple of 100, and a third charge
    // without price and name. Group B is measured against A: A holds 1, 1 and 2, B holds 1 and 3,
    // so B is reported to lack 1 and 2 and to have 3 too many.
    const std::vector<RVChargeConfigGroup> groups{
        {"A", "IN", {{1, 100, "a", "a", false}, {1, 150, "a", "a", false}, {2, 0, "", "a", false}}},
        {"B", "TW", {{1, 200, "a", "a", false}, {3, 200, "a", "a", false}}},
    };
    // Must exist before the check runs, since the faults are told through the log alone.
    Log::Capture log;
    validCharges(groups);
    EXPECT_EQ(log.text, "A 第 2 个计费配置的计费点ID和之前的存在重复\n"
                        "A 第 2 个计费配置的计费价格不正确, 必须是100的正数倍\n"
                        "A 第 3 个计费配置的计费价格不正确\n"
                        "A 第 3 个计费配置的计费点名称为空字符串, 该字符串支付界面会进行展示\n"
                        "B 缺少计费点ID> 1 的配置\n"
                        "B 缺少计费点ID> 2 的配置\n"
                        "B 多出计费点ID> 3 的配置\n");
}

}
