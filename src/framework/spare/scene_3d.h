// What scenes showed while they were loaded.
#pragma once
#include "engine/core/object.h"

// Shows other objects along with its own.
class Open3DScene final : public Component {
public:
    std::vector<Ref<Object>> sthToTrueOrNot;
    std::vector<Vec3> sthPos;

    void shown() override;
    FIELDS(sthToTrueOrNot, sthPos)
};

// Covers the screen for a moment; then the battle waits for the player.
class Loading final : public Component {
public:
    void loadEnd();
    void shown() override;
    OPERATIONS(loadEnd)
};
