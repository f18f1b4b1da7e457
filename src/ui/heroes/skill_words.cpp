// A word for steps files: the skill window, as the skills tab of a hero opens it.
#include "data/tables/rows/heroes.h"
#include "engine/steps/steps.h"
#include "engine/text/numbers.h"
#include "inventory/heroes/role_data_manager.h"
#include "ui/heroes/skill_args.h"
#include "windows/ui_manager_base.h"

static void openSkill(const StepWords &given)
{
    LevelUpSkillArgs::LevelUpSkillRole =
        RoleDataManager::Instance().FindRoleInRolelist(toInt(given[0]).value_or(0));
    LevelUpSkillArgs::CurLevelSkillIndex = toInt(given[1]).value_or(0);
    UIManagerBase::Instances->OpenPanel(PanelName::LevelUpSkill_Window);
}

static const StepWord skillWord{"skill", "HERO PLACE", openSkill};
