#pragma once
#include "engine/world/easel.h"

class Camera;
class Object;
class Renderer;

// What the shown cameras see, one over the other.
class WorldPicture {
public:
    explicit WorldPicture(int width = 0, int height = 0);

    std::vector<PixelBox> draw(); // tells the parts that have changed
    const Picture &picture() const { return picture_; }
    bool isWatched = true;  // else a calm camera's picture is kept as long as it stands still
    bool isTouched = false; // the player is at it, and would feel a long frame

    // The whole screen, of the canvas's size: the world, in a share of its rows, the names that stand in it,
    // and what `paintOver` adds. False when nothing of the world can be seen; then it costs nothing.
    bool paint(Painter &painter, Vec2 size, void (*paintOver)(Painter &), float share = 1);

private:
    void resize(int width, int height);
    Sight lookAtRest(const Camera &camera, const Viewpoint &from);

    Picture picture_;
    Easel easel;
    struct {
        Sight still;
        std::shared_ptr<const KeptPicture> kept; // of that
        std::vector<const Renderer *> moving;
        uint64_t changes = 0; // of the shown renderers until then
        double lookedAt = 0;  // Time::sinceStart
    } rest;
    bool isBlank = true;
    std::vector<Viewpoint> drawnFrom;
    double drawnAt = 0; // Time::sinceStart
};

// What the camera below an object sees of it, in the light below it. It may be a pattern, which no scene
// shows.
Picture photograph(const Object &scene, int width, int height);
