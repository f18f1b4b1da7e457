#pragma once
#include "engine/world/renderer.h"

// Colours the lights below it that were left white, so that one effect serves everybody.
class Dye final : public Component {
public:
    Color color;
    FIELDS(color)

    static Color of(const Renderer &light);
    // What `source` has made shows in its colour; in its own, when the source has none.
    static void handOn(const Object &source, Object &made);

private:
    Color shownColor() const { return lent.value_or(color); }
    std::optional<Color> lent;
};

// What is below it moves while all around stands still: a camera that rests paints only this anew.
class Living : public Component {};

// A line through points, thinner and fainter towards its end when it fades. When its material is tiled or
// moved, it is a chain of lights that each swell towards their head.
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

private:
    static Vec3 at(const Mark &a, const Mark &b, double when);
};

// Small lights that are thrown out and fade. They have their own dice: the game's draws do not depend on
// them.
class Particles final : public Renderer {
public:
    float rate = 20;                                                       // a second
    int burst = 0;                                                         // at once, with each play()
    float life = 0.6f, speed = 2, size = 0.15f, gravity = 0, spread = 180; // degrees around the object's up
    bool playsAtOnce = true, loop = true;
    float delay = 0;       // seconds from play() until the first ones come
    float duration = 1;    // of the stream, unless it loops
    bool unscaled = false; // goes on while game time stands still

    void play();
    bool isPlaying() const { return playing; }
    void advance(float seconds);

    void shown() override;
    void hidden() override;
    void lateFrame() override;
    void show(Sight &sight, const Place &toEye) const override;
    FIELDS(rate, burst, life, speed, size, gravity, spread, playsAtOnce, loop, delay, duration, unscaled)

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

// A disc or a ring on the ground: a warning, an area, a circle around whoever is chosen.
class GroundMark final : public Renderer {
public:
    bool isRing = false;
    float radius = 1;
    float filled = 1;  // of a ring, from its middle outwards
    float angle = 180; // less makes a sector: degrees to either side of where its object looks
    float breadth = 0; // above 0 it is a lane ahead, so wide to either side
    float grown = 1;   // how much of the radius is seen; what it covers is whole at once
    float passed = 0;  // of a lane: how much of it its runner has behind him, where it has paled
    bool covers(Vec3 point, float body = 0) const; // also one who only touches it
    void show(Sight &sight, const Place &toEye) const override;
    FIELDS(isRing, radius, filled, angle, breadth)
};

// A splash on the surface that its object looks at, cut off where that ends.
class Decal final : public Renderer {
public:
    float radius = 0.25f;
    std::shared_ptr<Material> sharedMaterial; // when set, it is used in place of the decal's own material
    void show(Sight &sight, const Place &toEye) const override;
    FIELDS(radius)
};

// Throws shadows from above. The picture has its own, so this one is only set and read.
class Projector final : public Component {
public:
    float fieldOfView = 30, nearest = 0.1f, farthest = 100, flatHeight = 10;
    int textureSize = 512;
    FIELDS(fieldOfView, nearest, farthest, flatHeight, textureSize)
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

// On a camera: how much it sees of effects and warnings. What is on the layer Glow it always sees whole.
class EffectsSeen final : public Component {
public:
    float part = 1;
    FIELDS(part)
};

// On a camera: it sees lights twice, side by side, so that they flare up.
class SeeingDouble final : public Component {
public:
    float amount = 0; // 0 to 1
    FIELDS(amount)
};

// On a camera: what moves leaves a trace in the picture.
class Blur final : public Component {
public:
    float amount = 0.6f; // 0 to 1
    FIELDS(amount)
};
