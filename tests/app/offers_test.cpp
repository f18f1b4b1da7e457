#include "app/wiring/wiring.h"
#include "data/clock/occasion.h"
#include "data/save/m_player_prefs.h"
#include "data/save/save_data_manager.h"
#include "data/save/save_key.h"
#include "data/save/saved.h"
#include "data/tables/data_manager.h"
#include "data/tables/item_kinds.h"
#include "data/tables/rows/heroes.h"
#include "economy/offers/daily_offers.h"
#include "economy/offers/gift_center_record.h"
#include "economy/offers/hero_packs.h"
#include "economy/offers/memberships.h"
#include "economy/offers/month_card_system.h"
#include "economy/offers/offers.h"
#include "economy/offers/skin_month_card.h"
#include "economy/purchases/lost_orders.h"
#include "economy/purchases/orders.h"
#include "economy/purchases/pay_manager.h"
#include "economy/shop/value_packs.h"
#include "economy/vip/vip_gifts.h"
#include "engine/core/hold.h"
#include "engine/core/time.h"
#include "engine/store/files.h"
#include "inventory/heroes/role_data_manager.h"
#include "inventory/items_manager.h"
#include "inventory/pay.h"
#include "sdk/cloud/travelling_preferences.h"
#include "sdk/overseas/charge_config.h"
#include "sdk/overseas/tvxsdk.h"
#include "sdk/pay/pay_config.h"
#include "shell/hub_run.h"
#include "support/new_run.h"

namespace {
using Holdings = std::map<int, int>;

struct OffersRun {
    const bool isWired = (Wiring::wireAll(), true);
    HubRun hub;

    OffersRun()
    {
        LostOrders::takeReports(); // as the cover does
        pass(1);
    }
};

using OfferList = std::vector<Offer>;

// But for what is sold on some days only.
OfferList offersOnTest()
{
    OfferList offers(Offers::all().begin(), Offers::all().end());
    for (int pack = 0; pack < 4; ++pack)
        offers.push_back(SmallCharging::offerOf(pack));
    for (Offer &offer : offers)
        offer.shown = Offer::Nothing;
    std::erase_if(offers, [](const Offer &offer) { return offer.occasion() != nullptr; });
    return offers;
}

// Offers that stand for the same exclude each other while one is open, so each round sells one of them.
constexpr int rounds = 3;

OfferList offersOfRounds(int first, int end)
{
    std::map<std::string, int> sold;
    OfferList offers;
    for (const Offer &offer : offersOnTest()) {
        const std::string &kind = LPaymentConfigManager::GetCharge(offer.charge())->once;
        const int round = kind.empty() ? 0 : sold[kind]++;
        if (round >= first && round < end)
            offers.push_back(offer);
    }
    return offers;
}

bool has(const OfferList &offers, int payItem)
{
    return std::ranges::count(offers, payItem, &Offer::payItem) > 0;
}

// What buying each of them once brings to a new player.
Holdings promisedBy(const OfferList &offers)
{
    Holdings sum;
    if (has(offers, 90041))
        sum[24] = 200; // the welcome of the legends
    if (has(offers, 90066))
        sum[2064] = 10; // that of the subscription
    for (const Offer &offer : offers)
        for (const GoodsInfo &goods : offer.goods)
            if (Offers::isHero(goods.Type) && sum.contains(goods.Type))
                sum[goods.Type - 3000] += Grants::RoleDebrisOfQuality[goods.Quality];
            else
                sum[goods.Type] += Offers::isHero(goods.Type) ? 1 : goods.Num;
    return sum;
}

int heldOfOffer(int id)
{
    if (Offers::isHero(id))
        return RoleDataManager::Instance().IsOwnRole(id);
    return RoleDataManager::Instance().FindSkin(id)->isOwn + ItemsManager::Instances().GetItems(id);
}

// These and no others.
void expectCame(const OfferList &offers)
{
    constexpr int goldAtStart = 1000, staminaAtStart = 100;
    Holdings expected = promisedBy(offers);
    expected[Currencies::Gold] += goldAtStart;
    expected[Currencies::Energy] += staminaAtStart;
    for (const auto &[id, count] : promisedBy(offersOnTest()))
        EXPECT_EQ(heldOfOffer(id), expected[id]) << "of " << id;
    EXPECT_EQ(DravikGiftDataManager::BuyAllGift(), has(offers, 90047));
    EXPECT_EQ(StoreMembership::domestic.hasBuy(), has(offers, 90037));
    EXPECT_EQ(GiftCenterRecord::GetAdvanceBuyNum(), has(offers, 90018) + has(offers, 90019));
    EXPECT_EQ(MonthCardSystem::HaveDebrisMonthCrad(), has(offers, 90002));
}

struct StoreCase {
    const char *name, *script;
    float secondsUntilKilled;
    bool comesAtOnce, isPaid;
    friend void PrintTo(const StoreCase &store, std::ostream *out) { *out << store.name; }
};

struct EveryOffer : testing::TestWithParam<StoreCase> {};
}

