/*
 * Plays the events of the hub through their own functions, with the clock, the draws and the
 * server's parameters set by the test. The usual course is to set the date, register a period, let
 * the event read it, act, and compare the items held. Progress lives in static and saved data, so
 * some tests drop the cached entries to see what was really stored. Payments pass through a
 * listener in the fixture that scripts the draw that follows them.
 */
#include "app/wiring/wiring.h"
#include "data/save/m_player_prefs.h"
#include "data/save/saved.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "economy/purchases/lost_orders.h"
#include "economy/purchases/pay_manager.h"
#include "engine/core/hold.h"
#include "engine/draw/picture.h"
#include "engine/store/files.h"
#include "engine/web/http.h"
#include "features/daily/medal/medal_data_manager.h"
#include "features/events/activity_system.h"
#include "features/events/event_offers.h"
#include "features/events/festival_draws.h"
#include "features/events/festival_gifts.h"
#include "features/events/hero_event.h"
#include "features/events/holidays.h"
#include "features/events/lucky_draw.h"
#include "features/events/timed_gifts.h"
#include "framework/core/m_debug.h"
#include "framework/notice/tips_window.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/role_data_manager.h"
#include "inventory/heroes/skin_rules.h"
#include "inventory/items_manager.h"
#include "sdk/common/server_params.h"
#include "shell/hub_run.h"
#include "support/next_day.h"
#include <gtest/gtest.h>

#include <unistd.h>

struct Events : testing::Test {
    // Members are initialised in the order they are declared, so the wiring is done before the hub
    // is made. The comma only gives the call a value to store.
    const bool isWired = (Wiring::wireAll(), true);
    HubRun hub;
    float drawAfterPaying = 0; // the log of a payment makes draws of its own

    Events()
    {
        // Scripting at the moment of payment makes this value the next draw, whatever was drawn
        // while paying. A draw scripted before a paid spin could be used up by the log.
        ItemsManager::paid.listen([this](const auto &) { Draws::script({drawAfterPaying}); });
    }

    static void beginFestival()
    {
        TimeDataManager::setNowTime({2001, 3, 10});
        ServerParamManager::RegisterServerParam("WinterFestival", "2001-3-1 00:00:00/2001-3-15 00:00:00");
        // The period is read from the parameter here, so date and parameter must be set first.
        events::Festivals::GetActivityTime();
    }
};

TEST(EventPeriods, OnlyTwoDatesInTheirOrderOpenAnEvent)
{
    EXPECT_EQ(events::Period::parse("2024-1-1 00:00:00/2024-1-15 00:00:00").EndTime, DateTime(2024, 1, 15));
    // In turn: nothing, a separator alone, a single date, a first half that is no date, and two
    // dates in the wrong order.
    for (const char *text :
         {"", "/", "2024-1-1 00:00:00", "soon/2024-1-15 00:00:00", "2024-1-15 00:00:00/2024-1-1 00:00:00"})
        EXPECT_FALSE(events::Period::parse(text).EndTime.isSet()) << text;
}

TEST(FestivalRecord, ReadsBackAndKeepsWhatIsSoundOfADamagedOne)
{
    const std::string whole =
        "a/b,0_1_0_0_0,98,1,01/05/2024 08:00:00,1_0_0_0_0,2,11,01/05/2024 08:00:00_3_1-2,"
        "1_0_4_01/05/2024 09:00:00_4-5-6__,150_1,0_2_1";
    EXPECT_EQ(FestivalSaveRecord::Parse(whole)->ToString(), whole);
    EXPECT_EQ(FestivalSaveRecord::Parse(whole + ",3")->ToString(), whole); // as some versions wrote it
    // The third field, 98, survives the torn ones behind it; with two fields only, as below, there
    // is no record at all.
    EXPECT_EQ(FestivalSaveRecord::Parse("a/b,1,98,torn,torn,,2,0")->charge_totalPay, 98);
    EXPECT_FALSE(FestivalSaveRecord::Parse("a/b,1"));
}

