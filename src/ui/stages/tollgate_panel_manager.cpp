/*
 * Shows one chapter of stages as boards joined by stepping stones, and lets the player turn
 * chapters, change the mode and enter a stage. CurrentGateID is the chapter, counted from 0, and
 * CurrentSelect the marked stage; refresh() draws from these and HubState::tollgateMode, so
 * whoever changes them does so before it runs. Slides, turns and entries are routines that replace
 * each other through move(). A picked stage sets isPlaying, which blocks further picks and mode
 * changes until the window is hidden.
 */
#include "ui/stages/tollgate_panel_manager.h"
#include "data/clock/time_data_manager.h"
#include "data/save/tutorial_record.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "economy/videos/video_play_manager.h"
#include "engine/tween/tween.h"
#include "features/stages/story.h"
#include "framework/widgets/scene_3d.h"
#include "inventory/heroes/rows.h"
#include "sdk/overseas/tvxsdk.h"
#include "shell/hub/foe_face.h"
#include "shell/hub/ui_game_manager.h"
#include "shell/main_menu/menu_gates.h"
#include "ui/kit/kit.h"
#include "ui/stages/input_hold.h"

COMPONENT(GateInfo)
WINDOW(TollgatePanelManager, TollgatePanel)

static constexpr float chapterMoveTime = 0.5f, offScreenX = 2000;

// --- A stage

void GateInfo::UpdateUI(int stage, bool isSelected)
{
    const auto map = MapDataManager::getMapData(stage);
    // A stage without a table row hides its board, and nothing else on it is touched.
    object().setActive(map != nullptr);
    if (!map)
        return;
    // Next is a stage that is open but has no stars yet, so one star is enough to end it.
    const bool isOpen = Story::isOpen(stage), isNext = isOpen && Story::stars(stage) == 0;
    // The list of bosses may be empty, and the lookup may find nobody; both leave the board
    // without face and figure.
    const auto boss = map->BossID.empty() ? nullptr : HeroRows::FindRoleNotClone(map->BossID[0]);

    GateName->set(map->MapChapter);
    NameText->set(map->LMapName());
    HeadImage->setSprite(boss ? foeFace(*boss) : Sprite());
    if (Figure->object().isActive())
        Figure->show(boss ? HubDisplays::GetRoleModel(boss->RoleModel) : nullptr);
    // The first match counts: a locked stage keeps its ring in both modes, and the next stage of
    // the elite mode gets "quality-5", not "quality-6".
    Ring->setSprite(!isOpen            ? "quality-1"
                    : isNext           ? "quality-5"
                    : Story::isElite() ? "quality-6"
                                       : "quality-3");
    StarManager->show(Story::stars(stage), Story::mostStars);
    StarManager->object().setActive(isOpen);
    RemainNum->set(toText(MapDataManager::getDropTimes(*map, HubState::tollgateMode)) + "/" +
                   toText(map->MaxDropTimes));
    fragmentIcon->setSprite(HubDisplays::GetSprite(map->DropDebrisID));
    Fragments->setActive(isOpen);
    Hide->setActive(!isOpen);
    SelectBox->setActive(isSelected && isOpen);
    Next->setActive(isNext);
    showHint(stage);
}

// What winning a stage opens, until the player has come there.
void GateInfo::showHint(int stage)
{
    static constexpr struct FeatureHint {
        int stage;
        const char *icon, *name;
    } hints[] = {
        {opensAbove::prison, "key", "menu_prison"},  {opensAbove::science, "card", "menu_science"},
        {opensAbove::arena, "trophy", "menu_arena"}, {opensAbove::tower, "lighthouse", "menu_tower"},
        {opensAbove::guard, "shield", "menu_guard"}, {opensAbove::airport, "airship", "menu_airport"}};
    const auto hint = std::ranges::find(hints, stage, &FeatureHint::stage);
    // For a feature that opens above stage 20, the board of stage 20 carries the hint while
    // progress is at most 19. The elite mode has no hints.
    const bool isDue = hint != std::end(hints) && !Story::isElite() && Story::progress() < stage;
    Hint->setActive(isDue);
    if (isDue) {
        hintIcon->setSprite(hint->icon);
        hintName->set(text(hint->name));
    }
}

