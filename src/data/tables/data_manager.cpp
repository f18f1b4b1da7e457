#include "data/tables/data_manager.h"
#include "data/tables/rows/challenges.h"
#include "data/tables/rows/events.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/hometown.h"
#include "data/tables/rows/items.h"
#include "data/tables/rows/maps.h"
#include "data/tables/rows/shops.h"
#include "data/tables/rows/union.h"
#include "data/tables/rows/vip.h"
#include "engine/core/log.h"
#include "framework/core/m_debug.h"
#include "framework/text/language_manager.h"
#include "framework/text/translate.h"

COMPONENT(DataManager)

// A table's file, and the tag of its rows where that has another name.
static constexpr auto onFirstUse = TableFile::OnFirstUse;
Table<const Translate> DataManager::LanguageXmlConfigdata("Translate");
Table<const Translate> DataManager::LanguageCommonConfigdata("Translate2", "Translate");
Table<const EnemyData> DataManager::Enemies("Enemy");
TableById<const HeroData> DataManager::Roles("Hero");
TableById<const SkillData> DataManager::Skills("Skill");
Table<const RoleQuality> DataManager::RoleQualityDatas("Star");
Table<const SkinLevelData> DataManager::SkinLevel("SkinLevel");
TableById<const ItemData> DataManager::Items("Items", "Item");
Table<const EquipmentData> DataManager::Equipments("Equipments", "Equipment");
Table<const EquipmentsCombination> DataManager::EquipmentsCombinations("EquipmentsCombination");
Table<const RunesData> DataManager::Runes("Rune");
Table<const ZectersData> DataManager::Zecters("Zecter");
Table<const CardData> DataManager::Cards("Card");
TableById<const Strengthening> DataManager::EquipmentLevelData("Strengthening");
Table<const CardAttribute> DataManager::CardAttributes("CardAttribute");
Table<const ZecterAttribute> DataManager::ZecterAttributes("ZecterAttribute");
Table<const SparkData> DataManager::SparkDatas("Challenge");
Table<const SparkLevel> DataManager::SparkLevels("ChallengeLevel");
Table<Achievement> DataManager::Achievements("Achievement");
Table<const ShopData> DataManager::ShopSellDatas("Shop");
TableById<const GiftData> DataManager::GiftBags("Gift", "GiftBag");
TableById<const MapData> DataManager::MapDatas("Map");
TableById<const BuffData> DataManager::Buffs("Buffer");
Table<const LegendExchange> DataManager::LegendExchangeDatas("LegendExchange");
Table<const SceneBox> DataManager::SceneBoxes("SceneBox", "Box");
LevelTable DataManager::RoleLevelUpExp("HeroLevelUp", "level", "Exp");
LevelTable DataManager::PlayerLevelUpExp("UserLevelUp", "level", "levelExp");
TableById<const DialogueData> DataManager::Dialogues("Dialogue");
Table<const GroupPrefixsData> DataManager::GropPrefixs("GroupPrefix");
Table<const GroupMsgData> DataManager::GroupMsgs("GroupMsg");
Table<const GroupRedPacketData> DataManager::GroupRedPackets("GroupRedPacket");
Table<const GroupTaskData> DataManager::GroupTask("GroupTask");
Table<const GrouptaskRewardData> DataManager::GroupTaskReward("GrouptaskReward");
Table<const GroupShop> DataManager::UnionGroupShopData("GroupShop");
TableById<const PowerGemData> DataManager::PowGems("PowerGem");
Table<const PowerGemAttributeXML> DataManager::PowerAttribute("PowerGemAttribute");
Table<const VipXmlInfo> DataManager::vipXmlInfo("Vip");
Table<const BuildBreak> DataManager::BuildBreakInfo("BuildBreak", "BuildBreak", onFirstUse);
Table<const BuildLevel> DataManager::BuildLevelInfo("BuildLevel", "BuildLevel", onFirstUse);
Table<const BuildEffect> DataManager::BuildEffectInfo("BuildEffect", "BuildEffect", onFirstUse);
Table<const VipExp> DataManager::vipExps("VipExp");
Table<const IosDailyActivityConfig> DataManager::IosDailyActivityConfigs("IosDailyActivityConfig");
Table<const DrawShop> DataManager::DrawShopData("DrawShop");
Table<const PrizeWheelData> DataManager::PrizeWheels("PrizeWheel");
Table<SevenDayTask> DataManager::SevenDayTasks("SevenDayTask");
Table<SevenDayReward> DataManager::SevenDayRewards("SevenDay");

