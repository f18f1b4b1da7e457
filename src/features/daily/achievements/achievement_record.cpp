/*
 * Turns the deed counts into one line of text for the save and back, and gathers them from the
 * older separate values when asked. ToString, Parse and InitOld all walk the same two tables,
 * firstCounts and qualityCounts, so a change in either table's order changes the meaning of saved
 * text. Deeds numbered above lastOfFirst are written with their own number and need no table row.
 */
#include "features/daily/achievements/achievement_record.h"
#include "data/save/careful_reading.h"
#include "data/save/record_reader.h"
#include "features/daily/achievements/deeds.h"

namespace {
// Refers into one record, so a list of these must not outlive that record.
struct FirstCount {
    const char *oldName;
    int &count;
};
// Points to a member rather than to a value, so that one constant table serves every record.
struct QualityCounts {
    const char *oldName;
    AchievementRecord::ByQuality AchievementRecord::*counts;
};
}

// Those that every save has, in its order. Other deeds stand behind them, each with its number.
static std::vector<FirstCount> firstCounts(AchievementRecord &record)
{
    // Looking up by [] creates the entries that are missing. References into a std::map stay valid
    // while others are inserted, so the list can hold them.
    auto &done = record.done;
    return {
        {"CurrentDailyAchievementCount", record.CurrentDailyAchievementCount},
        {"FinishStoryModeTimesTotal", done[Deed::Story].total},
        {"FinishStoryModeTimesToday", done[Deed::Story].today},
        {"EnterPVPTimesTotal", done[Deed::Arena].total},
        {"EnterPVPTimesToday", done[Deed::Arena].today},
        {"WinPVPTimesTotal", record.WinPVPTimesTotal},
        {"WinPVPTimesToday", record.WinPVPTimesToday},
        {"FinishPrisionTimesTotal", done[Deed::Prison].total},
        {"FinishPrisionTimesToday", done[Deed::Prison].today},
        {"FinishFCTowerTimesTotal", done[Deed::Tower].total},
        {"FinishFCTowerTimesToday", done[Deed::Tower].today},
        {"EquipmentNumber", record.EquipmentNumber},
        {"EquipmentLevelUpTimesTotal", done[Deed::EquipmentLevels].total},
        {"EquipmentLevelUpTimesToday", done[Deed::EquipmentLevels].today},
        {"RuneNumber", record.RuneNumber},
        {"CardNumber", record.CardNumber},
        {"ZecterNumber", record.ZecterNumber},
    };
}
static constexpr Deed::Kind lastOfFirst = Deed::EquipmentLevels;

static constexpr QualityCounts qualityCounts[] = {
    {"EquipmentQualityNumber", &AchievementRecord::EquipmentQualityNumber},
    {"RuneQualityNumber", &AchievementRecord::RuneQualityNumber},
    {"CardQualityNumber", &AchievementRecord::CardQualityNumber},
    {"ZecterQualityNumber", &AchievementRecord::ZecterQualityNumber},
};

AchievementRecord::Times AchievementRecord::timesOf(int deed) const
{
    // Searches instead of using [], which would insert an entry and cannot be used on a const map.
    const auto found = done.find(deed);
    return found == done.end() ? Times() : found->second;
}

void AchievementRecord::beginDay(DateTime now)
{
    currentTime = now;
    CurrentDailyAchievementCount = WinPVPTimesToday = 0;
    // Totals stay; a deed that is known keeps its entry with 0 for today.
    for (auto &[deed, times] : done)
        times.today = 0;
}

std::string AchievementRecord::ToString() const
{
    std::string text = currentTime.text();
    // firstCounts needs a record that it may change, so it gets a copy.
    AchievementRecord copy = *this;
    for (const FirstCount &first : firstCounts(copy))
        text += '_' + toText(first.count);
    text += (endJoureny ? "_True_" : "_False_") + toText(selectRoleId);
    // Starts behind the deeds that already have a fixed place. A deed numbered 7, done 12 times in
    // all and 3 today, adds "_7_12_3".
    for (auto deed = done.upper_bound(lastOfFirst); deed != done.end(); ++deed)
        text += '_' + join(std::array{deed->first, deed->second.total, deed->second.today}, "_");
    for (const QualityCounts &kind : qualityCounts)
        text += ';' + join(this->*kind.counts, "_");
    return text;
}

// A damaged date or list of qualities costs nothing but itself.
std::optional<AchievementRecord> AchievementRecord::Parse(const std::string &text)
{
    AchievementRecord record;
    RecordReader parts(text, ";");
    RecordReader pieces(parts.text(), "_");
    record.currentTime = DateTime::parse(pieces.text()).value_or(DateTime());
    for (const FirstCount &first : firstCounts(record))
        first.count = pieces.number();
    record.endJoureny = pieces.truth();
    record.selectRoleId = pieces.number();
    while (pieces.left() >= 3) {
        const int deed = pieces.number();
        // The deed's number is read in its own statement because the right side of an assignment
        // is evaluated before the left. Within the braces the order is fixed: total, then today.
        record.done[deed] = {pieces.number(), pieces.number()};
    }
    for (const QualityCounts &kind : qualityCounts) {
        RecordReader counts(parts.text(), "_");
        for (int &count : record.*kind.counts)
            count = counts.number();
    }
    // Only the reader of the first part decides; the readers of the quality lists are not asked.
    return pieces.sound() ? std::optional(record) : std::nullopt;
}

AchievementRecord AchievementRecord::InitOld()
{
    AchievementRecord record;
    for (const FirstCount &first : firstCounts(record))
        first.count = preferences().getInt(first.oldName, 0);
    for (const QualityCounts &kind : qualityCounts) {
        auto counts = readOldSave<std::vector<int>>(kind.oldName);
        // Gives the list exactly five entries, zeros for those missing, because the copy below
        // must not write past the array.
        counts.resize(std::tuple_size_v<ByQuality>);
        std::ranges::copy(counts, (record.*kind.counts).begin());
    }
    record.endJoureny = readOldSave<bool>("EndJoureny");
    record.selectRoleId = readOldSave<int>("dsa43132had4f");
    return record;
}
