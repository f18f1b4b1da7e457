// What the main menu does with the rows that features fill.
#include "data/save/profile.h"
#include "engine/core/draws.h"
#include "engine/store/places.h"
#include "engine/world/renderer.h"
#include "framework/widgets/scene_3d.h"
#include "inventory/items_manager.h"
#include "shell/hub/ui_game_manager.h"
#include "shell/main_menu/menu_rows.h"
#include "stand_in/device/android.h"
#include "support/pass.h"
#include "ui/main_menu/light_variation.h"
#include "ui/main_menu/main_panel_manager.h"
#include "ui/main_menu/town.h"
#include "windows/ui_manager_base.h"
#include <gtest/gtest.h>

struct MainMenu : testing::Test {
    stand_in::Android android{Places::dataFolder() + "/servers.json"};
    Ref<MainPanelManager> menu;

    MainMenu()
    {
        Scene::load("first");
        passUntil([] { return Scene::name() == "start"; });
        Scene::load("0-0");
        passUntil([] { return Scene::name() == "0-0"; });
        UIGameManager::Instance().SkipTorialStep = true;
        windows().OpenPanel(PanelName::MainPanel);
        menu = MainPanelManager::Instance();
    }
    static UIManagerBase &windows() { return *UIManagerBase::Instances; }
    static void passUntil(bool (*holds)())
    {
        for (int frame = 0; !holds(); ++frame)
            frame < 5000 ? pass(0.05f) : throw std::runtime_error("waited in vain");
    }
};

TEST_F(MainMenu, AFeatureThatFailsDoesNotTakeTheRedPointsOfOthers)
{
    MenuRows::facts[MenuFact::GiftCenterDot] = []() -> bool { throw std::runtime_error("damaged"); };
    MenuRows::facts[MenuFact::BackpackDot] = [] { return true; };
    MainPanelManager::UpdateRedPoint();
    EXPECT_TRUE(menu->backpackRedDot->isShown());
    EXPECT_FALSE(menu->teamPanelRedDot->isShown());
}

TEST_F(MainMenu, OneTimeInFiveAChestStandsOnTheAltarUntilItsVideoWasWatched)
{
    MenuRows::facts[MenuFact::HaveVideo] = [] { return true; };
    const auto hasChest = [] { return bool(Scene3DManager::Instance->ModelParent->getBelow<Solid>()); };

    Draws::script({20});
    menu->town->LightVariation();
    EXPECT_FALSE(hasChest());
    Draws::script({19});
    menu->town->LightVariation();
    pass(1);
    EXPECT_TRUE(hasChest());

    const int gold = ItemsManager::Instances().GetItems(2);
    Draws::script({0, 0, 1, 0});
    menu->town->Visit("召唤");
    LightVariation::Instance()->BtnPlayVideo();
    pass(4);
    windows().HidePanel(PanelName::ReceiveReward_Window); // it stops the time
    pass(1);
    EXPECT_EQ(ItemsManager::Instances().GetItems(2), gold + 8000);
    EXPECT_FALSE(hasChest());
}

TEST_F(MainMenu, TheNewsOfAFeatureIsToldOnceAndLeadsToItsBuilding)
{
    const auto comeBack = [] {
        windows().HidePanel(PanelName::MainPanel);
        windows().OpenPanel(PanelName::MainPanel);
        windows().hidePopUps(); // what the start offers comes first
        pass(0.1f);
        return windows().GetPopOpenPanel();
    };
    PlayerDataManager::Instance().Player.Scene = 24;
    ASSERT_EQ(comeBack(), PanelName::OpenNewFunctions_Window);
    windows().HidePanel(PanelName::OpenNewFunctions_Window);
    for (int frame = 0; frame < 17; ++frame)
        pass(0.1f);
    const Scene3DManager &scene = *Scene3DManager::Instance;
    EXPECT_FLOAT_EQ(scene.Camera3D->localPosition().x, -13);
    EXPECT_TRUE(scene.EffectClick[0]->isShown());
    EXPECT_NE(comeBack(), PanelName::OpenNewFunctions_Window);

    PlayerDataManager::Instance().Player.Scene = 19;
    ASSERT_EQ(comeBack(), PanelName::OpenNewFunctions_Window);
    windows().HidePanel(PanelName::OpenNewFunctions_Window);
    for (int frame = 0; frame < 17; ++frame)
        pass(0.1f);
    EXPECT_TRUE(scene.EffectClick[1]->isShown());
}
