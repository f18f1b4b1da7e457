#pragma once
#include "ui/heroes/skill_args.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

struct SkillData;

struct SkillUI {
    Ref<Text> skillName, skillLevel, skillEffet, skillClod;
    Ref<Image> skillIcon;
    FIELDS(skillName, skillLevel, skillEffet, skillClod, skillIcon)

    void show(const SkillData &skill) const;
};

// Raises a skill of a hero by one level, for gold. Opened by the skills tab of the hero window.
class LevelUpSkillManager final : public BasePanel<LevelUpSkillManager>, public LevelUpSkillArgs {
public:
    std::array<SkillUI, 2> LevelUpSkillUIList; // now, and afterwards
    Ref<ModelStand> hero;
    Ref<Text> DescText;
    Ref<Cost> levelUpNeedMoney;
    FIELDS(LevelUpSkillUIList, hero, DescText, levelUpNeedMoney)

    void _OnEnable() override;
    void _OnDisable() override;
    void ShowSkillInfo();

    void ClickSure();
    void ClickCancel() { HidePanelSelf(); }
    OPERATIONS(ClickSure, ClickCancel)

private:
    Routine perform(); // the hero casts the skill again and again
};
