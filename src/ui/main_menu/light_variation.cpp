#include "ui/main_menu/light_variation.h"
#include "ui/kit/kit.h"
#include "ui/main_menu/main_panel_manager.h"
#include "ui/main_menu/town.h"

WINDOW(LightVariation, LightVariation_Window)

void LightVariation::_OnEnable()
{
    award = drawAward();
    item->fill<ItemCell>(
        award, [](ItemCell &cell, const LightVariationItemInfo &goods) { cell.show(goods.ID, goods.Num); });
}

void LightVariation::BtnPlayVideo()
{
    video.watch([offered = award] { OnVideoSuccess(offered); });
}

void LightVariation::OnVideoSuccess(const Award &offered)
{
    grant(offered);
    if (Self)
        Self->HidePanelSelf();
    if (const Ref<MainPanelManager> menu = MainPanelManager::Instance())
        menu->town->OnLightVariationDisappera();
}
