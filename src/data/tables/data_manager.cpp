/*
 * Defines the language and level tables and reads the static tables when the game starts.
 * created() resets the outcome of an earlier start and launches LoadData, which waits for a frame
 * before each group of tables and leaves out those already read. LoadOver is set once all groups
 * are in, and the seven-day tables follow without another wait. An exception ends the loading and
 * leaves its text in LoadFailure.
 */
#include "data/tables/data_manager.h"
#include "engine/core/log.h"
#include "framework/core/m_debug.h"
#include "framework/text/language_manager.h"
#include "framework/text/translate.h"

COMPONENT(DataManager)

// All other tables stand beside the types of their rows: "rows/heroes.cpp" and so on.
Table<const Translate> DataManager::LanguageXmlConfigdata("Translate");
Table<const Translate> DataManager::LanguageCommonConfigdata("Translate2", "Translate");
LevelTable DataManager::RoleLevelUpExp("HeroLevelUp", "level", "Exp");
LevelTable DataManager::PlayerLevelUpExp("UserLevelUp", "level", "levelExp");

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

// Some may have been read ahead.
static void readMissing(TableList tables)
{
    // The list was taken by value, so shortening it here leaves the groups in `steps` whole for
    // another start.
    std::erase_if(tables, [](const TableFile *table) { return table->isRead(); });
    readTables(tables);
}

void DataManager::created()
{
    // Both are static and outlive the object, so a second start would otherwise see the result of
    // the first.
    LoadOver = false;
    LoadFailure.clear();
    start(LoadData());
}

Routine DataManager::LoadData()
{
    MDebug::Log("读取数据-----------");
    try {
        for (const TableList &tables : steps) {
            co_await nextFrame();
            readMissing(tables);
            // Recognises the group by its first table: LanguageXmlConfigdata has to stay at the
            // front of its list, or the language manager would not get its rows here.
            if (tables.front() == &LanguageXmlConfigdata) { // texts are wanted while the rest still loads
                LanguageManager::useRows(LanguageConfigType::林岚的表, &LanguageXmlConfigdata.all());
                LanguageManager::useRows(LanguageConfigType::UI显示的文字, &LanguageCommonConfigdata.all());
            }
        }
        LoadOver = true;
        // An error in these tables still fills LoadFailure, although LoadOver is already true by
        // then.
        readMissing(afterLoadOver);
    } catch (const std::exception &error) {
        // After an error in one of the groups the later ones stay unread and LoadOver stays false.
        LoadFailure = error.what();
        Log::error(LoadFailure);
    }
}
