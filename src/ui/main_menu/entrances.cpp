// Where the main menu's buttons lead.
#include "data/save/m_player_prefs.h"
#include "data/save/profile.h"
#include "data/save/save_data_manager.h"
#include "engine/store/preferences.h"
#include "framework/core/m_debug.h"
#include "framework/notice/notices.h"
#include "inventory/window_pages.h"
#include "sdk/domestic/l_qorvane.h"
#include "shell/hub/loading_pages.h"
#include "shell/hub/ui_game_manager.h"
#include "shell/main_menu/menu_gates.h"
#include "shell/main_menu/menu_videos.h"
#include "ui/main_menu/main_panel_manager.h"
#include "windows/ui_manager_base.h"

// The two FIRST keys remember which tutorials were already asked for, so another spelling would
// bring them back once for every player. UNIONID is kept through preferences(), not through
// MPlayerPrefs like the other two.
static constexpr const char *UNIONID = "unionID", *FIRST_Search_UNION = "firsearchUnion",
                            *FIRST_ENTER_UNION = "firstenterunion", *SAVE_PLAYER_DATA = "1";

// Hands the condition back, so checks can be chained with &&. The chain stops at the first
// failure, and the player gets one toast rather than several.
static bool passes(bool condition, const char *refusal)
{
    if (!condition)
        toast(refusal);
    return condition;
}

static bool hasWindow(PanelName window)
{
    return passes(MenuGates::isBuilt(window), "menu_closed");
}

PanelName MainPanelManager::CheckCondition(PanelName name)
{
    // The gate may answer with another window than the one asked for, so its answer is what gets
    // tested and returned. Null means no entry, and in that case no "menu_closed" is added here.
    const PanelName allowed = MenuGates::check(name, isTest);
    return allowed != Null && hasWindow(allowed) ? allowed : Null;
}

void MainPanelManager::open(PanelName window, bool openMask)
{
    // A window that is not built leads to a toast and nothing else.
    if (hasWindow(window))
        ShowPanel(window, openMask);
}

void MainPanelManager::openGiftCenter(int page)
{
    // Set before the window opens, so that the page number is there when it is first drawn. The
    // shop and the welfare center below are prepared in the same order.
    GiftCenterPage::nextGiftId = page;
    open(GiftCenter_Window);
}

void MainPanelManager::BtnGoHeroMapPanel()
{
    HerosMapPage::IsNeedUpdate = true;
    open(HerosMapPanel);
}

void MainPanelManager::BtnGoShopPanel()
{
    ShopPage::GetInShopIndex = ShopPage::Summons;
    open(WShopPanel);
}

void MainPanelManager::BtnOfDayWelfare()
{
    WelfareCenterPage::nextGiftId = 3;
    open(WelfareCenter_Window);
}

void MainPanelManager::OpneHerosHeroTourism()
{
    IsMainPanel = false; // in this visit it does not come by itself any more
    // Once a hero for the journey is chosen, the button leads to the journey itself, before that
    // to the panel.
    open(MenuRows::holds(MenuFact::JourneyHeroChosen) ? HerosJourney_Window : HerosJourneyPanel);
}

void MainPanelManager::BtnOfOpenSevenDay()
{
    MenuRows::run(MenuDuty::OpenSevenDays);
}

void MainPanelManager::BtnOfShowRankList()
{
    // Progress has to be above the limit: with a limit of 10, 10 is still refused and 11 gets in.
    if (passes(MenuGates::progress() > opensAbove::rankings, "kqe_315"))
        open(RankManagerPanel_Window);
}

void MainPanelManager::BtnOfToOppo()
{
    LQorvane::Instance()->jumpOPPOGameCenter([](bool) {});
}

void MainPanelManager::OnButtonClickFaceBookGroup()
{
    FaceBookGroupPage::faceBookUrl = FaceBookUrl();
    open(FaceBookGroup_Window);
}

void MainPanelManager::BtnOfFreeGold()
{
    FreeVideo::gold.play();
}

void MainPanelManager::BtnOfFreeDiamond()
{
    FreeVideo::diamonds.play();
}

void MainPanelManager::BtnForJiangsheng(int mapID)
{
    SceneChanges::EnterSpecialLevel(mapID, {});
}

void MainPanelManager::EnterPVPModle()
{
    if (TutorialState::TutorialPlaying)
        open(PvpSelectPanel);
    if (MenuGates::mayEnterArena() && isShown())
        open(PvpSelectPanel);
}

void MainPanelManager::ShowChatwindow()
{
    // The connection is asked first, so a player who is offline hears just about that, even if the
    // progress is too low as well.
    if (passes(SdkHost::isOnline(), "kqe_312") &&
        passes(MenuGates::progress() > opensAbove::unions, "kqe_313"))
        open(Chat_Window);
}

void MainPanelManager::CloseChatwindow()
{
    // May be unset, and then there is nothing to leave.
    if (MenuRows::leaveChat)
        MenuRows::leaveChat();
}

// --- The union and the hometown, which have scenes of their own

