#include "features/daily/welfare/sign_in.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/events.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/store/preferences.h"
#include "features/daily/welfare/welfare.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/roster.h"
#include "sdk/common/player_utils.h"
#include <algorithm>

static DateTime oldSignInDate(const std::string &text)
{
    return DateTime::parse(text).value_or(DateTime());
}

// --- The first seven days

int WeekSignIn::claimedDays()
{
    return std::clamp(Welfare::GetSevenDayNum(), -1, days - 1) + 1;
}

bool WeekSignIn::CheckCanGetAward()
{
    return HaveRemainSignInAward() && !daily::isToday(Welfare::GetSevenDayDate());
}

bool WeekSignIn::claim()
{
    if (!CheckCanGetAward())
        return false;
    const int day = claimedDays();
    Welfare::SetSevenDayData(day, TimeDataManager::NowTime());
    return SetAward(day);
}

GoodsInfo WeekSignIn::rewardOf(int day)
{
    constexpr int fragments = 2008; // of the hero
    const GoodsInfo reward(rewardName.at(size_t(day)), RewardNum.at(size_t(day)));
    const bool isHere = day == heroDay && HeroRoster::Instance().IsOwnRole(reward.Type);
    return isHere ? GoodsInfo(fragments, 8) : reward;
}

bool WeekSignIn::SetAward(int day)
{
    const GoodsInfo reward = rewardOf(day);
    if (day == heroDay && reward.Type == rewardName[heroDay]) {
        HeroRoster::Instance().RoleActivation(reward.Type, 1, 1);
        return true;
    }
    daily::handOver({reward}, OUTPUTTYPE::游戏内活动);
    return false;
}

int WeekSignIn::GetOldNum()
{
    return preferences().getInt(SaveSignInKey, -1);
}

DateTime WeekSignIn::GetOldDate()
{
    return oldSignInDate(preferences().getString(SaveSignInGetDateKey));
}

// --- Each month

int MonthSignIn::gotNum()
{
    const bool isThisMonth = Welfare::GetMonthLastMonth() == TimeDataManager::NowTime().month();
    return isThisMonth ? std::clamp(Welfare::GetMonthGetNum(), 0, MaxDay) : 0;
}

bool MonthSignIn::CheakCanGetAward()
{
    return gotNum() < MaxDay && (gotNum() == 0 || !daily::isToday(Welfare::GetMonthDate()));
}

bool MonthSignIn::isVipDouble()
{
    return VipTowerSys::VipLevel() > 1;
}

daily::Goods MonthSignIn::goodsOfDay(int day, int factor)
{
    if (size_t(day) >= DataManager::loginItem.size())
        return {};
    const LoginItem &row = *DataManager::loginItem[size_t(day)];
    return daily::goodsOf(row.GoodsId, row.GoodsNum1, factor);
}

static int todaysFactor = 0; // of the last claim in this run

static void signInToday(int factor, OUTPUTTYPE source)
{
    if (!MonthSignIn::CheakCanGetAward())
        return;
    todaysFactor = factor;
    const int day = MonthSignIn::gotNum();
    MDebug::LogError(day);
    const DateTime now = TimeDataManager::NowTime();
    Welfare::SetMonthSignData(day + 1, now, now.month());
    daily::handOver(MonthSignIn::goodsOfDay(day, factor), source);
}

void MonthSignIn::claim()
{
    signInToday(isVipDouble() ? 3 : 1, OUTPUTTYPE::游戏内活动);
}

void MonthSignIn::claimAfterVideo()
{
    constexpr int doubled = 2;
    if (CheakCanGetAward())
        return signInToday(doubled, OUTPUTTYPE::特殊广告);
    if (const int missing = doubled - todaysFactor; missing > 0) {
        todaysFactor = doubled;
        daily::handOver(goodsOfDay(gotNum() - 1, missing), OUTPUTTYPE::特殊广告);
    }
}

int MonthSignIn::GetOldNum()
{
    return LPlayerUtils::GetInt(LPlayerUtils::GetSavedImei() + "saveSignInTwentyOneDay", 0);
}

DateTime MonthSignIn::GetOldDate()
{
    return oldSignInDate(MPlayerPrefs::GetString("saveSignInTwentyOneLastDay"));
}

int MonthSignIn::GetOldMonth()
{
    return MPlayerPrefs::GetInt("saveSignInTwentyOneLastMonth");
}
