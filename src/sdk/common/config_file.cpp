#include "sdk/common/config_file.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/store/files.h"
#include "engine/store/places.h"
#include "sdk/common/scrambler.h"
#include <cstdio>
#include <pugixml.hpp>

static bool isPlain(const std::string &text)
{
    // No scrambled text has a bracket.
    return text.find('<') != std::string::npos;
}

static bool read(const std::string &name, const std::string &text, const std::function<void *()> &add,
                 const FieldTable &fields)
{
    Log::info(name + (isPlain(text) ? " 文件没有加密" : " 文件启用加密"));
    const std::string xml = isPlain(text) ? text : LMD5Code::Decode(text);
    // A document that brings its own grammar is none of ours.
    if (xml.find("!DOCTYPE") != std::string::npos)
        return false;

    pugi::xml_document document;
    if (!document.load_buffer(xml.data(), xml.size()))
        return false;
    for (const pugi::xml_node element : document.document_element().children()) {
        void *record = add();
        for (const Field &field : fields)
            if (const pugi::xml_node value = element.child(std::string(field.name).c_str()))
                field.type->parse(field.in(record), value.text().get());
    }
    return true;
}

bool loadConfig(const std::string &name, const std::function<void *()> &add, const FieldTable &fields)
{
    const std::string updated = Places::privateFolder() + "/" + name + ".xml";
    if (const auto text = readFile(updated)) {
        if (read(name, *text, add, fields))
            return true;
        Log::error(name + " 更新配置文件损坏");
        std::remove(updated.c_str());
    }
    const auto shipped = Resources::text("data/" + name);
    return shipped && read(name, *shipped, add, fields);
}
