#pragma once
#include "engine/tween/tween.h"
#include "engine/ui/pointer.h"
#include "engine/ui/sprite.h"
#include "ui/kit/fwd.h"

class Camera;
class Scene3DManager;

// The button with a building's name. It hangs on a point of the town, and is there while that point is shown.
class TownSign final : public Component {
public:
    std::string building;       // its ThisName
    std::string point = "Sign"; // a child of it
    Ref<Object> Closed;         // covers it while the point is hidden; without one the sign goes too
    Ref<Text> Opens;
    Ref<Object> New; // the last stage has opened it
    FIELDS(building, point, Closed, Opens, New)

    void follow(const Camera &camera);
    Ref<Object> anchor; // that point, in the scene that is open
};

// To the building of a feature that has just opened: where the camera rig goes, and where the icon lands.
struct FeatureFlight {
    Vec3 FCPos, FCRot, DesPos;
    FIELDS(FCPos, FCRot, DesPos)
};

// The harbour town behind the main menu: a drag pans over it, a tap on a building or on its sign leads to
// that feature, and a hero turns on the altar. It is a part of the menu's window; the buildings belong to the
// menu scene, and are looked up anew with each showing.
class Town final : public Component {
public:
    float POS_X = 13; // the camera rig goes so far to either side
    Vec3 CameraPos, CameraRot;
    float CameraSmall_Width = 0.1f;
    std::vector<FeatureFlight> flights;
    Sprite lightVariationName, callHeroName;
    Ref<Image> altarSign;
    Ref<Text> altarWord;
    Ref<PointerEvents> dragArea;
    Ref<Object> West, East; // arrows that tell where the town goes on
    std::vector<Ref<TownSign>> Signs;
    FIELDS(POS_X, CameraPos, CameraRot, CameraSmall_Width, flights, lightVariationName, callHeroName,
           altarSign, altarWord, dragArea, West, East, Signs)

    void enter(bool isTest);
    void leave();

    // Taps
    void ClickModel();
    void Visit(const std::string &ThisName);
    void CloseEffect();

    // The camera
    void TouchDown(bool isDown);
    void TouchDrag();
    void Pan(float way);
    void panTo(const TownSign &sign);
    void CameraEffect();
    void OpenNewFunction(int id, const Object &t); // shows where the feature is that has just opened

    // The altar
    void SwapModel();
    void SetShowFreeCallHero();
    void LightVariation();
    void OnLightVariationAppear();
    void OnLightVariationDisappera();

    OPERATIONS(Visit, CloseEffect, TouchDown, TouchDrag, Pan, CameraEffect, SwapModel)
    void created() override;
    void lateFrame() override;

private:
    void GetScene();
    void JudegeCamreaPos();
    void OpenFunctionName(); // the labels of the buildings that are open
    void CloseFunctionName();
    void tellWhatOpens(); // the stage, on the signs of closed buildings; and which is new
    void press();
    void release();
    void glide(float x, Vec3 degrees, float seconds, Ease ease = Ease::InOutSine);
    void glideTo(float x, Ease ease = Ease::InOutSine);
    void CalculCameraSamllVB();
    void hideSmallCamera();
    void nameAltar(const char *key);
    Routine DoubleVision();

    Ref<Scene3DManager> scene;
    Ref<Object> hit1; // the building on which the press began; none when it may not act
    Ref<Object> lastFocus;
    float TouchPositionX = 0;
    bool dragging = false;
    bool ValueChange = true; // the small camera is hidden
    bool apperaLightVariation = false;
    Tween functionTweener, gliding;
};
