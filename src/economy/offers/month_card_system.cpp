#include "economy/offers/month_card_system.h"
#include "data/clock/time_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "economy/offers/gift_center_record.h"
#include "economy/offers/offers.h"
#include "economy/offers/store_cards.h"
#include "engine/core/log.h"
#include "engine/text/numbers.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/notice/notices.h"
#include "inventory/pay.h"
#include "inventory/window_pages.h"
#include "windows/ui_manager_base.h"

static bool isMonthCard(int ID)
{
    return ID == 0 || ID == 1;
}

void MonthCardSystem::BuyMonthCard(int ID, Action PaySuccess, bool isShown)
{
    if (!TimeDataManager::isServerTime) {
        Log::warning("purchases: a month card needs a time that can be trusted");
        return toast("kqe_292");
    }
    if (!isMonthCard(ID))
        return;
    MDebug::Log(ID == 0 ? "购买钻石月卡" : "购买碎片月卡");
    Offer card = Offers::of(payItems[ID]);
    card.shown = isShown ? card.shown : Offer::Nothing;
    sellOffer(card, [PaySuccess](const OfferReceipt &) {
        if (PaySuccess)
            PaySuccess();
    });
}

void MonthCardSystem::GetMonthCard(int ID, Action PaySuccess)
{
    if (!TimeDataManager::isServerTime)
        return toast("kqe_292");
    if (QueryBoolGet(ID) || (ID != 0 && !FragmentRole))
        return;
    MDebug::Log("月卡领取" + toText(ID));
    SaveGetMonthCard(ID);
    if (ID == 0) {
        handOut({{Currencies::Diamond, dailyDiamonds}});
    } else {
        MDebug::Log("领取碎片的实际数量" + toText(dailyFragments));
        handOut({{FragmentRole->DebrisID, dailyFragments}});
    }
    if (PaySuccess)
        PaySuccess();
}

void MonthCardSystem::SaveBuyMonthCard(int ID)
{
    GiftCenterRecord::SetBuyDate(ID);
    StoreCard::noteGranted(payItems[ID]);
}

void MonthCardSystem::SaveGetMonthCard(int ID)
{
    GiftCenterRecord::SetGetDate(ID);
}

void MonthCardSystem::ResetMonthCard(int ID)
{
    GiftCenterRecord::ResetMonthCard(ID);
}

void MonthCardSystem::TestDelet()
{
    if (HubState::AllowTestButton)
        for (const int card : {0, 1})
            ResetMonthCard(card);
}

int MonthCardSystem::CalculateCardReminingTime(int ID)
{
    return TimeDataManager::GetDeltaTime(GiftCenterRecord::GetBuyDate(ID), TimeDataManager::NowTime());
}

bool MonthCardSystem::QueryBoolGet(int ID)
{
    return TimeDataManager::IsSameDay(GiftCenterRecord::GetGetDate(ID));
}

void MonthCardSystem::askWhetherItRuns(int ID, std::function<void(bool)> answer)
{
    StoreCard::askWhetherItRuns(payItems[ID], GiftCenterRecord::GetBuyDate(ID), std::move(answer));
}

void MonthCardSystem::ShowCardAward(int ID)
{
    if (!isMonthCard(ID) || CalculateCardReminingTime(ID) < 0 || QueryBoolGet(ID))
        return;
    GiftCenterPage::nextGiftId = int(GIFT_ENUM::月卡);
    UIManagerBase::Instances->OpenPanel(PanelName::GiftCenter_Window);
}
