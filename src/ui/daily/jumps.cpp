#include "ui/daily/jumps.h"
#include "features/daily/achievements/achievement_data_manager.h"
#include "framework/notice/notices.h"
#include "inventory/heroes/line_up.h"
#include "inventory/window_pages.h"
#include "shell/main_menu/menu_gates.h"
#include "ui/heroes/hero_args.h"
#include "windows/ui_manager_base.h"

bool daily::goToLevelType(int levelType)
{
    using enum PanelName;
    using enum AchievementDataManager::LevelType;
    static const std::map<int, PanelName> windows = {
        {Story, TollgatePanel}, {Tower, WPyrelleTowerPanel},       {Prison, WPrisonPanel},
        {Arena, PVPMainPanel},  {EquipmentLevels, EquipmentPanel}, {Guard, WPolicePanel},
    };
    if (!windows.contains(levelType))
        return false;
    if (levelType == EquipmentLevels)
        EquipmentPage::role = LineUp::ToPlayRole[0];
    MenuGates::jump(windows.at(levelType));
    return true;
}

void daily::jump(Panel &from, PanelName to)
{
    if (to = from.CheckCondition(to); to == PanelName::Null)
        return;
    if (!MenuGates::isBuilt(to))
        return toast("menu_closed");
    for (auto *hero : {&HerosPanelArgs::role, &EquipmentPage::role, &BlessPage::role})
        if (!*hero)
            *hero = LineUp::ToPlayRole[0];
    if (isPopUp(from.CurrentPanelName))
        from.HidePanelSelf();
    UIManagerBase::Instances->OpenPanel(to);
}
