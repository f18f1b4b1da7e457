// The way to the guard and back: the choice between it and the world boss, the day's rule, the team, the pay.
#include "combat/core/scene/player_manager.h"
#include "data/clock/periods.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/challenges.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/ui/gold_button.h"
#include "features/modes/guard/guard.h"
#include "features/modes/world_boss/world_boss.h"
#include "framework/text/compent_language_set.h"
#include "framework/widgets/audio_manager.h"
#include "inventory/goods_look.h"
#include "inventory/heroes/rows.h"
#include "sdk/overseas/tvxsdk.h"
#include "ui/kit/kit.h"
#include "ui/modes/mode_fight.h"
#include "ui/stages/entry_views.h"
#include "ui/stages/hero_picker.h"
#include "windows/base_panel.h"
#include "windows/page_jumps.h"

static int guardWeekday()
{
    return UIGameManager::Instance().IsInfinite ? 0 : TimeDataManager::NowTime().dayOfWeek();
}

static Sprite signOf(const GuardDay &day)
{
    if (day.attributeId == 0)
        return "lantern";
    return (day.attribute == AttributeEnum::RoleSpecies ? HubDisplays::Races
                                                        : HubDisplays::Tags)[day.attributeId];
}

// Somebody who may stand guard today, to be looked at.
static const Object *sentryModel()
{
    const auto heroes = GuardDay::of(guardWeekday()).CanCholicedHeroList();
    return HubDisplays::GetRoleModel(
        (heroes.empty() ? HeroRoster::Instance().roleList : heroes).at(0)->RoleModel);
}

// The guard house of the main menu: on to the guard, or to the world boss.
class BossSelectPanel final : public BasePanel<BossSelectPanel> {
public:
    Ref<ModelStand> sentry, beast;
    Ref<Text> guardLeft, beastLeft;
    Ref<GoldButton> toBeast;
    FIELDS(sentry, beast, guardLeft, beastLeft, toBeast)

    void _OnEnable() override
    {
        whileShown(TimeDataManager::newDay, [this] { _OnEnable(); });
        whileShown(VipTowerSys::OnVipUpgradeEvent, [this] { _OnEnable(); });
        sentry->show(sentryModel());
        beast->show(HubDisplays::GetRoleModel(WorldBoss::bossOf(periods::weekdayFromMonday()).Model));
        guardLeft->set(text("pyt_30") + toText(Guard::GetRemainTimes()));
        beastLeft->set(text("pyt_30") + toText(WorldBoss::remainNum()));
        const auto fighters = HeroRoster::Instance().CanUseInWorldBoss(WorldBossTeam::difficult[0]);
        toBeast->isIdle = fighters.size() < 3; // it takes no fewer
    }

    void BtnOfSelectBoss(int i)
    {
        if (i != 0 && WorldBoss::isClosed())
            return toast("kqe_343");
        ShowPanel(i == 0 ? PanelName::WPolicePanel : PanelName::WorldBossReadyPanel);
    }
    OPERATIONS(BtnOfSelectBoss)
};
WINDOW(BossSelectPanel, BossSelectPanel)

// For a scene that has the guard's page beside its main one, in place of a window.
class WMainPanel final : public Component {
public:
    Ref<Object> WMainpanel, WPolicepanel;
    FIELDS(WMainpanel, WPolicepanel)

    void OnClickShowCustomsPanel()
    {
        WMainpanel->setActive(false);
        WPolicepanel->setActive(true);
    }
    OPERATIONS(OnClickShowCustomsPanel)
};
COMPONENT(WMainPanel)

// Tells who may stand guard on which day, and what there is to win.
class WPoliceManager final : public BasePanel<WPoliceManager> {
public:
    Ref<ModelStand> sentry;
    Ref<Text> missionRequest;
    Ref<Image> missionRequestIcon;
    Ref<CellList> week, ClickShowArea;
    FIELDS(sentry, missionRequest, missionRequestIcon, week, ClickShowArea)

    void _OnEnable() override
    {
        ShowDayMission(Guard::weekday = guardWeekday());
        showPrizes();
        HubServices::IsOpenActivityWindow(5);
        TVXSDK::ShowAdAndVideo(11, [](auto...) {});
    }

    void ClickStartMission() { ShowPanel(PanelName::WSetTeamPanel); }
    void BtnOfToWorldBoss() { ShowPanel(PanelName::WorldBossReadyPanel); }
    OPERATIONS(ClickStartMission, BtnOfToWorldBoss)

private:
    void ShowDayMission(int missionIndex)
    {
        sentry->show(sentryModel());
        missionRequest->set(text(GuardDay::of(missionIndex).name));
        missionRequestIcon->setSprite(signOf(GuardDay::of(missionIndex)));
        week->fill<ItemCell>(2, [&](ItemCell &cell, int daysAhead) {
            const int weekday = (missionIndex + daysAhead) % 7;
            cell.show({signOf(GuardDay::of(weekday)), text(GuardDay::of(weekday).name)});
            cell.setTag(text("modes_weekday" + toText((weekday + 6) % 7)));
            cell.setChosen(daysAhead == 0);
        });
    }

