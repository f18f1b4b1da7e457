/*
 * Moves the battle camera after the current hero and carries out the camera effects that skills
 * and scenes ask for. The rig follows the hero, while the camera itself shifts inside the rig
 * towards one of five points, depending on whether and where the hero runs. Shakes suspend the
 * following through Lookat and give it back when they end. The screen effects share the main
 * camera's layer mask and clearing mode, so each opening call needs its closing one.
 */
#include "combat/core/scene/camera_manager.h"

#include "combat/core/actors/enemy.h"
#include "combat/core/actors/player.h"
#include "combat/core/rules/fight.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/player_manager.h"
#include "combat/ports/battle_hud.h"
#include "engine/core/resources.h"
#include "engine/core/time.h"
#include "engine/world/animator.h"
#include "engine/world/camera.h"
#include "engine/world/effects.h"

COMPONENT(CameraManager)
COMPONENT(CameraShark)
COMPONENT(CameraAnimationCtrl)
COMPONENT(CameraController)

static constexpr int sceneryLayers = 1 << Layer::OnlyWall | 1 << Layer::Scene;

CameraManager *CameraManager::getInstance()
{
    static Ref<CameraManager> instance;
    // The search is repeated whenever the kept reference is empty, and the result is null if the
    // scene has no such component.
    if (!instance)
        instance = Scene::find<CameraManager>();
    return instance.get();
}

// --- Following

void CameraManager::shown()
{
    // Taken before any zoom, since ViewRest returns to this value.
    restView = MainCamera->fieldOfView;
}

void CameraManager::firstFrame()
{
    Object &rig = object();
    rig.setPosition(PlayerManager::Instance->birthPoint().position());
    Lookat = true;
    // In test mode CameraAnima stays empty, and lateFrame then skips everything about the opening.
    if (LevelManger::Instance->levelType != LevelType::TestMod)
        CameraAnima = rig.getBelow<Animator>();
    if ((EffectCamera = Resources::make("SceneCameraEffect", &rig))) {
        EffectCamera->setLocal({});
        cameraEffectPoint = EffectCamera->child(0);
    }
    CenterPoint = rig.find("CenterPoint");
    LeftPoint = rig.find("LeftPoint");
    RightPoint = rig.find("RightPoint");
    BackPoint = rig.find("BackPoint");
    FrontPoint = rig.find("FrontPoint");
    if (pj)
        setUpShadows();
    blur = MainCamera->get<Blur>();
    // The blur has to be looked up first; the fight then begins with it off.
    MotionBlurClose();
}

void CameraManager::setUpShadows()
{
    pj->fieldOfView = 1;
    pj->nearest = 40;
    pj->farthest = 120;
    pj->flatHeight = 50;
    pj->textureSize = 512;
    pj->setEnabled(GameManager::Instance().Quilty == GameQuilty::High);
}

void CameraManager::lateFrame()
{
    if (CameraAnima && !PlayerManager::Instance->isInit)
        CameraAnima->play("PlayerShow"); // waits behind the loading screen
    // From here on a current hero is certain, which watchOpening and follow rely on.
    if (combat::gameState() == GameState::Pause || combat::gameState() == GameState::Loading ||
        !PlayerManager::curPlayer)
        return;
    if (CameraAnima)
        watchOpening();
    // The opening is watched in other states too, but the camera follows only while the fight
    // runs.
    if (combat::isRunning())
        follow();
}

// The opening move lasts no longer than the hero's entrance.
void CameraManager::watchOpening()
{
    if (PlayerManager::curPlayer->stateType == PlayerStateType::Show) {
        // During the entrance the animator is switched off once its time has passed 1, so that it
        // no longer holds the camera.
        if (CameraAnima->current().time > 1)
            CameraAnima->setEnabled(false);
    } else if (LevelManger::Instance->levelType != LevelType::PVP) {
        CameraAnima->play("PlayerShow", 1);
    }
}

// Who is thrown across the field is seen to fly, and the camera comes after him.
void CameraManager::followSoftly()
{
    constexpr float lasts = 0.5f;
    if (hurrying.isRunning()) // the same flight, or it would drift on long after his landing
        return;
    // The rig drops to 15% of its usual pace and regains it within half a second. The curve is
    // quadratic: at half the time part is 0.25, so haste is about 0.36.
    hurrying =
        Tween::run(*this, lasts, [this](float part) { haste = 0.15f + 0.85f * part; }).ease(Ease::InQuad);
}

