#include "shell/main_menu/menu_gates.h"
#include "data/clock/time_data_manager.h"
#include "data/save/profile.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/maps.h"
#include "engine/core/resources.h"
#include "framework/core/state.h"
#include "framework/notice/notices.h"
#include "framework/notice/tips_window.h"
#include "framework/text/text.h"
#include "inventory/window_pages.h"
#include "sdk/domestic/l_qorvane.h"
#include "windows/panel.h"
#include "windows/ui_manager_base.h"
#include <algorithm>

int MenuGates::progress()
{
    return PlayerDataManager::Instance().Player.Scene;
}

std::string MenuGates::stageThatOpens(int above)
{
    const auto stage = MapDataManager::getMapData(above);
    return stage ? stage->MapChapter : "";
}

void MenuGates::tellWhatOpens(int above)
{
    TipsWindow::Instance().CreatTips(text("kqe_268", stageThatOpens(above)));
}

bool MenuGates::isLineUpFull()
{
    return std::ranges::all_of(HubState::ToPlayRoleID, [](int hero) { return hero >= 0; });
}

bool MenuGates::isBuilt(PanelName window)
{
    const std::string name(toText(window));
    return ClassInfo::find(name) || Resources::has("windows/" + name);
}

static bool reachesServer()
{
    return SdkHost::isOnline() && TimeDataManager::isServerTime;
}

static bool refuseInWords(const std::string &words)
{
    TipsWindow::Instance().CreatPopWindow(words, nullptr, nullptr, true);
    return false;
}

static bool needsFullLineUp(const char *otherwise)
{
    if (!MenuGates::isLineUpFull())
        confirm(otherwise);
    return MenuGates::isLineUpFull();
}

static bool mayEnterLadder()
{
    if (!SdkHost::isOnline()) {
        toast("menu_arena_offline");
        return false;
    }
    // The week's last hour belongs to its settlement.
    if (const DateTime now = TimeDataManager::NowTime(); now.dayOfWeek() == 0 && now.hour() == 23)
        return refuseInWords(text("menu_arena_settling", 59 - now.minute(), 59 - now.second()));
    return needsFullLineUp("pvp_85");
}

static bool mayChooseArena()
{
    if (!reachesServer()) {
        toast("kqe_271");
        return false;
    }
    return needsFullLineUp("kqe_272");
}

PanelName MenuGates::check(PanelName name, bool isTest)
{
    using enum PanelName;
    static constexpr struct {
        PanelName window;
        int above;
        bool (*asksMore)() = nullptr; // the arena's windows, which a tutorial shows to anyone
    } gates[] = {
        {WPrisonPanel, opensAbove::prison},
        {ScienceTechnologyPanel, opensAbove::science},
        {PVPMainPanel, opensAbove::arena, mayEnterLadder},
        {PvpSelectPanel, opensAbove::arena, mayChooseArena},
        {WPyrelleTowerPanel, opensAbove::tower},
        {WPolicePanel, opensAbove::guard},
        {BossSelectPanel, opensAbove::guard},
        {AirportPanel, opensAbove::airport},
    };
    const auto gate = std::ranges::find_if(gates, [&](const auto &each) { return each.window == name; });
    if (gate == std::end(gates) || (gate->asksMore && TutorialState::TutorialPlaying))
        return name;
    if (isTest || progress() > gate->above)
        return !gate->asksMore || gate->asksMore() ? name : Null;
    if (name == PVPMainPanel) {
        CueNotOpenPage::ShowID = 5;
        return CueNotOpen_Window;
    }
    tellWhatOpens(gate->above);
    return Null;
}

bool MenuGates::mayEnterArena()
{
    if (!reachesServer()) {
        toast("kqe_314");
        return false;
    }
    if (const Ref<LQorvane> sdk = LQorvane::Instance(); !sdk || sdk->UID().empty())
        return refuseInWords(text("menu_arena_no_account"));
    return needsFullLineUp("pvp_85");
}

// A weak device may have dropped the menu.
void MenuGates::jump(PanelName window)
{
    UIManagerBase &windows = *UIManagerBase::Instances;
    if (!windows.find(PanelName::MainPanel))
        windows.OpenPanel(PanelName::MainPanel);
    windows.find(PanelName::MainPanel)->get<Panel>()->InterfaceJump(window);
}