TEST_P(EveryOffer, ArrivesOnceWhenPaidAndNeverOtherwise)
{
    const StoreCase &store = GetParam();
    for (int round = 0; round < rounds; ++round)
        inNewRun([&] {
            OffersRun run;
            run.hub.android.script(store.script);
            for (const Offer &offer : offersOfRounds(round, rounds)) // those of later rounds are refused
                sellOffer(offer);
            pass(store.secondsUntilKilled);
            expectCame(offersOfRounds(0, store.isPaid ? round + store.comesAtOnce : 0));
            EXPECT_EQ(TimeHold::any(), store.secondsUntilKilled < 60 && store.isPaid && !store.comesAtOnce);
        });
    for (int restart = 0; restart < 2; ++restart)
        inNewRun([&] {
            const OffersRun run;
            expectCame(store.isPaid ? offersOnTest() : OfferList());
        });
}

INSTANTIATE_TEST_SUITE_P(Offers, EveryOffer,
                         testing::Values(StoreCase{"Yes", "normal Buy", 3, true, true},
                                         StoreCase{"No", "refuse Buy", 3, false, false},
                                         StoreCase{"Error", "fail Buy", 3, false, false},
                                         StoreCase{"Late", "late Buy 65", 70, true, true},
                                         StoreCase{"Doubled", "twice Buy", 3, true, true},
                                         StoreCase{"YesWithNonsense", "answer Buy {[", 3, true, true},
                                         StoreCase{"Never", "never Buy", 70, false, true},
                                         StoreCase{"Killed", "late Buy 60", 3, false, true}));

// Another copy of the save takes the place of this one, and what was bought since comes to that, too: whether
// the store tells of it again, as after a download, or only the device knows, as after a login.
TEST(Offers, EveryCopyOfTheSaveHasWhatWasBought)
{
    const std::string copy = Places::dataFolder() + "/copy.xml";
    const auto buyAll = [] {
        for (int round = 0; round < rounds; ++round)
            inNewRun([&] {
                const OffersRun run;
                for (const Offer &offer : offersOfRounds(round, round + 1))
                    sellOffer(offer);
                pass(3);
            });
    };
    const auto expectAll = [] {
        for (int restart = 0; restart < 2; ++restart)
            inNewRun([] {
                const OffersRun run;
                expectCame(offersOnTest());
            });
    };
    inNewRun([&] {
        const OffersRun run;
        preferences().flush();
        replaceFile(copy, rmInvalidKeys(*readFile(preferences().path())));
    });
    buyAll();
    inNewRun([&] {
        const OffersRun run;
        EXPECT_TRUE(rewriteArchiveAnd(*readFile(copy)));
        preferences().handOver();
    });
    expectAll();
    inNewRun([&] {
        const OffersRun run;
        const std::string paidHere = SaveDataManager::GetGameArchiveDic(Orders::saveKey);
        const Preferences account(copy);
        for (const std::string &key : SaveKey::all())
            preferences().setString(key, account.getString(key));
        SavedEntry::forgetAll();
        Orders::bringBack(paidHere);
    });
    expectAll();
}

