#include "data/clock/dated_entries.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "sdk/common/lenient_json.h"
#include <nlohmann/json.hpp>

// {"01/03/2024":{"mgad":"1_0_0_0"}}, the day that was left last at the end
void DatedEntries::turn(DateTime from, DateTime to) const
{
    Json days = ParseToJson(MPlayerPrefs::GetString(keptIn)), left = Json::object();
    if (!days.is_object())
        days = Json::object();
    for (const std::string &entry : entries) {
        if (const std::string text = MPlayerPrefs::GetString(entry); !text.empty())
            left[entry] = text;
        else if (MPlayerPrefs::HasKey(entry))
            left[entry] = MPlayerPrefs::GetInt(entry);
        MPlayerPrefs::DeleteKey(entry);
    }
    const Json found = optJson(days, to.shortText());
    for (const DateTime day : {from, to})
        days.erase(day.shortText());
    if (!left.empty())
        days[from.shortText()] = left;
    if (days.size() > daysKept)
        days.erase(days.begin());
    MPlayerPrefs::SetString(keptIn, textOf(days));
    for (const auto &[entry, value] : found.items())
        value.is_string() ? MPlayerPrefs::SetString(entry, value) : MPlayerPrefs::SetInt(entry, value);
}

void DatedEntries::turnToToday() const
{
    const std::string dayKey = keptIn + "_of", noted = MPlayerPrefs::GetString(dayKey);
    const DateTime today = TimeDataManager::NowTime().date();
    if (noted == today.shortText())
        return;
    const DateTime day = DateTime::parse(noted).value_or(TimeDataManager::knownDay());
    MPlayerPrefs::SetString(dayKey, today.shortText());
    if (day != today)
        turn(day, today);
}
