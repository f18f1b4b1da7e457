// The windows that tell what VIP levels bring.
#pragma once
#include "economy/vip/vip_gifts.h"
#include "engine/ui/widget.h"
#include "inventory/window_pages.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

class OfferCard;

// The player's level, and what is still to be paid for a higher one: the part <vipProgress>.
class VipProgress final : public Widget {
public:
    void showWayTo(int level);

    Ref<Text> currLevelTxt, upgradeTipTxt;
    Ref<ProgressBar> vipExpSlider;
    FIELDS(currLevelTxt, upgradeTipTxt, vipExpSlider)
};

// A page for each level: its perks, its free pack and its pack for diamonds.
class VipPrivilegeShow final : public BasePanel<VipPrivilegeShow>, public VipPrivilegePage, public VipPacks {
public:
    void _OnEnable() override;

    void BtnOfFreeGet();
    void BtnOfBuyGift();
    void BtnOfToLast() { turnTo(vipLevel - 1); }
    void BtnOfToNext() { turnTo(vipLevel + 1); }
    void BtnOfCharge();
    void BtnOfTestVip(); // spare: for developers
    OPERATIONS(BtnOfFreeGet, BtnOfBuyGift, BtnOfToLast, BtnOfToNext, BtnOfCharge, BtnOfTestVip)

    Ref<VipProgress> progress;
    Ref<Image> crown;
    Ref<Text> crownLevel, privilegeNameTxt, freeAwardNameTxt, freeAwardValueTxt, privilegeGiftNameTxt,
        privilegeGiftVlaueTxt, privilegeDiscountTxt;
    Ref<CellList> newPrivilegeTxt, oldPrivilegeTxt, freeAward, privilegeGift;
    Ref<Tabs> perkTabs; // the level's own, and those that stay
    Ref<Cost> privilegeGiftPriceTxt;
    Ref<Object> buyGiftButton, freeAwardButton, freeGetRedPoint, yetGotFreeAward, yetBuyGift,
        toLastLevelButton, toNextLevelButton;
    FIELDS(progress, crown, crownLevel, privilegeNameTxt, freeAwardNameTxt, freeAwardValueTxt,
           privilegeGiftNameTxt, privilegeGiftVlaueTxt, privilegeDiscountTxt, perkTabs, newPrivilegeTxt,
           oldPrivilegeTxt, freeAward, privilegeGift, privilegeGiftPriceTxt, buyGiftButton, freeAwardButton,
           freeGetRedPoint, yetGotFreeAward, yetBuyGift, toLastLevelButton, toNextLevelButton)

private:
    void turnTo(int level);
    void RefreshUI();
    void RefreshButton();
    bool mayTake() const; // says why not
    void showTaken(const std::optional<Taken> &taken);

    int vipLevel = 1; // of the page
};

// Offers the diamonds that bring a level, when the player reaches for one of its perks.
class VipUnlockOffer {
protected:
    struct Terms {
        int vipLevel, buyDiamondCount;
        const char *thanks;
    };
    static void show(OfferCard &card, const Terms &terms);
    static void sell(Panel &window, const Terms &terms);
};

template<class T> class VipUnlockWindow : public BasePanel<T>, VipUnlockOffer {
public:
    using VipUnlockOffer::Terms;

    void _OnEnable() override { show(*card, T::terms); }

    void BtnOfBuyVIP() { sell(*this, T::terms); }
    void BtnOfExit() { this->HidePanelSelf(); }
    OPERATIONS(BtnOfBuyVIP, BtnOfExit)

    Ref<OfferCard> card;
    FIELDS(card)
};

class VipTowPanel final : public VipUnlockWindow<VipTowPanel> { // auto fight
public:
    static constexpr Terms terms{2, 1408, "kqe_342"};
};

class VipThreePanel final : public VipUnlockWindow<VipThreePanel> { // sweeping
public:
    static constexpr Terms terms{3, 2688, "kqe_341"};
};

// Before a reward: take it as it is, or look at the privileges first.
class VIP2TipWindow final : public BasePanel<VIP2TipWindow> {
public:
    static inline std::function<void()> action;
    static void OnShow(std::function<void()> onGet) { action = std::move(onGet); }

    void _OnEnable() override;
    void BtnOfGet();
    void BtnOfToVIP();
    void BtnOfExit() { HidePanelSelf(); }
    OPERATIONS(BtnOfGet, BtnOfToVIP, BtnOfExit)

    Ref<CellList> gift;
    FIELDS(gift)
};
