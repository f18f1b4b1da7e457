#pragma once
#include "engine/core/object.h"

// A smooth way through its object's children, in their order.
class Spline final : public Component {
public:
    bool closed = false; // leads back to its first child

    // From 0, its beginning, to 1; turned to where it leads.
    Place at(float part) const;

    FIELDS(closed)
};
