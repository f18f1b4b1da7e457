/*
 * Ties each kind of deed to its counters, the field of the row that holds its target, its picture
 * and the window where it is done. The table is fixed, and Deed::of searches it by number.
 */
#include "features/daily/achievements/deeds.h"
#include "data/tables/rows/events.h"
#include "features/daily/achievements/achievement_data_manager.h"
#include <algorithm>

using enum AchievementDataManager::DeedKind;
using enum PanelName;
using Counts = AchievementRecord;

// Guard has null for both counters, so they must be tested before use.
static constexpr Deed deeds[] = {
    {Story, &Counts::FinishStoryModeTimesTotal, &Counts::FinishStoryModeTimesToday,
     &Achievement::LevelPassedTimes, "sailboat", TollgatePanel},
    {Tower, &Counts::FinishFCTowerTimesTotal, &Counts::FinishFCTowerTimesToday,
     &Achievement::LevelPassedTimes, "lighthouse", WPyrelleTowerPanel},
    {Prison, &Counts::FinishPrisionTimesTotal, &Counts::FinishPrisionTimesToday,
     &Achievement::LevelPassedTimes, "chain", WPrisonPanel},
    {Arena, &Counts::EnterPVPTimesTotal, &Counts::EnterPVPTimesToday, &Achievement::LevelPassedTimes,
     "boxing-glove", PVPMainPanel},
    {EquipmentLevels, &Counts::EquipmentLevelUpTimesTotal, &Counts::EquipmentLevelUpTimesToday,
     &Achievement::EquipmentLevelUpTimes, "hammer", EquipmentPanel},
    {Guard, nullptr, nullptr, &Achievement::LevelPassedTimes, "lantern", WPolicePanel},
};
// A new row without a picture or a window fails to compile.
static_assert(std::ranges::all_of(deeds, [](const Deed &deed) { return deed.picture && deed.way != Null; }));

const Deed *Deed::of(int levelType)
{
    // The result points into the static table, so it stays valid and is not to be deleted.
    const auto deed = std::ranges::find(deeds, levelType, &Deed::levelType);
    return deed == std::end(deeds) ? nullptr : deed;
}
