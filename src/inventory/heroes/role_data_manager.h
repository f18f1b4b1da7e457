#pragma once
#include "data/tables/rows/fight_attribute.h"
#include "framework/core/single_mono.h"
#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

struct EnemyData;
struct EquipmentsCombination;
struct HeroBreakClass;
struct HeroData;
struct ItemData;
struct RoleQuality;
struct RoleSaveData;
struct SkillData;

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

// The player's heroes. The roster has an entry for every hero of the game, owned or not; an entry is found by
// the hero's base id, since its own id is that of the skin it wears. An owned hero is saved with each change.
class RoleDataManager final : public SingleMono<RoleDataManager> {
public:
    using Hero = std::shared_ptr<HeroData>;
    using Row = std::shared_ptr<const HeroData>;
    using Heroes = std::vector<Hero>;

    // Ids. Skins have those above the heroes'.
    static constexpr int firstHero = 5001, lastHero = 5099, lastSkin = 5199;

    Heroes roleList;
    Heroes fightRoleList; // who fights; places may be empty
    Heroes skinList;      // every skin, as the hero that would wear it
    Heroes skinLevelList; // the level of every skin
    Heroes SkinInfoLsit;  // how far each form of the hero with several forms has come
    int NewestRoleID = -1;

    const Heroes &RoleList() const { return roleList; }
    Heroes &FightRoleList() { return fightRoleList; }
    const Heroes &SkinList() const { return skinList; }
    const Heroes &SkinLevelList() const { return skinLevelList; }

    void created() override;
    void Init();
    Routine InitData(); // reads all but the forms anew, a part in each frame

    // --- The roster: roster.cpp

    static Hero FindRole(int id); // a copy of the row
    static Row FindRoleNotClone(int id);
    static Hero CreateRole(int id);
    static Hero CreateRole(int id, int quality, int level);
    Hero FindRoleInRolelist(const HeroData &role) const;
    Hero FindRoleInRolelist(int id) const; // of a hero or of a skin
    Hero FindRoleInRolelistForTies(int baseId) const;
    Hero FindRoleInFightRoleList(int id) const;
    bool IsOwnRole(int id) const;
    bool CheckRoleOwnOrNot(const HeroData &role) const;
    Hero getNewRole() const;
    static std::shared_ptr<const EnemyData> getEnemyData(int id);
    // A hero of another player.
    static Hero CreatRoleFromRoleSave(const RoleSaveData &record);
    static Hero CreateHelpRole(int id, int level);

    void RoleActivation(const HeroData &role, bool send);
    void RoleActivation(int id, int level, int quality);
    void SetHeroNew(HeroData &role, bool isNew);
    void SortRoleList();

    static std::shared_ptr<ItemData> getDebrisOfRole(const HeroData &role);
    static int getNumofDebris(const HeroData &role);
    bool CanBeCompound(const HeroData &role) const;
    void RoleCompound(const HeroData &role);
    static int getCommonDribesNumer(const HeroData &role);

    void ChangePlace(int m, int n);
    // None for a kind that says nothing of heroes.
    std::optional<Heroes> ScreenRole(AttributeEnum kind, int value) const;
    static std::optional<Heroes> ScreenShowRole(const Heroes &roles, AttributeEnum kind, int value);
    Heroes getShowRoleList() const; // at their best, for the atlas
    Heroes CanUseInWorldBoss(int level) const;
    std::vector<std::string> getHeadIconList() const;
    std::string GetVantheonInfo() const;
    static std::string GetRaceName(int race);
    // The sets made for a hero; the next call fills the same list anew.
    using Sets = std::vector<std::shared_ptr<const EquipmentsCombination>>;
    const Sets &getEquipmentsCOmbination(const HeroData *role);

    // --- Growth: growth.cpp

    static std::shared_ptr<const RoleQuality> getRoleQualityData(const HeroData &role);
    static std::shared_ptr<const RoleQuality> getRoleQualityData(int quality);
    // What the hero is worth without all that it wears.
    static FightAttribute getRoleAttribute(const HeroData &role, int level, int quality);
    static FightAttribute getRoleAttribute(int baseId, int level, int quality);

    // Sets the main values that windows show, with the bonus of the skin that the hero wears.
    static void showGrowth(HeroData &role);

