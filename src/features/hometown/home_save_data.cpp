/*
 * Measures the progress of timed work and converts the hometown's save to text and back. Each
 * record type has a layout, a tag with an ordered tuple of its fields, and both HomeWriter and
 * HomeReader walk that same tuple, so the two directions cannot drift apart. The overloads of
 * write and read choose the form by the type of the field and call each other for nested lists and
 * records. Reading goes on past damage: the bad piece becomes a default and a single flag
 * remembers that something was wrong.
 */
#include "features/hometown/home_save_data.h"
#include "engine/text/delimited.h"
#include "features/hometown/text_format_util.h"
#include "framework/core/m_debug.h"
#include "framework/text/text.h"

#include <algorithm>
#include <cmath>
#include <tuple>

int hometown::Timed::secondsLeft() const
{
    // With the clock set before the start, the time passed is negative and `left` exceeds the
    // duration: 60 seconds of work begun 100 seconds in the future would have 160 left, and is
    // held at 60. The inner max keeps the upper bound from falling below 0, which std::clamp does
    // not allow.
    const int64_t left = durationTime - TimeUtility::TimePassUntilNow(startTime);
    return int(std::clamp<int64_t>(left, 0, std::max(0, durationTime)));
}

float hometown::Timed::part() const
{
    // Work without a duration counts as done, which also avoids a division by zero. With 50 of 200
    // seconds left the result is 0.75.
    return durationTime > 0 ? 1 - float(secondsLeft()) / float(durationTime) : 1;
}

bool AirPortTask::isDue() const
{
    // Hides Timed::isDue and does not override it, so a call through a Timed reference gets the
    // other rule. At exactly durationTime this one still says no.
    return isStarted() && TimeUtility::TimePassUntilNow(startTime) > durationTime;
}

std::string AdvanceTask::I18N_taskType() const
{
    return taskType == HomeTaskType::无 ? "无" : text(taskType == HomeTaskType::升级 ? "vek_3" : "vek_4");
}

void TaskReward::emptySlots()
{
    // Both lists get `count` zeros, after which hasItems() is false because the first id is 0.
    itemId = itemNum = std::vector<int>(size_t(count));
}

void TaskReward::Reset()
{
    // Clears the run and its yield, while id, count and extra stay as they are.
    emptySlots();
    isFull = false;
    startTime = durationTime = 0;
}

namespace hometown {
namespace {

// Each record names its tag and its fields once, for the writer and the reader.
template<class Record> constexpr auto layout = nullptr;
// The order in each tuple is the format of the save. Moving or inserting a field makes existing
// saves read into the wrong members.
template<> constexpr auto layout<FuelPot> = std::pair(1, std::tuple(&FuelPot::value, &FuelPot::time));
template<>
constexpr auto layout<AdvanceTask> = std::pair(2, std::tuple(&AdvanceTask::id, &AdvanceTask::taskType,
                                                             &Timed::startTime, &Timed::durationTime));
// The lists of numbers inside a quest are joined by \"+\", so they survive the split at \"_\" that
// separates its fields.
template<> constexpr auto layout<AirPortTask> = std::pair(
    3, std::tuple(&AirPortTask::id, &AirPortTask::done, &AirPortTask::level, &AirPortTask::quality,
                  &Timed::startTime, &Timed::durationTime, &AirPortTask::bigReward, &AirPortTask::constantIds,
                  &AirPortTask::constantNums, &AirPortTask::norItemIds, &AirPortTask::norItemNums,
                  &AirPortTask::rareItemIds, &AirPortTask::rareItemNums));
// A mark with id 2, done, and lastTime 100 is written as 4_2_True_100.
template<> constexpr auto layout<RefreshTime> = std::pair(4, std::tuple(&RefreshTime::id, &RefreshTime::done,
                                                                        &RefreshTime::lastTime));
template<>
constexpr auto layout<TaskRole> = std::pair(5, std::tuple(&TaskRole::taskId, &TaskRole::successProb,
                                                          &TaskRole::durationTime, &TaskRole::roles));
template<> constexpr auto layout<TaskReward> = std::pair(
    6, std::tuple(&TaskReward::id, &TaskReward::count, &TaskReward::isFull, &Timed::startTime,
                  &Timed::durationTime, &TaskReward::extra, &TaskReward::itemId, &TaskReward::itemNum));

// The fields of the whole save carry no tag and are found by position alone. Even one added at the
// end makes older saves, which lack that piece, read as unsound.
constexpr std::tuple wholeSave(&HomeSaveData::hasData, &HomeSaveData::fuel, &HomeSaveData::totalFuel,
                               &HomeSaveData::buildLevel, &HomeSaveData::buildBreak, &HomeSaveData::tasks,
                               &HomeSaveData::ccReward, &HomeSaveData::sfReward, &HomeSaveData::rcReward,
                               &HomeSaveData::firstPort, &HomeSaveData::secondPort, &HomeSaveData::thirdPort,
                               &HomeSaveData::refreshTime, &HomeSaveData::selectedRoleList,
                               &HomeSaveData::taskRoles);

// Four separators nest: \"|\" between the fields of the save, \";\" between records, \"_\" between
// the fields of a record and \"+\" between numbers. Each split must leave the inner levels intact,
// so none may serve twice.
template<class T> constexpr const char *listSeparator = std::is_same_v<T, int> ? "+" : ";";

struct HomeWriter {
    static std::string write(bool value) { return value ? "True" : "False"; }
    static std::string write(int value) { return std::to_string(value); }
    static std::string write(int64_t value) { return std::to_string(value); }
    static std::string write(float value) { return toText(value); }
    static std::string write(HomeTaskType type) { return write(int(type)); }
    template<class T> static std::string write(const std::vector<T> &list)
    {
        std::vector<std::string> pieces;
        for (const T &each : list)
            pieces.push_back(write(each));
        // An empty list is written as 0, which the reader takes for no elements at all. A list of
        // four zeros keeps its length as 0+0+0+0.
        return list.empty() ? "0" : join(pieces, listSeparator<T>);
    }
    template<class Record> static std::string write(const Record &record)
    {
        return write(layout<Record>.first) + "_" + fields(record, layout<Record>.second, "_");
    }
    static std::string fields(const auto &record, const auto &members, const char *separator)
    {
        return std::apply(
            [&](auto... member) {
                // The braces guarantee that the pieces are made from left to right, in the order
                // of the tuple.
                return join(std::vector<std::string>{write(record.*member)...}, separator);
            },
            members);
    }
};

struct HomeReader {
    bool isSound = true;

