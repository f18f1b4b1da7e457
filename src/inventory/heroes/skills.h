#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <vector>

struct EquipmentsCombination;
struct HeroData;
struct SkillData;

// Which skills heroes have. They lie in numbered slots: the first ones from the start, one more with each
// star from the third on, then the captain's skill and the zecter's.
struct HeroSkills {
    static void setInitialSkills(HeroData &hero);
    static void addSkill(HeroData &hero); // those that come with the hero's stars
    static void addSkillsOfStars(HeroData &hero, int stars);
    static std::vector<std::shared_ptr<SkillData>> getInitiativeSkill(const HeroData &hero);
    static std::shared_ptr<SkillData> getPassivitySkill(const HeroData &hero);
    static std::shared_ptr<SkillData> getZecterSkill(const HeroData &hero);
    static std::vector<std::shared_ptr<const SkillData>> getRoleSkills(const HeroData &hero);
    static std::vector<std::shared_ptr<SkillData>> &getOwnSkills(HeroData &hero); // spare
    static int getOpenSkillNum(const HeroData &hero);
    static int getSkillPosition(const HeroData &hero, int skillId);
    static std::shared_ptr<const SkillData> getRoleSkill(const HeroData &hero, int index); // spare
    static std::vector<int> GetBaseAddSkills(const HeroData &hero);
    // Six of a hero's skills are shown: the id of the one in this place.
    static int skillOfSlot(const HeroData &hero, size_t slot);
    // The skills of the fighter that the player steers, while it has several bodies. The fight sets it.
    static inline std::function<std::optional<std::vector<std::shared_ptr<SkillData>>>()> skillsOfBody;

    // The sets of equipment that are made for a hero; the next call fills the same list anew.
    using Sets = std::vector<std::shared_ptr<const EquipmentsCombination>>;
    static const Sets &getEquipmentsCOmbination(const HeroData *hero);
    static std::shared_ptr<SkillData> getEquipmentsCOmbinationSkill(const HeroData *hero);
};
