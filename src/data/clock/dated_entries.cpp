/*
 * Swaps the live entries of a day, week or month for those of another date. Constructors chain the
 * parts, and turnAll() walks that chain. A part whose noted date is not today's goes through
 * turn(), which shelves what left() gives under the old date and hands begin() what the new date
 * had left. DatedEntries does this for plain entries, with one JSON object keyed by their names.
 */
#include "data/clock/dated_entries.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/save_data_manager.h"
#include "engine/core/mistakes.h"
#include "engine/text/numbers.h"
#include "sdk/common/lenient_json.h"
#include <nlohmann/json.hpp>
#include <set>

// --- The days

static const DatedPart *latestPart = nullptr;

// Becomes the head of the chain. Nothing unlinks a part, so it has to live as long as the chain is
// walked.
DatedPart::DatedPart(std::string keptIn, Turns turns)
    : keptIn(std::move(keptIn)), turns(turns), next(std::exchange(latestPart, this))
{
}

// The separators of MPlayerPrefs, which records may hold, are written as JSON can.
static std::string withoutSeparators(const std::string &json)
{
    std::string text;
    for (const char letter : json)
        if (letter == ';' || letter == '=')
            text += letter == ';' ? "\\u003b" : "\\u003d";
        else
            text += letter;
    return text;
}

// {"01/03/2024":{"mgad":"1_0_0_0"}}, the day that was left last at the end
void DatedPart::turn(DateTime from, DateTime to) const
{
    const std::string kept = MPlayerPrefs::GetString(keptIn), leaving = left();
    Json days = ParseToJson(kept);
    if (!days.is_object())
        days = Json::object();
    // Read before both days are erased below: the new one becomes live, and the old one must go
    // back in at the end, so that the first stays the one left longest ago.
    const std::string found = optString(days, to.shortText(), "");
    for (const DateTime day : {from, to})
        days.erase(day.shortText());
    if (!leaving.empty() && from.isSet()) {
        const Json entries = ParseToJson(leaving);
        days[from.shortText()] = entries.is_null() ? Json(leaving) : entries;
    }
    // A turn adds one day at most, so dropping one is enough: the thirteenth pushes out the first.
    if (days.size() > daysKept)
        days.erase(days.begin());
    if (!days.empty() || !kept.empty())
        MPlayerPrefs::SetString(keptIn, withoutSeparators(days.dump()));
    begin(found);
}

DateTime DatedPart::firstDay(DateTime day) const
{
    const int before = turns == EachMonth  ? day.day()
                       : turns == EachWeek ? TimeDataManager::GetChineseWeek(day.dayOfWeek())
                                           : 1;
    // A Thursday is 4 and goes back 3 days to Monday; the 15th of a month goes back 14. For the
    // other kinds the date stays.
    return day.date().addDays(1 - before);
}

void DatedPart::turnToToday() const
{
    // The part kept in "potion_days" notes its current date in "potion_days_of". Without a note,
    // the clock's known day stands in.
    const std::string dayKey = keptIn + "_of", noted = MPlayerPrefs::GetString(dayKey);
    const DateTime today = firstDay(TimeDataManager::NowTime());
    if (noted == today.shortText())
        return;
    const DateTime day = firstDay(DateTime::parse(noted).value_or(TimeDataManager::knownDay()));
    MPlayerPrefs::SetString(dayKey, today.shortText());
    if (day != today)
        turn(day, today);
}

// Shelves today's, lets act() work on that day's, then swaps back. The noted date stays as it is
// throughout.
void DatedPart::during(DateTime day, const std::function<void()> &act) const
{
    const DateTime then = firstDay(day), today = firstDay(TimeDataManager::NowTime());
    if (then != today)
        turn(today, then);
    act();
    if (then != today)
        turn(then, today);
}

void DatedPart::turnAll()
{
    std::set<std::string> names;
    for (const DatedPart *part = latestPart; part; part = part->next)
        if (!names.insert(part->keptIn).second)
            Mistakes::report("two parts of the day are kept in " + part->keptIn);
    // ByHand is not in this list, so such parts turn only by direct calls.
    for (const Turns turns : {EachMonth, EachWeek, EachDay})
        for (const DatedPart *part = latestPart; part; part = part->next)
            if (part->turns == turns)
                part->turnToToday();
}

// --- Entries

static bool isInArchive(const std::string &entry)
{
    return toInt(entry).has_value();
}

// MPlayerPrefs does not tell of which type an entry is, but a missing one is what it is asked for.
static Json valueOf(const std::string &entry)
{
    if (isInArchive(entry))
        return SaveDataManager::GetGameArchiveDic(entry);
    if (const std::string text = MPlayerPrefs::GetString(entry); !text.empty())
        return text;
    // A stored 5 answers 5 to both calls; a missing number answers the 1 of the second, unlike the
    // first.
    if (const int number = MPlayerPrefs::GetInt(entry); number == MPlayerPrefs::GetInt(entry, 1))
        return number;
    if (const float number = MPlayerPrefs::GetFloat(entry); number == MPlayerPrefs::GetFloat(entry, 1))
        return number;
    return "";
}

std::string DatedEntries::left() const
{
    Json values = Json::object();
    for (const std::string &entry : entries)
        if (const Json value = valueOf(entry); value != "")
            values[entry] = value;
    return values.empty() ? "" : values.dump();
}

void DatedEntries::begin(const std::string &asLeft) const
{
    // An empty text gives no values, so archive entries become "" and the others are deleted.
    // Below, floats are tested before numbers, since is_number() holds for both.
    const Json values = ParseToJson(asLeft);
    for (const std::string &entry : entries) {
        const auto found = values.find(entry);
        const Json value = found == values.end() ? Json() : *found;
        if (isInArchive(entry))
            SaveDataManager::SaveData(entry, optString(values, entry, ""));
        else if (value.is_string())
            MPlayerPrefs::SetString(entry, value);
        else if (value.is_number_float())
            MPlayerPrefs::SetFloat(entry, value);
        else if (value.is_number())
            MPlayerPrefs::SetInt(entry, value);
        else
            MPlayerPrefs::DeleteKey(entry);
    }
}
