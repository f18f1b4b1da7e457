// What templates of effects can do with their particles, textures and order of drawing.
#pragma once
#include "engine/world/animator.h"
#include "engine/world/effects.h"

// Lets all particles below it begin later.
class Delay final : public Component {
public:
    float delayTime = 1;
    bool isInit = false; // the particles know it

    void shown() override;
    FIELDS(delayTime)
};

// Kept with the templates: its particles begin as they would without it.
class ParticleDelay final : public Component {
public:
    float m_delayTime = 0, m_preDelay = -1;
    void firstFrame() override { m_preDelay = m_delayTime; }
    FIELDS(m_delayTime)
};

class ParticleLayer final : public Component {};

// Its particles go on while game time stands still.
class ParticleIgnoreTimeScale final : public Component {
public:
    std::vector<Ref<Particles>> particle;
    void created() override;
    void frame() override;
};

// Scales the particles below the one that came last.
class ParticleSize final : public Component {
public:
    static void ScaleParticleSystem(float scale); // of what they were at first
    void firstFrame() override;

private:
    struct Start {
        Ref<Particles> particles;
        float size, speed, gravity;
    };
    static inline std::vector<Start> starts;
};

// Draws particles over what lies in the same place.
class ResetParticleRenderSort final : public Component {
public:
    void created() override;
};

class ChangeSortingOrder final : public Component {
public:
    int WantLayer = 0;
    void created() override;
    FIELDS(WantLayer)
};

// Shows the pictures of a sheet once, row by row from the top.
class weaponanima final : public Component {
public:
    float t = 0;      // seconds for each
    int x = 1, y = 1; // columns and rows
    float delay = 0;

    void shown() override { start(play()); }
    FIELDS(t, x, y, delay)

private:
    Routine play();
};

// Shows objects when an animation has come to a point.
struct EffectPointTool {
    float animaPoint = 0; // 1: the state's end
    std::vector<Ref<Object>> effects;
    FIELDS(animaPoint, effects)
};

class AnimaEffect final : public Component {
public:
    Ref<Animator> animator;
    std::vector<EffectPointTool> effects;
    std::vector<EffectPointTool> cureffects; // still to come

    void shown() override { cureffects = effects; }
    void frame() override;
    FIELDS(animator, effects)
};
