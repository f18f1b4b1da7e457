// Skills in which the caster vanishes and comes back on the target's far side.
#pragma once
#include "combat/skills/skill_part.h"

namespace combat {
class Blink : public SkillPart {
public:
    std::vector<float> meshChange; // times of the animation at which it vanishes and comes back, in turn
    std::vector<Ref<Renderer>> ski, mesh; // what vanishes; both left out: the whole caster

    void shown() override;
    void hidden() override { showBody(true); }
    COMMON_FIELDS(meshChange, ski, mesh)

protected:
    Ref<RoleBase> target;
    size_t showCout = 0; // marks passed

    bool passMark(); // true in the frame of each
    bool isGone() const { return showCout % 2 == 1; }
    void jumpTo(Vec3 point);
    Vec3 mirrored() const { return target->position() * 2 - caster->position(); }

private:
    void showBody(bool shown) const;
};
} // namespace combat

class MorgathRushAtkSkill final : public combat::Blink {
public:
    float length = 6;                   // how far beyond the target a hero comes back
    std::vector<Ref<Object>> effectdis; // vanish too

    void frame() override;
    FIELDS(length, effectdis)

private:
    Vec3 farSide() const;
};

// A hero stands frozen for a moment after coming back.
class MorgathTeleportSkill final : public combat::Blink {
public:
    std::vector<float> animationStop; // seconds, by mark

    void shown() override;
    void frame() override;
    FIELDS(animationStop)

private:
    Vec3 farSide() const;

    float tick = 0; // left of standing frozen
};
