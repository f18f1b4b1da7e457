#include "data/save/stage_numbers.h"
#include "data/save/record_reader.h"
#include "engine/core/log.h"

void readStageNumbers(const std::string &text, StageNumbers &into)
{
    if (text.empty())
        return;
    for (const std::string &pair : split(text, ",")) {
        RecordReader pieces(pair, "_");
        const std::string stage = pieces.text();
        const int number = pieces.number();
        if (pieces.sound())
            into[stage] = number;
        else
            Log::warning("cannot read the stage record \"" + pair + '"');
    }
}

std::string stageNumbersText(const StageNumbers &numbers)
{
    std::vector<std::string> pairs;
    for (const auto &[stage, number] : numbers)
        pairs.push_back(stage + '_' + toText(number));
    return join(pairs, ",");
}
