#pragma once
#include "sdk/cloud/entry_owners.h"
#include <functional>

class Preferences;

// As the device keeps preferences; not when it was changed or cut.
bool checkIsXmlFile(const std::string &text);

// The preference store is most of a save. What belongs to the device or the account stays behind.
std::string rmInvalidKeys(const std::string &preferences);
// Writes another device's preferences into the store of this one, and keeps the save that they replace as
// "NAME.replaced". False when there are none or the disk refuses: then nothing has changed.
bool rewriteArchiveAnd(const std::string &preferences);

// The same between two stores of this device: what these owners have in the one takes the place of what they
// have in the other.
using Owners = std::function<bool(Owner)>;
void takeEntries(Preferences &from, Preferences &to, const Owners &areAmong);
void eraseEntries(Preferences &store, const Owners &areAmong);
