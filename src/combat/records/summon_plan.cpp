#include "combat/records/summon_plan.h"

#include "engine/core/enum_names.h"

COMPONENT(LevelSeriable)
COMPONENT(SummonSeriable)

static constexpr std::string_view pointTypeNames[] = {"Road", "Point"};
ENUM_FIELD(PointType, pointTypeNames)
