#include "ui/offers/month_card_demo_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/time.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "inventory/heroes/role_data_manager.h"
#include "shell/hub/displays.h"
#include "ui/kit/kit.h"

WINDOW(MonthCardDemoManager, MonthCardDemoPanel)

void MonthCardDemoManager::_OnEnable()
{
    static constexpr std::pair<int, int> lentHeroes[] = {{4, 5025}, {6, 5018}, {8, 5006}};
    constexpr int stars = 6;
    for (const auto &[stage, hero] : lentHeroes)
        if (stage == HubState::CurrentLevel)
            DemoRole = RoleDataManager::CreateRole(hero, stars, stage);
    if (!DemoRole)
        return;
    IsTryHero = true;
    Time::scale = 0;
    stand->show(HubDisplays::GetRoleModel(DemoRole->RoleModel));
    heroName->set(DemoRole->LRoleName());
}

void MonthCardDemoManager::ClickTry()
{
    Time::scale = 1;
    HidePanelSelf();
    if (HubState::isInGame) // it has taken the HUD's place
        ShowPanel(PanelName::FightPanel);
    if (!DemoRole)
        return;
    HubState::isTry = true;
    RoleDataManager::Instance().fightRoleList = {DemoRole, nullptr, nullptr};
    MDebug::Log("试用角色传值", DemoRole->RoleName);
    if (const auto rebuild = std::exchange(function_1, nullptr))
        rebuild();
}
