/*
 * Tests the steps by which heroes, skins and gems are raised, with an eye on what they cost. A
 * step that can't be taken has to report it and leave the goods in the bag. The helpers win heroes
 * and hand out goods through the managers' shared instances, and the tests then compare both the
 * hero and what is left. Random rolls are set with Draws::script.
 */
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "engine/core/draws.h"
#include "engine/core/log.h"
#include "inventory/gear/gem_fusion.h"
#include "inventory/heroes/exp_choice.h"
#include "inventory/heroes/hero_steps.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/role_data_manager.h"
#include "inventory/heroes/skin_rules.h"
#include "inventory/item_data_manager.h"
#include "support/game_tables.h"
#include <gmock/gmock.h>

namespace {

class HeroStepsTest : public testing::Test {
protected:
    static void SetUpTestSuite() { readGameTables(); }

    // Looks the hero up in the roster after winning it, so that a test can watch its later growth
    // through the returned pointer.
    static RoleDataManager::Hero win(int id, int level, int quality)
    {
        RoleDataManager::Instance().RoleActivation(id, level, quality);
        return RoleDataManager::Instance().FindRoleInRolelist(id);
    }
    static void give(int item, int count) { ItemsManager::Instances().AddItems(item, count); }
    static int owned(int item) { return ItemsManager::Instances().GetItems(item); }

