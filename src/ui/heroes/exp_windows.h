#pragma once
// Feeding experience to a hero. Chips and capsules are chosen in the same way.
#include "engine/ui/widget.h"
#include "inventory/heroes/exp_choice.h"
#include "ui/heroes/hero_args.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// A row for each kind that the player has, and where the choice would take the hero.
class ExpPicker final : public Widget {
public:
    Ref<ModelStand> stand;
    Ref<Stars> stars;
    Ref<Text> before, showLevel; // the level now, and the one to which the choice leads
    Ref<Object> rise;
    Ref<ProgressBar> expSlider;
    Ref<Object> maxLevel;
    Ref<StatList> values;
    Ref<CellList> itemList;
    Ref<Button> sure; // the window's, which can do nothing before something is chosen
    FIELDS(stand, stars, before, rise, showLevel, expSlider, maxLevel, values, itemList, sure)

    void begin(std::shared_ptr<HeroData> hero, ExpChoice::Food food);
    void shown() override { refresh(); } // the bar cannot run while its window is still coming up
    bool hasChoice() const { return choice.totalExp() > 0; }
    bool feed(); // and has the hero window celebrate
    void pick(int kind, int count);

    void BtnOfAddChip(int kind);
    void BtnOfReduceChip(int kind);
    void BtnOfMaxChip(int kind);
    void BtnOfCancelChip(int kind);
    OPERATIONS(BtnOfAddChip, BtnOfReduceChip, BtnOfMaxChip, BtnOfCancelChip)

private:
    void refresh();
    Routine runBarTo(int level, int exp);

    ExpChoice choice;
    ExpChoice::Food food{};
    int shownLevel = 1;
};

class ChoiceleveLUpChipManager final : public BasePanel<ChoiceleveLUpChipManager> {
public:
    Ref<ExpPicker> picker;
    FIELDS(picker)

    void _OnEnable() override { picker->begin(HerosPanelArgs::role, ExpChoice::Food::Chips); }
    void ClickUseChip();
    void ClickClose() { HidePanelSelf(); }
    OPERATIONS(ClickUseChip, ClickClose)
};

class CapsuleUpgrade final : public BasePanel<CapsuleUpgrade>, public CapsuleUpgradeArgs {
public:
    Ref<ExpPicker> picker;
    FIELDS(picker)

    void _OnEnable() override { picker->begin(hero, ExpChoice::Food::Capsules); }
    void BtnOfSure();
    void BtnOfCancel() { HidePanelSelf(); }
    OPERATIONS(BtnOfSure, BtnOfCancel)
};
