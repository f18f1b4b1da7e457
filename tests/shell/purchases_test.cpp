/*
 * Follows a purchase from DealBuy to the goods, also when the game is killed on the way or the
 * store answers oddly. What a killed run has paid for is recovered by the next one, which takes
 * the store's reports once its hub is up. The tests compare diamonds with what was paid, and also
 * check that no purchase leaves time held or the loading cover showing. The last test feeds
 * damaged order records to LostOrders directly.
 */
#include "data/save/m_player_prefs.h"
#include "data/save/tutorial_record.h"
#include "economy/purchases/lost_orders.h"
#include "economy/purchases/pay_manager.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/core/hold.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/store/preferences.h"
#include "inventory/heroes/role_data_manager.h"
#include "inventory/items_manager.h"
#include "shell/hub_run.h"
#include "support/new_run.h"

#include <gmock/gmock.h>

static int diamonds()
{
    return ItemsManager::Instances().GetItems(AllItems::钻石);
}

static void buyDiamonds(PayManager::Action failed = nullptr)
{
    PayManager::DealBuy(
        AllItems::钻石, 96, false, [] { Grants::AddAllData(AllItems::钻石, 96); }, failed);
}

// The cover takes what the store reports.
struct CoveredRun : HubRun {
    // The base is complete at this point, so reports are taken only after the hub has started.
    CoveredRun() { LostOrders::takeReports(); }
};

// A run ends between two frames as a killed one does: with what those before have saved.
TEST(Purchases, PaidGoodsComeOnceWhereverTheGameIsKilled)
{
    int bought = 0;
    // Nine purchases, one for each pair of moments at which the paying run and the one after it
    // end. They come to 9 * 96 = 864 diamonds in all, no more and no fewer.
    for (const int framesAfterPaying : {1, 2, 3})
        for (const int framesOfNextRun : {0, 1, 2}) {
            inNewRun([&] {
                const CoveredRun run;
                // Gives goods still owed from the last purchase time to arrive before they are
                // counted.
                pass(0.5f);
                EXPECT_EQ(diamonds(), 96 * bought);
                EXPECT_EQ(VipTowerSys::TotalPay(), 6 * bought);
                buyDiamonds();
                pass(0.05f * float(framesAfterPaying));
            });
            // Counted out here, as each run compares what it finds in store with all purchases
            // before it.
            ++bought;
            inNewRun([&] {
                const CoveredRun run;
                pass(0.05f * float(framesOfNextRun));
            });
        }
    inNewRun([&] {
        const CoveredRun run;
        EXPECT_EQ(diamonds(), 96 * bought);
    });
}

TEST(Purchases, TheGameGoesOnHoweverTheStoreAnswers)
{
    HubRun run;
    // Each row gives the store's behaviour, the diamonds and failure calls expected, and a part of
    // the log. An empty part matches any log.
    const struct {
        const char *script;
        int diamonds, failures;
        const char *logged;
    } cases[] = {{"twice Buy", 96, 0, ""},
                 {"refuse Buy", 0, 1, "purchases: charge 3: refused\n"},
                 {"fail Buy", 0, 1, "purchases: charge 3: no store\n"},
                 {"never Buy", 0, 0, "purchases: charge 3: the store keeps silent\n"},
                 {"late Buy 65", 96, 0, "purchases: charge 3: the store keeps silent\n"}};
    for (const auto &each : cases) {
        SCOPED_TRACE(each.script);
        run.android.script("normal Buy");
        run.android.script(each.script);
        const int before = diamonds();
        int failures = 0;
        const Log::Capture log;
        buyDiamonds([&] { ++failures; });
        // A refusal arrives within the call and takes the loading cover away at once. Otherwise it
        // stays up until an answer comes or the wait is given up.
        EXPECT_EQ(HubState::SweepLoad->isActive(), failures == 0);
        // Long enough for the answer that comes after 65 seconds: the wait has been given up and
        // logged by then, yet the goods still arrive.
        pass(70);
        EXPECT_THAT(log.text, testing::HasSubstr(each.logged));
        EXPECT_EQ(diamonds() - before, each.diamonds);
        EXPECT_EQ(failures, each.failures);
        EXPECT_FALSE(TimeHold::any());
        EXPECT_TRUE(HubState::isCanReturn);
        EXPECT_FALSE(HubState::SweepLoad->isActive());
    }

    int failures = 0;
    PayManager::DealBuy(4711, 1, false, nullptr, [&] { ++failures; }); // not for sale
    Device::online = false;
    buyDiamonds([&] { ++failures; });
    // One of the two tries reports a failure, and neither may leave time held.
    EXPECT_EQ(failures, 1);
    EXPECT_FALSE(TimeHold::any());
}

TEST(Purchases, WhatCannotBeReadCostsNoOtherOrder)
{
    const HubRun run;
    // Two billion times 96 does not fit a 32-bit int, so that count has to be turned down like the
    // negative one.
    for (const char *nonsense :
         {"", "[1]", "{", R"({"isles.3":-1})", R"({"isles.3":2000000000})", R"({"other":1})"})
        LostOrders::GetOrders(nonsense);
    EXPECT_EQ(diamonds(), 0);
    EXPECT_EQ(LostOrders::tips, "");

    // The torn part and the count x are skipped, while the two orders of isles.3 between them
    // still bring 2 * 96 = 192 diamonds.
    MPlayerPrefs::SetString(LostOrders::SAVE_MISSION_ORDERS, R"(torn+{"isles.9":"x","isles.3":"2"})");
    LostOrders::GetOrders(R"({"isles.8":1})");
    EXPECT_EQ(diamonds(), 192);
    EXPECT_THAT(LostOrders::tips,
                testing::EndsWith("*192\noffers_ranveil\n")); // heroes go by the name of their pack
    EXPECT_TRUE(RoleDataManager::Instance().IsOwnRole(5017));
    EXPECT_EQ(HubState::ToPlayRoleID[0], 5016);
    EXPECT_EQ(TutorialRecord::GetTutorial("FirstCG"), 2);
    EXPECT_FALSE(MPlayerPrefs::HasKey(LostOrders::SAVE_MISSION_ORDERS));

    // The goods noted with an asked order take precedence: isles.3 now brings 500 instead of 96,
    // so 192 become 692. The part that cannot be read is kept under another key instead of being
    // lost.
    preferences().setString("asked_orders", "torn|1 0 3 01/05/2024  1_1_500 ");
    LostOrders::GetOrders(R"({"isles.3":1})");
    EXPECT_EQ(diamonds(), 692);
    EXPECT_THAT(preferences().getString("asked_orders.damaged"), testing::StartsWith("torn"));
}
