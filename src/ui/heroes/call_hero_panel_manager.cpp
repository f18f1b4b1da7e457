/*
 * Shows the hero held in role together with the fragments that calling it takes, then makes the
 * trade when the button is pressed and passes the new hero on to the GetHero window. Whoever opens
 * this window has to set role first, since without it nothing is filled in and the button only
 * shows a toast.
 */
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/roster.h"
#include "shell/hub/displays.h"
#include "ui/heroes/get_hero_args.h"
#include "ui/heroes/hero_args.h"
#include "ui/heroes/hero_views.h"
#include "ui/kit/kit.h"
#include "windows/base_panel.h"
#include "windows/page_jumps.h"

// Calls a hero for its fragments. Opened by the line-up, once there are enough of them.
class CallHeroPanelManager final : public BasePanel<CallHeroPanelManager>, public CallHeroArgs {
public:
    Ref<HeroBadge> badge;
    Ref<ModelStand> stand;
    Ref<ItemCell> fragments;
    Ref<Text> Name, about, Consume;
    FIELDS(badge, stand, fragments, Name, about, Consume)

    void _OnEnable() override;
    void BtnOfSure();
    OPERATIONS(BtnOfSure)
};
WINDOW(CallHeroPanelManager, CallHero_Window)

void CallHeroPanelManager::_OnEnable()
{
    if (!role)
        return;
    const int need = HeroGrowth::getRoleQualityData(*role)->Need;
    badge->show(*role, role->Quality);
    stand->show(HubDisplays::GetRoleModel(role->RoleModel));
    Name->set(role->LRoleName());
    about->set(role->LDescribe());
    fragments->show(role->DebrisID);
    Consume->set(HeroGrowth::getDebrisOfRole(*role)->LItemName() + " x" + toText(need));
}

void CallHeroPanelManager::BtnOfSure()
{
    HeroRoster &heroes = HeroRoster::Instance();
    // Checked again at the press, because the roster may have changed since the window was filled.
    if (!role || !heroes.CanBeCompound(*role))
        return toast("hero_choice_gone");
    heroes.RoleCompound(*role);
    // Looked up only after the call, so that the next window gets the roster's own entry. It must
    // be set before ShowPanel opens that window.
    GetHeroArgs::role = heroes.FindRoleInRolelist(*role);
    SendPageJumpManager::SendPageJump(PanelName::GetHero);
    ShowPanel(PanelName::GetHero);
}
