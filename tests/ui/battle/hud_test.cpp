/*
 * Opens the fight panel on a bare screen and drives it through hud(), as a fight would, then reads
 * the panel's pieces to see what the player is shown. The game type and other shared state must be
 * set before open(), since the panel arranges itself by them. Time passes only in the frames that
 * a test asks for, so countdowns and rests are checked by waiting on both sides of their end.
 */
#include "combat/core/scene/player_manager.h"
#include "data/save/profile.h"
#include "data/stages/fight_setup.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/skills.h"
#include "engine/core/hold.h"
#include "engine/core/time.h"
#include "engine/draw/painter.h"
#include "engine/draw/picture.h"
#include "engine/ui/rect_transform.h"
#include "framework/core/state.h"
#include "inventory/heroes/role_data_manager.h"
#include "support/game_tables.h"
#include "support/pass.h"
#include "support/window_screen.h"
#include "ui/battle/hud/fighting_panel_manager.h"
#include "ui/battle/story/dialogue_system.h"
#include "ui/kit/kit.h"
#include "windows/ui_manager_base.h"
#include <gtest/gtest.h>

namespace hud_test {

struct Hud : testing::Test, WindowScreen {
    Ref<FightingPanelManager> panel;

    void SetUp() override
    {
        readGameTables();
        // Place 0 stays empty and the two heroes follow it, whereas the panel's own lists count
        // them from 0.
        RoleDataManager::Instance().fightRoleList = {nullptr, RoleDataManager::CreateRole(5008, 6, 60),
                                                     RoleDataManager::CreateRole(5001, 1, 1)};
    }
    // The frame between closing and opening lets the old panel go first, so a test may open
    // several in turn. The reference is fetched anew each time, because it would otherwise point
    // to the panel before.
    void open(GameType type)
    {
        HubState::gameType = type;
        UIManagerBase::Instances->DestroyPanel();
        pass(0.05f);
        UIManagerBase::Instances->OpenPanel(PanelName::FightPanel);
        panel = FightingPanelManager::Instance();
    }
    // Rounding may add a frame to long waits, so tests stay well clear of the exact moment
    // something ends.
    static void wait(float seconds)
    {
        for (; seconds > 0; seconds -= 0.05f)
            pass(0.05f);
    }
    std::string shownPieces() const
    {
        // Names come in the order of this list, each with a blank after it, and the expected texts
        // have to follow that.
        std::string names;
        for (const Ref<Object> &piece :
             {panel->Caption, panel->BtnSetting, panel->BtnAutoFight, panel->BtnJoystick,
              panel->BtnToJoystickON, panel->GuardUI, panel->TestMode, panel->vs})
            if (piece->isShown())
                names += piece->name() + ' ';
        return names;
    }
};

TEST_F(Hud, EachGameTypeHasItsControls)
{
    const std::pair<GameType, const char *> layouts[] = {
        {GameType::Normal, "Caption BtnSetting BtnAutoFight BtnToJoystickON "},
        {GameType::渊魔兽挑战, "Caption BtnSetting BtnAutoFight BtnToJoystickON "},
        {GameType::Guard, "BtnSetting BtnAutoFight BtnToJoystickON GuardUI "},
        {GameType::SkillShow, "BtnSetting BtnAutoFight BtnJoystick TestMode "},
        {GameType::PVP, "BtnJoystick "},
        {GameType::MultiPvp, "vs "},
    };
    for (const auto &[type, pieces] : layouts) {
        // Set anew each time, so that no layout depends on what the one before it left.
        PlayerManager::isClickMove = true;
        open(type);
        EXPECT_EQ(shownPieces(), pieces) << int(type);
    }
}

TEST_F(Hud, ADuelBeginsAfterItsCountdown)
{
    // The opponent has to be there before the panel opens.
    PvpState::EnemyData[0].roleData = RoleDataManager::CreateRole(5002, 2, 9);
    open(GameType::PVP);
    hud().OpenPVPCountDown();
    wait(2);
    // The countdown holds the time after 2 s and has let it go after 4 s.
    EXPECT_TRUE(TimeHold::any());
    wait(2);
    EXPECT_EQ(GameManager::Instance().gamestate, GameState::GameRun);
    EXPECT_TRUE(panel->BtnAutoFight->isShown());
    EXPECT_TRUE(panel->HeroInfo[1].isBarred());
    wait(30);
    EXPECT_FALSE(panel->HeroInfo[1].isBarred());
}

TEST_F(Hud, TheStoryIsToldBeforeAStageThatWasNeverWon)
{
    // Tells whether the story is being told, which shows in the time being held.
    const auto enter = [this](int stage, int newest) {
        HubState::CurrentLevel = stage;
        PlayerDataManager::Instance().Player.Scene = newest;
        HudState::IsNormalModel = true;
        open(GameType::Normal);
        return TimeHold::any();
    };
    EXPECT_FALSE(enter(8, 8)); // has no lines
    // Stage 9 counts as won when the newest stage is 10, so nothing is told. With 9 as the newest,
    // it is.
    EXPECT_FALSE(enter(9, 10));
    ASSERT_TRUE(enter(9, 9));
    // The way back stays closed through all three lines; the step after the last one opens it and
    // lets time run.
    for (int line = 0; line < 3; ++line) {
        EXPECT_FALSE(HubState::isCanReturn);
        DialogueSystem::Instance->BtnOfNextDialoge();
    }
    EXPECT_FALSE(TimeHold::any());
    EXPECT_TRUE(HubState::isCanReturn);
    EXPECT_FALSE(DialogueSystem::isPlayingDialogue);
}

TEST_F(Hud, ACoolDownShowsWholeSecondsAndItsPart)
{
    open(GameType::Normal);
    const int skill = RoleDataManager::Instance().getInitiativeSkill(*panel->FightRole[0])[1]->ID;
    const _SkillInfo &slot = panel->SkillInfo[1];
    hud().OpenCDMask(skill, 8);
    hud().UpdateCDMask(skill, 2);
    // No slot has a skill of this ID, so the mask opened above must stay. 2 of 8 seconds then fill
    // 2 / 8 = 0.25 of the image, while the text reads 3.
    hud().CloseCDMask(-7);
    EXPECT_TRUE(slot.CDMask->isShown());
    EXPECT_EQ(slot.CDTime->text(), "3");
    EXPECT_EQ(slot.ColdDownImage->fillAmount(), 0.25f);
    hud().CloseCDMask(skill);
    EXPECT_FALSE(slot.CDMask->isShown());
}

TEST_F(Hud, WhatFlashesAtAChangeOfShapeDarkensNoNumbers)
{
    open(GameType::Normal);
    // The panel gets the size of the picture, so that the flash is painted over all of it.
    panel->get<RectTransform>()->setSize({1280, 720});
    Picture picture(1280, 720);
    for (const int flash : {0, 1}) {
        hud().OpenTransModelEffect(flash);
        Painter painter(picture);
        Canvas::paintAll(painter);
        // The ground must still count as the stage after the flash was painted, or numbers above
        // it would be drawn as if on something dark.
        EXPECT_EQ(painter.groundBelow({0, 0, 1, 1}), Ground::Stage);
    }
}

TEST_F(Hud, AHeroWhoLeavesRestsAndOneWhoFellStaysOut)
{
    open(GameType::Normal);
    EXPECT_FALSE(panel->HeroInfoBox[2]->isShown());
    hud().RefreshRoleInfo(1);
    // The hero who left is still barred after 15 s and free after 17 s.
    wait(15);
    EXPECT_TRUE(panel->HeroInfo[0].isBarred());
    wait(2);
    EXPECT_FALSE(panel->HeroInfo[0].isBarred());

    hud().UpdateRolesBlood(1, 0, 100);
    hud().OpenHeroCDMask(1, 0);
    hud().RefreshRoleInfo(0);
    // Longer than the rest that was over above, so it is the fall that bars this hero, until
    // closeMask() lifts it.
    wait(20);
    EXPECT_TRUE(panel->HeroInfo[1].isBarred());
    hud().closeMask();
    EXPECT_FALSE(panel->HeroInfo[1].isBarred());
}

TEST_F(Hud, ABuffHasOneIconAndAPassiveOneForEachTime)
{
    open(GameType::Normal);
    const int patterns = panel->BuffParent->childCount();
    for (int i = 0; i < 2; ++i) {
        hud().AddBuffShow(1, 5, 1);
        hud().AddPassSkillShow("heart", 101);
    }
    // Two rounds give one icon for the repeated buff and two for the passive skill, 3 in all, on
    // top of the children that were there before.
    EXPECT_EQ(panel->BuffParent->childCount(), patterns + 3);
    hud().ClearBuff();
    EXPECT_EQ(panel->BuffParent->childCount(), patterns);
}

TEST_F(Hud, BossesTakeTheBarsInTurnUntilThereAreNone)
{
    open(GameType::Normal);
    // The first three bosses take bars 0 to 2 and 5004 gets none. What is then reported of 5004
    // must change no bar: the last one stays full and shown.
    for (const int boss : {5001, 5002, 5003, 5004})
        hud().OpenBossBlood(boss);
    hud().UpdateBossBoold(1, 4, 5002);
    hud().UpdateBossBoold(1, 2, 5004);
    hud().CloseBossBlood(5004);
    EXPECT_EQ(panel->bossBars[1].BossBlood->fillAmount(), 0.25f);
    EXPECT_EQ(panel->bossBars[2].BossBlood->fillAmount(), 1);
    EXPECT_TRUE(panel->bossBars[2].Self->isShown());

    hud().CloseBossBlood(5001);
    // Takes bar 0, which 5001 has just given back.
    hud().OpenBossBlood(5005);
    hud().UpdateBossBoold(3, 4, 5005);
    EXPECT_EQ(panel->bossBars[0].BossBlood->fillAmount(), 0.75f);
    // 1 of 10000 leaves a fill of 0.0001, too thin to see. The bar of lost blood therefore stops
    // above 0.01 instead of following it down.
    hud().UpdateBossBoold(1, 10000, 5005);
    EXPECT_EQ(panel->bossBars[0].BossBlood->fillAmount(), 0.0001f);
    wait(1);
    EXPECT_GT(panel->bossBars[0].lost->fillAmount(), 0.01f) << "who still stands has some left";
}

TEST_F(Hud, LootIsCountedByKindForThisFightOnly)
{
    // Left over from an earlier fight; opening the panel has to clear it.
    HudState::GetItemInGame = {{1, 99}};
    open(GameType::Guard);
    for (const int item : {4001, 3001, 4001})
        hud().ShowGetItem(item, 0);
    // Kinds stand in the order they were first found, and the second 4001 raises the count of its
    // entry instead of adding another.
    EXPECT_EQ(HudState::GetItemInGame, (std::vector<GoodsInfo>{{4001, 2}, {3001, 1}}));
    EXPECT_EQ(panel->GuardGoods->count(), 1);
    // The fraction is dropped, not rounded: 75.9 s count as 75, which is 1 minute and 15 seconds.
    hud().UpdateGuardTimeCD(75.9f);
    EXPECT_EQ(panel->GuardTimeCD->text(), "01:15");
}

} // namespace hud_test
