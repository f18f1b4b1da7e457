// What the saved bags of all gear have in common.
#pragma once
#include "data/save/record_reader.h"
#include "inventory/goods_entry.h"
#include <algorithm>
#include <stdexcept>

// Blank pieces belong to nobody.
template<class Pieces> std::vector<GoodsSaveData> ownedRecords(const Pieces &pieces)
{
    std::vector<GoodsSaveData> records = recordsOf(pieces);
    std::erase_if(records, [](const GoodsSaveData &record) { return record.ID <= 0; });
    return records;
}

// Damaged records and those of opponents may say anything; sums of it must stay numbers.
inline int readLevel(const GoodsSaveData &record)
{
    return std::clamp(record.Level, 1, 10'000);
}

inline int readExp(const GoodsSaveData &record)
{
    return std::clamp(record.exp, 0, 1'000'000'000);
}

// How older versions kept a piece: these numbers of it joined by "_", for some kinds a flag and the
// experience after them, and apart from that the attributes.
template<int GoodsSaveData::*...numbers> GoodsSaveData oldSample(const GoodsSaveSampleData &sample)
{
    GoodsSaveData record;
    RecordReader pieces(sample.bD, "_");
    ((record.*numbers = pieces.number()), ...);
    if (pieces.left())
        record.BoolValue = pieces.truth();
    if (pieces.left())
        record.exp = pieces.number();
    if (!pieces.sound())
        throw std::runtime_error("no sample of a piece: " + sample.bD);
    if (!sample.aS.empty())
        for (const std::string &attribute : split(sample.aS, ";"))
            record.Attribute.push_back(AttributeSaveData::Parse(attribute));
    return record;
}
