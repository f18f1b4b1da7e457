#include "ui/main_menu/main_panel_manager.h"
#include "data/clock/daily.h"
#include "data/save/profile.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/core/time.h"
#include "engine/tween/tween.h"
#include "framework/battle/game_manager.h"
#include "framework/core/m_debug.h"
#include "framework/notice/tips_window.h"
#include "inventory/heroes/roster.h"
#include "inventory/logs/send_data.h"
#include "sdk/overseas/tvxsdk.h"
#include "shell/hub/due_tutorials.h"
#include "shell/hub/ui_game_manager.h"
#include "shell/main_menu/menu_gates.h"
#include "shell/main_menu/menu_videos.h"
#include "ui/heroes/hero_args.h"
#include "ui/kit/kit.h"
#include "ui/main_menu/open_n_funtion_manager.h"
#include "ui/main_menu/town.h"
#include "windows/ui_manager_base.h"

WINDOW(MainPanelManager, MainPanel)

// The two lists stand here, since many windows include the header.
const FieldTable &MainPanelManager::fields() const
{
#define LISTED(...) FieldTable(#__VA_ARGS__, this, __VA_ARGS__)
    static const FieldTable table = LISTED(
        isTest, town, HeadImage, headBoxBG, FestivalImg, Name, Level, vipLevel, cdText1, cdText2, EXP,
        headButton, ActivityScroll, pointKavro, pointInfinityChallenge, rankPanelButton, FestivalButton,
        HerotargetBtn, sevenDayBtn, activityIcon, tournament, firstChargeObject, ilvaneOffer, dailyTaskButton,
        dailyADUI, chargeRebates, BtnJoureny, subGiftBtn, facebookBtn, androidOnly, androidOnly2, iosOnly,
        signPebbleButton, signOppoButton, membersGiftButton, giftCenterDot, welfareCenterDot, dailyTaskRedDot,
        teamPanelRedDot, backpackRedDot, festivalRedPoint, MeridianDot, vipRedPoint, ShopHint, AchHint,
        HerotargetRedpoint, JourenyHint, subgiftRedPoint, signInDot, rankingsDot, sevenDaysDot, newUnionTip,
        newSkinTip, chatOpens, unionOpens, More, MoreOffers, offersDot, TutorialUITrigger, DuanWuSp, SummerSp,
        NationalDaySp, newYearSp, springFestivalSp, MayDaySp);
#undef LISTED
    return table;
}

std::span<const Operation> MainPanelManager::operations() const
{
    using Self = MainPanelManager;
    static const Operation all[] = {FOR_EACH(
        OPERATION_ROW, ThisReturn, AutoPopUpDaySign, ShowActivityButton, ShowActivityButton2,
        ShowPebbleButton, ShowMembersGiftButton, ShowNewSKinTip, ClickChioceHeadImg, BtnOfOpenKavRoMain,
        BtnOfOpenInfinityChallenge, BtnOfOpenWelfareCenter, BtnOfOpenGiftCenter, BtnOfDayCharging,
        BtnToChargingGift, BtnOf136Charging, BtnToChargingDouble, BtnOfOpenDailyTask, BtnOfShowActivity,
        BtnOpenIlvaneGift, BtnOfFirstCharge, BtnOpenHeroTarget, BtnToFestivalActivityCenter,
        BtnOfToMembersGift, BtnOfToIOSLengendGift, BtnOfToPebble, BtnOfEnterMeridianAdGift,
        BtnOfEnterDailyADGift, ShowAdGiftWindow, ShowADgoodsWindow, ShowFiveStar, OpenSubScriber, GotoPVP,
        GotoPlot, BtnGoHeroMapPanel, BtnGoShopPanel, BtnOfDayWelfare, OpneHerosHeroTourism, BtnOfOpenSevenDay,
        BtnOfShowRankList, BtnOfToOppo, OnButtonClickFaceBookGroup, BtnOfFreeGold, BtnOfFreeDiamond,
        BtnForJiangsheng, EnterPVPModle, ShowChatwindow, CloseChatwindow, BtnOfOpenUnionScene,
        BtnOfOpenSearchUnion, BtnOfHomeEnter, teach22, Teach_gonghui1, StartHomeTeach, ToPlayTutorial, Test,
        BtnAddExp, EnterTutorial, DeleteKey, BtnOfShowDock, EnterPlotModle, SaveNewSkinTip, FoldOffers)};
    return all;
}

// --- Shown and hidden

namespace {
// The back key waits while one lives, also when something goes wrong meanwhile.
struct MenuSetUp {
    MenuSetUp() { GameManager::Instance().isLoading = true; }
    ~MenuSetUp() { GameManager::Instance().isLoading = false; }
};
} // namespace

void MainPanelManager::_OnEnable()
{
    const MenuSetUp settingUp;
    town->enter(isTest);

    HubServices::IsOpenActivityWindow(1);
    SceneChanges::SetCover_MainMask(false);
    if (HubState::ConsumeAndSetting)
        HubState::ConsumeAndSetting->setActive(true);
    HubServices::SetReturnButton(false);
    UIManagerBase::Instances->CleanUIPanel();
    HeroRoster::Instance().fightRoleList = LineUp::ToPlayRole;
    MenuRows::run(MenuDuty::CountLoginDay); // not only for a new menu: the game may stay open overnight
    MenuRows::run(MenuDuty::ReadMedals);

    lastWayBack = Time::sinceStart;
    // It lies where other windows have their way back: a second press on that must not land here.
    headButton->setInteractable(false);
    DelayAction(1, [this] { headButton->setInteractable(true); });
    RefreshUIText();
    whileShown(PlayerHeadArgs::chosen, RefreshUIText);
    whileShown(VipTowerSys::OnVipUpgradeEvent, [] { RefreshVipLevel(), UpdateRedPoint(); });
    showChannelButtons();
    whileShown(TimeDataManager::newDay, RefreshSubGiftBtn);
    invokeEvery("ShowActivityButton", 0, 20);
    invokeEvery("ShowActivityButton2", 10, 20);

    DueTutorials::start();
    IsExistence = true;
    IsMainPanel = newsWait = true;
    ShowJourenyHint();
    greet();
}

