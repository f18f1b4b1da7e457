#include "data/clock/ended_records.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/saved.h"
#include "engine/text/numbers.h"

static void copyEntry(const std::string &from, const std::string &to)
{
    MPlayerPrefs::DeleteKey(to);
    if (const std::string text = MPlayerPrefs::GetString(from); !text.empty())
        MPlayerPrefs::SetString(to, text);
    else if (const int number = MPlayerPrefs::GetInt(from))
        MPlayerPrefs::SetInt(to, number);
}

std::string EndedRecords::placeOf(int which, const std::string &entry) const
{
    return "ended_" + kind + toText(which) + "_" + entry;
}

void EndedRecords::keep(int which, DateTime end) const
{
    for (const std::string &entry : entries)
        copyEntry(entry, placeOf(which, entry));
    MPlayerPrefs::SetString(placeOf(which, "end"), end.text());
}

bool EndedRecords::takeBack(int which) const
{
    const auto end = DateTime::parse(MPlayerPrefs::GetString(placeOf(which, "end")));
    if (!end || !TimeDataManager::isServerTime || *end <= TimeDataManager::NowTime())
        return false;
    for (const std::string &entry : entries) {
        copyEntry(placeOf(which, entry), entry);
        MPlayerPrefs::DeleteKey(placeOf(which, entry));
    }
    MPlayerPrefs::DeleteKey(placeOf(which, "end"));
    SavedEntry::forgetAll();
    return true;
}
