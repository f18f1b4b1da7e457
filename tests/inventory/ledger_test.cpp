/*
 * Checks the balances and spending counts of ItemsManager, and the backpack of ItemDataManager,
 * together with what they leave in the preferences. The tests do their work in parts passed to
 * start, each a new run of the game. Where a test calls start twice, the second part finds what
 * the first one saved, which shows that amounts, counts, stacks and capsules outlast a run.
 * Listeners and replaced item sources record what a payment sets off.
 */
#include "data/save/m_player_prefs.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/items.h"
#include "engine/core/log.h"
#include "engine/store/preferences.h"
#include "engine/ui/text.h"
#include "framework/notice/tips_window.h"
#include "inventory/item_data_manager.h"
#include "inventory/items_manager.h"
#include "support/new_run.h"
#include <gmock/gmock.h>

using testing::HasSubstr;

namespace {

constexpr int diamond = 1, gold = 2, pyrelle = 2032, chip = 4, debris = 2001;

class Ledger : public testing::Test {
protected:
    // The item table is read before the part begins, because the parts look up rows in it. The log
    // capture lives until the part has returned.
    static void start(const std::function<void(ItemsManager &ledger)> &part)
    {
        inNewRun([&] {
            const Log::Capture quiet;
            DataManager::Items.read();
            part(ItemsManager::Instances());
        });
    }
};

// Given as the callback for a shortage, it takes the place of the question in TipsWindow. An empty
// {} is not the same: with it the question still comes, as the shortage test shows.
const auto refuse = [] {}; // asks the player nothing

} // namespace

TEST_F(Ledger, aNewPlayerStartsWithGoldAndEnergy)
{
    start([](ItemsManager &ledger) {
        // Amounts are joined by underscores, diamonds first and gold second, so the 1000 here is
        // the gold read below.
        EXPECT_EQ(MPlayerPrefs::GetString("curr"), "0_1000_100_0");
        EXPECT_EQ(ledger.GetItems(AllItems::金币), 1000);
    });
}

TEST_F(Ledger, keepsAmountsWithinTheirRange)
{
    start([](ItemsManager &ledger) {
        EXPECT_EQ(ledger.SetItems(gold, INT32_MAX - 1), INT32_MAX - 1);
        // The default amount is 1, which just reaches the top of the range; the 7 after it must
        // change nothing instead of wrapping round to a negative balance.
        EXPECT_EQ(ledger.AddItems(gold), INT32_MAX);
        EXPECT_EQ(ledger.AddItems(gold, 7), INT32_MAX);
        // The sign of a price is ignored, but INT32_MIN has no positive counterpart in an int. It
        // must still count as a huge price and be refused.
        EXPECT_FALSE(ledger.UseItem(diamond, INT32_MIN, {}, refuse));
        EXPECT_EQ(ledger.AddItems(chip, INT32_MAX), INT32_MAX);
        EXPECT_EQ(ledger.AddItems(chip, 1), INT32_MAX);
        ledger.AddItems(gold, INT32_MIN);
        ledger.AddItems(gold, INT32_MIN);
        // Each of the two withdrawals counts as INT32_MAX, the most an int can hold. Their sum,
        // 4294967294, needs a 64-bit counter, and the ll keeps the expected value from overflowing
        // too.
        EXPECT_EQ(ItemsManager::consumeCoin, 2ll * INT32_MAX);
    });
}

TEST_F(Ledger, countsWhatIsSpent)
{
    start([](ItemsManager &ledger) {
        ledger.AddItems(diamond, 30);
        // AddItems may take a balance below zero, unlike a payment: 30 - 50 - 5 leaves -25. The
        // day counts 55 spent and the week 50.
        ledger.AddItems(diamond, -50);
        ledger.AddItems(diamond, -5, OUTPUTTYPE::不发送, true); // the endless mode is not the week's matter
        ledger.AddItems(pyrelle, 10);
        ledger.AddItems(pyrelle, -4);
        ledger.AddItems(chip, -1); // there is none
    });
    start([](ItemsManager &ledger) {
        EXPECT_EQ(ledger.GetItems(diamond), -25);
        EXPECT_EQ(ItemsManager::GetTodayConsumeDiamond(), 55);
        EXPECT_EQ(ItemsManager::GetWeeklyDiamondConsume(), 50);
        EXPECT_EQ(MPlayerPrefs::GetString("ds63a5g354co"), "0_55_4_0");
        // The day and the week are cleared apart: this call leaves the 50 of the week standing.
        ItemsManager::ClearData();
        EXPECT_EQ(ItemsManager::GetTodayConsumeDiamond(), 0);
        EXPECT_EQ(ItemsManager::GetWeeklyDiamondConsume(), 50);
        ItemsManager::WeeklyClearData();
        EXPECT_EQ(ItemsManager::GetWeeklyDiamondConsume(), 0);

        // Here minus signs separate the fields, and one stands in front as well. The reader must
        // still find 150 as the first count and 35 as the last, neither of them negative.
        MPlayerPrefs::SetString("ds63a5g354co", "-150-20-0-35");
        ItemsManager::ReadData();
        EXPECT_EQ(ItemsManager::consumeCoin, 150);
        EXPECT_EQ(ItemsManager::consumeHonorCurrency, 35);
    });
}

