#pragma once
#include "economy/stamina/potions.h"
#include "ui/kit/fwd.h"
#include "ui/shell/shell_args.h"
#include "windows/base_panel.h"

// The player drinks potions of one kind for stamina. Opened by the top bar and by the backpack.
class UseEnergyPowerManager final : public BasePanel<UseEnergyPowerManager>,
                                    public StaminaPotions,
                                    public EnergyPowerArgs {
public:
    Ref<ItemCell> EnergyPowerIcon;
    Ref<Text> EnergyPowerCount; // how many will be left
    Ref<Text> EnergyPowerName, EnergyCount, ChoiceEnergyPowerText, about, chosen;
    Ref<Slider> ChoiceEnergyPowerSlider;
    Ref<Button> BtnAdd, BtnReduce, BtnMax;
    Ref<Object> Gain, Drink;
    FIELDS(EnergyPowerIcon, EnergyPowerCount, EnergyPowerName, EnergyCount, ChoiceEnergyPowerText, about,
           chosen, ChoiceEnergyPowerSlider, BtnAdd, BtnReduce, BtnMax, Gain, Drink)

    void _OnEnable() override;
    void _OnDisable() override;
    void ClickAddOrReduce(int step); // 0: as many as can be
    void Slide(int count);
    void ClickSuerUse();
    void ClickCancel() { HidePanelSelf(); }
    OPERATIONS(ClickAddOrReduce, Slide, ClickSuerUse, ClickCancel)

private:
    void UpdateUI();

    int ChoicedEnergyCount = 0;
};
