#pragma once
#include "data/tables/rows/fight_attribute.h"
#include <memory>
#include <utility>

struct HeroBreakClass;
struct HeroData;
struct ItemData;
struct RoleQuality;

// How heroes grow: by experience up to the level that their stars allow, star by star, and above level 60 by
// breaking through. What changes an owned hero saves it.
struct HeroGrowth {
    static std::shared_ptr<const RoleQuality> getRoleQualityData(const HeroData &hero);
    static std::shared_ptr<const RoleQuality> getRoleQualityData(int stars);
    // What the hero is worth without all that it wears.
    static FightAttribute getRoleAttribute(const HeroData &hero, int level, int stars);
    static FightAttribute getRoleAttribute(int baseId, int level, int stars);
    static void showGrowth(HeroData &hero); // the main values, with the bonus of the skin that it wears

    static std::shared_ptr<ItemData> getDebrisOfRole(const HeroData &hero);
    static int getNumofDebris(const HeroData &hero);
    static int getCommonDribesNumer(const HeroData &hero); // spare

    static int getRoleLevelUpExp(const HeroData &hero);
    static int getNeedExp(const HeroData &hero); // up to the highest level
    static std::pair<int, int> PreGetLevel(const HeroData &hero, int exp);
    static void AddExp(HeroData &hero, int exp, bool send);
    static void LevelUp(HeroData &hero, bool send); // as often as the experience suffices
    static void AddLevelUp(HeroData &hero, int count);
    static void LevelUpTo(HeroData &hero, int level);

    static int getQualityUpGold(const HeroData &hero);
    static std::pair<int, int> getQualityUpMat(const HeroData &hero); // spare
    static bool CanQualityUp(const HeroData &hero);                   // spare
    static void QualityUp(HeroData &hero);
    static void raiseStarsTo(HeroData &hero, int stars); // each with its skill; nothing is saved

    // Levels above 60 are broken through, one by one.
    static int GetBreakNeedExp(int level);
    static int GetBreakNeedDebris(const HeroData &hero); // spare
    static const HeroBreakClass &GetBreakData(int level);
    static bool HeroBreak(int id, int exp);
    static void TestBreak(HeroData &hero);
    static void TestToMaxLevel(HeroData &hero);

    static constexpr int runeHoleLevels[] = {0, 10, 20, 30, 35, 40, 45, 50}; // at which they open
    static int getOpenRuneHole(const HeroData &hero);
    static int CalculatePowerWithSkinLevel(int skinId, int skinLevel);
    static int GetRoleDatePower(HeroData &hero);                                     // spare
    static FightAttribute GetPVPFightAttribute(const HeroData &hero, int skinLevel); // spare
};