void CameraManager::follow()
{
    const Player &hero = *PlayerManager::curPlayer;
    Object &eye = MainCamera->object();
    // Each frame covers a share of the remaining way, so the rig slows down as it comes near.
    // During a shake Lookat is off and the rig stays where it is.
    if (Lookat)
        object().setPosition(slerp(object().position(), hero.object().position(), dump * haste));
    // Unless the hero runs, the camera drifts back to the centre by a fiftieth of the way per
    // frame. While Lookat is off it takes a tenth, which pulls it back faster during a shake.
    if (!Lookat || hero.stateType != PlayerStateType::Run)
        return eye.setLocalPosition(
            slerp(eye.localPosition(), CenterPoint->localPosition(), Lookat ? 0.02f : 0.1f));

    // Who runs towards the viewer sees least of the way, so the camera gives way quickly.
    const Object &goal = pointAhead(hero.object().forward());
    const float time = BackPoint == &goal ? 0.4f : 1;
    // The velocity is a member because smoothDamp needs its value from the frame before.
    eye.setLocalPosition(smoothDamp(eye.localPosition(), goal.localPosition(), velocity, time, Time::delta));
}

const Object &CameraManager::pointAhead(Vec3 heading) const
{
    // Directions fall into four quarters of 90 degrees. This angle has no sign, so a second one
    // against Right tells the sides apart: a heading 60 degrees off forward and 30 off Right gives
    // RightPoint. Exactly 45 already counts as a side, exactly 135 as back.
    const float offForward = angleBetween(heading, Vec3::Forward);
    if (offForward < 45)
        return *FrontPoint;
    if (offForward >= 135)
        return *BackPoint;
    return angleBetween(heading, Vec3::Right) < 90 ? *RightPoint : *LeftPoint;
}

// --- Effects

void CameraManager::play(const CameraEffectPoint &point)
{
    // Some effects use the point's fields for another purpose. For TimeScaleSlow effectTime is the
    // time scale itself, so 0.3 means 30% speed, and for ViewChange sharkCount is the new field of
    // view.
    switch (point.effectType) {
    case SharkType::NormalShark:
        return Shark(point.effectTime, point.effectPower, point.sharkCount);
    case SharkType::BlackSceen:
        return Blankscreen();
    case SharkType::CloseBlackSceen:
        return CloseBlacksceen();
    case SharkType::TimeScaleSlow:
        return TimeScaleSlow(point.effectTime);
    case SharkType::TimeRest:
        return TimeRest();
    case SharkType::ViewChange:
        return ViewChange(float(point.sharkCount), point.effectTime);
    case SharkType::MotionBlurOpen:
        return MotionBlurOpen();
    case SharkType::MotionBlurClose:
        return MotionBlurClose();
    case SharkType::OpenUIeffectEmo:
        return OpenUIEffect1();
    case SharkType::OpenUIeffectTianshi:
        return OpenUIEffect2();
    case SharkType::SceneEffectOpen:
        return SceneEffect(point.seePlayer, point.seeEnemy, point.sceneEffect);
    case SharkType::SceneEffectClose:
        return SceneEffectClose();
    case SharkType::OpenOrinthUIbackground:
        return ShowOrinthUIbackgroun();
    case SharkType::CloseOrinthUIbackground:
        return CloseOrinthUIbackgroun();
    case SharkType::Nothing0:
    case SharkType::Nothing1:
        return;
    }
}

void CameraManager::Shark(float duration, Vec3 strength, int count, bool iscomplete)
{
    // Shakes too short or too weak to see are dropped. With iscomplete a shake is also dropped
    // while Lookat is off, as it is during another shake.
    if (duration < 0.001f || strength.length() < 1e-5f || (iscomplete && !Lookat))
        return;
    // Following would pull against the shake, so it rests meanwhile.
    if (useLookat)
        Lookat = false;
    // The flag is only ever added at the end: when useLookat is false, Lookat stays as it was.
    Tween::shake(MainCamera->object(), duration, strength, count).onEnd([this] { Lookat |= useLookat; });
}

void CameraManager::TimeScaleSlow(float t)
{
    // A slowdown is accepted only in a running fight, whereas TimeRest works in any state, so
    // normal speed can be restored after the fight has stopped.
    if (combat::isRunning())
        Time::scale = t;
}

void CameraManager::TimeRest()
{
    Time::scale = 1;
}

