/*
 * Follows purchases through LPayment from the start of a charge to the caller's result, the
 * amounts counted, the items granted and the logs sent. A scripted device decides when and how a
 * purchase is answered, and frames of several seconds move the time on. The editor variants
 * replace the device with a tester's choice, and the month gift tests build on them, because there
 * an offer can come between the caller and the charge.
 */
#include "engine/core/messages.h"
#include "facade_run.h"
#include "sdk/common/l_log.h"
#include "sdk/common/server_params.h"
#include "sdk/items/items.h"
#include "sdk/logs/log_sender.h"
#include "sdk/pay/month_gift.h"
#include "sdk/pay/test_pay_confirm.h"

// What the callers of charges hear, in order: name, result, charge.
struct Pay : FacadeRun {
    using FacadeRun::FacadeRun;

    // The callback may run long after this function has returned, so it holds its own copy of the
    // name. Success of charge 3 for "first" is written as "first 1 3;".
    void start(const std::string &name, int chargeId, std::optional<LPayItem> goods = {})
    {
        const auto hear = [this, name](const PayResult &result, int charge, int) {
            heard += name + " " + std::to_string(int(result.code)) + " " + std::to_string(charge) + ";";
        };
        LPayment::Instance()->StartBuyCharge(chargeId, hear, std::move(goods), LogData{1, 1, 5, 1}, true);
    }
    std::string heard;
};

// Charges are answered five seconds after they begin. The first starts at 0 and is due at 5, the
// second starts at 4 and is due at 9, so the checks at 6 and 10 seconds each find one more result.
TEST_F(Pay, ChargesThatOverlapKeepTheirOwnCallers)
{
    // Adds up the result codes: two successes make 2. Had the rejected charge been announced here
    // as well, its code 2 would make it 4.
    int results = 0; // for others who listen
    LJavaInterface::self->OnPayResultHandle.listen([&](int code, int, int) { results += code; });
    android.script("late Buy 5");
    start("first", 3);
    start("hasty", 4); // the first has only just begun
    // A charge without an answer blocks the next one for a while. Four seconds are enough to end
    // that, though the first result is still to come.
    Loop::frame(4);
    start("second", 4);
    Loop::frame(2), frames(1);
    EXPECT_EQ(heard, "hasty 2 -1;first 1 3;");
    Loop::frame(4), frames(1);
    EXPECT_EQ(heard, "hasty 2 -1;first 1 3;second 1 4;");
    EXPECT_EQ(results, 2);
    // Charge 3 costs 6 and charge 4 costs 30.5.
    EXPECT_FLOAT_EQ(LPayment::TotalPay(), 36.5f);
    EXPECT_EQ(LPayment::GetPaySuccessTimes(3), 1);
}

