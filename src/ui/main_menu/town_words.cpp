// The town in steps files: "visit Prison" pans to the sign of that name and presses it.
#include "engine/steps/steps.h"
#include "ui/main_menu/main_panel_manager.h"
#include "ui/main_menu/town.h"

static void visitBuilding(const StepWords &given)
{
    Steps::play("shown MainPanel");
    Town &town = *MainPanelManager::Instance()->town;
    const auto sign = std::ranges::find(town.Signs, given[0], [](const auto &each) { return each->name(); });
    if (sign == town.Signs.end())
        throw StepFailed("no sign has this name");
    town.panTo(**sign);
    Steps::wait(0.9f);
    Steps::play("press MainPanel/Signs/" + given[0]);
}

static const StepWord visitWord("visit", "SIGN", visitBuilding);
