/*
 * Plays the league against the islanders, whose standings are not stored but worked out from their
 * place in the list and the date. The player's results are kept in pages by day and by week. Each
 * request builds a League, which first brings an older state into the present form and closes
 * weeks that are over, paying by mail, and then runs one method. A fight takes two requests: one
 * hands out a team and notes it, the other reports the end, finds that note and counts the result
 * on its day.
 */
#include "stand_in/pvp/league.h"
#include "engine/core/draws.h"
#include "engine/core/time.h"
#include "engine/text/numbers.h"
#include "features/pvp/multi_pvp_manager.h"
#include "features/pvp/trio_run.h"
#include "framework/text/text.h"
#include "inventory/pay.h"
#include "sdk/common/service_dates.h"
#include "stand_in/islanders/islanders.h"
#include <algorithm>
#include <nlohmann/json.hpp>

namespace stand_in {

using enum RANK_TYPE;

// Turns a method into the plain function that a Service takes. A new League for each request keeps
// its `today` current.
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

// --- Days and weeks. All that is fought is kept by its date, so a date that was wrong, or a flight west,
// takes nothing from the right one.

static constexpr int saturday = 5, sunday = 6;

// dayOfWeek() has Sunday as 0, so Monday gives (1 + 6) % 7 = 0 and Sunday 6. The constants
// `saturday` and `sunday` are in this count.
static int daysSinceMonday(DateTime day)
{
    return (day.dayOfWeek() + 6) % 7;
}

static DateTime mondayOf(DateTime day)
{
    return day.addDays(-daysSinceMonday(day));
}

// The date without the time. These names sort as text in the order of time, which gradeOn() relies
// on.
static std::string nameOf(DateTime day)
{
    return serviceTime(day).substr(0, 10);
}

static const Json &readIn(const Json &book, DateTime day)
{
    return optJson(book, nameOf(day));
}

// The page that was written last stands last.
static Json &writeIn(Json &book, DateTime day)
{
    // The page is copied, taken out and put back at the end, so the first is the one longest
    // unwritten, and goes when a thirteenth comes. A reference to the page from before the call is
    // dead after it.
    constexpr size_t pages = 12;
    const std::string name = nameOf(day);
    const Json page = optJson(book, name);
    if (book.is_null())
        book = Json::object();
    book.erase(name);
    if (book.size() >= pages)
        book.erase(book.begin());
    return book[name] = page;
}

League::League(Servers &servers) : servers(servers), today(DateTime::fromUnix(Clock::seconds()).date())
{
    // The older state goes first, since it may hold an open week for closeWeeks() to find.
    takeOlderState();
    closeWeeks();
}

// Older versions kept what ran apart from what was over, and had paid for that.
void League::takeOlderState()
{
    const auto day = DateTime::parse(optString(kept(), "day", ""));
    if (!day)
        return;
    // A copy, because the next line replaces what it was read from.
    const Json old = kept();
    Json &league = kept() = {{"grade", optInt(old, "grade", 0)}, {"values", optJson(old, "values")}};
    league["days"][nameOf(*day)] = optJson(old, "run");
    league["weeks"][nameOf(mondayOf(*day).addDays(-7))] = {{"weekend", optJson(old, "lastWeekend")},
                                                           {"result", optJson(old, "last")}};
    Json &week = league["weeks"][nameOf(mondayOf(*day))];
    week = {{"duels", optJson(old, "duels")}, {"weekend", optJson(old, "weekend")}};
    // A week that was not paid yet is left open, so that closeWeeks() pays it in its turn.
    if (!optInt(optJson(old, "pay"), "isDone", 0))
        week["isOpen"] = 1;
}

// One that is over is closed by the first request that follows, and again when more of it was fought since.
void League::closeWeeks()
{
    // Gathered first, because closing a week moves its page in the very book that is being read.
    std::vector<DateTime> over;
    for (const auto &[name, week] : optJson(kept(), "weeks").items())
        if (const auto monday = DateTime::parse(name);
            monday && *monday < mondayOf(today) && week.contains("isOpen"))
            over.push_back(*monday);
    for (const DateTime monday : over)
        closeWeek(monday);
    if (!over.empty())
        servers.save();
}

void League::closeWeek(DateTime monday)
{
    const DateTime end = monday.addDays(sunday);
    const Entry duel = playerIn(tableOf(pvp_1v1, end)), trio = playerIn(tableOf(pvp_3v3, end));
    // The grade comes from the weeks before this one, so closing it again does not count its own
    // earlier result.
    const int grade = gradeOn(end);
    Json &week = writeIn(kept()["weeks"], monday);
    week.erase("isOpen");
    week["result"] = {{"score", duel.score}, {"grade", grade}, {"rank", duel.rank}};
    // Without a place in the table there is no award. pay() writes the page anew, so `week` must
    // not be used after it.
    if (duel.rank > 0)
        pay(monday, "pvp_mail_season", duel.rank,
            {{Currencies::Diamond, PVPDataManager::PVPAward[grade][PVPDataManager::tierOf(duel.rank)]}});
    if (trio.rank > 0)
        pay(monday, "pvp_mail_weekend", trio.rank, TrioRun::weekendAward(PVPDataManager::tierOf(trio.rank)));
}

// By mail, and less what the same week has brought before.
void League::pay(DateTime monday, const std::string &title, int rank, const std::vector<GoodsInfo> &award)
{
    // If 50 was paid and the award is now 80, 30 are sent and 80 noted; a smaller award sends
    // nothing and takes nothing back. Season and weekend are counted apart, by title.
    Json goods, &paid = writeIn(kept()["weeks"], monday)["paid"][title];
    for (const GoodsInfo &each : award) {
        const std::string type = toText(each.Type);
        if (const int more = each.Num - optInt(paid, type, 0); more > 0) {
            goods.push_back("1_" + type + '_' + toText(more));
            paid[type] = each.Num;
        }
    }
    if (!goods.empty())
        servers.sendMail(text(title) + '_' + nameOf(today), text(title + "_rank", rank), goods);
}

// The best ten of a season rise a grade, and those behind the thirtieth fall.
int League::gradeOn(DateTime day) const
{
    // Finds the latest week with a result before the week of that day. The names are compared
    // because the page written last need not be the latest week. From grade 2, rank 4 leads to 3
    // and rank 35 to 1, while 0, for no place, keeps 2.
    std::string latest;
    int grade = optInt(kept(), "grade", 0);
    for (const auto &[name, week] : optJson(kept(), "weeks").items())
        if (const Json &result = optJson(week, "result");
            !result.empty() && name > latest && name < nameOf(mondayOf(day))) {
            const int rank = optInt(result, "rank", 0);
            grade = optInt(result, "grade", 0) + (rank > 0 && rank <= 10) - (rank > 30);
            latest = name;
        }
    return std::clamp(grade, 0, pvp::grades - 1);
}

// --- The teams that were handed out. Each is fought once, so a report may come twice.

static constexpr std::string_view duels = "duels", trios = "trios";

void League::handOut(std::string_view arena, int score)
{
    constexpr size_t most = 100;
    // emplace() leaves a list alone that is already there. Beyond a hundred open teams the oldest
    // note is dropped.
    auto &out = kept().emplace("handedOut", Json::array()).first->get_ref<Json::array_t &>();
    if (out.size() >= most)
        out.erase(out.begin());
    out.push_back({{"arena", arena}, {"score", score}, {"at", Clock::seconds()}});
    servers.save();
}

// The day for which a report counts: it may be late, and the week over. None when it has counted.
std::optional<DateTime> League::takeReport(std::string_view arena, int score)
{
    constexpr std::int64_t longestFight = 1800; // who fights past midnight has won today
    if (!kept().contains("handedOut"))          // an older version did not note them
        return today;
    Json &out = kept()["handedOut"];
    // Searched from the newest back, as several teams may have the same score. Taking the note out
    // keeps a repeated report from using it again.
    for (size_t i = out.size(); i-- > 0;)
        if (optString(out[i], "arena", "") == arena && optInt(out[i], "score", 0) == score) {
            const auto begun = out[i]["at"].get<std::int64_t>(), took = Clock::seconds() - begun;
            out.erase(i);
            // Handed out at 23:50 and reported at 0:10, a fight counts for the new day. Reported
            // half an hour or more after it began, or with a clock that went back, it counts for
            // the day on which it began.
            return took >= 0 && took < longestFight ? today : DateTime::fromUnix(begun).date();
        }
    return {};
}

// --- Who stands where

// The stronger do better, with some luck that changes each week, and gather their points day by day.
League::Entry League::entryOf(const Islander &islander, RANK_TYPE type, DateTime day)
{
    // Strength is the index in the list, so the reference must be to an element of all(), not to a
    // copy. For index 10 and a Monday that is day 100 of the year, luck is (370 + 2100) % 23 = 9
    // and form 49. By Wednesday that makes 15 fights, 15 * 119 / 280 = 6 wins and 19 * 4 * 3 / 4 =
    // 57 points in duels.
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
        // Nothing before Saturday: `days` is 6 then and 7 on Sunday, so a form of 100 has 4 wins
        // and then 8.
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

League::Entry League::ownEntry(RANK_TYPE type, DateTime day) const
{
    // The null islander marks the player. The weekly diamonds are read from the page of the week
    // and so begin at nothing each Monday; other values last. A value is a plain number or an
    // object with "value".
    const Json &week = readIn(optJson(kept(), "weeks"), mondayOf(day));
    if (type != pvp_1v1 && type != pvp_3v3) {
        const std::string value = optString(type == diamond_weekly_consume ? week : optJson(kept(), "values"),
                                            toText(int(type)), "");
        return {nullptr, toInt(value).value_or(optInt(ParseToJson(value), "value", 0))};
    }
    const Json &results = optJson(week, type == pvp_1v1 ? "duels" : "weekend");
    return {nullptr, optInt(results, type == pvp_1v1 ? "score" : "wins", 0), optInt(results, "wins", 0),
            optInt(results, "total", 0), optInt(results, "streak", 0)};
}

// Only who has something to show is in it.
League::Table League::tableOf(RANK_TYPE type, DateTime day) const
{
    // The player goes in first, so that the stable sort puts them ahead of islanders with the same
    // score. Ranks start at 1 and are given once those without a result are gone.
    Table table{ownEntry(type, day)};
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
    // Until a trio team, "3", was uploaded, the duel team answers for it.
    return PVPDataManager::SetPlayerData()[key == std::string("1") ? "1" : "2"];
}

// How many islanders are weaker, which is the player's own index among them as long as the list
// runs from weak to strong.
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
            {"level", islander ? islander->grade() : gradeOn(today)},
            {"wins", entry.wins},
            {"total", entry.total},
            {"still_win", entry.streak}};
}