TEST_F(Pay, AClockThatIsSetBackHoldsUpNoPurchase)
{
    android.script("never Buy");
    start("", 3);
    // Years before the start of the purchase. If the waiting time were measured by the clock, it
    // would not end for years. It follows the time of the frames instead.
    Clock::set(1'600'000'000);
    EXPECT_TRUE(LPayment::Instance()->isPaying());
    Loop::frame(4);
    EXPECT_FALSE(LPayment::Instance()->isPaying());
}

TEST_F(Pay, ARepeatedResultCountsAndGrantsOnce)
{
    android.script("twice Buy");
    // The goods are handed over with the charge, so a success also grants them: 3000 of item 2.
    // The amount stays at 6 and not 12, although the result comes twice.
    start("", 3, LPaymentConfigManager::GetPayConfigItemByChargeId(3));
    frames(3);
    EXPECT_EQ(heard, " 1 3;");
    EXPECT_EQ(said(), "item 2 3000;");
    EXPECT_FLOAT_EQ(LPayment::TodayPay(), 6);
}

TEST_F(Pay, ATextCanTravelWithAPurchase)
{
    // Goes to the SDK directly, past StartBuyCharge, and is still counted as a success. The text
    // is packed as JSON within JSON, hence the escaped quotes below.
    LPayment::Instance()->paySDK->startPayment(3, "order 7");
    frames(3);
    EXPECT_NE(calls().find(R"("ext":"{\"payload\":\"order 7\"}")"), std::string::npos);
    EXPECT_EQ(LPayment::GetPaySuccessTimes(3), 1);
}

TEST_F(Pay, AResultWithoutAChargeIsThatOfTheLastOne)
{
    android.script("never Buy");
    start("first", 3);
    Loop::frame(4);
    start("last", 4);
    // The message holds only the code 1 and no charge, so it is credited to charge 4, which began
    // last. The second message finds nothing left to answer, and the total stays at 30.5 instead
    // of 61.
    for (int times = 0; times < 2; ++times)
        Messages::send(SdkHost::ObjectName, "handleResult", "1");
    frames(1);
    EXPECT_EQ(heard, "last 1 4;");
    EXPECT_FLOAT_EQ(LPayment::TotalPay(), 30.5f);
}

TEST_F(Pay, AFailureCostsNothing)
{
    android.script("refuse Buy");
    start("", 3, LPaymentConfigManager::GetPayConfigItemByChargeId(3));
    frames(3);
    // Code 4 stands for the failure. The caller still learns which charge it was.
    EXPECT_EQ(heard, " 4 3;");
    EXPECT_EQ(said(), "");
    EXPECT_FLOAT_EQ(LPayment::TotalPay(), 0);
}

TEST_F(Pay, OffersAreFoundByWhatTheyHold)
{
    const auto offers = LPaymentConfigManager::GetPayConfig(2)->parseContent();
    ASSERT_EQ(offers.size(), 3u); // a damaged one stays, with what could be read
    EXPECT_EQ(offers[1].count, 1000);
    EXPECT_EQ(offers[1].id, 7);
    EXPECT_EQ(offers[1].priceInFragments.size(), 2u);
    EXPECT_FLOAT_EQ(offers[2].priceInRMB, 6);

    // Item 2 is offered as 1000 and 3000. The smallest offer that is large enough wins, so 1001
    // finds 3000, and 5000 settles for the largest there is. Item 7 has no such way out: 6 finds
    // nothing. An exact search for 999 refuses the nearby 1000.
    const std::tuple<int, int, bool, int> cases[] = {
        // item, count wanted, exactly, count found
        {2, 1000, false, 1000}, {2, 1001, false, 3000}, {2, 5000, false, 3000}, {2, 999, true, 0},
        {7, 5, false, 5},       {7, 6, false, 0},       {8, 1, false, 0},
    };
    for (const auto &[item, count, exactly, found] : cases) {
        const auto offer = LPaymentConfigManager::GetPayConfigItem(item, count, DealPayReason::购买, exactly);
        EXPECT_EQ(offer ? offer->count : 0, found) << item << " " << count;
    }
}

TEST_F(Pay, AConfigurationMustBeOne)
{
    // An empty text, no XML, a tag cut off, a foreign root element and a document type declaration
    // are all turned down.
    for (const char *text : {"", "x", "<LPayConfigs", "<other/>", "<!DOCTYPE x><LPayConfigs/>"})
        EXPECT_FALSE(LPaymentConfigManager::read(text)) << text;
}

TEST_F(Pay, PurchasesAndSpendingAreLogged)
{
    start("", 3);
    frames(3);
    // Kept in a variable because calls() hands over what was recorded and starts afresh. A second
    // reading would leave the failure message empty.
    const std::string sent = calls();
    EXPECT_NE(sent.find("initLogT(3)\nsetChargeId(3)\nsetChargeHeroId(\"1_5\")\nsetChargeMoney(6f)\n"
                        "setChargeLevel(10)\nsetChargePath(1)\nsetChargeMaxLevel(10)\n"
                        "sendLogT(3, \"OnSendLogResult\")\n"),
              std::string::npos)
        << sent;

    // Gives enough to spend from. Receiving items is not logged, only using them is.
    LItemManager::Instance().AddItem(1, 100);
    EXPECT_EQ(calls(), "");
    // The second and third number of the log data are joined to "4_7", just as 1 and 5 gave "1_5"
    // for the purchase.
    LItemManager::Instance().UseItem(1, 50, LogData{1, 4, 7, 1});
    EXPECT_EQ(calls(), "initLogT(2)\nsetConsumeHeroId(\"4_7\")\nsetConsumeCardNum(1)\nsetConsumeItemId(7)\n"
                       "setConsumeDistance(10)\nsetConsumeDiamondNum(50)\nsetConsumePath(1)\n"
                       "setConsumeMaxLevel(10)\nsendLogT(2, \"OnSendLogResult\")\n");
}

// Checks the resources that the game ships, without a device. A damaged price list would otherwise
// show only when a player buys.
TEST(ShippedCharges, HaveAPriceAndAProductOfTheirOwn)
{
    const Object *sdk = Resources::make("sdk/SDKManager");
    ASSERT_TRUE(sdk && sdk->get<LQorvane>()->Is100100());
    ASSERT_TRUE(LPaymentConfigManager::read(*Resources::text("data/payConfig")));
    const auto store = sdk->get<KLDPayConfig>();
    EXPECT_GT(store->getAllChargeIds().size(), 70u);
    for (const int charge : store->getAllChargeIds()) {
        EXPECT_TRUE(LPaymentConfigManager::GetPayConfigItemByChargeId(charge)) << charge;
        const auto product = KLDPayConfig::GetPayItem(charge);
        EXPECT_GT(product->chargeAmount, 0) << charge;
        // Looking up the product must lead back to the same charge. Two charges with the same
        // product would fail here, as a single index is found for both.
        EXPECT_EQ(store->GetChargeIndexByProductId(product->chargeName), charge);
    }
}

// Here logs become lines of text and large charges wait for a choice in a dialog.
struct EditorPay : Pay {
    EditorPay() : Pay(100100, Device::Editor) {}
};

TEST_F(EditorPay, ALogIsALineThatTheTesterReads)
{
    LLog::SetPrintLogTypes(PrintLogLevel::Debug);
    // Emptied after the level is set, so that only the line of this one log is compared.
    log.text.clear();
    facade->logSender->sendPaymentLog(4, LogData{1, 1, 5, 1});
    EXPECT_EQ(log.text, R"(sendLog : {"setChargeId":4,"setChargeHeroId":"1_5","setChargeMoney":30.5,)"
                        R"("setChargeLevel":10,"setChargePath":1,"setChargeMaxLevel":10})"
                        "\n");
}

TEST_F(EditorPay, TheTesterDecidesOnLargeCharges)
{
    for (const char *choice : {"Cancel", "Confirm"}) {
        const auto hear = [&](const PayResult &result, int, int) {
            heard += std::to_string(int(result.code));
        };
        LPayment::Instance()->StartLargePayment(3, hear, LogData{1, 1, 5, 1}, "CHANNEL");
        // The dialog is pressed by the name of its choice. Cancel is heard as 4 and Confirm as 1,
        // which gives "41" after both rounds.
        Scene::find<LTestPayConfirm>()->call(choice);
        Loop::frame(0.1f);
    }
    EXPECT_EQ(heard, "41");
}

// Only the editor has a card that sells the month gift.
struct MonthGift : EditorPay {
    // The price range reaches from 6 to 30 and is divided by a full-width comma. The gift itself
    // is charge 9. An offer is only stored here, so each test decides how the player answers it.
    MonthGift()
    {
        LPayment::Instance()->paySDK->mIsCUCardPC = true;
        LBaseData::serverDynamicData = {{"monthGiftPriceRange", "6，30"}, {"IsShowCMMonthlyGift", "1"}};
        LMonthGiftManager::SetMonthGiftChargeId(MonthGiftTypeEnum::联通, std::vector{9});
        LMonthGiftManager::Initialize([](bool, bool) {},
                                      [this](const MonthGiftCallbackParam &made) { offer = made; });
    }
    // The parameters are static and would otherwise reach tests that expect no gift.
    ~MonthGift() override { LBaseData::serverDynamicData.clear(); }
    std::optional<MonthGiftCallbackParam> offer;
};

TEST_F(MonthGift, IsOfferedBeforeChargesOfSomePrices)
{
    for (const auto &[charge, isOffered] : {std::pair(3, true), {4, false}, {5, false}, {9, false}}) {
        // Lets the waiting time of the previous charge run out, or the next start would be
        // rejected before an offer could be made.
        Loop::frame(4);
        offer.reset();
        start("", charge);
        // Charge 3 costs 6, the lower end of the range, and charge 4 with 30.5 is just above it.
        // Charge 9 is within the range but is the gift itself.
        EXPECT_EQ(offer.has_value(), isOffered) << charge;
    }
}

TEST_F(MonthGift, CoversTheChargeThatWasAskedFor)
{
    start("gems", 3);
    // Taking the gift pays 10 for charge 9 and nothing for charge 3, yet the caller hears success
    // for charge 3, which it had asked for.
    offer->OnPlayerCallback(true);
    EXPECT_EQ(heard, "gems 1 3;");
    EXPECT_FLOAT_EQ(LPayment::TotalPay(), 10); // the gift alone
    EXPECT_EQ(LMonthGiftManager::MonthGiftStatus(), MonthGiftStatusType::已领取);
}

TEST_F(MonthGift, MayBeLeftForTheCharge)
{
    int purchases = 0;
    // Counts beginnings only, as the end of a payment arrives with false and adds 0.
    LPayment::onPayTriggerEvent.listen([&](bool isStart, int) { purchases += isStart; });
    start("gems", 3);
    // The second press must not start the charge again.
    for (int presses = 0; presses < 2; ++presses)
        offer->OnPlayerCallback(false);
    EXPECT_EQ(purchases, 1);
    EXPECT_EQ(heard, "gems 1 3;");
    EXPECT_FLOAT_EQ(LPayment::TotalPay(), 6);
}

// A host that answers the question about the subscription at once, within the call, with whatever
// text the test has put in.
struct AnsweringHost final : SdkHost {
    AnsweringHost() { becomeCurrent(); }
    bool Is100100() const override { return true; }
    bool IsHaveInternet() const override { return true; }
    std::string UID() override { return ""; }
    std::string getChannelID() override { return ""; }
    void ValidateVIPStatus(std::function<void(bool, const std::string &)> hear) override
    {
        hear(true, answer);
    }
    std::string answer;
};

TEST_F(MonthGift, EndsWhenTheServerSaysSo)
{
    LMonthGiftManager::OnBuyMonthGiftButtonClick();
    EXPECT_EQ(LMonthGiftManager::MonthGiftStatus(), MonthGiftStatusType::已领取);
    // Created after the gift was bought, because it takes the place of the current host from here
    // on.
    AnsweringHost server;
    // Only status 2 ends the gift. An answer that can't be read leaves it as it was, so a
    // disturbed connection takes nothing from the player.
    for (const auto &[answer, status] : {std::pair("no JSON", MonthGiftStatusType::已领取),
                                         {R"({"status":1})", MonthGiftStatusType::已领取},
                                         {R"({"status":2})", MonthGiftStatusType::未订购}}) {
        server.answer = answer;
        LMonthGiftManager::Initialize({}, {}); // as in the next run, which asks the server
        EXPECT_EQ(LMonthGiftManager::MonthGiftStatus(), status) << answer;
    }
}
