#include "data/tables/rows/hometown.h"
#include "data/tables/data_manager.h"

// The first three are also read at the start, but who asks before that has them at once.
Table<const BuildBreak> DataManager::BuildBreakInfo("BuildBreak", onFirstUse);
Table<const BuildLevel> DataManager::BuildLevelInfo("BuildLevel", onFirstUse);
Table<const BuildEffect> DataManager::BuildEffectInfo("BuildEffect", onFirstUse);
Table<const BuildReward> DataManager::BuildRewardInfo("BuildReward", onFirstUse);
Table<const BuildCore> DataManager::BuildCoreInfo("BuildCore", onFirstUse);
Table<const BuildQuest> DataManager::BuildQuestInfo("BuildQuest", onFirstUse);
