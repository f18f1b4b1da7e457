/*
 * Defines the tables of skills and buffs by id, and picks a skill's value for its level.
 */
#include "data/tables/rows/skills.h"
#include "data/tables/data_manager.h"
#include <algorithm>

TableById<const SkillData> DataManager::Skills("Skill");
TableById<const BuffData> DataManager::Buffs("Buffer");

// Level 0 reads the first value, a Level past the end the last.
int SkillData::atLevel(const std::vector<int> &values) const
{
    return values.empty() ? 0 : values[size_t(std::clamp(Level - 1, 0, int(values.size()) - 1))];
}
