#include "ui/tutorials/tutorial_step_analy.h"
#include "data/tables/table_text.h"
#include "engine/core/resources.h"
#include "engine/core/stepping.h"
#include "engine/core/time.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_routes.h"
#include "engine/ui/event_system.h"
#include "engine/ui/scroll_view.h"
#include "engine/world/animator.h"
#include "framework/battle/game_manager.h"
#include "framework/core/m_debug.h"
#include "framework/widgets/buttons.h"
#include "framework/widgets/scene_3d.h"
#include "shell/hub/ui_game_manager.h"
#include "ui/kit/kit.h"

COMPONENT(TutorialStepAnaly)

Event<bool> TutorialStepAnaly::playingChanged;

void TutorialStepAnaly::created()
{
    HubServices::tutorialWanted.listen(*this, [](const std::string &name) { BeginTutorial(name); });
}

// --- Beginning and end

void TutorialStepAnaly::BeginTutorial(const std::string &name)
{
    if (const std::string path = "tutorials/" + name; Resources::has(path))
        BeginTutorial(*Resources::pattern(path)->get<TutorialSystem>());
}

void TutorialStepAnaly::BeginTutorial(const TutorialSystem &ts)
{
    if (TutorialPlaying || UIGameManager::Instance().SkipTorialStep)
        return;
    TutorialStepAnaly &player = Instance();
    player.InitTutorial();
    player.CurrentTutorial = ts.TutorialStep;
    TutorialPlaying = true; // first, so that the gifts open no pop-up
    for (const auto &gift : ts.TutorialMaterial)
        guarded(player, [&] { Grants::AddAllData(gift.ItemID, gift.ItemNum, OUTPUTTYPE::不发送, 1, true); });
    MDebug::Log("教程开始");
    playingChanged(true);
    player.PlayTutorial(0);
}

void TutorialStepAnaly::InitTutorial()
{
    clearStep();
    Mask->setActive(false);
    CurrentTutorial.clear();
    CurrentStepID = 0;
    isAstray = TutorialPlaying = false;
    RanVeilName->set(tableText("C_BateH_312"));
}

void TutorialStepAnaly::EndTutorial()
{
    InitTutorial();
    playingChanged(false);
    MDebug::Log("教程结束");
}

const Tutorial *TutorialStepAnaly::GetCurrentTutorial()
{
    return TutorialPlaying && !Instance().CurrentTutorial.empty() ? &Instance().step() : nullptr;
}

// --- A step

// The nearest object with each name of the path in turn.
static Object *findByPath(const Object &above, std::string_view path, bool withHidden)
{
    const size_t cut = path.find('/');
    std::vector<Object *> open = above.children();
    for (size_t i = 0; i < open.size(); ++i) {
        Object &object = *open[i];
        if (!withHidden && !object.isShown())
            continue;
        if (object.name() == path.substr(0, cut))
            return cut == path.npos ? &object : findByPath(object, path.substr(cut + 1), withHidden);
        open.insert(open.end(), object.children().begin(), object.children().end());
    }
    return nullptr;
}

static void flipObjects(const std::vector<std::string> &paths)
{
    for (const std::string &path : paths) {
        Object *object = findByPath(*UIGameManager::Instance().UIScene, path, true);
        if (!object)
            return MDebug::LogError("未知bug");
        object->setActive(!object->isActive());
    }
}

void TutorialStepAnaly::clearStep()
{
    stopRoutines();
    Target = Topic = nullptr;
    for (Object *piece : {DialogueBox.get(), Finger.get(), &GreenBox->object(), &TipsBox->object()})
        piece->setActive(false);
}

void TutorialStepAnaly::PlayTutorial(int id)
{
    MDebug::Log("TutorialID:" + toText(id));
    if (size_t(id) >= CurrentTutorial.size())
        return EndTutorial();
    CurrentStepID = id;
    clearStep();
    Mask->setActive(true);
    EventSystem::select(Mask.get());
    flipObjects(step().OpenObject);
    if (step().HaveDialogue()) {
        MDebug::Log("有对话");
        DialogueID = 0;
        DialogueBox->setActive(true);
        EventSystem::select(DialogueBox.get());
        Speak();
    } else if (!step().ButtonPath.empty()) {
        start(pointAtTarget());
    }
}

void TutorialStepAnaly::Speak()
{
    const Tutorial::Line &line = step().Dialogue.at(size_t(DialogueID));
    if (!line.Context.empty())
        DialogueText->set(text(line.Context));
    DialogueAnim->play(line.DialogueAnim);
}

