#include "inventory/heroes/power_news.h"
#include "data/save/m_player_prefs.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/loop.h"
#include "engine/core/time.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/roster.h"
#include <set>

Event<> PowerNews::waits, PowerNews::powerShown;
Event<const PowerNews::PowerRise &> PowerNews::powerRose;

static constexpr const char *SAVE_LAST_TOTAL_POWER = "lastP";
static bool isChanged = false, isDue = false;
static double changedAt = 0;
static std::set<int> grown; // base ids

void PowerNews::ShowPower(const HeroData *hero)
{
    isChanged = isDue = true;
    changedAt = Time::sinceStart;
    if (hero)
        grown.insert(baseIdOf(*hero));
}

int PowerNews::CalculateTotalPower()
{
    const int total = LineUp::GetTotalPower();
    MPlayerPrefs::SetInt(SAVE_LAST_TOTAL_POWER, total);
    return total;
}

// Four stars at once are one rise, and first the player sees what the deed has brought.
static const Loop::Turn turn(Loop::LateSteps, [] {
    constexpr double moment = 0.4;
    if (std::exchange(isChanged, false))
        PowerNews::powerShown();
    if (isDue && Time::sinceStart > changedAt + moment)
        PowerNews::waits();
});

// A hero makes his partners stronger, and cards all: from now on each is known as he is.
void PowerNews::tell()
{
    const int before = MPlayerPrefs::GetInt(SAVE_LAST_TOTAL_POWER);
    const PowerRise team{true, before, CalculateTotalPower()};
    PowerRise others{false, 0, 0};
    for (const auto &hero : HeroRoster::Instance().roleList) {
        if (!hero->isOwn)
            continue;
        if (grown.contains(baseIdOf(*hero)) && !std::ranges::count(LineUp::ToPlayRole, hero)) {
            others.beginPower += hero->lastPower();
            others.endPower += hero->CurrentPower();
        }
        hero->SetLastPower();
    }
    grown.clear();
    isDue = false;
    const PowerRise &rise = team.beginPower < team.endPower ? team : others;
    if (rise.beginPower < rise.endPower)
        powerRose(rise);
}

bool PowerNews::isForgotten()
{
    return !isDue && std::ranges::any_of(HeroRoster::Instance().roleList, [](const auto &hero) {
        return hero->isOwn && hero->lastPower() < hero->CurrentPower();
    });
}
