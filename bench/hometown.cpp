// The hometown catches up with a year away, with all its buildings at work.
#include "bench.h"

#include "data/clock/time_data_manager.h"
#include "data/save/save_data_manager.h"
#include "engine/steps/steps.h"
#include "features/hometown/hometown_data_manager.h"

#include <cstdio>

static void measureYearAway(const StepWords &)
{
    HometownDataManager &home = HometownDataManager::Instance();
    std::vector<double> returns;
    // Each round saves the same state first, so that all 21 begin alike. Only the clock is not
    // turned back: each year starts where the last ended, 7665 days in all.
    for (int year = 0; year < 21; ++year) {
        SaveDataManager::SaveData(home.HOME_DATA,
                                  "True|0|9000|30+30+30+30+30+30|2+2+2+2+2+2|0|0|0|0|0|0|0|0|0|0");
        SavedEntry::forgetAll();
        home.catchUp();
        home.StartSFTimer();
        for (int slot = 1; slot <= hometown::coreSlots; ++slot)
            home.StartRC(slot);
        // Worked out before the timing starts, so that only the setting of the clock and what it
        // sets off are counted.
        const DateTime later = TimeDataManager::NowTime().addDays(365);
        // The hometown listens to the clock.
        returns.push_back(milliseconds([&] { TimeDataManager::setNowTime(later); }));
    }
    report("hometown_year_away", median(returns), "ms");
    std::fflush(stdout);
}

static void yearAway()
{
    // The word must exist before the file of steps is played, and being static it is made only
    // when this workload runs.
    static const StepWord measure("measure-year-away", "", measureYearAway);
    playInFreshGame("bench/hometown.steps");
}
static const Workload hometownYear("hometown_year_away", yearAway);
