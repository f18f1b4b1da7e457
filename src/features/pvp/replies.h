// What the arena's service answers. A reader takes any text, and what it returns is safe to show and to
// reckon with: grades, stars and VIP levels lie in their ranges, and a team has three places.
#pragma once
#include "data/save/profile.h"
#include "data/save/records.h"
#include "sdk/common/lenient_json.h"
#include <array>

enum class RANK_TYPE {
    diamond_sum = 1,
    diamond_weekly_consume,
    pvp_1v1,
    pvp_3v3,
    fighting_power,
    role_highest_fighting_power,
};

namespace pvp {
inline constexpr int grades = 5, rankTypes = 6;
inline constexpr size_t teamSize = 3;

// The service counts from 0, the player sees points from 1000.
constexpr int64_t points(int64_t score)
{
    return score + 1000;
}
} // namespace pvp

// A team as it is uploaded. An empty place has the id 0.
struct PvpData {
    using Places = std::array<int, pvp::teamSize>;
    Places baseIds{}, roleIds{}, roleLvs{}, roleStars{};
    int power = 0;
    std::vector<int> skillId; // of the cards

    static std::optional<PvpData> read(const Json &team);
    Json toJson(int gameVersion) const;
};

// A player in a list.
struct UserData {
    std::string uid;
    PlayerData baseData;
    PvpData pvpData;
    int score = 0, rank = 0, level = 0; // the level is the grade
    int wins = 0, total = 0, still_win = 0;

    const std::string &name() const { return baseData.PlayerName.empty() ? uid : baseData.PlayerName; }
};

// How the player stands, and how the season before ended.
struct MyInfo {
    std::string uid;
    int wins = 0, total = 0, still_win = 0;
    int score = 0, level = 0, rank = 0;
    int lastScore = 0, lastLevel = 0, lastRank = 0;

    int losses() const { return total - wins; }
};

// Possible opponents, or the best of an arena.
struct ServerJsonArray {
    int status = 0; // with 0 the rest is empty
    std::string msg;
    std::vector<UserData> list;
    MyInfo myInfo;
    int count = 0; // of all who compete

    static std::optional<ServerJsonArray> Parse(const std::string &text);
    static std::optional<ServerJsonArray> accepted(const std::string &text); // none with status 0, too
    std::vector<UserData> topTen() const;                                    // by rank
};

struct Role_Info {
    int roleId = 0, roleLevel = 0, roleQuality = 0;
};

// One of the six rankings.
struct ServerRankData {
    int status = 0, type = 0;
    std::string msg;
    std::vector<UserData> ranking_info;
    MyInfo myRank;
    std::vector<Role_Info> role_info; // only in that of the strongest heroes

    static std::optional<ServerRankData> Parse(const std::string &text);
};

// All that is needed to fight another player.
struct RivalTeam {
    PvpData team;
    std::array<std::optional<RoleSaveData>, pvp::teamSize> heroes; // none for an empty place
    PlayerData user;
    int score = 0;

    static std::optional<RivalTeam> Parse(const std::string &text, const char *teamKey);
};

// What a duel has changed.
struct ScoreReply {
    int add_score = 0, still_win_score = 0;

    static std::optional<ScoreReply> Parse(const std::string &text); // none when it was refused
};
