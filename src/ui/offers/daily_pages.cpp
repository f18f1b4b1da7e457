#include "ui/offers/daily_pages.h"
#include "economy/offers/gift_center_record.h"
#include "engine/ui/gold_button.h"
#include "inventory/grants/gains.h"
#include "ui/daily/task_row.h"
#include "ui/kit/kit.h"
#include "ui/kit/road.h"
#include "windows/page_jumps.h"
#include "windows/ui_manager_base.h"

COMPONENT(DayChargingManager)
COMPONENT(SmallPackRow)
COMPONENT(SmallChargingManager)

void DayChargingManager::shown()
{
    SendPageJumpManager::SendPageJump("充值好礼");
    GiftCenterRecord::onChange.forget(*this);
    GiftCenterRecord::onChange.listen(*this, [this] { RefreshUI(); });
    RefreshUI();
}

void DayChargingManager::RefreshUI()
{
    remainDay->runUntil(GiftCenterRecord::GetEndTime());
    awards->fill<Milestone>(awardArray, [](Milestone &stop, const Award &award, int index) {
        stop.show(text("day_charge_need", award.needPay), award.item, award.count,
                  claimState(isReached(index), isClaimed(index)));
    });
    const int paid = GiftCenterRecord::GetTodayPay();
    const auto next =
        std::ranges::find_if(awardArray, [=](const Award &award) { return award.needPay > paid; });
    const int goal = next == std::end(awardArray) ? std::rbegin(awardArray)->needPay : next->needPay;
    progress->set(text("day_charge_so_far", paid, goal));
    awards->get<Road>()->reach(partOfSteps(awardArray, &Award::needPay, paid));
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
    GiftCenterRecord::onChange.forget(*this);
    GiftCenterRecord::onChange.listen(*this, [this] { RefreshUI(); });
    RefreshUI();
}

void SmallChargingManager::RefreshUI()
{
    packs->fill<SmallPackRow>(std::size(itemIds), [](SmallPackRow &row, int pack) {
        constexpr const char *pictures[] = {"teapot", "basket", "cake", "gold-hoard"};
        const Offer offer = offerOf(pack);
        row.picture->setSprite(pictures[pack]);
        row.goods->showGoods(offer.goods);
        row.packName->set(text("small_pack_" + toText(pack)));
        row.vip->set(text("small_pack_vip", vipNeeded[pack]));
        row.vip->object().parent()->setActive(!CheckVIP(pack));
        row.price->showWords(offer.price(), CheckVIP(pack) ? Sprite() : Sprite("mark-lock"));
        const auto button = row.price->object().parent();
        button->setActive(!isBought(pack));
        setReady(*button, CheckVIP(pack));
        row.buyButtonMask->setActive(isBought(pack));
        row.buyButtonRedPoint->setActive(!isBought(pack));
    });
}
