#pragma once
#include "inventory/window_pages.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// The frame around the pages of the festival that runs, in that festival's colours. Opened by the main menu,
// and by the ways to goods that a festival gives.
class FestivalActivity_CenterManager final : public BasePanel<FestivalActivity_CenterManager>,
                                             public FestivalCenterPage {
public:
    static inline bool isPlaying = false; // a wheel turns: the page stays
    static inline bool staysOpen = false; // and the diamond wheel keeps the window open, too

    static void openAt(int page); // or says that there is no festival

    void _OnEnable() override;
    void askedAgain() override { _OnEnable(); }
    void _OnDisable() override;
    void SetRedPoint() override;

    void Select(int tab);
    void HideSelf();
    void onShowSevenDayLogin() { Select(0); } // spare
    OPERATIONS(Select, HideSelf, onShowSevenDayLogin)

    Ref<Tabs> giftButton;
    Ref<Pages> panelParent;
    Ref<Countdown> remainTime;
    Ref<Text> festivalName;
    FIELDS(giftButton, panelParent, remainTime, festivalName)

private:
    void RefreshButtonName();
    int chosen = 0;
};

namespace events {
struct FestivalLook {
    const char *name, *place, *sign, *host;
};
const FestivalLook &festivalLook(); // of the one that runs
}
