/*
 * Plays the hub through whole visits: entering a level, winning, failing, retrying, leaving, and
 * pressing the back key. Most tests open the menu windows first with enter, because leaving a
 * level returns to the window the player came from. Loading runs over several frames, so a check
 * on the new scene or window has to follow finishLoading or passUntil. The later tests call the
 * hub and the SDK host directly and compare items, levels and windows before and after.
 */
#include "combat/core/actors/player.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/player_manager.h"
#include "combat/ports/hub_port.h"
#include "data/save/profile.h"
#include "data/save/tutorial_record.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/core/time.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "framework/battle/resource_pool.h"
#include "framework/notice/tips_window.h"
#include "inventory/heroes/role_data_manager.h"
#include "inventory/items_manager.h"
#include "inventory/stages/fight_state.h"
#include "sdk/common/sdk_host.h"
#include "shell/hub/default_sdk_inf_impl.h"
#include "shell/hub/due_tutorials.h"
#include "shell/hub_run.h"
#include "windows/base_panel.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using enum PanelName;

// HubRun is a base and therefore complete before the member hub is initialised, so the reference
// is taken from a hub that already runs.
struct Hub : testing::Test, HubRun {
    UIGameManager &hub = UIGameManager::Instance();

    void enter(GameType type, const std::string &scene = "arena")
    {
        // Both windows are opened in the order a player would, which gives the exit a place to
        // return to.
        windows().OpenPanel(MainPanel);
        windows().OpenPanel(TollgatePanel);
        hub.EnterLevel(scene, type);
        finishLoading();
    }
};

TEST_F(Hub, AFightIsRetriedAndLeftToWhereThePlayerCameFrom)
{
    // Any value but Story would do: leaving the level has to set it back to Story.
    ResultState::levelType = RewardMode::Tower;
    enter(GameType::Normal);
    EXPECT_EQ(Scene::name(), "arena");
    EXPECT_EQ(fullWindow(), "FightPanel");
    EXPECT_TRUE(hub.isInGame);

    hub.OpenFailPanel();
    EXPECT_EQ(fullWindow(), "NormalFailPanel");
    // The reference turns false when its object is destroyed. The retry loads a scene of the same
    // name, and this shows that it was really loaded anew.
    const Ref<Object> ofFirstTry = Object::make("leftover");
    // An empty scene name means the one being played.
    hub.EnterLevel("", GameType::Normal, false);
    finishLoading();
    EXPECT_EQ(Scene::name(), "arena");
    EXPECT_FALSE(ofFirstTry);

    Time::scale = 0; // from the pause, and with a second press
    int arrived = 0;
    // Two exits are asked for before the first has finished, yet only one of the callbacks may
    // run.
    hub.ExitLevel(false, [&] { ++arrived; });
    hub.ExitLevel(true, [&] { ++arrived; });
    finishLoading();
    EXPECT_EQ(Scene::name(), "0-0");
    EXPECT_EQ(fullWindow(), "TollgatePanel");
    EXPECT_EQ(arrived, 1);
    EXPECT_EQ(Time::scale, 1);
    EXPECT_FALSE(hub.isInGame);
    EXPECT_EQ(ResultState::levelType, RewardMode::Story);
}

TEST_F(Hub, AStageIsFoughtThroughItsScenesAndWon)
{
    // Listens before the level is entered, since the pattern has to be in the pool from the moment
    // it is initialised.
    ResourcePool::initialised.listen(
        [] { ResourcePool::Instance().Roles["Juniper"] = Resources::pattern("Roles/Plain"); });
    const auto untilItRuns = [] {
        passUntil([] { return GameManager::Instance().gamestate == GameState::GameRun; });
        return PlayerManager::curPlayer;
    };
    Grants::AddAllData(5008);
    RoleDataManager::Instance().fightRoleList = hub.ToPlayRole;
    hub.CurrentLevel = 9000; // has no waves
    enter(GameType::Normal, "Plain");
    const Ref<Player> first = untilItRuns();
    ASSERT_TRUE(first) << log.text;

    // The state is still GameRun from the first scene. Without this line untilItRuns would return
    // at once with the old player.
    GameManager::Instance().gamestate = GameState::Loading;
    HubPort::wentOn("Plain");
    EXPECT_TRUE(untilItRuns());
    // The player of the first scene must not survive the change to the second.
    EXPECT_FALSE(first);
    EXPECT_FALSE(hub.SceneLoadingPanel->isActive());

    // The level has no waves, so it is won without a fight.
    passUntil([] { return fullWindow() == "SuccessPanel"; });
    hub.Return();
    finishLoading();
    EXPECT_EQ(fullWindow(), "TollgatePanel");
    EXPECT_FALSE(LevelManger::Instance);
    // The log would contain this phrase if something had been used through an empty reference,
    // which need not fail any other check.
    EXPECT_EQ(log.text.find("that is none was used"), std::string::npos) << log.text;
}

