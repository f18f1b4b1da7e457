/*
 * Stores an achievement entry, reads it in a run of its own and saves it again to see what is
 * left. The well-formed record 77777 and the unreadable one are both gone afterwards, while the
 * record before them comes back unchanged.
 */
#include "data/tables/data_manager.h"
#include "data/tables/rows/events.h"
#include "engine/core/log.h"
#include "engine/store/preferences.h"
#include "inventory/save_datas.h"
#include "support/new_run.h"
#include <gtest/gtest.h>

TEST(Achievements, progressComesBackAlsoFromDamagedSaves)
{
    const struct {
        const char *entry; // as the run before it left it
        int passed;
        const char *after;
    } cases[] = {
        {"", 0, ""},
        {"1_True_False_False_True_3_0;77777_True_True_True_True_9_9", 3, "1_True_False_False_True_3_0"},
        {"1_True_False_False_True_3_0;damaged", 3, "1_True_False_False_True_3_0"},
    };
    for (const auto &[entry, passed, after] : cases)
        inNewRun([&] {
            const Log::Capture quiet;
            // The entry has to be in place before the list is first read in this run.
            preferences().setString("28", entry);
            DataManager::Achievements.read();
            SaveDatas &saves = SaveDatas::Instance();
            EXPECT_EQ(saves.ReadAchievementList()[0]->passedTimes, passed);
            // Nothing is changed in between, so an empty entry stays empty.
            saves.SaveAchievementList(true);
            EXPECT_EQ(preferences().getString("28"), after);
        });
}
