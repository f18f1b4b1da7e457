/*
 * Works out a hero's stats from its table row and copies the four main ones into a hero. The other
 * stats come from the row unchanged.
 */
#include "inventory/stats.h"
#include "data/tables/data_manager.h"

FightAttribute grownStats(const HeroData &row, int level, int quality)
{
    FightAttribute stats;
    // Qualities above 6 share the ratios of 6.
    const auto ratios = DataManager::RoleQualityDatas.find(&RoleQuality::Level, std::min(quality, 6));
    if (level < 1 || !ratios)
        return stats;
    addStats(stats, row);
    // Level 1 counts as 0 levels grown. Above 60 the other exponent applies to all levels, not
    // just the later ones: level 61 raises 60 to it.
    const float levels = float(level - 1);
    const bool isSuper = level > 60;
    const float health = std::pow(levels, isSuper ? row.HPWeighingsuper : row.HPWeighing);
    const float attack = std::pow(levels, isSuper ? row.AttactWeighingsuper : row.AttactWeighing);
    stats.HP = (row.HP + health * row.HPInc) * ratios->HPRatio;
    stats.Attack = (row.Attack + attack * row.AttackInc) * ratios->AttackRatio;
    stats.PhysicsDefense = (row.PhysicsDefense + row.PhysicsDefenseInc * levels) * ratios->PDRatio;
    stats.MagicDefense = (row.MagicDefense + row.MagicDefenseInc * levels) * ratios->MDRatio;
    return stats;
}

void setMainStats(HeroData &hero, const FightAttribute &stats, float factor)
{
    hero.HP = stats.HP * factor;
    hero.Attack = stats.Attack * factor;
    hero.PhysicsDefense = stats.PhysicsDefense * factor;
    hero.MagicDefense = stats.MagicDefense * factor;
}
