#include "app/wiring/wiring.h"
#include "economy/videos/video_gifts.h"
#include "features/results/fight_tasks.h"
#include "features/stages/entry_modes.h"
#include "features/stages/stage_offers.h"
#include "features/stages/sweeps.h"
#include "features/stages/team_rules.h"
#include "framework/core/state.h"
#include "inventory/heroes/line_up.h"
#include "inventory/stages/stage_drops.h"
#include "shell/main_menu/menu_gates.h"
#include "shell/main_menu/menu_rows.h"
#include "shell/main_menu/start_pop_ups.h"
#include "ui/stages/sweep_windows.h"
#include "ui/stages/tollgate_panel_manager.h"

// A sweep is told to those who count won story stages.
static void countSweep(int mapId)
{
    constexpr int storyMap = 1, storyStageWon = 7;
    StageDrops::stageFinished(mapId);
    FightTasks::sevenDayTask(storyMap, mapId);
    FightTasks::pellanMission(storyStageWon);
}

static void countStoryEntry()
{
    constexpr int withAnybody = 0, withTheseHeroes = 1;
    FightTasks::heroTask(withAnybody, {});
    FightTasks::heroTask(withTheseHeroes, LineUp::ToPlayRole);
}

// After the first chapter, and never on top of a video's offer.
static void offerHeroAbove(PanelName window)
{
    if (window == PanelName::TollgatePanel && StartPopUps::haveCome &&
        MenuGates::progress() > opensAbove::firstChapter && !UIManagerBase::Instances->JudgeHavePopUpWindow())
        TollgatePanelManager::Instance()->OpenXendrelGift();
}

// What comes up on the way into a fight is offered when the player is back, one at each full window. A new
// offer that waits for a moment comes here, too: CONTRIBUTING.md has an example.
static std::set<PanelName> dueOffers;

static void greetWithDueOffer(PanelName)
{
    if (!dueOffers.empty() && !HubState::isInGame && !TutorialState::TutorialPlaying &&
        !UIManagerBase::Instances->JudgeHavePopUpWindow())
        UIManagerBase::Instances->greetWith(dueOffers.extract(dueOffers.begin()).value());
}

static const Wiring stagesWiring(WiredFeature::Battle, [] {
    Wiring::everyDay[DailyReset::NarvokTries] = NarvokTries::ClearData;
    Wiring::everyDay[DailyReset::StageSelect] = StageOffers::ClearData;
    MenuRows::facts[MenuFact::TeamDot] = TeamRules::CanShowRedpoint;
    Sweeps::swept.listen(countSweep);
    StageEntry::storyEntered.listen(countStoryEntry);
    UIManagerBase::fullWindowShown.listen(offerHeroAbove);
    UIManagerBase::fullWindowShown.listen(greetWithDueOffer);
    SkinTrial::accepted.listen([](const auto &) { dueOffers.insert(PanelName::TestSkinEnd_Window); });
});