TEST_F(Hub, TheTutorialBorrowsItsLevelAndEndsAtTheChoiceOfAHero)
{
    hub.CurrentLevel = 7;
    enter(GameType::Tutorial);
    // The second entry finds level 300 already in place. It must not be remembered as the player's
    // own level, or the exit below would give back 300 instead of 7.
    enter(GameType::Tutorial); // its second scene
    EXPECT_EQ(hub.CurrentLevel, 300);
    // In the tutorial neither the success nor the back key leads out of the fight: no result
    // window comes up and no pop-up either.
    hub.OpenSuccessPanel();
    hub.Return();
    EXPECT_EQ(fullWindow(), "FightPanel");
    EXPECT_FALSE(windows().JudgeHavePopUpWindow());

    // The caller's callback must not run, because the tutorial goes on to the choice of a hero and
    // not back to where it was started.
    hub.ExitLevel(true, [] { ADD_FAILURE(); });
    finishLoading();
    EXPECT_EQ(fullWindow(), "SelectDefaultRole");
    EXPECT_EQ(hub.CurrentLevel, 7);
    EXPECT_EQ(hub.gameType, GameType::Normal);
}

TEST_F(Hub, TheBackKeyAnswersPausesAndLeaves)
{
    enter(GameType::PVP);
    GameManager::Instance().gamestate = GameState::GameRun;
    Loop::pause(true);
    EXPECT_FALSE(windows().PanelOpen(Setting_Window)); // a rival does not wait
    hub.gameType = GameType::Normal;
    Loop::pause(true);
    EXPECT_TRUE(windows().PanelOpen(Setting_Window));

    bool cancelled = false;
    hub.OpenPopWindow("?", nullptr, [&] { cancelled = true; });
    // The first press answers the pop-up and leaves the settings open, the second closes them, the
    // third opens them again and the fourth closes them.
    for (const bool settingsShow : {true, false, true, false}) {
        hub.Return();
        EXPECT_EQ(windows().PanelOpen(Setting_Window), settingsShow);
    }
    EXPECT_TRUE(cancelled);

    hub.gameType = GameType::PVP;
    hub.OpenSuccessPanel();
    EXPECT_EQ(fullWindow(), "PVPEndPanel");
    EXPECT_TRUE(ArenaResultState::isWin);
    // One press leaves the finished fight, and the next goes back from the window reached there.
    hub.Return();
    finishLoading();
    hub.Return();
    EXPECT_EQ(fullWindow(), "MainPanel");
}

TEST_F(Hub, AnActivityPageOpensOnceAtItsFirstRuleThatIsMet)
{
    // The first number of a rule is its page. Page 6 has none, and page 7 has two in different
    // texts, separated by one that cannot be read. Asked a second time, page 7 stays closed
    // although its rules are unchanged.
    hub.activitySites = {"7_2_99,nonsense", "8_3_1,7_1_0"};
    for (const auto &[page, opens] : {std::pair(6, false), {7, true}, {7, false}, {8, true}}) {
        hub.IsOpenActivityWindow(page);
        EXPECT_EQ(windows().PanelOpen(DailyActivity_Window), opens) << page;
        // Closed after each page, so that the next check sees only its own opening.
        windows().HidePanel(DailyActivity_Window);
    }
}

