#include "ui/offers/gift_pages.h"
#include "data/clock/time_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "economy/backpack/backpack.h"
#include "economy/offers/gift_center_record.h"
#include "economy/offers/hero_packs.h"
#include "economy/offers/month_card_system.h"
#include "economy/offers/offers.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/roster.h"
#include "inventory/item_data_manager.h"
#include "inventory/window_pages.h"
#include "sdk/bridge/common_api.h"
#include "shell/hub/displays.h"
#include "ui/kit/kit.h"
#include "ui/offers/offer_card.h"
#include "windows/page_jumps.h"
#include "windows/ui_manager_base.h"

COMPONENT(MonthCardManager)
COMPONENT(SixtyYuanGift)
COMPONENT(ChargeRebate)
COMPONENT(AdvanceGift)
COMPONENT(TamsivarGift)

static void closeGiftCenter()
{
    UIManagerBase::Instances->HidePanel(PanelName::GiftCenter_Window);
}

// --- Month cards

void MonthCardManager::created()
{
    GiftCenterRecord::onChange.listen(*this, [this] { refresh(); });
    TimeDataManager::newDay.listen(*this, [this] { // the last one may have been a card's last
        for (const int card : {0, 1})
            if (isShown())
                askStore(card);
    });
}

void MonthCardManager::shown()
{
    SendPageJumpManager::SendPageJump("月卡界面");
    for (const int card : {0, 1})
        ask(card);
}

void MonthCardManager::ask(int ID)
{
    runs.at(size_t(ID)).reset();
    refresh();
    askStore(ID);
}

void MonthCardManager::askStore(int ID)
{
    MonthCardSystem::askWhetherItRuns(ID, [page = Ref<MonthCardManager>(this), ID](bool isValid) {
        if (!page)
            return;
        page->runs[size_t(ID)] = isValid;
        page->refresh();
    });
}

// A lantern is lit each day, and one week of them is shown.
static void showMonth(CellList &month, int secondsLeft)
{
    constexpr int days = 30, week = 7, secondsOfDay = 24 * 60 * 60;
    const int today = days - 1 - std::min(secondsLeft / secondsOfDay, days - 1);
    const int first = std::min(today / week * week, days - week);
    month.object().setActive(secondsLeft > 0);
    month.fill<Image>(week, [=](Image &lantern, int place) {
        const int day = first + place;
        lantern.setMaterial(day > today ? "grey" : "");
        lantern.setColor(Color().withAlpha(day > today ? 0.4f : 1));
        lantern.object().find("Glow")->setActive(day == today);
    });
}

void MonthCardManager::refresh()
{
    for (const int ID : {0, 1}) {
        const std::optional<bool> isValid = runs[size_t(ID)];
        OfferCard &card = *cards.at(size_t(ID));
        card.setState(isValid ? OfferCard::ofDailyGift(*isValid, MonthCardSystem::QueryBoolGet(ID))
                              : OfferCard::Asking);
        const bool isBought = isValid.value_or(false);
        card.Best->setActive(!isBought);
        if (ID == 0)
            card.Light->setActive(!isBought);
        card.showGoods(Offers::of(MonthCardSystem::payItems[ID]).goods);
        for (const Ref<Object> &atOnce :
             {Ref<Object>(card.object().find("More/AtOnce")), Ref<Object>(card.Wares->object())})
            atOnce->setActive(!isBought);
        const int secondsLeft = isValid == true ? MonthCardSystem::CalculateCardReminingTime(ID) : 0;
        Countdown &time = *(ID == 0 ? DiamondTime : DebrisTime);
        time.setVisible(secondsLeft > 0);
        if (secondsLeft > 0)
            time.runFor(secondsLeft + 1); // its last second counts
        showMonth(*card.object().find("More/Month")->get<CellList>(), secondsLeft);
    }
}

void MonthCardManager::BtnBuyCard(int ID)
{
    MonthCardSystem::BuyMonthCard(ID, [page = Ref<MonthCardManager>(this), ID] {
        if (page)
            page->ask(ID);
    });
}

void MonthCardManager::BtnGetCard(int ID)
{
    if (ID == 0)
        return MonthCardSystem::GetMonthCard(ID);
    GetHeroFragmentArgs::OnShow(0);
    UIManagerBase::Instances->OpenPanel(PanelName::GetHeroFragment_Window);
}

