#pragma once
#include "data/tables/rows/fight_attribute.h"
#include <array>
#include <memory>

struct HeroData;
struct TiesCondition;
struct TiesInfo;
struct TiesPlues;

// A hero has ties to three others. Each tie that the player opened adds a part of that partner's values to
// the hero's, a larger one with each level up to the tenth.
class TiesDataManager {
public:
    template<class Row> using ForEachTie = std::array<std::shared_ptr<const Row>, 3>;

    static std::shared_ptr<const TiesInfo> GetTiesInfo(int baseId);
    // What the next step of each tie costs, and what each adds now. Closed ones show their first level.
    static ForEachTie<TiesCondition> GetTiesCondition(const HeroData &hero);
    static ForEachTie<TiesPlues> GetTiesPlues(const HeroData &hero);
    static std::shared_ptr<const TiesCondition> GetTiesConditionByLevel(int tie, int level);
    static std::shared_ptr<const TiesPlues> GetTiesPluesByLevel(int tie, int level);

    static void OpenHeroTies(HeroData &hero, int tie);
    static void UpgradeHeroTies(HeroData &hero, int tie);
    static FightAttribute GetFightAttribute(const HeroData &hero);
    // Nobody knows a rival's other heroes: his partners count as having come as far as he has.
    static FightAttribute GetRivalsAttribute(const HeroData &rival);
};
