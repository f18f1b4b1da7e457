// Goods that become the fragments of a hero whom the player chooses.
#pragma once
#include "inventory/window_pages.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// The choice. The fragment card and the backpack open it.
class GetHeroFragmentManager final : public BasePanel<GetHeroFragmentManager>, public GetHeroFragmentArgs {
public:
    void _OnEnable() override;
    void Choose(int index);
    void ClickSure();
    void ClickCancel() { HidePanelSelf(); }
    OPERATIONS(Choose, ClickSure, ClickCancel)

    Ref<CellList> FragmetUIList;
    Ref<ModelStand> stand;
    Ref<Text> heroName;
    Ref<FactLine> held;
    FIELDS(FragmetUIList, stand, heroName, held)

private:
    void refresh();
    std::vector<std::shared_ptr<HeroData>> roleList; // those who may be chosen
    int CurrentIndex = 0;
};

// The question before the fragment card's award of the day.
class MakeSureGetFragmentManager final : public BasePanel<MakeSureGetFragmentManager> {
public:
    void _OnEnable() override;
    void ClickSure();
    void ClickCancel() { HidePanelSelf(); }
    OPERATIONS(ClickSure, ClickCancel)

    Ref<ItemCell> FragmentIcon;
    Ref<Text> FragmentName;
    Ref<ModelStand> hero;
    Ref<ProgressBar> progress, after; // to the hero's next star, without the fragments and with them
    Ref<Object> newStar;              // they are enough for it
    FIELDS(FragmentIcon, FragmentName, hero, progress, after, newStar)
};
