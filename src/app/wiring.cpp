#include "app/wiring.h"
#include "data/clock/time_data_manager.h"
#include "framework/notice/tips_window.h"
#include "sdk/domestic/l_qorvane.h"
#include "windows/ui_manager_base.h"

static void answerAchievement(bool wantsToSee)
{
    if (wantsToSee)
        UIManagerBase::Instances->OpenPanel(PanelName::AchievementPanel);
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
    TipsWindow::achievementAnswered.listen(answerAchievement);
    TipsWindow::equipmentAnswered.listen(answerNewEquipment);
}
