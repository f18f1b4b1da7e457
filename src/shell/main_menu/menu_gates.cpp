#include "shell/main_menu/menu_gates.h"
#include "data/clock/time_data_manager.h"
#include "data/save/profile.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/maps.h"
#include "engine/core/resources.h"
#include "features/pvp/arena_week.h"
#include "framework/core/state.h"
#include "framework/notice/notices.h"
#include "framework/notice/tips_window.h"
#include "framework/text/text.h"
#include "inventory/window_pages.h"
#include "sdk/domestic/l_qorvane.h"
#include "windows/panel.h"
#include "windows/ui_manager_base.h"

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

bool MenuGates::isBuilt(PanelName window)
{
    const std::string name(toText(window));
    return ClassInfo::find(name) || Resources::has("windows/" + name);
}

static bool refuseInWords(const std::string &words)
{
    TipsWindow::Instance().CreatPopWindow(words, nullptr, nullptr, true);
    return false;
}

static bool needsFullLineUp()
{
    if (!isLineUpFull())
        confirm("pvp_85");
    return isLineUpFull();
}

static bool mayEnterLadder()
{
    if (!SdkHost::isOnline()) {
        toast("menu_arena_offline");
        return false;
    }
    if (ArenaWeek::isSettling()) {
        const DateTime now = TimeDataManager::NowTime();
        return refuseInWords(text("menu_arena_settling", 59 - now.minute(), 59 - now.second()));
    }
    return needsFullLineUp();
}

PanelName MenuGates::check(PanelName name, bool isTest)
{
    const ProgressGate *gate = ProgressGate::of(name, ProgressGate::FromMenu);
    const bool isLadder = name == PanelName::PVPMainPanel, isArena = name == PanelName::PvpSelectPanel;
    if (!gate || ((isLadder || isArena) && TutorialState::TutorialPlaying)) // a tutorial shows them to anyone
        return name;
    if (isTest || gate->isOpen())
        return (isLadder && !mayEnterLadder()) || (isArena && !mayChooseArena()) ? PanelName::Null : name;
    if (isLadder) {
        CueNotOpenPage::ShowID = 5;
        return PanelName::CueNotOpen_Window;
    }
    tellWhatOpens(gate->above);
    return PanelName::Null;
}

bool MenuGates::mayEnterArena()
{
    if (!SdkHost::isOnline() || !TimeDataManager::isServerTime) {
        toast("kqe_314");
        return false;
    }
    if (const Ref<LQorvane> sdk = LQorvane::Instance(); !sdk || sdk->UID().empty())
        return refuseInWords(text("menu_arena_no_account"));
    return needsFullLineUp();
}

// A weak device may have dropped the menu.
void MenuGates::jump(PanelName window)
{
    UIManagerBase &windows = *UIManagerBase::Instances;
    if (!windows.find(PanelName::MainPanel))
        windows.OpenPanel(PanelName::MainPanel);
    windows.find(PanelName::MainPanel)->get<Panel>()->InterfaceJump(window);
}
