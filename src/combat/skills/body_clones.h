// Likenesses that stand where a skill put them and fight for its caster. They are no actors: nothing can hit
// them.
#pragma once
#include "combat/core/rules/targets.h"

class ArcherBullet;

// Shoots at a foe in reach, and rests between two shots. Its animator has the states Idle and Attack.
class BodyClone : public Component {
public:
    Ref<RoleBase> parent;   // the caster
    Ref<Animator> animator; // left out: the first below
    Ref<Object> bullet, firePoint;
    float attackPoint = 0.4f; // when the bullet leaves
    float attackRadius = 40, idleTime = 0.5f;
    std::vector<EffectPoint> effectPointList;
    std::vector<AnimaPoint> damagePoints;

    void Init(RoleBase &_parent);

    void created() override;
    void shown() override;
    void frame() override;
    COMMON_FIELDS(parent, animator, bullet, firePoint, attackPoint, attackRadius, idleTime, effectPointList,
                  damagePoints)

protected:
    bool fights(); // leaves with its caster, and with the scene
    void playEffects(combat::Loops loops = {});
    // A bullet of the point at each of its fire points, or at the clone when it has none.
    void fire(const AnimaPoint &point, const std::function<void(ArcherBullet &)> &arm) const;
    Vec3 position() const { return object().position(); }

    AttackParam attackparams;
    combat::Timeline<EffectPoint> effectPoints;
    combat::Timeline<AnimaPoint> damagePts;

private:
    bool keepsTarget();
    void attack();
    void shoot() const;

    Ref<Object> hurteffect;
    Ref<RoleBase> target;
    float tempidle = 0;
    bool isattack = false; // the bullet of this attack has left
};

// Plays its own points once, whoever stands there.
class FLCloneer final : public BodyClone {
public:
    void frame() override;
};

// Only looks at the caster's target.
class MorGathBodyClone final : public BodyClone {
public:
    void frame() override;
};

// Casts its own skills, one after another.
class NormalClone final : public BodyClone {
public:
    std::vector<Skill> skills;

    void shown() override;
    void frame() override;
    FIELDS(skills)

private:
    Skill &skill() { return skills[curskill]; }
    bool hasSeries() const;
    const combat::Points &points();
    void beginAnimation();
    void goOn();
    void fireDamage(const AnimaPoint &point);
    void strikeAround(combat::Group group);

    size_t curskill = 0;
    std::string state;
};

class HideBodySki final : public Component {};
