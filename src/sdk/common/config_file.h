#pragma once
#include "engine/core/fields.h"
#include <cstdint>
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
    static std::string PATH_DIR_LOCAL();
    static std::string PATH_DIR_EXTERN();
    static std::string PATH_DIR_TEMP() { return PATH_DIR_EXTERN() + "/temp/"; }

    static std::string getDirPath(ConfigType type, bool isExternal = false);
    static std::string getFilePath(ConfigType type, const std::string &name, bool isExternal);
};

// What a packed set of files tells of its entries.
struct ArchiveFile {
    std::string key, path;
};
struct FileItem {
    std::string fileName, path;
    std::int64_t size = 0;
    bool isArchive = false; // spare
};

// A configuration that is read in the place of another.
struct LReplaceCfgItem {
    std::string oriFileName, replacedFileName;
    bool enable = true;
};

struct LTool {
    // False for a text that is no document, or none that is safe to read.
    static bool OpenSerializedInfoByContent(const std::string &text, pugi::xml_document &document);
    // Each field from the element of its name; those without one stay as they are.
    static void readFields(const pugi::xml_node &element, void *record, const FieldTable &fields);
};

// The SDK's configurations are XML documents, plain or scrambled. A newer copy in the app's own folder goes
// before the one that was shipped as "data/<name>"; when it turns out to be damaged it is thrown away.
class LFileUtil {
public:
    static inline std::vector<LReplaceCfgItem> replaceCfgMap;
    // Who wants to hear of a newer copy, by the configuration's name.
    static inline std::map<std::string, std::function<void()>> updateActions;

    // A record for each element below the root; none when there is no configuration that can be read.
    template<class Record>
    static std::vector<Record> loadConfig(const std::string &name, std::function<void()> onUpdate = {})
    {
        if (onUpdate)
            updateActions[name] = std::move(onUpdate);
        std::vector<Record> records;
        load(
            name, [&]() -> void * { return &records.emplace_back(); }, fieldsOf<Record>());
        return records;
    }

private:
    static void load(const std::string &name, const std::function<void *()> &add, const FieldTable &fields);
};
