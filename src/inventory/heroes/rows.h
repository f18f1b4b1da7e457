#pragma once
#include <memory>
#include <string>

struct EnemyData;
struct HeroData;
struct RoleSaveData;

// Heroes as the tables have them, and new ones made by their rows.
struct HeroRows {
    using Hero = std::shared_ptr<HeroData>;
    using Row = std::shared_ptr<const HeroData>;

    // Ids. Skins have those above the heroes'.
    static constexpr int firstHero = 5001, lastHero = 5099, lastSkin = 5199;

    static Hero FindRole(int id); // a copy of the row
    static Row FindRoleNotClone(int id);
    static Hero CreateRole(int id);
    static Hero CreateRole(int id, int stars, int level);
    static Hero CreateHelpRole(int id, int level); // spare
    static Hero getBossData(int id, int stars, int level);
    static Hero CreatRoleFromRoleSave(const RoleSaveData &record); // of another player
    static std::shared_ptr<const EnemyData> getEnemyData(int id);
    static std::string GetRaceName(int race);
};

// The hero's identity, whatever skin it wears.
int baseIdOf(const HeroData &hero);
// Its skins are forms that grow each for itself.
bool hasForms(const HeroData &hero);
