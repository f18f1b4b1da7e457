#include "features/daily/achievements/achievement_record.h"
#include "data/save/careful_reading.h"
#include "data/save/record_reader.h"
#include <span>

namespace {
struct DeedCount {
    const char *oldName;
    int AchievementRecord::*count;
    bool isDaily = false;
};
struct QualityCounts {
    const char *oldName;
    AchievementRecord::ByQuality AchievementRecord::*counts;
};
}

// In the order of the record. A new count goes to the end, and an older save has none of it.
#define NAMED(member) #member, &AchievementRecord::member
static constexpr DeedCount deedCounts[] = {
    {NAMED(CurrentDailyAchievementCount), true},
    {NAMED(FinishStoryModeTimesTotal)},
    {NAMED(FinishStoryModeTimesToday), true},
    {NAMED(EnterPVPTimesTotal)},
    {NAMED(EnterPVPTimesToday), true},
    {NAMED(WinPVPTimesTotal)},
    {NAMED(WinPVPTimesToday), true},
    {NAMED(FinishPrisionTimesTotal)},
    {NAMED(FinishPrisionTimesToday), true},
    {NAMED(FinishFCTowerTimesTotal)},
    {NAMED(FinishFCTowerTimesToday), true},
    {NAMED(EquipmentNumber)},
    {NAMED(EquipmentLevelUpTimesTotal)},
    {NAMED(EquipmentLevelUpTimesToday), true},
    {NAMED(RuneNumber)},
    {NAMED(CardNumber)},
    {NAMED(ZecterNumber)},
};
// Then come the journey's end and its hero, and the counts that are newer than these.
static constexpr auto firstCounts = std::span(deedCounts).first<17>();
static constexpr auto newerCounts = std::span(deedCounts).subspan<17>();

static constexpr QualityCounts qualityCounts[] = {
    {NAMED(EquipmentQualityNumber)},
    {NAMED(RuneQualityNumber)},
    {NAMED(CardQualityNumber)},
    {NAMED(ZecterQualityNumber)},
};
#undef NAMED

void AchievementRecord::beginDay(DateTime now)
{
    currentTime = now;
    for (const DeedCount &deed : deedCounts)
        if (deed.isDaily)
            this->*deed.count = 0;
}

std::string AchievementRecord::ToString() const
{
    std::string text = currentTime.text();
    for (const DeedCount &deed : firstCounts)
        text += '_' + toText(this->*deed.count);
    text += (endJoureny ? "_True_" : "_False_") + toText(selectRoleId);
    for (const DeedCount &deed : newerCounts)
        text += '_' + toText(this->*deed.count);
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
    for (const DeedCount &deed : firstCounts)
        record.*deed.count = pieces.number();
    record.endJoureny = pieces.truth();
    record.selectRoleId = pieces.number();
    for (const DeedCount &deed : newerCounts)
        record.*deed.count = pieces.left() ? pieces.number() : 0;
    for (const QualityCounts &kind : qualityCounts) {
        RecordReader counts(parts.text(), "_");
        for (int &count : record.*kind.counts)
            count = counts.number();
    }
    return pieces.sound() ? std::optional(record) : std::nullopt;
}

AchievementRecord AchievementRecord::InitOld()
{
    AchievementRecord record;
    for (const DeedCount &deed : deedCounts)
        record.*deed.count = preferences().getInt(deed.oldName, 0);
    for (const QualityCounts &kind : qualityCounts) {
        auto counts = readOldSave<std::vector<int>>(kind.oldName);
        counts.resize(std::tuple_size_v<ByQuality>);
        std::ranges::copy(counts, (record.*kind.counts).begin());
    }
    record.endJoureny = readOldSave<bool>("EndJoureny");
    record.selectRoleId = readOldSave<int>("dsa43132had4f");
    return record;
}
