// What a festival or a season has left in the save when another one takes its place. A wrong date may have
// brought that one: so what was paid for is kept, and stands again whenever the clock is back in its turn.
#pragma once
#include "engine/text/dates.h"
#include <string>
#include <vector>

struct Turn {
    int which = 0; // part of the entries' names: older versions told festivals apart by it
    DateTime begin, end;

    bool isSameAs(const Turn &other) const;
    // Whether its period is so far from today that either date must have been wrong. A flight or a clock that
    // was set by a few hours does not count.
    bool isFarOff() const;
};

class EndedRecords {
public:
    // The entries of MPlayerPrefs that begin anew together.
    EndedRecords(std::string kind, std::vector<std::string> entries)
        : kind(std::move(kind)), entries(std::move(entries))
    {
    }

    void keep(const Turn &turn) const;
    bool holds(const Turn &turn) const;
    bool takeBack(const Turn &turn) const; // true when they are there again

private:
    std::vector<Turn> turns() const; // the latest last
    void setTurns(const std::vector<Turn> &kept) const;
    std::string placeOf(const Turn &turn, const std::string &entry) const;
    void drop(const Turn &turn) const;

    const std::string kind;
    const std::vector<std::string> entries;
};
