/*
 * Defines the tables for goals, sign-in and festival events and ties each to the name of its data.
 * Those marked onFirstUse are read when something first asks for them. Rows are const unless the
 * program may change them in place.
 */
#include "data/tables/rows/events.h"
#include "data/tables/data_manager.h"

// Not const, because each row also carries progress such as isReached, which FIELDS leaves out.
Table<Achievement> DataManager::Achievements("Achievement");
Table<const IosDailyActivityConfig> DataManager::IosDailyActivityConfigs("IosDailyActivityConfig");
Table<SevenDayTask> DataManager::SevenDayTasks("SevenDayTask");
Table<SevenDayReward> DataManager::SevenDayRewards("SevenDay");
Table<const LoginItem> DataManager::loginItem("Login", onFirstUse);
Table<const FestivalSevenData> DataManager::FestivalSevenDatas("FestivalSeven", onFirstUse);
Table<const AnniversaryCheck> DataManager::AnniversaryChecks("AnniversaryCheck", onFirstUse);
Table<const AnniversaryWish> DataManager::AnniversaryWishes("AnniversaryWish", onFirstUse);
Table<const AnniversaryCake> DataManager::AnniversaryCakes("AnniversaryCake", onFirstUse);
Table<AnniversaryPack> DataManager::AnniversaryPacks("AnniversaryPack", onFirstUse);
Table<const HeroTaskRewardData> DataManager::HeroTaskRewardDatas("HeroTaskReward", onFirstUse);
Table<const HeroTaskData> DataManager::HeroTaskDatas("HeroTask", onFirstUse);
Table<const HerotargetData> DataManager::HeroTargetLists("HeroTarget", onFirstUse);
