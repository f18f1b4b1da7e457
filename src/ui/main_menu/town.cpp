#include "ui/main_menu/town.h"
#include "data/save/m_player_prefs.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/maps.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/rect_transform.h"
#include "engine/world/effects.h"
#include "engine/world/physics.h"
#include "framework/core/m_debug.h"
#include "framework/notice/tips_window.h"
#include "framework/text/compent_language_set.h"
#include "framework/widgets/audio_manager.h"
#include "framework/widgets/pictures.h"
#include "framework/widgets/scene_3d.h"
#include "inventory/window_pages.h"
#include "shell/hub/loading_pages.h"
#include "shell/hub/ui_game_manager.h"
#include "shell/main_menu/menu_gates.h"
#include "shell/main_menu/menu_videos.h"
#include "ui/kit/kit.h"
#include "ui/main_menu/altar_heroes.h"
#include "ui/main_menu/main_panel_manager.h"
#include "ui/main_menu/townspeople.h"
#include "windows/ui_manager_base.h"
#include "windows/views.h"

COMPONENT(Town)
COMPONENT(TownSign)

// --- The buildings

static void visitTower(MainPanelManager &menu)
{
    if (MenuGates::progress() > opensAbove::tower)
        return menu.open(PanelName::SparkSelectPanel);
    CueNotOpenPage::ShowID = 0;
    menu.InterfaceJump(PanelName::CueNotOpen_Window);
}

static void visitAirport(MainPanelManager &menu)
{
    if (MenuGates::progress() > opensAbove::airport)
        menu.OpenHomeScene();
    else
        MenuGates::tellWhatOpens(opensAbove::airport);
}

template<PanelName window> static void jumpTo(MainPanelManager &menu)
{
    menu.InterfaceJump(window);
}

namespace {
struct Building {
    std::string_view ThisName;
    void (*visit)(MainPanelManager &);
    int above = 0;                  // the progress that opens it
    int label = -1, highlight = -1; // its places in the scene's lists
    int flight = -1;                // and in the town's
    bool isSilent = false;
};
} // namespace

static constexpr const char *lastSeen = "newBuildingSeen"; // by what opens it; only the newest is called new
static constexpr std::string_view altar = "召唤";
static constexpr Building buildings[] = {
    {"剧情", [](MainPanelManager &menu) { menu.GotoPlot(); }},
    {altar, [](MainPanelManager &menu) { menu.BtnGoShopPanel(); }},
    {"监狱", jumpTo<PanelName::WPrisonPanel>, opensAbove::prison, 0, 2, 2},
    {"科技局", jumpTo<PanelName::ScienceTechnologyPanel>, opensAbove::science, 2, 3, 3},
    {"排行榜", jumpTo<PanelName::PvpSelectPanel>, opensAbove::arena, 1, 4, 4},
    {"火花塔", visitTower, opensAbove::tower, 3, -1, 5, true},
    {"警备队", jumpTo<PanelName::BossSelectPanel>, opensAbove::guard, 4, 1, 1},
    {"航空港", visitAirport, opensAbove::airport, 5, 0, 0},
};

template<class Value> static const Building *buildingWith(Value Building::*member, const auto &value)
{
    const auto found = std::ranges::find(buildings, Value(value), member);
    return found == std::end(buildings) ? nullptr : found;
}

static std::string tipOf(const Object &building)
{
    const auto tip = building.get<NameTip>();
    return tip ? tip->ThisName : "";
}

// --- Coming and going

void Town::created()
{
    JudegeCamreaPos();
    LanguageSwitch::OnChangeLanguage.listen(*this, [this] { tellWhatOpens(); });
    dragArea->drag.listen(*this, [this](const Pointer &) { TouchDrag(); });
    dragArea->scroll.listen(*this, [this](const Pointer &wheel) {
        glideTo(CameraPos.x + 4 * (wheel.delta.y - wheel.delta.x), Ease::OutQuad);
    });
}

void Town::JudegeCamreaPos()
{
    if (Canvas::screenSize().x / Canvas::screenSize().y > 1.5f)
        POS_X = 13, CameraPos = {13, 6, 40};
}

