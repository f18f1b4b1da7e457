// Pictures that move by themselves, and small marks on objects of a scene.
#pragma once
#include "engine/ui/sprite.h"
#include "engine/ui/widget.h"

class Image;

// Shows one sprite after the other while it is shown.
class ImgSwitch final : public Component {
public:
    Ref<Image> Img;
    std::vector<Sprite> sprite;
    float time = 0;         // seconds for each
    int CurrNum = 0;        // goes on with the next showing
    Ref<Object> SetT, SetF; // shown and hidden in turn with it

    void ChangImg();
    void shown() override;
    void hidden() override;
    FIELDS(Img, sprite, time, SetT, SetF)
    OPERATIONS(ChangImg)
};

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
    void NavigateTo(int level);
    FIELDS(scenes)
    OPERATIONS(NavigateTo)
};
