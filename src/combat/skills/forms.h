// Skills that give the caster another form.
#pragma once
#include "combat/skills/skill_part.h"

// A stronger form with skills of its own. The caster's own clock ends it.
class TransSkill final : public combat::SkillPart {
public:
    float transtime = 20;
    bool changeMaterial = true;
    bool changeScale = false; // the form's end brings the size back
    bool changeCD = false;    // its skills cool down in a second
    bool closeSkill5 = true, changeSkillICon = false;

    void shown() override;
    void frame() override;
    FIELDS(transtime, changeMaterial, changeScale, changeCD, closeSkill5, changeSkillICon)

private:
    void showButtons() const;
};

// Changes to another of the character's models, drawn among as many as it has stars.
class KavModelSwitch : public Component {
public:
    std::vector<Ref<Animator>> animator; // by model; left out: the role's allAnimators
    std::vector<float> animatortime;     // where each model's animation goes on
    std::string changeAnimaName = "Skill0";

    void shown() override;
    COMMON_FIELDS(animator, animatortime, changeAnimaName)

protected:
    virtual int getRandom();
    int anyHiddenModel(int among) const; // the first model when none is

    Ref<RoleBase> Kavro;
};

// The same, drawn among all.
class NormalSwitch final : public KavModelSwitch {
    int getRandom() override { return anyHiddenModel(int(animator.size())); }
};
