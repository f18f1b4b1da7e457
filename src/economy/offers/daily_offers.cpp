/*
 * Grants the awards for what was paid today and sells the small packs. Both keep their marks in
 * GiftCenterRecord, which clears them on a new day as it is read, so nothing here compares dates.
 * Claiming grants the goods and then sets the mark; a pack is marked from the callback given to
 * sellOffer.
 */
#include "economy/offers/daily_offers.h"
#include "data/clock/time_data_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/vip.h"
#include "economy/offers/gift_center_record.h"
#include "economy/vip/vip_tower_sys.h"
#include "framework/notice/notices.h"
#include "inventory/grants/grants.h"

// --- Awards for paying

int DayCharging::GetRemainMinutes()
{
    return GiftCenterRecord::minutesUntil(GiftCenterRecord::GetEndTime());
}

bool DayCharging::isReached(int award)
{
    // Awards don't use the sum up: 40 paid reaches those for 10, 20 and 40.
    return GiftCenterRecord::GetTodayPay() >= awardArray[award].needPay;
}

bool DayCharging::isClaimed(int award)
{
    return GiftCenterRecord::GetGetList().at(size_t(award)) == 1;
}

bool DayCharging::claim(int award)
{
    if (isClaimed(award) || !isReached(award))
        return false;
    Grants::AddAllData(awardArray[award].item, awardArray[award].count, OUTPUTTYPE::游戏内活动);
    GiftCenterRecord::SetGetList(award);
    return true;
}

bool DayCharging::CanShowRedpoint()
{
    // Time left is the same for all awards, so the first one open to claim settles the answer.
    for (int award = 0; TimeDataManager::isServerTime && award < int(std::size(awardArray)); ++award)
        if (isReached(award) && !isClaimed(award))
            return GetRemainMinutes() > 0;
    return false;
}

// --- Small packs

Offer SmallCharging::offerOf(int pack)
{
    // Packs, itemIds and table rows share one order, and moving any of them would mix up the
    // goods.
    const GiftVIPInfo &row = *DataManager::giftVIPInfo[size_t(pack)];
    Offer offer{itemIds[pack]};
    for (size_t i = 0; i < row.Goods1.size(); ++i)
        offer.goods.emplace_back(row.Goods1[i], row.Goods1num.at(i), 1);
    return offer;
}

bool SmallCharging::CheckVIP(int pack)
{
    return VipTowerSys::VipLevel() >= vipNeeded[pack];
}

bool SmallCharging::isBought(int pack)
{
    return GiftCenterRecord::GetPayState().at(size_t(pack)) == 1;
}

void SmallCharging::buy(int pack)
{
    if (isBought(pack))
        return toast("rvo_154");
    if (!CheckVIP(pack))
        return toast("qy_gift_17");
    sellOffer(offerOf(pack), [pack](const OfferReceipt &) { RecordPayOnPayFailed(pack); });
}

void SmallCharging::RecordPayOnPayFailed(int index)
{
    GiftCenterRecord::SetPayState(index);
}

bool SmallCharging::CanShowRedPoint()
{
    // One unbought pack is enough, even if the VIP level is too low for it.
    return TimeDataManager::isServerTime && std::ranges::count(GiftCenterRecord::GetPayState(), 0) > 0;
}
