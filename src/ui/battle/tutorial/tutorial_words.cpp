// A word for steps files: begins a tutorial, past whatever makes it due.
#include "engine/steps/steps.h"
#include "ui/battle/tutorial/tutorial_step_analy.h"

static const StepWord tutorialWord("tutorial", "NAME", [](const StepWords &given) {
    TutorialStepAnaly::BeginTutorial(given[0]);
});