static void teachOnce(const char *preference, const char *tutorial)
{
    if (MPlayerPrefs::HasKey(preference))
        return;
    // Noted before the tutorial is asked for, so one that is broken off does not come again.
    MPlayerPrefs::SetInt(preference, 1);
    HubServices::tutorialWanted(tutorial);
}

void MainPanelManager::BtnOfOpenUnionScene()
{
    if (!passes(SdkHost::isOnline(), "kqe_312"))
        return;
    // The same limit as for the chat, put the other way round: progress equal to it is still too
    // little. Here the player is told what opens the union instead of getting a plain toast.
    if (MenuGates::progress() <= opensAbove::unions)
        return MenuGates::tellWhatOpens(opensAbove::unions);
    // Tests whether the call is set at all, because the next step runs it.
    if (!passes(MenuRows::askUnionId, "menu_closed"))
        return;
    // Who has gone elsewhere in the meantime is not called back.
    MenuRows::askUnionId(answer([this](const std::string &reply) { GetUnionIDInfo(reply); }));
    MDebug::Log("进入公会场景！");
}

void MainPanelManager::GetUnionIDInfo(const std::string &reply)
{
    MDebug::Log(reply);
    MPlayerPrefs::SetInt("nut", 1);
    const std::optional<int> id = MenuRows::unionIdOf(reply);
    // A reply without a readable id ends here, and the stored id keeps its old value.
    if (!id)
        return;
    // Stored even when it is below 1, so an old id does not outlast the union.
    preferences().setInt(UNIONID, *id);
    // An id of 0 leads to the search for a union, 57 to the union's scene. A second reply during a
    // move starts no second one.
    if (*id < 1)
        BtnOfOpenSearchUnion();
    else if (!move)
        move = UIGameManager::Instance().start(OpenUnionScene());
}

void MainPanelManager::BtnOfOpenSearchUnion()
{
    open(SearchGameUnionPanel);
    teachOnce(FIRST_Search_UNION, "teach_gonghui1");
}

Routine MainPanelManager::OpenUnionScene()
{
    // The exchange clears the flag as it reads it, so data that is waiting is sent once, before
    // the scene changes.
    if (std::exchange(isSendData, false))
        SaveDataManager::SaveData(SAVE_PLAYER_DATA, PlayerDataManager::Instance().Player.ToString());
    // Waits until the union's window has been opened, so that the tutorial is not asked for over
    // the old scene.
    co_await moveTo("Union", UnionPanel);
    teachOnce(FIRST_ENTER_UNION, "teach_gonghui2");
}

void MainPanelManager::OpenHomeScene()
{
    // While a move is under way the tap is dropped without a toast, as hasWindow is then not
    // asked.
    if (!move && hasWindow(HomeDisplayPanel))
        move = UIGameManager::Instance().start(moveTo("jiayuan", HomeDisplayPanel));
}

// The hub runs it, so that it comes to its end whoever hides the menu. The window lowers the loading page.
Routine MainPanelManager::moveTo(std::string scene, PanelName window)
{
    // Stays set just while the scene loads, and is cleared before the windows change. The scene's
    // name is taken by value because the routine runs on after its caller has returned, when a
    // reference to a temporary string would dangle.
    UIManagerBase::IsInCoroutine = true;
    SceneChanges::SetCover_MainMask(true);
    co_await loadScene(scene);
    UIManagerBase::IsInCoroutine = false;
    // The menu goes first and the new window opens after it, both once the scene is there.
    HidePanelSelf();
    UIManagerBase::Instances->OpenPanel(window);
}

// --- Tutorials

void MainPanelManager::teach22()
{
    HubServices::tutorialWanted("Teach22");
}

void MainPanelManager::Teach_gonghui1()
{
    HubServices::tutorialWanted("teach_gonghui1");
}

void MainPanelManager::StartHomeTeach()
{
    HubServices::tutorialWanted("teach_hangkong");
}

void MainPanelManager::ToPlayTutorial(Object *teach)
{
    // The object's own name is the tutorial's key, so renaming it in the scene changes which
    // tutorial plays. Null is ignored.
    if (teach)
        HubServices::tutorialWanted(teach->name());
}

// --- For developers

void MainPanelManager::Test()
{
    if (HubState::AllowTestButton)
        HubServices::ToPlayTutorial(0);
}

void MainPanelManager::BtnAddExp()
{
    if (HubState::AllowTestButton)
        Grants::SetPlayData(100'000);
}

void MainPanelManager::EnterTutorial()
{
    if (HubState::AllowTestButton)
        SceneChanges::EnterLevel("CGtest_G", GameType::Tutorial);
}

void MainPanelManager::DeleteKey()
{
    // Forgets what teachOnce has noted, so both union tutorials are asked for again at the next
    // visit. The stored union id stays.
    if (HubState::AllowTestButton)
        for (const char *key : {FIRST_ENTER_UNION, FIRST_Search_UNION})
            MPlayerPrefs::DeleteKey(key);
}
