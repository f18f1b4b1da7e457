#pragma once
#include <string>

// Whose each entry of the preference store is. Copies in the cloud, downloads and logins go by it. What is
// played lies in the archive, by number, or in the texts and numbers of MPlayerPrefs there, so hardly any
// name needs a row: those that do belong to the device or the account.
enum class Owner {
    Save,         // goes with each copy, and with the account that plays it
    Installation, // goes with a copy, but stays when another account logs in
    Device,       // stays, whatever save and account is on it
    Account,      // changes with a login; no copy takes it along or brings it back
};

struct EntryOwners {
    // The SDK's own records have scrambled names that end with the identifier of the device that wrote them.
    static Owner of(const std::string &name, const std::string &device);
    // No row tells of it: an entry of the archive, or what an older version has named.
    static bool isUnknown(const std::string &name, const std::string &device);
    // Counters of adverts, pushes and items, which begin anew with the first save that comes from elsewhere.
    static bool isCounter(const std::string &name, const std::string &device);
};
