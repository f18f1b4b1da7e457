/*
 * Turns the per-stage numbers of a save entry into a map and back into text of the same form, so
 * that what stageNumbersText writes can be read again by readStageNumbers.
 */
#include "data/save/stage_numbers.h"
#include "data/save/careful_reading.h"
#include "data/save/record_reader.h"

static std::optional<std::pair<std::string, int>> stageNumber(const std::string &pair)
{
    RecordReader pieces(pair, "_");
    const std::string stage = pieces.text();
    const int number = pieces.number();
    return pieces.sound() ? std::optional(std::pair(stage, number)) : std::nullopt;
}

// Lays the entries over what the map already holds, so a caller who wants only the saved ones has
// to clear it first.
void readStageNumbers(const std::string &key, StageNumbers &into)
{
    for (const auto &[stage, number] : readRecords(key, ",", stageNumber))
        into[stage] = number;
}

std::string stageNumbersText(const StageNumbers &numbers)
{
    std::string text;
    for (const auto &[stage, number] : numbers) {
        if (!text.empty())
            text += ',';
        text += stage;
        text += '_';
        text += toText(number);
    }
    return text;
}
