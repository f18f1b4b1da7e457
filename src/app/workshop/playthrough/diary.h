#pragma once
#include "app/workshop/playthrough/fights.h"
#include <map>
#include <stdexcept>
#include <string>

namespace playthrough {

// What no sensible player gets out of. Unlike a failed step, which only ends an errand, it ends the play.
struct Stuck : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// What the player remembers of its fights. Each day is a run of its own, so it is kept beside the saves.
class Diary {
public:
    void open(int day);
    void note(const std::string &what, const Fight &fight); // prints each fight up to the first win
    void noteVisit(const std::string &what);                // counts as won

    int day() const { return today; }
    bool hasWon(const std::string &what) const;
    int foughtToday(const std::string &what) const;
    bool isWorthTrying(const std::string &what) const; // not after a loss, until the team has grown

private:
    struct Entry {
        int tries = 0;
        bool isWon = false;
        int foughtToday = 0, lostTodayWith = 0;
    };

    void keep(const std::string &what) const;

    int today = 1;
    std::map<std::string, Entry> entries;
};

Diary &diary();

} // namespace playthrough