// Some ways lead to the menu from the hometown or the union's hall, whose scenes have no town.
static Routine comeHome(Ref<Town> town, bool isTest)
{
    co_await nextFrame(); // the menu lowers the mask when it has come up
    UIManagerBase::IsInCoroutine = true;
    SceneChanges::SetCover_MainMask(true);
    co_await loadScene("0-0");
    SceneChanges::SetCover_MainMask(false);
    UIManagerBase::IsInCoroutine = false;
    if (town && town->isShown())
        town->enter(isTest);
}

void Town::enter(bool isTest)
{
    static RunningRoutine journey;
    GetScene();
    if (!scene && !journey && (Scene::name() == "jiayuan" || Scene::name() == "Union"))
        journey = UIGameManager::Instance().start(comeHome(Ref(*this), isTest));
    if (!scene)
        return;
    scene->OpenMain3D();
    scene->Camera3D->setLocalPosition(CameraPos);
    scene->Camera3D->setLocalRotation(Quat::euler(CameraRot));
    if (!isTest)
        CloseFunctionName();
    OpenFunctionName();
    tellWhatOpens();
    CalculCameraSamllVB();
    scene->CameraBig->quicken(1); // a window slides away
    if (const auto team = scene->Main3D->getBelow<TeamInTown>())
        team->gather();
}

void Town::GetScene()
{
    scene = Scene3DManager::Instance;
    if (!scene)
        return;
    for (const NameTip *tip : scene->Main3D->getAllBelow<NameTip>(true))
        for (const Ref<TownSign> &sign : Signs)
            if (sign->building == tip->ThisName)
                sign->anchor = tip->object().find(sign->point);
}

void Town::OpenFunctionName()
{
    const int progress = MenuGates::progress();
    MDebug::Log("OpenFunctionName:" + toText(progress));
    for (const Building &building : buildings)
        if (building.label >= 0 && progress > building.above)
            for (const auto *list : {&scene->FunctionName, &scene->FunctionEffect})
                list->at(size_t(building.label))->setActive(true);
}

void Town::CloseFunctionName()
{
    for (const auto *list : {&scene->FunctionName, &scene->FunctionEffect})
        for (const auto &label : *list)
            label->setActive(false);
}

void Town::tellWhatOpens()
{
    for (const Ref<TownSign> &sign : Signs)
        if (sign->Opens) {
            const int above = buildingWith(&Building::ThisName, sign->building)->above;
            sign->Opens->set(text("menu_opens_after", MenuGates::stageThatOpens(above)));
            sign->New->setActive(above == MenuGates::progress() - 1 &&
                                 MPlayerPrefs::GetInt(lastSeen) != above);
        }
}

void Town::leave()
{
    cancelInvoke();
    hit1 = nullptr;
    if (!scene)
        return;
    hideSmallCamera();
    CloseEffect();
    scene->CloseAll();
}

// The screen's sides belong to the menu's buttons: a sign holds back there for a while, and then goes.
void TownSign::follow(const Camera &camera)
{
    constexpr float side = 90, stretch = 110;
    const Vec2 screen = Canvas::screenSize(), seen = camera.toViewport(anchor->position());
    const float x = (seen.x - 0.5f) * camera.aspect() * screen.y;
    const float most = (screen.x - get<RectTransform>()->onCanvas().w) / 2 - side;
    const Vec3 place{std::round(clamp(x, -most, most)), std::round((seen.y - 0.5f) * screen.y), 0};
    object().setActive(std::abs(x) < most + stretch && (anchor->isShown() || Closed));
    if (Closed)
        Closed->setActive(!anchor->isShown());
    if (place != object().localPosition())
        object().setLocalPosition(place);
}

// The camera follows the keyboard from sign to sign.
void Town::lateFrame()
{
    const Ref<Object> focus = EventSystem::showsFocus() ? EventSystem::selected() : nullptr;
    const bool hasMoved = std::exchange(lastFocus, focus) != focus;
    for (const Ref<TownSign> &sign : Signs) {
        if (!sign->anchor) {
            sign->object().setActive(false);
            continue;
        }
        sign->follow(*scene->CameraBig);
        if (hasMoved && focus.get() == &sign->object())
            panTo(*sign);
    }
    West->setActive(CameraPos.x < POS_X - 4);
    East->setActive(CameraPos.x > 4 - POS_X);
}

// --- Taps

static Object *buildingUnderPointer(const Camera &camera)
{
    if (EventSystem::isPointerOverUi() && EventSystem::selected()) {
        MDebug::Log("点击到物体!");
        return nullptr;
    }
    const RayHit hit = Physics::cast(camera.ray(Canvas::toScreen(EventSystem::position())));
    return hit ? &hit.collider->object() : nullptr;
}

