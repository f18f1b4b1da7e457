/*
 * Tests the main menu by setting the player's progress and the clock, then asking which window a
 * button leads to, which offers pop up and what a free video pays. MenuGates::check answers with
 * the window to open, with another one that explains the refusal, or with Null. The offers form a
 * chain, in which closing one window has to pass on to the next. All tests start from a state in
 * which the arena lets the player in except for his progress.
 */
#include "data/save/m_player_prefs.h"
#include "data/save/profile.h"
#include "data/tables/item_kinds.h"
#include "engine/core/draws.h"
#include "engine/ui/text.h"
#include "framework/notice/tips_window.h"
#include "inventory/items_manager.h"
#include "inventory/window_pages.h"
#include "sdk/common/server_params.h"
#include "sdk/overseas/tvxsdk.h"
#include "shell/hub_run.h"
#include "shell/main_menu/menu_gates.h"
#include "shell/main_menu/menu_videos.h"
#include "shell/main_menu/start_pop_ups.h"
#include "windows/panel.h"

#include <gmock/gmock.h>

using enum PanelName;

struct Menu : testing::Test, HubRun {
    // A reference into the profile, so an assignment in a test changes the game's own progress.
    int &progress = PlayerDataManager::Instance().Player.Scene;

    Menu()
    {
        // Has to follow the base constructor, which sets the folder that the blank windows are
        // written to.
        addBlanks({Orinth_Window, Brakkon_Window, SubscribeGiftBanner_Window, ActivityKavro_Window,
                   WelfareCenter_Window, ReceiveReward_Window});
        // Three heroes and a clock from the server are what the arena asks for; its tests take
        // away one at a time.
        HubState::ToPlayRoleID = {5001, 5002, 5003};
        TimeDataManager::isServerTime = true;
    }

    static bool asks(const std::string &words)
    {
        const auto says = [&](const Text *text) { return text->text().find(words) != std::string::npos; };
        return std::ranges::any_of(TipsWindow::Instance().GameWindow->getAllBelow<Text>(), says);
    }
    template<PanelName window> static void close()
    {
        // ASSERT_EQ returns from this function only, so a wrong window is left open and the test
        // goes on to its next line.
        ASSERT_EQ(windows().GetPopOpenPanel(), window);
        windows().HidePanel(window);
        // A blank window does not know its place in the chain, so the next offer is called up by
        // hand.
        StartPopUp<window>::passOn();
    }
};

TEST_F(Menu, EachGateOpensAfterItsStage)
{
    // The number is the last stage at which the gate is still closed: the prison is shut at 5 and
    // open at 6. With true as second argument the window is returned even while the gate is shut.
    for (const auto &[window, stage] : {std::pair(WPrisonPanel, 5),
                                        {ScienceTechnologyPanel, 7},
                                        {PvpSelectPanel, 9},
                                        {WPyrelleTowerPanel, 14},
                                        {WPolicePanel, 18},
                                        {BossSelectPanel, 18},
                                        {AirportPanel, 23}}) {
        progress = stage;
        EXPECT_EQ(MenuGates::check(window, false), Null) << toText(window);
        EXPECT_EQ(MenuGates::check(window, true), window) << toText(window);
        progress = stage + 1;
        EXPECT_EQ(MenuGates::check(window, false), window) << toText(window);
    }
}

TEST_F(Menu, TheArenaClosesForSundaysLastHourByTheTrustedClock)
{
    progress = 9;
    // Here the refusal is a window of its own, and ShowID tells it which text to show.
    EXPECT_EQ(MenuGates::check(PVPMainPanel, false), CueNotOpen_Window);
    EXPECT_EQ(CueNotOpenPage::ShowID, 5);

    progress = 10;
    // 7 January 2024 is a Sunday. One minute before eleven the arena is still open.
    TimeDataManager::setNowTime({2024, 1, 7, 22, 59, 0});
    EXPECT_EQ(MenuGates::check(PVPMainPanel, false), PVPMainPanel);
    TimeDataManager::setNowTime({2024, 1, 7, 23, 30, 15});
    EXPECT_EQ(MenuGates::check(PVPMainPanel, false), Null);
    // The countdown runs to 23:59:59, so at 23:30:15 it shows 29 min 44 s and not 45.
    EXPECT_TRUE(asks("29 min 44 s"));
}

