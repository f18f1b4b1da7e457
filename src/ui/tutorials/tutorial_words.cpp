// A word for steps files: begins a tutorial, past whatever makes it due.
#include "engine/steps/steps.h"
#include "shell/hub/ui_game_manager.h"
#include "ui/tutorials/tutorial_step_analy.h"

static const StepWord tutorialWord("tutorial", "NAME", [](const StepWords &given) {
    UIGameManager::Instance().SkipTorialStep = false;
    TutorialStepAnaly::BeginTutorial(given[0]);
});
static const StepWord tutorialsWord("tutorials", "", [](const StepWords &) {
    UIGameManager::Instance().SkipTorialStep = false;
});
