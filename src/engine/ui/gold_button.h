#pragma once
#include "engine/core/component.h"
#include "engine/ui/sprite.h"
#include <vector>

// Gold means "this, now", so a window has one gold button: of several it is one that can be pressed, rather
// what is free than what costs, the best offer first, rather that than what the player can't pay, and the
// lowest of those. In a list the first comes next, unless the window itself has one. The others look like any
// button, and so does one that can do nothing yet. A tab that waits and the way back only have a golden edge.
class GoldButton final : public Component {
public:
    enum Means { Short, Enough, Best, Free };
    Means means = Enough;
    bool isIdle = false;      // pressing it would change nothing now, even for who can pay
    bool isNeverGold = false; // whoever can pay for it
    bool isListed = false;    // one of several rows has it
    Sprite otherwise; // its face while it isn't gold, such as the red of a cross; none is a plain button's

    static GoldButton &on(Object &button); // has any button compete for the gold

    bool isGold() const;
    const Object *window() const; // in which it is the only one
    Sprite face(bool gold) const;
    void rest() { dress(false); } // before its window gives it another face

    void shown() override { all.push_back(this); }
    void hidden() override;
    void lateFrame() override;
    FIELDS(isNeverGold, isListed)

private:
    bool takesPart() const;
    bool onlyLeadsOn() const;
    bool comesBefore(const GoldButton &other) const;
    void dress(bool gold);

    static inline std::vector<GoldButton *> all; // that are shown
    bool isPlain = false;                        // it gave way to another
};