TEST_F(Ledger, paysAllOrNothing)
{
    start([](ItemsManager &ledger) {
        struct Case {
            std::vector<int> items, amounts;
            bool isPaid;
        };
        // The refused cases come first, as they need the 1000 gold untouched. Amounts for the same
        // item are added up before the check: 600 is affordable, 600 twice is not. The last case
        // pays 300 + 200 gold and both chips, leaving 500 and 0.
        const Case cases[] = {
            {{gold, chip}, {1000, 3}, false}, // one chip is missing
            {{gold, gold}, {600, 600}, false},
            {{gold, chip}, {-1001, 1}, false}, // a sign changes no price
            {{gold, gold, chip}, {300, -200, 2}, true},
        };
        ledger.AddItems(chip, 2);
        for (const auto &[items, amounts, isPaid] : cases) {
            int changes = 0, goods = 0;
            // The listener of the case before refers to a counter that no longer exists, so it has
            // to go before anything is paid.
            ItemsManager::onAddItems.clear();
            ItemsManager::onAddItems.listen([&] { ++changes; });
            EXPECT_EQ(ledger.UseItems(
                          items, amounts, [&] { ++goods; }, refuse),
                      isPaid);
            EXPECT_EQ(goods, isPaid);
            // One change is told for each entry of the list, so gold listed twice counts twice; a
            // refused payment tells none.
            EXPECT_EQ(changes, isPaid ? 3 : 0);
            EXPECT_EQ(ledger.GetItems(gold), isPaid ? 500 : 1000);
        }
        EXPECT_EQ(ledger.GetItems(chip), 0);
    });
}

TEST_F(Ledger, tellsThePaymentInItsOrder)
{
    start([](ItemsManager &ledger) {
        std::string told;
        ItemsManager::currencyChanged.listen([&] { told += "bar "; });
        ItemsManager::spent.listen([&](int, int) { told += "spent "; });
        ItemsManager::onAddItems.listen([&] { told += "changed "; });
        ItemsManager::spentForTask.listen(
            [&](int, int count) { told += "task" + std::to_string(count) + ' '; });
        ItemsManager::paid.listen([&](const ItemsManager::Spending &spending) {
            told += "paid for " + std::to_string(spending.forItem) + '|';
        });
        const auto goods = [&] { told += "goods "; };
        // The price is 30 in both calls, as task30 shows for the negative one. In the second call
        // true stands where the reason was: the task is not told, and with no item named, paid
        // reports 0.
        EXPECT_TRUE(ledger.UseItem(gold, -30, goods, {}, LPayReason::升级物品, 5001));
        EXPECT_TRUE(ledger.UseItem(gold, 30, goods, {}, true));
        EXPECT_EQ(told, "bar spent changed task30 goods paid for 5001|bar spent changed goods paid for 0|");
    });
}

TEST_F(Ledger, aShortageLeadsToWhereThereIsMore)
{
    start([](ItemsManager &ledger) {
        std::string opened;
        for (const int item : {diamond, gold})
            ItemsManager::sources[item] = [&opened, item] {
                opened += "shop for " + std::to_string(item) + ' ';
            };
        TipsWindow &tips = TipsWindow::Instance();
        const auto question = [&] { return tips.object().find("Question/Content")->get<Text>()->text(); };
        EXPECT_FALSE(ledger.UseItem(diamond, 1));
        EXPECT_EQ(question(), "rvo_151");
        tips.BtnSure(true);
        // Declining this question opens nothing, so honor coins leave no trace in opened.
        EXPECT_FALSE(ledger.UseItem(AllItems::荣誉币, 1, {}, {}, true));
        EXPECT_THAT(question(), HasSubstr("kqe_367kqe_366？"));
        tips.BtnSure(false);
        // Gold and chips are both short, 8000 against 1000 and 3 against none. Accepting leads to
        // the source of gold, the first in the list.
        EXPECT_FALSE(ledger.UseItems({gold, chip}, {8000, 3}));
        tips.BtnSure(true);
        EXPECT_EQ(opened, "shop for 1 shop for 2 ");
    });
}

