/*
 * Reads the service's JSON answers into typed records and writes teams in the same form. The Parse
 * functions take the raw text and return nothing when the answer lacks what its users need, while
 * smaller gaps are filled with defaults. PlayerData, PvpData and the standings are read by shared
 * helpers, so the lists, the rankings and a single rival follow the same limits. Numbers used as
 * ranks, grades or counts are clamped on the way in, so later code can rely on their range.
 */
#include "features/pvp/replies.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include <algorithm>
#include <nlohmann/json.hpp>

static constexpr int mostStars = 6, topVip = 12, mostCounted = 1'000'000;
static constexpr size_t longestList = 100, mostCardSkills = 10;

// A missing key counts as 0 before the limits apply. For role3, with limits 0 and 6, a 9 becomes 6
// and a missing value 0.
static int within(const Json &object, const char *key, int least, int most)
{
    return std::clamp(optInt(object, key, 0), least, most);
}

// Only the presence of the keys is checked: a key holding null passes, and its reader then has to
// cope with the value.
static bool hasAll(const Json &object, std::initializer_list<const char *> keys)
{
    return object.is_object() && std::ranges::all_of(keys, [&](auto key) { return object.contains(key); });
}

static std::optional<PlayerData> profileIn(const Json &object, const char *key)
{
    auto profile = PlayerData::Parse(optString(object, key, ""));
    if (profile)
        profile->vipLevel = std::clamp(profile->vipLevel, 0, topVip);
    return profile;
}

// --- Teams

static constexpr std::pair<const char *, PvpData::Places PvpData::*> teamColumns[] = {
    {"ids", &PvpData::baseIds},
    {"tids", &PvpData::roleIds},
    {"lvs", &PvpData::roleLvs},
    {"sts", &PvpData::roleStars},
};

// The length of "ids" decides how many places are filled, up to pvp::teamSize. The other columns
// must give a readable number for each of these places, or the whole team is refused: two ids with
// only one level give nothing. Longer columns do no harm, as the surplus is not read.
std::optional<PvpData> PvpData::read(const Json &team)
{
    PvpData data;
    const size_t filled = std::min(optArray(team, "ids").size(), pvp::teamSize);
    if (filled == 0)
        return {};
    for (const auto &[key, column] : teamColumns)
        for (size_t place = 0; place < filled; ++place) {
            const Json &numbers = optArray(team, key);
            const auto number = place < numbers.size() ? toInt(textOf(numbers[place])) : std::nullopt;
            if (!number)
                return {};
            (data.*column)[place] = *number;
        }
    for (int &stars : data.roleStars)
        stars = std::clamp(stars, 0, mostStars);
    data.power = optInt(team, "p", 0);
    // Unreadable parts are skipped instead of spoiling the team: "12_x_15" gives 12 and 15. From
    // the eleventh readable skill on, the rest is dropped.
    for (const std::string &skill : split(optString(team, "skl", ""), "_"))
        if (const auto id = toInt(skill); id && data.skillId.size() < mostCardSkills)
            data.skillId.push_back(*id);
    return data;
}

// Shares teamColumns with read, so a column added there is both written and read. The game version
// is written for others; read does not look at it.
Json PvpData::toJson(int gameVersion) const
{
    Json team;
    for (const auto &[key, column] : teamColumns)
        team[key] = this->*column;
    team["p"] = power;
    team["gV"] = gameVersion;
    team["skl"] = join(skillId, "_");
    return team;
}

std::optional<RivalTeam> RivalTeam::Parse(const std::string &text, const char *teamKey)
{
    // The second name is a reference into the reply, so the reply has to stay alive as long as
    // data is used.
    const Json reply = ParseToJson(text), &data = optJson(reply, "data");
    const auto team = PvpData::read(optJson(data, teamKey));
    if (!team)
        return {};
    // Only the team is required: an unreadable profile becomes a blank one and a missing score 0.
    RivalTeam rival{*team, {}, profileIn(data, "user").value_or(PlayerData()), optInt(data, "score", 0)};
    for (size_t place = 0; place < pvp::teamSize; ++place) {
        const std::string hero = optString(optJson(data, "role_data"), toText(team->baseIds[place]), "");
        if (team->baseIds[place] == 0 || hero.empty()) // a place that a stock hero filled
            continue;
        // A hero without a text merely leaves his place empty, but a text that cannot be parsed
        // refuses the whole rival.
        rival.heroes[place] = RoleSaveData::Parse(hero);
        if (!rival.heroes[place])
            return {};
    }
    return rival;
}

// --- Lists

// An entry that cannot be read is left out; one whose team cannot gets a stand-by team.
static std::vector<UserData> playersIn(const Json &list)
{
    // Three heroes of level 10 with 3 stars, so that a player with an unreadable team can still be
    // listed and fought.
    const PvpData standBy{{5002, 5004, 5006}, {5002, 5004, 5006}, {10, 10, 10}, {3, 3, 3}, 0, {}};
    std::vector<UserData> players;
    for (const Json &user : list) {
        const auto profile = profileIn(user, "base");
        // The numbers must be present here, though within would turn missing ones into 0: an entry
        // without a rank or score would otherwise be listed with made-up zeros.
        if (!profile || !hasAll(user, {"uid", "score", "rank", "level", "wins", "total", "still_win"}))
            continue;
        // The level is held below pvp::grades, so it can index a table with one row per grade. The
        // score is not clamped and may be negative.
        players.push_back({.uid = optString(user, "uid", ""),
                           .baseData = *profile,
                           .pvpData = PvpData::read(optJson(user, "pvp")).value_or(standBy),
                           .score = optInt(user, "score", 0),
                           .rank = within(user, "rank", 0, mostCounted),
                           .level = within(user, "level", 0, pvp::grades - 1),
                           .wins = within(user, "wins", 0, mostCounted),
                           .total = within(user, "total", 0, mostCounted),
                           .still_win = within(user, "still_win", 0, mostCounted)});
        if (players.size() == longestList)
            break;
    }
    return players;
}

