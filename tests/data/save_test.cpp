#include "data/save/m_player_prefs.h"
#include "data/save/records.h"
#include "data/save/save_data_manager.h"
#include "data/save/saved.h"
#include "data/save/server_save_cache.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/encryption_tool.h"
#include "engine/core/log.h"
#include "engine/core/mistakes.h"
#include "engine/store/preferences.h"
#include "framework/core/state.h"
#include "sdk/common/player_utils.h"
#include "support/new_run.h"

namespace {

class SaveTest : public testing::Test {
protected:
    SaveTest()
    {
        preferences().clear();
        SavedEntry::forgetAll();
    }
    ~SaveTest() override { LoginState::isUserLoad = ServerSaveCache::isSend = false; }
    const Log::Capture quiet;
};

} // namespace

TEST_F(SaveTest, writesToDeviceArchiveAndServerCache)
{
    SaveDataManager::SaveData("7", "a");
    ServerSaveCache::isSend = true;
    SaveDataManager::SaveData("7", "b");
    EXPECT_EQ(preferences().getString("7"), "b");
    EXPECT_EQ(ServerSaveCache::SendDataCache.at("7"), "a");

    LoginState::isUserLoad = true;
    EXPECT_EQ(SaveDataManager::GetGameArchiveDic("7", "x"), "b");
}

TEST_F(SaveTest, aRunWhoseSaveWasReplacedChangesNothingMore)
{
    inNewRun([] {
        preferences().setString("7", "from the cloud");
        preferences().setInt("z", 5);
        preferences().handOver();
        SaveDataManager::SaveData("7", "of the old run");
        EXPECT_EQ(SaveDataManager::GetGameArchiveDic("7"), "from the cloud");
        EXPECT_EQ(MPlayerPrefs::GetInt("z"), 5);
        EXPECT_TRUE(preferences().has("z")) << "the only copy";
        preferences().clear();
        EXPECT_TRUE(preferences().has("7"));
    });
}

TEST_F(SaveTest, readsTheAccountsArchiveAfterTheLogin)
{
    preferences().setString("8", "of the device");
    EXPECT_EQ(SaveDataManager::GetGameArchiveDic("8", "x"), "of the device");
    EXPECT_TRUE(SaveDataManager::HasGameArchiveKey("8"));
    LoginState::isUserLoad = true;
    EXPECT_EQ(SaveDataManager::GetGameArchiveDic("8", "x"), "x");
    EXPECT_FALSE(SaveDataManager::HasGameArchiveKey("8"));
    SaveDataManager::takeDeviceArchive(); // a new account goes on with this device's game
    EXPECT_EQ(SaveDataManager::GetGameArchiveDic("8", "x"), "of the device");
}

TEST_F(SaveTest, readsOlderVersionsOnce)
{
    preferences().setInt("coins", 7);
    preferences().setFloat("speed", 1.5f);
    preferences().setString("on", "True");
    preferences().setString("stars", EncryptionTool::Encrypt(R"({"12": 3, "1": 2})"));
    preferences().setString(
        "bag", EncryptionTool::Encrypt(
                   R"([{"ID": 3001, "Attribute": [{"ID": 5, "Value": 0.5}]}, {"BoolValue": true}])"));
    EXPECT_EQ(SaveDataManager::ReadData<int>("coins"), 7);
    EXPECT_FALSE(preferences().has("coins")); // it moved into the SDK's store
    EXPECT_EQ(SaveDataManager::ReadData<int>("coins"), 7);
    EXPECT_EQ(SaveDataManager::ReadData<float>("speed"), 1.5f);
    EXPECT_TRUE(SaveDataManager::ReadData<bool>("on"));
    EXPECT_EQ((SaveDataManager::ReadData<std::map<std::string, int>>("stars")),
              (std::map<std::string, int>{{"1", 2}, {"12", 3}}));
    const auto bag = SaveDataManager::ReadData<std::vector<GoodsSaveData>>("bag");
    ASSERT_EQ(bag.size(), 2u);
    EXPECT_EQ(bag[0].ToString(), "3001_0_0_0_0_0:5_0.5");
    EXPECT_EQ(bag[1].ToString(), "-1_0_0_0_0_1:");
    EXPECT_EQ(SaveDataManager::DeserializeJson<GoodsSaveData>(SaveDataManager::SerializeJson(bag[0])),
              bag[0]);

    SaveDataManager::DeleteKey("coins");
    EXPECT_FALSE(SaveDataManager::HasKey("coins"));
    EXPECT_EQ(SaveDataManager::ReadData<int>("coins", 4), 4);
}

