/*
 * Reads progress and stars from the profile for the mode in HubState::tollgateMode, so one stage
 * number can give different answers in normal and elite mode.
 */
#include "features/stages/story.h"
#include "data/save/profile.h"
#include "framework/core/state.h"

bool Story::isElite()
{
    return HubState::tollgateMode == TOLLGATE_MODE::精英;
}

bool Story::isOffered(TOLLGATE_MODE mode)
{
    return mode == TOLLGATE_MODE::普通 || PlayerDataManager::Instance().Player.Scene > 4 * stagesOfChapter;
}

int Story::progress()
{
    const PlayerData &player = PlayerDataManager::Instance().Player;
    // Kept within 1 to 54: a saved 0 opens the first stage, and a number past the end means the
    // last.
    return std::clamp(isElite() ? player.EliteScene : player.Scene, 1, stages);
}

int Story::stars(int stage)
{
    const PlayerDataManager &profile = PlayerDataManager::Instance();
    const int *earned =
        (isElite() ? profile.EliteLevelStars : profile.LevelStars).find(std::to_string(stage));
    return earned ? std::clamp(*earned, 0, mostStars) : 0;
}

void Story::skipStage()
{
    PlayerDataManager &profile = PlayerDataManager::Instance();
    // Stars come first, because progress() is read anew and would name the next stage once the
    // maximum is raised.
    profile.setLevelStar(std::to_string(progress()), mostStars, HubState::tollgateMode);
    profile.setCurrentMaxLevel(progress() + 1);
}
