#include "data/clock/periods.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/challenges.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "economy/vip/vip_tower_sys.h"
#include "features/modes/chase/chase.h"
#include "framework/core/m_debug.h"
#include "inventory/goods_look.h"
#include "inventory/heroes/rows.h"
#include "shell/hub/displays.h"
#include "shell/hub/scene_changes.h"
#include "ui/kit/kit.h"
#include "ui/stages/entry_views.h"
#include "windows/base_panel.h"
#include "windows/ui_manager_base.h"

// An invitation to the chase.
class InfinityChallengeWindow final : public BasePanel<InfinityChallengeWindow> {
public:
    static inline bool showChargeWindow = false; // the charge rebate follows when it is closed
    static void OnShow(bool showsCharge) { showChargeWindow = showsCharge; }

    void ButtonOfJoin()
    {
        HidePanelSelf();
        UIManagerBase::Instances->OpenPanel(PanelName::UniverseChaseOrdersPanel);
        MDebug::Log("参加活动");
    }
    void ButtonOfExit()
    {
        HidePanelSelf();
        if (showChargeWindow)
            ShowPanel(PanelName::ActivityChargeRebate_Window);
    }
    OPERATIONS(ButtonOfJoin, ButtonOfExit)
};
WINDOW(InfinityChallengeWindow, InfinityChallenge_Window)

// A level of the chase: who flees, what is staked, and the most that may come back.
class ChaseCard final : public Component {
public:
    Ref<Text> title, level;
    Ref<ModelStand> quarry;
    Ref<Cost> prize, stake;
    FIELDS(title, level, quarry, prize, stake)

    void show(int index)
    {
        const MapData &map = *MapDataManager::getMapData(Chase::levels[index]);
        const HeroData &boss = *HeroRows::FindRoleNotClone(map.BossID.at(0));
        const ItemAmount staked = Chase::stakeOf(index);
        const float most = std::ranges::max(Chase::ratesOf(index).Rate);
        title->set(boss.LRoleName());
        level->set(text("kit_level", map.MapLevel));
        quarry->show(HubDisplays::GetRoleModel(boss.RoleModel));
        moveView(*object().find("View"), index);
        prize->showWords(toText(int(float(staked.count) * most)), GoodsLook::of(staked.item).icon);
        if (index == 0) { // where to begin
            const auto button = stake->object().getAbove<Button>();
            button->get<Image>()->setSprite("button-main");
            button->object().find("Caption")->get<Text>()->setColor(
                Theme::buttonText(Theme::ButtonState::Idle, Theme::ButtonKind::Main));
        }
        stake->show(staked.item, staked.count);
        stake->setReady(Chase::GetTodayRemainCount() > 0);
    }
};
COMPONENT(ChaseCard)

// The five levels. Opened by the main menu.
class UniverseChaseOrdersManager final : public BasePanel<UniverseChaseOrdersManager>, public Chase {
public:
    Ref<CellList> cards;
    Ref<Object> FirstGiftText;
    Ref<Countdown> countDownText;
    Ref<Text> remainTimesText;
    FIELDS(cards, FirstGiftText, countDownText, remainTimesText)

    void _OnEnable() override
    {
        whileShown(VipTowerSys::OnVipUpgradeEvent, [this] { refresh(); });
        whileShown(TimeDataManager::newDay, [this] { refresh(); });
        refresh();
        cards->flyIn();
    }

    void ButtonOfStartChallenge(int level)
    {
        currentSelectLevel = level;
        if (GetTodayRemainCount() <= 0)
            return toast("kqe_265");
        ShowPanel(PanelName::UniverseChaseOrdersHeroPanel);
    }
    OPERATIONS(ButtonOfStartChallenge)

private:
    void refresh()
    {
        cards->fill<ChaseCard>(std::size(levels), [](ChaseCard &card, int level) { card.show(level); });
        remainTimesText->set(text("pyt_30") + toText(GetTodayRemainCount()));
        FirstGiftText->setActive(!GetTodayWin());
        countDownText->setVisible(GetTodayWin());
        countDownText->runUntil(periods::nextDay());
    }
};
WINDOW(UniverseChaseOrdersManager, UniverseChaseOrdersPanel)

