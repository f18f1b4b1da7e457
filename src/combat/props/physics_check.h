#pragma once
#include "engine/core/component.h"

#include <array>

class Fighter;

// Keeps the controlled hero and the enemies from standing inside each other. Only those in the same of nine
// cells around the hero are compared.
class PhysicsCheck final : public Component {
public:
    struct Crowding {
        Fighter *actor; // valid within a frame
        Vec3 position, push;
        float radius;
    };
    void frame() override;

private:
    using BoxArea = std::vector<Crowding>;
    std::array<BoxArea, 9> boxareas;
};
