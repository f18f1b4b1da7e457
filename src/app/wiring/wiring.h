// Who hears of what: lower floors tell, and only the app knows all who listen. Each feature has a file here:
//
//     static const Wiring inventoryWiring(WiredFeature::Inventory, [] {
//         Wiring::everyDay[DailyReset::Ledger] = ItemsManager::ClearData;
//         EquipmentDataManager::betterPieceCame.listen(showNewEquipment);
//     });
#pragma once

#include "app/wiring/order.h"

#include <map>

struct Wiring {
    using Action = void (*)();

    Wiring(WiredFeature feature, Action wire);
    static void wireAll(); // once, before the first scene

    // These look for their managers only when they run.
    static inline std::map<DailyReset, Action> everyDay;
    static inline std::map<WeeklyReset, Action> everyWeek;
    static inline std::map<StartRead, Action> atStart;
    static inline std::map<OldSave, Action> oldSaves;
};
