/*
 * Links the saved records into one chain, so that they can be forgotten or checked together, and
 * routes their texts to the archive or to MPlayerPrefs.
 */
#include "data/save/saved.h"
#include "data/save/m_player_prefs.h"
#include "data/save/save_data_manager.h"
#include "engine/core/mistakes.h"

// Null before any constructor runs, so static records of other files can join in whatever order.
static SavedEntry *first = nullptr;

SavedEntry::SavedEntry(std::string key, Store store) : key(std::move(key)), where(store), next(first)
{
    first = this;
}

SavedEntry::~SavedEntry()
{
    // Walks the links, not the entries, so the head is removed like the others.
    SavedEntry **link = &first;
    while (*link != this)
        link = &(*link)->next;
    *link = next;
}

void SavedEntry::forgetAll()
{
    // Comes first, since records of the Preference store are read anew through MPlayerPrefs.
    MPlayerPrefs::ResetData();
    for (SavedEntry *entry = first; entry; entry = entry->next)
        entry->forget();
}

std::string SavedEntry::firstUnfaithful(std::string_view apartFrom)
{
    // Records not yet read, or without a saved text, have nothing to compare and are passed over.
    for (const SavedEntry *entry = first; entry; entry = entry->next)
        if (entry->isRead && entry->key != apartFrom && !entry->load().empty() && !entry->readsBack())
            return entry->key;
    return "";
}

std::string SavedEntry::load() const
{
    return where == Archive ? SaveDataManager::GetGameArchiveDic(key) : MPlayerPrefs::GetString(key);
}

void SavedEntry::store(const std::string &text) const
{
    if (where == Archive)
        return SaveDataManager::SaveData(key, text);
    MPlayerPrefs::SetString(key, text);
    if (load() != text)
        Mistakes::report("the record " + key + " has a sign that its store changes");
}

void SavedEntry::putAside(const std::string &text) const
{
    SaveDataManager::putAside(key, text);
}
