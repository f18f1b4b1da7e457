// Words for steps files: the hub's ways into a fight, out of it and to a reward, past the windows that lead
// there.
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

static void receiveGoods(const StepWords &given)
{
    const auto goods = GoodsInfo::ParseRewards(given, ':');
    UIGameManager::AddAllData(goods);
    UIGameManager::SetGetWindowUI(goods);
}

static const StepWord hubWords[] = {
    {"enter", "STAGE", enterStage},
    {"leave", "", leaveFight},
    {"receive", "ID:COUNT [ID:COUNT...]", receiveGoods},
};
