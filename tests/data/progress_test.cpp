#include "data/save/profile.h"
#include "data/stages/dialogue_data_manager.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/encryption_tool.h"
#include "data/tables/rows/maps.h"
#include "engine/core/draws.h"
#include "engine/core/log.h"
#include "engine/store/preferences.h"
#include "framework/core/state.h"
#include "support/new_run.h"
#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

// Each part is a run of the game on what the runs before it saved.
class Progress : public testing::Test {
protected:
    // As an earlier run has left it.
    static void keep(const char *key, const std::string &text)
    {
        inNewRun([&] {
            preferences().setString(key, text);
            preferences().save();
        });
    }
    static void start(const std::function<void(PlayerDataManager &)> &part)
    {
        inNewRun([&] {
            const Log::Capture quiet;
            DataManager::MapDatas.read();
            DataManager::Dialogues.read();
            DataManager::PlayerLevelUpExp.read();
            part(PlayerDataManager::Instance());
        });
    }
};

const MapData &stage(int id)
{
    return *DataManager::MapDatas.at(id);
}

} // namespace

TEST_F(Progress, profileOutlivesTheRun)
{
    start([](PlayerDataManager &manager) {
        EXPECT_EQ(manager.Player.icon, "name_corvex");
        EXPECT_EQ(manager.Player.PlayerName.size(), 7u);
        EXPECT_EQ(manager.Player.PlayerName[0], '8');
        manager.SavePlayerName("a+b");
        manager.setCurrentMaxLevel(10);
        manager.setCurrentMaxLevel(60, TOLLGATE_MODE::精英);
        manager.setCurrentMaxLevel(5, TOLLGATE_MODE::精英);
        manager.AddExp(manager.getLevelUpExp(), true);
        EXPECT_FALSE(manager.IsExpEnough()); // one more is needed
        manager.AddExp(1, true);
        EXPECT_TRUE(manager.IsExpEnough());
        manager.LevelUp(true);
    });
    start([](PlayerDataManager &manager) {
        EXPECT_EQ(manager.Player.ToString(), "a＋b+name_corvex+1+10+54+2+0+0+0+0");
        manager.Player.Level = manager.Player.MaxLevel;
        EXPECT_EQ(manager.getLevelUpExp(), 0);
        EXPECT_FALSE(manager.CanLevelIncreased());
    });
}

TEST_F(Progress, readsOtherFormsOfTheProfile)
{
    EXPECT_EQ(PlayerData::Parse("N+i+5+2+1+3+0+0+0")->Level, 3);
    EXPECT_EQ(PlayerData::Parse("N+i+5+2+1+3+0+0+0+x")->totalPower, 0);
    EXPECT_EQ(PlayerData::Parse("N+i+5+2+1+-3+0+0+0")->Level, 1);
    EXPECT_FALSE(PlayerData::Parse("N+i+5+2+1+x+0+0+0+0"));

    keep("1", "N+i+x+9+2+14+3+600");
    start([](PlayerDataManager &manager) { EXPECT_EQ(manager.Player.ToString(), "N+i+0+9+2+14+3+600+0+0"); });
    keep("1", "damaged");
    start([](PlayerDataManager &manager) {
        EXPECT_EQ(manager.Player.Level, 1);
        EXPECT_EQ(preferences().getString("1.damaged"), "damaged");
        preferences().setString("PlayerName", "Old"); // as the first versions kept it
        preferences().setInt("PlayerLevle", 12);
        preferences().save();
    });
    for (int run = 0; run < 2; ++run)
        start([](PlayerDataManager &manager) {
            EXPECT_EQ(manager.Player.ToString(), "Old+name_corvex+0+1+1+12+0+0+0+0");
            EXPECT_FALSE(preferences().has("PlayerName"));
        });
}

TEST_F(Progress, starsKeepTheBestResult)
{
    keep("LevelStar", EncryptionTool::Encrypt(R"({"1": 2})"));
    keep("2641s2f12ds1a3fd12sa3f45af", "damaged"); // of elite stages
    keep("19", "2_1");
    start([](PlayerDataManager &manager) {
        EXPECT_EQ(preferences().getString("18"), "1_2");
        manager.setLevelStar("1", 1, TOLLGATE_MODE::普通);
        manager.setLevelStar("2", 3, TOLLGATE_MODE::普通);
        manager.setLevelStar("no such stage", 3, TOLLGATE_MODE::普通);
        EXPECT_EQ(preferences().getString("18"), "1_2,2_3");
        EXPECT_EQ(preferences().getString("19"), "2_1");
    });
    start([](PlayerDataManager &manager) {
        EXPECT_EQ(manager.LevelStars.at("2"), 3);
        EXPECT_EQ(manager.EliteLevelStars.at("1"), 0);
    });
}

TEST_F(Progress, stagesDropUntilTheirCounterIsUsedUp)
{
    start([](PlayerDataManager &) {
        MapDataManager::ReadData();
        const int all = stage(1).MaxDropTimes;
        MapDataManager::setDropTimes(stage(1), true, TOLLGATE_MODE::普通);
        MapDataManager::setDropTimes(stage(1), false, TOLLGATE_MODE::普通);
        MapDataManager::ReadData();
        EXPECT_EQ(MapDataManager::getDropTimes(stage(1), TOLLGATE_MODE::普通), all - 1);
        MapDataManager::ClearData();
        EXPECT_EQ(MapDataManager::getDropTimes(stage(1), TOLLGATE_MODE::普通), all);
    });
}

TEST_F(Progress, dropsAreRolledByPercent)
{
    MapData stage;
    stage.ZecterQuality = 4;
    stage.DropThingsID = {3005, 9000, 6100, 7, 6600};
    stage.DropThingsProbability = {250, 100, 5, 0, 5};
    Draws::script({49, 99, 5, 0, 4});
    EXPECT_THAT(MapDataManager::getDropItem(stage),
                ElementsAre(MapDropThings{3005, 3, 4, ThingType::Card},
                            MapDropThings{9000, 1, 4, ThingType::Card},
                            MapDropThings{6600, 1, 4, ThingType::Zecter}));
}

TEST_F(Progress, eliteStagesGoByTheNumberOfTheNormalOne)
{
    start([](PlayerDataManager &) {
        EXPECT_EQ(MapDataManager::getMapData(1)->MapID, 1);
        HubState::tollgateMode = TOLLGATE_MODE::精英;
        EXPECT_EQ(MapDataManager::getMapData(1)->MapID, 1001);
        EXPECT_EQ(MapDataManager::getMapData(999), nullptr);
        EXPECT_EQ(MapDataManager::getFirstDrop(999), std::pair(0, 0));
    });
}

TEST_F(Progress, findsTheLinesOfAChapter)
{
    start([](PlayerDataManager &) {
        const auto &first = DataManager::Dialogues.begin()->second;
        EXPECT_EQ(DialogueDataManager::getDialogueData(first->MapChapter, first->Point).front(), first);
        EXPECT_EQ(DialogueDataManager::getDialogueData(1, first->Point),
                  DialogueDataManager::getDialogueData(stage(1).MapChapter, first->Point));
        EXPECT_TRUE(DialogueDataManager::getDialogueData("no such chapter", first->Point).empty());
    });
}
