#pragma once
#include "features/daily/welfare/welfare.h"
#include "inventory/window_pages.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// The frame around everything that is given away: a tab and a page for each value of WELFARE_ENUM. The
// template names the pages; the tab of one that does not exist is left out. Opened by the main menu.
class WelfareCenterWindow final : public BasePanel<WelfareCenterWindow>,
                                  public Welfare,
                                  public WelfareCenterPage {
public:
    Ref<Tabs> giftButton;
    FIELDS(giftButton)

    static void OnShow(WELFARE_ENUM giftId) { nextGiftId = int(giftId); } // the caller opens it
    static WELFARE_ENUM medalTab();                                       // the pass, or the choice of one

    void _OnEnable() override;
    void askedAgain() override { _OnEnable(); }
    void SetRedPoint() override;

    void SelectGift(WELFARE_ENUM tab);
    void BtnOfSelectGift(int giftId) { SelectGift(WELFARE_ENUM(giftId)); }
    void ToQuenadra();
    void ToVellroa();
    OPERATIONS(BtnOfSelectGift, ToQuenadra, ToVellroa)

private:
    bool hasPage(WELFARE_ENUM tab) const;
    bool CheckButtonActive(WELFARE_ENUM tab) const;
    void OnShowGiftButton();

    static inline WELFARE_ENUM lastGiftId = WELFARE_ENUM::每月签到;
};
