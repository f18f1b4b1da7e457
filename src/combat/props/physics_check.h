#pragma once
#include "engine/core/component.h"

#include <array>

class Fighter;

// Keeps the controlled hero and the enemies from standing inside each other. Only those in the same of nine
// cells around the hero are compared.
class PhysicsCheck final : public Component {
public:
    void frame() override;

private:
    using BoxArea = std::vector<Fighter *>; // valid within a frame
    std::array<BoxArea, 9> boxareas;
};
