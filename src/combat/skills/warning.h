#pragma once
#include "combat/skills/skill_part.h"

class GroundMark;

// Shows where an enemy's skill will land: the mark of its object fills up while a boss holds the wind-up.
// Another player's hero does not wait, and the player's own show nothing.
class SkillWarning final : public combat::SkillPart {
public:
    float hold = 0.7f;      // seconds
    float until = 0.4f;     // the time of the animation at which the blow lands
    bool fitsSkill = false; // the mark takes the sector that the skill strikes

    void shown() override;
    void frame() override;
    void hidden() override;
    FIELDS(hold, until, fitsSkill)

private:
    std::shared_ptr<Skill> announced;
    float waited = 0;
};