// A count of 0 still gives the player's own part and the size of the table, which candidates()
// builds on. Without a result last week its three fields are 0.
Json League::listing(const Table &table, RANK_TYPE type, size_t first, size_t count) const
{
    Json list = Json::array();
    for (size_t i = first; i < std::min(first + count, table.size()); ++i)
        list.push_back(describe(table[i], type));
    Json mine = describe(playerIn(table), type);
    const Json &last = optJson(readIn(optJson(kept(), "weeks"), mondayOf(today).addDays(-7)), "result");
    for (const auto &[told, stored] :
         {std::pair("last_score", "score"), {"last_level", "grade"}, {"last_rank", "rank"}})
        mine[told] = optInt(last, stored, 0);
    return {{"type", int(type)}, {"list", list}, {"my_info", mine}, {"count", table.size()}};
}

// --- One against one

// Some to beat, and some to fear.
std::string League::candidates(const JavaArguments &)
{
    constexpr int weaker = 4, stronger = 3;
    const Table table = tableOf(pvp_1v1, today);
    // With 12 weaker islanders, those at index 8 to 14 are offered: four below and three from 12
    // up. Near either end there are fewer.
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
    const Table table = tableOf(pvp_1v1, today);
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
    if (!rival)
        return Servers::refused("nobody");
    const int score = entryOf(*rival, pvp_1v1, today).score;
    // The report has to name this same score to be matched with the team.
    handOut(duels, score);
    return teamAnswer("2", *rival, score);
}