// --- Shown and hidden

void TollgatePanelManager::_Awake()
{
    PointerEvents &swipes = *get<PointerEvents>();
    swipes.beginDrag.listen(*this, [this](const Pointer &) { TouchDown(true); });
    swipes.drag.listen(*this, [this](const Pointer &pointer) { DragButton(pointer); });
}

void TollgatePanelManager::firstFrame()
{
    HubServices::CheckAchievement();
}

void TollgatePanelManager::_OnEnable()
{
    whileShown(TimeDataManager::newDay, [this] { refresh(); });
    // The stage that was entered last stays marked; without one it is the stage the player has
    // come to.
    CurrentSelect = HubState::CurrentLevel > 0 ? HubState::CurrentLevel : Story::progress();
    if (TutorialState::TutorialPlaying && TutorialRecord::GetTutorial("Teach12") == 2)
        CurrentGateID = 0;
    // A negative chapter means that none has been chosen yet. Otherwise the window opens again
    // where the player left it. A stage above Story::stages is not asked for its chapter; the
    // first is taken.
    if (CurrentGateID < 0)
        CurrentGateID = CurrentSelect > Story::stages ? 0 : Story::chapterOf(CurrentSelect);

    HubServices::IsOpenActivityWindow(2);
    if (Scene3DManager::Instance)
        Scene3DManager::Instance->OpenToll3D();
    // The button must have its state before shakeRedBag() starts, as that routine ends at once
    // when it finds the button switched off.
    redBagButton->setActive(drawRedBag());
    start(shakeRedBag());
    // The exchange also clears the wish, so the camera's return is played for one opening only.
    PlayAnimation(std::exchange(needPlayBack, false) ? Shot::Return : Shot::Entry);
    // slideIn() begins with refresh(), so the boards are up to date without a call here.
    move(slideIn(+1));
    TVXSDK::ShowAdAndVideo(2, [](auto...) {});
}

void TollgatePanelManager::_OnDisable()
{
    if (const auto &scene = Scene3DManager::Instance) {
        scene->showEliteSky(false);
        scene->CloseAll();
    }
    // enter() leaves this set when it opens the next window. Without the reset no stage could be
    // picked after coming back.
    isPlaying = false;
}

void TollgatePanelManager::refresh()
{
    int earned = 0;
    for (int slot = 0; slot < Story::stagesOfChapter; ++slot) {
        const int stage = Story::stageAt(CurrentGateID, slot);
        Gate[size_t(slot)]->UpdateUI(stage, stage == CurrentSelect);
        earned += Story::stars(stage);
    }
    layPath();

    chapterNumber->set(text(Story::isElite() ? "stage_elite_chapter" : "stage_chapter", CurrentGateID + 1));
    chapterName->set(tableText("chapter_" + toText(CurrentGateID + 1)));
    chapterStars->set(toText(earned) + "/" + toText(Story::stagesOfChapter * Story::mostStars));
    Previous->setActive(CurrentGateID > 0);
    Following->setActive(CurrentGateID < Story::chapters - 1);

    modes->choose(int(HubState::tollgateMode));
    eliteLock->setActive(!Story::isOffered(TOLLGATE_MODE::精英));
    if (Scene3DManager::Instance)
        Scene3DManager::Instance->showEliteSky(Story::isElite());
    // Stars on the stage of Story::progress() mean that it has been won, so the button then offers
    // it again instead of the way onward.
    if (const auto last = MapDataManager::getMapData(Story::progress()))
        onward->set(text(Story::stars(Story::progress()) ? "stage_again" : "stage_onward", last->MapChapter));
}

