#include "combat/records/summon_plan.h"

#include "engine/core/enum_names.h"

COMPONENT(LevelSeriable)
COMPONENT(SummonSeriable)

static constexpr std::string_view pointTypeNames[] = {"Road", "Point"};

bool parseField(std::string_view text, PointType &type)
{
    return parseName(pointTypeNames, text, type);
}

void formatField(PointType type, std::string &out)
{
    out += pointTypeNames[size_t(type)];
}
