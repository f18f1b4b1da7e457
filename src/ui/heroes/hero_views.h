#pragma once
// What the windows of heroes show alike.
#include "data/tables/rows/fight_attribute.h"
#include "engine/ui/widget.h"
#include "inventory/pay.h"
#include "ui/kit/fwd.h"

struct HeroData;

// A hero's portrait with its attack type, race, level and stars.
class HeroBadge final : public Widget {
public:
    void show(const HeroData &hero, int stars);

    Ref<ItemCell> HeadImage;
    Ref<Image> Tag, Race;
    Ref<Stars> Star;
    FIELDS(HeadImage, Tag, Race, Star)
};

// Five stars, which a skin's levels fill by fifths.
class SkinStars final : public Widget {
public:
    void show(int skinLevel);
};

struct ShownStat {
    const char *key;
    float FightAttribute::*value;
};
// The first four grow with levels.
inline constexpr ShownStat shownStats[] = {
    {"kqe_227", &FightAttribute::HP},
    {"kqe_232", &FightAttribute::Attack},
    {"kqe_230", &FightAttribute::PhysicsDefense},
    {"kqe_229", &FightAttribute::MagicDefense},
    {"kqe_228", &FightAttribute::Dodge},
    {"kqe_231", &FightAttribute::CritChance},
};

// The two stats that each tie raises.
inline constexpr const char *tieStats[3][2] = {
    {"kqe_227", "kqe_228"}, {"kqe_229", "kqe_230"}, {"kqe_231", "kqe_232"}};

std::string wholeText(float value);
std::string skinBonusText(float bonus);                  // 0.125 is "12.5%"
std::string skinRarityText(int skinId);                  // in its colour; empty for a hero's own looks
std::string tieCondition(const HeroData &hero, int tie); // the stars that its next step asks of the partner
// The first `count` stats in a list of facts, each with what it becomes if that differs.
void showChange(CellList &facts, size_t count, const FightAttribute &now, const FightAttribute &next,
                bool alsoSame = false); // values that stay as they are have an arrow, too
void showNeeds(CellList &cells, const std::vector<ItemAmount> &price);
void showFigure(ModelStand &stand, const HeroData &hero);
void cheer(ModelStand &stand);
