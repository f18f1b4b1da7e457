// The one store of all save entries: a text for each archive key. What is written goes to the device, to the
// archive in memory and to the server's save cache. What is read comes from the device, or from the archive
// when the player has logged in to an account.
#pragma once
#include "data/save/json_fields.h"
#include <map>
#include <string>

class SaveDataManager {
public:
    // No more once another archive has taken the place of this run's, and waits for the restart. Until then
    // all is saved, also during a download: that may fail.
    static bool canSave();
    static void SaveData(const std::string &key, const std::string &value);
    static void SaveDataInCache(const std::string &key, const std::string &value) { SaveData(key, value); }
    static std::string GetGameArchiveDic(const std::string &key, const std::string &otherwise = "");

    // A damaged entry is about to be written over: keeps its text for whoever wants to rescue something.
    static void putAside(const std::string &key, const std::string &text);

    static bool HasGameArchiveKey(const std::string &key); // spare

    // The archive in memory, which the account's cloud archive fills.
    static void SetGameArchiveDic(const std::string &key, const std::string &value);
    static void clearGameArchiveDic();
    // An account without an archive, or with one that this device sent, goes on with the game of this device.
    static void takeDeviceArchive();
    static void keepArchiveOnDevice(); // the other way

    // Older versions of the game kept each value under a name of its own. Whoever finds one reads it, saves
    // it as it is saved now, and deletes the name.
    static bool HasKey(const std::string &name);
    static void DeleteKey(const std::string &name);
    template<class T> static T ReadData(const std::string &name, T otherwise = {})
    {
        if (!HasKey(name))
            return otherwise;
        if constexpr (std::is_same_v<T, int>)
            return ReadLocal(name);
        else if constexpr (std::is_arithmetic_v<T> || std::is_same_v<T, std::string>)
            return readPlain(name, otherwise);
        else
            return DeserializeJson<T>(readEnciphered(name));
    }
    static int ReadLocal(const std::string &name);
    // Some of those values are enciphered, and some saves hold the key of the build that did it. Before
    // anything is read.
    static void readCipherKey();

    template<class T> static std::string SerializeJson(const T &object)
    {
        return writeJson(fieldType<T>(), &object);
    }
    template<class T> static T DeserializeJson(const std::string &json)
    {
        T object{};
        if constexpr (requires { typename T::mapped_type; }) {
            for (const auto &[name, value] : jsonMembers(json))
                object[DeserializeJson<typename T::key_type>('"' + name + '"')] =
                    DeserializeJson<typename T::mapped_type>(value);
        } else {
            readJson(json, fieldType<T>(), &object);
        }
        return object;
    }

    // A whole object in a file of its own.
    template<class T> static void SaveDataS(const std::string &path, const T &object)
    {
        writeFile(path, SerializeJson(object));
    }
    template<class T> static T ReadDataS(const std::string &path)
    {
        return DeserializeJson<T>(readFile(path));
    }

    static std::string GetSavedImei();

private:
    static float readPlain(const std::string &name, float otherwise);
    static bool readPlain(const std::string &name, bool otherwise);
    static std::string readPlain(const std::string &name, const std::string &otherwise);
    static std::string readEnciphered(const std::string &name);
    static void writeFile(const std::string &path, const std::string &content);
    static std::string readFile(const std::string &path);
};
