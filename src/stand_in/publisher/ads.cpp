// The servers' side of ads: where they may be shown, and how often.
#include "engine/core/time.h"
#include "engine/text/numbers.h"
#include "stand_in/publisher/calendar.h"
#include "stand_in/publisher/servers.h"
#include <nlohmann/json.hpp>

namespace stand_in {

// A video here takes three seconds, so that only these limits keep it from paying better than playing does.
// On the first day gold and experience would lift a team past the first two chapters.
static constexpr int adsADay = 60;
static Json videoLimits(bool isFirstDay)
{
    static const struct {
        int plays, onFirstDay;
        std::vector<int> positions;
    } limits[] = {
        {3, 3, {-4, -10, -33}},       // diamonds, and what costs diamonds
        {3, 3, {-27, -35, -38}},      // fragments
        {3, 3, {-26, -28, -29, -30}}, // the rest of the stall
        {5, 1, {-3, -7, -9}},         // gold, sweeps
        {5, 0, {-6}},                 // experience
        {6, 6, {-25}},
        {10, 2, {-22, -23}}, // the gifts in steps
    };
    Json rules = Json::array();
    for (const auto &[plays, onFirstDay, positions] : limits)
        for (const int position : positions) // a position is refused once it is past its limit
            rules.push_back(
                {{"site", position}, {"rate", 100}, {"limit", (isFirstDay ? onFirstDay : plays) - 1}});
    return rules;
}

// Between two screens: seldom, after something is done and never on the way into a fight. A VIP sees none.
static void addScreenRules(Json &rules)
{
    static constexpr struct {
        int position, percent, plays;
    } screens[] = {
        {4, 15, 2},                                        // a victory
        {9, 10, 1}, {10, 10, 1}, {11, 10, 1}, {12, 10, 1}, // the modes' entrances
        {13, 5, 1}, {14, 5, 1},  {15, 5, 1},               // team, cards, hometown
    };
    for (const auto &[position, percent, plays] : screens)
        rules.push_back({{"site", position}, {"rate", percent}, {"limit", plays - 1}});
}

std::int64_t Servers::daysKnown()
{
    const std::int64_t today = Clock::seconds() / TimeSpan::day;
    if (optLong(state, "since", today + 1) > today) { // none, or one by a wrong clock
        state["since"] = today;
        save();
    }
    return today - optLong(state, "since", today);
}

std::string Servers::adConfig(const JavaArguments &)
{
    Json rules = videoLimits(wantsPauses && daysKnown() == 0);
    if (daysKnown() >= screenAdsAfterDays)
        addScreenRules(rules);
    // network|app|key|unit|type|limit a day|worth, for pictures, videos and banners
    Json pools = Json::array();
    for (int type : {0, 1, 2}) {
        const std::string number = toText(type);
        pools.push_back(
            {{"pool_type", type},
             {"ad_detail", {"demo|app|key|unit" + number + '|' + number + '|' + toText(adsADay) + "|10"}},
             {"pos_control", "all"}});
    }
    return textOf({{"status", 1}, {"dt", serverTime()}, {"coverParam", rules}, {"data", pools}});
}

} // namespace stand_in
