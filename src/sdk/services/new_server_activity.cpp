/*
 * Asks the publisher's service for the activities and rankings of a new server and turns its JSON
 * answers into typed values. A request creates a receiver object and gives its name to the
 * platform; parsing starts when that receiver hears the answer. The details of an activity are
 * mostly strings in "extra_params", cut at "|", with reward lists that are JSON once more. An
 * activity whose Parse refuses is left out, and an answer without the expected list gives an empty
 * optional.
 */
#include "sdk/services/new_server_activity.h"
#include "engine/core/scene.h"
#include "engine/text/delimited.h"
#include "sdk/bridge/result_receiver.h"
#include "sdk/common/blanks.h"
#include "sdk/common/voza_control.h"
#include "sdk/domestic/qor.h"

#include <nlohmann/json.hpp>

namespace {
int numberOf(const std::string &piece)
{
    // Text that is no number counts as 0, so it passes the checks below, which turn away only
    // negative numbers.
    return toInt(piece).value_or(0);
}

std::vector<std::string> rewardsIn(const std::string &list)
{
    std::vector<std::string> rewards;
    // The list is JSON inside a string, hence this second parse. When it yields nothing, the
    // callers drop the row or refuse the activity.
    for (const Json &reward : ParseToJsonList(withoutBlanks(list)))
        rewards.push_back(withoutBlanks(textOf(reward)));
    return rewards;
}

// The parameters that have so many pieces at least.
std::vector<std::vector<std::string>> parameterRows(const Json &dict, size_t pieces)
{
    std::vector<std::vector<std::string>> rows;
    // With three pieces asked for, "1|100" is dropped, while a row of four is kept whole and its
    // last piece goes unread.
    for (const Json &parameter : optArray(dict, "extra_params"))
        if (auto row = split(textOf(parameter), "|"); row.size() >= pieces)
            rows.push_back(std::move(row));
    return rows;
}

template<class Item> bool readActivity(const Json &dict, std::optional<Item> &kept)
{
    // Parsing into a local leaves `kept` untouched on refusal. When a type occurs twice, the later
    // usable one replaces the earlier, and an unusable one does not erase it.
    Item item;
    if (!item.Parse(dict))
        return false;
    item.StartTime = optString(dict, "start_time", "");
    item.EndTime = optString(dict, "end_time", "");
    kept = item;
    return true;
}

// A platform without the service is heard as an empty answer; by the receiver, which goes after that.
template<class Ask> void askPlatform(const char *tag, Ask ask, const ResultReceiver::Action &hear)
{
    const std::string receiver = ResultReceiver::createCallback(tag, hear);
    // False means that no answer will come, so the receiver is called here; otherwise it would
    // stay in the scene and the caller would wait for good.
    if (!ask(VOZAControl::getQor(), receiver))
        Scene::find(receiver)->get<ResultReceiver>()->OnResult("");
}
} // namespace

bool LServerActivityConfigTotalPayItem::Parse(const Json &dict)
{
    for (const auto &row : parameterRows(dict, 3))
        if (const LServerActivityConfigRewardSplitItem step{numberOf(row[0]), numberOf(row[1]),
                                                            rewardsIn(row[2])};
            step.from >= 0 && step.to >= 0 && !step.rewards.empty())
            Datas.push_back(step);
    return !Datas.empty();
}

bool LServerActivityConfigLuckyLotteryItem::Parse(const Json &dict)
{
    const Json &parameters = optArray(dict, "extra_params");
    if (parameters.empty())
        return false;
    RewardsList = rewardsIn(textOf(parameters[0]));
    // The second parameter is optional and holds several lists: ["a"]|["b","c"] gives two, and
    // empty ones are left out. It cannot save an activity whose first list is empty.
    for (const std::string &piece : split(parameters.size() > 1 ? textOf(parameters[1]) : "", "|"))
        if (const Rewards rewards = rewardsIn(piece); !rewards.empty())
            SpecialRewardsList.push_back(rewards);
    return !RewardsList.empty();
}

bool LServerActivityConfigExchangeItem::Parse(const Json &dict)
{
    for (const auto &row : parameterRows(dict, 5)) {
        const LServerActivityConfigExchangeConfigItem offer{
            numberOf(row[0]), numberOf(row[1]), numberOf(row[2]), numberOf(row[3]), numberOf(row[4])};
        // allowExchangeTimes is not part of this check, so a negative number there is kept.
        if (std::min({offer.fromItemId, offer.fromItemCoun, offer.toItemId, offer.toItemCount}) >= 0)
            ConfigList.push_back(offer);
    }
    // Parameters alone are enough, so the activity can be kept with an empty ConfigList.
    return !optArray(dict, "extra_params").empty();
}

