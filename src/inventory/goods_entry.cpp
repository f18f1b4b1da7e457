/*
 * Turns gear, runes, zecters, cards and items into save records, and reads and writes the archive
 * entry that holds them. Reading tries the current key first and falls back on the two older
 * names. readPieces builds pieces from those records, checks each with isWhole and has the saved
 * text put aside when something was lost. The old names are deleted after the pieces have been
 * saved under the current key, and that order has to stay, or a failure in between would lose the
 * backpack.
 */
#include "inventory/goods_entry.h"
#include "data/save/careful_reading.h"
#include "data/tables/rows/items.h"
#include "engine/text/delimited.h"

// --- Records

GoodsSaveData recordOf(const EquipmentData &piece)
{
    // The piece carries bare attribute ids, so the value of each is saved as 0.
    std::vector<AttributeSaveData> attributes;
    for (const int attribute : piece.changeAttributeID)
        attributes.push_back({attribute, 0});
    return {.ID = piece.ID, .Level = piece.Level, .Attribute = std::move(attributes)};
}

GoodsSaveData recordOf(const RunesData &rune)
{
    return {.ID = rune.ID,
            .Level = rune.Level,
            .exp = rune.TotalExp,
            .BoolValue = rune.isLocked,
            .Attribute = {}};
}

template<class Attribute>
static std::vector<AttributeSaveData> attributesOf(const std::vector<std::shared_ptr<Attribute>> &attributes)
{
    std::vector<AttributeSaveData> records;
    // A missing attribute still gets an empty record. That keeps the positions, and the count that
    // isWhole compares.
    for (const auto &attribute : attributes)
        records.push_back(attribute ? AttributeSaveData{attribute->ID, attribute->Value}
                                    : AttributeSaveData());
    return records;
}

GoodsSaveData recordOf(const ZectersData &zecter)
{
    return {.ID = zecter.ID,
            .Quality = zecter.Quality,
            .exp = zecter.TotalExp,
            .Attribute = attributesOf(zecter.Attribute)};
}

GoodsSaveData recordOf(const CardData &card)
{
    return {.ID = card.id, .Quality = card.Quality, .Attribute = attributesOf(card.Attribute)};
}

GoodsSaveData recordOf(const ItemData &item)
{
    return {.ID = item.ItemID, .Num = item.Amount, .Attribute = {}};
}

bool isWhole(const GoodsSaveData &saved, const GoodsSaveData &built)
{
    // A saved id of 0 or less is an empty slot, which has nothing to lose. Otherwise the id must
    // match and no attribute may be missing: 3 saved and 2 built is a loss, 3 saved and 4 built is
    // not.
    return saved.ID <= 0 || (built.ID == saved.ID && built.Attribute.size() >= saved.Attribute.size());
}

// --- Entries

std::vector<GoodsSaveData> GoodsEntry::read() const
{
    if (!SaveDataManager::GetGameArchiveDic(key).empty())
        return readRecords(key, SeparatorString::otherSaveData[0], GoodsSaveData::Parse);
    if (SaveDataManager::HasKey(oldName))
        return readOldSave<std::vector<GoodsSaveData>>(oldName);
    return readOlder();
}

std::vector<GoodsSaveData> GoodsEntry::readOlder() const
{
    if (fromSample)
        try {
            // Local to the try, so when a sample throws halfway, the ones converted before it are
            // dropped and the whole name is read again as records.
            std::vector<GoodsSaveData> records;
            for (const auto &sample : SaveDataManager::ReadData<std::vector<GoodsSaveSampleData>>(olderName))
                records.push_back(fromSample(sample));
            return records;
        } catch (const std::exception &) {
            // then it holds records
        }
    return readOldSave<std::vector<GoodsSaveData>>(olderName);
}

void GoodsEntry::save(const std::string &text, bool always) const
{
    always ? SaveDataManager::SaveDataInCache(key, text) : SaveDataManager::SaveData(key, text);
}

void GoodsEntry::putAside() const
{
    // Looks in the same order as read(), so the text put aside is the one that the records came
    // from.
    if (const std::string text = SaveDataManager::GetGameArchiveDic(key); !text.empty())
        return SaveDataManager::putAside(key, text);
    const char *name = SaveDataManager::HasKey(oldName) ? oldName : olderName;
    SaveDataManager::putAside(name, preferences().getString(name));
}

bool GoodsEntry::hasOldNames() const
{
    return SaveDataManager::HasKey(oldName) || SaveDataManager::HasKey(olderName);
}

void GoodsEntry::deleteOldNames() const
{
    SaveDataManager::DeleteKey(oldName);
    SaveDataManager::DeleteKey(olderName);
}
