#pragma once
#include "data/save/profile.h"
#include "data/save/records.h"
#include "sdk/common/lenient_json.h"

namespace stand_in {

// One of the invented players who fill the arena, the rankings, the unions and the chat. All but the plain
// fields need the game's tables.
struct Islander {
    std::string uid, name;
    int level = 1, vip = 0, diamonds = 0;
    std::vector<int> heroes; // three, by the skins they wear; the leader first
    int heroLevel = 1, stars = 1, gear = 0;

    static const std::vector<Islander> &all(); // weakest first
    static const Islander *find(std::string_view uid);

    std::string icon() const; // the leader's portrait
    int grade() const;        // in the arena
    PlayerData profile() const;
    RoleSaveData hero(size_t place) const; // with skills, gear and runes
    int powerOf(size_t place) const;
    int power() const;

    // As a client would have uploaded them: the line-up ("ids", "tids", "lvs", "sts", "p", "gV", "skl"), and
    // the heroes' records by their ids.
    Json team() const;
    Json heroRecords() const;

    Islander grownTo(int leastHeroLevel) const;
};

} // namespace stand_in
