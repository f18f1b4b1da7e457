/*
 * Reads the developers' tables from JSON, comma-separated text and XML, and writes the names found
 * in the JSON ones as C++ constants. For that, creatEnum takes each listed file through ReadJson,
 * JsonToDic and JsonToDictionary, and puts the keys of the resulting table into structs. The file
 * list is made in created(), so files added later are not seen until it runs again. Unreadable
 * files and double keys end in an exception.
 */
#include "app/dev/table_tools.h"
#include "data/save/json_fields.h"
#include "engine/store/files.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include <algorithm>
#include <filesystem>
#include <map>
#include <nlohmann/json.hpp>
#include <set>

COMPONENT(CreatEnum)

using Json = nlohmann::ordered_json;

static std::string read(const std::string &name, const char *ending)
{
    // The parts are joined without a separator, so the path has to end with one.
    const std::string file = CreatEnum::path + name + ending;
    if (const auto text = readFile(file))
        return *text;
    throw std::runtime_error("there is no " + file);
}

static std::vector<std::string> linesOf(const std::string &text)
{
    std::vector<std::string> lines = split(text, "\n");
    // Files with Windows line ends leave a carriage return on each line, which would otherwise
    // stick to the last cell.
    for (std::string &line : lines)
        if (line.ends_with('\r'))
            line.pop_back();
    return lines;
}

// --- JSON

std::string AnalyJson::ReadJson(const std::string &jsonName)
{
    // Works on the bare text, before any parsing: spaces vanish inside values too, so "Old sword"
    // becomes "Oldsword", and an empty string becomes "null". readRecords skips this and gets the
    // text as it is.
    std::string text = join(linesOf(read(jsonName, ".json")), "");
    std::erase(text, ' ');
    return join(split(text, "\"\""), "\"null\"");
}

static std::string cell(const Json &value)
{
    // Strings lose their quotes and all else becomes its JSON text: 12 turns into "12", true into
    // "true".
    return value.is_string() ? value.get<std::string>() : value.dump();
}

// Reduces an object to texts and lists of such objects. Inside arrays, entries that are not
// objects are dropped; an object directly under a name is kept as its JSON text.
static Json row(const Json &object)
{
    Json made = Json::object();
    for (const auto &[name, value] : object.items())
        if (value.is_array())
            for (made[name] = Json::array(); const Json &each : value) {
                if (each.is_object())
                    made[name].push_back(row(each));
            }
        else
            made[name] = cell(value);
    return made;
}

Json AnalyJson::JsonToDic(const std::string &jsonData)
{
    // Lets the first of two equal keys win, where the parser by itself would keep the last:
    // {"a":1,"a":2} gives a = "1".
    std::map<int, std::set<std::string>> keys; // of the object that is open at each depth
    const auto isFirstOfItsKey = [&](int depth, Json::parse_event_t event, const Json &parsed) {
        // The start of an object is reported at the depth around it, its keys one deeper. The set
        // is emptied here so that the next row may use the same names again.
        if (event == Json::parse_event_t::object_start)
            keys[depth + 1].clear();
        return event != Json::parse_event_t::key || keys[depth].insert(parsed).second;
    };
    const Json all = Json::parse(jsonData, isFirstOfItsKey);
    // row() needs an object, so a bare array is put under the name List, where JsonToDictionary
    // looks for it.
    return row(all.is_array() ? Json{{"List", all}} : all);
}

