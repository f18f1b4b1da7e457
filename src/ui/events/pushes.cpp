// The pop-ups that invite the player to something.
#include "data/tables/data_manager.h"
#include "economy/offers/offers.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/store/preferences.h"
#include "engine/world/pose.h"
#include "features/events/festival.h"
#include "features/events/hero_event.h"
#include "framework/core/m_debug.h"
#include "framework/notice/tips_window.h"
#include "inventory/goods_look.h"
#include "sdk/overseas/tvxsdk.h"
#include "shell/hub/displays.h"
#include "shell/main_menu/start_pop_ups.h"
#include "ui/daily/jumps.h"
#include "ui/daily/welfare_center_window.h"
#include "ui/events/festival_center.h"
#include "ui/kit/kit.h"
#include "ui/offers/offer_card.h"

// One of those that greet the player at the start. Following it ends their row.
template<class T, PanelName name> class EventPush : public BasePanel<T>, public StartPopUp<name> {
public:
    void BtnOfOpenSevenDay()
    {
        this->HidePanelSelf();
        leadOn();
    }
    void Close()
    {
        this->HidePanelSelf();
        this->passOn();
    }
    OPERATIONS(BtnOfOpenSevenDay, Close)

private:
    virtual void leadOn() = 0;
};

class Orinth_Window final : public EventPush<Orinth_Window, PanelName::Orinth_Window> {
public:
    Ref<Text> festivalName;
    Ref<Image> sign;
    Ref<ModelStand> host;
    Ref<CellList> gifts;
    FIELDS(festivalName, sign, host, gifts)

private:
    void _OnEnable() override
    {
        const events::FestivalLook &look = events::festivalLook();
        festivalName->set(text(look.name));
        sign->setSprite(look.sign);
        host->show(HubDisplays::GetRoleModel(look.host));
        host->feel(Mood::Happy);
        showGifts();
    }
    // The finest of those that come for nothing.
    void showGifts()
    {
        constexpr size_t few = 3;
        const auto pages = events::Festivals::CurrentActivityList();
        const bool isForLogin = std::ranges::any_of(
            pages, [](const auto &page) { return page->ID == int(EnumFestivalActivity::登录送礼); });
        std::vector<int> ids, counts;
        const auto &days = DataManager::AnniversaryChecks.all();
        for (size_t day = days.size() - std::min(few, days.size()); isForLogin && day < days.size(); ++day) {
            ids.push_back(days[day]->Item.at(0));
            counts.push_back(days[day]->Item.at(1));
        }
        gifts->showGoods(ids, counts);
        gifts->object().setActive(isForLogin);
    }
    void leadOn() override { FestivalActivity_CenterManager::openAt(3); }
};
WINDOW(Orinth_Window, Orinth_Window)

class Velmir2_Window final : public EventPush<Velmir2_Window, PanelName::Velmir2_Window> {
    void leadOn() override
    {
        HeroKavroManager::IsOpenActivity() ? UIManagerBase::Instances->OpenPanel(PanelName::HeroActivityPanel)
                                           : toast("vmpr_65");
    }
};
WINDOW(Velmir2_Window, Velmir2_Window)

class Brakkon_Window final : public EventPush<Brakkon_Window, PanelName::Brakkon_Window> {
    void leadOn() override
    {
        WelfareCenterWindow::OnShow(WelfareCenterWindow::medalTab());
        UIManagerBase::Instances->OpenPanel(PanelName::WelfareCenter_Window);
    }
};
WINDOW(Brakkon_Window, Brakkon_Window)

// An older push, which no window name stands for.
class FestivalPushWindow final : public Component {
public:
    void Goto()
    {
        if (!events::Festivals::HaveActivity())
            return toast("events_not_open");
        BtnExit();
        UIManagerBase::Instances->OpenPanel(PanelName::FestivalCenter_Window);
    }
    void BtnExit() { object().setActive(false); }
    OPERATIONS(Goto, BtnExit)
};
COMPONENT(FestivalPushWindow)

// --- Kavro comes to those who have the first VIP level

static constexpr int diamondsForVip = 96, kavroHero = 5025;

static void showKavrosOffer(OfferCard &card)
{
    card.showHero(kavroHero, Offers::of(Currencies::Diamond, diamondsForVip));
}

