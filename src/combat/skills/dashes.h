// Skills that carry the caster across the field.
#pragma once
#include "combat/skills/skill_part.h"
#include "engine/tween/tween.h"

// Three dashes through the target from three sides, then a fourth that ends in a strike. The model needs the
// states "Skill3_1" and "Skill3end"; a PlayerSkillTrgDamage beside this one makes the dashes hurt.
class MorgathRushSkill final : public combat::StrikingPart {
public:
    float Length = 24;     // of a dash
    float speed = 0.15f;   // the seconds that it takes
    float waittime = 0.1f; // between two
    float endDistance = 7; // from the target, where the last one ends
    float damageR = 14, lastAttackForce = 30;
    std::vector<EffectPoint> rushEffect, endEffect;
    Ref<Object> trail; // one is made at each trailPoint for each dash
    std::vector<Ref<Object>> trailPoint;
    float destroyTrailTime = 0.3f;

    void shown() override;
    void frame() override;
    void hidden() override;
    FIELDS(Length, speed, waittime, endDistance, damageR, lastAttackForce, rushEffect, endEffect, trail,
           trailPoint, destroyTrailTime)

private:
    Routine rush(Vec3 centerPoint);
    Routine glide(Vec3 to, float time);
    void windUp();
    void leaveTrails() const;
    void hurtByTouch(bool hurts) const;
    void letCameraFollow(bool follows, std::optional<float> dump = {}) const;
    void playEnding();
    void finalStrike();

    combat::Timeline<EffectPoint> temprush, tempend;
    Tween move;
    RunningRoutine rushing;
    bool isEnding = false; // the dashes are over
    bool isattack = false; // the final strike was dealt
};

// Charges by the caster's own knock-back, each time to where the target stood at the charge before. A hero
// picks a new target at each stop.
class TovricChongjiSkill final : public combat::SkillPart {
public:
    std::vector<float> eventPoint, stopPoint; // times of the animation at which charges start and stop
    float force = 140;                        // of a hero
    float Radius = 30;                        // of the next target

    void shown() override;
    void frame() override;
    void hidden() override;
    FIELDS(eventPoint, stopPoint, force, Radius)

private:
    void charge();
    void stop();

    size_t temcout = 0, stops = 0;
    bool stopmove = true;
    Vec3 targetPoint;
    std::vector<Ref<RoleBase>> enemys;
};

// From its first time on it keeps the caster turned to the first foe in reach, and ends when there is none.
class SKNRandomJumpSkill final : public combat::SkillPart {
public:
    std::vector<float> getTargetAnimaTime;
    float TargetRadius = 30;

    void shown() override;
    void frame() override;
    FIELDS(getTargetAnimaTime, TargetRadius)
};

// Rolls straight ahead, and turns to the target in front of a wall.
class ImpactSkill final : public combat::SkillPart {
public:
    float speed = 30;
    bool turns = true; // to the target before a wall, else it ends there
    Ref<Object> skine; // hidden meanwhile

    void shown() override;
    void frame() override;
    void hidden() override;
    FIELDS(speed, turns, skine)
};

class AnyDirMove final : public Component {
public:
    float length = 0;
    FIELDS(length)
};