// A letter may bring what no store sells any more.
TEST(Offers, ALettersPurchaseComesOnce)
{
    constexpr int soldNoMore = 62;
    const auto diamonds = [] { return ItemsManager::Instances().GetItems(Currencies::Diamond); };
    inNewRun([&] {
        const OffersRun run;
        DealFailedPay::GiveGoodsByChargeID(soldNoMore);
    });
    inNewRun([&] {
        const OffersRun run;
        EXPECT_EQ(diamonds(), 500);
    });
}

TEST(Offers, ALetterLeavesAPurchaseThatIsUnderWayToTheStore)
{
    const OffersRun run;
    const Order order = Orders::begin(3);
    DealFailedPay::GiveGoodsByChargeID(3);
    EXPECT_TRUE(Orders::isAwaited(order));
}

// Six of ten levels wait for a hero with room. An older copy of the save has had none, and gets all ten.
TEST(Offers, APostponedRestLeavesTheOrderAsItWas)
{
    const OffersRun run;
    HeroRoster::Instance().RoleActivation(5001, 16, 1);
    {
        const Delivery delivery(Orders::begin(68, "", "5001_10"));
        Delivery::postpone("5001_6");
    }
    LostOrders::givePostponed();
    EXPECT_EQ(Orders::postponed().at(0).purpose, "5001_2");
    SaveDataManager::SaveData(Orders::saveKey, "");
    EXPECT_EQ(Orders::lost(68).purpose, "5001_10");
}

// Whoever pays answers all who still ask whether it runs, and the window welcomes those for whom it does.
TEST(Offers, ASubscriberIsWelcomedOnce)
{
    OffersRun run;
    run.hub.android.script("never CheckMulMonthValidate");
    SubscribeGiftManager::askWhetherItRuns([](bool runs) {
        if (runs)
            SubscribeGiftManager::welcomeOnce();
    });
    sellOffer(Offers::of(SubscribeGiftManager::payItem));
    pass(3);
    EXPECT_EQ(heldOfOffer(2064), 10);
}

TEST(Offers, TheStoresNoCountsForACardThatItHasSoldButNotForOneOfALetter)
{
    OffersRun run;
    run.hub.android.script("answer CheckMulMonthValidate 0"); // none of those asked for
    const auto runs = [](void (*ask)(std::function<void(bool)>)) {
        std::optional<bool> answer;
        ask([&](bool isValid) { answer = isValid; });
        pass(3);
        return answer;
    };
    const auto askDiamonds = [](std::function<void(bool)> then) {
        MonthCardSystem::askWhetherItRuns(0, std::move(then));
    };
    MonthCardSystem::SaveBuyMonthCard(0);
    SkinMonthCard::SaveSkinMCard();
    EXPECT_EQ(runs(askDiamonds), true);
    EXPECT_EQ(runs(SkinMonthCard::askWhetherItRuns), true);
    sellOffer(Offers::of(90001));
    pass(3);
    sellOffer(Offers::of(SkinMonthCard::payItem));
    pass(3);
    EXPECT_EQ(runs(askDiamonds), false);
    EXPECT_EQ(runs(SkinMonthCard::askWhetherItRuns), false);
    Grants::AddAllData(90001, 1); // later, as a gift, which outlasts the one that was sold
    for (const char *store : {"normal CheckMulMonthValidate", "answer CheckMulMonthValidate 0"}) {
        run.hub.android.script(store);
        EXPECT_EQ(runs(askDiamonds), true) << store;
    }
}