Table<const VideoAds> DataManager::SpecialVideoAdsData("VideoAds", "VideoAds", onFirstUse);
Table<const AirportData> DataManager::Airport("Airport", "Airport", onFirstUse);
Table<ChargingData> DataManager::chargingRows("Charging", "Charging", onFirstUse);
Table<const PlayerDataXml> DataManager::playerDataXml("VirtualData", "VirtualData", onFirstUse);
Table<const GiftBoxData> DataManager::giftBoxData("Box", "Box", onFirstUse);
Table<const HeroBreakClass> DataManager::heroBreak("HeroBreak", "HeroBreak", onFirstUse);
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

using TableList = std::vector<const TableFile *>;

// What is read in each frame of the start.
static const TableList steps[] = {
    {&DataManager::LanguageXmlConfigdata, &DataManager::LanguageCommonConfigdata, &DataManager::Enemies,
     &DataManager::Roles},
    {&DataManager::Skills, &DataManager::RoleQualityDatas, &DataManager::SkinLevel},
    {&DataManager::Items, &DataManager::Equipments, &DataManager::EquipmentsCombinations,
     &DataManager::Runes},
    {&DataManager::Zecters, &DataManager::Cards},
    {&DataManager::EquipmentLevelData, &DataManager::CardAttributes},
    {&DataManager::ZecterAttributes, &DataManager::SparkDatas, &DataManager::SparkLevels,
     &DataManager::Achievements},
    {&DataManager::ShopSellDatas, &DataManager::GiftBags, &DataManager::MapDatas, &DataManager::Buffs,
     &DataManager::LegendExchangeDatas},
    {&DataManager::SceneBoxes, &DataManager::RoleLevelUpExp, &DataManager::PlayerLevelUpExp},
    {&DataManager::Dialogues},
    {&DataManager::GropPrefixs, &DataManager::GroupMsgs, &DataManager::GroupRedPackets,
     &DataManager::GroupTask, &DataManager::GroupTaskReward},
    {&DataManager::UnionGroupShopData, &DataManager::PowGems, &DataManager::PowerAttribute,
     &DataManager::vipXmlInfo},
    {&DataManager::BuildBreakInfo, &DataManager::BuildLevelInfo, &DataManager::BuildEffectInfo,
     &DataManager::vipExps, &DataManager::IosDailyActivityConfigs, &DataManager::DrawShopData,
     &DataManager::PrizeWheels},
};
static const TableList afterLoadOver = {&DataManager::SevenDayTasks, &DataManager::SevenDayRewards};

void DataManager::created()
{
    LoadOver = false;
    LoadFailure.clear();
    start(LoadData());
}

Routine DataManager::LoadData()
{
    MDebug::Log("读取数据-----------");
    try {
        for (const TableList &tables : steps) {
            co_await seconds(0);
            readTables(tables);
            if (tables.front() == &LanguageXmlConfigdata) { // texts are wanted while the rest still loads
                LanguageManager::useRows(LanguageConfigType::林岚的表, &LanguageXmlConfigdata.all());
                LanguageManager::useRows(LanguageConfigType::UI显示的文字, &LanguageCommonConfigdata.all());
            }
        }
        LoadOver = true;
        readTables(afterLoadOver);
    } catch (const std::exception &error) {
        LoadFailure = error.what();
        Log::error(LoadFailure);
    }
}

const OrderedMap<std::string, std::shared_ptr<ChargingData>> &DataManager::Chargings()
{
    static OrderedMap<std::string, std::shared_ptr<ChargingData>> points;
    if (points.empty())
        for (const auto &row : chargingRows)
            if (!points.insert(std::to_string(row->MapID) + '_' + std::to_string(row->Point), row))
                Log::warning("Charging: point " + std::to_string(row->Point) + " of stage " +
                             std::to_string(row->MapID) + " stands there twice");
    return points;
}

LoadDatas::Rows<const MonthCardData> DataManager::GetMonthCardDataByType(int type)
{
    LoadDatas::Rows<const MonthCardData> cards;
    for (const auto &card : monthCardInfo)
        if (card->Type == type)
            cards.push_back(card);
    return cards;
}

const EquipmentResetAttribute &DataManager::GetEquipmentChangeAttribute(int attributeID)
{
    return *equipmentReset[size_t(attributeID - 1)];
}
