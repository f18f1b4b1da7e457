#pragma once
#include "engine/core/object.h"

class RoleBase;

enum class BuffAreaType { Hp, Damage, AddBuff };
bool parseField(std::string_view text, BuffAreaType &type);
void formatField(BuffAreaType type, std::string &out);

// A circle on the ground that, once a second, heals or buffs its caster's side or hurts the other.
class BuffArea final : public Component {
public:
    BuffAreaType type = BuffAreaType::Hp;
    float Radius = 10;
    int buffID = 0;
    Ref<RoleBase> parent; // the caster
    int hpAdd = 0;        // of each pulse

    // Sets both; `rate` is the skill's HurtRateAdd.
    void castBy(RoleBase &caster, float rate);

    void shown() override { t = 2; }
    void frame() override;
    FIELDS(type, Radius, buffID)

private:
    void heal() const;
    void hurt() const;
    void giveBuff() const;

    float t = 2; // since the last pulse
};

// A part of an actor that leaves an area behind when a skill shows it.
class BuffCreate final : public Component {
public:
    Ref<Object> effect;
    Ref<BuffArea> buffarea;
    Ref<RoleBase> parent;

    void shown() override;
    FIELDS(effect)
};
