#pragma once
#include "engine/ui/widget.h"

// The outermost one covers the screen, its middle is the world's origin, and a unit is one of the reference
// size. One below another has a place of its own in the order of drawing when it asks for one.
class Canvas final : public Widget {
public:
    int sortingOrder() const; // the one above decides while it has none of its own
    void setSortingOrder(int order);
    bool hasOrder() const { return ownOrder_ || isOutermost(); }
    bool isOutermost() const;

    static Vec2 screenSize() { return screen; }
    static void setScreenSize(Vec2 size);                                 // in canvas units
    static Vec2 toScreen(Vec2 onCanvas) { return onCanvas + screen / 2; } // from the lower left corner
    static Vec2 toCanvas(Vec2 onScreen) { return onScreen - screen / 2; }

    static void paintAll(Painter &painter);
    // Visits what is shown, from the last drawn to the first, until `found` says so.
    static bool eachFromTop(const std::function<bool(Object &)> &found);

    void created() override { fitScreen(); }

    FIELDS(sortingOrder_, ownOrder_)

private:
    void fitScreen();
    int sortingOrder_ = 0;
    bool ownOrder_ = false;
    static inline Vec2 screen{1280, 720};
};

// Fades what is below it, or takes it away from the pointer.
class CanvasGroup final : public Widget {
public:
    float alpha() const { return alpha_; }
    void setAlpha(float alpha);
    bool interactable = true;   // controls answer
    bool blocksRaycasts = true; // the pointer does not pass through
    bool ignoreParentGroups = false;

    void prepare(Painter &painter) const override;

    FIELDS(alpha_, interactable, blocksRaycasts, ignoreParentGroups)

private:
    float alpha_ = 1;
};

// Only what lies inside its rectangle is seen of its children, and reached.
class Mask final : public Widget {
public:
    void prepare(Painter &painter) const override;
};