TEST_F(SaveTest, preferencesOfOneTypeShareAnEntry)
{
    EXPECT_EQ(MPlayerPrefs::GetInt("x", 5), 5);
    EXPECT_FALSE(preferences().has("31"));
    MPlayerPrefs::SetInt("readold", 1);
    MPlayerPrefs::SetInt("TotalGameDay", 12);
    MPlayerPrefs::SetFloat("f", 1.5f);
    MPlayerPrefs::SetString("a", "");
    MPlayerPrefs::SetString("name", "x;y=z");
    EXPECT_EQ(preferences().getString("31"), "readold=1;TotalGameDay=12");
    EXPECT_EQ(preferences().getString("32"), "f=1.5");
    EXPECT_EQ(preferences().getString("30"), "a=;name=x；y＝z");

    MPlayerPrefs::ResetData();
    EXPECT_EQ(MPlayerPrefs::GetString("a", "d"), "");
    EXPECT_EQ(MPlayerPrefs::GetString("name"), "x；y＝z");
    EXPECT_EQ(MPlayerPrefs::GetInt("TotalGameDay"), 12);

    MPlayerPrefs::SetString("readold", "t");
    MPlayerPrefs::DeleteKey("readold");
    EXPECT_EQ(MPlayerPrefs::GetInt("readold"), 1);
    EXPECT_EQ(MPlayerPrefs::get30String(), "a=;name=x；y＝z");
}

TEST_F(SaveTest, whatCannotBeReadIsKeptBesideTheRest)
{
    preferences().setString("31", "days=3;broken;stars=many");
    preferences().setString("33", "1_2,x");
    const Log::Capture log;
    MPlayerPrefs::SetInt("days", MPlayerPrefs::GetInt("days") + 1);
    MapDataManager::ReadData();

    EXPECT_EQ(preferences().getString("31"), "days=4");
    EXPECT_EQ(preferences().getString("31.damaged"), "days=3;broken;stars=many");
    EXPECT_EQ(MapDataManager::DropTimesDic.at("1"), 2);
    EXPECT_EQ(preferences().getString("33.damaged"), "1_2,x");
    EXPECT_EQ(log.text.find("broken"), std::string::npos) << "a log may travel further than a save";
}

TEST_F(SaveTest, preferencesMoveFromTheDeviceIntoTheArchive)
{
    preferences().setInt("x", 7);
    EXPECT_TRUE(MPlayerPrefs::HasKey("x"));
    EXPECT_EQ(MPlayerPrefs::GetInt("x"), 7);
    EXPECT_FALSE(preferences().has("x"));
    EXPECT_EQ(preferences().getString("31"), "x=7");
    preferences().setString("motto", "a;b=c");
    EXPECT_EQ(MPlayerPrefs::GetString("motto"), "a；b＝c");
    preferences().setString("taken", "y");
    MPlayerPrefs::DeleteKey("taken");
    EXPECT_EQ(MPlayerPrefs::GetString("taken"), "");

    LPlayerUtils::Save("y", 3);
    EXPECT_TRUE(MPlayerPrefs::HasKey("y"));
    EXPECT_EQ(MPlayerPrefs::GetInt("y"), 0);
}

TEST(Records, writeAndReadGoods)
{
    const char *const sword = "6001_1_5_3_0_0:12_0.05=14_30";
    EXPECT_EQ(GoodsSaveData::Parse(sword)->ToString(), sword);
    EXPECT_EQ(GoodsSaveData().ToString(), "-1_0_0_0_0_0:");
    EXPECT_EQ(GoodsSaveData::Parse("-1_0_0_0_0_0:"), GoodsSaveData());
    EXPECT_TRUE(GoodsSaveData::Parse("1_0_0_0_0_True:")->BoolValue);
    for (const char *text :
         {"", "1_0_0_0_0_0", "1_0_0_0_0_2:", "1_0_0_0_0:", "1_0_0_0_x_0:", "1_0_0_0_0_0:5"})
        EXPECT_FALSE(GoodsSaveData::Parse(text)) << text;
}

