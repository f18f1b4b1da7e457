#include "ui/results/normal_fail_panel.h"
#include "combat/core/scene/player_manager.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "economy/purchases/pay_manager.h"
#include "economy/videos/video_offers.h"
#include "economy/videos/video_play_manager.h"
#include "engine/core/time.h"
#include "engine/media/audio.h"
#include "engine/text/amounts.h"
#include "engine/ui/canvas.h"
#include "engine/ui/key_steering.h"
#include "features/results/level_modes.h"
#include "features/results/outcome.h"
#include "framework/core/state.h"
#include "framework/widgets/audio_manager.h"
#include "framework/widgets/buttons.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/heroes/hero_steps.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/window_pages.h"
#include "sdk/common/sdk_host.h"
#include "sdk/common/server_params.h"
#include "shell/hub/displays.h"
#include "shell/hub/scene_changes.h"
#include "shell/hub/services.h"
#include "shell/main_menu/menu_gates.h"
#include "ui/heroes/hero_args.h"
#include "ui/kit/kit.h"
#include "ui/results/success_goods_info.h"
#include "windows/ui_manager_base.h"

WINDOW(NormalFailPanel, NormalFailPanel)

static constexpr int revivePrice = 30, reviveLogId = 90010, diamondsOnOffer = 96;

static std::shared_ptr<HeroData> leaderOfFight()
{
    for (const auto &hero : HeroRoster::Instance().fightRoleList)
        if (hero)
            return hero;
    return nullptr;
}

// Who was lent for the fight can't be made stronger: then it is the leader of the own team.
static std::shared_ptr<HeroData> ownLeader()
{
    const auto leader = leaderOfFight();
    return leader && leader->isOwn ? leader : LineUp::ToPlayRole[0];
}

static int leaderOfFoes()
{
    const auto stage = MapDataManager::getMapData(HubState::CurrentLevel);
    return stage && !stage->BossID.empty() ? stage->BossID[0] : 0;
}

static bool isTooWeak()
{
    const auto stage = MapDataManager::getMapData(HubState::CurrentLevel);
    return stage && LineUp::powerOf(HeroRoster::Instance().fightRoleList) < stage->power;
}

// The ways on which something can be done at once have a dot. Who was too weak twice is led to the one that
// helps most.
static void markWays(Object &ways, const HeroData &hero, bool leadsThere)
{
    const bool canGrow = HeroSteps::canLearn(hero) ||
                         (HeroSteps::fragmentsToAdvance(hero) > 0 && canPay(HeroSteps::advancePrice(hero)));
    bool hasBetterGear = false;
    for (size_t slot = 0; slot < hero.equipments.size(); ++slot)
        hasBetterGear |=
            EquipmentDataManager::Instance().HaveBetterPartEquip(int(slot) + 1, hero.equipments[slot]);
    const bool canSummon = HubServices::IsFreeBuy(), summonsLast = canSummon && !canGrow && !hasBetterGear;
    for (const auto &[name, helps, isBest] : {std::tuple("Gear", hasBetterGear, hasBetterGear),
                                              {"Heroes", canGrow, !hasBetterGear && !summonsLast},
                                              {"Shop", canSummon, summonsLast}}) {
        const Ref<Object> way = ways.find(name);
        way->find("Dot")->setActive(helps);
        const bool leads = helps && isBest && leadsThere;
        if (leads || way->get<GoldButton>()) // the window is kept through a revival
            GoldButton::on(*way).means = leads ? GoldButton::Best : GoldButton::Short;
    }
}

void NormalFailPanel::_OnEnable()
{
    if (!isShown() || std::exchange(isCounted, true))
        return;
    MButton::restDear(); // who still strikes doesn't pay for a new life
    AudioManager::Instance().BGMusicPalyer->pause();
    AudioManager::Instance().PlayButton("loss");
    NeedCountDown = LevelMode::current().consolation == DefeatConsolation::Revive;
    CountDownValue = NeedCountDown ? 11 : 0;
    const bool wasTooWeakBefore = std::exchange(HerosPanelArgs::wasTooWeak, isTooWeak());
    if (const auto hero = ownLeader())
        markWays(*PromoteObj->find("Signs"), *hero, wasTooWeakBefore && HerosPanelArgs::wasTooWeak);
    refresh();

    if (const auto hero = leaderOfFight())
        loser->show(HubDisplays::GetRoleModel(hero->RoleModel));
    loser->play("Dizzy");
    if (const auto boss = HeroRows::FindRoleNotClone(leaderOfFoes()))
        victor->show(HubDisplays::GetRoleModel(boss->RoleModel));
    victor->play("Win");
    if (NeedCountDown) {
        KeySteering::restsUntil = Time::sinceStart + 2; // until "Start over" turns gold
        const auto goods = area->getBelow<SuccessGoodsInfo>(true);
        goods->show(LatestFight::missed);
        goods->SetGetPriceEffect();
    }
}

void NormalFailPanel::_OnDisable()
{
    if (AudioManager::MusicControl)
        AudioManager::Instance().BGMusicPalyer->resume();
    KeySteering::restsUntil = 0;
    isCounted = false;
}