bool LServerActivityConfigRankItem::Parse(const Json &dict)
{
    // A number beyond the named types is kept as it is; 0 and below are refused at the end.
    RankType = LServerActivityRankType(optInt(dict, "rank_type", 0));
    for (const auto &row : parameterRows(dict, 3)) {
        if (numberOf(row[0]) < 0 || withoutBlanks(row[1]).empty() || withoutBlanks(row[2]).empty())
            continue;
        Values.push_back({numberOf(row[0]), rewardsIn(row[1]), rewardsIn(row[2])});
        // A row with a blank piece is merely skipped above, but one whose reward text is there and
        // yields no rewards refuses the whole activity.
        if (Values.back().rewards.empty() || Values.back().firstRewards.empty())
            return false;
    }
    return int(RankType) > 0 && !Values.empty();
}

std::optional<LServerActivityConfig> LServerActivityConfig::Parse(const std::string &answer)
{
    using enum LServerActivityType;
    const Json read = ParseToJson(answer);
    const Json &activities = optArray(optJson(read, "data"), "activities");
    // Only a missing or empty list gives no configuration. When there are activities but none is
    // usable, the caller gets a configuration with every part empty.
    if (activities.empty())
        return {};
    LServerActivityConfig config;
    // A missing type reads as -1, which matches no case, so it is ignored just like an unknown
    // number.
    for (const Json &dict : activities)
        switch (LServerActivityType(optInt(dict, "activity_type", -1))) {
        case 累充活动:
            readActivity(dict, config.TotalPayActivity);
            break;
        case 小额礼包活动:
            readActivity(dict, config.LittleGiftActivity);
            break;
        case 幸运翻牌活动:
            readActivity(dict, config.LuckyLotteryActivity);
            break;
        case 累计消耗活动:
            readActivity(dict, config.TotalConsumeActivity);
            break;
        case 许愿活动:
            readActivity(dict, config.WishingActivity);
            break;
        case 物品兑换活动:
            readActivity(dict, config.ExchangeActivity);
            break;
        case 冲榜活动:
            // Races are collected instead of replacing one another, so each gets an optional of
            // its own.
            if (std::optional<LServerActivityConfigRankItem> race; readActivity(dict, race))
                config.RankActivities.push_back(*race);
        }
    return config;
}

std::optional<NewServerActivityRankData> NewServerActivityRankData::Parse(const Json &list)
{
    if (!list.is_object())
        return {};
    NewServerActivityRankData data;
    for (const auto &[key, entry] : list.items())
        if (const auto type = toInt(key); type && entry.is_object())
            data.ranks[*type] = NewServerActivityRankItem{std::make_shared<const Json>(entry),
                                                          optString(entry, "uid", ""),
                                                          optString(entry, "archive_base", ""),
                                                          optString(entry, "created_at", ""),
                                                          optInt(entry, "score", 0),
                                                          *type};
        else if (type)
            data.ranks[*type] = std::nullopt;
    return data;
}

void LNewServerActivityAPI::getNewServerActivityConfig(
    std::function<void(Text, const std::optional<LServerActivityConfig> &)> done)
{
    const auto ask = [](IQor &qor, Text name) {
        return qor.getNewServerActivityConfig(name, ResultReceiver::METHOD);
    };
    askPlatform("getNewServerActivityConfig", ask, [done](Text answer) {
        if (done)
            done(answer, LServerActivityConfig::Parse(answer));
    });
}

void LNewServerActivityAPI::uploadRank(Text type, int score, std::function<void(Text, bool, int, Ranks)> done)
{
    // Capturing by reference works because askPlatform calls this before it returns. The function
    // that hears the answer can run later and therefore copies `done`.
    const auto ask = [&](IQor &qor, Text name) {
        return qor.uploadNewServerRankResult(type, score, name, ResultReceiver::METHOD);
    };
    askPlatform("uploadNewServerRank", ask, [done](Text answer) {
        const Json read = ParseToJson(answer);
        const Json &data = optJson(read, "data");
        // The stage is -1 when the answer has no data object, and 0 when there is one that names
        // no stage.
        if (done)
            done(answer, optInt(read, "status", 0) == 1, data.is_object() ? optInt(data, "stage", 0) : -1,
                 NewServerActivityRankData::Parse(optJson(data, "list")));
    });
}

void LNewServerActivityAPI::getRanks(Text type, std::function<void(Text, Ranks)> done)
{
    const auto ask = [&](IQor &qor, Text name) {
        return qor.getNewServerRanks(type, name, ResultReceiver::METHOD);
    };
    askPlatform("getNewServerRanks", ask, [done](Text answer) {
        const Json read = ParseToJson(answer);
        if (done)
            done(answer, NewServerActivityRankData::Parse(optJson(optJson(read, "data"), "list")));
    });
}

bool UploadReCallResult::Parse(const Json &dict)
{
    if (!dict.is_object())
        return false;
    // The base part is read first, since Success answers from it.
    ParseFromJson(dict);
    const Json &data = optJson(dict, "data");
    TotalScore = Success() ? optInt(data, "total", 0) : 0;
    // A failed upload still counts as parsed, so that its status can be read; only a success
    // without data is refused.
    return !Success() || data.is_object();
}