TEST_F(Events, ABadPeriodShutsTheFestivalAndKeepsItsProgress)
{
    using events::Festivals;
    const auto cakeAfterRunWith = [](const char *period) {
        // Clearing the static festival and its times imitates a new start of the game, so each
        // call depends on the given period and on what was saved.
        Festivals::CurFestival = nullptr;
        Festivals::beginTime = Festivals::endTime = {};
        ServerParamManager::RegisterServerParam("WinterFestival", period);
        Festivals::GetActivityTime();
        Festivals::CheckPower(4);
        return Festivals::ReadData().CakeNumber;
    };
    const char *sound = "2001-3-1 00:00:00/2001-3-15 00:00:00";
    TimeDataManager::setNowTime({2001, 3, 10});
    EXPECT_EQ(cakeAfterRunWith(sound), 4);
    // Each bad period is followed by another CheckPower(4), which must add nothing while the
    // festival is shut.
    for (const char *bad : {"2001-3-15 00:00:00/2001-3-1 00:00:00", "soon/never", ""})
        EXPECT_EQ(cakeAfterRunWith(bad), 4) << bad;
    // The progress goes on from where it stood: 4 + 4 = 8.
    EXPECT_EQ(cakeAfterRunWith(sound), 8);
}

TEST_F(Events, NothingIsSoldForWhatIsOver)
{
    std::vector<int> items{95005, 95006, 95007, 7017, 7018, 7019}; // the medal's
    for (const Offer &offer : EventOffers::all())
        items.push_back(offer.payItem);
    for (const int item : items) {
        PayManager::DealBuy(item, 1, false, nullptr);
        // No festival has begun, so each purchase must be refused before the game is held for the
        // store.
        EXPECT_FALSE(TimeHold::any()) << item; // as while the store is asked
    }
    beginFestival();
    // The counterpart: with the festival running, a purchase does reach the hold, so the refusals
    // above are not just a DealBuy that never gets that far.
    PayManager::DealBuy(90065, 1, false, nullptr);
    EXPECT_TRUE(TimeHold::any());
}

