#include "ui/offers/daily_pages.h"
#include "economy/offers/gift_center_record.h"
#include "inventory/grants/gains.h"
#include "ui/kit/kit.h"
#include "windows/page_jumps.h"
#include "windows/ui_manager_base.h"

COMPONENT(DayChargingRow)
COMPONENT(DayChargingManager)
COMPONENT(SmallPackRow)
COMPONENT(SmallChargingManager)

void DayChargingManager::shown()
{
    SendPageJumpManager::SendPageJump("充值好礼");
    GiftCenterRecord::changed.forget(*this);
    GiftCenterRecord::changed.listen(*this, [this] { RefreshUI(); });
    RefreshUI();
}

void DayChargingManager::RefreshUI()
{
    remainDay->runUntil(GiftCenterRecord::GetEndTime());
    awards->fill<DayChargingRow>(awardArray, [](DayChargingRow &row, const Award &award, int index) {
        row.award->show(award.item, award.count);
        row.need->set(text("day_charge_need", award.needPay));
        row.progress->show(std::min(GiftCenterRecord::GetTodayPay(), award.needPay), award.needPay);
        row.claim->show(isReached(index), isClaimed(index));
    });
}

void DayChargingManager::BtnOfGetAward(int index)
{
    if (claim(index))
        GainedGoods::SetGetWindowUI(awardArray[index].item, awardArray[index].count, 1);
    RefreshUI();
}

void DayChargingManager::BtnOfCharge()
{
    UIManagerBase::Instances->OpenPanel(PanelName::ChargePanel_Window);
}

void SmallChargingManager::shown()
{
    SendPageJumpManager::SendPageJump("天天礼包");
    GiftCenterRecord::changed.forget(*this);
    GiftCenterRecord::changed.listen(*this, [this] { RefreshUI(); });
    RefreshUI();
}

void SmallChargingManager::RefreshUI()
{
    packs->fill<SmallPackRow>(std::size(itemIds), [](SmallPackRow &row, int pack) {
        const Offer offer = offerOf(pack);
        row.goods->showGoods(offer.goods);
        row.vip->set(CheckVIP(pack) ? "" : text("small_pack_vip", vipNeeded[pack]));
        row.price->showWords(offer.price());
        row.price->object().parent()->setActive(!isBought(pack));
        row.buyButtonMask->setActive(isBought(pack));
    });
}
