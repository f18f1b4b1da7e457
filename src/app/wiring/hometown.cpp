#include "app/wiring/wiring.h"
#include "features/daily/seven_days/seven_day_data_manager.h"
#include "features/hometown/hometown_data_manager.h"
#include "inventory/grants/grants.h"

static const Wiring hometownWiring(WiredFeature::Hometown, [] {
    Grants::owners[HometownDataManager::fuelGrant] = [](int fuel) {
        HometownDataManager::Instance().SetTotalFuel(fuel);
    };
    SevenDayDataManager::commandTowerLevel = [] {
        return HometownDataManager::Instance().GetHomeBuildingData(HomeBuildingType::指挥塔).level;
    };
});