    void showPrizes()
    {
        static constexpr std::pair<int, const char *> prizes[] = {{Currencies::Gold, "pyt_9"},
                                                                  {4001, "pyt_19"},
                                                                  {4004, "pyt_20"},
                                                                  {4008, "pyt_21"},
                                                                  {4007, "pyt_22"}};
        ClickShowArea->fill<ItemCell>(prizes, [](ItemCell &cell, const auto &prize) {
            const GoodsLook look = GoodsLook::of(prize.first);
            cell.show({look.icon, text(prize.second), look.quality});
        });
    }
};
WINDOW(WPoliceManager, WPolicePanel)

// Picks the guard from the heroes whom the day allows.
class WSetTeamManager final : public BasePanel<WSetTeamManager>, public Guard {
public:
    Ref<HeroPicker> picker;
    Ref<ModelStand> boss; // who leads those that come
    Ref<Text> missionRequest, missionLimitTime, skillInfo;
    Ref<CompentLanguageSet> btnFightText;
    Ref<Image> missionRequestIcon;
    FIELDS(picker, boss, missionRequest, missionLimitTime, skillInfo, btnFightText, missionRequestIcon)

    void _OnEnable() override
    {
        whileShown(TimeDataManager::newDay, [this] { refresh(); });
        whileShown(VipTowerSys::OnVipUpgradeEvent, [this] { refresh(); });
        whileShown(picker->changed, [this](const ModeTeam::Team &team) {
            policeHeroDataList.set(team);
            refresh();
        });
        refresh();
        const int leader = MapDataManager::getMapData(level)->BossID.at(0);
        boss->show(HubDisplays::GetRoleModel(HeroRows::FindRoleNotClone(leader)->RoleModel));
        HubServices::CheckAchievement();
        if (GuardDay::of(weekday).CanCholicedHeroList().empty())
            toast("pyt_121");
    }

    void ClickStars()
    {
        if (const char *why = whyNotStart())
            return toast(why);
        SendPageJumpManager::SendPageJump("星域守卫团战斗场景");
        SceneChanges::EnterSpecialLevel(level, policeHeroDataList.heroes(), GameType::Guard);
    }
    OPERATIONS(ClickStars)

private:
    void refresh()
    {
        const GuardDay &day = GuardDay::of(weekday);
        const auto allowed = day.CanCholicedHeroList();
        policeHeroDataList.keepOnly(allowed);
        picker->show(policeHeroDataList.heroes(), allowed);
        skillInfo->set(leaderSkillOf(policeHeroDataList.heroes()));
        missionRequest->set(text(day.name));
        missionRequestIcon->setSprite(signOf(day));
        missionLimitTime->set(text("pyt_30") + toText(GetRemainTimes()));
        const bool hasSecondEntry = VipTowerSys::VipLevel() >= vipOfSecondEntry;
        btnFightText->show(GetRemainTimes() > 0 ? "pyt_24" : hasSecondEntry ? "pyt_27" : "pyt_26");
        if (GetRemainTimes() < 1 && hasSecondEntry)
            setReady(*picker->sure, false);
    }
};
WINDOW(WSetTeamManager, WSetTeamPanel)

// What a guard fight has brought, whatever ended it.
class PoliceSuccessManager final : public BasePanel<PoliceSuccessManager> {
public:
    Ref<ModelStand> sentry;
    Ref<CellList> PoliceDropParent;
    Ref<RollingNumber> PoliceDropCoin;
    FIELDS(sentry, PoliceDropParent, PoliceDropCoin)

    void _OnEnable() override
    {
        if (!PlayerManager::Instance || PlayerManager::Instance == shownFight)
            return;
        shownFight = PlayerManager::Instance;
        AudioManager::Instance().PlayButton("win"); // it pays who was wiped out, too
        PoliceDropCoin->count(0, Guard::paidGold);
        PoliceDropParent->showGoods(HudState::GetItemInGame);
        PoliceDropParent->flyIn();
        for (const auto &hero : HeroRoster::Instance().fightRoleList)
            if (hero) {
                sentry->show(HubDisplays::GetRoleModel(hero->RoleModel));
                return sentry->play("Win");
            }
    }

    void _OnDisable() override
    {
        HubState::IsSweep = HubState::IsSuccessPanel = false;
        HudState::GetItemInGame.clear();
    }

    void BtnExit() { SceneChanges::ExitLevel(true); }
    OPERATIONS(BtnExit)

private:
    Ref<PlayerManager> shownFight;
};
WINDOW(PoliceSuccessManager, PoliceSuccessPanel)