Json AnalyJson::JsonToDictionary(const std::string &jsonName, const std::string &indexName)
{
    const Json all = JsonToDic(ReadJson(jsonName));
    Json table = Json::object();
    // Without a List the whole object counts as the only row.
    for (const Json &row : all.contains("List") ? all["List"] : Json::array({all})) {
        // A row without the index column throws here.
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
    // The table ends at its first empty line; if there is none, nothing is cut off.
    lines.erase(std::find(lines.begin(), lines.end(), ""), lines.end());
    // Only the heading loses its spaces, as its cells become the keys; the rows below keep theirs.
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
        // indexColumn counts from 1. at() throws when the column does not exist in the row.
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
    // The list must not be empty.
    XMLNode last = std::move(back());
    pop_back();
    return last;
}

namespace {
// Validates nothing: an end tag ends whatever is open, and what is open at the end of the text ends with it.
class XmlReader {
public:
    // Keeps only a view, so the text has to outlive the reader. The root opened here has no name
    // and gathers the outermost elements.
    explicit XmlReader(std::string_view text) : rest(text) { open(""); }

    XMLNode read()
    {
        while (!rest.empty())
            readOne();
        // Closes from the inside out, so that each unfinished element still lands in its parent.
        while (nodes.size() > 1)
            close();
        return std::move(nodes.front());
    }

private:
    bool take(std::string_view mark)
    {
        if (!rest.starts_with(mark))
            return false;
        rest.remove_prefix(mark.size());
        return true;
    }
    std::string_view takeUntil(std::string_view mark)
    {
        const std::string_view taken = rest.substr(0, rest.find(mark));
        // The mark is taken along but not returned. If it is missing, everything left is returned,
        // and the minimum keeps the cut within the text.
        rest.remove_prefix(std::min(rest.size(), taken.size() + mark.size()));
        return taken;
    }
    std::string_view takeName()
    {
        // The search begins at the second character, so a name has at least one while text is
        // left. Even a stray = is used up, and the loop over the attributes always moves on.
        const std::string_view name = rest.substr(0, rest.find_first_of(" \t\r\n=>/", 1));
        rest.remove_prefix(name.size());
        return name;
    }
    void skipBlanks() { rest.remove_prefix(std::min(rest.size(), rest.find_first_not_of(" \t\r\n"))); }

    void readOne()
    {
        // The longer marks come before the bare "<", which would match all of them.
        if (take("<?"))
            takeUntil("?>");
        else if (take("<!--"))
            takeUntil("-->");
        else if (take("<![CDATA["))
            addText(takeUntil("]]>"));
        else if (take("</"))
            takeUntil(">"), close();
        else if (take("<"))
            readStartTag();
        else
            readText();
    }
    void readText()
    {
        const std::string_view text = rest.substr(0, rest.find('<'));
        addText(text);
        rest.remove_prefix(text.size());
    }
    void readStartTag()
    {
        open(takeName());
        for (skipBlanks(); !rest.empty() && !take(">"); skipBlanks()) {
            if (take("/>"))
                return close();
            // The @ keeps an attribute apart from a child element of the same name, as both are
            // entries of one node.
            const std::string attribute = "@" + std::string(takeName());
            skipBlanks();
            // In <a on x="1"> this leaves @on as true, while @x is overwritten with "1" below.
            nodes.back()[attribute] = true; // unless a value follows
            if (!take("="))
                continue;
            skipBlanks();
            // Whichever character opens the value also closes it, so single and double quotes both
            // work.
            const std::string quote(rest.substr(0, 1));
            rest.remove_prefix(quote.size());
            nodes.back()[attribute] = std::string(takeUntil(quote));
        }
    }

    void addText(std::string_view text) { std::get<std::string>(nodes.back()["_text"]) += text; }
    void open(std::string_view name)
    {
        XMLNode &node = nodes.emplace_back();
        node["_text"] = std::string();
        if (!name.empty())
            node["_name"] = std::string(name);
    }
    void close()
    {
        // The root stays open: an end tag too many is ignored.
        if (nodes.size() < 2)
            return;
        XMLNode ended = std::move(nodes.back());
        nodes.pop_back();
        // Children are gathered in the parent by name, always in a list, even a single one:
        // <a/><b/><a/> gives a list of two under a and of one under b. The order between different
        // names is lost.
        auto &same = nodes.back()[std::get<std::string>(ended["_name"])];
        if (!std::holds_alternative<XMLNodeList>(same))
            same = XMLNodeList();
        std::get<XMLNodeList>(same).push_back(std::move(ended));
    }

    std::string_view rest;
    std::vector<XMLNode> nodes; // the root, and what is open within each other
};
} // namespace

XMLNode XMLParser::Parse(const std::string &content)
{
    return XmlReader(content).read();
}

// --- Constants

GetResourcesJson::GetResourcesJson(const std::string &path, std::vector<std::string> &jsonName)
{
    // With the error code a missing folder gives an empty list instead of an exception.
    std::error_code missing;
    for (const auto &entry : std::filesystem::directory_iterator(path, missing))
        if (entry.path().extension() == ".json")
            jsonName.push_back(entry.path().stem().string());
    // The folder is listed in no fixed order; sorting keeps the written file the same from run to
    // run.
    std::sort(jsonName.begin(), jsonName.end());
}

void CreatEnum::created()
{
    jsonName.clear();
    GetResourcesJson(path, jsonName);
}

void CreatEnum::frame()
{
    // The switch is set back before the work starts, so one press writes once, even if writing
    // throws.
    if (std::exchange(Creat, false))
        creatEnum();
}

static std::string constants(const std::string &group, const std::vector<std::string> &names)
{
    std::string text = "\nstruct " + group + " {\n";
    // Each name serves as identifier and as value without any escaping, so it has to be a valid
    // identifier and may appear only once in its group.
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
        // The first row stands for all of them; an empty table has none to ask and gets an empty
        // struct.
        text += constants("AttributeOf" + name,
                          table.empty() ? std::vector<std::string>() : keysOf(table.front()));
    }
    text += constants("NameOfJson", jsonName);
    // The whole text is put together first, so a table that throws above leaves the present file
    // as it was.
    if (replaceFile(source, text))
        MDebug::Log("创建枚举成功！");
}
