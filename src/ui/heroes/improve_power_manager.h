#pragma once
#include "inventory/heroes/power_news.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// Counts up the power that the line-up or a hero has gained, and goes away by itself.
class ImprovePowerManager final : public BasePanel<ImprovePowerManager> {
public:
    Ref<Text> title, TotalPower, addPower;
    Ref<Object> Place, mainInfo, Gain, effect_Open, effect_Close;
    FIELDS(title, TotalPower, addPower, Place, mainInfo, Gain, effect_Open, effect_Close)

    static void tellWhenFree(); // in each frame while there may be something to tell
    static void OnShow(const PowerNews::PowerRise &rise);

    void _OnEnable() override;
    void OvrrideReturn() { BaseDebug("no return"); } // spare
    OPERATIONS(OvrrideReturn)

private:
    void takePlace();
    float roomAbove() const;
    Routine play();
    static inline PowerNews::PowerRise rise{};
    static inline Ref<Object> lyingOn; // the window's own number, or a free place in it
};
