#include "app/wiring/wiring.h"
#include "data/clock/time_data_manager.h"
#include "economy/purchases/charge_goods.h"
#include "economy/purchases/pay_manager.h"
#include "engine/media/web_view.h"
#include "features/daily/welfare/welfare.h"
#include "features/events/activity_system.h"
#include "features/events/daily_tasks.h"
#include "features/events/event_odds.h"
#include "features/events/event_offers.h"
#include "features/events/festival_draws.h"
#include "features/events/festival_gifts.h"
#include "features/events/hero_event.h"
#include "features/events/holidays.h"
#include "features/events/lucky_draw.h"
#include "features/events/timed_gifts.h"
#include "features/hometown/airport_missions.h"
#include "features/legends/kavro.h"
#include "features/modes/chase/chase.h"
#include "features/modes/guard/guard.h"
#include "features/modes/prison/prison.h"
#include "features/modes/tower/tower.h"
#include "features/modes/world_boss/world_boss.h"
#include "features/results/fight_tasks.h"
#include "framework/notice/notices.h"
#include "sdk/domestic/l_qorvane.h"
#include "shell/hub/services.h"
#include "shell/main_menu/menu_rows.h"
#include "stand_in/publisher/servers.h"
#include "ui/events/hero_event_window.h"
#include "windows/ui_manager_base.h"

