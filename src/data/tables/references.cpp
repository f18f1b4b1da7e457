/*
 * Checks that the ids and text keys written in table rows lead somewhere. A Target says whether
 * one piece of text names an existing thing, and the list of references ties columns of a table to
 * a Target. brokenReferences goes through that list, has idsIn take each column apart into single
 * ids, and makes a line of text for each that its Target rejects. It passes over tables not read
 * yet, so it has to run after the loading of those it is to check.
 */
#include "data/tables/references.h"
#include "data/tables/data_manager.h"
#include "data/tables/item_kinds.h"
#include "data/tables/rows/gear.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/resources.h"
#include "engine/text/delimited.h"
#include "framework/text/translate.h"
#include <algorithm>
#include <fmt/format.h>
#include <set>

// What a reference can name. Columns hold one of them or several, also with a count behind: "5=2,108=30".
struct Target {
    const char *name;
    // A plain function pointer, so the checks are lambdas without captures or template instances
    // that have their table as an argument. It gets one id without its count, and never an empty
    // one.
    bool (*exists)(std::string_view text);
};

template<auto &table> static bool hasRow(std::string_view text)
{
    const auto id = toInt(text);
    // Text that is no number fails, and so is reported like an id without a row.
    return id && (*id <= 0 || table.contains(*id)); // 0 and -1 stand for none
}

// For tables that are searched through a column: an enemy is found by its RoleID. The column is a
// template argument too, which lets the instance fit the pointer in Target.
template<auto &table, auto column> static bool hasRowWith(std::string_view text)
{
    const auto id = toInt(text);
    return id && (*id <= 0 || table.find(column, *id));
}

template<auto &table> static bool hasText(std::string_view key)
{
    // Built once per table, at the first check, as many keys are tested against the same rows.
    // Texts that come into the table later are not seen.
    static const auto keys = [] {
        // The transparent std::less<> lets contains take a string_view without making a string of
        // it.
        std::set<std::string, std::less<>> all;
        for (const auto &row : table)
            all.insert(row->Info);
        return all;
    }();
    return keys.contains(key);
}

static constexpr Target goods{"goods", [](std::string_view text) {
                                  const auto id = toInt(text);
                                  // This goes through the same steps as the lookup of icons and
                                  // names, so currencies, boxes and named products count as goods
                                  // too.
                                  return id && (*id <= 0 || EnumOfItems::exists(*id));
                              }};
static constexpr Target hero{"hero", hasRow<DataManager::Roles>};
static constexpr Target enemy{"enemy", hasRowWith<DataManager::Enemies, &EnemyData::RoleID>};
static constexpr Target skill{"skill", hasRow<DataManager::Skills>};
// What stands before the first slash names the file: "fire/2" asks for "skills/fire". Without a
// slash, find gives npos and substr takes the whole text.
static constexpr Target skillRecord{"file of assets/skills", [](std::string_view text) {
                                        return Resources::has("skills/" +
                                                              std::string(text.substr(0, text.find('/'))));
                                    }};
static constexpr Target buff{"buff", hasRow<DataManager::Buffs>};
static constexpr Target stage{"stage", hasRow<DataManager::MapDatas>};
static constexpr Target gift{"gift", hasRow<DataManager::GiftBags>};
static constexpr Target textKey{"text", hasText<DataManager::LanguageXmlConfigdata>};
// The windows have a table of texts to themselves: TiesName and the Describe of SevenDayTasks are
// looked for here, the other text keys in the table above.
static constexpr Target windowText{"text of the windows", hasText<DataManager::LanguageCommonConfigdata>};

struct Reference {
    // A reference, so the list copies no table and can be built before any has been read.
    const TableFile &table;
    // Names separated by commas without spaces. Each must be a field of the table's row type,
    // because brokenReferences dereferences what find returns.
    std::string_view columns;
    const Target &target;
};

