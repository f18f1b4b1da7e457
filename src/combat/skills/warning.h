#pragma once
#include "combat/skills/skill_part.h"

// Marks the ground where an enemy's blow or skill will land, until its last strike, and its colour tells what
// that does. It fills up during the wind-up, whose length is the skill's own. The player's own show nothing.
class SkillWarning final : public combat::SkillPart {
public:
    float radius = 0, angle = 180; // 0: the sector that the blow strikes
    float breadth = 0;             // of a lane, to either side
    float flies = 0;               // seconds that what is thrown may still strike there
    float runsOff = 99; // from this time of the animation on it stays, and the caster runs along it
    bool hunts = false; // follows the target, since it strikes wherever that is

    void shown() override;
    void frame() override;
    void lateFrame() override; // after its caster has moved, and taken it along
    FIELDS(radius, angle, breadth, flies, runsOff, hunts)

private:
    const combat::Blow &blow() const;
    bool isForFriends() const;
    Color meaning() const;
    void lie();
    void leaveBehind();
    void grow();
    void alarm() const;
    void fade();
    bool isThrown() const;

    bool isSkill = false;       // else a normal attack
    bool strikes = false;       // by the caster's own timeline; else the mark stays as long as the cast
    float began = 0, lands = 0; // times of the animation
    float left = 0;             // seconds, once all is thrown
    float age = 0;              // seconds
    Place ground;
    std::optional<Place> home; // at its caster
};