TEST_F(Events, TheDiamondWheelPaysAtTheEdgesOfItsDrawFiveTimes)
{
    beginFestival();
    events::grant({{1, 10'000}});
    const struct {
        float draw;
        int sector, diamonds, promised;
    } spins[] = {{17, 1, 105, 880},
                 {14, 0, 1728, 2880},
                 {1000, 7, 1176, 3528},
                 {1, 1, 1545, 5152},
                 {0, 0, 17328, 5776}}; // one draw in a thousand brings more than is promised
    for (const auto &[draw, sector, diamonds, promised] : spins) {
        EXPECT_EQ(DiamondWheel::mostToWin(), promised);
        // The price is read before the spin, which moves on to the next one. What is held above
        // this amount afterwards is the prize alone.
        const int afterPaying = events::held(1) - DiamondWheel::nextPrice();
        drawAfterPaying = draw;
        EXPECT_EQ(DiamondWheel::spin().value().sector, sector);
        EXPECT_EQ(events::held(1) - afterPaying, diamonds);
    }
    // A sixth spin gives no result.
    EXPECT_FALSE(DiamondWheel::spin());
}

TEST_F(Events, EachPaidWishGivesAnotherPrizeUntilTheBoardIsEmpty)
{
    beginFestival();
    events::grant({{1, 10'000}});
    DailyWish::ReadData();
    for (int slot = 0; slot < 8; ++slot) {
        // Draw 0 takes the first prize still on the board, so the sectors come as 0, 1, 2 up to 7.
        // Paid spins get their 0 from the listener, as drawAfterPaying stays 0.
        Draws::script({0}); // for the free one
        EXPECT_EQ(DailyWish::spin().value().sector, slot);
    }
    const int left = events::held(1);
    // The ninth spin finds an empty board and must not cost anything either.
    EXPECT_FALSE(DailyWish::spin());
    EXPECT_EQ(events::held(1), left);
}

TEST_F(Events, ThePrizeOfTheDailyWishThatWeighsLeastCanBeWonInTheLastSlot)
{
    beginFestival();
    DailyWish::ReadData();
    const std::string board = MPlayerPrefs::GetString("New_FES_ND");
    // Only the part before the first comma, the order of the eight prizes, is replaced; the rest
    // of the record stays as it was written.
    MPlayerPrefs::SetString("New_FES_ND", "5_6_7_8_9_10_3_1" + board.substr(board.find(',')));
    // Without this the spin would go by the cached record and not see the changed string.
    SavedEntry::forgetAll();
    // 88 is the highest draw, so it has to land in the last slot, sector 7.
    Draws::script({88}); // of 0 to 88
    EXPECT_EQ(DailyWish::spin().value().sector, 7);
}

TEST_F(Events, AReshuffleOfWishesIsFreeOnceADayAlsoWhenMidnightComesOverItsQuestion)
{
    ServerParamManager::RegisterServerParam("WinterFestival", "2024-1-1 00:00:00/2024-1-15 00:00:00");
    events::grant({{1, 500}});
    // Uses up the free reshuffle of the day, so that the next one has to ask.
    FestivalWishes::ResetWish(WishType::青铜);
    for (const auto &[day, diamonds] : {std::pair{6, 500}, {6, 300}}) {
        FestivalWishes::ResetWish(WishType::青铜);
        // The date changes while the question is open. The first answer falls on a new day and is
        // free, so 500 stay; the second falls on the same day and costs 200, which leaves 300.
        TimeDataManager::setNowTime({2024, 1, day});
        events::Festivals::SetTime();
        TipsWindow::Instance().BtnSure(true);
        EXPECT_EQ(events::held(1), diamonds);
    }
}

TEST_F(Events, AnotherPeriodBeginsTheRecordAnewAndKeepsARowThatIsPaidFor)
{
    using events::Festivals;
    const auto comeTo = [](const char *winter, DateTime day) {
        ServerParamManager::RegisterServerParam("WinterFestival", winter);
        TimeDataManager::setNowTime(day);
        Festivals::GetActivityTime();
    };
    const char *period = "2001-3-1 00:00:00/2001-3-15 00:00:00";
    // Puts 10 May inside a period of its own, so that the visit to the wrong date below meets
    // another festival than the winter one.
    ServerParamManager::RegisterServerParam("SummerFestival", "2001-5-1 00:00:00/2001-5-15 00:00:00");
    comeTo(period, {2001, 3, 10});
    SevenDayLoginManager::SetHigh();
    Festivals::CheckPower(100);

    // The same start with a later end counts as another period: the cakes begin at 0 again, but
    // the row that was paid for stays.
    comeTo("2001-3-1 00:00:00/2001-3-20 00:00:00", {2001, 3, 10}); // its end is moved
    EXPECT_EQ(Festivals::ReadData().CakeNumber, 0);
    EXPECT_TRUE(SevenDayLoginManager::IsBuyHighLogin());

    comeTo(period, {2001, 5, 10}); // a wrong date
    EXPECT_FALSE(SevenDayLoginManager::IsBuyHighLogin());
    // Back on a winter date the paid row is there again, so the visit to May has not wiped it.
    comeTo(period, {2001, 3, 11});
    EXPECT_TRUE(SevenDayLoginManager::IsBuyHighLogin());
}

TEST_F(Events, AHalfPriceSkinCostsHalf)
{
    for (size_t place = 0; place < std::size(HalfPriceSkins::SkinPrice); ++place) {
        const auto skin = DataManager::Roles.at(HalfPriceSkins::DiscountSkinID[place]);
        // Doubling the half price, rather than halving the full one, keeps integer division from
        // hiding a price that is off by one.
        EXPECT_EQ(2 * HalfPriceSkins::SkinPrice[place], SkinRules::GetSkinMoney(*skin)) << skin->RoleID;
    }
}

TEST_F(Events, TheFirstElevenOpeningsHaveWeightsOfTheirOwn)
{
    const TicketPrizes box{{{18, 1, 5}, {19, 1, 0}}, {{0, 0, 0}, {0, 0, 5}}};
    // Five openings are counted already, so the 6th to the 11th, six of these ten, go by the
    // second weights, where only item 19 can come. The other four go by the first, where 19 weighs
    // 0 and 18 comes.
    int counted = 5;
    box.LotteryRateControl(10, counted);
    EXPECT_EQ(events::held(19), 6);
    EXPECT_EQ(events::held(18), 4);
}

TEST_F(Events, TheChristmasWishComesEveryFiveHoursUntilItsEnd)
{
    const DateTime start(2024, 1, 10);
    ChristmasWish::endTime = start.addDays(1);
    // At 299 minutes the five hours are not over, at 300 they are. After 24 hours the wait is long
    // over, but the end is reached, so the count stays at 2.
    for (const auto &[minutes, tokens] : {std::pair{0, 1}, {299, 1}, {300, 2}, {24 * 60, 2}}) {
        TimeDataManager::setNowTime(start.addSeconds(minutes * 60));
        ChristmasWish::wish();
        EXPECT_EQ(events::held(WishTokens::token), tokens) << minutes;
    }
    // The end is static and is unset again for the tests that follow.
    ChristmasWish::endTime = {};
}

TEST_F(Events, TheLuckyDrawCountsByTheMonth)
{
    // A draw of exactly 1 still belongs to prize 0, 1.5 to prize 1, and one far beyond the weights
    // to the last, prize 9.
    Draws::script({0, 1, 1.5f, 1000});
    EXPECT_EQ(LuckyDrawActivityDataManager::DoLuckydraw(4), std::vector({0, 0, 1, 9}));
    EXPECT_EQ(LuckyDrawActivityDataManager::luckyDrawNum(), 4);
    TimeDataManager::setNowTime({2024, 2, 1});
    EXPECT_EQ(LuckyDrawActivityDataManager::luckyDrawNum(), 4); // what it has brought can still be claimed
    // The new month begins the count anew only when the record is read again; until then the
    // cached one stands.
    SavedEntry::forgetAll();
    EXPECT_EQ(LuckyDrawActivityDataManager::luckyDrawNum(), 0);
}

TEST_F(Events, TheRotaryLotteryGivesAPrizeForEachPaymentAndRestsAnHour)
{
    events::grant({{1, 1000}});
    // Fourteen like boxes of weight 5 cover the draws 0 to 69: 0 falls in box 0, 5 is the first of
    // box 1, and 69 lies in the last, box 13.
    RotaryLottery lottery{30, std::vector<LotteryItemInfo>(14, {18, 1, 5, 1})};
    // Such a time refuses the draw at first but must not lock the lottery until 2034: the draw at
    // 9 o'clock below succeeds.
    MPlayerPrefs::SetString("remainLotteryCD", "01/05/2034 08:00:00"); // from a clock that was ahead
    EXPECT_FALSE(lottery.draw());
    int hour = 9;
    TimeDataManager::setNowTime({2024, 1, 5, hour, 0, 0});
    for (const auto &[draw, box] : {std::pair{0.f, 0}, {5, 1}, {69, 13}}) {
        drawAfterPaying = draw;
        EXPECT_EQ(lottery.draw(), box);
        // Straight after a draw the rest has begun; the next line moves the clock two hours on,
        // past its end.
        EXPECT_FALSE(lottery.draw());
        TimeDataManager::setNowTime({2024, 1, 5, hour += 2, 0, 0});
    }
    EXPECT_FALSE(lottery.draw()); // a fourth
    EXPECT_EQ(events::held(18), 3);
    // Three draws at 30 cost 90 of the 1000, so none of the refused ones was charged.
    EXPECT_EQ(events::held(1), 910);
}

TEST_F(Events, EachOnlineAwardCountsFromTheClaimBeforeIt)
{
    // The amounts are powers of ten, so the number held tells which tiers were given: 11 is the
    // first and the second.
    const OnlineAward award{{18, 18, 18, 18, 18}, {1, 10, 100, 1000, 10'000}};
    const struct {
        float played;
        int tier, held;
    } claims[] = {{600, 0, 0}, {700, 0, 1}, {700, 0, 1}, {1900, 1, 1}, {1901, 2, 1}, {1901, 1, 11}};
    for (const auto &[played, tier, held] : claims) {
        TimeDataManager::Instance().TodayTotalGameTime = played;
        award.claim(tier);
        EXPECT_EQ(events::held(18), held) << played;
    }
}

TEST_F(Events, MidnightBringsTheOnlineAwardsAndTheMealsAgain)
{
    const OnlineAward award{{18, 18, 18, 18, 18}, {1, 1, 1, 1, 1}};
    TimeDataManager::setNowTime({2024, 1, 5, 12, 0, 0});
    for (int day = 0; day < 2; ++day) {
        beginNextDay();
        TimeDataManager::Instance().TodayTotalGameTime = 700;
        award.claim(0);
        DayWelfare::claim(true);
    }
    // One award for each of the two days; a claim still marked after midnight would leave only 1.
    EXPECT_EQ(events::held(18), 2);
    EXPECT_EQ(events::held(6), 10);
}

TEST_F(Events, AHeroEventWithANonsensePeriodIsShutAndKeepsItsProgress)
{
    const char *const january = "2024-1-1 00:00:00/2024-1-15 00:00:00";
    const auto fight = [](const char *period) {
        LBaseData::serverDynamicData["Xendrel"] = period;
        HeroKavroManager::CompleteHeroTask(HerotaskType::Arena);
        // Makes the count below come from what was saved, not from memory.
        SavedEntry::forgetAll();
        return HeroKavroManager::CompleteTime(*HeroKavroManager::GetHeroTaskDataByID(11));
    };
    EXPECT_EQ(fight(january), 1);
    // The fights under the two bad periods add nothing, and the last one, under the good period,
    // goes on from 1 to 2.
    EXPECT_EQ(fight("2024-1-15 00:00:00/2024-1-1 00:00:00"), 1);
    EXPECT_EQ(fight("soon"), 1);
    EXPECT_EQ(fight(january), 2);
}

TEST_F(Events, TheHeroOfTheEventCountsInAnyCoat)
{
    LBaseData::serverDynamicData["Xendrel"] = "2024-1-1 00:00:00/2024-1-15 00:00:00";
    // 5004 is another hero and adds nothing; 5010 and 5141 both count, as the same hero in
    // different coats.
    for (const auto &[fighter, fights] : {std::pair{5004, 0}, {5010, 1}, {5141, 2}}) {
        HeroKavroManager::CompleteHeroTask(HerotaskType::StoryWithHero, {RoleDataManager::FindRole(fighter)});
        EXPECT_EQ(HeroKavroManager::CompleteTime(*HeroKavroManager::GetHeroTaskDataByID(2)), fights);
    }
}

TEST_F(Events, TheEarlierHeroEventGivesATargetOnce)
{
    // One target is recorded as received beforehand. Of the three claims on two targets only one
    // brings its 200 and adds its id; the repeated one and the recorded one bring nothing.
    MPlayerPrefs::SetString("HEROTARGETNORECIVE", "2");
    for (const size_t target : {0u, 0u, 1u})
        HeroTargetManager::ReceiveItems(*DataManager::HeroTargetLists[target]);
    EXPECT_EQ(events::held(2032), 200);
    EXPECT_EQ(MPlayerPrefs::GetString("HEROTARGETNORECIVE"), "2_1");
}

static const std::string oneActivity =
    R"([{"image":"","id":7,"type":1,"small_type":1,"content":"Your status","url":"","reward":"","site":""}])";

TEST_F(Events, OnlyAWholeListOfActivitiesReplacesTheLastOne)
{
    ActivitySystem::AnalyActivityJson(oneActivity);
    // Some of these are sound JSON of the wrong shape, others are torn or no JSON at all. None may
    // empty the list or fill it halfway.
    for (const char *reply :
         {R"({"status":0,"data":[1]})", R"({"status":1,"data":5})", R"([{"id":1}])", "[3]", "[", "?"}) {
        ActivitySystem::AnalyActivityJson(reply);
        ASSERT_EQ(ActivitySystem::activityList.size(), 1u) << reply;
        EXPECT_EQ(ActivitySystem::activityList[0].id, "7");
    }
}

TEST_F(Events, OnlyAPictureFromTheWebBecomesABanner)
{
    const std::string file = Places::dataFolder() + "/banner.png";
    ASSERT_TRUE(Picture(2, 1).save(file));
    // Answers by the end of the address alone, so the file address would get a picture too if it
    // were asked for. The second address gets status 200 with a page that cannot be decoded.
    Http::standIn = [&](const std::string &address, const Http::Form &) {
        return Http::Answer{200, address.ends_with("png") ? *readFile(file) : "<html>"};
    };
    int banners = 0;
    for (const char *address : {"https://a.example/b.png", "https://a.example/b", "file:///b.png"})
        ActivitySystem::GetUrlTexture2D(address, [&](const auto &) { ++banners; });
    // Waits at most 500 times 10 ms, about five seconds, and runs the hub in between so that a
    // finished picture can be handed over.
    for (int waits = 0; waits < 500 && !banners; ++waits) { // pictures are decoded beside the game
        usleep(10'000);
        pass(0.1f);
    }
    // One more step, so that a second banner arriving late would still be counted.
    pass(0.1f);
    EXPECT_EQ(banners, 1);
}

TEST_F(Events, ThePagesTokenReachesNoLog)
{
    // With every kind of log on, a missing token means that it was left out and not that nothing
    // was written.
    MDebug::AllowLog = MDebug::AllowLogWarning = MDebug::AllowLogError = true;
    ASSERT_TRUE(hub.android.script(R"(answer getBasicWebParams {"token":"s3cret","country":"NZ"})"));
    ActivitySystem::AnalyActivityJson(oneActivity);
    EXPECT_TRUE(ActivitySystem::GetWebViewUrl(0, 720, 1280).ends_with("&country=NZ&token=s3cret"));
    // The address itself is in the log, so the next check is about the token alone.
    EXPECT_NE(hub.log.text.find("&width=720&height=1280&appid="), std::string::npos);
    EXPECT_EQ(hub.log.text.find("s3cret"), std::string::npos);
}

TEST_F(Events, LostOrdersBringTheirGoods)
{
    ChargeGoods::Tally tally;
    for (const int charge : {51, 64, 70})
        ChargeGoods::give(charge, tally);
    EXPECT_TRUE(HeroBoxSale::yetBuy());
    EXPECT_EQ(events::held(88), 15);
    EXPECT_EQ(events::held(22), 5);

    for (const int charge : {34, 34, 46, 46}) // who has heard nothing has paid again
        ChargeGoods::give(charge, tally);
    EXPECT_EQ(events::held(2036), 10);
    EXPECT_EQ(events::held(2063), 630);
}

// Each is paid for when nobody can use it: no festival runs, the season has it already, and the leader has no
// room.
TEST_F(Events, WhatIsPaidForLateComesOnceAndToTheNextWhoCanUseIt)
{
    using Medals = MedalDataManager;
    RoleDataManager::Instance().RoleActivation(5001, 20, 1);
    const auto hero = RoleDataManager::Instance().FindRoleInRolelist(5001);
    LineUp::ToPlayRole[0] = hero;
    Medals::SetType(1);
    Medals::NormalAdvance();

    // Stands in for the fixture's function of that name. The year is kept between calls, 2002 and
    // then 2003, so each call opens a festival with a new record.
    const auto beginFestival = [year = 2001]() mutable {
        const std::string march = std::to_string(++year) + "-3-";
        ServerParamManager::RegisterServerParam("WinterFestival",
                                                march + "1 00:00:00/" + march + "15 00:00:00");
        TimeDataManager::setNowTime({year, 3, 10});
        events::Festivals::GetActivityTime();
    };
    // For each order: the report, the step that makes the goods usable, and the check that they
    // have come.
    const struct {
        const char *report;
        std::function<void()> next;
        std::function<bool()> isThere;
    } orders[] = {
        {R"({"isles.68":1})", [&] { HeroGrowth::QualityUp(*hero); },
         [&] { return hero->Level == hero->MaxLevel(); }},
        {R"({"isles.52":1})", Medals::ClearMedalData, [] { return Medals::season().normalAdvance; }},
        {R"({"isles.61":1})", beginFestival, SevenDayLoginManager::IsBuyHighLogin},
    };
    for (const auto &[report, next, isThere] : orders) {
        SCOPED_TRACE(report);
        LostOrders::GetOrders(report);
        next();
        // Being able to use the goods is not enough; they come only with the call that gives out
        // what was postponed.
        EXPECT_FALSE(isThere());
        LostOrders::givePostponed();
        EXPECT_TRUE(isThere());
        // Opens a second chance, a new festival, a cleared season or more room for the hero, where
        // the goods must not come again for the one payment.
        next();
        LostOrders::givePostponed();
        EXPECT_FALSE(isThere());
    }
}
