#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

// All files that the game keeps are written here, whole or not at all: after a crash at any moment a file
// is the old or the new one. The version before stays beside it as "NAME.old".

// On the disk when it returns true.
bool replaceFile(const std::string &path, std::string content);

// Written on a thread of its own, so that no frame waits for the disk. Of several versions of a file that
// wait, only the newest is written.
void replaceFileSoon(const std::string &path, std::string content);

// Waits until everything handed over so far is written. True when that worked for this file.
bool finishWriting(const std::string &path);

// What was last written, or nothing when there is no such file.
std::optional<std::string> readFile(const std::string &path);

// Reads the newest version that `accept` takes. A version that it refuses is damaged: it is put aside as
// "NAME.damaged" for whoever wants to rescue something, and the log says so.
std::optional<std::string> readNewest(const std::string &path,
                                      const std::function<bool(const std::string &)> &accept);
