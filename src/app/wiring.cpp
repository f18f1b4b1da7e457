#include "app/wiring.h"
#include "data/clock/time_data_manager.h"
#include "framework/notice/tips_window.h"
#include "inventory/gear/equipment_data_manager.h"
#include "sdk/domestic/l_qorvane.h"
#include "windows/ui_manager_base.h"

static void answerAchievement(bool wantsToSee)
{
    if (wantsToSee)
        UIManagerBase::Instances->OpenPanel(PanelName::AchievementPanel);
}

static void showNewEquipment(const EquipmentDataManager::Piece &piece)
{
    TipsWindow::Instance().OpenEquWindow(true, piece);
}

static void answerNewEquipment(bool wantsToWear)
{
    TipsWindow::Instance().OpenEquWindow(false, nullptr);
    if (wantsToWear)
        UIManagerBase::Instances->OpenPanel(PanelName::EquipmentPanel);
}

// Several listeners of one event are called in the order in which they stand here.
void listenToAll()
{
    LQorvane::OnGotPackageListData.listen(TimeDataManager::readServerParameters);
    EquipmentDataManager::betterPieceCame.listen(showNewEquipment);
    TipsWindow::achievementAnswered.listen(answerAchievement);
    TipsWindow::equipmentAnswered.listen(answerNewEquipment);
}
