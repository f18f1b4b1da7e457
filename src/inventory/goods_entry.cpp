#include "inventory/goods_entry.h"
#include "data/save/old_save.h"
#include "data/tables/rows/items.h"
#include "engine/text/delimited.h"

// --- Records

GoodsSaveData recordOf(const std::shared_ptr<EquipmentData> &piece)
{
    GoodsSaveData record;
    if (!piece)
        return record;
    record.ID = piece->ID;
    record.Level = piece->Level;
    for (const int attribute : piece->changeAttributeID)
        record.Attribute.push_back({attribute, 0});
    return record;
}

GoodsSaveData recordOf(const std::shared_ptr<RunesData> &rune)
{
    GoodsSaveData record;
    if (!rune)
        return record;
    record.ID = rune->ID;
    record.Level = rune->Level;
    record.exp = rune->TotalExp;
    record.BoolValue = rune->isLocked;
    return record;
}

template<class Attribute>
static std::vector<AttributeSaveData> attributesOf(const std::vector<std::shared_ptr<Attribute>> &attributes)
{
    std::vector<AttributeSaveData> records;
    for (const auto &attribute : attributes)
        records.push_back(attribute ? AttributeSaveData{attribute->ID, attribute->Value}
                                    : AttributeSaveData());
    return records;
}

GoodsSaveData recordOf(const std::shared_ptr<ZectersData> &zecter)
{
    GoodsSaveData record;
    if (!zecter)
        return record;
    record.ID = zecter->ID;
    record.Quality = zecter->Quality;
    record.exp = zecter->TotalExp;
    record.Attribute = attributesOf(zecter->Attribute);
    return record;
}

GoodsSaveData recordOf(const std::shared_ptr<CardData> &card)
{
    GoodsSaveData record;
    if (!card)
        return record;
    record.ID = card->id;
    record.Quality = card->Quality;
    record.Attribute = attributesOf(card->Attribute);
    return record;
}

GoodsSaveData recordOf(const std::shared_ptr<ItemData> &item)
{
    GoodsSaveData record;
    if (!item)
        return record;
    record.ID = item->ItemID;
    record.Num = item->Amount;
    return record;
}

// --- Entries

static constexpr const char *between = SeparatorString::otherSaveData[0];

std::vector<GoodsSaveData> GoodsEntry::read() const
{
    const std::string text = SaveDataManager::GetGameArchiveDic(key);
    std::vector<GoodsSaveData> records;
    if (!text.empty()) {
        bool isSound = true;
        for (const std::string &piece : split(text, between))
            if (auto record = GoodsSaveData::Parse(piece))
                records.push_back(std::move(*record));
            else if (!piece.empty())
                isSound = false;
        if (!isSound)
            SaveDataManager::putAside(key, text);
    } else if (SaveDataManager::HasKey(oldName)) {
        records = readOldSave<std::vector<GoodsSaveData>>(oldName);
    } else if (SaveDataManager::HasKey(olderName)) {
        records = readOlder();
    }
    return records;
}

std::vector<GoodsSaveData> GoodsEntry::readOlder() const
{
    if (fromSample)
        try {
            std::vector<GoodsSaveData> records;
            for (const auto &sample : SaveDataManager::ReadData<std::vector<GoodsSaveSampleData>>(olderName))
                records.push_back(fromSample(sample));
            return records;
        } catch (const std::exception &) {
            // then it holds records
        }
    return readOldSave<std::vector<GoodsSaveData>>(olderName);
}

void GoodsEntry::write(const std::vector<GoodsSaveData> &records, bool always) const
{
    std::vector<std::string> texts;
    for (const GoodsSaveData &record : records)
        texts.push_back(record.ToString());
    const std::string text = join(texts, between);
    always ? SaveDataManager::SaveDataInCache(key, text) : SaveDataManager::SaveData(key, text);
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
