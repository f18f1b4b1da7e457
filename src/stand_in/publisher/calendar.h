// The publisher's date, and the events that follow from it.
#pragma once
#include "engine/text/dates.h"
#include "sdk/common/lenient_json.h"

namespace stand_in {

// As the services write them.
std::string serverTime();
std::string serverDay();

// Six festivals take turns, a fortnight each, beside the hero event. Both advertise themselves at the start,
// so a player who is new hears of them some days later, one after the other.
void addEventPeriods(Json &parameters, DateTime now, std::int64_t daysKnown);

inline bool hasNews = true; // that come up by themselves on their days

} // namespace stand_in