// A new column that holds ids or text keys is checked once it has an entry here. A table has a
// separate entry for each kind of thing it points to.
static const Reference references[] = {
    {DataManager::Roles, "RoleName,BackIcon,Describe", textKey},
    {DataManager::Roles, "DebrisID,SkinDebris", goods},
    {DataManager::Roles, "skins", hero},
    {DataManager::Roles, "CaptainSkill,Skill,SkillBox,Passive,AddSkill", skill},
    {DataManager::Enemies, "RoleName", textKey},
    {DataManager::Enemies, "Skill", skill},
    {DataManager::Skills, "Name,Describe", textKey},
    {DataManager::Skills, "Record", skillRecord},
    {DataManager::Skills, "BuffID", buff},
    {DataManager::Buffs, "Name,Describe", textKey},
    {DataManager::SkinLevel, "Material,CoreRarity", goods},
    {DataManager::tiesInfo, "RoleID,TiesID", hero},
    {DataManager::tiesInfo, "TiesName", windowText},
    {DataManager::capsuleInfo, "HeroID", hero},
    {DataManager::capsuleInfo, "CapsuleId", goods},

    {DataManager::Items, "ItemName,Describe", textKey},
    {DataManager::Items, "ForRoleID", hero},
    {DataManager::Items, "GiftID", gift},
    {DataManager::Equipments, "Name,Describe", textKey},
    {DataManager::Equipments, "UpId", goods},
    {DataManager::EquipmentsCombinations, "Equipments", goods},
    {DataManager::EquipmentsCombinations, "Skill", skill},
    {DataManager::EquipmentsCombinations, "Hero", hero},
    {DataManager::equipmentReset, "Attribute", textKey},
    {DataManager::Runes, "Name,Describe", textKey},
    {DataManager::Zecters, "Name,Describe", textKey},
    {DataManager::ZecterAttributes, "Attribute", textKey},
    {DataManager::Cards, "name", textKey},
    {DataManager::Cards, "Skill", skill},
    {DataManager::CardAttributes, "Attribute", textKey},
    {DataManager::PowGems, "Name", textKey},
    {DataManager::PowGems, "ComposeTarget", goods},

    {DataManager::MapDatas, "MapName,MapDescribe", textKey},
    {DataManager::MapDatas, "BossID,EnemyIcon,HeroId", hero},
    {DataManager::MapDatas, "DropThingsID,DropDebrisID", goods},
    {DataManager::MapDatas, "Follow", stage},
    {DataManager::sceneInfo, "MapID", stage},
    {DataManager::sceneInfo, "Boss", hero},
    {DataManager::sceneInfo, "Enemy", enemy},
    {DataManager::SceneBoxes, "MapID", stage},
    {DataManager::SceneBoxes, "Items", goods},
    {DataManager::Dialogues, "Describe", textKey},
    {DataManager::Airport, "Name,Describe", textKey},

    {DataManager::ShopSellDatas, "GoodsID", goods},
    {DataManager::GiftBags, "Name,Describe", textKey},
    {DataManager::GiftBags, "GoodID_1,GoodID_2,GoodID_3", goods},
    {DataManager::giftBoxData, "Info", textKey},
    {DataManager::giftBoxData, "Good", goods},
    {DataManager::monthCardInfo, "ItemID", goods},
    {DataManager::monthCardInfo, "HeroId", hero},
    {DataManager::SpecialVideoAdsData, "Hero", hero},
    {DataManager::SpecialVideoAdsData, "Iteam", goods},
    {DataManager::PrizeWheels, "Item", goods},
    {DataManager::DrawShopData, "Item", goods},
    {DataManager::LegendExchangeDatas, "RewardItem,ItemId", goods},
    {DataManager::LegendExchangeDatas, "LegendID", hero},
    {DataManager::vipXmlInfo, "freeAwardList,vipGiftList", goods},
    {DataManager::vipXmlInfo, "describNew,describOld", textKey},
    {DataManager::vipAddtionInfoXml, "Now,Next", textKey},
    {DataManager::giftVIPInfo, "Goods1,Goods2", goods},

    {DataManager::Achievements, "Name,Describe", textKey},
    {DataManager::Achievements, "LevelID", stage},
    {DataManager::Achievements, "RoleID", hero},
    {DataManager::Achievements, "AwardItemID", goods},
    {DataManager::SevenDayTasks, "Describe", windowText},
    {DataManager::SevenDayTasks, "MapID", stage},
    {DataManager::SevenDayTasks, "UseItem,Item", goods},
    {DataManager::SevenDayRewards, "Item", goods},
    {DataManager::loginItem, "GoodsId", goods},
    {DataManager::FestivalSevenDatas, "Item", goods},
    {DataManager::AnniversaryWishes, "Item", goods},
    {DataManager::AnniversaryCakes, "Item", goods},
    {DataManager::AnniversaryPacks, "Item", goods},
    {DataManager::HeroTargetLists, "Describe", textKey},
    {DataManager::HeroTargetLists, "Item", goods},
    {DataManager::HeroTargetLists, "HeroID", hero},
    {DataManager::HeroTaskDatas, "Describe", textKey},
    {DataManager::HeroTaskDatas, "Skin", hero},
    {DataManager::HeroTaskRewardDatas, "Item", goods},

    {DataManager::UnionGroupShopData, "itemid", goods},
    {DataManager::GroupTaskReward, "item", goods},
    {DataManager::GroupTask, "name,describe", textKey},
    {DataManager::GroupMsgs, "describe", textKey},

    {DataManager::SparkLevels, "MapId", stage},
    {DataManager::SparkLevels, "FirstGift,Gift", goods},
    {DataManager::SparkLevels, "TaskName,LevelName,ElementInfo,LevelInfo", textKey},
    {DataManager::SparkDatas, "LevelGift", goods},
    {DataManager::giftBattleInfo, "Goods1,Goods2,Goods3", goods},
    {DataManager::battleHeroInfo, "RoleID", hero},
    {DataManager::bossInfo, "MapId,Level", stage},
    {DataManager::bossInfo, "RoleId", hero},
    {DataManager::bossInfo, "Drops", goods},
    {DataManager::emInfo, "Name,TaskName,TaskInfo", textKey},
    {DataManager::emInfo, "MapID", stage},
    {DataManager::emInfo, "RoleId", hero},
    {DataManager::emInfo, "ItemId", goods}, // some of its awards are no goods
    {DataManager::playerDataXml, "roleId", hero},

    {DataManager::BuildLevelInfo, "ItemId,PriceType", goods},
    {DataManager::BuildBreakInfo, "BName,BuildInfo", textKey},
    {DataManager::BuildBreakInfo, "ItemId,PriceType,ItemShow", goods},
    {DataManager::BuildRewardInfo, "ItemId", goods},
    {DataManager::BuildCoreInfo, "ItemId", goods},
    {DataManager::BuildQuestInfo, "QName", textKey},
    {DataManager::BuildQuestInfo, "Constant,ItemId,RareId,RewardPreview", goods},
};

