/*
 * Covers what is kept on the device and where settings come from: scrambled records, item counts,
 * the best score of the day, the ping, server parameters and channels. Much of this lives in
 * static state such as the clock, the platform, the preferences and the current host. Tests
 * therefore put a known state in place first, and those that hold the clock or lend out a local
 * object undo it at the end.
 */
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/object.h"
#include "engine/core/resources.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/store/files.h"
#include "engine/store/preferences.h"
#include "sdk/common/config_file.h"
#include "sdk/common/platform.h"
#include "sdk/common/player_utils.h"
#include "sdk/common/scrambler.h"
#include "sdk/common/sdk_host.h"
#include "sdk/common/server_params.h"
#include "sdk/items/game_events.h"
#include "sdk/items/items.h"
#include "sdk/spare/kiln_ping.h"
#include <gtest/gtest.h>

namespace {

TEST(PlayerUtils, RecordsAreUnreadableAndBoundToTheDevice)
{
    LPlayerUtils::Save("paid", 5);
    EXPECT_EQ(LPlayerUtils::GetInt("paid", 0), 5);
    // The name of a record is hidden as well as its value, so nothing is found under the plain
    // name.
    EXPECT_FALSE(preferences().has("paid"));
    EXPECT_EQ(LPlayerUtils::GetInt("never", 7), 7);
    EXPECT_EQ(LPlayerUtils::GetFloat("never", 0.5f), 0.5f);
    // A record that exists but holds no number gives 0. The default of 9 is only for records that
    // are missing.
    LPlayerUtils::Save("paid", "much");
    EXPECT_EQ(LPlayerUtils::GetInt("paid", 9), 0);

    // The device id takes part in how records are stored. With another id, the record written
    // above is no longer found, as if the preferences had been copied to a different device.
    preferences().setString("imei", "another device");
    EXPECT_FALSE(LPlayerUtils::HasKey("paid"));
}

// The items come from the configuration that was updated last.
struct Items : testing::Test {
    const std::string config = LPathConfig::getFilePath(ConfigType::XML, "items", true);
    static constexpr const char *xml = R"(<ArrayOfLItem>
        <LItem><itemId>1</itemId><name>diamond</name><tag>money</tag></LItem>
        <LItem><itemId>101</itemId><name>rope</name></LItem></ArrayOfLItem>)";
};

TEST_F(Items, ChangeOnlyAsFarAsTheyReach)
{
    // The file is scrambled in the same way as the manager expects to read it.
    replaceFile(config, LMD5Code::Encode(xml));
    LItemManager manager;
    manager.LoadConfig();
    std::string heard;
    const Object &listener = Object::make("listener");
    for (int time = 0; time < 2; ++time) // one who comes twice hears once
        LGameEventDispatcher::addListener<LItemCountChangeEvent>(listener, [&](const auto &change) {
            heard += std::to_string(change.itemId) + (change.isConsume() ? " used;" : " got;");
        });
    // Who goes while it is told still hears of it, and not of the next.
    const Object &last = Object::make("last");
    // Registered for the same listener as the function above, and yet both are kept: only the same
    // function for the same listener counts as a repetition.
    LGameEventDispatcher::addListener<LItemCountChangeEvent>(
        listener, [&](auto &) { LGameEventDispatcher::removeListener<LItemCountChangeEvent>(last); });
    LGameEventDispatcher::addListener<LItemCountChangeEvent>(last, [&](auto &) { heard += "last;"; });
    EXPECT_EQ(manager.GetItemDataString(), "");
    manager.AddItem(101, 5);
    // Five are there and six are wanted, so nothing is taken and nobody is told. Item 7 isn't in
    // the configuration and can't be changed either.
    EXPECT_FALSE(manager.UseItem(101, 6, {}));
    EXPECT_FALSE(manager.DealChangeItem(7, 1));
    manager.UpgradeItemTo(101, 3);
    // Written as item, count and level.
    EXPECT_EQ(manager.GetItemDataString(), "101_5_3,");
    EXPECT_TRUE(manager.UseItem(101, 2, {}));
    // The first change reaches all three functions, and the second of them removes the last one.
    // The second change is therefore heard once. The upgrade and the two failed changes leave no
    // trace.
    EXPECT_EQ(heard, "101 got;last;101 used;");

    // A new manager knows only what was stored, so this shows that 5 - 2 = 3 and the level were
    // written down and not just remembered.
    LItemManager afterRestart;
    afterRestart.LoadConfig();
    EXPECT_EQ(afterRestart.GetItemDataString(), "101_3_3,");
}

TEST_F(Items, ADamagedConfigurationIsThrownAway)
{
    // A document cut off, a document type declaration, plain text and an empty file. Each is
    // deleted after the failed reading, so it can't get in the way at the next start.
    for (const char *damaged : {"<ArrayOfLItem><LItem>", "<!DOCTYPE a><ArrayOfLItem/>", "no document", ""}) {
        replaceFile(config, damaged);
        LItemManager manager;
        manager.LoadConfig();
        EXPECT_FALSE(manager.GetItem(101)); // only what was shipped is left
        EXPECT_FALSE(readFile(config)) << damaged;
    }
}

