#include "app/wiring/wiring.h"
#include "data/clock/time_data_manager.h"
#include "data/stages/map_data_manager.h"
#include "features/archive/cloud_archive.h"
#include "sdk/domestic/l_qorvane.h"

static const Wiring clockWiring(WiredFeature::Clock, [] {
    LQorvane::OnGotPackageListData.listen(TimeDataManager::readServerParameters);
});

static const Wiring archiveWiring(WiredFeature::Archive, [] {
    Wiring::everyDay[DailyReset::CloudArchive] = CloudArchive::ClearData;
    Wiring::everyDay[DailyReset::Maps] = MapDataManager::ClearData;
    Wiring::atStart[StartRead::Maps] = MapDataManager::ResetData;
});