std::string League::duelEnded(const JavaArguments &arguments)
{
    constexpr int mostForStreak = 5;
    const bool isWin = numberAt(arguments, 0) == 1;
    const auto day = takeReport(duels, numberAt(arguments, 1));
    if (!day)
        return Servers::ok({{"add_score", 0}, {"still_win_score", 0}});
    // Read for the day of the fight, so a late report adds to its own week. The bonus is the
    // streak before this win, at most 5: a first win brings 0, one after seven wins brings 5.
    const Entry before = ownEntry(pvp_1v1, *day);
    const int bonus = isWin ? std::min(before.streak, mostForStreak) : 0;
    const int change = PVPDataManager::CalculatePVPScore(isWin, before.score, numberAt(arguments, 1)) + bonus;
    Json &week = writeIn(kept()["weeks"], mondayOf(*day));
    week["duels"] = {{"score", before.score + change},
                     {"wins", before.wins + isWin},
                     {"total", before.total + 1},
                     {"streak", isWin ? before.streak + 1 : 0}};
    // If the week is already over, closeWeeks() closes it again at once and pays the difference.
    // The save comes before it, since closeWeeks() saves only when it has closed one.
    week["isOpen"] = 1;
    servers.save();
    closeWeeks();
    return Servers::ok({{"add_score", change}, {"still_win_score", bonus}});
}

