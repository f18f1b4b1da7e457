/*
 * Gathers changes of power and tells them later as a single rise. ShowPower only marks what
 * changed and when; the late step then raises powerShown, and raises waits once no change has come
 * for 0.4 seconds. Tell empties the marks, compares power before and after, and raises powerRose
 * if it grew.
 */
#include "inventory/heroes/power_news.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/loop.h"
#include "engine/core/time.h"
#include "engine/store/preferences.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/roster.h"
#include <map>

Event<> PowerNews::waits, PowerNews::powerShown;
Event<const PowerNews::PowerRise &> PowerNews::powerRose;

static constexpr const char *SAVE_LAST_TOTAL_POWER = "lastP";
static bool isChanged = false, isTeamDue = false;
static double changedAt = 0;
static std::map<int, int> grown; // outside the line-up: by base id, the power that was known before

void PowerNews::ShowPower(const HeroData *hero)
{
    isChanged = true;
    changedAt = Time::sinceStart;
    const auto own = hero ? HeroRoster::Instance().FindRoleInRolelist(*hero) : nullptr;
    // A hero without a roster entry counts for the line-up too. For the others try_emplace keeps
    // the first known power: 100 to 120 and then to 150 is told as 100 to 150.
    if (!own || std::ranges::count(LineUp::ToPlayRole, own))
        isTeamDue = true;
    else
        grown.try_emplace(baseIdOf(*own), own->lastPower());
}

int PowerNews::CalculateTotalPower()
{
    const int total = LineUp::GetTotalPower();
    preferences().setInt(SAVE_LAST_TOTAL_POWER, total);
    return total;
}

// Waits a moment: four stars at once are told as one rise, after the player has seen what they brought.
static const Loop::Turn turn(Loop::LateSteps, [] {
    constexpr double moment = 0.4;
    if (std::exchange(isChanged, false))
        PowerNews::powerShown();
    if ((isTeamDue || !grown.empty()) && Time::sinceStart > changedAt + moment)
        PowerNews::waits();
});

void PowerNews::tell()
{
    PowerRise team{true, 0, 0}, others{false, 0, 0};
    if (std::exchange(isTeamDue, false)) {
        // The old total must be read first, since CalculateTotalPower overwrites it.
        team.beginPower = preferences().getInt(SAVE_LAST_TOTAL_POWER);
        team.endPower = CalculateTotalPower();
    }
    for (const auto &[id, before] : std::exchange(grown, {})) {
        HeroData &hero = *HeroRoster::Instance().FindRoleInRolelistForTies(id);
        others.beginPower += before;
        others.endPower += hero.CurrentPower();
        hero.SetLastPower();
    }
    // A rise of the line-up goes before one of the others.
    const PowerRise &rise = team.beginPower < team.endPower ? team : others;
    if (rise.beginPower < rise.endPower)
        powerRose(rise);
}
