/*
 * Passes save texts between the device's preferences, an archive in memory and the server's cache.
 * SaveData writes to all three, while GetGameArchiveDic reads from one: LoginState::isUserLoad
 * chooses the archive or the device. takeDeviceArchive and keepArchiveOnDevice copy the entries
 * from one side to the other. Values of older versions are looked up by name in the preferences
 * and the SDK's store, and whole objects go to files apart from the entries.
 */
#include "data/save/save_data_manager.h"
#include "data/save/save_key.h"
#include "data/save/server_save_cache.h"
#include "data/tables/encryption_tool.h"
#include "engine/core/log.h"
#include "engine/store/files.h"
#include "engine/store/places.h"
#include "engine/store/preferences.h"
#include "engine/text/numbers.h"
#include "framework/core/state.h"
#include "sdk/cloud/travelling_preferences.h"
#include "sdk/common/player_utils.h"
#include <stdexcept>

static std::map<std::string, std::string> gameArchiveDic;

bool SaveDataManager::canSave()
{
    return !preferences().isHandedOver();
}

void SaveDataManager::SaveData(const std::string &key, const std::string &value)
{
    if (!canSave())
        return;
    ServerSaveCache::RecordSeverDataInCache(key, value);
    SetGameArchiveDic(key, value);
    preferences().setString(key, value);
    preferences().save();
}

std::string SaveDataManager::GetGameArchiveDic(const std::string &key, const std::string &otherwise)
{
    if (!LoginState::isUserLoad)
        return preferences().getString(key, otherwise);
    // A key that the account lacks gives the default, with no look at the device, whose entry may
    // belong to another game.
    const auto found = gameArchiveDic.find(key);
    return found == gameArchiveDic.end() ? otherwise : found->second;
}

void SaveDataManager::putAside(const std::string &key, const std::string &text)
{
    // Goes straight to the preferences, so neither the archive nor the server's cache gets the
    // damaged text. There is one copy per key: a different damaged text replaces the earlier one.
    const std::string aside = key + ".damaged";
    if (preferences().getString(aside) == text) // some entries are read again and again
        return;
    Log::error("save entry " + key + " is damaged, and kept as " + aside);
    preferences().setString(aside, text);
    preferences().save();
}

void SaveDataManager::SetGameArchiveDic(const std::string &key, const std::string &value)
{
    gameArchiveDic[key] = value;
}

void SaveDataManager::clearGameArchiveDic()
{
    gameArchiveDic.clear();
}

bool SaveDataManager::HasGameArchiveKey(const std::string &key)
{
    return LoginState::isUserLoad ? gameArchiveDic.contains(key) : preferences().has(key);
}

void SaveDataManager::takeDeviceArchive()
{
    clearGameArchiveDic();
    // Entries that the device lacks stay absent, so a later read gets its default and not an empty
    // text.
    for (const std::string &key : SaveKey::all())
        if (preferences().has(key))
            SetGameArchiveDic(key, preferences().getString(key));
}

void SaveDataManager::keepArchiveOnDevice()
{
    // Without this, entries that the archive lacks would survive from the device's former game and
    // mix with the new one.
    eraseEntries(preferences(), [](Owner owner) { return owner == Owner::Save; });
    for (const auto &[key, value] : gameArchiveDic)
        preferences().setString(key, value);
    preferences().save();
}

// --- Older versions

// Some of them kept values in the SDK's store, under names that begin with the device's identifier.
static std::string sdkName(const std::string &name)
{
    static const std::string imei = SaveDataManager::GetSavedImei();
    return imei + name;
}

std::string SaveDataManager::GetSavedImei()
{
    return LPlayerUtils::GetSavedImei();
}

bool SaveDataManager::HasKey(const std::string &name)
{
    return LPlayerUtils::HasKey(sdkName(name)) || preferences().has(name);
}

void SaveDataManager::DeleteKey(const std::string &name)
{
    preferences().erase(name);
    // Both places must be cleared, since HasKey looks in both and would find the old value again.
    preferences().erase(LPlayerUtils::GetKey(sdkName(name)));
    preferences().save();
}

int SaveDataManager::ReadLocal(const std::string &name)
{
    // A plain value moves to the SDK's store and wins over the one there: with a plain 5 and a
    // stored 3 the result is 5, also in later calls.
    if (preferences().has(name)) {
        LPlayerUtils::Save(sdkName(name), preferences().getInt(name));
        preferences().erase(name);
        preferences().save();
    }
    return LPlayerUtils::GetInt(sdkName(name), 0);
}

float SaveDataManager::readPlain(const std::string &name, float otherwise)
{
    return preferences().getFloat(name, otherwise);
}

bool SaveDataManager::readPlain(const std::string &name, bool otherwise)
{
    return toBool(preferences().getString(name)).value_or(otherwise);
}

std::string SaveDataManager::readPlain(const std::string &name, const std::string &otherwise)
{
    return preferences().getString(name, otherwise);
}

void SaveDataManager::readCipherKey()
{
    // Must come before readEnciphered, whose Decrypt depends on this key; a save without one falls
    // back to tableKey.
    EncryptionTool::encryptKey = preferences().getString("cipher_key", EncryptionTool::tableKey);
}

std::string SaveDataManager::readEnciphered(const std::string &name)
{
    return EncryptionTool::Decrypt(preferences().getString(name));
}

// --- Files

static std::string fileOf(const std::string &path)
{
    return Places::privateFolder() + "/" + path + ".bin";
}

void SaveDataManager::writeFile(const std::string &path, const std::string &content)
{
    if (!::replaceFile(fileOf(path), content))
        throw std::runtime_error("cannot write " + fileOf(path));
}

std::string SaveDataManager::readFile(const std::string &path)
{
    // The "::" picks the free function, which the member of the same name would otherwise hide.
    if (auto content = ::readFile(fileOf(path)))
        return *content;
    throw std::runtime_error("cannot read " + fileOf(path));
}
