/*
 * Shows a chain of missions and carries the player through it. The chain holds the progress, and
 * the window keeps just the selected mission. Each change ends in refresh, which redraws the hero,
 * the gains, the road and the details from the chain. The start button leads to the place of the
 * current mission or hands in its goods, and the award button takes the reward and moves on to the
 * next mission.
 */
#include "ui/legends/epic_windows.h"
#include "data/tables/rows/heroes.h"
#include "engine/ui/canvas.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "inventory/goods_look.h"
#include "inventory/grants/gains.h"
#include "inventory/heroes/roster.h"
#include "inventory/inventory_events.h"
#include "inventory/window_pages.h"
#include "ui/heroes/hero_args.h"
#include "ui/kit/kit.h"
#include "ui/legends/legend_views.h"
#include "windows/base_panel.h"

COMPONENT(MissionChild)
WINDOW(EpicMissionManager, TamsivarMainPanel)
WINDOW(PellanEpicMissionPanel, PellanEpicMissionPanel)

// Where a mission is done. Null: nowhere, or in the shop.
static PanelName placeOfMission(const EpicMissionInfo &mission)
{
    using enum PanelName;
    // Its places follow the numbers of ArerType, counted from 1.
    static constexpr PanelName byCondition[] = {WPrisonPanel,   BossSelectPanel,       WPyrelleTowerPanel,
                                                PvpSelectPanel, PvpSelectPanel,        BossSelectPanel,
                                                TollgatePanel,  PellanLegendFightPanel};
    static constexpr PanelName byType[] = {
        Null, Null, EquipmentPanel, TeamPanel, BlessPanel, ScienceTechnologyPanel, SpecialEquipmentPanel};
    const auto at = [](std::span<const PanelName> places, int number) {
        // Numbers start at 1: a Type of 3 reads the entry at 2, the EquipmentPanel. A 0 becomes a
        // huge value as size_t and fails the same test as a number past the end, so both give
        // Null.
        return size_t(number - 1) < places.size() ? places[size_t(number - 1)] : Null;
    };
    return mission.Type == int(EPIC_MISSION_TYPE::通关) ? at(byCondition, mission.ArerType)
                                                        : at(byType, mission.Type);
}

void EpicMissionWindow::_OnEnable()
{
    // The window counts on the hero being in the roster.
    showOnStand(*view.stand, HeroRoster::Instance().FindRoleInRolelist(chain.hero)->RoleID);
    // A mail may bring what the mission asks for.
    whileShown(ItemsManager::onAddItems, [this] { chain.CheckIsComplete(), refresh(); });
    whileShown(InventoryEvents::obtained, [this](auto...) { refresh(); });
    // A mission may have been met while the window was closed, so this comes before the first
    // drawing.
    chain.CheckIsComplete();
    ToCurrentMission();
}

void EpicMissionWindow::ToCurrentMission()
{
    selected = chain.progress().position;
    refresh();
    DelayAction(0, [this] { // at its first showing the list cannot scroll before the next frame
        // Aims two rows further, so that the next missions are in sight. In a list of 10, mission
        // 3 reveals row 5, and mission 9 stays at the last row.
        view.missionList->reveal(std::min(selected + 2, view.missionList->count() - 1));
    });
}

void EpicMissionWindow::refresh()
{
    const auto hero = HeroRoster::Instance().FindRoleInRolelist(chain.hero);
    view.heroLevel->set(hero->LRoleName() + "  " + text("kit_level", hero->Level));
    view.heroStars->show(hero->Quality, 6);
    view.missionPanel->setActive(!chain.allComplete());
    view.completePanel->setActive(chain.allComplete());
    showGains();
    if (chain.allComplete()) {
        view.stand->play("Win");
        view.stand->model()->setLocalScale(Vec3::One * 0.88f); // room for what he raises
    }
    RefreshSelectPanel();
    RefreshMissionInfo(selected);
}

void EpicMissionWindow::RefreshSelectPanel()
{
    // Missions before this position are done and ticked, the one at it is current, and those after
    // it are masked and paler.
    const int position = chain.progress().position;
    view.missionList->fill<MissionChild>(chain.missions(),
                                         [&](MissionChild &row, const auto &mission, int id) {
                                             row.missionName->set(mission->LName());
                                             showAward(*row.award, *mission);
                                             row.award->setTicked(id < position);
                                             row.select->setActive(id == selected);
                                             row.mask->setActive(id > position);
                                             row.get<CanvasGroup>()->setAlpha(id > position ? 0.75f : 1);
                                         });
}

// What the whole song has brought: each of the goods once, and the highest level.
void EpicMissionWindow::showGains()
{
    std::vector<std::pair<const EpicMissionInfo *, int>> gains;
    for (const auto &mission : chain.missions()) {
        const MissionChain::Growth growth = chain.growthOf(mission->RewardItem);
        const auto isSame = [&](const auto &gain) {
            const MissionChain::Growth other = chain.growthOf(gain.first->RewardItem);
            // All levels count as one gain and all stars as another, whatever their item numbers
            // are; other goods must be the same item.
            return growth ? growth.isStar == other.isStar && bool(other)
                          : gain.first->RewardItem == mission->RewardItem;
        };
        const auto known = std::ranges::find_if(gains, isSame);
        // A later mission takes the place of the earlier one, which for levels leaves the last
        // level reached. Counts add up: 5 and then 10 of one item are shown as 15.
        if (known == gains.end())
            gains.emplace_back(mission.get(), mission->RewardItemCount);
        else
            *known = {mission.get(), known->second + mission->RewardItemCount};
    }
    view.gains->fill<ItemCell>(gains, [this](ItemCell &cell, const auto &gain) {
        // Growth is drawn from its mission, since a sum of counts means nothing for a level.
        chain.growthOf(gain.first->RewardItem) ? showAward(cell, *gain.first)
                                               : cell.show(gain.first->RewardItem, gain.second);
    });
}

