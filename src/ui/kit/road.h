#pragma once
#include "engine/ui/layout.h"

// Leads from prize to prize: its children stand along it, one a little higher, the next a little lower. What
// the player has reached is lit.
class Road final : public LayoutGroup {
public:
    float sway = 22; // of its stations, from the middle

    // Of the road on which this stands, if there is one.
    static void light(const Object &station, bool isReached);

    void paint(Painter &painter) const override;
    float measureWidth() const override;
    float measureHeight(float width) const override;
    FIELDS(padding, spacing, sway)

protected:
    void arrange(const Children &children, Vec2 area, std::vector<Rect> &places) const override;

private:
    std::vector<Vec2> course() const;
    std::vector<Ref<Object>> lit;
};
