// A leaderboard of the SDK's own rank service.
#pragma once
#include <optional>
#include <string>
#include <vector>

struct LRankUser {
    std::string nickName = "--", userId, score = "0";
    int rank = 0;
    bool mySelf = false;

    void LogShow() const;
};

struct LRankData {
    std::string overTime, userCount, imageUrl;
    std::optional<LRankUser> mSelf;
    std::vector<LRankUser> rankUsers;

    static std::optional<LRankData> Parse(const std::string &answer); // none without its "data"
};
