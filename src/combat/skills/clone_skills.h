// Skills that put copies of their caster into the fight. A new cast takes the place of the one before.
#pragma once
#include "combat/skills/skill_part.h"

namespace combat {
class BodyCloneSkill : public SkillPart {
public:
    Ref<Object> clone; // the template, with a BodyClone

    COMMON_FIELDS(clone)

protected:
    bool beginCast(size_t count); // of clones
    void place(Vec3 position, Quat rotation);

private:
    std::vector<Ref<Object>> cloners;
};
} // namespace combat

// A ring of clones, placed one by one while the caster's animation waits.
class FLCloneCreat final : public combat::BodyCloneSkill {
public:
    Ref<Object> Point; // where the first one stands
    int CloneCount = 4;
    float CreatRate = 0.2f, actAnimatortime = 1; // seconds between two, and after the last
    float animShowtime = 0.5f;                   // where the caster's animation goes on
    std::vector<Ref<Object>> disapear;           // hidden meanwhile

    void shown() override;
    void frame() override;
    void hidden() override;
    FIELDS(Point, CloneCount, CreatRate, actAnimatortime, animShowtime, disapear)

private:
    Routine placeRing(Vec3 dir);

    Skill *held = nullptr; // the caster's, which keeps it alive
};

// A clone at each point, at once.
class DivideBodySkill final : public combat::BodyCloneSkill {
public:
    std::vector<Ref<Object>> point;

    void shown() override;
    FIELDS(point)
};

// A whole actor at each point, who fights by itself with a part of the caster's damage.
class RoleClone final : public combat::SkillPart {
public:
    Ref<Object> role; // the template; left out: that of the caster's model
    std::vector<Ref<Object>> point;

    void shown() override;
    FIELDS(role, point)

private:
    void makeClone(const Object &pattern, const Object &place);

    std::vector<Ref<Object>> cloners;
    std::optional<float> damagebase; // as the first cast found it
};
