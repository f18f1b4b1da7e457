#pragma once
#include "data/stages/fight_setup.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// Lends the player a hero at his best for one of three early stages. Opened by the HUD when the fight begins.
class MonthCardDemoManager final : public BasePanel<MonthCardDemoManager>, public HeroTrialState {
public:
    void _OnEnable() override;
    void ClickTry();
    void ClickDecline();
    OPERATIONS(ClickTry, ClickDecline)

    Ref<ModelStand> stand;
    Ref<Text> heroName;
    Ref<CellList> skills; // some of what the player may try
    FIELDS(stand, heroName, skills)

private:
    void leave();

    std::shared_ptr<HeroData> DemoRole;
};
