#include "ui/hometown/island.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "engine/world/camera.h"
#include "features/hometown/hometown_data_manager.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "windows/ui_manager_base.h"

COMPONENT(HomeBuilding)
COMPONENT(HomeDisplayManager)
COMPONENT(Rotation)
COMPONENT(ThreeDUIFollow)

HometownDataManager &hometown::home()
{
    return HometownDataManager::Instance();
}

void HomeBuilding::shown()
{
    HometownDataManager::delayTimer.listen(*this, [this] { Refresh(); });
    HometownDataManager::refreshInterface.listen(*this, [this] { Refresh(); });
    HometownDataManager::showIconEvent.listen(*this, [this](HomeBuildingType type) { ShowIcon(type); });
    HometownDataManager::hideIconEvent.listen(*this, [this](HomeBuildingType type) { HideIcon(type); });
    Refresh();
}

void HomeBuilding::hidden()
{
    HometownDataManager::delayTimer.forget(*this);
    HometownDataManager::refreshInterface.forget(*this);
    HometownDataManager::showIconEvent.forget(*this);
    HometownDataManager::hideIconEvent.forget(*this);
}

void HomeBuilding::ShowIcon(HomeBuildingType type)
{
    if (int(type) == homeType)
        showIcon->setActive(true);
}

void HomeBuilding::HideIcon(HomeBuildingType type)
{
    if (int(type) == homeType)
        showIcon->setActive(false);
}

void HomeBuilding::Refresh()
{
    const auto type = HomeBuildingType(homeType);
    HometownDataManager &town = hometown::home();
    working->setActive(town.isWorking(type));
    showIcon->setActive(town.GetIconState(type));
    fence->setActive(town.isLocked(type));
    scaffold->setActive(town.HaveAdvanceTaskWithReturn(type)); // due work ends, whichever page is open
}

void HomeDisplayManager::created()
{
    Instance = this;
    isNear = false;
    overview = mainCam->object().world();
    if (Canvas::screenSize().x / Canvas::screenSize().y < 1.4f)
        mainCam->fieldOfView = 40;
}

void HomeDisplayManager::CameraNear(HomeBuildingType type)
{
    MDebug::Log("镜头拉近");
    hometown::home().curHomeBuilding = type;
    HideIconsDisplay(true);
    if (!TutorialState::TutorialPlaying)
        SetLayer(type, HOME_LAYER);
    const Place pose = homeModels.at(size_t(type) - 1)->cameraPoint->world();
    TweenMoveCamera(pose, PanelName::HomeDisplayPanel, [this] {
        UIManagerBase::Instances->OpenPanel(PanelName::HomeCameraNearPanel);
        CameraNearEvent();
        MDebug::Log(formatted("<color=yellow>家园主摄像机状态：{0}</color>", {mainCam->isShown()}));
    });
}

// What a tap hits are the overview's labels, which go with their window.
void HomeDisplayManager::HideIconsDisplay(bool on)
{
    isNear = on;
    MDebug::Log(on ? "关闭建筑触发器" : "打开建筑触发器");
}

void HomeDisplayManager::CameraFarAway(PanelName panelName)
{
    MDebug::Log("镜头远离");
    HideIconsDisplay(false);
    TweenMoveCamera(overview, panelName, [this] {
        CameraFarAwayEvent();
        SetLayer(hometown::home().curHomeBuilding, DEFAULT_LAYER);
        UIManagerBase::Instances->OpenPanel(PanelName::HomeDisplayPanel);
    });
}

static void putOnLayer(Object &object, int layer)
{
    object.layer = layer;
    for (Object *child : object.children())
        putOnLayer(*child, layer);
}

void HomeDisplayManager::SetLayer(HomeBuildingType type, const std::string &layer)
{
    if (Layer::named(layer) < 0)
        return MDebug::LogError("layer: " + layer + " is not exist. please check your setting for layer. ");
    putOnLayer(homeModels.at(size_t(type) - 1)->object(), Layer::named(layer));
}

// No window is up during the flight, and the back key waits. In real time, as a video may hold the game's.
void HomeDisplayManager::TweenMoveCamera(const Place &pose, PanelName from, std::function<void()> onDone)
{
    constexpr float flight = 0.5f;
    UIManagerBase::Instances->HidePanel(from);
    UIManagerBase::Instances->DeletePanel(from);
    UIManagerBase::IsInCoroutine = true;
    HubState::ConsumeAndSetting->setActive(false);
    Tween::rotateTo(mainCam->object(), pose.rotation.euler(), flight).realTime();
    Tween::moveToWorld(mainCam->object(), pose.position, flight).realTime().onEnd([onDone] {
        UIManagerBase::IsInCoroutine = false;
        HubState::ConsumeAndSetting->setActive(true);
        onDone();
    });
}

void ThreeDUIFollow::frame()
{
    if (const auto camera = Camera::main())
        object().setRotation(camera->object().rotation());
}
