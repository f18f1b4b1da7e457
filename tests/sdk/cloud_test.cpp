#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/time.h"
#include "engine/store/files.h"
#include "engine/store/places.h"
#include "engine/store/preferences.h"
#include "engine/text/dates.h"
#include "engine/text/encodings.h"
#include "sdk/cloud/cloud_archive_api.h"
#include "sdk/cloud/lzma_text.h"
#include "sdk/cloud/save_container.h"
#include "sdk/cloud/travelling_preferences.h"
#include "sdk/common/lenient_json.h"
#include "sdk/common/player_utils.h"
#include "stand_in/device/android.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

TEST(CloudSave, FilesTravelAsOne)
{
    const SavedFiles files = {{"game_archive", "<x/>\n"}, {"empty", ""}};
    const std::string joined = zipFile(files);
    EXPECT_EQ(joined, "66--------------\n2\n5|||game_archive\n0|||empty\n0123456789876543210\n<x/>\n");
    EXPECT_EQ(unZipFile(joined), files);
    EXPECT_EQ(unZipFile(zipFile({{"only", "one"}})), (SavedFiles{{"only", "one"}}));
    EXPECT_EQ(unZipFile("-20-\r\n1\r 2 ||| a \r\n\rok"), (SavedFiles{{"a", "ok"}})); // another packer's
    for (const char *damaged :
         {"", "12--------------\n1\n", "48--------------\n1\n0|||../a\n0123456789876543210\n",
          "45--------------\n1\n9|||a\n0123456789876543210\nabc"})
        EXPECT_FALSE(unZipFile(damaged)) << damaged;
}

TEST(CloudSave, PackedBytesTellTheirLength)
{
    const std::string text = std::string(5000, 'a') + "end";
    std::string packed = CompressFileLZMA(text);
    EXPECT_EQ(packed.substr(0, 13), std::string("\x5D\0\0\x40\0\x8B\x13\0\0\0\0\0\0", 13));
    EXPECT_LT(packed.size(), 100u);
    EXPECT_EQ(DecompressFileLZMA(packed), text);
    EXPECT_EQ(DecompressFileLZMA(CompressFileLZMA("")), "");
    packed[5] = 3;
    packed[6] = 0;
    EXPECT_EQ(DecompressFileLZMA(packed), "aaa");
    EXPECT_THROW(DecompressFileLZMA(CompressFileLZMA(text).substr(0, 20)), std::runtime_error);
    EXPECT_THROW(DecompressFileLZMA(CompressFileLZMA(std::string(Outside::save + 1, 0))), std::runtime_error);
}

TEST(CloudSave, WhatBelongsToTheDeviceStaysBehind)
{
    Clock::set(DateTime(2024, 3, 7).toUnix());
    preferences().setInt("position_3_7", 1);
    preferences().setString("my_pushitem", "1");
    preferences().setInt("__account_bind_record__", 0);
    for (const char *record : {"itemNum5", "L_Pay_TodayPay_2024_3_6", "L_Pay_TodayPay_2024_3_7", "mine"})
        LPlayerUtils::Save(record, 1);
    preferences().setString("1", "Ann+1");
    preferences().flush();

    Preferences copy(preferences().path() + ".copy");
    const std::string cleaned = rmInvalidKeys(readFile(preferences().path()).value());
    replaceFile(copy.path(), cleaned);
    copy.reload();
    for (const char *gone : {"position_3_7", "my_pushitem", "__account_bind_record__"})
        EXPECT_FALSE(copy.has(gone)) << gone;
    for (const char *gone : {"itemNum5", "L_Pay_TodayPay_2024_3_6"})
        EXPECT_FALSE(copy.has(LPlayerUtils::GetKey(gone))) << gone;
    for (const char *kept : {"L_Pay_TodayPay_2024_3_7", "mine"})
        EXPECT_TRUE(copy.has(LPlayerUtils::GetKey(kept))) << kept;
    EXPECT_EQ(copy.getString("1"), "Ann+1");

    preferences().setString("1", "Bob+1");
    preferences().setString("22", "begun since");
    EXPECT_FALSE(rewriteArchiveAnd("no XML"));
    preferences().setInt("__account_bind_record__", 2);
    std::string older = cleaned; // whose version sent more
    older.replace(older.rfind("</"), 0, "<int name=\"__account_bind_record__\" value=\"1\"/>");
    EXPECT_TRUE(rewriteArchiveAnd(older));
    EXPECT_EQ(preferences().getInt("__account_bind_record__"), 2);
    EXPECT_EQ(preferences().getString("1"), "Ann+1");
    EXPECT_FALSE(preferences().has("22"));
    EXPECT_FALSE(LPlayerUtils::HasKey("itemNum5"));

    preferences().setInt("position_3_8", 1);
    EXPECT_TRUE(rewriteArchiveAnd(cleaned));
    EXPECT_TRUE(preferences().has("position_3_8")); // only the first save takes the device's entries with it
}

TEST(CloudSave, DamagedFilesAreNeitherSentNorTaken)
{
    const Log::Capture quiet;
    stand_in::Android android(Places::dataFolder() + "/servers.json");
    const std::string other = Places::dataFolder() + "/other.xml", copy = Places::dataFolder() + "/copy";
    android.script("answer getGameArchivePathWithSDK " +
                   textOf({{"other", other}, {"game_archive", preferences().path()}}));
    preferences().setString("1", "Ann+1");
    preferences().flush();
    const auto answered = [] {
        for (int frame = 0; frame < 5; ++frame)
            Loop::frame(0.1f);
    };

    std::string heard = "nothing";
    replaceFile(other, "<map");
    V307CloudArchiveAPI::upload(1, "", [&](const std::string &answer) { heard = answer; });
    answered();
    EXPECT_EQ(heard, "");
    EXPECT_FALSE(std::ranges::any_of(android.calls, [](auto &call) { return call.starts_with("upload("); }));

    const auto packed = [](const SavedFiles &files) { return toBase64(CompressFileLZMA(zipFile(files))); };
    const std::string whole = textOf({{"path", copy}, {"key", "5"}}),
                      save = "<map><int name='x' value='1'/></map>";
    const std::string fresh = preferences().path() + ".new";
    struct Case {
        std::string answer, copy;
        int code;
        bool isDiskFull = false;
    };
    for (const Case &each : {Case{"", "", 1}, // no failure of the restore: nothing came
                             {"[1]", "", -105},
                             {"{}", "", -100},
                             {textOf({{"path", copy}}), "", -101},
                             {whole, "damaged", -106},
                             {whole, packed({{"other", save}}), -104},
                             {whole, packed({{"other", save}, {"game_archive", "<map"}}), -103},
                             {whole, packed({{"game_archive", save}, {"other", save}}), -109, true},
                             {whole, packed({{"other", save}, {"game_archive", save}}), 1}}) {
        EXPECT_EQ(readFile(other), "<map") << "written before the copy was looked at";
        EXPECT_FALSE(preferences().has("x"));
        replaceFile(copy, each.copy);
        std::filesystem::remove(fresh);
        if (each.isDiskFull)
            std::filesystem::create_directory(fresh);
        android.script("answer download " + each.answer);
        V307CloudArchiveAPI::download("5", "", [&](bool, const std::string &answer) { heard = answer; });
        answered();
        EXPECT_EQ(optInt(ParseToJson(heard), "sdk_code", 0), each.code) << each.answer;
    }
    EXPECT_EQ(readFile(other), save);
    EXPECT_EQ(preferences().getInt("x"), 1);
    const Preferences replaced(preferences().path() + ".replaced");
    EXPECT_TRUE(replaced.has("1") && !replaced.has("x"));
}