// Stepping stones from the foot of each board to the next, lit as far as the player has come.
void TollgatePanelManager::layPath()
{
    constexpr int stonesOfLeg = 4;
    const auto foot = [&](int slot) {
        const GateInfo &gate = *Gate[size_t(slot)];
        return gate.object().localPosition() + gate.Foot->localPosition();
    };
    path->fill<Image>((Gate.size() - 1) * stonesOfLeg, [&](Image &stone, int index) {
        // Four stones divide each leg at 1/5 to 4/5, so none lies on a foot itself. Index 6 is on
        // leg 1 at 3/5. Sideways they are evenly spaced, but the height follows a cosine: 0.1,
        // 0.35, 0.65 and 0.9 of the way, roughly, which bends the path into an S.
        const int leg = index / stonesOfLeg;
        const float part = float(index % stonesOfLeg + 1) / (stonesOfLeg + 1),
                    swung = (1 - std::cos(part * Pi)) / 2;
        const Vec3 way = foot(leg + 1) - foot(leg);
        stone.object().setLocalPosition(foot(leg) + Vec3{way.x * part, way.y * swung, 0});
        stone.object().setLocalScale({1, 0.55f, 1}); // they lie on the ground
        // A leg is lit by the stage at its far end: leg 0 as soon as the second stage is open.
        const bool isWalked = Story::isOpen(Story::stageAt(CurrentGateID, leg + 1));
        stone.setMaterial(isWalked ? "" : HubDisplays::GreyMaterial);
    });
}

// --- Moves

void TollgatePanelManager::PlayAnimation(Shot shot)
{
    // The clip is named after CurrentGateID as it is now, so callers must mind whether they change
    // the chapter before or after. Without a scene or animator the shot is left out.
    if (const auto &scene = Scene3DManager::Instance; scene && scene->tollCameraAnimator)
        scene->tollCameraAnimator->play("C" + toText(CurrentGateID + 1) + "-" + toText(int(shot)));
}

void TollgatePanelManager::move(Routine routine)
{
    // The old routine has to end first. If its InputHold ended after the new one had begun, it
    // would take away the cover that the new one needs.
    moving.stop();
    moving = start(std::move(routine));
}

Routine TollgatePanelManager::slideIn(int side)
{
    refresh();
    // An earlier slide may still be pulling at the panel, and would fight with the new one.
    Tween::kill(*GatePanel);
    GatePanel->setLocalPosition({float(side) * offScreenX, 0, 0});
    Tween::moveToX(*GatePanel, 0, chapterMoveTime).realTime(); // a video may hold the game's time
    // Waiting for the tween keeps `moving` busy until the panel has arrived, and BtnOfRight does
    // nothing until then.
    co_await unscaledSeconds(chapterMoveTime);
}

Routine TollgatePanelManager::turnTo(int chapter)
{
    const int side = chapter < CurrentGateID ? -1 : +1;
    {
        const InputHold hold(UIGameManager::Instance().FinalMask);
        // Going back plays the clip of the chapter that is left, going on the entry of the one
        // that comes. So from 2 to 1 and from 1 to 2 both use a "C3" clip, and the chapter changes
        // between the two calls.
        if (side < 0)
            PlayAnimation(Shot::Back);
        CurrentGateID = chapter;
        if (side > 0)
            PlayAnimation(Shot::Entry);
        // The panel leaves on the side opposite to where slideIn() brings it in: for the next
        // chapter it goes out at -2000 and returns from +2000.
        Tween::moveToX(*GatePanel, float(-side) * offScreenX, chapterMoveTime).realTime();
        co_await unscaledSeconds(chapterMoveTime);
    }
    co_await slideIn(side);
}

