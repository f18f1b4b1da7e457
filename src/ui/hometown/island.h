// The scene of the hometown.
#pragma once
#include "engine/core/event.h"
#include "engine/core/object.h"
#include "features/hometown/home_save_data.h"
#include "windows/base_panel.h"

class Camera;
class HometownDataManager;

namespace hometown {
HometownDataManager &home();
}

// A building shows what goes on in it.
class HomeBuilding final : public Component {
public:
    int homeType = 1;
    Ref<Object> working, showIcon, scaffold, fence, cameraPoint;
    FIELDS(homeType, working, showIcon, scaffold, fence, cameraPoint)

    void shown() override;
    void hidden() override;
    void Refresh();

private:
    void ShowIcon(HomeBuildingType type);
    void HideIcon(HomeBuildingType type);
};

// Flies the camera between the overview and the buildings.
class HomeDisplayManager final : public Component {
public:
    static constexpr const char *HOME_LAYER = "CloseCamera", *DEFAULT_LAYER = "Default";
    static inline Ref<HomeDisplayManager> Instance;
    static inline bool isNear = false;                         // to the building that is looked at
    static inline Event<> CameraNearEvent, CameraFarAwayEvent; // it has arrived
    std::vector<Ref<HomeBuilding>> homeModels;                 // in the order of their ids
    Ref<Camera> mainCam;
    FIELDS(homeModels, mainCam)

    void created() override;
    void CameraNear(HomeBuildingType type);
    void CameraFarAway(PanelName panelName);
    void SetLayer(HomeBuildingType type, const std::string &layer);

private:
    void HideIconsDisplay(bool on);
    void TweenMoveCamera(const Place &pose, PanelName from, std::function<void()> onDone);
    Place overview;
};

// Spins its object by a degree in each frame.
class Rotation final : public Component {
public:
    void frame() override { object().setLocalRotation(object().localRotation() * Quat::euler({0, 1, 0})); }
};

// Keeps its object turned to the camera.
class ThreeDUIFollow final : public Component {
public:
    void frame() override;
};
