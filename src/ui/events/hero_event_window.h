#pragma once
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// The event around one hero. Opened by the main menu while it runs; it returns to the tab that was seen last.
class HeroActivityPanel final : public BasePanel<HeroActivityPanel> {
public:
    enum Tab { Display, DeluxePack, Pack, Targets, Tasks };
    static inline int GetInXnIndex = Display;

    void _OnEnable() override;
    void askedAgain() override { _OnEnable(); }
    void ChoiceXn(int index);
    OPERATIONS(ChoiceXn)

    Ref<Tabs> allXnButtons;
    Ref<Text> RemainTime;
    Ref<Countdown> left;
    FIELDS(allXnButtons, RemainTime, left)

private:
    void RefreshRedpoint();
};