// What comes up by itself, and what the features do once for each showing.
void MainPanelManager::greet()
{
    town->LightVariation();
    if (!OpenMianAds() && !HubServices::isSpecialChannel())
        OpenFirstActivity();
    SendData::SendDatas(10);
    MenuRows::run(MenuDuty::LuckyBagBlessing);
    MenuRows::run(MenuDuty::DiamondReturnLogin);
    TVXSDK::ShowAdAndVideo(1, [](auto...) {});
    MenuRows::run(MenuDuty::PushVideoGift);
    MenuRows::run(MenuDuty::CheckMedalTime);
    MenuRows::run(MenuDuty::SettleRequests);
    const bool isFirstDay = TimeDataManager::GetTotalGameDay() < 1; // the button's red point is enough
    if (haveCome && !isFirstDay && !UIManagerBase::Instances->JudgeHavePopUpWindow())
        AutoPopUpDaySign();
}

void MainPanelManager::_OnDisable()
{
    cancelInvoke();
    town->leave();
    MoreOffers->setActive(false); // they lie over the town
    HubServices::SetReturnButton(true);
    IsExistence = false;
}

// Who closes one window after the other with the back key stops in town.
void MainPanelManager::ThisReturn()
{
    constexpr double run = 0.45; // the longest time between two presses of one run
    const bool isInRun = Time::sinceStart - std::exchange(lastWayBack, Time::sinceStart) < run;
    if (MoreOffers->isActive())
        return FoldOffers();
    if (isInRun)
        return;
    MDebug::Log(222);
    UIGameManager::Instance().start(SceneChanges::ToCover());
}

void MainPanelManager::OpenAllTrigger(bool open)
{
    if (Self)
        for (const Ref<Object> &trigger : Self->TutorialUITrigger)
            trigger->setActive(open);
}

void MainPanelManager::RefreshUIText()
{
    if (!Self)
        return;
    const PlayerData &player = PlayerDataManager::Instance().Player;
    const int need = PlayerDataManager::GetLevelUpExp(player);
    Self->HeadImage->setSprite(HubDisplays::RoleIcon[player.icon]);
    Self->headBoxBG->setSprite(HubDisplays::headBoxSprite(VipTowerSys::GetCurrentVipInfo().headBox));
    Self->Name->set(PlayerDataManager::Instance().Player.PlayerName);
    Self->Level->set(text("kit_level", player.Level));
    Self->EXP->showPart(need > 0 ? float(player.Exp) / float(need) : 1);
    Self->vipLevel->set(toText(VipTowerSys::VipLevel()));
}

// --- What time changes

static void showWait(const FreeVideo &video, Text &label)
{
    const std::string left = video.cooldownText();
    label.object().setActive(!left.empty());
    label.set(left);
}

void MainPanelManager::frame()
{
    if (ArchiveState::returnUpdate)
        return;
    town->ClickModel();
    if (!isShown()) // a building has led elsewhere
        return;
    // What was collected in a pop-up has no red point any more, and some gifts wait from a certain minute on.
    const bool isCovered = UIManagerBase::Instances->GetPopOpenPanel() != Null;
    const bool isUncovered = std::exchange(wasCovered, isCovered) && !isCovered;
    if (isUncovered)
        lastWayBack = Time::sinceStart;
    if (!isCovered && std::exchange(newsWait, false) && OpenNFuntionManager::isDue())
        open(OpenNewFunctions_Window);
    const int minute = TimeDataManager::NowTime().minute();
    if (std::exchange(markedAt, minute) != minute || isUncovered)
        SetRedPoint();
    if (const float x = ActivityScroll->localPosition().x; std::abs(x) > 40) {
        pointKavro->setActive(x > 0);
        pointInfinityChallenge->setActive(x < 0);
    }
    showWait(FreeVideo::gold, *cdText1);
    showWait(FreeVideo::diamonds, *cdText2);
}

void MainPanelManager::slideBanners(float x)
{
    Tween::moveToX(*ActivityScroll, x, 1);
}

// --- Pop-ups beside the queue

bool MainPanelManager::OpenMianAds()
{
    constexpr MenuVideo openingVideo{VideoPosEnum::开场视频, VideoPosEnumAndroid::开场视频};
    if (ShowCount > 0 || TutorialState::TutorialPlaying)
        return false;
    if (MenuRows::holds(MenuFact::OpeningVideoPlayed) || !openingVideo.canWatch())
        return false;
    if (const PanelName popUp = UIManagerBase::Instances->GetPopOpenPanel(); popUp != Null) {
        MDebug::Log("关闭前面打开界面");
        HidePanel(popUp);
    }
    UIManagerBase::Instances->greetWith(AdsMain_Window);
    ++ShowCount;
    return true;
}

void MainPanelManager::AutoPopUpDaySign()
{
    static constexpr DayStamp offered("SaveFirst");
    if (offered.isToday() || !MenuRows::holds(MenuFact::SignInDot) || TutorialState::TutorialPlaying)
        return;
    open(SignInAward_Window);
    offered.set();
}
