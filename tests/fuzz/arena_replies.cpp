/*
 * Feeds the same bytes to each parser of arena replies and stops the run when a grade or VIP level
 * that was accepted lies out of range. Parsers without such a check need only return.
 */
#include "features/pvp/replies.h"
#include "sdk/spare/rank_data.h"

static void checkPlayers(const std::vector<UserData> &players, const MyInfo &mine)
{
    const auto isGrade = [](int level) { return level >= 0 && level < pvp::grades; };
    if (!isGrade(mine.level) || !isGrade(mine.lastLevel))
        __builtin_trap();
    // VIP levels run from 0 to 12 inclusive, so a table indexed by them needs thirteen entries.
    for (const UserData &user : players)
        if (!isGrade(user.level) || user.baseData.vipLevel < 0 || user.baseData.vipLevel > 12)
            __builtin_trap();
}

// Whatever the arena's service answers, nothing in it points outside a table.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t *data, size_t size)
{
    const std::string text(reinterpret_cast<const char *>(data), size);
    if (const auto reply = ServerJsonArray::Parse(text))
        checkPlayers(reply->topTen(), reply->myInfo);
    if (const auto reply = ServerRankData::Parse(text))
        checkPlayers(reply->ranking_info, reply->myRank);
    RivalTeam::Parse(text, "2");
    ScoreReply::Parse(text);
    LRankData::Parse(text);
    return 0;
}