// A text may have a line for each key.
static std::vector<std::string> idsIn(const Field &field, const void *row)
{
    // Turning the field back into text lets numbers, lists and strings go through the same
    // splitting below.
    std::string values;
    field.type->format(field.in(row), values);
    // The count behind an id is cut off at the first colon or equals sign: "5=2,108=30" gives 5
    // and 108, and a plain 7 stays whole.
    std::vector<std::string> ids;
    // The separator is a backslash and the letter n as they stand in the text, not a line break.
    for (const std::string &line : split(values, "\\n"))
        for (const std::string &value : split(line, ","))
            ids.push_back(value.substr(0, value.find_first_of(":=")));
    return ids;
}

std::vector<std::string> brokenReferences()
{
    std::vector<std::string> broken;
    for (const Reference &reference : references) {
        // Tables that are read on first use may still be unread here, and nothing is reported
        // about them.
        if (!reference.table.isRead())
            continue;
        for (const std::string &column : split(reference.columns, ",")) {
            const Field &field = *reference.table.fields().find(column);
            // Counts the rows in the order in which eachRow visits them, and starts anew for each
            // column. An id that is wrong in two rows or two columns gives two entries.
            int number = 0;
            // Empty pieces pass, since an empty column refers to nothing.
            reference.table.eachRow([&](const void *row) {
                ++number;
                for (const std::string &id : idsIn(field, row))
                    if (!id.empty() && !reference.target.exists(id))
                        broken.push_back(fmt::format("{}, row {}: {} names no {} {}", reference.table.name,
                                                     number, column, reference.target.name, id));
            });
        }
    }
    return broken;
}