namespace events {

static void listenToDeeds()
{
    PayManager::charged.listen([](int amount) {
        FestivalRebate::CheckPay(amount);
        PayingDays::SaveChargeDayCount();
    });
    ChargeGoods::loginTierBought.listen(SevenDayLoginManager::SetHigh);
    Offers::ofFeatures.push_back(EventOffers::all);

    ItemsManager::paid.listen([](const ItemsManager::Spending &paid) {
        if (paid.item == Currencies::Energy)
            Festivals::CheckPower(paid.count);
    });
    ItemsManager::diamondsSpent.listen([](int today) {
        DiamondReturn::UpdateLoginDayNum(); // or, after midnight, it would overwrite yesterday's
        if (DiamondReturn::IsInSpringFestival())
            DiamondReturn::SetConsumDiamond(DiamondReturn::loginDays(), today);
    });
    FightTasks::heroTask.listen(
        [](int kind, const auto &heroes) { HeroKavroManager::CompleteHeroTask(HerotaskType(kind), heroes); });
}

static void listenToCalendar()
{
    LQorvane::OnGotPackageListData.listen(Festivals::GetActivityTime);
    Festivals::begun.listen([](const Period &last) {
        DiamondReturn::ClearData();
        LuckyDrawActivityDataManager::ClearData();
        SevenDayLoginManager::beginFestival(last);
    });
    Wiring::everyDay[DailyReset::LuckyBag] = LuckyBags::ClearData;
    Wiring::everyDay[DailyReset::RedPackets] = RedPackets::ClearData;
    Wiring::everyDay[DailyReset::FestivalTime] = Festivals::GetActivityTime;
    TimeDataManager::newDay.listen([] { onChange(); });

    TimeDataManager::trusted.listen(ActivitySystem::GetGetActivityList);
    LanguageSwitch::OnChangeLanguage.listen(ActivitySystem::GetGetActivityList);
    ActivitySystem::listed.listen([] {
        HubServices::activitySites.clear();
        for (const ActivityClass &activity : ActivitySystem::activityList)
            HubServices::activitySites.push_back(activity.site);
        onChange();
    });
}

static void enterDots()
{
    using enum EnumFestivalActivity;
    Festivals::dots = {
        {充值返利, FestivalRebate::CanShowRedpoint},
        {钻石转盘, DiamondWheel::CanShowRedpoint},
        {限时连充, PayingDays::CanShowRedpoint},
        {节日红包, RedPackets::CanShowRedpoint},
        {许愿, WishTokens::CanShowRedpoint},
        {每日许愿, DailyWish::CanShowRedpoint},
        {星穹夺宝, LuckyDrawActivityDataManager::ShowRedDot},
        {七日登录, SevenDayLoginManager::IsHaveReceive},
        {登录送礼, LoginGifts::ShowDayLoginRedPoint},
        {周年蛋糕, FestivalCake::ShowCakeRedPoint},
        {特惠礼包, FestivalPacks::ShowpackRedPoint},
        {周年许愿, FestivalWishes::ShowWishRedPoint},
    };
    Welfare::dots[WELFARE_ENUM::在线有礼] = OnlineAward::CanShowRedpoint;
    Welfare::dots[WELFARE_ENUM::每日福利] = DayWelfare::CanShowRedpoint;
    onChange.listen([] { Welfare::onChange(); }); // which the main menu hears, too
}

static void fillMenu()
{
    using enum MenuFact;
    MenuRows::facts[FestivalRuns] = Festivals::HaveActivity;
    MenuRows::facts[FestivalDot] = Festivals::CanShowRedDot;
    MenuRows::facts[HeroEventRuns] = HeroKavroManager::IsOpenActivity;
    MenuRows::facts[HeroEventDot] = [] {
        return HeroKavroManager::IsHaveCanReceiveTarget() || HeroKavroManager::isHaveCanReceiveTaskData();
    };
    MenuRows::facts[ActivitiesListed] = ActivitySystem::HaveActivity;
    MenuRows::facts[DailyTaskDot] = DailyTasks::CanShowRedpoint;
    MenuRows::festival = [] { return Festivals::CurActivity; };

    MenuRows::duties[MenuDuty::CountLoginDay] = SevenDayLoginManager::SetTime;
    MenuRows::duties[MenuDuty::LuckyBagBlessing] = LuckyBags::DailyAddBless;
    MenuRows::duties[MenuDuty::DiamondReturnLogin] = DiamondReturn::UpdateLoginDayNum;
}

static void askModes()
{
    using Tower = FCTDataManager;
    DailyTasks::modes[DailyMode::Tower] = {Tower::GetUnPassedLevel, Tower::winsOfDay, Tower::CanShowRedpoint};
    DailyTasks::modes[DailyMode::Guard] = {Guard::GetRemainTimes, DailyTasks::guardAllowance,
                                           Guard::CanShowRedpoint};
    DailyTasks::modes[DailyMode::HeroTrial] = {KavRoTries::GetAllRemainTimes, DailyTasks::trialAllowance,
                                               KavRoTries::CanShowRedpoint};
    DailyTasks::modes[DailyMode::Chase] = {Chase::GetTodayRemainCount, Chase::GetAllNums,
                                           Chase::CanShowRedpoint};
    DailyTasks::olderModes = {
        {DailyMode::Tower, {Tower::GetUnPassedLevel, Tower::GetOpenLevel, {}}},
        {DailyMode::Guard, {Guard::GetRemainTimes, [] { return 1; }, {}}},
        {DailyMode::Airport, {AirportMissions::GetUnStartNums, AirportMissions::GetAllTimes, {}}},
    };

    WebView::read = stand_in::Servers::webPage;
    ActivitySystem::drawn = stand_in::Servers::banner;
    ActivitySystem::towerFloor = Tower::GetMaxScene;
    ActivitySystem::guardRuns = Guard::todayPolice;
    ActivitySystem::prisonRuns = Prison::GetTodayPrison;
    ActivitySystem::worldBossFights = WorldBoss::todayFightNum;
}

static void enterSources()
{
    ItemsManager::sources[2208] = [] {
        if (!HeroKavroManager::IsOpenActivity())
            return toast("vmpr_65");
        HeroActivityPanel::GetInXnIndex = HeroActivityPanel::DeluxePack;
        UIManagerBase::Instances->leaveFor(PanelName::HeroActivityPanel);
    };
}

static const Wiring wiring(WiredFeature::Events, [] {
    listenToDeeds();
    listenToCalendar();
    enterDots();
    fillMenu();
    askModes();
    OddsTable::owners[EventOdds::LuckyDraw] = EventOdds::ofLuckyDraw;
    OddsTable::owners[EventOdds::DailyWishBoard] = EventOdds::ofDailyWish;
    OddsTable::owners[EventOdds::Bags] = EventOdds::ofLuckyBags;
    enterSources();
});

}
