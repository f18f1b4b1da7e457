// A player for steps files who does what the tutorials ask, clumsily, until the main menu is free.
#include "engine/steps/finding.h"
#include "engine/steps/steps.h"
#include "engine/store/files.h"
#include "engine/store/places.h"
#include "engine/store/preferences.h"
#include "framework/core/state.h"
#include "windows/ui_manager_base.h"

#include <filesystem>

namespace workshop {
namespace {

// The first whose place is shown is taken. Without a step the place is pressed.
constexpr struct {
    const char *place, *step = nullptr;
} pupilMoves[] = {
    {"LoadingPanel", "wait 0.5"},
    {"TutorialStepAnaly/DialogueBox"},
    {"TutorialStepAnaly/GreenBox"},
    {"TutorialStepAnaly/Mask", "wait 0.5"},
    {"Cover/Start"},
    {"Cover", "wait 0.5"},
    {"SelectDefaultRole/Take"},
    {"SelectDefaultRole/Ask", "press SelectDefaultRole/Cell1"},
    {"HerosJourneyPanel/Choose"},
    {"HerosJourneyPanel/Ask", "press HerosJourneyPanel/candidates/Cell1"},
    {"TeamPanel/Finger", "press TeamPanel/Join"},
    {"DialogueSystem/BG"},
    {"FightPanel", "win"},
    {"SuccessPanel/BtnExit_UI"},
    {"SuccessPanel", "wait 0.5"},
    {"GetHero/Exit"},
    {"GetHero", "wait 0.5"},
    {"ImprovePower_Window", "wait 0.5"}, // it goes by itself
    {"UIScene", "back"},
};

void tryStep(const std::string &step)
{
    try {
        Steps::play("within 1 " + step);
    } catch (const StepFailed &) { // the screen has changed meanwhile
    }
}

// What a game that is killed now would leave. Equal saves are kept once.
void keepSave(const std::filesystem::path &folder)
{
    finishSaving();
    const size_t hash = std::hash<std::string>()(readFile(preferences().path()).value_or(""));
    using enum std::filesystem::copy_options;
    std::filesystem::copy(Places::dataFolder(), folder / std::to_string(hash), recursive | skip_existing);
}

bool isMenuFree()
{
    return Steps::isShown("MainPanel") && !Steps::isShown("LoadingPanel") &&
           !Steps::isShown("DialogueSystem") && !TutorialState::TutorialPlaying &&
           !UIManagerBase::Instances->JudgeHavePopUpWindow();
}

void obey(const StepWords &given)
{
    constexpr int mostMoves = 600;
    const char *const slips[] = {"tap 1270,400", "key W"};
    for (int move = 0; !isMenuFree(); ++move) {
        if (move == mostMoves)
            throw StepFailed("the main menu never came free");
        if (!given.empty())
            keepSave(given[0]);
        for (const char *slip : slips)
            if (TutorialState::TutorialPlaying)
                tryStep(slip);
        const auto next =
            std::ranges::find_if(pupilMoves, [](auto &row) { return Steps::isShown(row.place); });
        if (next != std::end(pupilMoves))
            tryStep(next->step ? next->step : std::string("press ") + next->place);
        Steps::wait(0.2f);
    }
}

const StepWord obeyWord("obey", "[FOLDER-FOR-SAVES]", obey);
const StepWord keepWord("keep-save", "FOLDER", [](const StepWords &given) { keepSave(given[0]); });
const StepWord goOnWord(
    "go-on-from", "SAVE", [](const StepWords &given) { Places::useDataFolder(given[0]); }, StepWord::Before);

} // namespace
} // namespace workshop
