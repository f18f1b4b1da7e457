/*
 * Fills the list of a legend's stages and the window before the fight, for Forlan and Pellan
 * alike. The list writes the tapped index into a LegendStages object and opens the ready window,
 * which reads the chosen map back from the same object. Both count the remaining wins there, and
 * both draw themselves again when a new day begins. The fight itself starts with the common
 * line-up, and the day's box is handled by ForlanStages.
 */
#include "ui/legends/stage_windows.h"
#include "data/clock/time_data_manager.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/challenges.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "engine/ui/gold_button.h"
#include "features/legends/forlan.h"
#include "features/stages/team_rules.h"
#include "inventory/pay.h"
#include "ui/kit/kit.h"
#include "ui/legends/legend_views.h"
#include "ui/modes/mode_fight.h"
#include "ui/stages/entry_views.h"
#include "windows/base_panel.h"

COMPONENT(LegendStageCard)
WINDOW(ForlanLegendFightPanel, ForlanLegendFightPanel)
WINDOW(PellanLegendFightPanel, PellanLegendFightPanel)
WINDOW(ForlanReadyFightPanel, ForlanReadyFightPanel)
WINDOW(PellanReadyFightPanel, PellanReadyFightPanel)

static std::string askToSing(const EpicMissionInfo &mission)
{
    return text("kqe_398") + mission.LName() + text("kqe_399");
}

// What the player comes for. The rest is found everywhere, and the stage's own window tells all.
static std::vector<ItemAmount> bestFinds(const MapData &map)
{
    std::vector<ItemAmount> finds = findsOf(map);
    // Keeps the first two and the last: of A, B, C, D, E it erases C and D and leaves A, B, E.
    // Three or fewer stay as they are.
    if (finds.size() > 3)
        finds.erase(finds.begin() + 2, finds.end() - 1);
    return finds;
}

void LegendStageList::_OnEnable()
{
    whileShown(TimeDataManager::newDay, [this] { _OnEnable(); });
    view.remainNumText->set(text("legend_wins", stages.GetRemainNum()));
    // The stage to recommend: starts at the hardest one that the team's power allows and steps
    // back over locked ones. If that is index 4 and 3 and 4 are locked, it ends at 2. Index 0 is
    // taken without asking whether it is locked.
    size_t next = hardestWithin(LineUp::GetTotalPower(), stages.mapId);
    while (next > 0 && stages.missionBefore(int(next))) // that one is locked
        --next;
    view.cards->fill<LegendStageCard>(stages.mapId, [&](LegendStageCard &card, int id, int index) {
        const auto map = MapDataManager::getMapData(id);
        // The mission that must be done first, or null when the stage is open. The lock, the
        // invitation and the button below all follow from it.
        const EpicMissionInfo *before = stages.missionBefore(index);
        moveView(*card.object().find("Stage"), index);
        showOnStand(*card.showImage, map->BossID.at(0));
        card.title->set(map->LMapName());
        card.describ->set(map->LMapDescribe());
        card.invites->set(before ? text("legend_after", before->LName()) : text("entry_start"));
        card.power->set(map->power);
        // Equal power counts as enough and is shown as good.
        card.power->Value->setColor(LineUp::GetTotalPower() < map->power ? Theme::Bad : Theme::Good);
        showFinds(*card.finds, bestFinds(*map));
        card.finds->setVisible(size_t(index) == next); // of the others the next window tells
        lift(card.object(), size_t(index) == next);
        card.lock->setActive(before);
        card.enter->means = before                  ? GoldButton::Short
                            : size_t(index) == next ? GoldButton::Best
                                                    : GoldButton::Enough;
        card.enter->get<Image>()->setSprite(before ? "well" : "button-main"); // tells what comes first
    });
}

void LegendStageList::BtnOfSelectLevel(int index)
{
    // A locked stage names the mission it waits for, and leaves the earlier choice as it was.
    if (const EpicMissionInfo *before = stages.missionBefore(index))
        return HubServices::CreatTips(askToSing(*before));
    // Must be set before the window opens, because its first refresh asks for chosenMap().
    stages.index = index;
    ShowPanel(ready);
}

void LegendReadyWindow::_OnEnable()
{
    view.selectBox->choose(0);
    // Sets the two halves of the window to match the tab, whatever choose() itself may call.
    BtnOfSwapBox(0);
    whileShown(TimeDataManager::newDay, [this] { RefreshUI(); });
    RefreshUI();
}

void LegendReadyWindow::BtnOfSwapBox(int i)
{
    view.missionInfo->setActive(i == 0);
    view.completeAward->setActive(i == 1);
    view.missionShow->setVisible(i == 0);
    view.giver->setActive(i == 1);
}

void LegendReadyWindow::RefreshUI()
{
    const auto mapData = MapDataManager::getMapData(stages.chosenMap());
    showOnStand(*view.missionShow, mapData->BossID.at(0));
    view.missionName->set(mapData->LMapName());
    view.missionDescrib->set(mapData->LMapDescribe());
    showFinds(*view.awardIcon, findsOf(*mapData));
    // An empty place in the line-up still gets a cell, which is then hidden, so the others keep
    // their order.
    view.fightRole->fill<ItemCell>(LineUp::ToPlayRole, [](ItemCell &cell, const auto &hero) {
        cell.show(hero);
        cell.setVisible(hero != nullptr);
    });
    view.remainNumText->set(text("legend_wins", stages.GetRemainNum()));
    const bool isStrong = showPowers(LineUp::ToPlayRole, mapData->power, *view.ownPower, *view.stagePower);
    // Weakness only warns. The start button depends on the wins left and on having at least one
    // hero.
    view.tooWeak->setActive(!isStrong);
    setReady(*view.Start, stages.GetRemainNum() > 0 && !TeamRules::isEmpty(LineUp::ToPlayRole));

    const ForlanStages::Award box = ForlanStages::ReadTodayGot();
    // The box is read and filled in for Pellan too, but there the tabs that lead to it are hidden.
    view.selectBox->object().setActive(stages.levelType == RewardMode::Forlan);
    view.selectBox->setDot(1, box == ForlanStages::Due);
    view.firstIcon->show(ForlanStages::dailyBox);
    view.firstIcon->setTicked(box == ForlanStages::Taken);
    // A box that is due and one that is not yet earned share a text. The button and the dot tell
    // them apart.
    view.awardTip->set(text(box == ForlanStages::Taken ? "rvo_239" : "rvo_233"));
    view.awardButton->setActive(box == ForlanStages::Due);
    view.awardButton->get<GoldButton>()->means = GoldButton::Free;
}

void LegendReadyWindow::BtnOfFight()
{
    // Asked again at the tap, whatever the button looked like. When both things are missing, the
    // player hears about the tries first.
    if (stages.GetRemainNum() < 1)
        return toast(stages.noTries);
    if (TeamRules::isEmpty(LineUp::ToPlayRole))
        return toast("pyt_54");
    enterModeFight(stages.levelType, stages.chosenMap(), LineUp::ToPlayRole);
}

void LegendReadyWindow::BtnOfGetFirstAward()
{
    // The gain is shown if the box was really handed over. The refresh follows in either case, so
    // the button always matches the stored state.
    if (ForlanStages::takeBox())
        GainedGoods::SetGetWindowUI(ForlanStages::dailyBox, 1);
    RefreshUI();
}
