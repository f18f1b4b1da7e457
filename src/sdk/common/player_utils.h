#pragma once
#include <string>

// What the SDK remembers of the player, in the device's preference store: unreadable at a glance, and of no
// use on another device, whose identifier is part of every name.
struct LPlayerUtils {
    // The device's identifier as it was when the game first ran here.
    static std::string GetSavedImei();

    static void Save(const std::string &key, const std::string &value);
    static void Save(const std::string &key, int value);
    static void Save(const std::string &key, float value);
    static std::string GetString(const std::string &key, const std::string &otherwise);
    static int GetInt(const std::string &key, int otherwise);
    static float GetFloat(const std::string &key, float otherwise);
    static bool HasKey(const std::string &key);
    static std::string GetKey(const std::string &key); // as it is stored
};