    template<class T> void take(std::optional<T> found, T &value)
    {
        // Once false the flag stays false, however many good pieces follow.
        isSound = isSound && found;
        value = found.value_or(T());
    }
    void read(const std::string &piece, bool &value) { take(toBool(piece), value); }
    void read(const std::string &piece, int &value) { take(toInt(piece), value); }
    void read(const std::string &piece, int64_t &stamp)
    {
        constexpr int64_t farthest = 250'000'000'000; // where the calendar ends
        const std::optional<int64_t> found = toLong(piece);
        // An empty optional compares as less than any number, so unreadable text fails the first
        // test and ends as nullopt like a stamp out of range.
        take(found > -farthest && found < farthest ? found : std::nullopt, stamp);
    }
    void read(std::string piece, float &value)
    {
        std::ranges::replace(piece, ',', '.'); // older saves have the device's way to write numbers
        const std::optional<float> found = toFloat(piece);
        take(found && std::isfinite(*found) ? found : std::nullopt, value);
    }
    void read(const std::string &piece, HomeTaskType &type)
    {
        // Unreadable text becomes -1 and so fails the same range test as an unknown number.
        const int found = toInt(piece).value_or(-1);
        take(found >= 0 && found <= 2 ? std::optional(HomeTaskType(found)) : std::nullopt, type);
    }
    template<class T> void read(const std::string &piece, std::vector<T> &list)
    {
        list.clear();
        // The element is added before it is read, so a damaged one keeps its place as a default
        // and those after it do not shift.
        if (piece != "0")
            for (const std::string &each : split(piece, listSeparator<T>))
                read(each, list.emplace_back());
    }
    template<class Record> void read(const std::string &piece, Record &record)
    {
        const std::vector<std::string> pieces = split(piece, "_");
        // The tag has to match before any field is read. A lone 0 stands for an empty record and
        // is no damage, while anything else leaves the record untouched and clears the flag.
        if (toInt(pieces[0]) == layout<Record>.first)
            fields(pieces, 1, record, layout<Record>.second);
        else if (piece != "0")
            isSound = false;
    }
    void fields(const std::vector<std::string> &pieces, size_t next, auto &record, const auto &members)
    {
        // Takes the next piece for each field in turn. When the pieces run out, the remaining
        // fields keep their values and the save counts as unsound, while surplus pieces are
        // ignored.
        const auto one = [&](auto &field) {
            if (next < pieces.size())
                read(pieces[next++], field);
            else
                isSound = false;
        };
        std::apply([&](auto... member) { (one(record.*member), ...); }, members);
    }
};

}
}

std::string HomeSaveData::ToString() const
{
    return HomeDataToString::DataToString(*this);
}

std::string HomeDataToString::DataToString(const HomeSaveData &record)
{
    const std::string written = hometown::HomeWriter::fields(record, hometown::wholeSave, "|");
    MDebug::Log("存储的航空港数据为：" + written);
    return written;
}

HomeSaveData HomeDataToString::StringToData(const std::string &written, bool *isSound)
{
    HomeSaveData record;
    hometown::HomeReader reader;
    reader.fields(split(written, "|"), 0, record, hometown::wholeSave);
    if (!reader.isSound)
        MDebug::Log("数据传输错误");
    if (isSound)
        *isSound = reader.isSound;
    return record;
}
