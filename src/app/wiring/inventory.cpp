#include "app/wiring/wiring.h"
#include "framework/notice/tips_window.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/items_manager.h"

static void showNewEquipment(const EquipmentDataManager::Piece &piece)
{
    TipsWindow::Instance().OpenEquWindow(true, piece);
}

static const Wiring inventoryWiring(WiredFeature::Inventory, [] {
    Wiring::everyDay[DailyReset::Ledger] = ItemsManager::ClearData;
    Wiring::everyWeek[WeeklyReset::Ledger] = ItemsManager::WeeklyClearData;
    Wiring::atStart[StartRead::Ledger] = ItemsManager::ReadData;
    Wiring::atStart[StartRead::LedgerCounters] = ItemsManager::ResetData;

    EquipmentDataManager::betterPieceCame.listen(showNewEquipment);
});