void CameraManager::ViewChange(float view, float duration)
{
    Camera &camera = *MainCamera;
    // The old zoom is stopped even if the view is already right, or it would go on changing the
    // field of view.
    zoom.kill();
    if (camera.fieldOfView != view)
        zoom = Tween::valueTo(
            camera, [&camera] { return camera.fieldOfView; },
            [&camera](float now) { camera.fieldOfView = now; }, view, duration);
}

void CameraManager::ViewRest()
{
    ViewChange(restView, 0.2f);
}

void CameraManager::Blankscreen()
{
    // This assigns the whole mask, so layers that were hidden before become visible again. Closing
    // only adds the two scenery layers.
    MainCamera->mask = ~sceneryLayers;
    MainCamera->clear = Camera::PlainColor;
}

void CameraManager::CloseBlacksceen()
{
    MainCamera->mask |= sceneryLayers;
    MainCamera->clear = Camera::Sky;
}

void CameraManager::MotionBlurOpen()
{
    // On low quality the request is ignored.
    if (blur && GameManager::Instance().Quilty != GameQuilty::Low)
        blur->setEnabled(true);
}

void CameraManager::MotionBlurClose()
{
    if (blur)
        blur->setEnabled(false);
}

void CameraManager::SceneEffect(bool seeplayer, bool seeenemy, const Ref<Object> &effect)
{
    if (effect) {
        // The pattern itself stays untouched; the copy is remembered in effects so that
        // SceneEffectClose can destroy it.
        Object &copy = effect->copyPattern();
        copy.setPosition(cameraEffectPoint->position());
        copy.setRotation(cameraEffectPoint->rotation());
        copy.setParent(cameraEffectPoint.get(), true);
        effects.push_back(copy);
    }
    EffectCamera->getBelow<Camera>(true)->clear = Camera::Sky;
    EffectCamera->setActive(true);
    // Hiding the heroes switches the whole main camera off, so enemies are not drawn by it either,
    // whatever seeenemy says.
    if (!seeplayer) {
        MainCamera->setEnabled(false);
        MainCamera->mask &= ~(1 << Layer::Player);
    }
    if (!seeenemy)
        MainCamera->mask &= ~(1 << Layer::Enemy);
    MainCamera->mask &= ~(sceneryLayers | 1 << Layer::CloseCamera);
    // Only depth is cleared, so the colours already drawn stay visible behind what this camera
    // draws.
    MainCamera->clear = Camera::DepthOnly;
}

void CameraManager::SceneEffectClose()
{
    // The list is emptied before the copies are destroyed, so a second call finds none of them
    // again.
    for (const Ref<Object> &effect : std::exchange(effects, {}))
        if (effect)
            effect->destroy();
    if (EffectCamera)
        EffectCamera->setActive(false);
    MainCamera->setEnabled(true);
    // All layers that SceneEffect can hide are restored, so it does not matter which flags it was
    // opened with.
    MainCamera->mask |=
        sceneryLayers | 1 << Layer::Enemy | 1 << Layer::Player | 1 << Layer::CloseCamera | 1 << Layer::Glow;
    MainCamera->clear = Camera::Sky;
}

static BattleHud &backdropHud()
{
    // In a test the calls go to a silent HUD, which spares the four callers below a check of their
    // own.
    return PlayerManager::Instance->IsTest ? BattleHud::silent() : hud();
}

void CameraManager::ShowOrinthUIbackgroun()
{
    backdropHud().OpenOrin();
}

void CameraManager::CloseOrinthUIbackgroun()
{
    backdropHud().CloseOrin();
}

void CameraManager::OpenUIEffect1()
{
    backdropHud().OpenTransModelEffect(1);
}

void CameraManager::OpenUIEffect2()
{
    backdropHud().OpenTransModelEffect(0);
}

// --- The rig's small companions

void CameraShark::shown()
{
    if (CameraManager *camera = CameraManager::getInstance(); camera && sharkType == SharkType::BlackSceen)
        camera->Blankscreen();
    // The object hides itself at once, so that showing it again triggers the effect anew.
    object().setActive(false);
}

void CameraAnimationCtrl::PlayAnimation(const std::string &state)
{
    ani->play(state);
}

void CameraAnimationCtrl::show(const std::string &name, bool shown)
{
    // Every object of that name is switched, not just the first; empty references are skipped, and
    // an unknown name changes nothing.
    for (const Ref<Object> &each : gameObj)
        if (each && each->name() == name)
            each->setActive(shown);
}
