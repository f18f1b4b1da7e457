#include "data/clock/time_data_manager.h"
#include "data/save/profile.h"
#include "data/save/save_data_manager.h"
#include "data/save/saved.h"
#include "data/save/tutorial_record.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "data/tables/rows/union.h"
#include "economy/backpack/backpack.h"
#include "economy/shop/shelves.h"
#include "economy/shop/skins.h"
#include "economy/shop/value_packs.h"
#include "engine/core/draws.h"
#include "inventory/gifts/gift_data_manager.h"
#include "inventory/gifts/gift_odds.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/skin_rules.h"
#include "inventory/item_data_manager.h"
#include "inventory/items_manager.h"
#include "inventory/support_offer.h"
#include "support/game_tables.h"

#include <gtest/gtest.h>

struct Shops : testing::Test {
    const DateTime friday{2024, 3, 8, 10, 0, 0};

    Shops()
    {
        readGameTables();
        TimeDataManager::setNowTime(friday);
        PlayerDataManager::Instance().Player.Scene = 6;
        Grants::AddAllData(1, 10000);
    }
    static int held(int item) { return ItemsManager::Instances().GetItems(item); }
    static std::vector<SummonResult> summon(int pack)
    {
        return Summons::summon(pack, [] {});
    }
};

TEST_F(Shops, FreeSummonsComeBackDailyAndWeekly)
{
    EXPECT_EQ(summon(Summons::One).size(), 1u);
    EXPECT_EQ(summon(Summons::SuperOne).size(), 1u);
    EXPECT_TRUE(summon(Summons::One).empty());
    EXPECT_EQ(Summons::remainTimes(), 50);

    SavedEntry::forgetAll();
    TimeDataManager::setNowTime(friday.addDays(2));
    EXPECT_TRUE(Summons::HaveFreeCall());
    EXPECT_FALSE(Summons::HaveSuperFree());
    for (const int days : {3, 364}) { // the next week, and the same week of the next year
        TimeDataManager::setNowTime(friday.addDays(days));
        EXPECT_TRUE(Summons::HaveSuperFree()) << days;
    }
}

TEST_F(Shops, AHeroWhoComesAgainSendsFragments)
{
    Grants::AddAllData(Summons::LightStone, 10);
    Draws::script(std::vector<float>(10, 0));
    const auto all = summon(Summons::Ten);
    ASSERT_EQ(all.size(), 10u);
    EXPECT_EQ(all[1].goods, GoodsInfo(2001, 10, 1));
    EXPECT_GE(held(2001), 80);
    EXPECT_EQ(held(Summons::LightStone), 0);
    EXPECT_EQ(Summons::remainTimes(), 49);
}

TEST_F(Shops, TheDaysLimitSparesOnlyTheLessonsAward)
{
    SaveDataManager::SaveData("10", friday.text() + "_-1_" + DateTime().text() + "_50_0|0");
    EXPECT_TRUE(summon(Summons::One).empty());
    TutorialRecord::SetTutorial("Teach20", 2);
    summon(Summons::SuperOne);
    summon(Summons::SuperOne);
    EXPECT_EQ(held(2002), 40);
}

TEST_F(Shops, NothingIsSoldForNothing)
{
    for (const int count : {0, -1, INT32_MAX, INT32_MIN}) {
        EXPECT_FALSE(StoneSale::buy(Summons::LightStone, count));
        EXPECT_FALSE(PlainShelf::buy(*PlainShelf::goodsOf(shop::Honour)[0], count));
        EXPECT_FALSE(Backpack::swapForFragments(200, count, *DataManager::Roles.at(5001)));
        EXPECT_FALSE(Backpack::sell(*DataManager::Items.at(7), count));
    }
    EXPECT_FALSE(StoneSale::buy(200, 1));
    EXPECT_FALSE(SkinSale::buy(5132));
    EXPECT_FALSE(TrialDiscount::buy(HeroData(), nullptr));
    EXPECT_EQ(held(1), 10000);
    EXPECT_EQ(held(200) + held(Summons::LightStone), 0);
}

TEST_F(Shops, WhoIsShortIsOfferedAVideoOnlyForWhatItBrings)
{
    SupportOffer::owner = [](int, bool, const auto &) { return SupportOffer::Action([] {}); };
    for (const auto &[currency, hasVideo] : {std::pair(Currencies::Diamond, true),
                                             {Currencies::Gold, true},
                                             {Currencies::Honour, true},
                                             {Summons::LightStone, false}})
        EXPECT_EQ(SupportOffer::forCurrency(currency) != nullptr, hasVideo) << currency;
}

