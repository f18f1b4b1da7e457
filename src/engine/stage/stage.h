#pragma once
#include "engine/core/time.h"
#include "engine/screen/screen.h"
#include "engine/stage/crossing.h"
#include "engine/stage/pace.h"
#include "engine/world/world_picture.h"
#include <optional>

// The game on a screen: what the player does goes in, the world and the canvas over it come out.
class Stage {
public:
    explicit Stage(Screen &screen) : screen(screen) {}
    void frame(); // one frame, as the player sees it
    // What is there now; next to nothing when that is seen already. The stage must live until it is shown.
    void draw() &;

    static inline bool hasFocus = true; // false while the keys go to another program

private:
    void readInput();
    void seeWhoLooksOn();
    void followTyping();
    void cross();

    Screen &screen;
    WorldPicture world;
    Pace pace;
    bool showsWorld = false;
    double touched = Time::sinceStart; // when the player last did something
    uint64_t drawn = 0;                // Object::revision
    int drawnOn = 0;                   // the screen's picture
    int crossings = Crossing::begun;
    float crossed = 1;   // seconds of the latest one
    float arrived = 1;   // Arrival::seconds, as it was drawn
    bool slides = false; // something, over what was there before
    Picture before;      // kept, since new memory would hold up a window as it opens
    std::optional<Rect> typing;
};
