#include "data/tables/data_manager.h"
#include "data/tables/encryption_tool.h"
#include "data/tables/item_kinds.h"
#include "data/tables/references.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "data/tables/rows/maps.h"
#include "data/tables/rows/shops.h"
#include "data/tables/rows/union.h"
#include "data/tables/table_file.h"
#include "data/tables/waves.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/resources.h"
#include "engine/text/delimited.h"
#include "framework/text/translate.h"
#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

void write(const std::string &path, const std::string &bytes)
{
    std::ofstream(path, std::ios::binary) << bytes;
}

// Tables of a test's own, in a folder of its own.
class TablesTest : public testing::Test {
protected:
    TablesTest()
    {
        std::filesystem::create_directories(folder);
        LoadDatas::folder = folder;
    }
    ~TablesTest() override { std::filesystem::remove_all(folder); }

    void table(const std::string &name, const std::string &rows)
    {
        write(folder + '/' + name + ".bin", packTable("<Table>" + rows + "</Table>"));
    }

    const std::string folder = testing::TempDir() + "tables_test";
};

// The packed tables of the game.
class GameTables : public testing::Test {
protected:
    static void SetUpTestSuite()
    {
        LoadDatas::folder = BuildSettings::packedTables;
        Log::Capture log([](Log::Level level, std::string_view line) {
            if (level != Log::Info)
                complaints += std::string(line) + '\n';
        });
        readTables(TableFile::all());
    }
    static inline std::string complaints;
};

}

TEST(TableFileTest, givesBackWhatWasPacked)
{
    for (const std::string text : {"", "<a/>", "灯 𝄞 <b c=\"1\"/>"}) {
        EXPECT_EQ(EncryptionTool::Decrypt(EncryptionTool::Encrypt(text)), text);
        EXPECT_EQ(unpackTable(packTable(text)).size() % 2, 0u);
    }
    EXPECT_THAT(unpackTable(packTable("<a/>")), testing::Eq(std::string("<\0a\0/\0>\0", 8)));
}

TEST(TableFileTest, refusesDamagedFiles)
{
    const std::string file = packTable(std::string(1000, 'x'));
    for (const std::string &damaged : {std::string(), std::string("<Table/>"), file.substr(0, 20),
                                       file.substr(0, 500), file.substr(0, 100) + "\x01" + file.substr(101)})
        EXPECT_ANY_THROW(unpackTable(damaged));
    EXPECT_ANY_THROW(EncryptionTool::Decrypt("abc"));
}

TEST_F(TablesTest, rowsTakeTheirDefaultsAndNameWhatDoesNotFit)
{
    table("Map", R"(<Map MapID="1" BossID="5,6" HeroId="4,x,6" Money="lots"/><Map/><Other MapID="2"/>
                    <Map MapName="harbour" MapID="3" MaxDropTimes="2" Wind="7"/>)");
    Log::Capture log;
    const auto maps = LoadDatas::LoadData<MapData>("ConfigData/Map", "Map");

    ASSERT_EQ(maps.size(), 2u);
    EXPECT_THAT(maps[0]->BossID, ElementsAre(5, 6));
    EXPECT_THAT(maps[0]->HeroId, ElementsAre(4, 6));
    EXPECT_EQ(maps[0]->Money, 0);
    EXPECT_EQ(maps[0]->MaxDropTimes, 5);
    EXPECT_EQ(maps[1]->MapName, "harbour");
    EXPECT_EQ(maps[1]->MaxDropTimes, 2);
    EXPECT_THAT(log.text, HasSubstr("Map, row 1: HeroId cannot be \"4,x,6\""));
    EXPECT_THAT(log.text, HasSubstr("Map, row 1: Money cannot be \"lots\""));
    EXPECT_THAT(log.text, HasSubstr("Map: nothing reads the column Wind"));
}

