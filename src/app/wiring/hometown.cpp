#include "app/wiring/wiring.h"
#include "data/clock/time_data_manager.h"
#include "features/daily/seven_days/seven_day_data_manager.h"
#include "features/hometown/airport_missions.h"
#include "features/hometown/hometown_data_manager.h"
#include "inventory/grants/grants.h"

static const Wiring hometownWiring(WiredFeature::Hometown, [] {
    // A clock that was wrong is noticed on the day on which it is set right, also by who does not go there.
    TimeDataManager::timeSet.listen([] {
        HometownDataManager::Instance().catchUp();
        AirportMissions::missions();
    });
    Grants::owners[HometownDataManager::fuelGrant] = [](int fuel) {
        HometownDataManager::Instance().SetTotalFuel(fuel);
    };
    SevenDayDataManager::commandTowerLevel = [] {
        return HometownDataManager::Instance().GetHomeBuildingData(HomeBuildingType::指挥塔).level;
    };
});
