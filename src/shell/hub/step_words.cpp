// Words for steps files: the hub's ways into a fight and out of it, past the windows that lead there.
#include "engine/steps/steps.h"
#include "engine/text/numbers.h"
#include "shell/hub/ui_game_manager.h"

static void enterStage(const StepWords &given)
{
    UIGameManager::EnterSpecialLevel(toInt(given[0]).value_or(0), LineUp::ToPlayRole);
}

static void leaveFight(const StepWords &)
{
    UIGameManager::ExitLevel(false);
}

static const StepWord hubWords[] = {
    {"enter", "STAGE", enterStage},
    {"leave", "", leaveFight},
};
