#pragma once
#include <string>

// The saves of the accounts that have played on this device. One of them is the device's save; the others lie
// beside it, so that another login costs nobody what was not sent yet.
struct DeviceAccounts {
    // The device's save is that account's from now on: what it left here, or an empty one. A guest's stays,
    // and a copy of it, since the account's own may be about to take its place. One that is known to be the
    // account's stays as it is. False when the disk refuses; then nothing has changed.
    static bool turnTo(const std::string &account, bool isKnownToBeIts);
};
