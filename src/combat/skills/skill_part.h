// Some skills need more than their timeline can say. They have an object in the actor's template that an
// effect point shows, and a component on it that does the rest, for a hero and for an enemy alike.
#pragma once
#include "combat/core/actors/fighter.h"

namespace combat {

class SkillPart : public Component {
public:
    static constexpr int order = 1; // after its caster, whose clock it reads and whose pace it may overrule

protected:
    Ref<Fighter> caster;

    // Finds the caster. False, and there is none, when the game does not run.
    bool begin();
    void end() { object().setActive(false); }
    void endSkill(); // and the caster stands idle

    bool isCasting() const; // began, and the game runs
    bool isCutShort();      // ends it when the caster has fallen or lost control of itself
    float castTime() const { return caster->animaInfo.time; }
    void passThroughOthers(bool passes);
};

// One that strikes with the damage of the running skill.
class StrikingPart : public SkillPart {
public:
    // The camera's shake
    float duration = 0;
    Vec3 sharkVec;
    int sharkcout = 0;

    COMMON_FIELDS(duration, sharkVec, sharkcout)

protected:
    AttackParam skillHit(Vec3 force = {}) const;
    void hit(RoleBase &target, const AttackParam &with) const;
    void shakeForPlayer() const;
};

// Places the effects of a point, at `fallback` those that name no place, and switches its objects.
void playEffects(const EffectPoint &point, Object &fallback);

// Between an actor and one of its foes, as the enemy of the two has last measured it.
float recordedDistance(RoleBase &actor, RoleBase &foe);
bool wallAhead(Vec3 from, Vec3 direction, float length);

} // namespace combat
