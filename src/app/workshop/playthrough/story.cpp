/*
 * Plays one story stage for each call of playStory(), starting from the main menu. It takes the
 * next stage while the diary finds it worth trying, and otherwise repeats an earlier one.
 * playStory() does not check the energy itself; hasEnergyForStage() answers that separately.
 */
#include "features/stages/story.h"
#include "app/workshop/playthrough/diary.h"
#include "app/workshop/playthrough/errands.h"
#include "app/workshop/playthrough/hands.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "features/stages/entry_modes.h"
#include "inventory/heroes/hero_steps.h"
#include "inventory/heroes/line_up.h"
#include "ui/stages/tollgate_panel_manager.h"

namespace playthrough {

bool hasEnergyForStage()
{
    return owned(Currencies::Energy) >= StageEntry::rowOf(EntryMode::Story).EnterNeedEnerys;
}

// True if the stage drops fragments in the normal mode and a hero of the present team still has
// too few of that very kind to advance.
static bool dropsWantedFragments(int stage)
{
    const auto map = MapDataManager::getMapData(stage);
    return MapDataManager::getDropTimes(*map, TOLLGATE_MODE::普通) > 0 &&
           std::ranges::any_of(LineUp::ToPlayRole, [&](const auto &hero) {
               return hero && hero->DebrisID == map->DropDebrisID &&
                      owned(hero->DebrisID) < HeroSteps::fragmentsToAdvance(*hero);
           });
}

// Fragments for the team come first; otherwise the richest stage that is safe.
static int stageToRepeat()
{
    // With progress 10 the search starts at stage 7 and goes down; with progress 2 it is held at
    // stage 1.
    const int safe = std::max(1, Story::progress() - 3);
    for (int stage = safe; stage >= 1; --stage)
        if (dropsWantedFragments(stage))
            return stage;
    return safe;
}

static void chooseStage(int stage)
{
    take({"press MainPanel/Adventure", "shown TollgatePanel", "wait 1"});
    // Read only after the panel is shown. The sign gives the direction: -2 presses Previous twice,
    // 0 turns no page.
    const int way = Story::chapterOf(stage) - TollgatePanelManager::Instance()->CurrentGateID;
    for (int turn = 0; turn < std::abs(way); ++turn)
        take({way < 0 ? "press TollgatePanel/Previous" : "press TollgatePanel/Following", "wait 1.2"});
    // Stages count from 1 but gates from 0 within their chapter, so stage 1 is Gate0, and so is
    // the first stage of each later chapter.
    press("TollgatePanel/Gate{}", (stage - 1) % Story::stagesOfChapter);
}

void playStory()
{
    const int next = Story::progress();
    chooseStage(diary().isWorthTrying(fmt::format("stage {}", next)) ? next : stageToRepeat());
    press("WSweepPanel/Start");
    fightStage();
}

} // namespace playthrough
