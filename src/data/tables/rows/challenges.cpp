/*
 * Defines the DataManager tables whose rows challenges.h declares, each bound to the name of its
 * data. SparkDatas and SparkLevels are given no read option and so take the default, while the
 * others are marked to be read at first use.
 */
#include "data/tables/rows/challenges.h"
#include "data/tables/data_manager.h"

Table<const SparkData> DataManager::SparkDatas("Challenge");
Table<const SparkLevel> DataManager::SparkLevels("ChallengeLevel");
Table<const PlayerDataXml> DataManager::playerDataXml("VirtualData", onFirstUse);
Table<const BattleTown> DataManager::battleTownInfo("BattleTown", onFirstUse);
Table<const BattleTownConfig> DataManager::battleTownConfigInfo("BattleTownConfig", onFirstUse);
Table<const BattleTownRoll> DataManager::battleTownRollInfo("BattleTownRoll", onFirstUse);
Table<const BattleHero> DataManager::battleHeroInfo("BattleHero", onFirstUse);
Table<const GiftBattle> DataManager::giftBattleInfo("GiftBattle", onFirstUse);
TableById<const BossInfo> DataManager::bossInfo("BossInfo", onFirstUse);
Table<const EpicMissionInfo> DataManager::emInfo("Legend", onFirstUse);
