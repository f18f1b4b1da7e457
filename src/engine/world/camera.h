#pragma once
#include "engine/core/object.h"
#include "engine/world/layers.h"

struct Ray {
    Vec3 origin, direction; // of length 1

    Vec3 at(float distance) const { return origin + direction * distance; }
};

// Sees the world along its object's forward axis. Screen points are in the units of `screen`, +y up from the
// lower left corner; their z is the distance ahead, negative behind the camera.
class Camera final : public Component {
public:
    enum Clear { Sky, PlainColor, DepthOnly };
    friend bool parseField(std::string_view text, Clear &clear);
    friend void formatField(Clear clear, std::string &out);

    bool isMain = false;
    float fieldOfView = 60; // of the height, in degrees
    float flatHeight = 0;   // above 0: sees this much of the world's height, without perspective
    float nearest = 0.3f, farthest = 1000;
    int mask = ~(1 << Layer::Ui); // of the layers that it shows
    Clear clear = Sky;
    Color background = Color::hex(0x0B0E18);
    Rect viewport{0, 0, 1, 1}; // its part of the screen
    int depth = 0;             // a higher one is drawn over a lower one
    // While the main one stands still, a picture is kept for so many seconds: for places that only rest.
    float calm = 0;
    void quicken(float seconds); // something happens there that nobody should miss
    float pause() const;         // between two of its pictures

    static Maybe<Camera> main();          // the first shown one that is marked so, or none
    static inline Vec2 screen{1280, 720}; // set by whoever shows the picture
    static std::vector<Camera *> all();   // the shown ones, in the order in which they are drawn

    Vec3 toScreen(Vec3 world) const;
    Vec3 toWorld(Vec3 screen) const;
    Vec2 toViewport(Vec3 world) const; // 0 to 1 within its part of the screen
    Ray ray(Vec2 screen) const;
    float aspect() const;

    void shown() override;
    void hidden() override;

    FIELDS(isMain, fieldOfView, flatHeight, nearest, farthest, mask, clear, background, viewport, depth, calm)

private:
    double quickUntil = 0; // Time::sinceStart
    Vec2 halfSize() const; // of what it sees one unit ahead, or at any distance without perspective
};
