// Pop-ups that sell a daily gift, and then hand it out.
#pragma once
#include "data/clock/time_data_manager.h"
#include "economy/offers/memberships.h"
#include "economy/offers/offers.h"
#include "engine/device/device.h"
#include "framework/core/m_debug.h"
#include "framework/text/text.h"
#include "shell/main_menu/start_pop_ups.h"
#include "ui/offers/offer_card.h"
#include "windows/base_panel.h"

template<class T, StoreMembership &membership> class MembershipWindow : public BasePanel<T> {
public:
    void _OnEnable() override
    {
        this->whileShown(TimeDataManager::newDay, [this] { _OnEnable(); });
        MDebug::Log(this->object().name(), "hasyBuy", membership.hasBuy());
        refresh();
        if (!membership.hasBuy())
            return MDebug::Log("notBuy buyTrue");
        card->setState(OfferCard::Asking);
        membership.InitMonthCardStatus(this->answer([this] { refresh(); }));
    }
    void BtnOfBuy()
    {
        sellOffer(Offers::of(membership.payItem), this->answer([this](const OfferReceipt &) { refresh(); }));
    }
    void BtnOfGet()
    {
        membership.claim();
        refresh();
    }
    // Spare.
    void BtnOfOpenUrl(std::string s) { Device::openWebPage(s); } // the terms, where a template names them
    OPERATIONS(BtnOfBuy, BtnOfGet, BtnOfOpenUrl)

    Ref<OfferCard> card;
    FIELDS(card)

protected:
    void refresh()
    {
        MDebug::Log("status:", membership.status,
                    membership.isMember() ? "RefreshUI buyfalse" : "RefreshUI buyTrue");
        card->show(Offers::of(membership.payItem));
        card->Price->set(text("offers_a_month", Offers::of(membership.payItem).price()));
        card->showGoods(membership.daily);
        card->setState(OfferCard::ofDailyGift(membership.isMember(), membership.todayGot()));
    }
};

class MembersGift final : public MembershipWindow<MembersGift, StoreMembership::domestic> {};
class IOSLegendMemberGift final : public MembershipWindow<IOSLegendMemberGift, StoreMembership::legend> {
public:
    void _OnEnable() override;
    void DeleteKey(); // for developers: as if it had never been bought
    OPERATIONS(BtnOfBuy, BtnOfGet, BtnOfOpenUrl, DeleteKey)
};

// The subscription. The main menu, its banner and the windows of its hero lead here.
class SubscribeGift_Window final : public BasePanel<SubscribeGift_Window> {
public:
    void _OnEnable() override;
    void _OnDisable() override;

    void BtnofBuy();
    void BtnofReceived();
    void BtnOfProtocol1(); // the user agreement
    void BtnOfProtocol2(); // the privacy policy
    OPERATIONS(BtnofBuy, BtnofReceived, BtnOfProtocol1, BtnOfProtocol2)

    Ref<OfferCard> card;
    Ref<Object> IosText; // what some stores want said
    FIELDS(card, IosText)

private:
    void RefreshUI();
};

// Tells of the subscription when the game starts.
class SubscribeGiftBanner_Window final : public BasePanel<SubscribeGiftBanner_Window>,
                                         public StartPopUp<PanelName::SubscribeGiftBanner_Window> {
public:
    void _OnEnable() override;
    void BtnOfOpenSevenDay();
    void Close();
    OPERATIONS(BtnOfOpenSevenDay, Close)

    Ref<OfferCard> card;
    Ref<Text> monthly;
    FIELDS(card, monthly)
};