TEST_F(Hub, TheMenuStartsOneTutorialAtATime)
{
    std::vector<std::string> begun;
    // Acts as the tutorial would: it marks one as playing, which keeps start from beginning
    // another.
    hub.tutorialWanted.listen([&](const std::string &name) {
        begun.push_back(name);
        TutorialState::TutorialPlaying = true;
    });
    TutorialRecord::SetTutorial("Teach11", 1);
    DueTutorials::start();
    EXPECT_FALSE(RoleDataManager::Instance().IsOwnRole(5002));

    // The first tutorial is declared over and recorded, so the next start moves on to the
    // following one. Only that one brings hero 5002.
    TutorialState::TutorialPlaying = false;
    TutorialRecord::SetTutorial("teach22", 2);
    DueTutorials::start();
    EXPECT_THAT(begun, ElementsAre("Teach22", "Teach25_2_1"));
    EXPECT_TRUE(RoleDataManager::Instance().IsOwnRole(5002));
}

TEST_F(Hub, DropsAreGrantedWithWhatWasPickedUp)
{
    MapData stage;
    // A chance of 200 gives two pieces of 18 and one of 100 gives one of 19. With the four picked
    // up in the level that makes 2 and 5.
    stage.DropThingsID = {18, 19};
    stage.DropThingsProbability = {200, 100};
    HudState::GetItemInGame = {{19, 4}};
    const auto held = [] {
        return std::pair(ItemsManager::Instances().GetItems(18), ItemsManager::Instances().GetItems(19));
    };
    // Asking for the possible drops must not grant them; only UpdateDropThing does.
    EXPECT_EQ(hub.possibleDrops(stage).size(), 2u);
    EXPECT_EQ(held(), std::pair(0, 0));
    EXPECT_EQ(hub.UpdateDropThing(stage).size(), 2u);
    EXPECT_EQ(held(), std::pair(2, 5));
}

TEST_F(Hub, TheServersRewardsAreTakenUpToOneThatCannotBeRead)
{
    const int gold = ItemsManager::Instances().GetItems(2);
    // Gold grows by 500 and not by 1000: the last entry repeats the first, but it stands behind
    // 1_2, which has no count, and is not reached.
    SdkHost::game()->OnGotServerItemReward(R"({"data":["1_2_500","1_90025_1","1_100021","1_2","1_2_500"]})");
    const PlayerData &player = PlayerDataManager::Instance().Player;
    EXPECT_EQ(ItemsManager::Instances().GetItems(2), gold + 500);
    EXPECT_EQ(VipTowerSys::VipLevel(), 5);
    EXPECT_EQ(player.EliteScene, player.MaxScene);

    SdkHost::game()->OpenLevel(5, LOpenLevelType::Further);
    EXPECT_EQ(SdkHost::game()->GetGameLevel(true), 6);
    EXPECT_EQ(SdkHost::game()->GetGameLevel(false), -9999);
}

TEST_F(Hub, AGiftCodeForAHeroWhoIsThereBringsHisFragments)
{
    // The first code brings the heroes themselves and no fragments. In the second round they are
    // there already, so each turns into ten fragments.
    for (const int fragments : {0, 10}) {
        SdkHost::game()->OnGotServerItemReward(R"({"from":"cdkey","data":["1_5016_1","1_90034_1"]})");
        EXPECT_EQ(ItemsManager::Instances().GetItems(2016), fragments);
        EXPECT_EQ(ItemsManager::Instances().GetItems(2036), fragments);
    }
}

TEST_F(Hub, AGiftCodeTakesNoVipLevelThatWasPaidFor)
{
    VipTowerSys::OnPaySuccess(648);
    // Taken from the game after paying and not written as a number, so the test holds whatever
    // level the payment gives.
    const int paid = VipTowerSys::VipLevel();
    SdkHost::game()->OnGotServerItemReward(R"({"from":"cdkey","data":["1_90022_1"]})");
    EXPECT_EQ(VipTowerSys::VipLevel(), paid);
}

TEST_F(Hub, AnIconThatNothingHasIsThePlaceholder)
{
    EXPECT_EQ(hub.ItemIcon["gold"].name(), "gold");
    EXPECT_EQ(hub.RoleIcon["of a later version"].name(), "name_xinjuese");
    // The placeholder has to exist itself, or a missing icon would show nothing. An empty name is
    // different: it gets no sprite at all.
    EXPECT_TRUE(Sprite("name_xinjuese").exists());
    EXPECT_FALSE(hub.GetSprite(""));
}