void NormalFailPanel::refresh()
{
    const DefeatConsolation offer = LevelMode::current().consolation;
    const bool isCounting = CountDownValue >= 1;
    CountDownTime->setActive(isCounting);
    Failed->setActive(!isCounting);
    CountDown->set(std::min(int(CountDownValue), 10));
    ContinueBtn->show(Currencies::Diamond, revivePrice);
    BtnPlay->setActive(VideoPlayManager::haveVideo());
    area->setActive(offer == DefeatConsolation::Revive);
    TryAgainBtn->setActive(offer == DefeatConsolation::Revive && !isCounting);
    earlyAgain->setActive(isCounting);
    // Gold only once the player has seen it: a key that was still meant for a blow must not press it.
    const auto fresh = earlyAgain->get<GoldButton>();
    fresh->isIdle = CountDownValue > 9;
    if (fresh->isIdle)
        fresh->rest();
    // Neither leads a late press out of the fight, which could still be won.
    PromoteObj->getOrAdd<CanvasGroup>().interactable = !fresh->isIdle;
    for (GoldButton *way : PromoteObj->getAllBelow<GoldButton>(true))
        way->isIdle = fresh->isIdle;
    TipsObj->setActive(offer != DefeatConsolation::None);
    PromoteObj->setActive(offer != DefeatConsolation::None);
    // Before that it is closed, and the player would leave the fight for nothing.
    workshop->setActive(MenuGates::progress() > opensAbove::science);
    cheer->setActive(offer == DefeatConsolation::None);
    const auto stake = cheer->find("Words/Stake")->get<Text>();
    stake->setVisible(LevelMode::current().isChase());
    if (stake->object().isActive())
        stake->set(text("fail_stake", amountText(ModeHooks::chaseLevel().cost.count)));
    onlyWay->setActive(offer != DefeatConsolation::Revive);
    giveUp->set(text(isCounting ? "fail_give_up" : "result_to_town"));
}

// Who waits is let off the video, unless the device counts its views.
static void endPromise()
{
    if (VideoPlayManager::GetPanelRemainVideoTimes(VideoPosEnum::死亡复活) > 0)
        HubServices::reviveVideoDue();
    ReviveVideo::IsPlayRelive = false;
}

void NormalFailPanel::UpdateCountDown()
{
    if (!NeedCountDown || isAway)
        return;
    const int before = int(CountDownValue);
    CountDownValue -= Time::delta;
    timeLeft->setFillAmount((CountDownValue - 1) / 10);
    if (int(CountDownValue) != before)
        refresh();
    if (CountDownValue < 1) {
        NeedCountDown = false;
        endPromise();
    }
}

// Only the first choice counts: the window still stands while the loading page comes.
bool NormalFailPanel::isOpenToChoice() const
{
    return isShown() && !GameManager::Instance().isLoading;
}

// --- Back on their feet

void NormalFailPanel::BtnContinue()
{
    if (!canRevive())
        return;
    NeedCountDown = false;
    const auto askToBuy = [this] {
        confirm("pyt_68", answer([this] { buyDiamonds(); }), answer([this] { NeedCountDown = true; }));
    };
    if (pay({{Currencies::Diamond, revivePrice}}, PayPurpose::buying(reviveLogId), askToBuy))
        Relive();
}

void NormalFailPanel::buyDiamonds()
{
    const auto tryAgain = [this] { BtnContinue(); };
    if (LChannelID::IsCU() || LChannelID::IsCT()) {
        ChargePage::onShowAction = answer(tryAgain);
        return ShowPanel(PanelName::ChargePanel_Window);
    }
    const auto deliver = [] {
        ItemsManager::Instances().AddItems(Currencies::Diamond, diamondsOnOffer, OUTPUTTYPE::充值);
        toast("pyt_70");
    };
    // The game stands still until the store answers. When it keeps silent, the countdown goes on. Without a
    // network it waits for the player's next choice.
    NeedCountDown = SdkHost::isOnline();
    PayManager::DealBuy(Currencies::Diamond, diamondsOnOffer, false, answer(deliver, tryAgain),
                        [] { toast("pyt_69"); });
}

void NormalFailPanel::Relive()
{
    if (!isOpenToChoice())
        return;
    NeedCountDown = false;
    HerosPanelArgs::wasTooWeak = false;
    ShowPanel(PanelName::FightPanel);
    PlayerManager::Instance->Relive();
    ++HudState::ReviveNum;
    toast("kqe_317");
}

// --- The ways out

void NormalFailPanel::BtnAgain()
{
    if (!isOpenToChoice())
        return;
    NeedCountDown = false;
    if (std::exchange(ReviveVideo::IsPlayRelive, false))
        VideoPlayManager::PlayVideo(VideoPosEnum::死亡复活, answer([this] { fightAgain(); }));
    else
        fightAgain();
}

void NormalFailPanel::fightAgain()
{
    SceneChanges::EnterLevel("", GameType::Normal, false);
    LevelMode::current().sendPlayLog(false, HubState::CurrentLevel);
}

void NormalFailPanel::BtnExit()
{
    if (!isOpenToChoice())
        return;
    NeedCountDown = false;
    LevelMode::current().sendPlayLog(false, HubState::CurrentLevel);
    SceneChanges::ExitLevel(true, [] { HubServices::reviveVideoDue(); });
}

void NormalFailPanel::PromoteFightPower(int WhichWay)
{
    enum { Heroes = 1, Gear, Workshop, Shop };
    if (!isOpenToChoice() || WhichWay < Heroes || WhichWay > Shop)
        return;
    NeedCountDown = false;
    if (WhichWay == Heroes || WhichWay == Gear) {
        HerosPanelArgs::role = ownLeader();
        SceneChanges::ExitLevel(false, nullptr, PanelName::HerosPanel);
    } else if (WhichWay == Workshop) {
        SceneChanges::ExitLevel(false, [] { MenuGates::jump(PanelName::ScienceTechnologyPanel); });
    } else {
        SceneChanges::ExitLevel(false, nullptr, PanelName::WShopPanel);
    }
}