    // As a member it captures the log from the set-up of a test until its end.
    const Log::Capture quiet;
};

TEST_F(HeroStepsTest, theMostChipsAreOneMoreThanFitAndThoseThatAreGoneGiveNothing)
{
    constexpr int chip = 4, value = 200;
    const auto hero = win(5002, 19, 1);
    // The division drops the remainder, and the extra chip covers it: a need of 950 would take 950
    // / 200 = 4 chips and one more, so 5.
    const int most = RoleDataManager::getNeedExp(*hero) / value + 1;
    give(chip, most + 5);
    ExpChoice choice(hero, ExpChoice::Food::Chips);
    choice.addMost(0);
    // One more chip is refused, although five spare ones are in the bag.
    choice.add(0, 1);
    EXPECT_EQ(choice.kinds()[0].chosen, most);

    // This leaves most - 1 chips, one fewer than chosen. Nothing may be fed then, not even a part
    // of the choice.
    give(chip, -6);
    EXPECT_FALSE(choice.feed());
    EXPECT_EQ(hero->Level, 19);
    // Now most + 2 chips are there. The choice still stands, so feeding takes its share and 2
    // remain.
    give(chip, 3);
    EXPECT_TRUE(choice.feed());
    EXPECT_EQ(hero->Level, 20);
    EXPECT_EQ(owned(chip), 2);
}

TEST_F(HeroStepsTest, aHeroLearnsOnlyFromItsOwnFoodAndUpToItsCap)
{
    constexpr int chip = 4, capsule = 70, eatsNothing = 5036, eatsCapsules = 5040;
    // Hero 5003 has one star and stands at level 20, the cap for one star, so food can't help him.
    // Hero 5002 is one level below it and can still learn.
    const std::vector heroes{win(5002, 19, 1), win(5003, 20, 1), win(eatsNothing, 1, 1),
                             win(eatsCapsules, 1, 1)};
    const auto learners = [&] {
        std::vector<bool> all;
        for (const auto &hero : heroes)
            all.push_back(HeroSteps::canLearn(*hero));
        return all;
    };
    EXPECT_THAT(learners(), testing::Each(false));
    give(chip, 1);
    EXPECT_EQ(learners(), (std::vector{true, false, false, false}));
    give(capsule, 1);
    EXPECT_EQ(learners(), (std::vector{true, false, false, true}));
    // The entry stays in the bag with an amount of 0, so the check has to look at the amount and
    // not just for the entry.
    ItemDataManager::Instance().getItemFormPackage(chip)->Amount = 0; // a save may say so
    EXPECT_EQ(learners(), (std::vector{false, false, false, true}));
}

TEST_F(HeroStepsTest, levelsThatAreDeliveredLateWaitForTheirHero)
{
    const auto buyer = win(5002, 15, 1);
    // From level 15 to the cap of 20 there is room for 5 levels, which is what the order names.
    EXPECT_EQ(HeroSteps::levelOrder(*buyer), "5002_5");
    // Of the 7 levels 5 fit. The other 2 come back in the form of an order, to be delivered again
    // later.
    EXPECT_EQ(HeroSteps::deliverLevels("5002_7"), "5002_2");
    EXPECT_EQ(buyer->Level, 20);
    // An odd value that would be lost if a delivery without room still touched the hero.
    buyer->RoleExp = 7;
    EXPECT_EQ(HeroSteps::deliverLevels("5002_2"), "5002_2");
    EXPECT_EQ(buyer->RoleExp, 7);

    // One more star raises the cap, so the 2 waiting levels fit, 20 + 2 = 22, and nothing is left
    // to deliver.
    HeroGrowth::QualityUp(*buyer);
    EXPECT_EQ(HeroSteps::deliverLevels("5002_2"), "");
    EXPECT_EQ(buyer->Level, 22);
}

TEST_F(HeroStepsTest, aVolumeOrTicketThatRaisesNothingIsKept)
{
    const auto hero = win(5002, 1, 2);
    for (const int item : {15, 16, 57, 58})
        give(item, 2);
    // Volume 16 lifts the hero from two stars to five, so a second one would raise nothing. Volume
    // 15 still helps once after that.
    EXPECT_TRUE(HeroSteps::useVolume(*hero, 16));
    EXPECT_EQ(hero->Quality, 5);
    EXPECT_FALSE(HeroSteps::useVolume(*hero, 16));
    EXPECT_TRUE(HeroSteps::useVolume(*hero, 15));
    EXPECT_FALSE(HeroSteps::useVolume(*hero, 15));
    // Four volumes were given and two took effect; the two refused uses cost nothing.
    EXPECT_EQ(owned(15) + owned(16), 2);

    // This brings the skin to level 20. The other promotion would not raise it any further, so
    // both of item 57 stay in the bag.
    EXPECT_TRUE(HeroSteps::promoteSkin(5102, HeroSteps::promotions[1]));
    EXPECT_FALSE(HeroSteps::promoteSkin(5102, HeroSteps::promotions[0]));
    EXPECT_EQ(RoleDataManager::Instance().FindLevelSkin(5102)->SkinLevel, 20);
    EXPECT_EQ(owned(57), 2);
}

TEST_F(HeroStepsTest, aBreakDrawsItsWorthAndARollBeyondTheWeightsGivesTheFirst)
{
    const auto hero = win(5002, 60, 6);
    // A roll of 69 is still worth 100, 70 gives 200 and 99 gives 500. A roll of 100 lies past the
    // last weight and falls back to the first worth.
    for (const auto &[roll, exp] : {std::pair(69, 100), {70, 200}, {99, 500}, {100, 100}}) {
        // Hands out the price of exactly one break, so that no fragments being left shows it was
        // paid in full.
        for (const auto &[item, count] : HeroSteps::breakPrice(*hero))
            give(item, count);
        Draws::script({float(roll)});
        EXPECT_EQ(HeroSteps::breakOnce(*hero).value().exp, exp) << roll;
        EXPECT_EQ(owned(hero->DebrisID), 0);
    }
    hero->Level = 80;
    EXPECT_FALSE(HeroSteps::breakOnce(*hero));
}

TEST_F(HeroStepsTest, aSkinIsSoldOnceAndOnlyWhenItHasAPrice)
{
    give(Currencies::Diamond, 5000);
    const int before = owned(Currencies::Diamond);
    const auto skin = RoleDataManager::Instance().FindSkin(5101);
    // Neither skin can be had this way: 5127 isn't sold for diamonds, nor 5101 for video points.
    // Both refusals come before the real purchase, so the balance at the end would show if they
    // had cost anything.
    EXPECT_FALSE(SkinRules::buyForDiamonds(*RoleDataManager::Instance().FindSkin(5127)));
    EXPECT_FALSE(SkinRules::buyForVideoPoints(*skin));
    EXPECT_TRUE(SkinRules::buyForDiamonds(*skin));
    EXPECT_FALSE(SkinRules::buyForDiamonds(*skin));
    EXPECT_EQ(owned(Currencies::Diamond), before - SkinRules::GetSkinMoney(*skin));
}

TEST_F(HeroStepsTest, gemsThatLeftTheBagAreNotFusedAndCostNothing)
{
    PowerGemDataManager &bag = PowerGemDataManager::Instance();
    for (const int id : {15001, 15002, 15003, 15004})
        bag.AddPowerGemToPackage(PowerGemDataManager::CreateNewPowerGem(id));
    ItemsManager::Instances().SetItems(Currencies::Gold, 70);
    GemFusion fusion;
    ASSERT_TRUE(fusion.pickAlike(bag.skinPowerGemList));
    // Takes a picked gem out of the bag behind the back of the fusion. The attempt must fail as a
    // whole and leave the gold at 70.
    bag.RemovePowerGems(bag.skinPowerGemList[1]);
    EXPECT_FALSE(fusion.fuse());
    EXPECT_EQ(owned(Currencies::Gold), 70);

    // Three gems remain in the bag. With the lost pick dropped and the last gem picked they make
    // up a full set, which is used up for the new gem at a cost of 70 - 20 = 50 gold.
    fusion.dropLostPicks();
    fusion.togglePick(bag.skinPowerGemList.back());
    const auto made = fusion.fuse();
    EXPECT_THAT(bag.skinPowerGemList, testing::ElementsAre(made));
    EXPECT_EQ(owned(Currencies::Gold), 20);
}

} // namespace
