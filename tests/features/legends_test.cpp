/*
 * Plays the hero modes on loaded game tables with the clock first set to noon on May 1, 2024.
 * Tests recruit heroes or plant saved text, call the static managers and check the progress that
 * results. findSaved writes its text and then drops the entries in memory, without which the
 * managers could go on with what they had read before.
 */
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/save_data_manager.h"
#include "data/save/saved.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "features/legends/epic_records.h"
#include "features/legends/forlan.h"
#include "features/legends/kavro.h"
#include "features/legends/legends.h"
#include "features/legends/spark_data_manager.h"
#include "inventory/goods_look.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/role_data_manager.h"
#include "inventory/item_data_manager.h"
#include "support/game_tables.h"
#include <gmock/gmock.h>

namespace {

class HeroModes : public testing::Test {
protected:
    using Spark = SparkDataManager;
    HeroModes()
    {
        readGameTables();
        TimeDataManager::setNowTime({2024, 5, 1, 12});
    }
    static auto recruit(int id, int level = 20)
    {
        RoleDataManager::Instance().RoleActivation(id, level, 1);
        return RoleDataManager::Instance().FindRoleInRolelist(id);
    }
    static void findSaved(const char *key, const char *text)
    {
        MPlayerPrefs::SetString(key, text);
        SavedEntry::forgetAll();
    }
    static int owned(int item) { return ItemsManager::Instances().GetItems(item); }

