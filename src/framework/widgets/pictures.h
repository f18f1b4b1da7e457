// A picture that turns by itself, and small marks on objects of a scene.
#pragma once
#include "engine/ui/widget.h"

// Turns clockwise in steps, ten a second.
class SpinnerRotate final : public Component {
public:
    int Segments = 12;    // a full turn
    int interval = 0;     // degrees
    int rotation = 0;     // steps
    double nextFrame = 0; // in real time

    void firstFrame() override { interval = Segments ? 360 / Segments : 0; }
    void frame() override;
    FIELDS(Segments)
};

// The name by which the main menu knows a building that was tapped.
class NameTip final : public Component {
public:
    std::string ThisName;
    FIELDS(ThisName)
};

// Opens a scene by its place in the list.
class Navigator final : public Component {
public:
    std::vector<std::string> scenes;
    void NavigateTo(int level); // spare
    FIELDS(scenes)
    OPERATIONS(NavigateTo)
};
