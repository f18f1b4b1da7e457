/*
 * Plants one preference under an old name, starts the inventory in a new run, and looks at what
 * stands afterwards under the present key. The rows are played twice, once with the old text
 * encrypted and once with a text that cannot be read. Either way the old name has to be gone; a
 * good text turns up in the new form, a damaged one unchanged under its name with ".damaged"
 * added.
 */
#include "data/tables/data_manager.h"
#include "data/tables/encryption_tool.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/log.h"
#include "engine/store/preferences.h"
#include "inventory/gear/card_data_manager.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/gear/rune_data_manager.h"
#include "inventory/gear/zecter_data_manager.h"
#include "inventory/gifts/gift_data_manager.h"
#include "inventory/heroes/role_data_manager.h"
#include "inventory/item_data_manager.h"
#include "inventory/save_datas.h"
#include "support/game_tables.h"
#include "support/new_run.h"
#include <gmock/gmock.h>

// What older versions kept under names of their own comes over at the first start. A damaged text keeps
// nothing else from being read, and is put aside before its name is deleted.
TEST(OldSaves, comeOverOnce)
{
    struct Case {
        const char *name, *old, *key, *now;
    };
    // The last column is a piece of the new text, not the whole. In the equipment rows the third
    // field is the level: "6061_5" gives "6061_0_5", and the samples "2;5" follow the colon as
    // "2_0=5_0". Values may be changed on the way: the sample "1_9" arrives as "1_5", while "2_4"
    // stays.
    static constexpr Case cases[] = {
        {"RoleSaving", R"([{"ID":5001,"useSkinId":5001,"Level":7,"Quality":2}])", "5001", "5001_7_2_"},
        {"SkinSaving", R"({"5129":false})", "20", "_5129"},
        {"b2g4r8j9dfwe4", R"({"5001":4})", "37", "5001_4;"},
        {"23ds5f6a121f", R"([{"ID":-1},{"ID":3001,"Quality":1}])", "21", "-1_0_0_0_0_0:?3001_0_0_1_0_0:"},
        {"EquipmentSaving", R"([{"ID":6011,"Level":3},{"ID":0}])", "22", "6011_0_3_0_0_0:"},
        {"njsjksadf3da234", R"([{"bD":"6061_5","aS":"2"}])", "22", "6061_0_5_0_0_0:2_0"},
        {"njsjksadf3da234", R"([{"bD":"6061_3","aS":"2;5"}])", "22", "6061_0_3_0_0_0:2_0=5_0"}, // early ones
        {"njsjksadf3da234", R"([{"ID":6011,"Level":3}])", "22", "6011_0_3_0_0_0:"},             // no samples
        {"sdfs2f7189njysjh", R"([{"bD":"1021_4_True_350"},{"bD":"1022_1_False"}])", "23",
         "1021_0_4_0_350_1:?1022_0_1_0_0_0:"},
        {"dfs5a4fa1f2ds1a", R"([{"bD":"6501_2_70","aS":"1_9;2_4"}])", "24", "6501_0_0_2_70_0:1_5=2_4"},
        {"fas8f23af1a", R"([{"bD":"3001_0_0_1_0_False","aS":"1_3;2_2"}])", "25", "3001_0_0_1_0_0:1_3=2_2"},
        {"PropSaving", R"([{"ID":2001,"Num":5}])", "26", "2001_5_0_0_0_0:"},
        {"AchievementSaving", "1_False_False_False_False_2_0", "28", "1_False_False_False_False_2_0"},
        {"9a45ef121fa", "[4001,4001,9]", "29", "4001_4001"},
    };
    readGameTables();
    // Asking for an instance is enough to bring that manager's saves over; the achievement list
    // needs a call of its own.
    const auto start = [] {
        RoleDataManager::Instance();
        EquipmentDataManager::Instance();
        RuneDataManager::Instance();
        ZecterDataManager::Instance();
        CardDataManager::Instance();
        ItemDataManager::Instance();
        GiftDataManager::Instance();
        SaveDatas::Instance().ReadAchievementList();
    };
    for (const auto &[name, old, key, now] : cases) {
        for (const char *text : {old, "damaged"})
            inNewRun([&] {
                const Log::Capture quiet;
                // Four rows share the key 22, so a text left by an earlier row could pass for the
                // result of this one.
                preferences().clear();
                // The comparison is between addresses: text is either the row's own pointer or the
                // other literal. The damaged text goes in unencrypted.
                preferences().setString(name, text == old ? EncryptionTool::Encrypt(text) : text);
                start();
                EXPECT_FALSE(preferences().has(name)) << name;
                if (text == old)
                    EXPECT_THAT(preferences().getString(key), testing::HasSubstr(now)) << name;
                else
                    EXPECT_EQ(preferences().getString(name + std::string(".damaged")), text);
                // Asked in every run, since damage in one manager's text must not cost the heroes
                // their skins.
                EXPECT_EQ(RoleDataManager::Instance().FindSkin(5001)->RoleID, 5001) << name;
            });
    }
}
