/*
 * Decides when gifts for time played and gifts at mealtimes are due, and hands them out. Welfare
 * keeps what was claimed; both claim methods check again, record the claim there and only then
 * give the reward.
 */
#include "features/events/timed_gifts.h"
#include "data/clock/time_data_manager.h"
#include "economy/vip/vip_tower_sys.h"
#include "features/daily/welfare/welfare.h"
#include <algorithm>

int OnlineAward::nextTier()
{
    // With -1 as the last claimed tier the next is 0; with 4 it is 5, which equals tiers.
    return std::clamp(Welfare::GetOnlineGotId(), -1, tiers - 1) + 1;
}

float OnlineAward::secondsLeft()
{
    const float today = TimeDataManager::Instance().TodayTotalGameTime,
                claimedAt = Welfare::GetOnlineTotalTime();
    const float played = claimedAt <= today ? today - claimedAt : today; // else it was on another device
    // Tier 1 needs 1200 seconds: 900 played today and a claim at 300 leave 600.
    return nextTier() < tiers ? float(GoodsTime[nextTier()] * 60) - played : 0;
}

GoodsInfo OnlineAward::giftOf(int tier) const
{
    return {GoodsID.at(size_t(tier)), GoodsNum.at(size_t(tier)) * (VipTowerSys::VipLevel() > 0 ? 2 : 1), 1};
}

void OnlineAward::claim(int tier) const
{
    if (tier != nextTier() || !CanShowRedpoint())
        return;
    Welfare::SetOnlineData(tier, TimeDataManager::Instance().TodayTotalGameTime);
    events::reward({giftOf(tier)});
}

DayWelfare::TIME_STATE DayWelfare::IsRightTime(bool noon)
{
    const TimeSpan time = events::now().timeOfDay();
    const Meal meal = mealOf(noon);
    // Both bounds belong to the meal: 14:00:00 sharp still counts at noon.
    return time < TimeSpan(0, meal.from, 0, 0)    ? 尚未开始活动
           : time > TimeSpan(0, meal.until, 0, 0) ? 活动已结束
                                                  : 可以领取;
}

bool DayWelfare::isClaimed(bool noon)
{
    return (noon ? Welfare::GetNoonState() : Welfare::GetNightState()) == 1;
}

void DayWelfare::claim(bool noon)
{
    if (!isDue(noon))
        return;
    Welfare::SetDayWelfareData(noon);
    events::reward({mealOf(noon).gift});
}

bool DayWelfare::CanShowRedpoint()
{
    return TimeDataManager::isServerTime && (isDue(true) || isDue(false));
}
