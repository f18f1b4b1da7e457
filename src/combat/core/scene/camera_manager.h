#pragma once
#include "combat/records/points.h"
#include "engine/core/object.h"
#include "engine/tween/tween.h"

class Animator;
class Blur;
class Camera;
class Projector;

// The rig of the battle camera. It follows the controlled hero, looks ahead to where that one runs, and plays
// the screen effects of timelines. Each effect stays on until its closing operation.
class CameraManager final : public Component {
public:
    static constexpr int order = -10;
    static CameraManager *getInstance(); // none in a scene without one

    Ref<Camera> MainCamera;
    Ref<Projector> pj;
    Ref<Animator> CameraAnima; // the opening move, "PlayerShow"
    float dump = 0.1f;         // the part of the way to the hero that a frame covers
    bool Lookat = false;       // the rig follows
    bool useLookat = true;     // a shake halts the following

    void followSoftly(); // for a moment
    void play(const CameraEffectPoint &point);

    void Shark(float duration, Vec3 strength, int count, bool iscomplete = false);
    void TimeScaleSlow(float t);
    void TimeRest();
    void ViewChange(float view, float duration);
    void ViewRest();
    void Blankscreen();
    void CloseBlacksceen();
    void MotionBlurOpen();
    void MotionBlurClose();
    void SceneEffect(bool seeplayer, bool seeenemy, const Ref<Object> &effect);
    void SceneEffectClose();
    void ShowOrinthUIbackgroun();
    void CloseOrinthUIbackgroun();
    void OpenUIEffect1();
    void OpenUIEffect2();

    void shown() override;
    void firstFrame() override;
    void lateFrame() override;
    FIELDS(MainCamera, pj, dump, useLookat)

private:
    void setUpShadows();
    void watchOpening();
    void follow();
    const Object &pointAhead(Vec3 heading) const;

    Ref<Object> CenterPoint, LeftPoint, RightPoint, BackPoint, FrontPoint; // where the camera slides to
    Ref<Object> EffectCamera, cameraEffectPoint;
    std::vector<Ref<Object>> effects;
    Ref<Blur> blur;
    Vec3 velocity;
    float restView = 50;
    Tween zoom, hurrying;
    float haste = 1; // the part of `dump` that counts
};

// Blacks the screen when its object is shown, and hides that again.
class CameraShark final : public Component {
public:
    SharkType sharkType = SharkType::BlackSceen;

    void shown() override;
    FIELDS(sharkType)
};

// For the events of camera animations.
class CameraAnimationCtrl final : public Component {
public:
    Ref<Animator> ani;
    std::vector<Ref<Object>> gameObj;

    void PlayAnimation(const std::string &state);
    void Open(const std::string &name) { show(name, true); }
    void Close(const std::string &name) { show(name, false); }

    FIELDS(ani, gameObj)
    OPERATIONS(PlayAnimation, Open, Close)

private:
    void show(const std::string &name, bool shown);
};

class CameraController final : public Component {};