    const Log::Capture quiet;
};

TEST_F(HeroModes, TheWholeCrewReachesTheTopWithinAWeek)
{
    // This is a copy, because recruit may change the roster while the loop walks it.
    const Spark::Heroes all = RoleDataManager::Instance().roleList;
    for (const auto &hero : all)
        recruit(baseIdOf(*hero));
    const auto usesLeft = [](const auto &hero) { return Spark::GetHeroWear(*hero).wearCount; };
    while (!Spark::isAtTop()) {
        Spark::Heroes team = Spark::GetDataList();
        std::erase_if(team, [](const auto &hero) { return !Spark::CheckCanUse(*hero); });
        // Heroes with the most uses left go first and ties keep their order. The third then has
        // the fewest of the chosen team, so checking team[2] covers all three and also ends the
        // loop when uses run out.
        std::ranges::stable_sort(team, std::greater(), usesLeft);
        ASSERT_TRUE(team.size() >= 3 && usesLeft(team[2]) > 0) << "at level " << Spark::CurrentLevelId();
        team.resize(3);
        Spark::recordWin(team);
    }
    EXPECT_THAT(MPlayerPrefs::GetString("sparkdata"), testing::StartsWith("8+0+0+0+"));
    EXPECT_TRUE(Spark::isAtTop() && Spark::IsPass(2040));

    Spark::ClearData();
    EXPECT_EQ(Spark::CurrentLevelId(), 2001);
}

TEST_F(HeroModes, ADamagedClimbBeginsAnew)
{
    // Each text breaks one thing: too few fields, a level of 9999, a first number of 9 where the
    // top saves 8, and an x in place of a number.
    for (const char *text : {"2+2007+0", "2+9999+0+0+", "9+2007+0+0+", "x+2007+0+0+"}) {
        findSaved("sparkdata", text);
        EXPECT_EQ(Spark::CurrentLevelId(), 2001) << text;
    }
}

TEST_F(HeroModes, AnotherSkinGivesNoNewSparkUses)
{
    // 5101 appears twice, with 1 and 3. After one win 5001 must have 0 left, so neither the other
    // skin nor the repeated entry gives further uses.
    findSaved("sparkdata", "1+2001+0+0+5101_1,5101_3");
    const auto tired = recruit(5001), fresh = recruit(5002);
    recruit(5003, 19);
    Spark::SetSparkLevelPass({tired});
    EXPECT_EQ(Spark::GetHeroWear(*tired).wearCount, 0);
    EXPECT_THAT(Spark::GetDataList(), testing::ElementsAre(fresh, tired));
}

TEST_F(HeroModes, APocketWonAfterMidnightCountsForTheNewDay)
{
    const auto first = recruit(5001), second = recruit(5025);
    KavRoTries::selectId = 0;
    KavRoTries::OnSuccess();
    KavRoUsedHeroes::SaveCanntUseRoleId({first});
    EXPECT_THAT(KavRoUsedHeroes::freshHeroes(), testing::ElementsAre(second));

    TimeDataManager::setNowTime({2024, 5, 2});
    KavRoTries::OnSuccess();
    KavRoUsedHeroes::SaveCanntUseRoleId({second});
    // Pocket 0 was won once on May 1 and once on May 2. The 2 shows that the new day began again
    // from 3 before its win was counted; the used heroes likewise hold 5025 alone.
    EXPECT_THAT(SaveDataManager::GetGameArchiveDic("15"), testing::StartsWith("2_3_3_3_3,05/02/2024"));
    EXPECT_THAT(SaveDataManager::GetGameArchiveDic("14"), testing::HasSubstr(",0_0_0_0_0_5025,"));
}

TEST_F(HeroModes, KavrosFormsComeOnceAndInOrder)
{
    recruit(5025);
    // Two sets for form 0 and one for form 2 are in hand, so the refusals below come from the
    // order and the repeat, not from a missing price.
    for (int form : {0, 0, 2})
        for (const ItemAmount &material : KavRoForms::priceOf(form))
            Grants::AddAllData(material.item, material.count);
    EXPECT_FALSE(KavRoForms::compound(2));
    EXPECT_TRUE(KavRoForms::compound(0));
    EXPECT_FALSE(KavRoForms::compound(0));
    EXPECT_EQ(KavRoForms::kavroQuality(), 2);
    EXPECT_EQ(owned(2004), 10);
}

TEST_F(HeroModes, EachSongBringsItsHeroToTheTop)
{
    for (const MissionChain *chain : {&MissionChain::tamsivar, &MissionChain::pellan}) {
        const auto hero = recruit(chain->hero, 1);
        for (const auto &mission : chain->missions()) {
            EXPECT_TRUE(chain->growthOf(mission->RewardItem) ||
                        !GoodsLook::of(mission->RewardItem).name.empty());
            // Only the state is forced to Met, which is enough for takeAward. The award moves the
            // chain on, so progress() is read afresh for each mission.
            MissionProgress met = chain->progress();
            met.state = MissionProgress::Met;
            chain->keep(met);
            ASSERT_TRUE(chain->takeAward());
        }
        EXPECT_TRUE(chain->allComplete());
        EXPECT_FALSE(chain->takeAward());
        EXPECT_EQ(std::pair(hero->Level, hero->Quality), std::pair(60, 6));
    }
}

TEST_F(HeroModes, AMissionCountsOnlyWhatItAsksFor)
{
    using enum EPIC_MISSION_TYPE;
    const MissionChain *const tamsivar = &MissionChain::tamsivar, *const pellan = &MissionChain::pellan;
    // The cases come in pairs that differ in one point, the condition, the chain or the type, and
    // the second of each pair must leave the count at 0.
    const struct {
        const MissionChain *chain;
        int position;
        EPIC_MISSION_TYPE type;
        int condition, amount, count, state;
    } cases[] = {{tamsivar, 0, 通关, 1, 0, 1, 0},        {tamsivar, 0, 通关, 3, 0, 0, 0},
                 {tamsivar, 2, 装备升级, 10, 0, 9, 1},   {pellan, 2, 装备升级, 10, 0, 0, 0},
                 {tamsivar, 6, 收集卡牌, 3, 0, 1, 1},    {tamsivar, 6, 收集源晶, 3, 0, 0, 0},
                 {pellan, 7, 使用光之石, 22, 10, 10, 1}, {pellan, 7, 使用光之石, 23, 10, 0, 0}};
    for (const auto &c : cases) {
        c.chain->keep(c.chain->beginningOf(c.position));
        c.chain->RecordMissionProgress(c.type, c.condition, c.amount);
        // Reading back from the save shows that the progress was stored, not just held in memory.
        SavedEntry::forgetAll();
        EXPECT_EQ(std::pair(c.chain->progress().count, c.chain->progress().state),
                  std::pair(c.count, c.state))
            << &c - cases;
    }
}

TEST_F(HeroModes, OldAndDamagedSongsAreRead)
{
    findSaved("sghehdsj", "2_0_4_1");
    EXPECT_EQ(MissionChain::tamsivar.progress().count, 4);
    findSaved("sghehdsj", "99_0_0_1_2");
    EXPECT_EQ(MissionChain::tamsivar.progress().position, 0);

    // 49 and 50 lie on either side of a limit: at 49 a mission still stands before stage 1, at 50
    // none does.
    findSaved("pnld", ",49,,,,,2");
    EXPECT_EQ(PellanLegendDataManager::GetRemainNum(), 5);
    EXPECT_EQ(PellanLegendDataManager::GetBossRemianTime(), 2);
    EXPECT_TRUE(LegendStages::pellan.missionBefore(1));
    findSaved("pnld", ",50,,,,,2");
    EXPECT_FALSE(LegendStages::pellan.missionBefore(1));
}

TEST_F(HeroModes, OneCallADayIsFreeAndTenCountAsOne)
{
    int refusals = 0;
    const auto refused = [&] { ++refusals; };
    EXPECT_EQ(ForlanCalls::callOne(refused).size(), 1u);
    EXPECT_TRUE(ForlanCalls::callOne(refused).empty());
    // Until here no gem is in hand and the free call is spent, so the second call was refused; ten
    // gems then pay for ten. The 48 left has two calls taken off, the free one and the ten as one.
    Grants::AddAllData(ForlanCalls::gem, 10);
    EXPECT_EQ(ForlanCalls::callTen(refused).size(), 10u);
    EXPECT_EQ(std::tuple(refusals, owned(ForlanCalls::gem), ForlanCalls::ReadRemainNum()),
              std::tuple(1, 0, 48));
}

TEST_F(HeroModes, EachCapsuleIsPartOfAForm)
{
    // A capsule need only appear in one row of capsuleInfo, whichever row that is.
    for (const auto &capsule : ItemDataManager::GetCapsuleList())
        EXPECT_TRUE(std::ranges::any_of(DataManager::capsuleInfo, [&](const auto &row) {
            return std::ranges::count(row.second->CapsuleId, capsule->ItemID) > 0;
        })) << capsule->ItemID;
}

} // namespace
