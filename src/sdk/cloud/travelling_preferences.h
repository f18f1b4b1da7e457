#pragma once
#include <string>

// As the device keeps preferences; not when it was changed or cut.
bool checkIsXmlFile(const std::string &text);

// The preference store is most of a save. Some of its entries belong to the device: counters of ads and
// pushes, the screen's settings, and what the SDK keeps of payments and items. They stay behind.
inline constexpr const char *uploadUnderWay = "upload_under_way"; // one of these
std::string rmInvalidKeys(const std::string &preferences);
// Writes another device's preferences into the store of this one, and keeps the save that they replace as
// "NAME.replaced". False when there are none or the disk refuses: then nothing has changed.
bool rewriteArchiveAnd(const std::string &preferences);
