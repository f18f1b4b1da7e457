// The main menu's red points, and its buttons that come and go.
#include "data/save/m_player_prefs.h"
#include "economy/offers/memberships.h"
#include "engine/store/preferences.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/roster.h"
#include "inventory/window_pages.h"
#include "sdk/common/server_params.h"
#include "sdk/overseas/tvxsdk.h"
#include "sdk/pay/month_gift.h"
#include "shell/hub/ui_game_manager.h"
#include "shell/main_menu/menu_gates.h"
#include "shell/main_menu/menu_rows.h"
#include "ui/kit/kit.h"
#include "ui/main_menu/main_panel_manager.h"
#include "ui/main_menu/town.h"

namespace {
struct FeatureMark {
    Ref<Object> MainPanelManager::*object;
    MenuFact fact;
};
} // namespace

static constexpr FeatureMark featureMarks[] = {
    {&MainPanelManager::HerotargetBtn, MenuFact::HeroEventRuns},
    {&MainPanelManager::sevenDayBtn, MenuFact::SevenDaysRun},
    {&MainPanelManager::chargeRebates, MenuFact::RebateRuns},
    {&MainPanelManager::activityIcon, MenuFact::ActivitiesListed},
    {&MainPanelManager::dailyADUI, MenuFact::DailyVideoGiftsLeft},
    {&MainPanelManager::androidOnly2, MenuFact::HaveVideo},

    {&MainPanelManager::giftCenterDot, MenuFact::GiftCenterDot},
    {&MainPanelManager::welfareCenterDot, MenuFact::WelfareCenterDot},
    {&MainPanelManager::dailyTaskRedDot, MenuFact::DailyTaskDot},
    {&MainPanelManager::teamPanelRedDot, MenuFact::TeamDot},
    {&MainPanelManager::backpackRedDot, MenuFact::BackpackDot},
    {&MainPanelManager::festivalRedPoint, MenuFact::FestivalDot},
    {&MainPanelManager::MeridianDot, MenuFact::MeridianDot},
    {&MainPanelManager::vipRedPoint, MenuFact::VipDot},
    {&MainPanelManager::AchHint, MenuFact::AchievementDot},
    {&MainPanelManager::HerotargetRedpoint, MenuFact::HeroEventDot},
    {&MainPanelManager::signInDot, MenuFact::SignInDot},
    {&MainPanelManager::rankingsDot, MenuFact::RankingsDot},
    {&MainPanelManager::sevenDaysDot, MenuFact::SevenDaysDot},
};

void MainPanelManager::UpdateRedPoint()
{
    if (Self && Self->isShown())
        Self->SetRedPoint();
}

// A feature that fails keeps only its own mark as it was.
void MainPanelManager::SetRedPoint()
{
    showButtons();
    for (const auto &[object, fact] : featureMarks)
        try {
            (this->*object)->setActive(MenuRows::holds(fact));
        } catch (const std::exception &error) {
            MDebug::LogError(error.what());
        }
    showFold();
    ShopHint->setActive(HubServices::IsFreeBuy());
    newUnionTip->setActive(MPlayerPrefs::GetInt("nut") == 0 && MenuGates::progress() > opensAbove::unions);
    ShowNewSKinTip();
    town->SetShowFreeCallHero();
}

// The button has the dots of what it folds out.
void MainPanelManager::showFold()
{
    const auto hasDot = [](Object *offer) { return offer->isActive() && offer->find("Dot")->isActive(); };
    More->setActive(std::ranges::any_of(MoreOffers->children(), &Object::isActive));
    offersDot->setActive(std::ranges::any_of(MoreOffers->children(), hasDot));
}

void MainPanelManager::ShowNewSKinTip()
{
    newSkinTip->setActive(MPlayerPrefs::GetInt("snst") == 0);
}

