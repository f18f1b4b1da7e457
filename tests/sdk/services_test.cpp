/*
 * Calls service functions with lambdas that copy the answer into locals, which the expectations
 * then read. Where a call would go out to the platform or a server, the test first puts a function
 * of its own in that place, either in TestHelper::functions or as TestHelper::server. The
 * remaining tests need no such partner: the call answers by itself, or a literal is parsed
 * directly. Broken input is mixed with good input, to show that one bad entry costs only itself.
 */
#include "engine/core/scene.h"
#include "engine/device/device.h"
#include "sdk/bridge/result_receiver.h"
#include "sdk/common/test_helper.h"
#include "sdk/services/new_server_activity.h"
#include "sdk/spare/auction_api.h"
#include "sdk/spare/sensitivity_api.h"
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

TEST(Services, ADeviceHasNoAuction)
{
    // -1 differs from the expected 0, so a callback that is never called fails the test.
    int status = -1;
    AuctionAPI::cancelAction("box", [&](const std::string &, int told, bool) { status = told; });
    EXPECT_EQ(status, 0);
    EXPECT_EQ(BoxItem::parse(Json(5)).rewardNum, 1);
}

TEST(Services, TheEditorsAuctionListsWhatItWasAskedFor)
{
    Device::platform = Device::Editor;
    std::vector<std::string> asked;
    // Keeps the arguments and returns an empty text at once; the real answer follows separately,
    // sent to a scene object.
    TestHelper::functions["VOZA_Auction.getAuctionList"] = [&](const auto &arguments) {
        asked = arguments;
        return "";
    };
    std::string told;
    AuctionAPI::getAuctionList(1, 2, "rarity", "3", [&](auto &, int counts, AuctionAPI::Items items) {
        told = std::to_string(counts) + " " + items.at(0).rewardContent;
    });
    ASSERT_EQ(asked.size(), 6u);
    // The first four arguments are the call's own, joined as 1, 2, rarity and 3. The last two name
    // the object and the message through which the answer must come back.
    EXPECT_EQ(asked[0] + asked[1] + asked[2] + asked[3], "12rarity3");
    Scene::find(asked[4])->send(asked[5],
                                std::string(R"({"data":{"counts":9,"list":[{"item_value":[4]}]}})"));
    // The 9 is taken from counts and not from the length of the list, which is 1; the array in
    // item_value arrives as its JSON text.
    EXPECT_EQ(told, "9 [4]");
}

TEST(Services, APlatformWithoutRanksAnswersAtOnceAndLeavesNoReceiver)
{
    int stage = 0;
    LNewServerActivityAPI::uploadRank("1", 5, [&](auto &, bool, int told, auto &) { stage = told; });
    EXPECT_EQ(stage, -1);
    EXPECT_TRUE(Scene::findAll<ResultReceiver>(true).empty());
}

TEST(Services, AMalformedReviewIsPassedOver)
{
    Device::platform = Device::Editor;
    TestHelper::server = [](auto &, auto &, auto &, const TestHelper::Answer &answer) {
        answer(
            R"({"status":1,"data":[{"content":"a"},{"content":"b","msg":"","type":1,"is_sensitivity":0}]})");
    };
    std::string contents;
    SensitivityAPI::getSensitivityResult([&](const auto &items) {
        for (const auto &item : items)
            contents += item.content;
    });
    EXPECT_EQ(contents, "b");
}

TEST(Services, AMalformedActivityDropsOutAlone)
{
    // Of the three rows in the first activity only the last survives: one has -1 in its middle
    // field, one has no separators. The reward " a " loses its blanks. In the second activity
    // neither row has a number in the middle, so no rank activity remains.
    const auto config = LServerActivityConfig::Parse(R"({"data":{"activities":[5,
        {"activity_type":1,"extra_params":["1|-1|[3]", "7", "6|30|[\" a \"]"]},
        {"activity_type":7,"rank_type":1,"extra_params":["1|[2]|[3]", "2|x|[3]"]}]}})");
    ASSERT_TRUE(config && config->TotalPayActivity && config->TotalPayActivity->Datas.size() == 1);
    EXPECT_EQ(config->TotalPayActivity->Datas[0].rewards, std::vector<std::string>{"a"});
    EXPECT_TRUE(config->RankActivities.empty());
}
