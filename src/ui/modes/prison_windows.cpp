#include "data/clock/time_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "economy/stamina/energys_manager.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/tween/tween.h"
#include "engine/ui/gold_button.h"
#include "features/modes/prison/prison.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/rows.h"
#include "sdk/overseas/tvxsdk.h"
#include "shell/hub/foe_face.h"
#include "ui/kit/kit.h"
#include "ui/modes/mode_fight.h"
#include "ui/stages/entry_views.h"
#include "ui/stages/hero_picker.h"
#include "windows/base_panel.h"
#include "windows/page_jumps.h"

// A wanted poster.
class PrisonMissionUI final : public Component {
public:
    Ref<Text> missionName, boosName, boosName_two, boosLevel;
    Ref<Image> boosIcon, boosNature, paper;
    Ref<Stars> boosStar;
    Ref<CellList> prizeList;
    FIELDS(missionName, boosName, boosName_two, boosLevel, boosIcon, boosNature, paper, boosStar, prizeList)

    void show(const MapData &poster, const std::vector<GoodsInfo> &cards)
    {
        static constexpr const char *papers[] = {"quality-2", "quality-4", "quality-6"};
        const HeroData &boss = *HeroRows::FindRoleNotClone(poster.BossID.at(0));
        const int stars = Prison::starsOf(poster);
        missionName->set(poster.LMapName());
        boosName->set(text("pyt_4") + ": " + boss.LRoleName());
        boosName_two->set(text("pyt_5") + ": " + boss.LRoleName());
        boosLevel->set(text("pyt_3") + ": " + poster.MapLevel);
        boosIcon->setSprite(foeFace(boss));
        boosNature->setSprite(HubDisplays::Tags[boss.AttackType]);
        paper->setSprite(papers[std::clamp(stars / 2 - 1, 0, 2)]);
        boosStar->show(stars, 6);
        prizeList->showGoods(cards);
    }
};
COMPONENT(PrisonMissionUI)

// The three posters. Opened by the main menu's prison, and by tasks.
class WPrisonManager final : public BasePanel<WPrisonManager>, public Prison {
public:
    Ref<CellList> prisonMissionUIList;
    Ref<Countdown> refrshTime;
    FIELDS(prisonMissionUIList, refrshTime, MinMapNum, MaxMapNum)

    void _OnEnable() override
    {
        ShowPosters();
        TVXSDK::ShowAdAndVideo(9, [](auto...) {});
    }

    void ShowPosters()
    {
        posters = PrisonDataList();
        RewardCardList.clear();
        for (const Poster &poster : posters)
            RewardCardList.push_back(rollPrizes(*poster));
        static constexpr float tilts[] = {1.2f, -0.7f, 0.9f}; // nobody here owns a spirit level
        size_t next = 0;
        prisonMissionUIList->fill<PrisonMissionUI>(posters, [&](PrisonMissionUI &cell, const Poster &poster) {
            cell.object().setLocalRotation(Quat::euler({0, 0, tilts[next % std::size(tilts)]}));
            cell.show(*poster, RewardCardList[next++]);
        });
        markNext();
        prisonMissionUIList->flyIn();
        refrshTime->runUntil(nextDraw());
    }

    void ChangeMission()
    {
        draw();
        ShowPosters();
    }

    void OnClickWanted(int i)
    {
        if (!TimeDataManager::isServerTime)
            return toast("kqe_349");
        PrisonChoice::curPrisonData = posters.at(size_t(i));
        PrisonChoice::cardList = RewardCardList.at(size_t(i));
        ShowPanel(PanelName::WPrisonReadyPanel);
    }
    OPERATIONS(ShowPosters, ChangeMission, OnClickWanted)

private:
    // The most wanted of those whom the team can catch.
    void markNext()
    {
        const int power = LineUp::GetTotalPower();
        const auto rank = [&](const Poster &poster) {
            return poster->power <= power ? poster->power : -poster->power;
        };
        const size_t next = size_t(std::ranges::max_element(posters, {}, rank) - posters.begin());
        for (size_t i = 0; i < posters.size(); ++i)
            prisonMissionUIList->cell<Object>(int(i)).find("Hunt")->get<GoldButton>()->means =
                i == next ? GoldButton::Best : GoldButton::Enough;
    }

    std::vector<Poster> posters;
    std::vector<std::vector<GoodsInfo>> RewardCardList;
};
WINDOW(WPrisonManager, WPrisonPanel)

// Sends the story's line-up after the one on the chosen poster.
class WPrisonReadyManager final : public BasePanel<WPrisonReadyManager>, public PrisonChoice {
public:
    Ref<PrisonMissionUI> readyMissionUI;
    Ref<ItemCell> BossIcon, leaderSkill;
    Ref<HeroPicker> PRHeroUIList;
    Ref<Cost> price;
    Ref<FactLine> ownPower, stagePower;
    Ref<Text> perks;
    Ref<Object> MoveEnergy;
    FIELDS(readyMissionUI, BossIcon, leaderSkill, PRHeroUIList, price, ownPower, stagePower, perks,
           MoveEnergy)

    void _OnEnable() override
    {
        whileShown(VipTowerSys::OnVipUpgradeEvent, [this] { refresh(); });
        whileShown(PRHeroUIList->changed, [this](const TeamRules::Team &team) {
            TeamRules::setLineUp(team);
            refresh();
        });
        whileShown(PRHeroUIList->tapped, [this](const TeamRules::Hero &) { ClickReplaceHero(); });
        refresh();
    }

    void _OnDisable() override
    {
        Tween::kill(*MoveEnergy);
        MoveEnergy->setActive(false);
        TeamRules::sendIntoFights();
    }

    void ClickReplaceHero() { ShowPanel(PanelName::TeamPanel); }
    void OnPointDown() { leaderSkill->hold(); } // spare, as the next one: a cell that is held tells its name
    void OnPointUp() { ItemCell::letGo(); }     // spare
    void ClickShowMonster() { MDebug::Log("展示怪物"); }
    void ClickStarFight()
    {
        if (!curPrisonData)
            return;
        if (EnergysManager::GetEnergys() < Prison::energy)
            toast("kqe_306");
        else if (!settingOut)
            settingOut = start(setOut());
    }
    OPERATIONS(ClickReplaceHero, OnPointDown, OnPointUp, ClickShowMonster, ClickStarFight)

private:
    void refresh()
    {
        if (!curPrisonData)
            return;
        readyMissionUI->show(*curPrisonData, cardList);
        BossIcon->show(curPrisonData->DropDebrisID);
        PRHeroUIList->show(LineUp::ToPlayRole);
        showLeaderSkill(*leaderSkill, LineUp::ToPlayRole);
        showPowers(LineUp::ToPlayRole, curPrisonData->power, *ownPower, *stagePower);
        perks->set(GetVIPAddtion(VipTowerSys::VipLevel()));
        price->show(Currencies::Energy, Prison::energy);
    }

    // The stamina is taken in the frame that enters the fight: whatever interrupts its flight costs nothing.
    Routine setOut()
    {
        co_await flyStamina(*MoveEnergy, price->object());
        EnergysManager::Instance().UseEnergys(Prison::energy, [] {
            SendPageJumpManager::SendPageJump("宇宙监狱战斗场景");
            enterModeFight(RewardMode::Prison, curPrisonData->MapID, LineUp::ToPlayRole);
        });
        co_await seconds(EnergyMoveSpeed); // the button stays deaf until the loading page has taken over
    }

    RunningRoutine settingOut;
};
WINDOW(WPrisonReadyManager, WPrisonReadyPanel)
