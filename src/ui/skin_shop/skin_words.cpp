/*
 * Registers the step "tried-skin", which finds the hero by the given ID and sets the trial-end
 * window's arguments before opening it.
 */
#include "engine/steps/steps.h"
#include "engine/text/numbers.h"
#include "inventory/heroes/rows.h"
#include "ui/shop/shop_args.h"
#include "windows/ui_manager_base.h"

static const StepWord triedSkin("tried-skin", "ID", [](const StepWords &given) {
    TestSkinEndArgs::OnShow(HeroRows::FindRole(toInt(given[0]).value()), nullptr);
    UIManagerBase::Instances->OpenPanel(PanelName::TestSkinEnd_Window);
});
