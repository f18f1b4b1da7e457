/*
 * Picks the trial window, if any, for the current story stage. offer() rules out elite mode,
 * stages that have stars and a running tutorial, then prefers a lent hero from a fixed table to a
 * skin for the leader.
 */
#include "features/stages/stage_trials.h"
#include "data/tables/rows/heroes.h"
#include "economy/videos/video_gifts.h"
#include "features/stages/story.h"
#include "framework/core/state.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skins.h"

std::shared_ptr<HeroData> StageTrials::lentHero(int stage)
{
    static constexpr std::pair<int, int> heroes[] = {{4, 5025}, {6, 5018}, {8, 5006}};
    constexpr int stars = 6;
    const auto found = std::ranges::find(heroes, stage, &std::pair<int, int>::first);
    return found == std::end(heroes) ? nullptr : HeroRows::CreateRole(found->second, stars, stage);
}

// Skins are lent at every third stage, but at none that ends a chapter. Earlier chapters have enough to try.
static bool isTimeForSkin(int stage)
{
    const auto &leader = LineUp::ToPlayRole[0];
    // With nine stages to a chapter this starts after stage 27 and gives 29, 32, 35 and so on.
    // Chapters end at multiples of 9, which leave no remainder by 3 and so are never hit.
    return stage > 3 * Story::stagesOfChapter && stage % 3 == 2 && SkinTrial::GetReaminNum() > 0 && leader &&
           !HeroSkins::GetNoBuySkinList(*leader).empty();
}

PanelName StageTrials::offer()
{
    const int stage = HubState::CurrentLevel;
    if (Story::isElite() || Story::stars(stage) > 0 || TutorialState::TutorialPlaying)
        return PanelName::Null;
    if (lentHero(stage))
        return PanelName::MonthCardDemoPanel;
    return isTimeForSkin(stage) ? PanelName::AdsSkin_Window : PanelName::Null;
}