Routine TollgatePanelManager::enter(int stage)
{
    {
        // The block ends the hold before the next window is shown, which would otherwise open
        // under the mask.
        const InputHold hold(UIGameManager::Instance().FinalMask);
        CurrentSelect = stage;
        // BtnOnward may pick a stage of another chapter than the one in view, so the chapter is
        // set along with the stage.
        CurrentGateID = Story::chapterOf(stage);
        refresh();
        PlayAnimation(Shot::Pick);
        co_await unscaledSeconds(chapterMoveTime);
    }
    HubState::CurrentLevel = stage;
    EntryState::tollType = EntryMode::Story;
    ShowPanel(PanelName::WSweepPanel);
}

// --- What the player does

void TollgatePanelManager::BtnOfRight(int right)
{
    const int chapter = CurrentGateID + right;
    if (!moving && chapter >= 0 && chapter < Story::chapters)
        move(turnTo(chapter));
}

// A swipe turns one chapter, however long it is.
void TollgatePanelManager::DragButton(const Pointer &pointer)
{
    const float way = pointer.position.x - pointer.pressPosition.x;
    // A way of -130 turns to the next chapter, +130 to the previous one; up to 100 is taken for an
    // unsteady finger. TouchDown(false) comes first, so that the rest of the same drag turns
    // nothing.
    if (std::abs(way) > 100 && canDrag) {
        TouchDown(false);
        BtnOfRight(way < 0 ? +1 : -1);
    }
}

void TollgatePanelManager::BtnOfSelectTollGate(int slot)
{
    pick(Story::stageAt(CurrentGateID, slot));
}

void TollgatePanelManager::BtnOnward()
{
    pick(Story::progress());
}

void TollgatePanelManager::pick(int stage)
{
    if (isPlaying)
        return;
    if (Story::isOpen(stage)) {
        isPlaying = true;
        move(enter(stage));
    } else if (!Story::isElite()) {
        toast("kqe_297");
    }
}

void TollgatePanelManager::BtnOfSelectMode(int modeId)
{
    const auto mode = TOLLGATE_MODE(modeId);
    if (!Story::isOffered(mode)) {
        toast("kqe_297");
    } else if (!isPlaying) {
        UpdateModeUI(mode);
    }
    // Needed after a refusal too: it sets the tabs back to the mode that is really in use.
    refresh();
}

void TollgatePanelManager::UpdateModeUI(TOLLGATE_MODE mode)
{
    // The mode goes first, because the refresh() inside slideIn() draws stars, path and sky by it.
    HubState::tollgateMode = mode;
    CurrentSelect = Story::progress();
    CurrentGateID = Story::chapterOf(CurrentSelect);
    PlayAnimation(Shot::Entry);
    move(slideIn(+1));
}

void TollgatePanelManager::BtnTestOpenGate()
{
    if (!HubState::AllowTestButton)
        return;
    Story::skipStage();
    refresh();
}

// --- Offers

Routine TollgatePanelManager::shakeRedBag()
{
    constexpr float shakeTime = 0.5f, rest = 2;
    // Ends once BtnOfOpenRedBag has switched the button off, which is noticed after at most one
    // round of 2.5 seconds.
    while (redBagButton->isActive()) {
        Tween::shake(*redBagButton, shakeTime, {6, 2, 0});
        co_await seconds(shakeTime + rest);
    }
}

void TollgatePanelManager::BtnOfOpenRedBag()
{
    // Hidden before the video starts, so that one bag can't be opened twice. Its contents are
    // drawn only in the callback.
    redBagButton->setActive(false);
    VideoPlayManager::PlayVideo(
        VideoPosEnum::红包视频, [] { GainedGoods::SetGetWindowUI(openRedBag()); },
        VideoPosEnumAndroid::红包视频);
}

void TollgatePanelManager::OpenXendrelGift()
{
    if (drawXendrelGift(!HubServices::IsiOS() && !HubServices::isSpecialChannel()))
        UIManagerBase::Instances->greetWith(PanelName::XendrelGift_Window, false);
}