// Nothing is required here: missing fields become 0 or an empty uid. A rank of 0 then means that
// the player has none yet.
static MyInfo standingIn(const Json &mine)
{
    return {.uid = optString(mine, "uid", ""),
            .wins = within(mine, "wins", 0, mostCounted),
            .total = within(mine, "total", 0, mostCounted),
            .still_win = within(mine, "still_win", 0, mostCounted),
            .score = optInt(mine, "score", 0),
            .level = within(mine, "level", 0, pvp::grades - 1),
            .rank = within(mine, "rank", 0, mostCounted),
            .lastScore = optInt(mine, "last_score", 0),
            .lastLevel = within(mine, "last_level", 0, pvp::grades - 1),
            .lastRank = within(mine, "last_rank", 0, mostCounted)};
}

static bool listsPlayers(const Json &data)
{
    return optArray(data, "list").is_array() && optJson(data, "my_info").is_object();
}

// There are three outcomes. Without a status the result is empty, and logged unless there was no
// text at all. Status 0 gives a result with only the message. Any other status needs "my_info" as
// well, or the result is empty.
std::optional<ServerJsonArray> ServerJsonArray::Parse(const std::string &text)
{
    const Json reply = ParseToJson(text), &data = optJson(reply, "data");
    if (!hasAll(reply, {"status"})) {
        if (!text.empty())
            MDebug::LogError("json格式不对，解析不成功" + text);
        return {};
    }
    const int status = optInt(reply, "status", 0);
    const std::string msg = optString(reply, "msg", "");
    // Has to come before the check of "my_info", so that the message of a refusal still reaches
    // the caller.
    if (status == 0)
        return ServerJsonArray{0, msg, {}, {}, 0};
    if (!optJson(data, "my_info").is_object())
        return {};
    return ServerJsonArray{status, msg, playersIn(optArray(data, "list")),
                           standingIn(optJson(data, "my_info")), optInt(data, "count", 0)};
}

// For callers that have no use for the message: a refusal and an unreadable answer both come back
// empty.
std::optional<ServerJsonArray> ServerJsonArray::accepted(const std::string &text)
{
    const auto reply = Parse(text);
    return reply && reply->status != 0 ? reply : std::nullopt;
}

std::vector<UserData> ServerJsonArray::topTen() const
{
    // Sorts a copy, so the list keeps the order of the service. Players of equal rank stay in that
    // order among themselves, and the min keeps resize from padding a short list with blank
    // players.
    std::vector<UserData> best = list;
    std::ranges::stable_sort(best, {}, &UserData::rank);
    best.resize(std::min<size_t>(best.size(), 10));
    return best;
}

// The status is passed on without being judged, so the caller has to look at it.
std::optional<ServerRankData> ServerRankData::Parse(const std::string &text)
{
    const Json reply = ParseToJson(text), &data = optJson(reply, "data");
    if (!listsPlayers(data))
        return {};
    ServerRankData ranking{.status = optInt(reply, "status", 0),
                           .type = optInt(data, "type", 0),
                           .msg = optString(reply, "msg", ""),
                           .ranking_info = playersIn(optArray(data, "list")),
                           .myRank = standingIn(optJson(data, "my_info")),
                           .role_info = {}};
    // Heroes lacking one of the three keys are left out, as are unreadable players in
    // ranking_info. The two lists can therefore differ in length, and equal positions need not
    // belong together.
    if (ranking.type == int(RANK_TYPE::role_highest_fighting_power))
        for (const Json &hero : optArray(data, "role_info"))
            if (hasAll(hero, {"role1", "role2", "role3"}))
                ranking.role_info.push_back({optInt(hero, "role1", 0), optInt(hero, "role2", 0),
                                             within(hero, "role3", 0, mostStars)});
    return ranking;
}

std::optional<ScoreReply> ScoreReply::Parse(const std::string &text)
{
    const Json reply = ParseToJson(text);
    // A missing status counts as "0", so an empty or unreadable text is refused just like a duel
    // the service turned down.
    if (optString(reply, "status", "0") == "0")
        return {};
    // The score may lie under "data" or directly in the reply. The key is checked first because
    // operator[] on a const Json must not be given a missing one.
    const Json &data = reply.contains("data") ? reply["data"] : reply;
    if (!hasAll(data, {"add_score"}))
        return {};
    // add_score was required above and may be negative after a loss, while a missing
    // still_win_score simply adds 0.
    return ScoreReply{within(data, "add_score", -mostCounted, mostCounted),
                      within(data, "still_win_score", 0, mostCounted)};
}
