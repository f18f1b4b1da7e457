#include "app/wiring/wiring.h"
#include "data/clock/time_data_manager.h"
#include "data/tables/rows/events.h"
#include "economy/purchases/charge_goods.h"
#include "engine/store/preferences.h"
#include "features/daily/achievements/achievement_data_manager.h"
#include "features/daily/mail/heart_beat_manager.h"
#include "features/daily/mail/mail_system.h"
#include "features/daily/medal/medal_data_manager.h"
#include "features/daily/seven_days/seven_day_data_manager.h"
#include "features/daily/welfare/sign_in.h"
#include "features/daily/welfare/welfare.h"
#include "features/results/fight_tasks.h"
#include "features/stages/sweeps.h"
#include "framework/core/state.h"
#include "framework/notice/tips_window.h"
#include "framework/text/text.h"
#include "inventory/inventory_events.h"
#include "inventory/items_manager.h"
#include "inventory/stages/stage_drops.h"
#include "sdk/common/open_requests.h"
#include "sdk/overseas/tvxsdk.h"
#include "shell/hub/default_sdk_inf_impl.h"
#include "shell/hub/services.h"
#include "shell/main_menu/menu_rows.h"
#include "stand_in/publisher/servers.h"
#include "ui/daily/achievement_manager.h"
#include "ui/main_menu/main_panel_manager.h"

