#pragma once
#include "economy/offers/gift_center_record.h"
#include "inventory/window_pages.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// The paid offers, a tab for each. Its template lists the tabs and their pages, both in the order of
// GIFT_ENUM.
class GiftCenterWindow final : public BasePanel<GiftCenterWindow>,
                               public GiftCenterRecord,
                               public GiftCenterTabs,
                               public GiftCenterPage {
public:
    static void OnShow(int giftId) { nextGiftId = giftId; }
    static inline int lastGiftId = firstTab;

    void _OnEnable() override;
    void askedAgain() override { _OnEnable(); }
    void SetRedPoint() override;

    void SelectGift(int buttonId);
    void BtnOfSelectGift(int tab) { SelectGift(firstTab + tab); }
    void ShowMore(bool open); // offers with windows of their own
    void Back() { more->isActive() ? ShowMore(false) : HidePanelSelf(); }
    void BtnOfClearData(); // for developers
    OPERATIONS(BtnOfSelectGift, ShowMore, Back, BtnOfClearData)

    Ref<Tabs> giftButton;
    Ref<Pages> giftPanelParent;
    Ref<Object> more;
    FIELDS(giftButton, giftPanelParent, more)

private:
    bool offers(int giftId) const;
    void showTabs();
};
