/*
 * Keeps copies of a group of entries for turns that have ended, and puts them back. keep() copies
 * the entries to names made from the kind and the turn, and adds the turn to a list that is an
 * entry itself; takeBack() copies the other way and drops the copies. Turns are matched by
 * overlap, so one whose dates were moved a little still finds its own.
 */
#include "data/clock/ended_records.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/record_reader.h"
#include "data/save/saved.h"
#include "engine/text/numbers.h"
#include <algorithm>

// The end is not part of a turn: one until 02/19 and one from 02/19 differ. `which` does not
// count.
bool Turn::isSameAs(const Turn &other) const
{
    return begin < other.end && other.begin < end;
}

bool Turn::isFarOff() const
{
    const DateTime now = TimeDataManager::NowTime();
    return begin > now.addDays(1) || end < now.addDays(-1);
}

// The target is deleted first, so an empty source, or a number 0, leaves no old value there.
static void copyEntry(const std::string &from, const std::string &to)
{
    MPlayerPrefs::DeleteKey(to);
    if (const std::string text = MPlayerPrefs::GetString(from); !text.empty())
        MPlayerPrefs::SetString(to, text);
    else if (const int number = MPlayerPrefs::GetInt(from))
        MPlayerPrefs::SetInt(to, number);
}

// "5,02/05/2024 00:00:00,02/19/2024 00:00:00" between "|".
std::vector<Turn> EndedRecords::turns() const
{
    std::vector<Turn> kept;
    for (const std::string &piece : split(MPlayerPrefs::GetString("ended_" + kind), "|")) {
        RecordReader fields(piece, ",");
        // Braces evaluate from left to right, as the reader needs: number, begin, end.
        const Turn turn{fields.number(), fields.date(), fields.date()};
        if (fields.sound())
            kept.push_back(turn);
    }
    return kept;
}

void EndedRecords::setTurns(const std::vector<Turn> &kept) const
{
    std::vector<std::string> pieces;
    for (const Turn &turn : kept)
        pieces.push_back(join(std::vector{toText(turn.which), turn.begin.text(), turn.end.text()}, ","));
    MPlayerPrefs::SetString("ended_" + kind, join(pieces, "|"));
}

std::string EndedRecords::placeOf(const Turn &turn, const std::string &entry) const
{
    return "ended_" + kind + toText(turn.which) + "_" + turn.begin.shortText() + "_" + entry;
}

void EndedRecords::drop(const Turn &turn) const
{
    std::vector<Turn> others;
    for (const Turn &each : turns())
        if (!each.isSameAs(turn))
            others.push_back(each);
        else
            for (const std::string &entry : entries)
                MPlayerPrefs::DeleteKey(placeOf(each, entry));
    setTurns(others);
}

void EndedRecords::keep(const Turn &turn) const
{
    constexpr size_t plenty = 8; // no clock is wrong more often before it is right again
    // An older copy of the same turn is replaced. If eight others remain, the first, which is the
    // oldest, goes too.
    drop(turn);
    if (turns().size() >= plenty)
        drop(turns().front());
    for (const std::string &entry : entries)
        copyEntry(entry, placeOf(turn, entry));
    std::vector<Turn> kept = turns();
    kept.push_back(turn);
    setTurns(kept);
}

bool EndedRecords::holds(const Turn &turn) const
{
    return std::ranges::any_of(turns(), [&](const Turn &each) { return each.isSameAs(turn); });
}

bool EndedRecords::takeBack(const Turn &turn) const
{
    const std::vector<Turn> kept = turns();
    const auto found = std::ranges::find_if(kept, [&](const Turn &each) { return each.isSameAs(turn); });
    if (found == kept.end() || !TimeDataManager::isServerTime)
        return false;
    for (const std::string &entry : entries)
        copyEntry(placeOf(*found, entry), entry);
    // `found` points into the local list, so it outlasts the rewriting of the entry. Records read
    // earlier are then forgotten, since their entries have changed.
    drop(*found);
    SavedEntry::forgetAll();
    return true;
}