TEST_F(Ledger, damagedBalancesAreKeptForRescue)
{
    start([](ItemsManager &ledger) {
        // The middle field is no number. The diamonds before it are still read, and the whole text
        // is kept under a second key, so that a later save of curr cannot destroy it.
        MPlayerPrefs::SetString("curr", "70_x_5");
        ItemsManager::ResetData();
        EXPECT_EQ(ledger.GetItems(diamond), 70);
        EXPECT_EQ(preferences().getString("curr.damaged"), "70_x_5");
    });
}

// --- The backpack

TEST_F(Ledger, stacksLieInTheBackpackUntilTheyAreUsedUp)
{
    start([](ItemsManager &ledger) {
        ItemDataManager &backpack = ItemDataManager::Instance();
        EXPECT_FALSE(backpack.HaveExpDebris());
        ledger.AddItems(chip, 5);
        EXPECT_TRUE(backpack.HaveExpDebris());
        ledger.AddItems(9, 1); // can be used, so it comes first
        EXPECT_EQ(ledger.AddItems(chip, 2), 7);
        ledger.AddItems(debris, 3);
        ledger.AddItems(777777, 3);
        // Both additions of chips went into one stack, which with item 9 makes two entries. The
        // debris and the unknown 777777 are not listed here.
        ASSERT_EQ(backpack.propList.size(), 2u);
        EXPECT_EQ(backpack.propList[0]->ItemID, 9);
        EXPECT_EQ(DataManager::Instance().getUsedPackageGrids(), 3);
        EXPECT_EQ(DataManager::Items.at(chip)->Amount, 0); // the row is nobody's stack

        // Removing 8 from a stack of 7 is refused as a whole and takes nothing.
        backpack.RemoveFromPackage(backpack.getItemFormPackage(chip), 8);
        EXPECT_EQ(ledger.GetItems(chip), 7);
        // Entry 1 is the chips, since item 9 sorts before them. Selling 3 of 7 leaves the 4 that
        // the next run finds.
        backpack.SellItem(*backpack.propList[1], 3);
        EXPECT_EQ(ledger.GetItems(gold), 1000 + 3 * DataManager::Items.at(chip)->SellPrice);
    });
    start([](ItemsManager &ledger) {
        EXPECT_EQ(ledger.GetItems(chip), 4);
        EXPECT_EQ(ledger.GetItems(debris), 3);
        // The last 4 chips take their stack with them, so item 9 alone remains listed.
        EXPECT_EQ(ledger.AddItems(chip, -4), 0);
        EXPECT_EQ(ItemDataManager::Instance().propList.size(), 1u);
    });
}

TEST_F(Ledger, singleThingsAreHeldEachForItself)
{
    constexpr int seaRose = 66;
    start([](ItemsManager &ledger) {
        ItemDataManager &backpack = ItemDataManager::Instance();
        ledger.AddItems(seaRose, 3);
        EXPECT_EQ(backpack.propList.size(), 3u);
        EXPECT_FALSE(ledger.UseItem(seaRose, 2, {}, refuse)); // they are paid one by one
        EXPECT_TRUE(ledger.UseItem(seaRose, 1));
        // This takes the given thing off the list without selling it: 3 - 1 used - 1 taken off
        // leaves 1 here, yet the next run lists both roses and the chip.
        backpack.RefreshSellList(backpack.propList[0]);
        EXPECT_EQ(backpack.propList.size(), 1u);
        ledger.AddItems(chip, 1);
    });
    start([](ItemsManager &ledger) {
        const auto &props = ItemDataManager::Instance().propList;
        EXPECT_EQ(props.size(), 3u);       // none was sold
        ledger.AddItems(seaRose, INT_MAX); // as a mail may say
        // One call adds at most PackageCapacity single things, however large the amount; the three
        // already there do not lower that limit.
        EXPECT_EQ(props.size(), 3u + DataManager::PackageCapacity);
    });
}

TEST_F(Ledger, capsulesAreRememberedInTheSave)
{
    constexpr int kindling = 70, beacon = 73;
    start([](ItemsManager &ledger) {
        for (const int item : {beacon, chip, kindling})
            ledger.AddItems(item, 2);
        ledger.AddItems(beacon, -2);
        ledger.AddItems(beacon, 1); // not a new one
        // Ids are kept in the order they first came, once each, and the chip is not among them.
        // Using up both beacons does not remove theirs, so gaining another adds nothing.
        EXPECT_EQ(preferences().getString("cps"), "73_70");
    });
    start([](ItemsManager &) {
        EXPECT_EQ(ItemDataManager::Instance().GetHadCapsuleList(), (std::vector{beacon, kindling}));
    });
}
