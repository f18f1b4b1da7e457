#include "ui/offers/month_card_demo_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/skills.h"
#include "engine/world/pose.h"
#include "features/stages/stage_trials.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/skills.h"
#include "shell/hub/displays.h"
#include "ui/kit/kit.h"

WINDOW(MonthCardDemoManager, MonthCardDemoPanel)

void MonthCardDemoManager::_OnEnable()
{
    DemoRole = StageTrials::lentHero(HubState::CurrentLevel);
    if (!DemoRole)
        return;
    IsTryHero = true;
    stand->show(HubDisplays::GetRoleModel(DemoRole->RoleModel));
    stand->feel(Mood::Happy);
    heroName->set(DemoRole->LRoleName());
    auto known = HeroSkills::getRoleSkills(*DemoRole);
    std::erase(known, nullptr);
    known.resize(std::min<size_t>(known.size(), 3));
    skills->fill<ItemCell>(known, [](ItemCell &cell, const auto &skill) {
        cell.show({skill->Icon, skill->LName(), 1});
    });
}

void MonthCardDemoManager::leave()
{
    HidePanelSelf();
    if (HubState::isInGame) // it has taken the HUD's place
        ShowPanel(PanelName::FightPanel);
}

void MonthCardDemoManager::ClickDecline()
{
    IsTryHero = false;
    leave();
}

void MonthCardDemoManager::ClickTry()
{
    leave();
    if (!DemoRole)
        return;
    HubState::isTry = true;
    HeroRoster::Instance().fightRoleList = {DemoRole, nullptr, nullptr};
    MDebug::Log("试用角色传值", DemoRole->RoleName);
    for (auto *told : {&function_1, &SkinTrialState::PlayEndFunction}) // the field, then the HUD
        if (const auto rebuild = std::exchange(*told, nullptr))
            rebuild();
}
