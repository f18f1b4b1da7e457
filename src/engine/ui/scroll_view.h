#pragma once
#include "engine/ui/pointer.h"

// Moves its content inside its rectangle. Code may move the content past its end until the late step of the
// frame, which also tells of every movement, whoever caused it.
class ScrollView : public PointerTarget {
public:
    Event<Vec2> moved; // tells position()
    std::vector<Call> onMoved;
    Ref<RectTransform> content;
    bool horizontal = false, vertical = true;
    float rowHeight = 0; // with the gap: as far as a notch of the wheel scrolls. 0: the rows differ
    bool isLevel() const { return horizontal && !vertical; } // it moves sideways only

    Vec2 position() const; // 0,0: the lower left end of the content is seen, 1,1: the upper right one
    void setPosition(Vec2 position);
    Vec2 velocity;                           // units a second
    void reveal(const RectTransform &inner); // scrolls until it is seen
    bool canMove() const;                    // the content is larger than the view
    bool follows(Vec2 way) const;            // it can be moved in this direction, or back
    void scrollBy(Vec2 way);

    void created() override;
    void lateFrame() override;
    void hidden() override;
    bool takes(Pointer::Kind kind) const override;
    void pointer(Pointer::Kind kind, const Pointer &pointer) override;
    bool blocksPointer() const override { return true; }
    float preferredWidth() const override; // as much as its content
    float preferredHeight(float width) const override;
    void paintOver(Painter &painter) const override;

    COMMON_FIELDS(content, horizontal, vertical, rowHeight, onMoved)

private:
    Vec2 overshoot() const; // how far the content would have to move back
    Vec2 slowed(Vec2 way) const;
    Vec2 room() const; // by which the content is larger
    Rect seen;
    bool dragged = false;
    bool springs = false; // back from where the player pulled it; code's overshoot ends at once
};