void MonthCardManager::CardEnded(int ID)
{
    if (HubState::IsSamsungPlatform())
        MonthCardSystem::ResetMonthCard(ID);
    ask(ID);
}

void MonthCardManager::BtnOfOpenUrl1()
{
    UserJumpAPI::jumpUserServerPage();
    MDebug::Log("用户条款");
}

void MonthCardManager::BtnOfOpenUrl2()
{
    UserJumpAPI::jumpUserprivacyPage();
    MDebug::Log("隐私政策");
}

// --- The growth gift

void SixtyYuanGift::shown()
{
    SendPageJumpManager::SendPageJump("成长礼包");
}

void SixtyYuanGift::BtnOfBuy()
{
    sellOffer(Offers::of(payItem));
}

void SixtyYuanGift::BtnOfBuy11()
{
    if (HubState::AllowTestButton)
        handOut(Offers::of(payItem).goods);
}

// --- The rebate

void ChargeRebate::shown()
{
    SendPageJumpManager::SendPageJump("买一送一");
    refresh();
}

void ChargeRebate::refresh()
{
    showCurrencyPacks(*packs, Currencies::Diamond, DiamondBundles::diamondCount);
    packs->fill<OfferCard>(GiftCenterRecord::GetRebateBuyState(),
                           [](OfferCard &card, bool isBought) { card.setSold(isBought); });
    remainDay->runUntil(GiftCenterRecord::GetRebateEndTime());
}

void ChargeRebate::BtnOfBuyDiamond(int buyId)
{
    if (GiftCenterRecord::GetRebateBuyState().at(size_t(buyId)))
        return;
    sellOffer(DiamondBundles::offerOf(buyId, DiamondBundles::page),
              [page = Ref<ChargeRebate>(this), buyId](const OfferReceipt &) {
                  DiamondBundles::notePaid(buyId);
                  if (page)
                      page->refresh();
              });
}

void ChargeRebate::OfferEnded()
{
    GiftCenterRecord::onChange(); // the centre closes this tab
}

// --- The advance gift

static const Offer &nextAdvanceGift()
{
    return Offers::of(GiftCenterRecord::GetAdvanceBuyNum() == 0 ? 90018 : 90019);
}

void AdvanceGift::shown()
{
    const Offer &gift = nextAdvanceGift();
    card->show(gift);
    const auto scroll = ItemDataManager::getItemInfo(gift.goods.front().Type);
    const auto leader = LineUp::ToPlayRole[0]; // the stars could be his
    if (leader)
        Host->show(HubDisplays::GetRoleModel(leader->RoleModel));
    const bool wouldRise = std::ranges::count(Backpack::heroesFor(*scroll), leader) > 0;
    now->setVisible(wouldRise);
    now->show(wouldRise ? leader->Quality : 0);
    arrow->setActive(wouldRise);
    stars->show(scroll->ToQuality, scroll->ToQuality);
    stars->flyIn();
    card->Title->set(scroll->LItemName());
    card->object().find("Words/Note")->get<Text>()->set(text("offers_advance_about", scroll->LDescribe()));
}

void AdvanceGift::BtnBuy()
{
    sellOffer(nextAdvanceGift(), [](const OfferReceipt &) { closeGiftCenter(); });
}

// --- Tamsivar

static constexpr int tamsivarHero = 5036, tamsivarOffer = 90034;

void TamsivarGift::shown()
{
    card->showHero(tamsivarHero, Offers::of(tamsivarOffer));
    if (HeroRoster::Instance().IsOwnRole(tamsivarHero))
        card->Price->set(text("qy_gift_19"));
}

void TamsivarGift::BtnOfBuy()
{
    if (HeroRoster::Instance().IsOwnRole(tamsivarHero)) {
        closeGiftCenter();
        return UIManagerBase::Instances->OpenPanel(PanelName::TamsivarMainPanel);
    }
    sellOffer(Offers::of(tamsivarOffer), [page = Ref<TamsivarGift>(this)](const OfferReceipt &receipt) {
        if (!page || !page->isShown())
            return;
        closeGiftCenter();
        presentHeroes(receipt.newHeroes, PanelName::TeamPanel);
    });
}