static bool mayTap(const Object &building)
{
    if (UIManagerBase::Instances->JudgeHavePopUpWindow() || TipsWindow::isHaveWindow)
        return false;
    const Object *above = EventSystem::objectAt(EventSystem::position()); // such as a video
    if (above && !above->isBelow(MainPanelManager::Instance()->object()))
        return false;
    return !TutorialState::TutorialPlaying ||
           (MenuRows::tutorialBuilding && MenuRows::tutorialBuilding() == building.name());
}

void Town::ClickModel()
{
    if (scene && EventSystem::wentDown())
        press();
    if (scene && EventSystem::wentUp())
        release();
}

void Town::press()
{
    Object *hit = buildingUnderPointer(*scene->CameraBig);
    hit1 = hit && !dragging && mayTap(*hit) ? hit : nullptr;
    const Building *building = hit1 ? buildingWith(&Building::ThisName, tipOf(*hit1)) : nullptr;
    if (building && building->highlight >= 0)
        scene->EffectClick.at(size_t(building->highlight))->setActive(true);
}

void Town::release()
{
    CloseEffect();
    const Ref<Object> pressed = std::exchange(hit1, nullptr);
    if (!pressed || pressed.get() != buildingUnderPointer(*scene->CameraBig))
        return;
    const Building *building = buildingWith(&Building::ThisName, tipOf(*pressed));
    if (!building)
        return;
    if (!building->isSilent && !(building->ThisName == altar && apperaLightVariation))
        AudioManager::Instance().PlayButton(AudioName::按钮点击);
    Visit(tipOf(*pressed));
}

void Town::Visit(const std::string &ThisName)
{
    MainPanelManager &menu = *MainPanelManager::Instance();
    if (ThisName == altar && apperaLightVariation) {
        MDebug::Log("进入看视频");
        menu.open(PanelName::LightVariation_Window);
    } else if (const Building *building = buildingWith(&Building::ThisName, ThisName)) {
        if (building->above == MenuGates::progress() - 1)
            MPlayerPrefs::SetInt(lastSeen, building->above);
        building->visit(menu);
    }
}

void Town::CloseEffect()
{
    if (scene)
        for (const Ref<Object> &highlight : scene->EffectClick)
            highlight->setActive(false);
}

// --- The camera rig turns outwards as it goes sideways

static constexpr float degreesPerPixel = 0.02f, stepsPerDegree = 0.625f;

void Town::TouchDown(bool isDown)
{
    if (!scene || (!isDown && !dragging))
        return;
    Object &rig = *scene->Camera3D;
    CameraPos = rig.localPosition();
    CameraRot = rig.localRotation().euler();
    if (isDown) {
        Tween::kill(rig);
        TouchPositionX = EventSystem::position().x;
        return;
    }
    const float further = EventSystem::position().x >= TouchPositionX ? 0.3f : -0.3f;
    glideTo(CameraPos.x + further * stepsPerDegree, Ease::OutQuad);
    dragging = false;
}

void Town::TouchDrag()
{
    if (!scene)
        return;
    hit1 = nullptr;
    dragging = true;
    const float x = EventSystem::position().x, degrees = (x - TouchPositionX) * degreesPerPixel;
    if (std::abs(CameraPos.x + degrees * stepsPerDegree) > POS_X + 0.5f)
        return;
    CameraPos.x += degrees * stepsPerDegree;
    CameraRot.y -= degrees;
    TouchPositionX = x;
    scene->Camera3D->setLocalPosition(CameraPos);
    scene->Camera3D->setLocalRotation(Quat::euler(CameraRot));
    CalculCameraSamllVB();
}

void Town::Pan(float way)
{
    if (scene)
        glideTo(CameraPos.x + way);
}

void Town::panTo(const TownSign &sign)
{
    const Vec3 way = sign.anchor->position() - scene->CameraBig->object().position();
    glideTo(std::atan2(way.x, -way.z) / Radians * stepsPerDegree);
}

void Town::glideTo(float x, Ease ease)
{
    x = clamp(x, -POS_X, POS_X);
    glide(x, {CameraRot.x, 180 - x / stepsPerDegree, CameraRot.z}, 0.8f, ease);
}

