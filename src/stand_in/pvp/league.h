#pragma once
#include "engine/text/dates.h"
#include "stand_in/publisher/servers.h"
#include <optional>
#include <vector>

enum class RANK_TYPE;
struct GoodsInfo;

namespace stand_in {

struct Islander;

// The service behind both arenas and the rankings, for the length of one request. It keeps the player's
// results only: those of the islanders follow from their strength and from the clock.
class League {
public:
    explicit League(Servers &servers); // closes the weeks that are over

    // The usual one, by way of the league: a season's pay does not wait for a visit to the arena.
    std::string heartbeat(const JavaArguments &arguments) { return servers.heartbeat(arguments); }

    std::string candidates(const JavaArguments &);
    std::string ladder(const JavaArguments &);    // how many
    std::string duelTeam(const JavaArguments &);  // whose
    std::string duelEnded(const JavaArguments &); // won, the rival's score, limit, own score

    std::string trioTeam(const JavaArguments &);
    std::string trioEnded(const JavaArguments &); // won, limit
    std::string thisWeekend(const JavaArguments &);
    std::string lastWeekend(const JavaArguments &);

    std::string ranking(const JavaArguments &);     // type
    std::string submitValue(const JavaArguments &); // type, value

private:
    struct Entry {
        const Islander *islander; // none: the player
        int score = 0, wins = 0, total = 0, streak = 0, rank = 0;
    };
    using Table = std::vector<Entry>; // best first

    void takeOlderState();
    void closeWeeks();
    void closeWeek(DateTime monday);
    void pay(DateTime monday, const std::string &title, int rank, const std::vector<GoodsInfo> &award);
    int gradeOn(DateTime day) const;

    void handOut(std::string_view arena, int score);
    std::optional<DateTime> takeReport(std::string_view arena, int score);

    static Entry entryOf(const Islander &islander, RANK_TYPE type, DateTime day);
    Entry ownEntry(RANK_TYPE type, DateTime day) const;
    Table tableOf(RANK_TYPE type, DateTime day) const;
    static Entry playerIn(const Table &table);

    Json uploaded(const char *key) const;
    size_t placeByPower(int power, int leastHeroLevel) const;
    Json describe(const Entry &entry, RANK_TYPE type) const;
    Json listing(const Table &table, RANK_TYPE type, size_t first, size_t count) const;

    // Looked up each time: a letter may add to the servers' record, and all that it holds moves then.
    Json &kept() const { return servers.stateOf("league"); }

    Servers &servers;
    const DateTime today;
};

} // namespace stand_in
