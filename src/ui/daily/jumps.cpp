/*
 * Turns a task into a change of window, either by its LevelType through the Deed table or directly
 * from a panel, and tells whether the story gates allow it.
 */
#include "ui/daily/jumps.h"
#include "features/daily/achievements/deeds.h"
#include "framework/notice/notices.h"
#include "inventory/heroes/line_up.h"
#include "inventory/window_pages.h"
#include "shell/main_menu/menu_gates.h"
#include "windows/ui_manager_base.h"

bool daily::goToLevelType(int levelType)
{
    const Deed *deed = Deed::of(levelType);
    if (!deed)
        return false;
    // The equipment window shows one hero, so the first of the line-up is set before the jump.
    if (deed->way == PanelName::EquipmentPanel)
        EquipmentPage::role = LineUp::ToPlayRole[0];
    MenuGates::jump(deed->way);
    return true;
}

bool daily::isOpen(PanelName window)
{
    return std::ranges::all_of(std::array{ProgressGate::FromMenu, ProgressGate::FromOtherWindows},
                               [=](auto way) {
                                   // Both gates have to be open, and a window without a gate
                                   // counts as open.
                                   const ProgressGate *gate = ProgressGate::of(window, way);
                                   return !gate || gate->isOpen();
                               });
}

void daily::jump(Panel &from, PanelName to)
{
    // CheckCondition may put another window in place of the target; Null means that the player
    // stays.
    if (to = from.CheckCondition(to); to == PanelName::Null)
        return;
    if (!MenuGates::isBuilt(to))
        return toast("menu_closed");
    if (isPopUp(from.CurrentPanelName))
        from.HidePanelSelf();
    UIManagerBase::Instances->leaveFor(to);
}
