#pragma once
#include "engine/ui/widget.h"

// Scraps of paper that rain over its rectangle for a while, after something to be glad of.
class Confetti final : public Widget {
public:
    int count = 90;
    float seconds = 7; // until the last one has begun to fall
    float size = 13;   // of one

    void shown() override { time = 0; }
    void frame() override;
    void paint(Painter &painter) const override;
    FIELDS(count, seconds, size)

private:
    struct Scrap {
        Vec2 place; // from the middle
        float turn, flat, opacity;
        int color;
    };
    Scrap scrap(int index) const;

    float time = 0;
};