TEST(Records, writeAndReadHeroes)
{
    const char *const fresh = "5001_1_1_0_0_1_0_5001_1;;;-1_0_0_0_0_0:;;0_0_0;;";
    const auto hero = RoleSaveData::Parse(fresh);
    ASSERT_TRUE(hero);
    EXPECT_TRUE(hero->isOwn);
    EXPECT_EQ(hero->ToString(), fresh);

    const std::string geared =
        "5001_3_2_10_0_1_0_5001_4;1_0_0_0_0_0:,2_0_0_0_0_0:;;-1_0_0_0_0_0:;101_3;2_3;7_0_0_0_0_0:";
    const auto full = RoleSaveData::Parse(geared);
    ASSERT_TRUE(full);
    EXPECT_EQ(full->Equipments.size(), 2u);
    EXPECT_EQ(full->tiesLevel, (std::vector{2, 3}));
    EXPECT_EQ(full->Cards.size(), 1u);
    EXPECT_EQ(full->ToString(), geared + ";");
    EXPECT_TRUE(RoleSaveData::Parse(geared + ";")->Cards.empty());

    const auto old = RoleSaveData::Parse("5001_3_2_10_0_1_0_5001;;;;;;");
    ASSERT_TRUE(old);
    EXPECT_EQ(old->SkinLevel, 1);
    EXPECT_EQ(old->tiesLevel, (std::vector{0, 0, 0}));
    EXPECT_FALSE(RoleSaveData::Parse("5001_3_2_10_0_1_0;;;;;;"));
    EXPECT_FALSE(RoleSaveData::Parse("5001_3_2_10_0_1_0_5001;;;;"));
}

TEST(Records, writeAndReadAchievements)
{
    const char *const text = "12_True_False_False_True_3_0";
    EXPECT_EQ(AchievementSaveData::Parse(text)->ToString(), text);
    EXPECT_FALSE(AchievementSaveData::Parse("12_1_False_False_True_3_0"));
}

TEST_F(SaveTest, recordsAreReadOnFirstUseAndAnewWhenTheArchiveWasReplaced)
{
    Saved<AchievementSaveData> record("99");
    Saved<GoodsSaveData> preference("goods", SavedEntry::Preference);
    preferences().setString("99", "12_True_False_False_True_3_0");
    EXPECT_EQ(record->ID, 12);
    record->passedTimes = 4;
    record.save();
    EXPECT_EQ(preferences().getString("99"), "12_True_False_False_True_4_0");
    preference->ID = 5;
    preference.save();
    EXPECT_EQ(MPlayerPrefs::GetString("goods"), "5_0_0_0_0_0:");

    preferences().setString("99", "from outside");
    EXPECT_EQ(record->ID, 12);
    SavedEntry::forgetAll();
    EXPECT_EQ(record->ID, 0);
    EXPECT_EQ(preferences().getString("99.damaged"), "from outside");
    EXPECT_EQ(preference->ID, 5);
}

TEST_F(SaveTest, aRecordThatItsStoreWouldChangeIsAMistake)
{
    const struct {
        const char *name, *text;
        bool isChanged;
    } cases[] = {
        {"bars", "1|2", false}, {"equals", "1=2", true}, {"points", "1;2", true}, {"lines", "1\n2", true}};
    const auto same = [](const std::string &text) { return text; };
    const auto read = [](const std::string &text) { return std::optional(text); };
    Mistakes::watch();
    for (const auto &[name, text, isChanged] : cases) {
        Saved<std::string> record(name, read, same, SavedEntry::Preference);
        *record = text;
        record.save();
        EXPECT_EQ(!Mistakes::take().empty(), isChanged) << name;
    }
}

TEST(CipherKey, isThatOfTheSaveIfItHoldsOne)
{
    SaveDataManager::readCipherKey();
    EXPECT_FALSE(preferences().has("cipher_key"));

    preferences().setString("cipher_key", "k3y!"); // the save comes from another build
    preferences().setString("theirs", EncryptionTool::Encrypt("[1]", "k3y!"));
    preferences().setString("ours", EncryptionTool::Encrypt("[2]", EncryptionTool::tableKey));
    SaveDataManager::readCipherKey();
    EXPECT_EQ(SaveDataManager::ReadData<std::vector<int>>("theirs"), std::vector{1});
    EXPECT_EQ(SaveDataManager::ReadData<std::vector<int>>("ours"), std::vector{2});
}
