#pragma once

#include "engine/text/ordered_map.h"

#include <cstdint>
#include <functional>
#include <string>
#include <variant>

// The device's preference store: named whole numbers, decimals and texts in one XML file.
// A value asked as another type than it has reads as 0 or "".
class Preferences {
public:
    explicit Preferences(std::string file);
    ~Preferences();
    Preferences(const Preferences &) = delete;

    int getInt(const std::string &name, int otherwise = 0) const;
    float getFloat(const std::string &name, float otherwise = 0) const;
    std::string getString(const std::string &name, const std::string &otherwise = "") const;

    void setInt(const std::string &name, int value);
    void setFloat(const std::string &name, float value);
    void setString(const std::string &name, const std::string &value);

    std::string asText(const std::string &name) const; // whatever its type; "" without an entry
    bool has(const std::string &name) const { return entries.contains(name); }
    void erase(const std::string &name);
    void clear();

    // Asks for the changes so far to be kept. They go to the disk together at the end of the frame, without
    // holding it up; so what one step of the game pays and gets is saved together.
    void save() { saveDue = true; }
    void endFrame();
    // Waits: on the disk when it returns true. If not, it is tried again like any other save.
    bool flush();
    // Makes the changes and waits for the disk. When that fails, they are taken back.
    bool changeAsWhole(const std::function<void()> &change);

    // Another save has taken the place of this run's, and belongs to the next one: nothing that this run
    // still sets reaches it.
    void handOver() { handedOver = true; }
    bool isHandedOver() const { return handedOver; }
    // But for this, which the next run has to know.
    void leaveText(const std::string &name, const std::string &value);

    // Reads the file again. What was not saved is lost.
    void reload();
    const std::string &path() const { return file; }
    // Why the file, which is there, cannot be read; "" when it was. Until it is, nothing is written.
    const std::string &readingTrouble() const { return trouble; }
    // The file was damaged or gone, and the newest whole version, if any, was read in its place.
    bool isFallback() const { return fellBack; }

private:
    struct Entry {
        std::variant<int, float, std::string> value;
        std::string xml; // as it was saved last; "" when it has changed since
    };

    template<class T> T get(const std::string &name, const T &otherwise) const;
    template<class T> void set(const std::string &name, const T &value);
    std::string nextXml();
    void readXml(const std::string &xml);

    std::string file;
    OrderedMap<std::string, Entry> entries;
    uint64_t generation = 0; // of the last save
    std::string trouble;
    bool saveDue = false, fellBack = false, handedOver = false;
};

// The store of this run.
Preferences &preferences();
// At the end of a run: true when all that it has saved is on the disk.
bool finishSaving();