namespace daily {
using Achievements = AchievementDataManager;
using Week = SevenDayDataManager;
using Gear = InventoryEvents::Gear;

// --- What the player does

static void countQuality(Gear gear, int quality, bool send)
{
    switch (gear) {
    case Gear::Equipment:
        return Achievements::CountEquipmentQualityNumber(quality, send);
    case Gear::Rune:
        return Achievements::CountRuneQualityNumber(quality);
    case Gear::Zecter:
        return Achievements::CountZecterQualityNumber(quality);
    case Gear::Card:
        return Achievements::CountCardQualityNumber(quality);
    }
}

static void countMade(Gear gear, int quality, bool send)
{
    countQuality(gear, quality, send);
    switch (gear) {
    case Gear::Equipment:
        return Achievements::CountEquipmentNumber(send);
    case Gear::Rune: // only a blessing makes one
        Achievements::FinishIntensify(Achievements::Bless);
        return Achievements::CountRuneNumber();
    case Gear::Zecter:
        return Achievements::CountZecterNumber();
    case Gear::Card:
        return Achievements::CountCardNumber();
    }
}

static void countObtained(Gear gear, int quality)
{
    using enum EquipTaskType;
    static constexpr EquipTaskType tasks[] = {EquipmentObtained, RuneObtained, ZecterObtained, CardObtained};
    Week::CompleteEquipTask(tasks[size_t(gear)], quality);
}

// Equipment was melted into a better piece, runes became one, or a zecter or a card got a star.
static void countRaised(Gear gear, int quality, bool isForTasks)
{
    countQuality(gear, quality, true);
    if (isForTasks)
        countObtained(gear, quality);
}

static void countLevels(Gear gear, int quality, int times)
{
    if (gear == Gear::Rune)
        Week::CompleteEquipTask(EquipTaskType::RuneUpgraded, quality, times);
    if (gear == Gear::Zecter)
        Week::CompleteEquipTask(EquipTaskType::ZecterUpgraded, quality, times);
    if (gear != Gear::Equipment)
        return;
    Achievements::CountEquipmentLevelUpTimes(times);
    for (int i = 0; i < times; ++i)
        Achievements::FinishIntensify(Achievements::Strengthen);
}

static void countStoryWin(int mapId)
{
    Achievements::CountStoryMode();
    Achievements::FinishLevel(Deed::Story, mapId);
}

static void listenToDeeds()
{
    InventoryEvents::made.listen(countMade);
    InventoryEvents::obtained.listen(countObtained);
    InventoryEvents::raised.listen(countRaised);
    InventoryEvents::levelled.listen(countLevels);
    InventoryEvents::heroGrew.listen([](int, int) { Week::CompleteHeroTask(); });
    ItemsManager::spentForTask.listen(Week::CompleteConsumeTask);

    StageDrops::stageFinished.listen(countStoryWin);
    Sweeps::runCompleted.listen(Achievements::CountStoryMode);
    FightTasks::sevenDayTask.listen(
        [](int mapType, int mapId) { Week::CompleteTask(MapTypeEnum(mapType), mapId); });
    FightTasks::prisonCleared.listen(Achievements::CountFinishPrisionTimes);
    FightTasks::towerCleared.listen(Achievements::CountFinishFCTowerTimes);
    FightTasks::prisonTried.listen([] { Achievements::FinishLevel(Deed::Prison, 0); });
    FightTasks::towerTried.listen([] { Achievements::FinishLevel(Deed::Tower, 0); });
    MedalDataManager::InitMedalTaskEvent();
}

// --- The ways here

static void fillMenu()
{
    using enum MenuFact;
    MenuRows::facts[AchievementDot] = [] { return Achievements::CheckAch(true, 0); };
    MenuRows::facts[JourneyGoesOn] = [] { return !Achievements::IsEndJoureny(); };
    MenuRows::facts[JourneyHeroChosen] = [] { return Achievements::GetSelectHeroId() != 0; };
    MenuRows::facts[JourneyStepReached] = [] {
        const auto step = Achievements::getCurrentHeroJourney();
        return step && step->isReached;
    };
    MenuRows::facts[SevenDaysRun] = Week::ActivityInTime;
    MenuRows::facts[SevenDaysDot] = Week::isAnythingDue;
    MenuRows::facts[WelfareCenterDot] = Welfare::CanShowRedDot;
    MenuRows::facts[SignInDot] = [] {
        return TimeDataManager::isServerTime &&
               (WeekSignIn::CanShowRedpoint() || MonthSignIn::CanShowRedpoint());
    };

    MenuRows::duties[MenuDuty::CheckJourney] = Achievements::CheckHeroJourney;
    MenuRows::duties[MenuDuty::OpenSevenDays] = Week::OpenSevenDayPanel;
    MenuRows::duties[MenuDuty::ReadMedals] = MedalDataManager::GetConfigs;
    MenuRows::duties[MenuDuty::CheckMedalTime] = MedalDataManager::CheckMedalTime;

    Welfare::dots[WELFARE_ENUM::七日签到] = WeekSignIn::CanShowRedpoint;
    Welfare::dots[WELFARE_ENUM::每月签到] = MonthSignIn::CanShowRedpoint;
    Welfare::onChange.listen(MainPanelManager::UpdateRedPoint);
}

// Not while the save may still be replaced, and not in a fight, which the goods' window would cover.
static void settleRequests()
{
    if (TVXSDK::OnTVXMissOrderEvent.isHeard() && !preferences().isHandedOver() && !HubState::isInGame)
        OpenRequests::due();
}

static const Wiring wiring(WiredFeature::Daily, [] {
    Wiring::everyDay[DailyReset::Achievements] = Achievements::ClearData;
    Wiring::everyWeek[WeeklyReset::MedalTasks] = MedalDataManager::ResetMedalTask;
    listenToDeeds();
    fillMenu();

    HubServices::achievementsDue.listen(Achievements::CheckAchievement);
    TipsWindow::achievementAnswered.listen([](bool) {
        AchievementManager::IsFromAchievent = true;
        Achievements::setShowComplete();
    });
    ChargeGoods::medalAdvanced.listen(
        [](bool isSuper) { isSuper ? MedalDataManager::SuperAdvance() : MedalDataManager::NormalAdvance(); });
    ChargeGoods::medalExpBought.listen(MedalDataManager::AddPaidExp);
    Offers::ofFeatures.push_back(Week::expOffers);

    HeartBeatManager::gotMail.listen([](const std::string &content) {
        MailSystem::GetSeverMailList(content);
        settleRequests();
    });
    MenuRows::duties[MenuDuty::SettleRequests] = settleRequests;
    OpenRequests::due.listen(MailSystem::settleRequests);
    stand_in::Servers::translate = text;
    MailNews::countUnread = MailSystem::GetNotReadMailNum;
    DefaultSDKInfImpl::commands[DefaultSDKInfImpl::NoMail] = MailSystem::DelteAllMail;
});

}