TEST_F(Shops, AShelfTakesTheCurrencyThatItsRowsName)
{
    constexpr int crownPenny = 48;
    ShopData row = *PlainShelf::goodsOf(shop::Honour)[0];
    row.PriceType = crownPenny, row.Price = 3;
    Grants::AddAllData(crownPenny, 10);
    EXPECT_TRUE(PlainShelf::buy(row, 2));
    EXPECT_EQ(held(crownPenny), 4);
    EXPECT_EQ(held(row.GoodsID), 2 * row.Num);
}

TEST_F(Shops, LimitedGoodsKeepTheirRowsAndRunOutUntilTomorrow)
{
    SaveDataManager::SaveData("11", friday.text() + ";18_200_4004_5_9_22;9_4;9_40");
    const auto rows = LimitedGoods::LimitedGoodDataList();
    for (const auto &row : rows)
        EXPECT_EQ(row->ShopID, shop::Limited);
    EXPECT_TRUE(LimitedGoods::buy(*rows.at(4)));
    EXPECT_FALSE(LimitedGoods::buy(*rows.at(4)));
    EXPECT_EQ(SaveDataManager::GetGameArchiveDic("11").substr(19), ";18_200_4004_5_9_22;9_5;9_41");
    TimeDataManager::setNowTime(friday.addDays(1));
    EXPECT_EQ(LimitedGoods::buysLeft(*rows.at(4)), 5);
}

TEST_F(Shops, ADamagedDayDoesNotSellAgainWhatIsSoldOnce)
{
    SaveDataManager::SaveData("11", "soon;x;;9_40");
    SaveDataManager::SaveData("13", "soon,0_1,x");
    EXPECT_FALSE(LimitedGoods::LimitedGoodDataList().empty());
    EXPECT_TRUE(SaveDataManager::GetGameArchiveDic("11").ends_with(";9_40"));
    EXPECT_EQ(AllValuePromotionManager::buysLeft(1), 0);
}

TEST_F(Shops, TheOddsThatAreToldAreThoseOfTheDraw)
{
    constexpr int summons = 20'000;
    std::map<int, int> drawn;
    for (int i = 0; i < summons; ++i)
        ++drawn[GiftDataManager::GetRoleOfOnceMeridianCall(Summons::One)];
    const OddsTable told = OddsTable::numbered(0).at(0);
    EXPECT_EQ(told.prizes.size(), drawn.size());
    for (const OddsTable::Prize &prize : told.prizes)
        EXPECT_NEAR(double(drawn[prize.id]) / summons, prize.share, 0.009) << prize.id;
}

TEST_F(Shops, AnOwnedSkinInAPackBecomesDiamonds)
{
    Grants::AddAllData(5120);
    AllValuePromotionManager::BuyGift(1);
    EXPECT_EQ(held(1), 11000);
    EXPECT_EQ(AllValuePromotionManager::buysLeft(1), 0);
}

TEST_F(Shops, ASkinCostsTheSameAtTheTailorsAndWithItsHero)
{
    for (const int skin : SkinSale::offered(false))
        EXPECT_EQ(SkinSale::priceOf(skin), SkinRules::GetSkinMoney(*DataManager::Roles.at(skin))) << skin;
}

TEST_F(Shops, TheTailorHasClothForEachSkinThatAPlayerCanOwn)
{
    const auto shelf = ShopDataManager::getShopListWithShopID(shop::SkinFragments);
    for (const auto &[id, skin] : DataManager::Roles) {
        if (id > 5100 && id < 5200) {
            EXPECT_TRUE(std::ranges::count(shelf, skin->SkinDebris, &ShopData::GoodsID)) << id;
            EXPECT_EQ(ItemDataManager::GetSkinDebrisQuality(skin->SkinDebris), skin->SkinRarity) << id;
        }
    }
}

TEST_F(Shops, YesterdaysLegendIsNotSoldToday)
{
    Draws::script({98, 0});
    SkinFragments::drawFree();
    const ShopData legend = SkinFragments::CurrentLegendDebris().value();
    EXPECT_EQ(SkinFragments::priceOf(legend, SkinFragments::DebrisDiscount()), 60);
    SkinFragments::ClearData();
    EXPECT_FALSE(SkinFragments::buy(legend, 0.3f));
    EXPECT_EQ(UnionSale::priceOf({.cost = 75}, 0.9f), 68);
}

TEST_F(Shops, TheSpecialBoxOpensDailyForAHundredDays)
{
    Grants::AddAllData(4015);
    SpecialBox::SaveTamSVRemianTimes();
    const auto box = GiftDataManager::getGiftData(4015);
    EXPECT_TRUE(Backpack::open(box));
    EXPECT_FALSE(Backpack::open(box));
    SpecialBox::ClearData();
    EXPECT_TRUE(Backpack::open(box));
    for (const int days : {99, 100}) {
        TimeDataManager::setNowTime(friday.addDays(days));
        EXPECT_EQ(Backpack::CanShowRedPoint(), days < 100);
    }
}
