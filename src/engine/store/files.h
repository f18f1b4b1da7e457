#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// All files that the game keeps are written here, whole or not at all: after a crash at any moment a file
// is the old or the new one. The version before stays beside it as "NAME.old", and the next one is
// written as "NAME.new".

// A folder from elsewhere may hold a link to some other file, or a pipe, under a name that the game writes
// to. Such a thing makes room for a file of the game's own.
int openToWrite(const std::string &path, int flags);

// On the disk when it returns true.
bool replaceFile(const std::string &path, std::string_view content);
// Back to the version before, which takes no room on the disk.
bool undoReplace(const std::string &path);

// Written on a thread of its own, so that no frame waits for the disk. Of several versions of a file that
// wait, only the newest is written. What the disk refuses is tried again every few seconds.
void replaceFileSoon(const std::string &path, std::string content);
// Why such a file is not on the disk yet; "" while all is well.
std::string writingTrouble();
// Waits until the disk has taken or refused what it was given.
void waitForDisk();
// Waits for the disk, and tries once more what it has refused. True when everything is written.
bool finishWriting();

// What was last written, or nothing when it cannot be had. What is longer than any save comes cut.
std::optional<std::string> readFile(const std::string &path);
// The same for a file that will be written over: nothing only when there is none. One that cannot be read
// throws a std::system_error.
std::optional<std::string> readKeptFile(const std::string &path);

// Which of a file's versions is this text? The higher the newer; 0 when it does not tell, none when it is
// damaged.
using GenerationOf = std::optional<uint64_t> (*)(std::string_view);

struct NewestVersion {
    std::string content;     // "" when there is no whole one
    uint64_t generation = 0; // the highest that lies there
    bool isFallback = false; // the file itself was damaged or gone: something may be lost
};

// Damaged versions are put aside as "NAME.damaged", for whoever wants to rescue something. When a version
// that is needed cannot be read, it touches nothing and throws a std::system_error.
NewestVersion readNewest(const std::string &path, GenerationOf generationOf);
