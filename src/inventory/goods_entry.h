#pragma once
#include "data/save/records.h"
#include <memory>
#include <vector>

struct ItemData;

GoodsSaveData recordOf(const EquipmentData &piece);
GoodsSaveData recordOf(const RunesData &rune);
GoodsSaveData recordOf(const ZectersData &zecter);
GoodsSaveData recordOf(const CardData &card);
GoodsSaveData recordOf(const ItemData &item);

inline const GoodsSaveData &recordOf(const GoodsSaveData &record)
{
    return record;
}

// An empty slot has a record, too.
template<class Piece> GoodsSaveData recordOf(const std::shared_ptr<Piece> &piece)
{
    return piece ? recordOf(*piece) : GoodsSaveData();
}

template<class Pieces> std::vector<GoodsSaveData> recordsOf(const Pieces &pieces)
{
    std::vector<GoodsSaveData> records;
    records.reserve(pieces.size());
    for (const auto &piece : pieces)
        records.push_back(recordOf(piece));
    return records;
}

// Whether a piece that was built from a saved record has kept all of it. What the tables do not know is lost.
bool isWhole(const GoodsSaveData &saved, const GoodsSaveData &built);

// A backpack as an entry of the save archive: a record for each piece, joined by "?". Older versions kept the
// same records, or samples of them, under names of their own.
struct GoodsEntry {
    using FromSample = GoodsSaveData (*)(const GoodsSaveSampleData &); // throws when the sample does not fit

    const char *key, *oldName, *olderName;
    FromSample fromSample = nullptr; // when the older name holds samples
    bool hasSlots = false;           // a row of slots, in which empty ones keep their place

    std::vector<GoodsSaveData> read() const;
    // Pieces, or their records. A backpack is saved with each piece that comes or goes.
    template<class Pieces> void write(const Pieces &pieces, bool always = false) const
    {
        std::string text;
        for (const auto &piece : pieces) {
            if (&piece != &pieces.front())
                text += SeparatorString::otherSaveData[0];
            recordOf(piece).addTo(text);
        }
        save(text, always);
    }

    // The pieces that `build` makes of the records; it gives none for what is no more. What an older version
    // left is saved by `save` as it is saved now.
    template<class T, class Build, class Save>
    std::vector<std::shared_ptr<T>> readPieces(const Build &build, const Save &save) const
    {
        std::vector<std::shared_ptr<T>> pieces;
        for (const GoodsSaveData &record : read()) {
            std::shared_ptr<T> piece = build(record);
            if (!isWhole(record, recordOf(piece)))
                putAside();
            if (piece || hasSlots)
                pieces.push_back(std::move(piece));
        }
        if (hasOldNames()) {
            save(pieces);
            deleteOldNames();
        }
        return pieces;
    }

private:
    void save(const std::string &text, bool always) const;
    void putAside() const;
    bool hasOldNames() const;
    void deleteOldNames() const;
    std::vector<GoodsSaveData> readOlder() const;
};
