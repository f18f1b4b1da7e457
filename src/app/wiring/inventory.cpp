#include "app/wiring/wiring.h"
#include "framework/notice/tips_window.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/items_manager.h"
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

static const Wiring inventoryWiring(Feature::Inventory, [] {
    Wiring::everyDay[DailyReset::Ledger] = ItemsManager::ClearData;
    Wiring::everyWeek[WeeklyReset::Ledger] = ItemsManager::WeeklyClearData;
    Wiring::atStart[StartRead::Ledger] = ItemsManager::ReadData;
    Wiring::atStart[StartRead::LedgerCounters] = ItemsManager::ResetData;

    EquipmentDataManager::betterPieceCame.listen(showNewEquipment);
    TipsWindow::achievementAnswered.listen(answerAchievement);
    TipsWindow::equipmentAnswered.listen(answerNewEquipment);
});
