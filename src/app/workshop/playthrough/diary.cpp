/*
 * Remembers how often each fight was tried and whether it was won, in a map for this run and in a
 * text file for the following days. Opening the diary fills the map from the file; each later
 * change to a result updates the map and appends a line. Today's counts and the power of the last
 * loss are not written, so they start at zero in each run.
 */
#include "app/workshop/playthrough/diary.h"
#include "engine/store/places.h"
#include "inventory/heroes/line_up.h"

#include <fmt/format.h>
#include <fstream>
#include <iomanip>

namespace playthrough {

static std::string diaryFile()
{
    return Places::dataFolder() + "/diary.txt";
}

// The file only grows, so a name may have many lines, and the last one read replaces those before
// it. Without a file the loop ends at once and the map stays as it was.
void Diary::open(int day)
{
    today = day;
    std::ifstream file(diaryFile());
    std::string what;
    for (Entry entry; file >> std::quoted(what) >> entry.tries >> entry.isWon;)
        entries[what] = entry;
}

void Diary::note(const std::string &what, const Fight &fight)
{
    Entry &entry = entries[what];
    ++entry.foughtToday;
    entry.lostTodayWith = fight.isWon ? 0 : fight.power;
    // Fights after the first win still count for today, but change neither the tries nor the file.
    if (entry.isWon)
        return;
    ++entry.tries;
    entry.isWon = fight.isWon;
    keep(what);
    fmt::print("{:<12} {:<4}  day {:>2}  try {:>2}  {:>3} s  power {:>5}  health {:>3} %  "
               "weakest {:>3} %  stars {}\n",
               what, fight.isWon ? "won" : "lost", today, entry.tries, fight.seconds, fight.power,
               fight.health, fight.weakest, fight.stars);
    std::fflush(stdout);
}

void Diary::noteVisit(const std::string &what)
{
    entries[what].isWon = true;
    keep(what);
    fmt::print("{:<12} done  day {:>2}\n", what, today);
}

void Diary::keep(const std::string &what) const
{
    const Entry &entry = entries.at(what);
    std::ofstream(diaryFile(), std::ios::app)
        << std::quoted(what) << ' ' << entry.tries << ' ' << entry.isWon << '\n';
}

bool Diary::hasWon(const std::string &what) const
{
    return entries.contains(what) && entries.at(what).isWon;
}

int Diary::foughtToday(const std::string &what) const
{
    return entries.contains(what) ? entries.at(what).foughtToday : 0;
}

// After a loss with a power of 1000, the team needs more than 1030. A win sets the remembered
// power to 0, so any team with power may go again.
bool Diary::isWorthTrying(const std::string &what) const
{
    constexpr float growth = 1.03f;
    return !entries.contains(what) ||
           float(LineUp::GetTotalPower()) > growth * float(entries.at(what).lostTodayWith);
}

Diary &diary()
{
    static Diary only;
    return only;
}

} // namespace playthrough