void MainPanelManager::showButtons()
{
    constexpr int firstChargeHero = 5010, ilvane = 5006;
    const HeroRoster &roster = HeroRoster::Instance();
    const int progress = MenuGates::progress();
    tournament->setActive(progress > opensAbove::arena);
    rankPanelButton->setActive(progress > opensAbove::guard &&
                               LBaseData::GetServerParamI("OpenRank", 0) == 0);
    // One offer of a hero takes the other's place.
    firstChargeObject->setActive(!roster.IsOwnRole(firstChargeHero));
    ilvaneOffer->setActive(roster.IsOwnRole(firstChargeHero) && !roster.IsOwnRole(ilvane));
    dailyTaskButton->setActive(TimeDataManager::GetTotalGameDay() > 0);
    for (const Ref<Text> &stage : {chatOpens, unionOpens}) {
        stage->object().parent()->setActive(progress <= opensAbove::unions);
        stage->set(MenuGates::stageThatOpens(opensAbove::unions));
    }

    FestivalButton->setActive(MenuRows::holds(MenuFact::FestivalRuns) ||
                              UIGameManager::Instance().forceOpenFestivalBtn);
    const Sprite signs[] = {DuanWuSp, SummerSp, NationalDaySp, newYearSp, springFestivalSp, MayDaySp};
    if (const int festival = MenuRows::festival ? MenuRows::festival() : -1;
        size_t(festival) < std::size(signs))
        FestivalImg->setSprite(signs[festival]);
}

void MainPanelManager::ShowJourenyHint()
{
    if (!IsExistence)
        return;
    try {
        const bool goesOn = MenuRows::holds(MenuFact::JourneyGoesOn);
        Self->BtnJoureny->setActive(goesOn);
        if (!goesOn)
            return;
        MenuRows::run(MenuDuty::CheckJourney);
        const bool isReached = MenuRows::holds(MenuFact::JourneyStepReached);
        Self->JourenyHint->setActive(isReached);
        // The choice of a hero is a full window: it would open anew each time the player came back from it.
        const bool isDue = isReached && MenuRows::holds(MenuFact::JourneyHeroChosen);
        if (isDue && !TutorialState::TutorialPlaying && std::exchange(Self->IsMainPanel, false))
            Self->OpneHerosHeroTourism();
    } catch (const std::exception &) {
        MDebug::Log("joureny error");
    }
}

// --- What depends on the store that the game came from

static bool mayJoinFaceBookGroup()
{
    return TVXSDK::isInstallFB() && preferences().getInt("FaceBookGroupAttentionNum") < 1;
}

const std::string &MainPanelManager::FaceBookUrl()
{
    if (faceBookUrl.empty()) {
        faceBookUrl = LBaseData::GetServerParamS("group_address", "");
        MDebug::Log("group_address:" + faceBookUrl);
        MDebug::Log("faceBookUrl:" + faceBookUrl);
    }
    return faceBookUrl;
}

void MainPanelManager::showChannelButtons()
{
    androidOnly->setActive(true);
    for (const Ref<Object> &button : {iosOnly, signPebbleButton, membersGiftButton})
        button->setActive(false);
    ShowPebbleButton();
    ShowMembersGiftButton();
    RefreshSubGiftBtn();

    facebookBtn->setActive(mayJoinFaceBookGroup() && !FaceBookUrl().empty());
    FaceBookGroupPage::UpdateFaceBookBtn = [] {
        if (Self)
            Self->facebookBtn->setActive(mayJoinFaceBookGroup());
    };
}

void MainPanelManager::ShowPebbleButton()
{
    signPebbleButton->setActive(LChannelID::IsPebble() && LBaseData::GetServerParamI("PebbleCDKey", 0) == 1);
    if (LChannelID::IsOppo())
        signOppoButton->setActive(true);
}

void MainPanelManager::ShowMembersGiftButton()
{
    if (!MenuRows::askMembership)
        return;
    MenuRows::askMembership(answer([this](bool isBought) {
        const MonthGiftTypeEnum type = LMonthGiftManager::MonthGiftType();
        const int isOffered = LBaseData::GetServerParamI("IsShowCMMonthlyGift", 0);
        MDebug::LogError(
            formatted("MembersGift:{0} type:{1}IsShowCMMonthlyGift:{2}", {isBought, int(type), isOffered}));
        membersGiftButton->setActive(isBought || (type == MonthGiftTypeEnum::移动 && isOffered == 1));
    }));
}

void MainPanelManager::RefreshSubGiftBtn()
{
    if (!Self)
        return;
    const auto showDot = [](bool isValid) {
        if (!Self)
            return;
        Self->subgiftRedPoint->setActive(isValid && !SubscribeGiftManager::isClaimedToday());
        Self->showFold();
    };
    if (MPlayerPrefs::GetInt("SubscribefirstAward") >= 1 && MenuRows::askSubscription)
        MenuRows::askSubscription(showDot);
    else
        showDot(false);
    Self->subGiftBtn->setActive(LBaseData::GetServerParamS("subscribe", "0") == "1");
}
