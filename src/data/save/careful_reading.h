#pragma once
#include "data/save/save_data_manager.h"
#include "engine/store/preferences.h"

// What an older version of the game kept under this name. Nothing when it can't be read: its text is put
// aside then, since whoever takes over an old save deletes the name.
template<class T> T readOldSave(const std::string &name)
{
    try {
        return SaveDataManager::ReadData<T>(name);
    } catch (const std::exception &) {
        SaveDataManager::putAside(name, preferences().getString(name));
        return {};
    }
}
