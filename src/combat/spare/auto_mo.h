#pragma once
#include "engine/core/object.h"

// Drifts upwards, or keeps its place beside the main camera.
class AutoMo final : public Component {
public:
    float Speed = 0;
    bool isRigidbody = false; // follows the camera, in x and y

    void firstFrame() override;
    void frame() override;
    FIELDS(Speed, isRigidbody)

private:
    Vec3 cameraPt; // from it to the camera
};
