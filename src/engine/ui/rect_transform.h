#pragma once
#include "engine/core/object.h"

// The rectangle of an object on the canvas. The object's own position, which tweens and code move, is where
// its pivot stands; anchors tell how place and size follow the parent's rectangle when that changes. What a
// template gives as position and size is meant from the anchors: a size of 0,0 between anchors 0,0 and 1,1
// covers the parent.
class RectTransform final : public Component {
public:
    bool isLaidOut = false; // by the layout that it stands in now

    Vec2 size() const { return size_; }
    void setSize(Vec2 size);
    void setWidth(float width) { setSize({width, size_.y}); }
    void setHeight(float height) { setSize({size_.x, height}); }

    Vec2 pivot() const { return pivot_; } // 0,0 is the lower left corner, 1,1 the upper right one
    void setPivot(Vec2 pivot);
    Vec2 anchorMin() const { return anchorMin_; }
    Vec2 anchorMax() const { return anchorMax_; }
    void setAnchors(Vec2 min, Vec2 max); // keeps what it has from the anchors, so it moves with them
    void setAnchor(Vec2 point) { setAnchors(point, point); }
    void fillAnchors(); // without a gap
    void stretch();     // over the parent, without a gap

    Vec2 anchoredPosition() const; // of the pivot, from the anchors
    void setAnchoredPosition(Vec2 position);

    Rect rect() const
    {
        return {-pivot_.x * size_.x, -pivot_.y * size_.y, size_.x, size_.y};
    }                      // from its pivot
    Rect inParent() const; // from the parent's pivot, without its own turn and scale
    void setInParent(const Rect &rect);
    Rect onCanvas() const;              // the upright box around it, in world units
    Vec2 toLocal(Vec2 onCanvas) const;  // from its pivot
    bool contains(Vec2 onCanvas) const; // also when it is turned

    // As a template says it: position and size are meant from the anchors.
    struct Hanging {
        Vec2 anchorMin, anchorMax, pivot, position, size;
    };
    Hanging hanging() const;
    void hangLoosely(const Hanging &hanging); // takes effect with the next fit()

    void reparented() override { isLaidOut = false, fit(); }
    void fit();                       // follows the parent; called by whatever changes that
    void fitInto(const Rect &parent); // as if it had a parent with this rectangle

    FIELDS(anchorMin_, anchorMax_, pivot_, size_, fitted_)

private:
    Vec2 anchorPoint() const;
    void resize(Vec2 size);
    void fitChildren();

    Vec2 anchorMin_{0.5f, 0.5f}, anchorMax_{0.5f, 0.5f}, pivot_{0.5f, 0.5f}, size_{100, 100};
    Rect fitted_; // the parent's rectangle that position and size were made for
};
