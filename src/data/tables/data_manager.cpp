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

// A table's file, and the tag of its rows where that has another name. Those that a feature reads first are
// in late_tables.cpp: one file for all takes half a minute to compile.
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
