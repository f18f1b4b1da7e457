#include "shell/start/device_accounts.h"
#include "data/save/save_key.h"
#include "engine/store/places.h"
#include "engine/store/preferences.h"
#include "engine/text/encodings.h"
#include "sdk/cloud/travelling_preferences.h"

static constexpr const char *ownerKey = "archive_account";

static std::string fileOf(const std::string &account)
{
    return Places::privateFolder() + "/account-" + toUrlText(account) + ".xml";
}

static bool changesWithLogin(Owner owner)
{
    return owner == Owner::Save || owner == Owner::Account;
}

static bool setAside(const std::string &account)
{
    Preferences others(fileOf(account));
    takeEntries(preferences(), others, changesWithLogin);
    return others.flush();
}

bool DeviceAccounts::turnTo(const std::string &account, bool isKnownToBeIts)
{
    Preferences &device = preferences();
    const bool isGuests = !device.has(SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::基础));
    const std::string owner =
        isGuests ? "guest" : device.getString(ownerKey); // older versions did not note it
    if (isGuests ? device.has(SaveKey::SAVE_PLAYER_DATA) : owner != account && !isKnownToBeIts) {
        if (!setAside(owner))
            return false;
        if (Preferences its(fileOf(account)); !isGuests)
            takeEntries(its, device, changesWithLogin);
    }
    device.setString(ownerKey, account);
    device.save();
    return true;
}