TEST(Rank, TheBestOfTheDayEndsWithIt)
{
    Clock::set(1'767'600'000);
    LRank::Read();
    // Written past LRank in the scrambled form that Read expects.
    LPlayerUtils::Save("highestScore", ScrambledInt(50).scrambled);
    LRank::Read();
    EXPECT_EQ(LRank::highestScore, 50);
    // Exactly one day later, so the date differs while the time of day is the same.
    Clock::set(1'767'600'000 + 24 * 3600);
    LRank::Read();
    EXPECT_EQ(LRank::highestScore, 0);
    // The clock is shared by all tests and would stand still for the later ones.
    Clock::release();
}

TEST(Ping, TellsWhoDoesNotAnswer)
{
    const std::string here = "127.0.0.1";
    // The code tells who was silent: 70001-2 is the name server, 70002-2 the service. An empty
    // text means that both answered.
    const std::tuple<std::string, std::string, const char *> cases[] = {
        {here, here, ""}, {"nowhere", here, "70001-2"}, {here, "nowhere", "70002-2"}};
    for (const auto &[nameServer, service, expected] : cases) {
        auto &ping = Object::make("ping").add<KilnPing>();
        ping.nameServer = nameServer;
        ping.service = service;
        // An empty answer means success, so the start value must differ from it to show a callback
        // that never came.
        std::string heard = "nothing";
        ping.StartPing([&](const std::string &answer) { heard = answer; });
        for (int frame = 0; frame < 5; ++frame)
            Loop::frame(0.1f);
        EXPECT_EQ(heard, expected);
    }
}

// Becomes the current host as soon as it is created. The tests change its fields, and the question
// about the subscription stays unanswered.
struct Host : SdkHost {
    bool domestic = true;
    std::string channel;
    Host() { becomeCurrent(); }
    bool Is100100() const override { return domestic; }
    bool IsHaveInternet() const override { return true; }
    std::string UID() override { return "7"; }
    std::string getChannelID() override { return channel; }
    void ValidateVIPStatus(std::function<void(bool, const std::string &)>) override {}
};

// Ignores name and default and gives the same values each time, so a result of 42 shows that this
// source was asked.
struct Elsewhere : IServerData {
    bool GetBoolParam(const std::string &, bool) const override { return true; }
    int GetIntParam(const std::string &, int) const override { return 42; }
    float GetFloatParam(const std::string &, float) const override { return 4.2f; }
    std::string GetStringParam(const std::string &, const std::string &) const override { return "42"; }
};

TEST(ServerParams, EachPlatformHasItsSources)
{
    Host host;
    const Elsewhere overseas;
    LBaseData::overseas = &overseas;
    LBaseData::serverDynamicData = {
        {"on", "1"}, {"off", "-3"}, {"rate", "12.5"}, {"word", "abc"}, {"empty", ""}};
    // The platform is chosen once and remembered, so changing device and host has no effect until
    // it is chosen anew.
    const auto start = [&](Device::Platform device, bool domestic) {
        Device::platform = device;
        host.domestic = domestic;
        chooseSdkPlatformAnew();
    };

    // The own parameters come first here. One that is present but doesn't fit, such as 12.5 as a
    // whole number, gives the default 8. One that is empty or missing is asked of the other source
    // and gives 42.
    start(Device::Android, true);
    EXPECT_TRUE(LBaseData::GetServerParamB("on", false));
    EXPECT_FALSE(LBaseData::GetServerParamB("off", true));
    EXPECT_TRUE(LBaseData::GetServerParamB("word", true));
    EXPECT_EQ(LBaseData::GetServerParamI("rate", 8), 8);
    EXPECT_EQ(LBaseData::GetServerParamF("rate", 8), 12.5f);
    EXPECT_EQ(LBaseData::GetServerParamI("empty", 8), 42);
    EXPECT_EQ(LBaseData::GetServerParamS("missing", "x"), "42");

    // The own list has "on" as 1, but outside the domestic host it isn't consulted.
    start(Device::Android, false);
    EXPECT_EQ(LBaseData::GetServerParamI("on", 8), 42);

    // The editor has no second source. The empty text is returned as it is, while a number can't
    // be read from it and falls back to 8.
    start(Device::Editor, true);
    EXPECT_EQ(LBaseData::GetServerParamS("empty", "x"), "");
    EXPECT_EQ(LBaseData::GetServerParamS("missing", "x"), "x");
    EXPECT_EQ(LBaseData::GetServerParamI("empty", 8), 8);

    // The other source is a local object, so the static pointer to it must be cleared before this
    // function ends.
    start(Device::Android, true);
    LBaseData::overseas = nullptr;
}

TEST(Channels, TheCarriersAreFour)
{
    Host host;
    for (const char *carrier : {"1000000", "0001582", "2000000", "3000000", "0002160"}) {
        // The channel is read from the host at each question, so it can change without choosing
        // the platform again. Numbers are texts, and their leading zeros count.
        host.channel = carrier;
        EXPECT_TRUE(LChannelID::IsOperators()) << carrier;
    }
    host.channel = "0002427";
    EXPECT_FALSE(LChannelID::IsOperators());
    EXPECT_TRUE(LChannelID::IsVIVO());
}

}
