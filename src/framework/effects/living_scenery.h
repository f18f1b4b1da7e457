// Scenery that moves by itself. Each piece has a beat of its own, by where it stands.
#pragma once
#include "engine/world/effects.h"

// Swings to and fro around where it stood: boats, flags, lanterns, wings.
class Sway final : public Living {
public:
    Vec3 move, turn; // at the most, to either side
    float seconds = 4;
    void created() override { rest = object().local(); }
    void shown() override;
    void frame() override;
    FIELDS(move, turn, seconds)

private:
    Place rest;
    float phase = 0, seen = -1;
};

// Puffs that rise, grow, lean with the wind and fade.
class Smoke final : public Renderer {
public:
    int puffs = 7;
    float seconds = 7, height = 4.5f, radius = 0.85f;
    Vec3 wind{1.8f, 0, 0};
    void show(Sight &sight, const Place &toEye) const override;
    FIELDS(puffs, seconds, height, radius, wind)
};

// The sun, caught here and there by the waves of a field.
class Glints final : public Renderer {
public:
    int count = 8;
    Vec2 field{30, 10};
    float size = 0.5f, seconds = 1.8f;
    bool isFlat = false; // the crest of a wave in place of a star
    Vec2 drift;          // so far each of them goes
    void show(Sight &sight, const Place &toEye) const override;
    FIELDS(count, field, size, seconds, isFlat, drift)
};

// The pattern of the water beside it drifts, and swells to and fro.
class Tide final : public Component {
public:
    Vec2 drift{-0.01f, -0.04f}, swell{0.05f, 0.02f}; // in parts of the pattern: a second, and to either side
    void frame() override;
    FIELDS(drift, swell)

private:
    double seen = -1;
};

// A ray that widens and fades ahead of its object.
class Beam final : public Renderer {
public:
    float length = 40, from = 0.8f, to = 5;
    void show(Sight &sight, const Place &toEye) const override;
    FIELDS(length, from, to)
};

// A column of light on a round floor, as wide at its foot as its radius. At full strength nothing in it can
// be seen.
class LightColumn final : public Renderer {
public:
    float radius = 1.5f, height = 8;
    float strength = 1;
    void show(Sight &sight, const Place &toEye) const override;
    FIELDS(radius, height, strength)
};
