#pragma once
#include "data/stages/fight_setup.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// Lends the player a hero at his best for one of three early stages.
class MonthCardDemoManager final : public BasePanel<MonthCardDemoManager>, public HeroTrialState {
public:
    void _OnEnable() override;
    void ClickTry();
    OPERATIONS(ClickTry)

    Ref<ModelStand> stand;
    Ref<Text> heroName;
    FIELDS(stand, heroName)

private:
    std::shared_ptr<HeroData> DemoRole;
};
