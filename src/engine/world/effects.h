#pragma once
#include "engine/world/renderer.h"

// A line through points, thinner and fainter towards its end when it fades.
class LineRenderer final : public Renderer {
public:
    std::vector<Vec3> points; // in the world
    float width = 0.1f;
    bool fades = false;
    void show(Sight &sight, const Place &toEye) const override;
    FIELDS(points, width, fades)
};

// Draws where its object has been.
class Trail final : public Renderer {
public:
    float width = 0.3f, seconds = 0.3f;

    void hidden() override;
    void lateFrame() override;
    void show(Sight &sight, const Place &toEye) const override;
    FIELDS(width, seconds)

    struct Mark {
        Vec3 position;
        double when;
    };
    std::vector<Mark> past; // the oldest first
};

// Small lights that are thrown out and fade. They have their own dice: the game's draws do not depend on
// them.
class Particles final : public Renderer {
public:
    float rate = 20;                                                       // a second
    int burst = 0;                                                         // at once, with each play()
    float life = 0.6f, speed = 2, size = 0.15f, gravity = 0, spread = 180; // degrees around the object's up
    bool playsAtOnce = true, loop = true;
    float duration = 1; // of the stream, unless it loops

    void play();
    void stop(); // those on their way go on
    bool isPlaying() const { return playing; }
    void advance(float seconds);

    void shown() override;
    void hidden() override;
    void lateFrame() override;
    void show(Sight &sight, const Place &toEye) const override;
    FIELDS(rate, burst, life, speed, size, gravity, spread, playsAtOnce, loop, duration)

    struct Spark {
        Vec3 position, velocity;
        float age, size;
    };
    std::vector<Spark> sparks;

private:
    void throwOut(int count);
    float dice(float low, float high);
    float played = 0, owed = 0;
    uint32_t drawn = 1;
    bool playing = false;
};

// Throws a picture onto the ground below: a shadow, a warning, a circle around whoever is chosen.
class Projector final : public Renderer {
public:
    enum Mark { Disc, Ring };
    Mark mark = Disc;
    float radius = 1;
    float filled = 1; // of the mark, from its middle outwards
    float fieldOfView = 30, nearest = 0.1f, farthest = 100, flatHeight = 0;
    void show(Sight &sight, const Place &toEye) const override;
    FIELDS(mark, radius, filled, fieldOfView, nearest, farthest, flatHeight)
};

// A light ball: projectiles, flashes, hits.
class Glow final : public Renderer {
public:
    float radius = 0.3f;
    void show(Sight &sight, const Place &toEye) const override;
    FIELDS(radius)
};

// A text that stands in the world and always faces the viewer.
class WorldText final : public Renderer {
public:
    std::string text;
    float size = 16;                                    // of its letters, on the canvas
    void show(Sight &, const Place &) const override {} // written over the picture
    FIELDS(text, size)
};

// Softens the camera's picture while it is enabled.
class Blur final : public Component {
public:
    float amount = 0.5f; // 0 to 1
    FIELDS(amount)
};