// Any number that the store has. The purse alone tells that they have come.
static Offer diamondsAlone(int count)
{
    return {.payItem = Currencies::Diamond,
            .count = count,
            .goods = {{Currencies::Diamond, count}},
            .shown = Offer::Nothing};
}

static void showFirstVipLevel(Panel &from)
{
    from.HidePanelSelf();
    VipPrivilegePage::OnShow(1);
    UIManagerBase::Instances->OpenPanel(PanelName::VipPrivilegeShow_Window);
}

class GetKVWindow final : public BasePanel<GetKVWindow>, public StartPopUp<PanelName::ActivityKavro_Window> {
public:
    Ref<OfferCard> card;
    Ref<Object> GetKAvButton, Vip;
    FIELDS(card, GetKAvButton, Vip)

    void _OnEnable() override
    {
        whileShown(VipTowerSys::OnVipUpgradeEvent, [this] { JudgeKAvButtonShow(); });
        showKavrosOffer(*card);
        JudgeKAvButtonShow();
    }
    void JudgeKAvButtonShow()
    {
        const bool isVip = VipTowerSys::VipLevel() > 0;
        GetKAvButton->setActive(isVip);
        Vip->setActive(!isVip);
        card->object()
            .find("Words/Note")
            ->get<Text>()
            ->set(text(isVip ? "events_kavro_waits" : "events_about_kavro"));
        card->Till->object().setActive(!isVip);
        card->Wares->object().setActive(!isVip);
    }
    void BtnOfJoinActivity()
    {
        daily::jump(*this, PanelName::KavRoMainPanel);
        MDebug::Log("参加活动");
    }
    void BtnOfNextPage()
    {
        HidePanelSelf();
        passOn();
    }
    void BtnOfBuyDiamondForVIP() { sellOffer(diamondsAlone(diamondsForVip)); }
    void BtnOfToVipPrivilege() { showFirstVipLevel(*this); }
    OPERATIONS(BtnOfJoinActivity, BtnOfNextPage, BtnOfBuyDiamondForVIP, BtnOfToVipPrivilege)
};
WINDOW(GetKVWindow, ActivityKavro_Window)

class NoKVWindow final : public BasePanel<NoKVWindow> {
public:
    Ref<OfferCard> card;
    FIELDS(card)

    void _OnEnable() override { showKavrosOffer(*card); }
    void BtnOfBuyDiamondForVIP(int buyNum)
    {
        sellOffer(diamondsAlone(buyNum ? buyNum : diamondsForVip),
                  answer([this](const OfferReceipt &) { HidePanelSelf(); }));
    }
    void BtnOfToVipPrivilege() { showFirstVipLevel(*this); }
    OPERATIONS(BtnOfBuyDiamondForVIP, BtnOfToVipPrivilege)
};
WINDOW(NoKVWindow, NoKavro_Window)

// Diamonds for a visit to the players' group, once on a device.
class FaceBookGroup final : public BasePanel<FaceBookGroup>, public FaceBookGroupPage {
public:
    Ref<ItemCell> gift;
    FIELDS(gift)

    void _OnEnable() override
    {
        gift->show(Currencies::Diamond, diamonds);
        gift->setTicked(preferences().getInt(visited) > 0);
    }
    void OnButtonClickShare()
    {
        TVXSDK::jumpToFBPage(faceBookUrl);
        if (preferences().getInt(visited) < 1) {
            preferences().setInt(visited, 1);
            preferences().save();
            events::grant({{Currencies::Diamond, diamonds}}, OUTPUTTYPE::不发送);
            TipsWindow::Instance().CreatTips(
                text("events_got", GoodsLook::of(Currencies::Diamond).name, diamonds));
        }
        HidePanelSelf();
        if (UpdateFaceBookBtn)
            UpdateFaceBookBtn();
    }
    void OnButtonClickClose() { HidePanelSelf(); }
    OPERATIONS(OnButtonClickShare, OnButtonClickClose)

private:
    static constexpr const char *visited = "FaceBookGroupAttentionNum";
    static constexpr int diamonds = 100;
};
WINDOW(FaceBookGroup, FaceBookGroup_Window)
