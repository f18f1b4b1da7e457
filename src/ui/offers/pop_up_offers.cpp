#include "ui/offers/pop_up_offers.h"
#include "data/clock/daily.h"
#include "data/clock/time_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "economy/offers/month_card_system.h"
#include "engine/core/time.h"
#include "engine/tween/tween.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/roster.h"
#include "inventory/window_pages.h"
#include "shell/hub/ui_game_manager.h"
#include "ui/heroes/get_hero_args.h"
#include "ui/kit/kit.h"
#include "ui/shop/shelf_pages.h"
#include "windows/ui_manager_base.h"

COMPONENT(HeroOfferView)
WINDOW(XendrelGift_Window, XendrelGift_Window)
WINDOW(IlvaneGift_Window, IlvaneGift_Window)
WINDOW(GorthiaGift_Window, GorthiaGift_Window)
WINDOW(KAvroGiftManager, KavroGift_Window)
WINDOW(MonthCardGift, MonthCardGift_Window)
WINDOW(WChargingPanelManager, WChargingPanel)

// --- Heroes

Offer HeroOfferView::offer() const
{
    Offer offer = Offers::of(payItem, count);
    offer.shown = showsGains ? offer.shown : Offer::Nothing;
    return offer;
}

void HeroOfferView::shown()
{
    card->showHero(hero, offer());
    start(reveal());
}

Routine HeroOfferView::reveal()
{
    UIObject->setActive(false);
    co_await seconds(delayTime);
    UIObject->setActive(true);
}

void buyHeroOffer(Panel &window)
{
    sellOffer(window.get<HeroOfferView>()->offer(),
              [name = window.CurrentPanelName](const OfferReceipt &receipt) {
                  UIManagerBase::Instances->HidePanel(name);
                  if (receipt.newHeroes.empty() || HubState::isInGame)
                      return;
                  GetHeroArgs::role = HeroRoster::Instance().FindRoleInRolelist(receipt.newHeroes[0]);
                  UIManagerBase::Instances->OpenPanel(PanelName::GetHero);
              });
}

// --- The month card

static constexpr int fragmentCard = 1;
static constexpr DailyCounter cardOffers(MonthCardGift::RECORD_TODAY_OPEN_NUM);

bool MonthCardGift::CanShowGift()
{
    return TimeDataManager::isServerTime && !MonthCardSystem::HaveDebrisMonthCrad() && GetShowCount() < 4;
}

int MonthCardGift::GetShowCount()
{
    return cardOffers.today();
}

void MonthCardGift::ClearData()
{
    cardOffers.erase();
}

void MonthCardGift::_OnEnable()
{
    cardOffers.add(1);
    price->showWords(Offers::of(MonthCardSystem::payItems[fragmentCard]).price());
}

void MonthCardGift::_OnDisable()
{
    PopUpOffer::_OnDisable();
}

void MonthCardGift::BtnIfBuyMonthCard()
{
    const auto chooseHero = [] {
        UIManagerBase::Instances->HidePanel(PanelName::MonthCardGift_Window);
        GetHeroFragmentArgs::type = 0;
        UIManagerBase::Instances->OpenPanel(PanelName::GetHeroFragment_Window);
    };
    MonthCardSystem::BuyMonthCard(fragmentCard, chooseHero, false);
}

// --- The pager

static constexpr int pagedDiamonds[] = {96, 416, 1200, 3682, 6232, 13440};
static constexpr float pageOffset = 442;
static constexpr int onPage = 3;

void WChargingPanelManager::_OnEnable()
{
    GoodsParent->fill<GoodUI>(pagedDiamonds, [](GoodUI &cell, int count, int size) {
        cell.goodName->set(toText(count) + " " + text("rvo_138"));
        cell.goodIcon->show(Currencies::Diamond);
        cell.goodIcon->icon->setSprite("offers_diamonds" + toText(size));
        const float scale = 0.9f + 0.2f * float(size % onPage);
        cell.goodIcon->icon->object().setLocalScale({scale, scale, 1});
        if (size % onPage == onPage - 1) { // the largest of a page costs the least for each piece
            cell.goodPrice->get<Image>()->setSprite("button-main");
            cell.goodIcon->setTag(text("kit_best"));
        }
        cell.goodPrice->showWords(Offers::of(Currencies::Diamond, count).price());
    });
    Tween::kill(GoodsParent->object());
    GoodsParent->object().setLocalPosition({pageOffset, 0, 0});
    for (const Ref<Object> &arrow : {BtnLeft, BtnRight})
        arrow->setActive(UIGameManager::Instance().SupportLargePay);
    MDebug::Log("BtnLeft = ", BtnLeft->isActive(), ",  BtnRight = ", BtnRight->isActive());
}

void WChargingPanelManager::BtnOfRight(bool isRight)
{
    Tween::moveToX(GoodsParent->object(), isRight ? -pageOffset : pageOffset, 0.5f);
}

void WChargingPanelManager::BuyGoods(int index)
{
    sellOffer(Offers::of(Currencies::Diamond, pagedDiamonds[index]));
}
