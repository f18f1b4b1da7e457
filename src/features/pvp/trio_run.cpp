/*
 * Keeps the weekday run and its four boxes. Wins and losses come from the shared `MyRankData`, and
 * the boxes already claimed from one saved text. A claim reads both, grants the goods and then
 * writes its flag, while `ClearData` starts the day anew.
 */
#include "features/pvp/trio_run.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "engine/store/preferences.h"
#include "engine/text/delimited.h"
#include "features/pvp/arena_week.h"
#include "inventory/grants/grants.h"
#include "inventory/pay.h"

bool TrioRun::isOver()
{
    // 9 wins of 11 fights are 2 losses, and the run goes on; 9 of 12 are 3, and it ends.
    return !ArenaWeek::isWeekend() && (MyRankData.wins >= mostWins || MyRankData.losses() >= mostLosses);
}

const std::array<TrioRun::Box, 4> &TrioRun::boxes()
{
    using namespace Currencies;
    constexpr int chip = 6;
    static const std::array<Box, 4> all{{
        {2, {{Gold, 2000, 1}, {chip, 20, 1}, {Honour, 100, 1}}},
        {4, {{Gold, 4000, 1}, {chip, 30, 1}, {Honour, 200, 1}}},
        {7, {{Diamond, 50, 1}, {chip, 300, 1}, {Honour, 400, 1}}},
        {10, {{Diamond, 100, 1}, {chip, 400, 1}, {Honour, 800, 1}}},
    }};
    return all;
}

std::array<int, 4> TrioRun::ReadGet()
{
    std::array<int, 4> getInfo{};
    const auto flags = split(MPlayerPrefs::GetString(SAVE_GET_AWARD), "_");
    // A shorter text leaves the other boxes unclaimed, and surplus parts are ignored.
    for (size_t box = 0; box < std::min(flags.size(), getInfo.size()); ++box)
        getInfo[box] = flags[box] == "1";
    return getInfo;
}

void TrioRun::SaveGet(size_t index)
{
    auto getInfo = ReadGet();
    getInfo.at(index) = 1;
    MPlayerPrefs::SetString(SAVE_GET_AWARD, join(getInfo, "_"));
}

bool TrioRun::claim(size_t box)
{
    // `isOpened` must come before the flag is read: its `at` throws for a box past the last, while
    // `[]` does not check.
    if (ArenaWeek::isWeekend() || !isOpened(box) || ReadGet()[box])
        return false;
    for (const GoodsInfo &goods : boxes()[box].goods)
        Grants::AddAllData(goods.Type, goods.Num, OUTPUTTYPE::多人pvp, goods.Quality, true);
    SaveGet(box);
    return true;
}

void TrioRun::ClearData()
{
    MPlayerPrefs::DeleteKey(SAVE_GET_AWARD);
    if (TimeDataManager::NowTime().dayOfWeek() != 0) // Sunday goes on with Saturday's
        MyRankData = {};                             // or yesterday's wins would open today's boxes
}

void TrioRun::ReadOldData()
{
    for (size_t box = 0; box < 3; ++box)
        if (const std::string key = "MultiBox" + toText(box); preferences().has(key)) {
            // The old key counts by being there, whatever its value. It is erased, or it would
            // mark the box again at the next call.
            SaveGet(box);
            preferences().erase(key);
        }
}

std::vector<GoodsInfo> TrioRun::weekendAward(int tier)
{
    constexpr int diamonds[] = {600, 300, 100, 20}, honour[] = {3000, 1500, 600, 200};
    return {{Currencies::Diamond, diamonds[tier]}, {Currencies::Honour, honour[tier]}};
}
