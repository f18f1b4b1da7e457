#include "stand_in/pvp/league.h"
#include "engine/core/draws.h"
#include "engine/core/time.h"
#include "engine/text/numbers.h"
#include "features/pvp/multi_pvp_manager.h"
#include "features/pvp/trio_run.h"
#include "framework/text/text.h"
#include "sdk/common/service_dates.h"
#include "stand_in/islanders/islanders.h"
#include <algorithm>
#include <nlohmann/json.hpp>

namespace stand_in {

using enum RANK_TYPE;

template<std::string (League::*answer)(const JavaArguments &)>
static std::string askLeague(Servers &servers, const JavaArguments &arguments)
{
    return (League(servers).*answer)(arguments);
}

static const Servers::Service leagueMethods[] = {
    {"getPvpUserListT", askLeague<&League::candidates>},    {"getPvpRankT", askLeague<&League::ladder>},
    {"getPvpUserDataT", askLeague<&League::duelTeam>},      {"addPvpScoreT", askLeague<&League::duelEnded>},
    {"get3V3RandomByRangeT", askLeague<&League::trioTeam>}, {"save3V3ScoreT", askLeague<&League::trioEnded>},
    {"get3V3RankT", askLeague<&League::thisWeekend>},       {"get3V3Top10T", askLeague<&League::lastWeekend>},
    {"getAllRanksT", askLeague<&League::ranking>},          {"setAllRanksT", askLeague<&League::submitValue>},
    {"checkHeartT", askLeague<&League::heartbeat>},
};

static int numberAt(const JavaArguments &arguments, size_t index)
{
    return toInt(Servers::argument(arguments, index)).value_or(0);
}

static void addTo(Json &record, const char *key, int more)
{
    record[key] = optInt(record, key, 0) + more;
}

// --- Days and seasons

static constexpr int saturday = 5, sunday = 6;

static int daysSinceMonday(DateTime day)
{
    return (day.dayOfWeek() + 6) % 7;
}

static DateTime mondayOf(DateTime day)
{
    return day.addDays(-daysSinceMonday(day));
}

// Who flies west comes to the same midnight twice, and goes on with the day that has begun.
static DateTime dayAfter(const std::string &last)
{
    const DateTime date = DateTime::fromUnix(Clock::seconds()).date();
    return last == date.addDays(1).shortText() ? date.addDays(1) : date;
}

// What belongs to a date is put aside with it and comes back with it, since the date may have been wrong.
static void turnPage(Json &kept, const char *book, DateTime from, DateTime to,
                     std::initializer_list<const char *> parts)
{
    constexpr size_t pages = 8;
    Json left = Json::object();
    for (const char *part : parts)
        left[part] = optJson(kept, part);
    Json &all = kept[book];
    all[from.shortText()] = left;
    const Json found = optJson(all, to.shortText());
    while (all.size() > pages)
        all.erase(all.begin());
    for (const char *part : parts)
        kept[part] = found.is_object() ? found[part] : Json::object();
}

League::League(Servers &servers)
    : servers(servers), today(dayAfter(optString(servers.stateOf("league"), "day", "")))
{
    const auto last = DateTime::parse(optString(kept(), "day", ""));
    if (last == today)
        return;
    if (last && mondayOf(*last) != mondayOf(today)) {
        if (*last < today)
            closeSeason();
        turnPage(kept(), "seasons", mondayOf(*last), mondayOf(today), {"duels", "weekend", "pay"});
        const std::string before = mondayOf(today).addDays(-7).shortText();
        kept()["lastWeekend"] = Json(optJson(optJson(optJson(kept(), "seasons"), before), "weekend"));
    }
    if (last)
        turnPage(kept(), "runs", *last, today, {"run"});
    kept()["day"] = today.shortText();
    servers.save();
}

// Who has fought is paid by mail, once. The best ten rise a grade, and those behind the thirtieth fall.
void League::closeSeason()
{
    if (optInt(optJson(kept(), "pay"), "isDone", 0))
        return;
    kept()["pay"] = {{"isDone", 1}};
    const DateTime end = mondayOf(*DateTime::parse(optString(kept(), "day", ""))).addDays(sunday);
    const Entry duels = playerIn(tableOf(pvp_1v1, end, ownEntry(pvp_1v1))),
                trios = playerIn(tableOf(pvp_3v3, end, ownEntry(pvp_3v3)));
    const int grade = std::clamp(optInt(kept(), "grade", 0), 0, pvp::grades - 1);

    kept()["last"] = {{"score", duels.score}, {"grade", grade}, {"rank", duels.rank}};
    if (duels.rank > 0) {
        const int diamonds = PVPDataManager::PVPAward[grade][PVPDataManager::tierOf(duels.rank)];
        sendAward(text("pvp_mail_season"), text("pvp_mail_season_rank", duels.rank),
                  Json::array({"1_1_" + toText(diamonds)}));
        kept()["grade"] = std::clamp(grade + (duels.rank <= 10) - (duels.rank > 30), 0, pvp::grades - 1);
    }
    if (trios.rank > 0) {
        Json goods;
        for (const GoodsInfo &each : TrioRun::weekendAward(PVPDataManager::tierOf(trios.rank)))
            goods.push_back("1_" + toText(each.Type) + '_' + toText(each.Num));
        sendAward(text("pvp_mail_weekend"), text("pvp_mail_weekend_rank", trios.rank), goods);
    }
    kept()["values"][toText(int(diamond_weekly_consume))] = "";
}

void League::sendAward(const std::string &title, const std::string &words, const Json &goods)
{
    servers.sendMail(title + '_' + serviceTime(today).substr(0, 10), words, goods);
}

// --- Who stands where

// The stronger do better, with some luck that changes each week, and gather their points day by day.
League::Entry League::entryOf(const Islander &islander, RANK_TYPE type, DateTime day)
{
    const int strength = int(&islander - Islander::all().data()), days = daysSinceMonday(day) + 1;
    const int luck = (strength * 37 + mondayOf(day).dayOfYear() * (strength + 11)) % 23;
    const int form = 4 * strength + luck; // up to about 180

    Entry entry{&islander};
    entry.total = days * (4 + strength / 7);
    entry.wins = entry.total * (70 + form) / 280;
    entry.streak = std::min(entry.wins, luck % (2 + strength / 6));
    switch (type) {
    case pvp_1v1:
        entry.score = (form - 30) * (days + 1) * 3 / 4;
        break;
    case pvp_3v3:
        entry.score = entry.wins = std::max(0, form - 60) * std::max(0, days - saturday) / 10;
        entry.total = entry.wins + entry.wins / 3;
        break;
    case diamond_sum:
        entry.score = islander.diamonds + 10 * luck * days;
        break;
    case diamond_weekly_consume:
        entry.score = islander.diamonds * (10 + luck) / 600 * days;
        break;
    case fighting_power:
        entry.score = islander.power();
        break;
    case role_highest_fighting_power:
        entry.score = islander.powerOf(0);
        break;
    }
    return entry;
}

League::Entry League::ownEntry(RANK_TYPE type) const
{
    if (type != pvp_1v1 && type != pvp_3v3) {
        const std::string value = optString(optJson(kept(), "values"), toText(int(type)), "");
        return {nullptr, toInt(value).value_or(optInt(ParseToJson(value), "value", 0))};
    }
    const Json &results = optJson(kept(), type == pvp_1v1 ? "duels" : "weekend");
    return {nullptr, optInt(results, type == pvp_1v1 ? "score" : "wins", 0), optInt(results, "wins", 0),
            optInt(results, "total", 0), optInt(results, "streak", 0)};
}

// Only who has something to show is in it.
League::Table League::tableOf(RANK_TYPE type, DateTime day, const Entry &own) const
{
    Table table{own};
    for (const Islander &islander : Islander::all())
        table.push_back(entryOf(islander, type, day));
    std::erase_if(table, [](const Entry &entry) { return entry.score == 0 && entry.total == 0; });
    std::ranges::stable_sort(table, std::greater(), &Entry::score);
    for (size_t i = 0; i < table.size(); ++i)
        table[i].rank = int(i) + 1;
    return table;
}

League::Entry League::playerIn(const Table &table)
{
    const auto found = std::ranges::find(table, nullptr, &Entry::islander);
    return found == table.end() ? Entry{nullptr} : *found;
}

// Before the first upload a real service would know nothing; this one looks over the player's shoulder.
Json League::uploaded(const char *key) const
{
    const Json &archive = servers.stateOf("archive");
    if (archive.contains(key))
        return archive[key];
    return PVPDataManager::SetPlayerData()[key == std::string("1") ? "1" : "2"];
}

size_t League::placeByPower(int power, int leastHeroLevel) const
{
    return size_t(std::ranges::count_if(
        Islander::all(), [&](const Islander &each) { return each.grownTo(leastHeroLevel).power() < power; }));
}

Json League::describe(const Entry &entry, RANK_TYPE type) const
{
    const Islander *islander = entry.islander;
    const bool isTrio = type == pvp_3v3;
    return {{"uid", islander ? islander->uid : Servers::uid},
            {"base", islander ? Json(islander->profile().ToString()) : uploaded("1")},
            {"pvp", islander ? islander->grownTo(isTrio ? MultiPVPManager::leastLevel : 1).team()
                             : uploaded(isTrio ? "3" : "2")},
            {"score", entry.score},
            {"rank", entry.rank},
            {"level", islander ? islander->grade() : optInt(kept(), "grade", 0)},
            {"wins", entry.wins},
            {"total", entry.total},
            {"still_win", entry.streak}};
}

Json League::listing(const Table &table, RANK_TYPE type, size_t first, size_t count) const
{
    Json list = Json::array();
    for (size_t i = first; i < std::min(first + count, table.size()); ++i)
        list.push_back(describe(table[i], type));
    Json mine = describe(playerIn(table), type);
    for (const auto &[told, stored] :
         {std::pair("last_score", "score"), {"last_level", "grade"}, {"last_rank", "rank"}})
        mine[told] = optInt(optJson(kept(), "last"), stored, 0);
    return {{"type", int(type)}, {"list", list}, {"my_info", mine}, {"count", table.size()}};
}

// --- One against one

// Some to beat, and some to fear.
std::string League::candidates(const JavaArguments &)
{
    constexpr int weaker = 4, stronger = 3;
    const Table table = tableOf(pvp_1v1, today, ownEntry(pvp_1v1));
    const int own = int(placeByPower(optInt(uploaded("2"), "p", 0), 1));
    Json data = listing(table, pvp_1v1, 0, 0);
    for (const Entry &entry : table)
        if (entry.islander)
            if (const auto ahead = entry.islander - Islander::all().data() - own;
                ahead >= -weaker && ahead < stronger)
                data["list"].push_back(describe(entry, pvp_1v1));
    return Servers::ok(data);
}

std::string League::ladder(const JavaArguments &arguments)
{
    const Table table = tableOf(pvp_1v1, today, ownEntry(pvp_1v1));
    return Servers::ok(listing(table, pvp_1v1, 0, size_t(numberAt(arguments, 0))));
}

static std::string teamAnswer(const char *key, const Islander &rival, int score)
{
    return Servers::ok({{key, rival.team()},
                        {"role_data", rival.heroRecords()},
                        {"user", rival.profile().ToString()},
                        {"score", score}});
}

std::string League::duelTeam(const JavaArguments &arguments)
{
    const Islander *rival = Islander::find(Servers::argument(arguments, 0));
    return rival ? teamAnswer("2", *rival, entryOf(*rival, pvp_1v1, today).score)
                 : Servers::refused("nobody");
}

std::string League::duelEnded(const JavaArguments &arguments)
{
    constexpr int mostForStreak = 5;
    const bool isWin = numberAt(arguments, 0) == 1;
    const Entry before = ownEntry(pvp_1v1);
    const int bonus = isWin ? std::min(before.streak, mostForStreak) : 0;
    const int change = PVPDataManager::CalculatePVPScore(isWin, before.score, numberAt(arguments, 1)) + bonus;
    kept()["duels"] = {{"score", before.score + change},
                       {"wins", before.wins + isWin},
                       {"total", before.total + 1},
                       {"streak", isWin ? before.streak + 1 : 0}};
    servers.save();
    return Servers::ok({{"add_score", change}, {"still_win_score", bonus}});
}

// --- Three against three

// A day begins with weaker teams, and each win brings stronger ones.
std::string League::trioTeam(const JavaArguments &)
{
    constexpr int level = MultiPVPManager::leastLevel, headStart = 14;
    const auto &all = Islander::all();
    const int own = int(placeByPower(optInt(uploaded("3"), "p", 0), level));
    const int around = own - headStart + optInt(optJson(kept(), "run"), "wins", 0);
    const int drawn = std::clamp(around, 3, int(all.size()) - 4) + Draws::upTo(-3, 3);
    return teamAnswer("3", all.at(size_t(drawn)).grownTo(level), 0);
}

std::string League::trioEnded(const JavaArguments &arguments)
{
    const auto count = [&](Json &results) {
        addTo(results, "wins", numberAt(arguments, 0) == 1);
        addTo(results, "total", 1);
    };
    count(kept()["run"]);
    if (daysSinceMonday(today) >= saturday)
        count(kept()["weekend"]);
    servers.save();
    return Servers::ok({});
}

std::string League::thisWeekend(const JavaArguments &)
{
    return Servers::ok(listing(tableOf(pvp_3v3, today, ownEntry(pvp_3v3)), pvp_3v3, 0, 10));
}

// With the player's run of today.
std::string League::lastWeekend(const JavaArguments &)
{
    const Json &own = optJson(kept(), "lastWeekend"), &run = optJson(kept(), "run");
    const int wins = optInt(own, "wins", 0);
    const Table table =
        tableOf(pvp_3v3, mondayOf(today).addDays(-1), {nullptr, wins, wins, optInt(own, "total", 0)});
    Json data = listing(table, pvp_3v3, 0, 10);
    for (const char *key : {"wins", "total"})
        data["my_info"][key] = optInt(run, key, 0);
    return Servers::ok(data);
}

// --- The rankings

std::string League::ranking(const JavaArguments &arguments)
{
    const int number = numberAt(arguments, 0);
    if (number < 1 || number > pvp::rankTypes)
        return Servers::refused("no such ranking");
    const auto type = RANK_TYPE(number);
    Table table = tableOf(type, today, ownEntry(type));
    if (type == pvp_3v3 && daysSinceMonday(today) < saturday) {
        const int wins = optInt(optJson(kept(), "lastWeekend"), "wins", 0);
        table = tableOf(type, mondayOf(today).addDays(-1), {nullptr, wins, wins, wins});
    }
    Json data = listing(table, type, 0, 50);
    if (type == role_highest_fighting_power)
        for (const Entry &entry : table)
            data["role_info"].push_back(entry.islander
                                            ? Json{{"role1", entry.islander->heroes[0]},
                                                   {"role2", entry.islander->heroLevel},
                                                   {"role3", toText(entry.islander->stars)}}
                                            : ParseToJson(optString(kept()["values"], toText(number), "")));
    return Servers::ok(data);
}

std::string League::submitValue(const JavaArguments &arguments)
{
    kept()["values"][Servers::argument(arguments, 0)] = Servers::argument(arguments, 1);
    servers.save();
    return Servers::ok({});
}

} // namespace stand_in
