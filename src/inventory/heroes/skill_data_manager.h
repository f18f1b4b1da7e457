#pragma once
#include "framework/core/single_mono.h"
#include <memory>
#include <string>

struct HeroData;
struct SkillData;

// Where a hero's skills lie.
struct SkillSlot {
    static constexpr size_t shown = 6; // the first ones, which windows show
    static constexpr size_t passive = 3, captain = 6, zecter = 7;
};

// The skills themselves: copies of their rows with a level of their own.
class SkillDataManager final : public SingleMono<SkillDataManager> {
public:
    static std::shared_ptr<SkillData> CreateSkill(int id); // none for an id that no row has
    static std::shared_ptr<const SkillData> GetSkillBaseInfo(int id);

    static bool CanSkillLevelUP(const SkillData &skill);
    static int getSkillLevelUpCost(const SkillData &skill); // in gold
    void SkillLevelUp(HeroData &hero, SkillData *skill);
    static std::shared_ptr<SkillData> getSkillAfterGradeUp(const SkillData &skill);

    static std::string getSkillDescribe(const SkillData &skill);
    static std::string GetAttackDes(const SkillData &skill);
};