TEST(Offers, TheSkinCardsDayIsForgottenOnceItHasLongEnded)
{
    const OffersRun run;
    SkinMonthCard::SaveSkinMCard();
    for (const auto &[day, kept] : {std::pair(DateTime(2024, 2, 4), "01/05/2024"), {{2024, 2, 5}, ""}}) {
        TimeDataManager::setNowTime(day);
        SkinMonthCard::ClearData();
        EXPECT_EQ(MPlayerPrefs::GetString(SkinMonthCard::SAVE_BUY_DATE), kept);
    }
}

TEST(Offers, ALostOrderUsesUpWhatIsSoldOnce)
{
    const OffersRun run;
    LostOrders::GetOrders(R"({"isles.19":1,"isles.25":2,"isles.42":1,"isles.46":1})");
    EXPECT_EQ(GiftCenterRecord::GetRebateBuyState(), (std::array{false, true, true, false, false}));
    EXPECT_FALSE(DiamondBundles::isBoughtInWindow(1));
    EXPECT_TRUE(DiamondBundles::isBoughtInWindow(2));
    EXPECT_EQ(GiftCenterRecord::GetPayState(), std::vector({0, 1, 0, 0}));
    EXPECT_EQ(AllValuePromotionManager::buysLeft(12), 0);
}

// In Samsung's store the gift for a first purchase has the charge of Xendrel's offer.
TEST(Offers, ALostOrderBringsWhicheverOfTwoWasBought)
{
    HubState::applicationId = "com.vantheon.astralongames.meridian";
    inNewRun([] {
        OffersRun run;
        run.hub.android.script("never Buy");
        sellOffer(Offers::of(90017));
        pass(1);
    });
    inNewRun([] {
        const OffersRun run;
        EXPECT_EQ(RoleDataManager::Instance().FindRoleInRolelist(5010)->Level, 15);
    });
}

TEST(Offers, EachPurchaseCountsForWhatItCosts)
{
    const OffersRun run;
    for (const int charge : KLDPayConfig::getInstance()->getAllChargeIds()) {
        const float amount = LPaymentConfigManager::GetCharge(charge)->money;
        EXPECT_EQ(PayManager::GetVipExp(charge), amount) << charge;
        const double dollars = double(TVXSDK::getChargeDetailImmediate(charge)->mPriceAmountMicros) / 1e6;
        EXPECT_LT(dollars, amount / 5) << charge << " lacks a tier in stand_in/publisher/purchases.cpp";
    }
}

// Nobody does better with many small heaps.
TEST(Offers, ALargerHeapIsTheBetterBargain)
{
    const OffersRun run;
    const std::vector<std::pair<int, std::vector<int>>> heaps = {
        {Currencies::Diamond, {96, 416, 1200, 3682, 6232, 13440}},
        {Currencies::Diamond, {2176, 4096, 12416, 18816, 20736}},
        {Currencies::Gold, {124800, 189000, 318000, 727600, 1382400}},
    };
    for (const auto &[currency, counts] : heaps) {
        float best = 0;
        for (const int count : counts) {
            const int charge =
                LPaymentConfigManager::GetPayConfigItem(currency, count, DealPayReason::购买)->chargeId;
            const float price = LPaymentConfigManager::GetCharge(charge)->money;
            EXPECT_GT(float(count) / price, std::exchange(best, float(count) / price)) << count;
        }
    }
}

TEST(Offers, TheGiftCentresRecordKeepsWhatIsSoundAndForgetsYesterday)
{
    const OffersRun run;
    SaveDataManager::SaveData("5",
                              "01/20/2024 23:59:59,torn,01/05/2023 00:00:00,01/01/0001 00:00:00,"
                              "01/05/2024 07:00:00,1,01/07/2024 08:00:00,45,01/05/2024 07:00:00,1_1,0_1");
    SavedEntry::forgetAll();
    EXPECT_GT(MonthCardSystem::CalculateCardReminingTime(0), 0);
    EXPECT_FALSE(MonthCardSystem::QueryBoolGet(0)); // that was a year ago
    GiftCenterRecord::SetTodayPay(6);
    EXPECT_EQ(GiftCenterRecord::GetTodayPay(), 51);
    EXPECT_EQ(GiftCenterRecord::GetPayState(), std::vector({1, 1, 0, 0}));

    TimeDataManager::setNowTime({2024, 1, 8, 8, 0, 0});
    GiftCenterRecord::SetTodayPay(6); // too late
    EXPECT_EQ(GiftCenterRecord::GetTodayPay(), 0);
    EXPECT_EQ(GiftCenterRecord::GetPayState(), std::vector({0, 0, 0, 0}));
    EXPECT_TRUE(GiftCenterRecord::GetRebateBuyState()[1]);
}

