/*
 * Checks that the revive window holds time while it is open, and that hiding it releases time and
 * leaves the fight failed.
 */
#include "engine/core/hold.h"
#include "framework/battle/game_manager.h"
#include "support/pass.h"
#include "support/window_screen.h"
#include <gtest/gtest.h>

TEST(ReviveOffer, aLostFightStaysLostWhenItIsDeclined)
{
    const WindowScreen screen;
    GameManager::Instance().gamestate = GameState::Fail;
    UIManagerBase::Instances->OpenPanel(PanelName::AdsRelive_Window);
    pass(0.1f);
    EXPECT_TRUE(TimeHold::any());
    UIManagerBase::Instances->HidePanel(PanelName::AdsRelive_Window);
    EXPECT_FALSE(TimeHold::any());
    EXPECT_EQ(GameManager::Instance().gamestate, GameState::Fail);
}
