// Reading what may be damaged: the sound part is used, and the text is put aside for whoever wants to rescue
// the rest, since the next save writes over it.
#pragma once
#include "data/save/save_data_manager.h"
#include "engine/store/preferences.h"
#include "engine/text/delimited.h"

// The records of a save entry, without those that `parse` gives none for. Empty ones are no damage.
template<class Parse>
auto readRecords(const std::string &key, const std::string &separator, const Parse &parse)
{
    const std::string text = SaveDataManager::GetGameArchiveDic(key);
    std::vector<typename std::invoke_result_t<Parse, const std::string &>::value_type> records;
    bool isSound = true;
    for (const std::string &piece : split(text, separator))
        if (auto record = parse(piece))
            records.push_back(std::move(*record));
        else if (!piece.empty())
            isSound = false;
    if (!isSound)
        SaveDataManager::putAside(key, text);
    return records;
}

// What an older version of the game kept under this name, or nothing. Whoever takes it over deletes the name.
template<class T> T readOldSave(const std::string &name)
{
    try {
        return SaveDataManager::ReadData<T>(name);
    } catch (const std::exception &) {
        SaveDataManager::putAside(name, preferences().getString(name));
        return {};
    }
}
