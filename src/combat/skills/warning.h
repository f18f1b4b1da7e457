#pragma once
#include "combat/skills/skill_part.h"

enum class WarnPlace { Caster, Aim, Hunt };
bool parseField(std::string_view text, WarnPlace &place);
void formatField(WarnPlace place, std::string &out);

// Marks the ground where an enemy's blow or skill will land. The mark fills up while a boss holds the
// wind-up, and its colour tells what the blow does. Another player's hero does not wait, and the player's own
// show nothing.
class SkillWarning final : public combat::SkillPart {
public:
    float radius = 0, angle = 180; // 0: the sector that the blow strikes
    float hold = 0.7f;             // seconds; a wide one waits until it can be left
    // Aim: what the blow sends to its target lands where that one stands now. Hunt: the mark goes with it.
    WarnPlace place = WarnPlace::Caster;

    void shown() override;
    void frame() override;
    void hidden() override;
    FIELDS(radius, angle, hold, place)

private:
    const combat::Blow &blow() const;
    Color meaning() const;
    float timeToLeave() const;
    void takeAim();

    std::shared_ptr<Skill> announced; // none for a normal attack, which does not wait
    float holds = 0, waited = 0;
    float lands = 0; // the time of the animation at which it strikes next
};