TEST(Offers, OlderSavesKeepTheirCardsAndVipPacks)
{
    const OffersRun run;
    MPlayerPrefs::SetString("DebrisBuyDateSave", "01/20/2024 23:59:59");
    MPlayerPrefs::SetString("gotFreeAward2", "GotIt");
    SavedEntry::forgetAll();
    EXPECT_TRUE(MonthCardSystem::HaveDebrisMonthCrad());

    VipTowerSys::ForceVipLevel(2);
    EXPECT_FALSE(VipPacks::takeFreePack(2));
    EXPECT_FALSE(VipPacks::takeFreePack(3));
    EXPECT_TRUE(VipPacks::HaveNotGot());
    EXPECT_TRUE(VipPacks::takeFreePack(1));
    EXPECT_FALSE(VipPacks::HaveNotGot());
    EXPECT_EQ(SaveDataManager::GetGameArchiveDic("8"), "1_1_0_0_0_0_0_0_0_0_0_0,0_0_0_0_0_0_0_0_0_0_0_0");
}

TEST(Offers, AVipPackWelcomesNobodyWhoIsThereAlready)
{
    const OffersRun run;
    VipTowerSys::ForceVipLevel(1);
    RoleDataManager::Instance().RoleActivation(5025, 1, 1);
    const auto taken = VipPacks::takeFreePack(1);
    EXPECT_TRUE(taken->heroes.empty());
    EXPECT_EQ(taken->goods.front(), GoodsInfo(2025, 10)); // his fragments come in his place
}

// Whoever has a hero or a skin gets something else, and all windows show that beforehand.
static void expectAsShown(const std::vector<GoodsInfo> &shown, const std::function<void()> &deliver)
{
    Holdings promised, before;
    for (const GoodsInfo &goods : shown)
        if (const int id = goods.Type; !EnumOfItems::exists(id))
            continue; // a letter may name what is no more
        else if (id <= 1000 || (id > 2000 && id <= 3000) || (id > 5000 && id <= 6000))
            promised[id] += id > 5000 ? 1 : goods.Num;
    for (const auto &[id, count] : promised)
        before[id] = heldOfOffer(id);
    deliver();
    for (const auto &[id, count] : promised)
        EXPECT_EQ(heldOfOffer(id) - before[id], count) << id;
}

TEST(Offers, BringWhatTheyPromiseToNewcomersAndToOwnersOfEverything)
{
    const OffersRun run;
    OfferList offers(Offers::all().begin(), Offers::all().end());
    for (const auto rowsOfFeature : Offers::ofFeatures)
        std::ranges::copy(rowsOfFeature(), std::back_inserter(offers));
    for (const char *buyer : {"newcomer", "owner"})
        for (const Offer &offer : offers) {
            SCOPED_TRACE(std::string(buyer) + " buys " + std::to_string(offer.payItem));
            expectAsShown(offer.goodsNow(), [&] { Offers::deliver(offer); });
        }
}

TEST(Offers, ComeByLetterAsItPromises)
{
    const OffersRun run;
    for (const char *reader : {"newcomer", "owner"})
        for (int charge = 1; charge < 100; ++charge) {
            SCOPED_TRACE(std::string(reader) + " gets charge " + std::to_string(charge));
            expectAsShown(ChargeGoods::preview(charge).goods,
                          [=] { DealFailedPay::GiveGoodsByChargeID(charge); });
        }
}
