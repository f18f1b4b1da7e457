// The scenes behind the windows of the main menu.
#pragma once
#include "engine/world/animator.h"
#include "engine/world/camera.h"

// Shows the backdrop that the open window needs. One for each menu scene; there is none elsewhere.
class Scene3DManager final : public Component {
public:
    static inline Ref<Scene3DManager> Instance; // the latest one

    Ref<Object> Main3D, Toll3D, Team3D, Home3D, Spark3D; // menu, stages, line-up, hometown, spark mode

    // Parts of the line-up stage and of the others that windows move, fill and look through.
    Ref<Camera> chooseCamera;
    Ref<Object> Camera3D;
    Ref<Camera> CameraBig;
    Ref<Object> CircleStage;
    Ref<Camera> CameraSmall;
    Ref<Object> ModelParent, MaskObject;
    std::vector<Ref<Object>> EffectClick, FunctionName, FunctionEffect;
    Ref<Object> callHeroEffect, lightVariationEffect, callHeroNameObj, freeCallHero;
    Ref<Animator> tollCameraAnimator;
    Ref<Object> teamCaream;
    std::vector<Ref<Object>> plus, models; // for each place of the line-up

    void OpenMain3D() { openOne(Main3D); }
    void OpenToll3D() { openOne(Toll3D); }
    void OpenTeam3D() { openOne(Team3D); }
    void OpenHome3D() { openOne({}); } // spare: the hometown switches its own backdrop
    void showEliteSky(bool isElite);   // over the stages
    void CloseAll();
    void StartSpark3D();
    void EndSpark3D();

    void created() override { Instance = this; }
    FIELDS(Main3D, Toll3D, Team3D, Home3D, chooseCamera, Spark3D, Camera3D, CameraBig, CircleStage,
           CameraSmall, ModelParent, MaskObject, EffectClick, FunctionName, FunctionEffect, callHeroEffect,
           lightVariationEffect, callHeroNameObj, freeCallHero, tollCameraAnimator, teamCaream, plus, models)
    OPERATIONS(OpenMain3D, OpenToll3D, OpenTeam3D, OpenHome3D, CloseAll, StartSpark3D, EndSpark3D)

private:
    void openOne(const Ref<Object> &backdrop);
};

// Behind the stages lies one chapter's place at a time, under its own sky or under that of the elite mode.
// The camera's animator says which.
class ChapterPlaces final : public Component {
public:
    std::vector<Ref<Object>> places, skies;
    Ref<Object> eliteSky;
    FIELDS(places, skies, eliteSky)

    void ShowChapter(int number); // from 1
    void showEliteSky(bool isElite);
    OPERATIONS(ShowChapter)

private:
    int chapter = 1;
};
