// Companions of a skill that change looks for as long as their object is shown.
#pragma once
#include "combat/records/skills.h"
#include "engine/world/renderer.h"

class RoleBase;

class SkillChangeSkimesh final : public Component {
public:
    std::vector<Ref<Object>> disapears; // seen during the skill alone
    std::vector<Ref<Object>> shows;     // seen at all other times

    void shown() override;
    void hidden() override;
    FIELDS(disapears, shows)
};

struct MeshChangeMate {
    Ref<Renderer> render;
    Material orign, changes;
    FIELDS(render, orign, changes)
};

class CorvexMaterail final : public Component {
public:
    std::vector<MeshChangeMate> models;

    void shown() override { wear(&MeshChangeMate::changes); }
    void hidden() override { wear(&MeshChangeMate::orign); }
    FIELDS(models)

private:
    void wear(Material MeshChangeMate::*which) const;
};

class OpenBlur final : public Component {
public:
    void shown() override;
    void hidden() override;
};

// Afterimages of the figures and solids below its object.
class BladeEffect final : public Component {
public:
    int Frame = 30; // from one to the next
    std::vector<Material> textures;

    void show() { start(flicker()); } // the last afterimage goes through `textures`

    void firstFrame() override;
    void frame() override;
    FIELDS(Frame, textures)
    OPERATIONS(show)

private:
    void leaveGhost(const Renderer &of);
    Routine flicker();

    std::vector<Ref<Renderer>> bodies;
    Ref<Renderer> meshRenderer; // the last afterimage
};

class BladeControll final : public Component {
public:
    Ref<BladeEffect> blade;

    void shown() override { blade->setEnabled(true); }
    void hidden() override;
    FIELDS(blade)
};

// What a skill leaves with its caster.
class BaseSkill : public Component {
public:
    virtual void SkillExcute() {}
};

// A weapon that stays for a time.
class ForLanWeapon final : public BaseSkill {
public:
    float TimeLength = 5;
    float tempTime = 0; // what is left

    void Rest() { tempTime = TimeLength; }
    void SkillExcute() override { object().setActive(false); }

    void shown() override { Rest(); }
    void frame() override;
    FIELDS(TimeLength)
    OPERATIONS(Rest, SkillExcute)
};

// Gives the weapon its full time again, and lists it with the caster.
class ForlanweaponContrl final : public Component {
public:
    Ref<ForLanWeapon> weapon;

    void shown() override;
    FIELDS(weapon)
};

struct ModelSkill {
    SkillSlots skills;
    FIELDS(skills)
};