// True just for a mission that consumes goods, and when the player has enough of them.
static bool canHandIn(const EpicMissionInfo &mission)
{
    return mission.Type == int(EPIC_MISSION_TYPE::消耗) && canPay({{mission.ItemId, mission.ItemCount}});
}

void EpicMissionWindow::RefreshMissionInfo(int id)
{
    const EpicMissionInfo &mission = *chain.missions().at(size_t(id));
    const MissionProgress now = chain.progress();
    // The chain knows the state of its current mission alone, so an earlier one is taken as done.
    const int state = id < now.position ? int(MissionProgress::ChainDone) : now.state;
    const int total = chain.GetTotalMissionCount(mission);

    view.missionName->set(mission.LName());
    view.missionInfo->set(mission.LTaskName());
    view.missionProgress->set(mission.LTaskInfo()); // how to do it
    // Just an open mission shows its count; any other has a full bar with a fixed text.
    if (state == MissionProgress::Open)
        view.bar->show(now.count, total);
    else
        view.bar->showPart(1, text("rvo_247"));
    showAward(*view.awardImage, mission);
    // With too few goods the caption is the ordinary one, because the button then leads to the
    // shop.
    view.startCaption->set(text(canHandIn(mission) ? "epic_hand_in" : "epic_begin"));
    SetButtonState(state);
}

void EpicMissionWindow::SetButtonState(int state)
{
    view.startButton->setActive(state == MissionProgress::Open);
    view.getAwardButton->setActive(state == MissionProgress::Met);
    view.completedButton->setActive(state == MissionProgress::ChainDone);
}

void EpicMissionWindow::showAward(ItemCell &cell, const EpicMissionInfo &mission) const
{
    const MissionChain::Growth growth = chain.growthOf(mission.RewardItem);
    if (growth.isStar)
        cell.show({"mark-star", text("epic_star"), 5});
    else if (growth)
        cell.show({"hero_levels", text("epic_level"), 4, 0, text("kit_level", growth.level)});
    else
        cell.show(mission.RewardItem, mission.RewardItemCount > 1 ? mission.RewardItemCount : 0);
}

void EpicMissionWindow::BtnOfSelectMission(int id)
{
    if (id > chain.progress().position)
        return toast("epic_locked");
    // Without canLookBack a press on a finished mission changes nothing, and the current one stays
    // selected.
    if (canLookBack)
        selected = id;
    refresh();
}

void EpicMissionWindow::BtnOfBeginMission()
{
    const EpicMissionInfo &mission = chain.GetCurEpicMission();
    // Collecting cards is always gated, fights unless opensFightsEarly is set. Gated places are
    // reached through InterfaceJump, the others are opened directly.
    const bool isGated = mission.Type == int(EPIC_MISSION_TYPE::收集卡牌) ||
                         (mission.Type == int(EPIC_MISSION_TYPE::通关) && !opensFightsEarly);
    if (const PanelName place = placeOfMission(mission); place != PanelName::Null)
        return isGated ? InterfaceJump(place) : ShowPanel(place);
    if (mission.Type == int(EPIC_MISSION_TYPE::使用光之石))
        return openShop(0);
    // What remains without a place is either handed in here or has no action at all.
    if (mission.Type != int(EPIC_MISSION_TYPE::消耗))
        return;
    if (!canHandIn(mission))
        return openShop(shopTab);
    // Reached when canHandIn has just found enough goods, so the shop is no longer needed.
    chain.handIn();
    refresh();
}

void EpicMissionWindow::openShop(int tab)
{
    ShopPage::GetInShopIndex = tab;
    ShowPanel(PanelName::WShopPanel);
}

void EpicMissionWindow::BtnOfGetAward()
{
    const EpicMissionInfo &mission = chain.GetCurEpicMission();
    // Read before takeAward, because afterwards the current mission may be the next one. The
    // reference to the old mission still serves for the star below.
    const GoodsInfo goods = chain.goodsOf(mission);
    if (!chain.takeAward())
        return;
    // Moves the window on first, so that the road is already up to date behind the windows opened
    // next.
    ToCurrentMission();

    // Goods and stars have a window of their own; a new level is seen in the refreshed window
    // alone.
    if (goods.Num) {
        GainedGoods::SetGetWindowUI({goods});
    } else if (chain.growthOf(mission.RewardItem).isStar) {
        CompleteAdvanceArgs::OnShow(HeroRoster::Instance().FindRoleInRolelist(chain.hero), CurrentPanelName);
        ShowPanel(PanelName::CompleteAdvance);
    }
}

void EpicMissionWindow::pretendDeed(bool isAuto)
{
    if (!HubState::AllowTestButton)
        return;
    const EpicMissionInfo &mission = chain.GetCurEpicMission();
    MDebug::Log(mission.Type, mission.ArerType);
    // Reports the deed that the current mission asks for, with its own type and area, and lets the
    // chain judge it as usual.
    chain.RecordMissionProgress(EPIC_MISSION_TYPE(mission.Type), mission.ArerType, 0, isAuto);
    refresh();
}