TEST_F(Menu, TheArenaAsksForTheServerAndThreeHeroesButNotOfAPupil)
{
    progress = 10;
    EXPECT_TRUE(MenuGates::mayEnterArena());
    TimeDataManager::isServerTime = false;
    EXPECT_EQ(MenuGates::check(PvpSelectPanel, false), Null);
    EXPECT_FALSE(MenuGates::mayEnterArena());

    TimeDataManager::isServerTime = true;
    // -1 stands for an empty place, which leaves two heroes.
    HubState::ToPlayRoleID[2] = -1;
    EXPECT_EQ(MenuGates::check(PvpSelectPanel, false), Null);
    EXPECT_FALSE(MenuGates::mayEnterArena());
    // During a tutorial the gate opens although the place is still empty.
    TutorialState::TutorialPlaying = true;
    EXPECT_EQ(MenuGates::check(PvpSelectPanel, false), PvpSelectPanel);
}

TEST_F(Menu, TheOffersThatAreDueComeOneAfterAnotherOnceInARun)
{
    // Makes the rebate count as running, so its offer does not depend on a date.
    MenuRows::facts[MenuFact::RebateRuns] = [] { return true; };
    progress = 3;
    StartPopUps::OpenFirstActivity();
    EXPECT_EQ(windows().GetPopOpenPanel(), Null);

    progress = 4;
    StartPopUps::OpenFirstActivity();
    close<Brakkon_Window>();
    close<SubscribeGiftBanner_Window>();
    close<ActivityKavro_Window>();
    EXPECT_EQ(windows().GetPopOpenPanel(), Null);

    // The same run does not show the offers again, although progress still allows them.
    StartPopUps::OpenFirstActivity();
    EXPECT_EQ(windows().GetPopOpenPanel(), Null);
}

TEST_F(Menu, AFreeVideoPaysAndCoolsDownAlsoWhileTheMenuIsAway)
{
    // The amount before is captured once, when the lambda is made, so each later call gives the
    // whole gain since then.
    const auto gained = [before = ItemsManager::Instances().GetItems(2)] {
        return ItemsManager::Instances().GetItems(2) - before;
    };
    const auto watch = [](const char *withoutWait) {
        pass(4); // the ads load
        // Two tables hold this value; both are set so that neither keeps the one from the call
        // before.
        TVXSDK::serverDynamicData["closeVideoAdsCD"] = LBaseData::serverDynamicData["closeVideoAdsCD"] =
            withoutWait;
        FreeVideo::gold.play();
        pass(4);
    };
    // With "0" the wait applies: the second video follows at once and pays nothing, so two calls
    // bring 20,000 together.
    watch("0");
    const DateTime rewarded = TimeDataManager::NowTime().addSeconds(-1); // a video takes three seconds
    watch("0");
    EXPECT_EQ(gained(), 20'000);

    TimeDataManager::setNowTime(rewarded.addSeconds(55));
    // Five minutes less 55 seconds leave 4:05. The diamonds have a wait of their own, which has
    // not begun.
    EXPECT_EQ(FreeVideo::gold.cooldownText(), "4:05");
    EXPECT_EQ(FreeVideo::diamonds.cooldownText(), "");

    // With "1" the wait is waived, and the video pays although the countdown is still running.
    watch("1");
    EXPECT_EQ(gained(), 40'000);
}

TEST_F(Menu, ThereIsNothingInTheAltarsChestThatTheGameLacks)
{
    constexpr int moreThanThereAre = 30;
    for (int fragment = 0; fragment < moreThanThereAre; ++fragment) {
        // The scripted draw picks each number in turn, so no prize is left to chance. Numbers
        // beyond the last prize must give something that exists too.
        Draws::script({float(fragment)});
        for (const auto &prize : AltarChest::drawAward())
            EXPECT_TRUE(EnumOfItems::exists(prize.ID)) << prize.ID;
    }
}
