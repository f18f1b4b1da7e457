// The publisher's events, worked out from the date.
#pragma once
#include "engine/text/dates.h"
#include "sdk/common/lenient_json.h"

namespace stand_in {

// Six festivals take turns, a fortnight each, and the hero event is always open.
void addEventPeriods(Json &parameters, DateTime now);

} // namespace stand_in