// None when the player could not press it.
static RectTransform *findOnScreen(const std::string &path)
{
    const Object *object = findByPath(*UIGameManager::Instance().UIScene, path, false);
    RectTransform *rect = object ? object->get<RectTransform>() : nullptr;
    if (!rect)
        return nullptr;
    if (ScrollView *view = object->getAbove<ScrollView>())
        view->reveal(*rect);
    const Vec2 middle = rect->onCanvas().center(), half = Canvas::screenSize() / 2;
    return std::abs(middle.x) < half.x && std::abs(middle.y) < half.y ? rect : nullptr;
}

static void turnTownCamera(const Tutorial &step)
{
    const Ref<Object> rig = Scene3DManager::Instance ? Scene3DManager::Instance->Camera3D : Ref<Object>();
    if (step.CameraRot == Vec3{} || !rig)
        return;
    Tween::kill(*rig);
    rig->setLocalRotation(Quat::euler(step.CameraRot));
    rig->setLocalPosition(step.CameraPos);
}

// A control that comes up may be deaf for a moment.
static bool isDeaf(const Object &control)
{
    const auto button = control.get<Button>();
    return button && !button->answers();
}

// In real time, since a window may have stopped the game.
Routine TutorialStepAnaly::pointAtTarget()
{
    const float patience = isAstray ? 0.5f : 3; // seconds in which its window may still come
    MDebug::Log("ButtonPath:" + step().ButtonPath);
    turnTownCamera(step());

    const bool waitsForPlayer = step().Clip.empty() && (step().isClick || step().isPointerDown);
    const float duration = step().Clip.empty() ? 6 : step().notShowFinger ? 11 : 5;
    float missing = 0, shownFor = 0;
    while (missing < patience && (waitsForPlayer || shownFor < duration)) {
        co_await nextFrame();
        if (!Target || !Target->isShown() || (step().isClick && isDeaf(Target->object()))) {
            Target = findOnScreen(step().ButtonPath);
            if (Target && step().isClick && isDeaf(Target->object()))
                Target = nullptr;
            Topic = step().Topic.empty() ? nullptr : findOnScreen(step().Topic);
            isAstray = false;
            showPointers();
        }
        if (!GameManager::Instance().isLoading)
            (Target ? shownFor : missing) += Time::unscaledDelta;
    }
    isAstray = !Target;
    if (isAstray)
        MDebug::LogError("路径错误" + toText(CurrentStepID));
    PlayTutorial(CurrentStepID + 1);
}

void TutorialStepAnaly::showPointers()
{
    const Tutorial &now = step();
    const bool isGesture = !now.Clip.empty(), isPressed = !isGesture && (now.isClick || now.isPointerDown);
    GreenBox->object().setActive(Target && !isGesture);
    TipsBox->object().setActive(Target && !now.Tips.empty());
    Finger->setActive(Target && (isPressed || (isGesture && !now.notShowFinger)));
    if (!Target)
        return;
    MDebug::Log("Target:" + Target->object().name());
    if (isGesture)
        MDebug::Log("播放手指动画");
    if (!now.Tips.empty())
        TipsText->set(text(now.Tips));
    if (Finger->isActive())
        FingerAnim->play(isGesture ? now.Clip : "Tap");
    EventSystem::select(isGesture ? Mask.get() : &GreenBox->object());
}

// --- The picture, which follows a control that moves

void TutorialStepAnaly::lateFrame()
{
    if (!Mask->isActive())
        return;
    const Vec2 screen = Canvas::screenSize();
    const Rect all{-screen.x / 2, -screen.y / 2, screen.x, screen.y};
    if (!Target)
        return shadeAround(step().HaveDialogue() ? Rect{} : all);
    const Rect control = Target->onCanvas();
    const Rect box{std::round(control.x) - 6, std::round(control.y) - 6, std::round(control.w) + 12,
                   std::round(control.h) + 12};
    GreenBox->setInParent(box);
    Finger->setLocalPosition({box.center().x, box.center().y, 0});
    shadeAround(step().Clip.empty() ? box : all);
    placeTip(Topic ? Topic->onCanvas() : box);
}

