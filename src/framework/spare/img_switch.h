// A picture that changes by itself.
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
