#pragma once
#include "engine/text/dates.h"
#include <string>
#include <vector>

// Entries of MPlayerPrefs that begin anew with each day. Since the date may be wrong, or the player fly west,
// what one day has left is kept, and stands again when that day does: nothing is opened twice, and nothing
// that was paid for is gone.
class DatedEntries {
public:
    static constexpr size_t daysKept = 12;

    // They are kept in an entry of their own.
    DatedEntries(std::string keptIn, std::vector<std::string> entries)
        : keptIn(std::move(keptIn)), entries(std::move(entries))
    {
    }

    void turn(DateTime from, DateTime to) const;
    void turnToToday() const; // before they are read, since the date may go back without a reset

private:
    const std::string keptIn;
    const std::vector<std::string> entries;
};
