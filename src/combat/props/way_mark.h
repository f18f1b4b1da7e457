#pragma once
#include "engine/core/object.h"

// Goes with the controlled hero, and points along the way to the next area until it is near.
class WayMark final : public Component {
public:
    Ref<Object> arrow;

    void lateFrame() override;
    FIELDS(arrow)

private:
    std::vector<Vec3> way;
};
