#pragma once
#include "engine/core/component.h"
#include "engine/math/vector.h"

// Marks what stands at an edge of the screen, and knows the phones with a notch there. It moves nothing.
class AdaptNotchScreen final : public Component {
public:
    Vec3 InitPos; // where it was made

    void created() override;
    static bool isIOSNotchScreen();
};
