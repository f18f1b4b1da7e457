#pragma once
#include "engine/core/event.h"
#include "framework/core/single_mono.h"
#include "framework/core/state.h"
#include "ui/kit/fwd.h"
#include "ui/tutorials/tutorial_system.h"

class Animator;
class RectTransform;

// Plays a tutorial: darkens all but one control, points at it, and hands the player's press on to it.
// Every step has a way on that the player can take or that comes by itself, so none can lock the game.
class TutorialStepAnaly final : public SingleMono<TutorialStepAnaly>, public TutorialState {
public:
    static Event<bool> playingChanged;

    // Refused without a word while another plays.
    static void BeginTutorial(const TutorialSystem &ts);
    static void BeginTutorial(const std::string &name); // of its file; one that nobody wrote is passed over
    static const Tutorial *GetCurrentTutorial();        // none while none plays
    void EndTutorial();

    // The ways on
    void BtnClick();
    void BtnOnPointerDown();
    void BtnOfCtrlSpeak();
    void BtnOfSkipThisStep();

    int CurrentStepID = 0, DialogueID = 0;
    Ref<Object> Mask, DialogueBox, Finger;
    Ref<RectTransform> GreenBox, TipsBox;
    std::vector<Ref<Image>> shades; // left, right, below and above the box
    Ref<Text> TipsText, DialogueText, RanVeilName;
    Ref<Animator> DialogueAnim, FingerAnim;

    void created() override;
    void lateFrame() override;
    FIELDS(CurrentStepID, Mask, DialogueBox, Finger, GreenBox, TipsBox, shades, TipsText, DialogueText,
           RanVeilName, DialogueAnim, FingerAnim)
    OPERATIONS(BtnClick, BtnOnPointerDown, BtnOfCtrlSpeak, BtnOfSkipThisStep)

private:
    const Tutorial &step() const { return CurrentTutorial.at(size_t(CurrentStepID)); }
    void PlayTutorial(int id);
    void InitTutorial(); // none is shown
    void clearStep();
    void Speak();
    Routine pointAtTarget();
    void showPointers();
    void shadeAround(const Rect &hole);
    void placeTip(const Rect &target);
    Ref<Object> pressedBelowHint();
    void beckon();

    std::vector<Tutorial> CurrentTutorial;
    Ref<RectTransform> Target, Topic;
    bool isAstray = false; // the last control never came: the next is not waited for long
};
