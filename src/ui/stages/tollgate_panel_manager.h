#pragma once
#include "features/stages/stage_offers.h"
#include "inventory/stages/fight_state.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// One stage on the chapter's path.
class GateInfo final : public Component {
public:
    Ref<Text> GateName, NameText, RemainNum, hintName;
    Ref<Image> HeadImage, Ring, fragmentIcon, hintIcon;
    Ref<ModelStand> Figure; // in place of the portrait
    Ref<Stars> StarManager;
    Ref<Object> Hide, SelectBox, Next, Fragments, Hint, Foot;
    FIELDS(GateName, NameText, RemainNum, hintName, HeadImage, Ring, fragmentIcon, hintIcon, StarManager,
           Hide, SelectBox, Next, Fragments, Hint, Foot, Figure)

    void UpdateUI(int stage, bool isSelected);

private:
    void showHint(int stage);
};

// Stage select: a chapter's nine stages along a path, in front of the chapter's place. Opened by the main
// menu; a stage leads on to the stage entry window.
class TollgatePanelManager final : public BasePanel<TollgatePanelManager>,
                                   public StageSelectState,
                                   public StageOffers {
public:
    std::vector<Ref<GateInfo>> Gate;
    Ref<Object> GatePanel, Previous, Following, redBagButton, eliteLock;
    Ref<CellList> path;
    Ref<Text> chapterNumber, chapterName, chapterStars, onward;
    Ref<Tabs> modes;
    FIELDS(Gate, GatePanel, Previous, Following, redBagButton, eliteLock, path, chapterNumber, chapterName,
           chapterStars, onward, modes)

    void _Awake() override;
    void firstFrame() override;
    void _OnEnable() override;
    void _OnDisable() override;

    void BtnOfRight(int right); // by so many chapters
    void BtnOfSelectTollGate(int slot);
    void BtnOnward(); // to the last open stage, in whichever chapter
    void BtnOfSelectMode(int modeId);
    void BtnOfOpenRedBag();
    void OpenXendrelGift();
    void PlayAnimationBack() { PlayAnimation(Shot::Back); } // spare
    void BtnTestOpenGate();                                 // spare
    OPERATIONS(BtnOfRight, BtnOfSelectTollGate, BtnOnward, BtnOfSelectMode, BtnOfOpenRedBag, OpenXendrelGift,
               PlayAnimationBack, BtnTestOpenGate)

private:
    enum class Shot { Entry = 1, Pick, Back, Return }; // what the backdrop's camera does

    void refresh();
    void UpdateModeUI(TOLLGATE_MODE mode); // to its last open stage
    void layPath();
    void TouchDown(bool isDown) { canDrag = isDown; }
    void DragButton(const Pointer &pointer);
    void pick(int stage);
    void move(Routine routine); // in place of the one that runs
    void PlayAnimation(Shot shot);
    Routine slideIn(int side);
    Routine turnTo(int chapter);
    Routine enter(int stage);
    Routine shakeRedBag();

    int CurrentSelect = 1; // a stage
    bool isPlaying = false, canDrag = false;
    RunningRoutine moving;
};
