#pragma once
#include "inventory/gear_pages.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// The advance volumes that fit a hero, of which the player chooses one. Opened by the hero's advance window.
class UseAdvancedManager final : public BasePanel<UseAdvancedManager>, public UseAdvancedPage {
public:
    Ref<CellList> AdvancedItemUIList;
    Ref<ItemCell> ShowAdvancedIcon;
    Ref<Text> ShowAdvancedName, ShowAdvancedDes;
    Ref<ModelStand> hero;
    Ref<Stars> starsNow, starsNext;
    Ref<Object> growth;
    Ref<Button> ChioceAdvanced;
    FIELDS(hero, growth, starsNow, starsNext, AdvancedItemUIList, ShowAdvancedIcon, ShowAdvancedName,
           ShowAdvancedDes, ChioceAdvanced)

    void _OnEnable() override;

    void ChooseVolume(int index);
    void BtnChoice();
    void BtnCancel() { HidePanelSelf(); }
    OPERATIONS(ChooseVolume, BtnChoice, BtnCancel)
};
