/*
 * Tells which daily modes are open, how many tries are left and whether a red dot is due. The
 * counts come from functions that each mode enters in the maps; the rows join them with isOpen.
 */
#include "features/events/daily_tasks.h"
#include "data/clock/time_data_manager.h"
#include "data/save/profile.h"
#include "data/tables/rows/heroes.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/text/delimited.h"
#include "inventory/heroes/roster.h"
#include <algorithm>

std::map<DailyMode, DailyTasks::Tries> DailyTasks::modes, DailyTasks::olderModes;

int DailyTasks::firstStage(DailyMode mode)
{
    // In the order of DailyMode: Guard is 2, so 19. HeroTrial's 0 goes unused in isOpen, which
    // asks for the hero instead.
    constexpr int stages[count] = {6, 15, 19, 24, 0, 0};
    return stages[int(mode)];
}

bool DailyTasks::isOpen(DailyMode mode)
{
    if (mode == DailyMode::HeroTrial)
        return HeroRoster::Instance().IsOwnRole(trialHero);
    return PlayerDataManager::Instance().Player.Scene >= firstStage(mode);
}

static DailyTasks::Row rowAmong(const std::map<DailyMode, DailyTasks::Tries> &counted, DailyMode mode)
{
    // Asked before the counters, so a closed mode's functions are not called for its row.
    if (!DailyTasks::isOpen(mode) || !counted.contains(mode))
        return {"", DailyTasks::isOpen(mode)};
    const DailyTasks::Tries &tries = counted.at(mode);
    return {toText(tries.left()) + "/" + toText(tries.allowance()), tries.left() > 0};
}

DailyTasks::Row DailyTasks::rowOf(DailyMode mode)
{
    return rowAmong(modes, mode);
}

DailyTasks::Row DailyTasks::olderRowOf(DailyMode mode)
{
    return rowAmong(olderModes.contains(mode) ? olderModes : modes, mode);
}

bool DailyTasks::hasDot(DailyMode mode)
{
    return TimeDataManager::isServerTime && modes.contains(mode) && modes.at(mode).hasDot();
}

bool DailyTasks::CanShowRedpoint()
{
    return std::ranges::any_of(modes, [](const auto &mode) { return hasDot(mode.first); });
}

int DailyTasks::guardAllowance()
{
    return VipTowerSys::GetVipBouns().addBigboss + 1;
}

int DailyTasks::trialAllowance()
{
    // Three tries per quality, at most 15: quality 4 gives 12, quality 6 gives 15. Ask only when
    // the hero is owned.
    return std::min(HeroRoster::Instance().FindRoleInRolelist(trialHero)->Quality * 3, 15);
}
