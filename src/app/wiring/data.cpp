#include "app/wiring/wiring.h"
#include "data/clock/time_data_manager.h"
#include "data/save/save_key.h"
#include "data/stages/map_data_manager.h"
#include "engine/core/mistakes.h"
#include "engine/store/new_entries.h"
#include "engine/store/preferences.h"
#include "features/archive/cloud_archive.h"
#include "sdk/cloud/entry_owners.h"
#include "sdk/domestic/l_qorvane.h"
#include <algorithm>

static const Wiring clockWiring(WiredFeature::Clock, [] {
    LQorvane::OnGotPackageListData.listen(TimeDataManager::readServerParameters);
});

// What has no owner would get lost with the next download, or come to another account.
static void demandOwner(const std::string &name)
{
    const auto entries = SaveKey::all();
    if (EntryOwners::isUnknown(name, preferences().getString("imei")) && !std::ranges::count(entries, name))
        Mistakes::report("the table of owners lacks the preference " + name);
}

static const Wiring archiveWiring(WiredFeature::Archive, [] {
    if (Mistakes::areWatched())
        onNewPreference = demandOwner;
    Wiring::everyDay[DailyReset::CloudArchive] = CloudArchive::ClearData;
    Wiring::everyDay[DailyReset::Maps] = MapDataManager::ClearData;
    Wiring::atStart[StartRead::Maps] = MapDataManager::ResetData;
});
