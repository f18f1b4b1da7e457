#pragma once
#include "engine/core/ref.h"
#include <memory>
#include <optional>
#include <string>
#include <vector>

class Component;
class Object;

// What the game ships, by path below its folder and without the file's ending. What is missing gives none and
// a line in the log.
struct Resources {
    static inline std::string folder = "assets";

    static std::optional<std::string> text(const std::string &path); // any file, as it is
    static bool has(const std::string &path);
    static std::vector<std::string> in(const std::string &path); // names of the files in a folder, sorted
    // A template that the game makes itself, out of tables for example. It has no file.
    static void write(const std::string &path, std::string text);

    // A template can be looked into without making an object of it. It is read once, and lasts until the next
    // unloadUnused(): for longer, borrow it.
    static Maybe<const Object> pattern(const std::string &path);
    static std::shared_ptr<const Object> borrow(const std::string &path);
    static Maybe<const Object> keep(const std::string &path);                     // for the run
    static Maybe<Object> make(const std::string &path, Object *parent = nullptr); // a copy of it
    static void unloadUnused();

    // Fits and checks each component of a template that has been read; the canvas sets it.
    static inline void (*finishComponent)(Component &component) = nullptr;
    // Gives what a finished pattern shows its sizes.
    static inline void (*layOut)(Object &pattern) = nullptr;
};
