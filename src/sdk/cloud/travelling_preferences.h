#pragma once
#include <string>

// The preference store is most of a save. Some of its entries belong to the device: counters of ads and
// pushes, the screen's settings, and what the SDK keeps of payments and items. They stay behind.
std::string withoutDeviceEntries(const std::string &preferences); // XML, as the store writes it
// Writes another device's preferences into the store of this one. False when they are no XML.
bool takeOverPreferences(const std::string &preferences);