    static int getRoleLevelUpExp(const HeroData &role);
    static int getNeedExp(const HeroData &role); // up to the highest level
    static std::pair<int, int> PreGetLevel(const HeroData &role, int exp);
    void AddExp(HeroData &role, int exp, bool send);
    void LevelUp(HeroData &role, bool send); // as often as the experience suffices
    void AddLevelUp(HeroData &role, int count);
    void LevelUpTo(HeroData &role, int level);

    static int getQualityUpGold(const HeroData &role);
    static std::pair<int, int> getQualityUpMat(const HeroData &role);
    static bool CanQualityUp(const HeroData &role);
    void QualityUp(HeroData &role);

    // Levels above 60 are broken through, one by one.
    static int GetBreakNeedExp(int level);
    static int GetBreakNeedDebris(const HeroData &role);
    static const HeroBreakClass &GetBreakData(int level);
    bool HeroBreak(int id, int exp);
    void TestBreak(HeroData &role);
    void TestToMaxLevel(HeroData &role);

    static constexpr int runeHoleLevels[] = {0, 10, 20, 30, 35, 40, 45, 50}; // at which they open
    static int getOpenRuneHole(const HeroData &role);
    static Hero getBossData(int id, int quality, int level);
    int CalculatePowerWithSkinLevel(int skinId, int skinLevel) const;
    static int GetRoleDatePower(HeroData &role);
    static FightAttribute GetPVPFightAttribute(const HeroData &role, int skinLevel);

    // --- Skins: skins.cpp

    Hero FindSkin(int id) const; // a blank one when there is none
    Hero FindLevelSkin(int id) const;
    Hero FindSkinInfo(int id) const;
    Hero BuySkin(const HeroData &role, int index);
    Hero BuySkin(int id);
    void UpgradeSkin(int id, int level = -1);
    Hero PreviewSkin(const HeroData &role, int index);
    void changeAttribute(HeroData &skin, const HeroData &role, int index);
    void ChangeSkin(const HeroData &role, int index);
    void SkinQualityUp(HeroData &role, int index);
    void addSkinSkill(HeroData &role, int index);
    static bool IsSpecialSkin(int skinId); // given or sold by other means than the hero's own window
    std::vector<int> GetNoBuySkinList(const HeroData &role) const;
    Heroes GetSkinByType(int rarity) const;

    // --- Skills: skills.cpp

    static void setInitialSkills(HeroData &role);
    static void addSkill(HeroData &role); // those that come with the hero's stars
    std::vector<std::shared_ptr<SkillData>> getInitiativeSkill(const HeroData &role) const;
    std::shared_ptr<SkillData> getPassivitySkill(const HeroData &role) const;
    static std::shared_ptr<SkillData> getZecterSkill(const HeroData &role);
    static std::vector<std::shared_ptr<const SkillData>> getRoleSkills(const HeroData &role);
    static std::vector<std::shared_ptr<SkillData>> &getOwnSkills(HeroData &role);
    static int getOpenSkillNum(const HeroData &role);
    int getSkillPosition(const HeroData &role, int skillId) const;
    static std::shared_ptr<const SkillData> getRoleSkill(const HeroData &role, int index);
    static std::vector<int> GetBaseAddSkills(const HeroData &role);
    static std::shared_ptr<SkillData> getEquipmentsCOmbinationSkill(const HeroData *role);
    // Six of a hero's skills are shown: the id of the one in this place.
    static int skillOfSlot(const HeroData &role, size_t slot);
    // The skills of the fighter that the player steers, while it has several bodies. The fight sets it.
    static inline std::function<std::optional<std::vector<std::shared_ptr<SkillData>>>()> skillsOfBody;

private:
    Sets equipmentsCombinations;

    void beginRoster();
    void readRoster();
    void finishRoster();
    void CorrectForlanArchive();
    void win(HeroData &role, int level, int quality, bool send);
    static void raiseQuality(HeroData &role, int quality); // star by star, each with its skill
    void giveSkinOfStars(const HeroData &role);
    void keepForm(const HeroData &role); // how far it has come in the form that it wears
    void save(HeroData &role, bool send = true);
    void saveGrowth(HeroData &role, bool send = true);
};

// The hero's identity, whatever skin it wears.
int baseIdOf(const HeroData &role);
// Its skins are forms that grow each for itself.
bool hasForms(const HeroData &role);
