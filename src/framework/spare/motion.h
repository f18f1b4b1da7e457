// Objects that turn, follow the device's tilt, or switch others on and off.
#pragma once
#include "engine/ui/pointer.h"
#include "engine/world/camera.h"

// Makes a template at each point, one a frame.
class SpineCreat final : public Component {
public:
    std::vector<Ref<Object>> templates, points;
    void firstFrame() override { start(create()); }
    FIELDS(templates, points)

private:
    Routine create();
};

class Rotate final : public Component {
public:
    Vec3 angle; // in the world
    void firstFrame() override { angle = object().rotation().euler(); }
    void frame() override;
};

// Turns what stood under the finger when it went down.
class RoateSth final : public PointerTarget {
public:
    Ref<Camera> cam; // none: the main one
    float speed = 10;
    std::string Tag; // that it must have; none: this object's
    Ray ray;
    std::string tags;

    bool takes(Pointer::Kind kind) const override;
    void pointer(Pointer::Kind kind, const Pointer &pointer) override;
    bool blocksPointer() const override { return true; }
    FIELDS(cam, speed, Tag)
};

// Slides with the device's tilt: sideways along z, forwards along y.
class GravityControll final : public Component {
public:
    float maxX = 0, maxY = 0, SpeedMax = 0;
    float movetotalX = 0, movetotalY = 0;
    float preAccelerationX = 0, preAccelerationY = 0;
    int xMove = 0, yMove = 0;
    float restdump = 0, maxZ = 0, accelerationX = 0,
          accelerationY = 0; // a template may set them; nothing asks

    void firstFrame() override;
    void frame() override;
    FIELDS(maxX, maxY, SpeedMax, restdump, maxZ, accelerationX, accelerationY)

private:
    void slide(int way, float &total, float most, Vec3 axis);
};

// Follows the height of another object above a limit.
class CorrectPos final : public Component {
public:
    Ref<Object> root;
    float rootY = 0, myY = 0;
    void frame() override;
    FIELDS(root, rootY, myY)
};

// Objects that are shown with it, or instead of it.
struct SthToTrueOrNot {
    Ref<Object> Sth;
    bool isSynchronous = false;
    FIELDS(Sth, isSynchronous)
};

class SetTrueOrNot final : public Component {
public:
    std::vector<SthToTrueOrNot> sthToTrueOrNot;
    void shown() override { follow(true); }
    void hidden() override { follow(false); }
    FIELDS(sthToTrueOrNot)

private:
    void follow(bool isShown);
};
