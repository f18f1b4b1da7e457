// The activities of a newly opened server, and its rankings.
#pragma once
#include "sdk/common/base_result.h"

#include <map>
#include <optional>
#include <vector>

// The numbers are the server's "activity_type". They count up from 1 to 7, so putting a new one in
// the middle would shift the meaning of those behind it.
enum class LServerActivityType {
    累充活动 = 1,
    小额礼包活动,
    幸运翻牌活动,
    累计消耗活动,
    许愿活动,
    物品兑换活动,
    冲榜活动
};
// The server's "rank_type", 1 to 4 in this order.
enum class LServerActivityRankType { 总战力活动 = 1, 角色总星级活动, 玩家等级活动, 能量活动 };

// Each kind reads its own "extra_params"; false when they are of no use.
struct LServerActivityConfigItem {
    using Rewards = std::vector<std::string>;
    // Kept as the server's text, empty when missing; readActivity sets them after the kind's own
    // Parse has succeeded.
    std::string StartTime, EndTime;
};

// In a kept activity both bounds are 0 or more and the rewards are not empty.
struct LServerActivityConfigRewardSplitItem {
    int from, to;
    std::vector<std::string> rewards;
};

struct LServerActivityConfigTotalPayItem : LServerActivityConfigItem {
    // In the order of the answer, not sorted by bounds.
    std::vector<LServerActivityConfigRewardSplitItem> Datas;
    bool Parse(const Json &dict);
};
using LServerActivityConfigTotalConsumeItem = LServerActivityConfigTotalPayItem;

struct LServerActivityConfigLittleGiftItem : LServerActivityConfigItem {
    bool IsOpen = false;
    // There are no parameters to check: being listed in the answer is enough to open it.
    bool Parse(const Json &) { return IsOpen = true; }
};
using LServerActivityConfigWishingItem = LServerActivityConfigLittleGiftItem;

struct LServerActivityConfigLuckyLotteryItem : LServerActivityConfigItem {
    Rewards RewardsList;
    // Holds no empty lists.
    std::vector<Rewards> SpecialRewardsList;
    bool Parse(const Json &dict);
};

// The members follow the order of the pieces: "5|10|7|1|3" trades 10 of item 5 for 1 of item 7,
// with 3 as allowExchangeTimes.
struct LServerActivityConfigExchangeConfigItem {
    int fromItemId, fromItemCoun, toItemId, toItemCount, allowExchangeTimes;
};

struct LServerActivityConfigExchangeItem : LServerActivityConfigItem {
    std::vector<LServerActivityConfigExchangeConfigItem> ConfigList;
    bool Parse(const Json &dict);
};

// Neither list is empty in a kept activity.
struct LServerActivityConfigRankLvItem {
    int value;
    std::vector<std::string> rewards, firstRewards;
};

struct LServerActivityConfigRankItem : LServerActivityConfigItem {
    LServerActivityRankType RankType{};
    std::vector<LServerActivityConfigRankLvItem> Values;
    bool Parse(const Json &dict);
};

// An empty part means that the server did not list the activity or that its parameters were
// refused.
struct LServerActivityConfig {
    std::optional<LServerActivityConfigTotalPayItem> TotalPayActivity;
    std::optional<LServerActivityConfigLittleGiftItem> LittleGiftActivity;
    std::optional<LServerActivityConfigLuckyLotteryItem> LuckyLotteryActivity;
    std::optional<LServerActivityConfigTotalConsumeItem> TotalConsumeActivity;
    std::optional<LServerActivityConfigWishingItem> WishingActivity;
    std::optional<LServerActivityConfigExchangeItem> ExchangeActivity;
    std::vector<LServerActivityConfigRankItem> RankActivities;

    static std::optional<LServerActivityConfig> Parse(const std::string &answer);
};

struct NewServerActivityRankItem {
    // The whole entry, for what is not read out here; copies of the item share it.
    std::shared_ptr<const Json> json;
    std::string uid, baseArchive, time;
    int score = 0, rankType = 0;
};

struct NewServerActivityRankData {
    // An empty optional marks a type that was listed without an object as its entry; a type not
    // listed has no key.
    std::map<int, std::optional<NewServerActivityRankItem>> ranks; // by rank type
    static std::optional<NewServerActivityRankData> Parse(const Json &list);
};

struct LNewServerActivityAPI {
    using Text = const std::string &;
    using Ranks = const std::optional<NewServerActivityRankData> &;

    // The references given to `done` hold only during the call, so a listener must copy what it
    // wants to keep.
    static void getNewServerActivityConfig(
        std::function<void(Text answer, const std::optional<LServerActivityConfig> &)> done);
    static void uploadRank(Text type, int score,
                           std::function<void(Text answer, bool success, int stage, Ranks)> done);
    static void getRanks(Text type, std::function<void(Text answer, Ranks)> done);
};

struct UploadReCallResult : BaseResult {
    int TotalScore = 0;
    bool Parse(const Json &dict);
};
