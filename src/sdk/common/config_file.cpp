/*
 * Finds a configuration by name, unscrambles it when needed and fills one record for each element
 * below its root. The name first passes through the replacement table. Then the copy in the app's
 * own folder is tried, and the shipped one only when that is missing or does not parse. The
 * caller's add function makes the records, and the field table says which child element fills
 * which field.
 */
#include "sdk/common/config_file.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/store/files.h"
#include "engine/store/places.h"
#include "sdk/common/l_log.h"
#include "sdk/common/scrambler.h"
#include <cstdio>
#include <pugixml.hpp>
#include <sys/stat.h>

// --- Places

static constexpr struct {
    // Indexed by the value of ConfigType, so the rows must keep the order of that enum: XML is 1
    // and gives "/XML/" and ".xml".
    const char *folder, *ending;
} places[] = {{"/", ""}, {"/XML/", ".xml"}, {"/TEMPLATE/", ".kiln3d"}, {"/TEXT/", ""}, {"/IMG/", ".png"}};

std::string LPathConfig::PATH_DIR_LOCAL()
{
    return Resources::folder;
}

std::string LPathConfig::PATH_DIR_EXTERN()
{
    return Places::privateFolder();
}

std::string LPathConfig::getDirPath(ConfigType type, bool isExternal)
{
    const char *folder = places[int(type)].folder;
    if (!isExternal)
        return PATH_DIR_LOCAL() + folder;
    const std::string own = PATH_DIR_EXTERN() + folder;
    mkdir(own.c_str(), 0700); // there already, as a rule
    return own;
}

std::string LPathConfig::getFilePath(ConfigType type, const std::string &name, bool isExternal)
{
    return getDirPath(type, isExternal) + name + places[int(type)].ending;
}

static std::string replacementOf(const std::string &name)
{
    // The first enabled item with this name wins. Its result is not looked up again, so
    // replacements do not chain.
    for (const LReplaceCfgItem &item : LFileUtil::replaceCfgMap)
        if (item.enable && item.oriFileName == name) {
            Log::info("replaceFile : " + name + " to " + item.replacedFileName);
            return item.replacedFileName;
        }
    return name;
}

// --- Documents

bool LTool::OpenSerializedInfoByContent(const std::string &text, pugi::xml_document &document)
{
    // One that brings its own grammar could name files of the device.
    return text.find("!DOCTYPE") == std::string::npos && document.load_buffer(text.data(), text.size());
}

void LTool::readFields(const pugi::xml_node &element, void *record, const FieldTable &fields)
{
    for (const Field &field : fields)
        if (const pugi::xml_node value = element.child(std::string(field.name).c_str()))
            field.type->parse(field.in(record), value.text().get());
}

static bool read(const std::string &name, const std::string &text, const std::function<void *()> &add,
                 const FieldTable &fields)
{
    const bool isPlain = text.find('<') != std::string::npos; // no scrambled text has a bracket
    Log::info(name + (isPlain ? " 文件没有加密" : " 文件启用加密"));
    pugi::xml_document document;
    // The whole text has to parse before the first record is added. A damaged copy therefore
    // leaves no records behind, and load can go on to the shipped one without doubles.
    if (!LTool::OpenSerializedInfoByContent(isPlain ? text : LMD5Code::Decode(text), document)) {
        LLog::e(name + " 解析出错 : no document that is safe to read");
        return false;
    }
    for (const pugi::xml_node element : document.document_element().children())
        LTool::readFields(element, add(), fields);
    return true;
}

void LFileUtil::load(const std::string &wanted, const std::function<void *()> &add, const FieldTable &fields)
{
    const std::string name = replacementOf(wanted);
    const std::string updated = LPathConfig::getFilePath(ConfigType::XML, name, true);
    // For "shop" this is "/XML/shop.xml" below the app's own folder, while the shipped one is
    // "data/shop" without an ending.
    if (const auto text = readFile(updated)) {
        if (read(name, *text, add, fields))
            return;
        Log::error(name + " 更新配置文件损坏");
        // With the damaged copy gone, later loads go straight to the shipped one until a new copy
        // arrives.
        std::remove(updated.c_str());
    }
    if (const auto shipped = Resources::text("data/" + name))
        read(name, *shipped, add, fields);
}
