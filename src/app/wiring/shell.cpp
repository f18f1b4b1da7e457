#include "app/wiring/wiring.h"
#include "data/save/tutorial_record.h"
#include "data/tables/rows/gear.h"
#include "economy/purchases/pay_manager.h"
#include "framework/core/m_debug.h"
#include "framework/notice/tips_window.h"
#include "inventory/items_manager.h"
#include "inventory/logs/log_manager.h"
#include "inventory/logs/send_data.h"
#include "inventory/stages/fight_state.h"
#include "inventory/window_pages.h"
#include "sdk/common/open_requests.h"
#include "sdk/domestic/l_qorvane.h"
#include "shell/cover/gift_codes.h"
#include "shell/hub/ui_game_manager.h"
#include "shell/player_names.h"
#include "ui/main_menu/main_panel_manager.h"
#include "windows/new_equipment.h"
#include "windows/page_jumps.h"
#include "windows/ui_manager_base.h"

// --- The ways out of the two pop-ups with news

static void answerAchievement(bool wantsToSee)
{
    if (wantsToSee)
        UIManagerBase::Instances->leaveFor(PanelName::AchievementPanel);
}

static void openEquipment()
{
    UIManagerBase::Instances->leaveFor(PanelName::EquipmentPanel);
}

static void leaveForEquipment(const char *logLine)
{
    MDebug::Log(logLine);
    TipsWindow::Instance().OpenEquWindow(false);
    openEquipment();
}

static void answerNewEquipment(bool wantsToWear)
{
    TipsWindow &tips = TipsWindow::Instance();
    EquipmentPage::role = LineUp::ToPlayRole[0];
    EquipmentPage::SelectedInEquipBox = tips.newEqu ? tips.newEqu->Part - 1 : 0;
    if (!wantsToWear) {
        tips.OpenEquWindow(false);
    } else if (!HubState::IsSweep) {
        leaveForEquipment("商城界面跳转");
    } else if (HubState::IsSuccessPanel) {
        MDebug::Log("成功界面跳转");
        tips.OpenEquWindow(false);
        SceneChanges::ExitLevel(false, [] {
            HubServices::reviveVideoDue();
            openEquipment();
        });
    } else {
        MDebug::Log("扫荡界面", SweepState::IsSweepIng);
        if (!SweepState::IsSweepIng)
            leaveForEquipment("扫荡界面跳转");
    }
}

// --- What the publisher is told

static void reportToPublisher()
{
    UIManagerBase::opening.listen([](PanelName window) { SendPageJumpManager::SendPageJump(window); });
    UIManagerBase::fullWindowShown.listen(
        [](PanelName window) { SendPageJumpManager::fromPanelName = window; });
    ItemsManager::spent.listen([](int, int count) {
        if (count > 0)
            SendData::SendDatas(5);
    });
    ItemsManager::gained.listen(LogManager::SendOutputGoods);
    ItemsManager::paid.listen([](const ItemsManager::Spending &paid) {
        LogManager::SendConsumeLog(paid.item, paid.forItem, paid.reason, paid.count, paid.level);
    });
}

static const Wiring shellWiring(WiredFeature::Shell, [] {
    OpenRequests::due.listen(PlayerNames::settleRequests);
    OpenRequests::due.listen([] {
        LQorvane::Instance()->settleRequests([](bool isValid, const std::string &reply) {
            if (isValid)
                TipsWindow::Instance().CreatTips(GiftCodes::summary(reply, GiftCodes::Desk::Cover));
        });
    });
    Wiring::oldSaves[OldSave::Tutorials] = TutorialRecord::ReadTeachOldData;

    PayManager::delivered.listen(MainPanelManager::UpdateRedPoint);
    UIGameManager::firstRun.listen(PlayerNames::CheckName);
    LanguageSwitch::OnChangeLanguage.listen(MainPanelManager::RefreshUIText);
    PlayerNames::renamed.listen(MainPanelManager::SetPlayerName);
    TipsWindow::achievementAnswered.listen(answerAchievement);
    TipsWindow::equipmentShown.listen(drawNewEquipment);
    TipsWindow::equipmentAnswered.listen(answerNewEquipment);
    reportToPublisher();
});
