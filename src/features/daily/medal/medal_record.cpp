// "2,15,True,False,120,1,01/05/2024 08:30:00,1>2-2>0,1>1-2>7,0"
#include "features/daily/medal/medal_record.h"
#include "data/save/record_reader.h"
#include "features/daily/medal/medal_rows.h"
#include "framework/core/value_text.h"
#include <algorithm>

std::vector<std::shared_ptr<const MedalReward>> MedalRecord::medalRewardList() const
{
    auto rows = MedalTables::rewards.all();
    std::erase_if(rows, [this](const auto &row) { return row->Type != MedalActivityTypeIndex; });
    std::ranges::stable_sort(rows, {}, &MedalReward::level);
    return rows;
}

int MedalRecord::takeExp()
{
    int exp = std::exchange(playerMedalExp, 0);
    for (const auto &row : medalRewardList())
        exp += row->level <= playerMedalLevel ? row->exp : 0;
    playerMedalLevel = 0;
    return exp;
}

std::string MedalRecord::FormatMedalData() const
{
    if (!MedalActivityTypeIndex && !medalAdvanced() && !playerMedalExp)
        return "";
    std::vector<std::string> rows, tasks;
    for (const auto &row : medalRewardList())
        rows.push_back(toText(row->ID) + '>' + toText(received(row->ID)));
    for (const auto &task : MedalTables::tasks)
        tasks.push_back(toText(task->id) + '>' + toText(timesDone(task->id)));
    return formatted("{0},{1},{2},{3},{4},{5},{6},{7},{8},{9}",
                     {playerMedalLevel, playerMedalExp, normalAdvance ? "True" : "False",
                      superAdvance ? "True" : "False", hadReceivedExp, MedalActivityTypeIndex,
                      MedalStartTime.text(), join(rows, "-"), join(tasks, "-"), MedalActivityPhaseIndex});
}

// A single entry is no list.
static std::vector<std::string> medalEntries(const std::string &text)
{
    const auto entries = split(text, "-");
    return entries.size() < 2 ? std::vector<std::string>() : entries;
}

// What was claimed proves the level and the track, whatever the fields for these say.
void MedalRecord::ParseReceivedProgress(const std::string &text)
{
    int position = 0;
    for (const std::string &entry : medalEntries(text)) {
        ++position;
        RecordReader pieces(entry, ">");
        const int id = pieces.number(), progress = pieces.number();
        if (progress == Nothing || !MedalTables::rewards.find(&MedalReward::ID, id))
            continue;
        receivedProgress[id] = progress;
        normalAdvance |= progress == Both && !superAdvance;
        playerMedalLevel = std::max(playerMedalLevel, position);
    }
}

// Older versions wrote "1=2", which became "1＝2" on its way into today's save.
static const char *separatorIn(const std::string &entry)
{
    for (const char *separator : {"=", "＝"})
        if (entry.find(separator) != entry.npos)
            return separator;
    return ">";
}

void MedalRecord::ParseTaskProgress(const std::string &text)
{
    for (const std::string &entry : medalEntries(text)) {
        RecordReader pieces(entry, separatorIn(entry));
        const int id = pieces.number();
        reachedTimes[id] = pieces.number();
    }
}

std::optional<MedalRecord> MedalRecord::AnalysisMedalSaveString(const std::string &text)
{
    MedalRecord record;
    RecordReader pieces(split(text, "|").front(), ",");
    record.playerMedalLevel = pieces.number();
    record.playerMedalExp = std::max(pieces.number(), 0);
    record.normalAdvance = pieces.truth();
    record.superAdvance = pieces.truth();
    record.hadReceivedExp = std::max(pieces.number(), 0);
    record.MedalActivityTypeIndex = pieces.number();
    const auto start = DateTime::parse(pieces.text());
    record.MedalStartTime = start.value_or(DateTime());
    record.ParseReceivedProgress(pieces.text());
    record.ParseTaskProgress(pieces.text());
    record.MedalActivityPhaseIndex = pieces.left() ? toInt(pieces.text()).value_or(0) : 0;
    record.playerMedalLevel = std::clamp(record.playerMedalLevel, 0, topLevel);
    const bool isDated = start || !record.MedalActivityTypeIndex;
    return pieces.sound() && isDated ? std::optional(record) : std::nullopt;
}
