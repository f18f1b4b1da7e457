// Skills that strike by touch or by chance.
#pragma once
#include "combat/skills/skill_part.h"
#include "engine/world/collider.h"

// The caster passes through the others, and strikes each foe who enters this object's trigger.
class PlayerSkillTrgDamage final : public combat::StrikingPart, public TriggerListener {
public:
    bool isShark = false;

    void shown() override;
    void hidden() override;
    void triggerEntered(Collider &other) override;
    FIELDS(isShark)
};

// At each of its times it strikes one foe, fresh ones first; or all foes around one of its points.
class RandomTargetSkill final : public combat::StrikingPart {
public:
    std::vector<float> damagePoint; // times of the caster's animation, rising
    Ref<Object> effect;             // appears at each strike
    bool isRandoomPt = false;
    std::vector<Ref<Object>> randomPoints;
    float RandomRadius = 8;

    void shown() override;
    void frame() override;
    FIELDS(damagePoint, effect, isRandoomPt, randomPoints, RandomRadius)

private:
    using Actors = std::vector<Ref<RoleBase>>;
    void findTargets();
    Actors::iterator strikeOneOf(Actors &actors);
    void strikeAroundPoint();
    void strikeAsHero();
    void strikeAsEnemy();

    AttackParam attackparam; // as the cast began
    size_t strikes = 0;
    Actors targets, removetargets; // not yet struck, and to fall back on
};

// An object with an animation of its own, during which it places effects and moves ahead.
class CreatEffect final : public Component {
public:
    Ref<Animator> animator; // left out: the first below
    std::vector<EffectPoint> effects;
    std::vector<MovePoint> movePoints; // each sets the speed to its z

    void shown() override;
    void frame() override;
    FIELDS(animator, effects, movePoints)

private:
    combat::Timeline<EffectPoint> cureffects;
    combat::Timeline<MovePoint> curmovePoints;
    float Speed = 0;
};

// Keeps the place, the damage and the beat of a cast. It strikes nothing.
class AreaDamage final : public combat::SkillPart {
public:
    Ref<Object> point;
    float Framerate = 1; // seconds

    Vec3 damagePoint;
    int damage = 0;
    float temptime = 0;

    void firstFrame() override;
    void frame() override;
    FIELDS(point, Framerate)
};
