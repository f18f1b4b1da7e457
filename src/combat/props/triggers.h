#pragma once
#include "engine/world/collider.h"

// The door to the next scene of a chained stage.
class TransTrg final : public Component, public TriggerListener {
public:
    void triggerEntered(Collider &other) override;
};
