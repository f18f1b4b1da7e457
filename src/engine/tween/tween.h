#pragma once
#include "engine/core/ref.h"
#include "engine/math/vector.h"
#include "engine/tween/ease.h"
#include "engine/world/curve.h"
#include <functional>
#include <memory>

class CanvasGroup;
class Graphic;
class Image;
class Object;

enum class LoopType { Restart, Yoyo, Incremental };
enum class RotateMode { Fast, FastBeyond360, WorldAxisAdd, LocalAxisAdd };

// A change over time. It begins with the next frame, from the value that is there then, and runs on while its
// target is hidden. When the target is destroyed, it ends without a word.
//
//     Tween::moveTo(*card, {0, 90}, 0.3f).delay(0.1f).onEnd([this] { refresh(); });
class Tween {
public:
    static Tween moveTo(Object &object, Vec3 localPosition, float seconds);
    static Tween moveToX(Object &object, float x, float seconds);
    static Tween moveToY(Object &object, float y, float seconds);
    static Tween moveToWorld(Object &object, Vec3 position, float seconds);
    static Tween scaleTo(Object &object, Vec3 localScale, float seconds);
    // Local Euler angles; what they mean depends on the mode.
    static Tween rotateTo(Object &object, Vec3 degrees, float seconds, RotateMode mode = RotateMode::Fast);
    static Tween shake(Object &object, float seconds, Vec3 strength, int perSecond = 10);
    static Tween fillTo(Image &image, float amount, float seconds);
    static Tween fadeTo(Graphic &graphic, float alpha, float seconds);
    static Tween fadeTo(CanvasGroup &group, float alpha, float seconds);
    // Any other value of the target, such as a camera's field of view. `change` gets the part of the way,
    // which is below 0 or above 1 with some eases.
    static Tween run(const Referable &target, float seconds, std::function<void(float part)> change);
    static Tween valueTo(const Referable &target, std::function<float()> get, std::function<void(float)> set,
                         float to, float seconds);

    Tween &delay(float seconds); // once, before the first pass
    Tween &ease(Ease ease);
    Tween &ease(Curve curve);
    Tween &loops(int times, LoopType type = LoopType::Restart); // -1: without end
    Tween &realTime(bool on = true);                            // runs on while game time stands still
    Tween &onUpdate(std::function<void()> action);
    Tween &onPass(std::function<void()> action); // after each pass, the last one too
    Tween &onEnd(std::function<void()> action);  // after the last pass; not when it is killed

    void kill();
    void complete(); // jumps to its end, and ends; one without an end is killed
    bool isRunning() const;

    // All that have this target.
    static void kill(const Referable &target);

    struct Run;
    Tween() = default; // none

private:
    explicit Tween(std::shared_ptr<Run> run) : running(std::move(run)) {}
    std::shared_ptr<Run> running;
};
