// What a festival, a season or a month has left in the save when the next one begins. A wrong date may have
// ended it: so it is kept, and stands again once the clock is back before that end.
#pragma once
#include "engine/text/dates.h"
#include <string>
#include <vector>

class EndedRecords {
public:
    // The entries of MPlayerPrefs that begin anew together.
    EndedRecords(std::string kind, std::vector<std::string> entries)
        : kind(std::move(kind)), entries(std::move(entries))
    {
    }

    void keep(int which, DateTime end) const;
    bool takeBack(int which) const; // true when they are there again

private:
    std::string placeOf(int which, const std::string &entry) const;

    const std::string kind;
    const std::vector<std::string> entries;
};