TEST_F(TablesTest, dictionariesAreKeyedByTheirIdOrByTheRowsNumber)
{
    table("Items", R"(<Item ItemID="7" Value="1"/><Item ItemID="none"/><Item ItemID="7" Value="2"/>)");
    table("Strengthening", R"(<Strengthening Strenglevel="10"/><Strengthening Strenglevel="20"/>)");
    table("HeroLevelUp", R"(<HeroLevelUp level="1" Exp="50"/><HeroLevelUp level="1" Exp="60"/>)");
    Log::Capture log;

    const auto items = LoadDatas::LoadDataToDic<ItemData>("Items", "Item");
    ASSERT_EQ(items.size(), 1u);
    EXPECT_EQ(items.at(7)->Value, 2);
    EXPECT_EQ(LoadDatas::LoadDataToDic<Strengthening>("Strengthening", "Strengthening").at(2)->Strenglevel,
              20);
    EXPECT_THAT(LoadDatas::LoadSingleData("HeroLevelUp", "HeroLevelUp", "level", "Exp"),
                ElementsAre(std::pair(1, 50)));
}

TEST_F(TablesTest, plainTextsNameTheirColumnsFirst)
{
    Resources::folder = folder;
    write(folder + "/levels.txt", "id, boss,gold\r\n7,9,20\r\n8,,5,extra\r\n");
    const auto lines = ConfigData::ReadTxt("levels");
    Resources::folder = "assets";

    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(lines.at("7").at("gold"), "20");
    EXPECT_THAT(lines.at("8"), ElementsAre(std::pair("boss", ""), std::pair("gold", "5")));
}

TEST_F(TablesTest, aDamagedFileNamesItselfAndTheGameWaits)
{
    write(folder + "/Translate.bin", "nothing");
    Log::Capture log;
    DataManager::Instance();
    Loop::frame(0.1f);
    Loop::frame(0.1f);

    EXPECT_FALSE(DataManager::LoadOver);
    EXPECT_THAT(DataManager::LoadFailure, HasSubstr("Translate.bin"));
    DataManager::Instance().object().destroyNow();
}

TEST_F(GameTables, fitTheirRows)
{
    EXPECT_EQ(complaints, "");
}

TEST_F(GameTables, referToNothingThatIsMissing)
{
    const auto broken = brokenReferences();
    EXPECT_THAT(broken, IsEmpty()) << join(broken, "\n");
}

// Without the fixture, which has read them all.
TEST(TablesAtStart, areCompleteAfterTwelveFrames)
{
    DataManager::Instance();
    for (int frame = 0; frame < 11; ++frame)
        Loop::frame(0.1f);
    EXPECT_FALSE(DataManager::LoadOver);
    Loop::frame(0.1f);
    EXPECT_TRUE(DataManager::LoadOver);
    EXPECT_EQ(DataManager::LoadFailure, "");
    for (const TableFile *table : TableFile::all()) {
        table->eachRow([](const void *) {}); // some are read on first use
        EXPECT_TRUE(table->isRead()) << table->name;
    }
}

TEST_F(GameTables, everyWaveFindsItsEnemies)
{
    Log::Capture log;
    const auto &waves = ConfigData::Instance().SceneInfoData;
    EXPECT_FALSE(waves.empty());
    EXPECT_EQ(log.text, "");
}

TEST_F(GameTables, stagesGiveWhatTheyShow)
{
    std::vector<int> shown;
    for (const auto &[id, stage] : DataManager::MapDatas)
        if (id <= 54 || (id > 1000 && id <= 1054))
            std::ranges::copy(stage->DropThingsID, std::back_inserter(shown));
    for (const int goods : shown) // the story hands out small items, gear and zecters alone
        EXPECT_TRUE(goods <= 301 || (goods >= 6001 && goods <= 6068) || (goods >= 6501 && goods <= 6509))
            << goods;

    for (const auto &[id, stage] : DataManager::MapDatas) {
        const std::vector<int> &chances = stage->DropThingsProbability;
        EXPECT_TRUE(chances.empty() || std::ranges::max(chances) >= 100)
            << id << " may leave its chest empty";
    }

    for (const auto &[id, fragment] : DataManager::Items)
        for (const int source : fragment->SceneID)
            EXPECT_TRUE(source < 0 || DataManager::MapDatas.at(source)->DropDebrisID == id)
                << id << " is not in stage " << source;
}

