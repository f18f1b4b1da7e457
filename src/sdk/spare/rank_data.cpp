/*
 * Reads a leaderboard reply into display-ready values: the time left as text, the player's own row
 * if there is one, and the ranked rows in the order received. Both kinds of row go through the
 * same reader.
 */
#include "sdk/spare/rank_data.h"
#include "engine/text/dates.h"
#include "sdk/common/l_log.h"
#include "sdk/common/lenient_json.h"
#include <algorithm>
#include <nlohmann/json.hpp>

void LRankUser::LogShow() const
{
    LLog::d("nickName:" + nickName + " userId:" + userId + " rank:" + std::to_string(rank) +
            " score:" + score);
}

static LRankUser rankUserOf(const Json &entry)
{
    return {optString(entry, "nickname", "--"), optString(entry, "uid", ""), optString(entry, "score", "0"),
            optInt(entry, "rank", 0), false};
}

std::optional<LRankData> LRankData::Parse(const std::string &answer)
{
    const Json reply = ParseToJson(answer), &data = optJson(reply, "data");
    if (!data.is_object())
        return {};
    LRankData board;
    // A board that is already over shows zero, not a negative time.
    const int secondsLeft = std::max(0, optInt(data, "time", 0));
    board.overTime = TimeSpan(secondsLeft).text();
    board.userCount = optString(data, "count", "");
    board.imageUrl = optString(data, "images", "");
    // Without a "myrank" object mSelf stays empty, so check it before use.
    if (const Json &mine = optJson(data, "myrank"); mine.is_object()) {
        board.mSelf = rankUserOf(mine);
        board.mSelf->nickName = "我";
        board.mSelf->mySelf = true;
    }
    for (const Json &entry : optArray(data, "rank"))
        board.rankUsers.push_back(rankUserOf(entry));
    return board;
}
