/*
 * Reads and changes the Json records of unions in place. The finders hand out pointers and
 * references into the lists, so a change made through them changes the caller's record, and they
 * are lost once that list grows or shrinks. What a request may not do ends in a Refusal thrown by
 * require. For names and power, a uid that is no islander and no neighbour counts as the player.
 * described builds a separate copy with the derived values for the client.
 */
#include "stand_in/union/union_records.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/union.h"
#include "engine/text/delimited.h"
#include "framework/text/text.h"
#include "inventory/heroes/line_up.h"
#include "stand_in/islanders/islanders.h"
#include "stand_in/union/neighbours.h"

namespace stand_in::union_records {

void require(bool condition, const char *reason)
{
    if (!condition)
        throw Refusal{reason};
}

// An entry that lacks the key makes at throw a Json::exception, which UnionCourier::answer takes
// for a damaged file.
Json *entryWith(Json &list, const char *key, const Json &value)
{
    for (Json &entry : list)
        if (entry.at(key) == value)
            return &entry;
    return nullptr;
}

Json &memberOf(Json &alliance, const std::string &uid)
{
    Json *member = entryWith(alliance["members"], "uid", uid);
    require(member, "union_refused_gone");
    return *member;
}

Json &presidentOf(Json &alliance)
{
    return memberOf(alliance, alliance["ownerId"]);
}

void dropEntry(Json &list, const std::string &uid)
{
    std::erase_if(list.get_ref<Json::array_t &>(), [&](const Json &entry) { return entry.at("uid") == uid; });
}

// A missing key counts from 0 and a negative amount lowers. Nothing stops it at 0, so upgrade and
// grab check before they take away.
void raise(Json &record, const char *key, int more)
{
    record[key] = optInt(record, key, 0) + more;
}

DateTime timeIn(const Json &record, const char *key)
{
    return DateTime::parse(optString(record, key, "")).value_or(DateTime());
}

const Islander *islanderOf(const std::string &uid)
{
    const Islander *islander = Islander::find(uid);
    return islander ? islander : Neighbours::find(uid);
}

std::string nameOf(const std::string &uid)
{
    const Islander *islander = islanderOf(uid);
    const std::string &name = islander ? islander->name : PlayerDataManager::Instance().Player.PlayerName;
    return plain(name, "-");
}

int powerOf(const std::string &uid)
{
    const Islander *islander = islanderOf(uid);
    return islander ? islander->power() : LineUp::GetMaxTotalPower();
}

void contribute(Json &alliance, Json &member, int amount)
{
    raise(alliance, "contribution", amount);
    raise(member, "contribution", amount);
    raise(member, "week_contribution", amount);
    // With 480 given, 20 more make an Ordinary member Elite; other posts are left as they are.
    if (member["post"] == Ordinary && member["contribution"] >= 500)
        member["post"] = Elite;
}

int seatsOf(const Json &alliance)
{
    // That is 10 seats at level 1 and 16 at level 4. Only the level is read, so a bare record with
    // just that key will do.
    return 8 + 2 * optInt(alliance, "level", 1);
}

Json described(const Json &alliance)
{
    const int level = alliance.at("level");
    Json info = {{"role_name", nameOf(alliance.at("ownerId"))},
                 {"current_count", alliance.at("members").size()},
                 {"total_count", seatsOf(alliance)},
                 {"update_money", 200 * level * level},
                 {"update_contribution", 50 * level * level},
                 {"daily_money", 0},
                 {"update_time", alliance.at("day")}};
    for (const char *key :
         {"id", "name", "icon", "notice", "level", "ownerId", "create_time", "money", "contribution",
          "need_approve", "fighting_limit", "discount", "discount_info", "prefix"})
        info[key] = alliance.at(key);
    // emplace does not overwrite, so a prefix set by the union stays and only the other levels get
    // the table's.
    for (const auto &row : DataManager::GropPrefixs)
        info["prefix"].emplace(toText(row->level), tableText(row->prefix));
    if (alliance.contains("noticeKey") && info["notice"] == "")
        info["notice"] = text(alliance.at("noticeKey"));
    return info;
}

Json describedAlone(const Json &alliance)
{
    return {{"alliance", described(alliance)}, {"pre_exit_time", nullptr}, {"members", false}};
}

} // namespace stand_in::union_records