void TutorialStepAnaly::shadeAround(const Rect &hole)
{
    const float far = Canvas::screenSize().x + Canvas::screenSize().y;
    const Rect sides[] = {{hole.x - far, -far, far, 2 * far},
                          {hole.x + hole.w, -far, far, 2 * far},
                          {hole.x, hole.y - far, hole.w, far},
                          {hole.x, hole.y + hole.h, hole.w, far}};
    for (size_t i = 0; i < std::size(sides); ++i)
        shades.at(i)->rect().setInParent(sides[i]);
}

// On its side of the control, or on the opposite one where there is no room.
void TutorialStepAnaly::placeTip(const Rect &target)
{
    static constexpr Vec2 sides[] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}};
    constexpr float gap = 44, edge = 12;
    const Vec2 side = sides[size_t(step().Dire)], size = TipsBox->size();
    const Vec2 way{side.x * ((target.w + size.x) / 2 + gap), side.y * ((target.h + size.y) / 2 + gap)};
    const Vec2 room = (Canvas::screenSize() - size) / 2 - Vec2{edge, edge};
    Vec2 middle = target.center() + way;
    if (side.x != 0 ? std::abs(middle.x) > room.x : std::abs(middle.y) > room.y)
        middle = target.center() - way;
    if (side.x != 0) // at the foot of what is tall, so that it hides nobody's face
        middle.y -= std::max(0.f, (target.h - size.y) / 2);
    TipsBox->object().setLocalPosition(
        {clamp(middle.x, -room.x, room.x), clamp(middle.y, -room.y, room.y), 0});
}

// --- The ways on

// The lesson would go on without the deed.
static bool isTooSoonFor(const Object &control)
{
    const auto button = control.get<MButton>();
    return button && button->isTooSoon();
}

// The step is left before the control hears of the press: it may fail, or begin the next tutorial.
void TutorialStepAnaly::BtnClick()
{
    if (!Target)
        return;
    if (!step().isClick)
        return BtnOfSkipThisStep();
    if (isTooSoonFor(Target->object()))
        return;
    MDebug::Log("BtnClick!!!!");
    const bool isEnd = size_t(CurrentStepID) + 1 == CurrentTutorial.size();
    MDebug::Log("isEnd:", isEnd);
    MDebug::Log(isEnd ? "EndTutorial!" : "CurrentStepID:" + toText(CurrentStepID + 1));
    const Ref<Object> control = Target->object();
    PlayTutorial(CurrentStepID + 1);
    EventSystem::click(*control);
}

void TutorialStepAnaly::BtnOnPointerDown()
{
    if (Target && step().isPointerDown && !step().isClick)
        PlayTutorial(CurrentStepID + 1);
}

void TutorialStepAnaly::BtnOfCtrlSpeak()
{
    if (size_t(++DialogueID) < step().Dialogue.size())
        Speak();
    else
        PlayTutorial(CurrentStepID + 1);
}

// What the press that ends a hint is on, if the hint points there: a button, or one of several to choose
// from.
Ref<Object> TutorialStepAnaly::pressedBelowHint()
{
    if (!Target)
        return {};
    const Ref<Object> lit = Target->object();
    Object *pressed = lit.get();
    if (!EventSystem::showsFocus()) {
        GreenBox->object().setActive(false);
        Mask->setActive(false);
        pressed = EventRoutes::taker(EventSystem::objectAt(EventSystem::position()), Pointer::Click);
        GreenBox->object().setActive(true);
        Mask->setActive(true);
    }
    const auto button = pressed && pressed->isBelow(*lit) ? pressed->get<Button>() : nullptr;
    return button && button->answers() ? pressed : nullptr;
}

// A press beside the control ends only a step that asks nothing of the player. Otherwise it leads the eye
// back.
void TutorialStepAnaly::BtnOfSkipThisStep()
{
    if (step().asks() && !step().ButtonPath.empty())
        return beckon();
    // What the control opens would lead away from the rest of the lesson: until its end it is only explained.
    const bool isEnd = size_t(CurrentStepID) + 1 == CurrentTutorial.size();
    const Ref<Object> pressed = isEnd ? pressedBelowHint() : Ref<Object>();
    if (pressed && isTooSoonFor(*pressed))
        return;
    PlayTutorial(CurrentStepID + 1);
    if (pressed)
        EventSystem::click(*pressed);
}

void TutorialStepAnaly::beckon()
{
    for (Object *sign : {Finger.get(), &GreenBox->object()}) {
        sign->setLocalScale({1.25f, 1.25f, 1});
        Tween::scaleTo(*sign, Vec3::One, 0.3f).realTime();
    }
}
