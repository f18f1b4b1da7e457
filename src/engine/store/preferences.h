#pragma once

#include "engine/text/ordered_map.h"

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
    // Waits: on the disk when it returns true.
    bool flush();

    // Reads the file again, after somebody else replaced it. What was not saved is lost.
    void reload();
    const std::string &path() const { return file; }

private:
    struct Entry {
        std::variant<int, float, std::string> value;
        mutable std::string xml; // as it was saved last; "" when it has changed since
    };

    template<class T> T get(const std::string &name, const T &otherwise) const;
    std::string toXml() const;
    bool readXml(const std::string &xml);

    std::string file;
    OrderedMap<std::string, Entry> entries;
    bool saveDue = false;
};

// The store of this run.
Preferences &preferences();
