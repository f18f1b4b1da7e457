#pragma once
#include <string>

bool isXml(const std::string &text); // as the device keeps preferences; not when a part of it is missing

// The preference store is most of a save. Some of its entries belong to the device: counters of ads and
// pushes, the screen's settings, and what the SDK keeps of payments and items. They stay behind.
std::string withoutDeviceEntries(const std::string &preferences);
// Writes another device's preferences into the store of this one. False when there are none.
bool takeOverPreferences(const std::string &preferences);