// --- Three against three

// A day begins with weaker teams, and each win brings stronger ones.
std::string League::trioTeam(const JavaArguments &)
{
    constexpr int level = MultiPVPManager::leastLevel, headStart = 14;
    const auto &all = Islander::all();
    const int own = int(placeByPower(optInt(uploaded("3"), "p", 0), level));
    const int around = own - headStart + optInt(readIn(optJson(kept(), "days"), today), "wins", 0);
    // The clamp leaves three places at each end for the draw, so the index stays inside the list;
    // this takes at least seven islanders. With 30 weaker ones and 5 wins today, 30 - 14 + 5 = 21,
    // and the draw picks from 18 to 24.
    const int drawn = std::clamp(around, 3, int(all.size()) - 4) + Draws::upTo(-3, 3);
    handOut(trios, 0);
    return teamAnswer("3", all.at(size_t(drawn)).grownTo(level), 0);
}

std::string League::trioEnded(const JavaArguments &arguments)
{
    const auto count = [&](Json &results) {
        addTo(results, "wins", numberAt(arguments, 0) == 1);
        addTo(results, "total", 1);
    };
    const auto day = takeReport(trios, 0);
    if (!day)
        return Servers::ok({});
    count(writeIn(kept()["days"], *day));
    // A fight on another weekday counts for its day alone, where trioTeam() reads the wins, and
    // leaves the week as it was.
    if (daysSinceMonday(*day) >= saturday) {
        Json &week = writeIn(kept()["weeks"], mondayOf(*day));
        count(week["weekend"]);
        week["isOpen"] = 1;
    }
    servers.save();
    closeWeeks();
    return Servers::ok({});
}

std::string League::thisWeekend(const JavaArguments &)
{
    return Servers::ok(listing(tableOf(pvp_3v3, today), pvp_3v3, 0, 10));
}

// With the player's run of today.
std::string League::lastWeekend(const JavaArguments &)
{
    const Json &run = readIn(optJson(kept(), "days"), today);
    Json data = listing(tableOf(pvp_3v3, mondayOf(today).addDays(-1)), pvp_3v3, 0, 10);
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
    // Until Saturday the islanders have no trio results for this week, so the last weekend is
    // shown.
    const bool isBetweenWeekends = type == pvp_3v3 && daysSinceMonday(today) < saturday;
    const Table table = tableOf(type, isBetweenWeekends ? mondayOf(today).addDays(-1) : today);
    Json data = listing(table, type, 0, 50);
    // Follows the order of the table. The player's own part is what submitValue() kept, parsed
    // into an object.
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
    const bool isOfTheWeek = numberAt(arguments, 0) == int(diamond_weekly_consume);
    // Kept as it came, under the number as text, where ownEntry() looks. The weekly value goes to
    // the page of the week and does not open it, since closing a week pays for fights only.
    Json &values = isOfTheWeek ? writeIn(kept()["weeks"], mondayOf(today)) : kept()["values"];
    values[Servers::argument(arguments, 0)] = Servers::argument(arguments, 1);
    servers.save();
    return Servers::ok({});
}

} // namespace stand_in
