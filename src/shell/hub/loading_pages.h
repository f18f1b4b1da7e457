// What covers the screen while a scene loads. All of it runs on real time: fights are left while they pause.
#pragma once
#include "engine/core/component.h"
#include "windows/panel_name.h"

class Image;
class Text;

// Ends when the scene is open. `onProgress` hears of it each frame, from 0 to 1.
Routine loadScene(std::string name, std::function<void(float)> onProgress = nullptr);

// The loading page: a picture with a tip, and a bar. The two ways stand beside it.
class LoadingManager final : public Component {
public:
    Ref<Object> BG; // holds a copy of "LoadingBG0" to "LoadingBG5"
    Ref<Image> SliderImage, ChristmasSlider;
    Ref<Text> LoadProgress;
    FIELDS(BG, SliderImage, ChristmasSlider, LoadProgress)

    // The action runs once the player sees the page, and ends with its being hidden. Without one it is a
    // mask.
    void OnShow(std::function<void()> action);
    bool isMoving() const { return moving; }
    void showProgress(float part);

    void hidden() override;

private:
    Routine runWhenSeen(std::function<void()> onEnableAction);
    void showBackdrop(bool isFestive);

    bool moving = false;
};

// Shows one of its texts. They take turns, for who has seen the page often.
class LoadingTip final : public Component {
public:
    std::vector<std::string> keys;
    FIELDS(keys)

    void created() override;
};

// From the menu, or from one fight, into a fight.
class EnterLoadingManager final : public Component {
public:
    float progress = 0.1f; // what the bar gains in each frame after the scene is there
    FIELDS(progress)

    void enter(const std::string &scene, bool recordPanel); // without a scene: the last one

private:
    Routine load();

    std::string SceneName;
};

// Back to the menu.
class ExitLoadingManager final : public Component {
public:
    using DoSthExitComplete = std::function<void()>;
    void leave(PanelName JumpPanelName, DoSthExitComplete sth); // Null: to where the player came from

private:
    Routine load(PanelName JumpPanelName, DoSthExitComplete sth);
};

// A plain veil, while a stage goes on in its next scene.
class SceneLoadingManager final : public Component {
public:
    static std::string SceneName;
    void shown() override { start(load()); }

private:
    Routine load();
};
