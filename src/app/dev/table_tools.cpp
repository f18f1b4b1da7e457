#include "app/dev/table_tools.h"
#include "data/save/json_fields.h"
#include "engine/store/files.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include <algorithm>
#include <filesystem>
#include <nlohmann/json.hpp>
#include <pugixml.hpp>

COMPONENT(CreatEnum)

using Json = nlohmann::ordered_json;

static std::string read(const std::string &name, const char *ending)
{
    const std::string file = CreatEnum::path + name + ending;
    if (const auto text = readFile(file))
        return *text;
    throw std::runtime_error("there is no " + file);
}

static std::vector<std::string> linesOf(const std::string &text)
{
    std::vector<std::string> lines = split(text, "\n");
    for (std::string &line : lines)
        if (line.ends_with('\r'))
            line.pop_back();
    return lines;
}

// --- JSON

std::string AnalyJson::ReadJson(const std::string &jsonName)
{
    std::string text = join(linesOf(read(jsonName, ".json")), "");
    std::erase(text, ' ');
    return join(split(text, "\"\""), "\"null\"");
}

static std::string cell(const Json &value)
{
    return value.is_string() ? value.get<std::string>() : value.dump();
}

static Json row(const Json &object)
{
    Json made = Json::object();
    for (const auto &[name, value] : object.items())
        if (value.is_array())
            std::transform(value.begin(), value.end(), std::back_inserter(made[name] = Json::array()), row);
        else
            made[name] = cell(value);
    return made;
}

Json AnalyJson::JsonToDic(const std::string &jsonData)
{
    const Json all = Json::parse(jsonData);
    return row(all.is_array() ? Json{{"List", all}} : all);
}

Json AnalyJson::JsonToDictionary(const std::string &jsonName, const std::string &indexName)
{
    const Json all = JsonToDic(ReadJson(jsonName));
    Json table = Json::object();
    for (const Json &row : all.contains("List") ? all["List"] : Json::array({all})) {
        const std::string key = row.at(indexName);
        if (table.contains(key))
            throw std::runtime_error(jsonName + " has two rows " + key);
        table[key] = row;
    }
    return table;
}

void AnalyJson::readRecords(const std::string &jsonName, const FieldType &type, void *list)
{
    readJson(read(jsonName, ".json"), type, list);
}

// --- Texts with commas

std::vector<std::string> AnalyTXT::txtToList(const std::string &txtName)
{
    std::vector<std::string> lines = linesOf(read(txtName, ".txt"));
    lines.erase(std::find(lines.begin(), lines.end(), ""), lines.end());
    if (!lines.empty())
        std::erase(lines.front(), ' ');
    return lines;
}

std::map<std::string, AnalyTXT::Row> AnalyTXT::txtToDictionary(const std::string &txtName, int indexColumn)
{
    const std::vector<std::string> lines = txtToList(txtName);
    std::map<std::string, Row> table;
    for (size_t i = 1; i < lines.size(); ++i) {
        const std::vector<std::string> names = split(lines[0], ","), cells = split(lines[i], ",");
        const std::string &key = cells.at(size_t(indexColumn - 1));
        MDebug::Log(key);
        if (table.contains(key))
            throw std::runtime_error(txtName + " has two rows " + key);
        for (size_t column = 0; column < names.size(); ++column)
            table[key][names[column]] = cells.at(column);
    }
    return table;
}

// --- XML

XMLNode XMLNodeList::Pop()
{
    XMLNode last = std::move(back());
    pop_back();
    return last;
}

static XMLNode nodeOf(pugi::xml_node node)
{
    XMLNode made;
    if (*node.name())
        made["_name"] = node.name();
    for (const auto attribute : node.attributes())
        made[std::string("@") + attribute.name()] = attribute.value();
    std::string text;
    for (const auto child : node.children())
        if (child.type() == pugi::node_element) {
            auto &same = made[child.name()];
            if (!std::holds_alternative<XMLNodeList>(same))
                same = XMLNodeList();
            std::get<XMLNodeList>(same).push_back(nodeOf(child));
        } else {
            text += child.value();
        }
    made["_text"] = text;
    return made;
}

XMLNode XMLParser::Parse(const std::string &content)
{
    pugi::xml_document document;
    const auto result = document.load_string(content.c_str());
    if (!result && result.status != pugi::status_no_document_element)
        throw std::runtime_error(result.description());
    return nodeOf(document);
}

// --- Constants

GetResourcesJson::GetResourcesJson(const std::string &path, std::vector<std::string> &jsonName)
{
    std::error_code missing;
    for (const auto &entry : std::filesystem::directory_iterator(path, missing))
        if (entry.path().extension() == ".json")
            jsonName.push_back(entry.path().stem().string());
    std::sort(jsonName.begin(), jsonName.end());
}

void CreatEnum::created()
{
    jsonName.clear();
    GetResourcesJson(path, jsonName);
}

void CreatEnum::frame()
{
    if (std::exchange(Creat, false))
        creatEnum();
}

static std::string constants(const std::string &group, const std::vector<std::string> &names)
{
    std::string text = "\nstruct " + group + " {\n";
    for (const std::string &name : names)
        text += "    static constexpr const char *" + name + " = \"" + name + "\";\n";
    return text + "};\n";
}

static std::vector<std::string> keysOf(const Json &object)
{
    std::vector<std::string> keys;
    for (const auto &[key, value] : object.items())
        keys.push_back(key);
    return keys;
}

void CreatEnum::creatEnum()
{
    std::string text = "// Written by CreatEnum: the names in the tables of assets/dev.\n#pragma once\n";
    for (const std::string &name : jsonName) {
        const Json table = AnalyJson::JsonToDictionary(name, IndexNameInJson);
        text += constants("ItemOf" + name, keysOf(table));
        text += constants("AttributeOf" + name,
                          table.empty() ? std::vector<std::string>() : keysOf(table.front()));
    }
    text += constants("NameOfJson", jsonName);
    if (replaceFile(source, text))
        MDebug::Log("创建枚举成功！");
}
