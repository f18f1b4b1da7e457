// Words for steps files: the hub's ways into a fight, out of it and to a reward, past the windows that lead
// there.
#include "engine/steps/steps.h"
#include "engine/text/numbers.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/line_up.h"
#include "shell/hub/scene_changes.h"

static void enterStage(const StepWords &given)
{
    SceneChanges::EnterSpecialLevel(toInt(given[0]).value_or(0), LineUp::ToPlayRole);
}

static void leaveFight(const StepWords &)
{
    SceneChanges::ExitLevel(false);
}

static void receiveGoods(const StepWords &given)
{
    const auto goods = GoodsInfo::ParseRewards(given, ':');
    Grants::AddAllData(goods);
    GainedGoods::SetGetWindowUI(goods);
}

static const StepWord hubWords[] = {
    {"enter", "STAGE", enterStage},
    {"leave", "", leaveFight},
    {"receive", "ID:COUNT [ID:COUNT...]", receiveGoods},
};
