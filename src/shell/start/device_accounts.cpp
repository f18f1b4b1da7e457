#include "shell/start/device_accounts.h"
#include "data/save/save_key.h"
#include "engine/store/places.h"
#include "engine/store/preferences.h"
#include "engine/text/encodings.h"

static constexpr const char *ownerKey = "archive_account";

static std::string fileOf(const std::string &account)
{
    return Places::privateFolder() + "/account-" + toUrlText(account) + ".xml";
}

static void copyArchive(const Preferences &from, Preferences &to)
{
    for (const std::string &key : SaveKey::all())
        if (from.has(key))
            to.setString(key, from.getString(key));
        else
            to.erase(key);
}

bool DeviceAccounts::turnTo(const std::string &account, bool isKnownToBeIts)
{
    Preferences &device = preferences();
    const bool isGuests = !device.has(SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::基础));
    const std::string owner = device.getString(ownerKey); // older versions did not note it
    if (owner != account && !isGuests && !isKnownToBeIts) {
        Preferences others(fileOf(owner));
        copyArchive(device, others);
        if (!others.flush())
            return false;
        copyArchive(Preferences(fileOf(account)), device);
    }
    device.setString(ownerKey, account);
    device.save();
    return true;
}
