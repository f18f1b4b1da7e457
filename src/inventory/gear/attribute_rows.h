// Cards and zecters have attributes: copies of rows of a table, each of which adds percents to one stat. The
// place of the row tells the stat; the zecters' table ends with the ninth.
#pragma once
#include "inventory/stats.h"

inline constexpr float FightAttribute::*statsOfRows[] = {
    &FightAttribute::Attack,        &FightAttribute::HP,       &FightAttribute::PhysicsDefense,
    &FightAttribute::MagicDefense,  &FightAttribute::Dodge,    &FightAttribute::CritChance,
    &FightAttribute::IgnoreDefense, &FightAttribute::ColdDown, &FightAttribute::CritDamage,
    &FightAttribute::AntiPd,        &FightAttribute::AntiMd,   &FightAttribute::AntiCri,
    &FightAttribute::HitRate,       &FightAttribute::AntiIgoD, &FightAttribute::AntiCriDmg,
};

template<class Piece> auto &statOfRow(Piece &piece, size_t place)
{
    using Row = std::remove_const_t<Piece>;
    return piece.*std::ranges::find(statColumns<Row>, statsOfRows[place], &StatColumn<Row>::stat)->value;
}

template<class Piece> void clearStats(Piece &piece)
{
    for (const auto &column : statColumns<Piece>)
        piece.*column.value = 0;
}
