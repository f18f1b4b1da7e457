/*
 * Defines the tables that wait for their first use, and three lookups over them. Each definition
 * ties a static member of DataManager to its row type and its names, with the same option for when
 * to read. Chargings indexes rows by stage and point and keeps that index, GetMonthCardDataByType
 * gathers a new list at each call, and GetEquipmentChangeAttribute goes by position.
 */
#include "data/tables/data_manager.h"
#include "data/tables/rows/challenges.h"
#include "data/tables/rows/events.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/hometown.h"
#include "data/tables/rows/maps.h"
#include "data/tables/rows/shops.h"
#include "data/tables/rows/vip.h"
#include "engine/core/log.h"

// The tables that are read when a feature first asks for them.
static constexpr auto onFirstUse = TableFile::OnFirstUse;
Table<const VideoAds> DataManager::SpecialVideoAdsData("VideoAds", "VideoAds", onFirstUse);
Table<const AirportData> DataManager::Airport("Airport", "Airport", onFirstUse);
// The rows are not const here, nor in AnniversaryPacks, so whoever holds a row can change it for
// all who share it. Chargings hands out rows of this table.
Table<ChargingData> DataManager::chargingRows("Charging", "Charging", onFirstUse);
Table<const PlayerDataXml> DataManager::playerDataXml("VirtualData", "VirtualData", onFirstUse);
// GetItemsType and exists look up ids 7001 to 7024 here, so asking about such an id is a use of
// this table too.
Table<const GiftBoxData> DataManager::giftBoxData("Box", "Box", onFirstUse);
Table<const HeroBreakClass> DataManager::heroBreak("HeroBreak", "HeroBreak", onFirstUse);
// The order of the rows matters: GetEquipmentChangeAttribute takes a row by its place and compares
// no column.
Table<const EquipmentResetAttribute> DataManager::equipmentReset("EquipmentsReset", "EquipmentsReset",
                                                                 onFirstUse);
Table<const LoginItem> DataManager::loginItem("Login", "Login", onFirstUse);
Table<const GiftVIPInfo> DataManager::giftVIPInfo("GiftVip", "GiftVip", onFirstUse);
Table<const VIPInfoXml> DataManager::vipAddtionInfoXml("VipInfo", "VipInfo", onFirstUse);
Table<const BattleTown> DataManager::battleTownInfo("BattleTown", "BattleTown", onFirstUse);
Table<const BattleTownConfig> DataManager::battleTownConfigInfo("BattleTownConfig", "BattleTownConfig",
                                                                onFirstUse);
Table<const BattleTownRoll> DataManager::battleTownRollInfo("BattleTownRoll", "BattleTownRoll", onFirstUse);
Table<const BattleHero> DataManager::battleHeroInfo("BattleHero", "BattleHero", onFirstUse);
Table<const GiftBattle> DataManager::giftBattleInfo("GiftBattle", "GiftBattle", onFirstUse);
Table<const TiesCondition> DataManager::tiesCondition("TiesCondition", "TiesCondition", onFirstUse);
TableById<const TiesInfo> DataManager::tiesInfo("TiesInfo", "TiesInfo", onFirstUse);
Table<const TiesPlues> DataManager::tiesPlues("TiesPlues", "TiesPlues", onFirstUse);
TableById<const BossInfo> DataManager::bossInfo("BossInfo", "BossInfo", onFirstUse);
Table<const EpicMissionInfo> DataManager::emInfo("Legend", "Legend", onFirstUse);
TableById<const CapsuleData> DataManager::capsuleInfo("Capsule", "Capsule", onFirstUse);
Table<const MonthCardData> DataManager::monthCardInfo("MonthCard", "MonthCard", onFirstUse);
Table<const BuildReward> DataManager::BuildRewardInfo("BuildReward", "BuildReward", onFirstUse);
Table<const BuildCore> DataManager::BuildCoreInfo("BuildCore", "BuildCore", onFirstUse);
Table<const BuildQuest> DataManager::BuildQuestInfo("BuildQuest", "BuildQuest", onFirstUse);
Table<const FestivalSevenData> DataManager::FestivalSevenDatas("FestivalSeven", "FestivalSeven", onFirstUse);
Table<const AnniversaryCheck> DataManager::AnniversaryChecks("AnniversaryCheck", "AnniversaryCheck",
                                                             onFirstUse);
Table<const AnniversaryWish> DataManager::AnniversaryWishes("AnniversaryWish", "AnniversaryWish", onFirstUse);
Table<const AnniversaryCake> DataManager::AnniversaryCakes("AnniversaryCake", "AnniversaryCake", onFirstUse);
Table<AnniversaryPack> DataManager::AnniversaryPacks("AnniversaryPack", "AnniversaryPack", onFirstUse);
Table<const HeroTaskRewardData> DataManager::HeroTaskRewardDatas("HeroTaskReward", "HeroTaskReward",
                                                                 onFirstUse);
Table<const HeroTaskData> DataManager::HeroTaskDatas("HeroTask", "HeroTask", onFirstUse);
Table<const HerotargetData> DataManager::HeroTargetLists("HeroTarget", "HeroTarget", onFirstUse);
Table<const SceneInfoRow> DataManager::sceneInfo("sceneInfo", "sceneInfo", onFirstUse);

const OrderedMap<std::string, std::shared_ptr<ChargingData>> &DataManager::Chargings()
{
    // Filled at the first call and kept for the rest of the run. Point 3 of stage 12 gets the key
    // "12_3"; without the underscore, point 23 of stage 1 would give "123" as well.
    static OrderedMap<std::string, std::shared_ptr<ChargingData>> points;
    // As long as the table yields no rows the map stays empty, and each call tries again.
    if (points.empty())
        for (const auto &row : chargingRows)
            if (!points.insert(std::to_string(row->MapID) + '_' + std::to_string(row->Point), row))
                Log::warning("Charging: point " + std::to_string(row->Point) + " of stage " +
                             std::to_string(row->MapID) + " stands there twice");
    return points;
}

LoadDatas::Rows<const MonthCardData> DataManager::GetMonthCardDataByType(int type)
{
    // The cards keep the table's order, and a type that no card has gives an empty list.
    LoadDatas::Rows<const MonthCardData> cards;
    for (const auto &card : monthCardInfo)
        if (card->Type == type)
            cards.push_back(card);
    return cards;
}

const EquipmentResetAttribute &DataManager::GetEquipmentChangeAttribute(int attributeID)
{
    // Numbers begin at 1, so 1 is the first row and 3 has index 2. The caller must pass a number
    // from 1 to the count of rows: 0 would wrap around to the largest size_t.
    return *equipmentReset[size_t(attributeID - 1)];
}
