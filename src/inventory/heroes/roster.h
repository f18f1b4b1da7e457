#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

struct HeroData;

// What lists of heroes and of equipment can be narrowed down by.
enum class AttributeEnum {
    RoleAttackType,
    RoleQuality,
    RoleSpecies,
    RoleIsOwn,
    RoleSkin,
    EquipmentQuality,
    EquipmentPart
};

// Who the player's heroes are. The roster has an entry for every hero of the game, owned or not; an entry is
// found by the hero's base id, since its own id is that of the skin it wears.
class HeroRoster {
public:
    using Hero = std::shared_ptr<HeroData>;
    using Heroes = std::vector<Hero>;

    static HeroRoster &Instance(); // the one of RoleDataManager

    Heroes roleList;
    Heroes fightRoleList; // who fights; places may be empty
    Heroes skinList;      // every skin, as the hero that would wear it
    Heroes skinLevelList; // the level of every skin
    Heroes SkinInfoLsit;  // how far each form of the hero with several forms has come
    int NewestRoleID = -1;

    const Heroes &RoleList() const { return roleList; }           // spare
    Heroes &FightRoleList() { return fightRoleList; }             // spare
    const Heroes &SkinList() const { return skinList; }           // spare
    const Heroes &SkinLevelList() const { return skinLevelList; } // spare

    Hero FindRoleInRolelist(const HeroData &hero) const;
    Hero FindRoleInRolelist(int id) const; // of a hero or of a skin
    Hero FindRoleInRolelistForTies(int baseId) const;
    Hero FindRoleInFightRoleList(int id) const;
    bool IsOwnRole(int id) const;
    bool CheckRoleOwnOrNot(const HeroData &hero) const;
    Hero getNewRole() const; // spare

    void RoleActivation(const HeroData &hero, bool send);
    void RoleActivation(int id, int level, int stars);
    bool CanBeCompound(const HeroData &hero) const;
    void RoleCompound(const HeroData &hero);
    void SetHeroNew(HeroData &hero, bool isNew);
    void SortRoleList();

    void ChangePlace(int m, int n);
    // None for a kind that says nothing of heroes.
    std::optional<Heroes> ScreenRole(AttributeEnum kind, int value) const;
    static std::optional<Heroes> ScreenShowRole(const Heroes &heroes, AttributeEnum kind, int value);
    Heroes getShowRoleList() const; // at their best, for the atlas
    Heroes CanUseInWorldBoss(int level) const;
    std::vector<std::string> getHeadIconList() const;
    std::string GetVantheonInfo() const;

    // After each change of an owned hero, and when it has grown.
    void save(HeroData &hero, bool send = true);
    void saveGrowth(HeroData &hero, bool send = true);

private:
    void win(HeroData &hero, int level, int stars, bool send);
};
