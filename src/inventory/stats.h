// The stats that fighters have and that gear adds to. Each kind of row names its columns once; sums and
// growth walk them.
#pragma once
#include "data/tables/rows/fight_attribute.h"
#include "data/tables/rows/heroes.h"

template<class Row> struct StatColumn {
    float FightAttribute::*stat;
    float Row::*value;
    float Row::*growth = nullptr; // what each level after the first adds
};

template<class Row> constexpr StatColumn<Row> statColumn(float FightAttribute::*stat, float Row::*value,
                                                         float Row::*growth = nullptr)
{
    return {stat, value, growth};
}
#define STAT(Row, name) statColumn(&FightAttribute::name, &Row::name)
#define GROWING_STAT(Row, name) statColumn(&FightAttribute::name, &Row::name, &Row::name##Inc)

template<class Row> inline constexpr int statColumns = 0; // a row without stats

template<> inline constexpr StatColumn<HeroData> statColumns<HeroData>[] = {
    STAT(HeroData, HP),
    STAT(HeroData, Attack),
    STAT(HeroData, PhysicsDefense),
    STAT(HeroData, MagicDefense),
    STAT(HeroData, Speed),
    STAT(HeroData, Dodge),
    STAT(HeroData, IgnoreDefense),
    STAT(HeroData, CritChance),
    STAT(HeroData, CritDamage),
    STAT(HeroData, AbnormalCondition),
    STAT(HeroData, ColdDown),
    STAT(HeroData, AntiMd),
    STAT(HeroData, AntiCri),
    STAT(HeroData, AntiIgoD),
    STAT(HeroData, AntiCriDmg),
    STAT(HeroData, HitRate),
    STAT(HeroData, AntiPd),
};
template<> inline constexpr StatColumn<EquipmentData> statColumns<EquipmentData>[] = {
    GROWING_STAT(EquipmentData, HP),
    GROWING_STAT(EquipmentData, Attack),
    GROWING_STAT(EquipmentData, PhysicsDefense),
    GROWING_STAT(EquipmentData, MagicDefense),
    GROWING_STAT(EquipmentData, Dodge),
    GROWING_STAT(EquipmentData, IgnoreDefense),
    GROWING_STAT(EquipmentData, CritChance),
    GROWING_STAT(EquipmentData, ColdDown),
    STAT(EquipmentData, AntiPd),
    STAT(EquipmentData, AntiMd),
    STAT(EquipmentData, AntiCri),
    STAT(EquipmentData, HitRate),
    STAT(EquipmentData, AntiIgoD),
    STAT(EquipmentData, AntiCriDmg),
};
template<> inline constexpr StatColumn<RunesData> statColumns<RunesData>[] = {
    GROWING_STAT(RunesData, HP),
    GROWING_STAT(RunesData, Attack),
    GROWING_STAT(RunesData, PhysicsDefense),
    GROWING_STAT(RunesData, MagicDefense),
    GROWING_STAT(RunesData, Dodge),
    GROWING_STAT(RunesData, CritChance),
    GROWING_STAT(RunesData, CritDamage),
    GROWING_STAT(RunesData, IgnoreDefense),
};
template<> inline constexpr StatColumn<ZectersData> statColumns<ZectersData>[] = {
    STAT(ZectersData, HP),           STAT(ZectersData, Attack),   STAT(ZectersData, PhysicsDefense),
    STAT(ZectersData, MagicDefense), STAT(ZectersData, Dodge),    STAT(ZectersData, CritChance),
    STAT(ZectersData, CritDamage),   STAT(ZectersData, ColdDown), STAT(ZectersData, IgnoreDefense),
};
template<> inline constexpr StatColumn<CardData> statColumns<CardData>[] = {
    STAT(CardData, HP),           STAT(CardData, Attack),   STAT(CardData, PhysicsDefense),
    STAT(CardData, MagicDefense), STAT(CardData, Dodge),    STAT(CardData, CritChance),
    STAT(CardData, CritDamage),   STAT(CardData, ColdDown), STAT(CardData, IgnoreDefense),
    STAT(CardData, AntiPd),       STAT(CardData, AntiMd),   STAT(CardData, AntiCri),
    STAT(CardData, HitRate),      STAT(CardData, AntiIgoD), STAT(CardData, AntiCriDmg),
};

template<class Row> void addStats(FightAttribute &sum, const Row &piece)
{
    for (const auto &column : statColumns<Row>)
        sum.*column.stat += piece.*column.value;
}

// Of all pieces in a row of slots; the empty ones count nothing.
template<class Pieces> FightAttribute sumOfStats(const Pieces &pieces)
{
    FightAttribute sum;
    for (const auto &piece : pieces)
        if (piece)
            addStats(sum, *piece);
    return sum;
}

// Raises the growing stats of a piece by this many levels.
template<class Row> void growStats(Row &piece, int levels)
{
    for (const auto &column : statColumns<Row>)
        if (column.growth)
            piece.*column.value += piece.*column.growth * float(levels);
}

// What the player is told of one piece, so many levels on: whole numbers, never more than there is.
template<class Row> FightAttribute statsOf(Row piece, int moreLevels = 0)
{
    growStats(piece, moreLevels);
    FightAttribute stats;
    addStats(stats, piece);
    for (float FightAttribute::*stat : FightAttribute::all)
        stats.*stat = std::trunc(stats.*stat);
    return stats;
}

// What a hero with the values of this row is worth at a level and a quality, without all that it wears.
// Health and attack grow with a power of the level, with another one above level 60.
FightAttribute grownStats(const HeroData &row, int level, int quality);

// The four that grow with levels and with skins.
void setMainStats(HeroData &hero, const FightAttribute &stats, float factor = 1);

// What a hero gains by what it wears; zecters and cards in percent. The managers of the gear know heroes, so
// heroes ask here, and the bodies stand beside those managers.
struct WornStats {
    static FightAttribute equipment(const HeroData &hero);
    static FightAttribute runes(const HeroData &hero);
    static FightAttribute zecter(const HeroData &hero);
    static FightAttribute cards(const std::vector<std::shared_ptr<CardData>> &cards);
    static FightAttribute equippedCards(); // those that all heroes wear
};
