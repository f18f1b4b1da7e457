/*
 * Gets one wanted step done whatever screen happens to be showing. settle() clears away what has
 * come in between by looking through the tables below, take() settles and then plays its step, and
 * goHome() alternates settling with single moves towards the main menu. react() and canPress()
 * swallow a StepFailed, since the screen is simply looked at again, while take() passes it on and
 * the two long loops throw one when their moves run out.
 */
#include "app/workshop/playthrough/hands.h"
#include "app/workshop/playthrough/fights.h"
#include "engine/steps/finding.h"
#include "engine/steps/steps.h"
#include "windows/ui_manager_base.h"

namespace playthrough {
namespace {

// The first whose place is shown is taken. Without a step the place is pressed.
struct Reflex {
    const char *place, *step = nullptr;
};

// Order matters: a button stands before the window that holds it. While GetHero/Exit is not shown
// yet, the row GetHero waits half a second; the other way round the exit would never be pressed.
constexpr Reflex interruptions[] = {
    {"LoadingPanel", "wait 0.5"},
    {"TutorialStepAnaly/DialogueBox"},
    {"TutorialStepAnaly/GreenBox"},
    {"TutorialStepAnaly/Mask", "wait 0.5"},
    {"TeamPanel/Finger", "press TeamPanel/Join"},
    {"DialogueSystem/BG"},
    {"GetHero/Exit"},
    {"GetHero", "wait 0.5"},
    {"CompleteAdvance/Exit"},
    {"CompleteAdvance", "wait 0.5"},
    {"ReceiveReward_Window/Collect"},
    {"ReceiveReward_Window", "wait 0.5"},
    {"WShopPanel/summonShow", "wait 0.5"},
    {"AchievementPanel/Sure"},
    {"EquipUpgradeResult_Window", "back"},
    {"FiveStar_Window", "back"},
    {"XendrelGift_Window", "back"},
    {"MonthCardDemoPanel/Try"},
    {"AdsSkin_Window", "back"},
    {"TestSkinEnd_Window", "back"},
    {"DailyActivity_Window", "back"},
};

// UIScene stands last, so that "back" is played only when no row above it is shown.
constexpr Reflex waysHome[] = {
    {"Cover/Start"},
    {"Cover", "wait 0.5"},
    {"Question/Cancel"},
    {"SuccessPanel/BtnExit_UI"},
    {"SuccessPanel", "wait 0.5"},
    {"NormalFailPanel/ReturnBtn"},
    {"PoliceSuccessPanel/Exit"},
    {"PVPEndPanel/Exit"},
    {"UIScene", "back"},
};

// Which offer something for a video. Some come up unasked.
constexpr const char *videoWindows[] = {
    "ADGood_Window",
    "SHeroAidADGift_Window",
    "AstralonMeridianAdGift_Window",
    "EquipmentBoostAdGift_Window",
    "AdsMain_Window",
    "AdsLucky_Window",
    "AdsEgySup_Window",
    "NewSelectRoleAdGift_Window",
    "SSHeroBoostADGift_Window",
    "WatchADForReward_Window",
    "Universal_Window",
};

// Bounds settle() and goHome() alike. In settle() it comes to at least 300 * 0.3 = 90 seconds of
// waiting before it gives up.
constexpr int mostReflexes = 300;

bool react(std::span<const Reflex> reflexes)
{
    const auto due = std::ranges::find_if(reflexes, [](const Reflex &row) { return sees(row.place); });
    if (due == reflexes.end())
        return false;
    try {
        // {"GetHero/Exit"} plays "within 1 press GetHero/Exit", and {"GetHero", "wait 0.5"} plays
        // "within 1 wait 0.5".
        Steps::play("within 1 " + (due->step ? due->step : std::string("press ") + due->place));
    } catch (const StepFailed &) { // the screen has changed meanwhile
    }
    // True even after a failed step: something was in the way, so the caller has to look again.
    return true;
}

bool canPress(const std::string &button)
{
    try {
        Steps::play("within 1 press " + button);
        return true;
    } catch (const StepFailed &) {
        return false;
    }
}

// True only if AdScreen came up. A press that starts no video gives false, and reactToVideoOffer()
// goes on to the next button.
bool watch(const std::string &button)
{
    if (!sees(button) || !canPress(button))
        return false;
    Steps::wait(0.5f);
    const bool plays = sees("AdScreen");
    if (plays)
        Steps::play("hidden AdScreen");
    return plays;
}

// Watches whatever can be watched, and collects what that unlocks.
bool reactToVideoOffer()
{
    const auto window = std::ranges::find_if(videoWindows, sees);
    if (window == std::end(videoWindows))
        return false;
    const std::string name = *window;
    // Stops at the first number that is not shown, so the buttons must be numbered from 0 without
    // gaps.
    for (int place = 0; sees(fmt::format("{}/Watch[{}]", name, place)); ++place)
        if (watch(fmt::format("{}/Watch[{}]", name, place)))
            return true;
    if (!sees(name + "/Collect") || !canPress(name + "/Collect"))
        Steps::play("back");
    return true;
}

bool isHome()
{
    return sees("MainPanel") && !UIManagerBase::Instances->JudgeHavePopUpWindow() && !sees("Question");
}

} // namespace

bool sees(const std::string &place)
{
    return Steps::isShown(place);
}

void settle()
{
    for (int move = 0; move < mostReflexes; ++move) {
        Steps::wait(0.3f);
        // Offers are looked at only when no interruption is shown, and one quiet look at both ends
        // the loop.
        if (!react(interruptions) && !reactToVideoOffer())
            return;
    }
    throw StepFailed("the player is never left in peace");
}

void take(const std::string &step)
{
    settle();
    try {
        Steps::play("within 4 " + step);
    } catch (const StepFailed &failure) {
        throw StepFailed(step + ": " + failure.what());
    }
}

void take(std::initializer_list<const char *> steps)
{
    for (const char *step : steps)
        take(step);
}

// Returns quietly after the last press even if the place is still shown, but a press that fails
// throws through take(). Settling after each press lets sees() judge a screen that nothing has
// come over.
void pressWhileShown(const std::string &place)
{
    constexpr int mostPresses = 40;
    settle();
    for (int count = 0; count < mostPresses && sees(place); ++count) {
        take("press " + place);
        settle();
    }
}

void goHome()
{
    for (int move = 0; move < mostReflexes; ++move) {
        settle();
        if (isHome())
            return;
        // Asked before the ways home, because a running fight has to be fought to its end first.
        if (sees("FightPanel") && !isFightOver())
            fightStage(); // a tutorial has led there
        else
            react(waysHome);
    }
    throw StepFailed("no way leads to the main menu");
}

} // namespace playthrough
