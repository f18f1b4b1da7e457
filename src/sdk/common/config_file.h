#pragma once
#include "engine/core/fields.h"
#include <functional>
#include <map>
#include <string>
#include <vector>

namespace pugi {
class xml_document;
class xml_node;
}

enum class ConfigType { NONE, XML, Template, TEXT, IMAGE };

// Where the SDK keeps its files, by kind: those that were shipped, or the newer ones in the app's own folder,
// which is made when it is asked for.
struct LPathConfig {
    static std::string getDirPath(ConfigType type, bool isExternal = false);
    // Empty for the kinds that have no ending.
    static std::string getFilePath(ConfigType type, const std::string &name, bool isExternal);
};

// A configuration that is read in the place of another.
struct LReplaceCfgItem {
    std::string oriFileName, replacedFileName;
    bool enable = true;
};
inline std::vector<LReplaceCfgItem> replaceCfgMap;

// False for a text that is no document, or none that is safe to read.
bool readDocument(const std::string &text, pugi::xml_document &document);
// Each field from the element of its name; those without one stay as they are.
void readFields(const pugi::xml_node &element, void *record, const FieldTable &fields);

// The SDK's configurations are XML documents, plain or scrambled. A newer copy in the app's own folder goes
// before the one that was shipped as "data/<name>"; when it turns out to be damaged it is thrown away.

// Fills a record for each element below the root. `add` gives the next record, and its fields. False when
// there is no such configuration, or none that can be read.
bool loadConfig(const std::string &name, const std::function<void *()> &add, const FieldTable &fields);

// Who wants to hear of a newer copy, by the configuration's name.
inline std::map<std::string, std::function<void()>> configUpdateActions;

template<class Record>
std::vector<Record> loadConfig(const std::string &name, std::function<void()> onUpdate = {})
{
    if (onUpdate)
        configUpdateActions[name] = std::move(onUpdate);
    std::vector<Record> records;
    loadConfig(
        name, [&]() -> void * { return &records.emplace_back(); }, fieldsOf<Record>());
    return records;
}