TEST_F(GameTables, theMainMenuCanGoWhereItemsAreEarned)
{
    const std::string menu = *Resources::text("windows/MainPanel.xml");
    for (const auto &[id, item] : DataManager::Items)
        if (!item->Source.empty()) {
            EXPECT_THAT(menu, HasSubstr("onClick=\"" + split(item->Source, " ")[0])) << id;
        }
}

TEST_F(GameTables, itemsAreWorthWhatTheySay)
{
    static constexpr const char *digits = "0123456789";
    const auto &texts = DataManager::LanguageXmlConfigdata.all();
    int worded = 0;
    for (const auto &[id, item] : DataManager::Items) {
        const auto text = std::ranges::find(texts, item->Describe, &Translate::Info);
        for (const std::string &words : {(*text)->English, (*text)->Chinese, (*text)->Chinese2})
            if (const size_t start = words.find_first_of(digits); start != words.npos) {
                const size_t end = words.find_first_not_of("0123456789,", start);
                EXPECT_EQ(toFloat(words.substr(start, end - start)), item->Value) << words;
                ++worded;
            }
    }
    EXPECT_GT(worded, 0);
}

TEST_F(GameTables, goodsAreNamedByTheirKind)
{
    EXPECT_EQ(EnumOfItems::GetItemsType(2, ItemType::Icon), "gold");
    EXPECT_EQ(EnumOfItems::GetItemsType(30, ItemType::Name), "gerenjingyan");
    EXPECT_EQ(EnumOfItems::GetItemsType(5001, ItemType::Icon), DataManager::Roles.at(5001)->RoleIcon);
    EXPECT_EQ(EnumOfItems::GetItemsType(AllItems::钻石月卡, ItemType::Name), "offers_diamond_card");
    EXPECT_EQ(EnumOfItems::GetItemsType(AllItems::钻石月卡, ItemType::Icon), "");
    EXPECT_EQ(EnumOfItems::GetItemsType(650, ItemType::Name), "");
}

TEST(RowsTest, copiesShareNothing)
{
    HeroData hero;
    hero.rune[0] = std::make_shared<RunesData>();
    hero.zecter = std::make_shared<ZectersData>();
    hero.zecter->Attribute.push_back(std::make_shared<ZecterAttribute>());
    const auto copy = DataManager::Clone(hero);
    copy->rune[0]->Level = 9;
    copy->zecter->Attribute[0]->Value = 9;

    EXPECT_EQ(hero.rune[0]->Level, 0);
    EXPECT_EQ(hero.zecter->Attribute[0]->Value, 0);
}

TEST(RowsTest, readBackTheirTexts)
{
    const SkinPowerGemData bare{7, 2, 1, 3, {}}, set{7, 2, 1, 3, {{4, 1.5f}, {5, 2}}};
    EXPECT_EQ(bare.ToString(), "7_2_1_3:");
    EXPECT_EQ(set.ToString(), "7_2_1_3:4_1.5=5_2");
    EXPECT_EQ(SkinPowerGemData::Parse(set.ToString()).Attribute, set.Attribute);
    EXPECT_THAT(SkinPowerGemData::Parse(bare.ToString()).Attribute, IsEmpty());

    EXPECT_EQ(ShopData::Parse("1_2_3_4_5_6_7_8_9_10_11_noon").ToString(), "1_2_3_4_5_6_7_8_9_10_11_noon");
    EXPECT_EQ(GroupShop::Parse("").ToString(), "0_0_0_0_0_0_0");
}

TEST(RowsTest, skillsBeyondTheirListsKeepTheLastEntry)
{
    SkillData skill;
    skill.HurtRateAdd = {10, 20, 30};
    EXPECT_EQ(skill.CurrentHurtRateAdd(), 10);
    skill.Level = 12;
    EXPECT_EQ(skill.CurrentHurtRateAdd(), 30);
    EXPECT_EQ(skill.CurrentCdRateAdd(), 0);
}
