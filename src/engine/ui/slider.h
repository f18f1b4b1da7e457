#pragma once
#include "engine/ui/selectable.h"

// A value between two ends. Its fill and its handle move inside the call that sets it.
class Slider : public Selectable {
public:
    enum Direction : int { LeftToRight, RightToLeft, BottomToTop, TopToBottom };

    Event<float> changed;
    std::vector<Call> onChanged;
    Ref<RectTransform> fill, handle; // their parents are the areas in which they move

    float value() const { return value_; }
    void set(float value) { change(value, true); }
    void setSilently(float value) { change(value, false); }
    void setRange(float min, float max); // the value stays within it, and nobody is told
    void setDirection(Direction direction);
    float part() const; // of the way from min to max
    void setPart(float part) { set(min_ + (max_ - min_) * part); }

    void place(); // fill and handle; after one of them was given
    void created() override { place(); }
    bool arrow(Vec2 direction) override;
    bool takes(Pointer::Kind kind) const override;
    void pointer(Pointer::Kind kind, const Pointer &pointer) override;
    void paint(Painter &painter) const override;

    COMMON_FIELDS(interactable_, min_, max_, value_, whole_, direction_, fill, handle, onChanged)

private:
    void change(float value, bool tell);
    bool isLevel() const { return direction_ == LeftToRight || direction_ == RightToLeft; }
    float min_ = 0, max_ = 1, value_ = 0;
    bool whole_ = false;
    Direction direction_ = LeftToRight;
};