// Lends one of the mode's own heroes for the chosen level.
class UniverseChaseOrdersHeroManager final : public BasePanel<UniverseChaseOrdersHeroManager>, public Chase {
public:
    Ref<ModelStand> roleSelect;
    Ref<CellList> JHeros, RewardsShow;
    Ref<Text> heroName, TodayRemainTimesTxt;
    Ref<Cost> LevelCostText;
    Ref<Object> firstGift;
    Ref<ItemCell> firstGiftIcon;
    FIELDS(roleSelect, JHeros, RewardsShow, heroName, TodayRemainTimesTxt, LevelCostText, firstGift,
           firstGiftIcon)

    void _OnEnable() override
    {
        currentSelected = nullptr;
        whileShown(VipTowerSys::OnVipUpgradeEvent, [this] { refresh(); });
        whileShown(TimeDataManager::newDay, [this] { refresh(); });
        refresh();
    }

    void ButtonOfCard(int id);
    void BattleButton();
    OPERATIONS(ButtonOfCard, BattleButton)

private:
    void refresh();
    void showRewards();

    std::shared_ptr<const BattleHero> currentSelected; // none: all have fought today
};
WINDOW(UniverseChaseOrdersHeroManager, UniverseChaseOrdersHeroPanel)

void UniverseChaseOrdersHeroManager::refresh()
{
    const auto &bhList = DataManager::battleHeroInfo;
    const auto free = std::ranges::find_if(bhList, [](const auto &hero) { return !isUsed(*hero); });
    if (!currentSelected && free != bhList.end())
        currentSelected = *free;
    JHeros->fill<ItemCell>(bhList, [&](ItemCell &cell, const auto &row) {
        const HeroData &hero = *HeroRows::FindRoleNotClone(row->RoleID);
        cell.show({hero.RoleIcon, hero.LRoleName(), row->Quality, row->Quality, "", toText(row->Level)});
        cell.setChosen(row == currentSelected);
        cell.setGrey(isUsed(*row));
        cell.setTag(isUsed(*row) ? text("modes_rests") : "");
    });
    const auto hero = currentSelected ? HeroRows::FindRoleNotClone(currentSelected->RoleID) : nullptr;
    roleSelect->show(hero ? HubDisplays::GetRoleModel(hero->RoleModel) : nullptr);
    heroName->set(hero ? hero->LRoleName() : text("modes_chase_all_rest"));
    TodayRemainTimesTxt->set(text("pyt_30") + toText(GetTodayRemainCount()));
    showRewards();
}

// The least and the most that a win makes of the stake.
void UniverseChaseOrdersHeroManager::showRewards()
{
    const ItemAmount stake = stakeOf(currentSelectLevel);
    LevelCostText->show(stake.item, stake.count);
    LevelCostText->setReady(currentSelected && GetTodayRemainCount() > 0);
    const auto [least, most] = std::ranges::minmax(ratesOf(currentSelectLevel).Rate);
    RewardsShow->fill<ItemCell>(std::array{least, most}, [&](ItemCell &cell, float rate, int end) {
        cell.show(stake.item, int(float(stake.count) * rate));
        cell.setTag(text(end ? "modes_chase_best" : "modes_chase_least"));
    });
    const std::vector<int> &gift = townOf(currentSelectLevel).FirstGift;
    firstGift->setActive(!GetTodayWin());
    firstGiftIcon->show(gift.at(0), gift.at(1));
}

void UniverseChaseOrdersHeroManager::ButtonOfCard(int id)
{
    const auto &hero = DataManager::battleHeroInfo[size_t(id)];
    if (isUsed(*hero))
        return toast("pyt_92");
    currentSelected = hero;
    refresh();
}

void UniverseChaseOrdersHeroManager::BattleButton()
{
    if (!canPay({stakeOf(currentSelectLevel)}))
        return confirm("pyt_93", [] { UIManagerBase::Instances->OpenPanel(PanelName::ChargePanel_Window); });
    if (!currentSelected)
        return toast("pyt_54");
    if (GetTodayRemainCount() <= 0)
        return toast("pyt_29");
    if (isUsed(*currentSelected)) // a second quick press
        return;
    ResultState::levelType = RewardMode::Chase;
    SceneChanges::EnterChallengeTowerLevel(levels[currentSelectLevel], {borrow(*currentSelected)});
}