void Town::glide(float x, Vec3 degrees, float seconds, Ease ease)
{
    CameraPos.x = x;
    CameraRot = degrees;
    // In real time, as a video may hold the game's.
    Tween::rotateTo(*scene->Camera3D, degrees, seconds).ease(ease).realTime();
    gliding =
        Tween::moveToX(*scene->Camera3D, x, seconds).ease(ease).realTime().onUpdate([town = Ref<Town>(this)] {
            if (town && town->isShown())
                town->CalculCameraSamllVB();
        });
}

void Town::OpenNewFunction(int id, const Object &t)
{
    if (TutorialState::TutorialPlaying || !scene || !isShown())
        return;
    invoke("CloseEffect", 2);
    const Building *building = id > 0 ? buildingWith(&Building::above, id) : nullptr;
    if (!building)
        return;
    const FeatureFlight &flight = flights.at(size_t(building->flight));
    glide(flight.FCPos.x, flight.FCRot, 0.5f);

    Object &icon = t.copy(&object());
    icon.setLocal({{}, {}, Vec3::One * 0.6f});
    Tween::moveTo(icon, flight.DesPos, 1).delay(0.5f).onEnd([&icon, building, scene = scene] {
        if (scene && building->highlight >= 0)
            scene->EffectClick.at(size_t(building->highlight))->setActive(true);
        icon.destroy();
    });
}

// --- The small camera shows the light that hovers over the altar

void Town::CalculCameraSamllVB()
{
    Camera &small = *scene->CameraSmall;
    const float x = scene->CameraBig->toViewport(scene->CircleStage->position()).x;
    if (x - CameraSmall_Width / 2 < 0)
        return hideSmallCamera();
    small.viewport.x = x - small.viewport.w / 2;
    if (std::exchange(ValueChange, false)) {
        small.object().setActive(true);
        invokeEvery("CameraEffect", 2, 5);
    }
}

void Town::hideSmallCamera()
{
    scene->CameraSmall->object().setActive(false);
    cancelInvoke("CameraEffect");
    ValueChange = true;
}

void Town::CameraEffect()
{
    if (!scene)
        return;
    if (TutorialState::TutorialPlaying)
        hideSmallCamera();
    scene->start(DoubleVision());
}

Routine Town::DoubleVision()
{
    const Ref<SeeingDouble> effect = scene->CameraSmall->get<SeeingDouble>();
    effect->amount = 1;
    co_await seconds(0.2f);
    effect->amount = 0;
}

// --- The altar

void Town::SwapModel()
{
    showAnotherHero(scene);
}

void Town::SetShowFreeCallHero()
{
    if (!scene)
        return;
    const bool isFree = MenuRows::holds(MenuFact::FreeSummon) && !apperaLightVariation;
    scene->freeCallHero->setActive(isFree);
    scene->callHeroNameObj->setActive(!isFree);
    scene->callHeroEffect->setActive(!isFree && !apperaLightVariation);
    scene->lightVariationEffect->setActive(apperaLightVariation);
}

void Town::LightVariation()
{
    functionTweener.kill();
    altarSign->setAlpha(1);
    if (scene && !TutorialState::TutorialPlaying && AltarChest::canShowLightVariation())
        OnLightVariationAppear();
    else
        OnLightVariationDisappera();
}

void Town::nameAltar(const char *key)
{
    altarWord->get<CompentLanguageSet>()->show(key);
}

void Town::OnLightVariationAppear()
{
    MDebug::Log("出现光柱变异事件");
    apperaLightVariation = true;
    cancelInvoke("SwapModel");
    SetModel(*scene->ModelParent, Resources::pattern("scenes/town/Mbaoxiang_UI"));
    altarSign->setSprite(lightVariationName);
    nameAltar("menu_altar_chest");
    functionTweener = Tween::fadeTo(*altarSign, 0.5f, 0.5f).loops(-1, LoopType::Yoyo);
    SetShowFreeCallHero();
}

void Town::OnLightVariationDisappera()
{
    MDebug::Log("没有出现光柱变异事件或消失");
    apperaLightVariation = false;
    cancelInvoke("SwapModel");
    if (isShown())
        invokeEvery("SwapModel", 0.5f, 20);
    altarSign->setSprite(callHeroName);
    nameAltar("menu_altar");
    functionTweener.kill();
    altarSign->setAlpha(1);
    SetShowFreeCallHero();
}
