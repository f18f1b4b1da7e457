// Small named values of the features: marks of the day, claimed flags, counters. All texts, all whole numbers
// and all decimals lie in one entry of the save archive each, so that they travel with it.
#pragma once
#include <functional>
#include <string>

class MPlayerPrefs {
public:
    // Values that older versions kept on the device itself move into the archive when they are first asked
    // for.
    static std::string GetString(const std::string &key, const std::string &otherwise = "");
    static int GetInt(const std::string &key, int otherwise = 0);
    static float GetFloat(const std::string &key, float otherwise = 0);

    // A separator in a text from outside becomes its full-width twin.
    static void SetString(const std::string &key, const std::string &value, bool send = false);
    static void SetInt(const std::string &key, int value);
    static void SetFloat(const std::string &key, float value);

    static bool HasKey(const std::string &key); // of any type
    // One name may hold a text, a whole number and a decimal: takes away the first of these that there is.
    static void DeleteKey(const std::string &key, bool send = false);
    static void DeleteKeys(const std::function<bool(const std::string &)> &areAmong);
    // The archive was replaced: reads it again on next use.
    static void ResetData();

    // The entries as they are saved.
    static std::string get30String();
    static std::string get31String();
    static std::string get32String();
};
