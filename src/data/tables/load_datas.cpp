/*
 * Turns packed table files into rows. DownloadBin reads and unpacks a file, Downloader parses its
 * UTF-16 text as XML, and RowReader walks the elements below the root and writes their attributes
 * into fields. readRows drives this for both kinds of table: its callback makes the row and
 * returns where to write, so the code here needs no row type, just the field table. A file that
 * cannot be read throws, while a bad value is logged and reading goes on.
 */
#include "data/tables/load_datas.h"
#include "data/tables/encryption_tool.h"
#include "data/tables/table_file.h"
#include "engine/core/log.h"
#include "engine/core/shipped_file.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include <algorithm>
#include <fmt/format.h>
#include <pugixml.hpp>
#include <set>
#include <stdexcept>

static std::string_view fileOf(std::string_view xmlName)
{
    constexpr std::string_view prefix = "ConfigData/";
    return xmlName.starts_with(prefix) ? xmlName.substr(prefix.size()) : xmlName;
}

std::string LoadDatas::ReadBinData(std::string_view xmlName)
{
    return DownloadBin(fileOf(xmlName));
}

std::string LoadDatas::DownloadBin(std::string_view path)
{
    const std::string name(path);
    Log::info(name);
    try {
        auto file = readShippedFile(folder + '/' + name + ".bin");
        if (!file)
            throw std::runtime_error("no such file");
        return unpackTable(std::move(*file));
    } catch (const std::exception &error) {
        throw std::runtime_error(fmt::format("{}.bin: {}", name, error.what()));
    }
}

std::unique_ptr<pugi::xml_document> LoadDatas::ReadData(std::string_view xmlName)
{
    return Downloader(fileOf(xmlName));
}

std::unique_ptr<pugi::xml_document> LoadDatas::Downloader(std::string_view path)
{
    const std::string xml = DownloadBin(path);
    auto document = std::make_unique<pugi::xml_document>();
    // The encoding is stated, not detected. load_buffer copies the text, so the document may
    // outlive xml.
    const auto result =
        document->load_buffer(xml.data(), xml.size(), pugi::parse_default, pugi::encoding_utf16_le);
    if (!result)
        throw std::runtime_error(fmt::format("{}.bin: {}", path, result.description()));
    return document;
}

std::string LoadDatas::Decrypt(std::string_view str)
{
    return EncryptionTool::Decrypt(str);
}

std::vector<int> LoadDatas::StringToList(std::string_view str)
{
    std::vector<int> numbers;
    for (const std::string &piece : split(str, ","))
        if (int number = 0; parseField(piece, number))
            numbers.push_back(number);
    return numbers;
}

// Walks the rows of one file, and names what is wrong with them.
class RowReader {
public:
    RowReader(std::string_view xmlName, std::string_view tag)
        : document(LoadDatas::ReadData(xmlName)), table(fileOf(xmlName)), tag(tag)
    {
    }

    bool next()
    {
        // parse_default keeps neither the declaration nor comments, so the document's first child
        // is the root element. The counter rises for elements with another tag too, so a row
        // number in the log is the place among all of them.
        node = row++ ? node.next_sibling() : document->first_child().first_child();
        return bool(node);
    }
    bool fits() const { return node.name() == tag; }
    bool isEmpty() const { return !node.first_attribute(); }
    const char *name() const { return node.name(); }

    // One column of the row as a number; false when it is none.
    bool number(std::string_view column, int &value) const
    {
        const char *text = node.attribute(std::string(column).c_str()).value();
        if (parseField(text, value))
            return true;
        complain(column, text);
        return false;
    }

    // Most files list their columns in the order of the fields, so each search begins behind the last find.
    void fill(const FieldTable &fields, void *values)
    {
        // This runs on past the end and is taken modulo the count of fields. With the fields ID,
        // Name, Level and the columns ID, Level, Name, it finds Level at 2, then Name at 4, which
        // is field 1. An unknown column costs one full round and leaves the place unchanged.
        size_t next = 0;
        for (const pugi::xml_attribute attribute : node.attributes()) {
            const std::string_view column = attribute.name();
            size_t tried = 0;
            while (tried < fields.size() && fields[next % fields.size()].name != column)
                ++next, ++tried;
            if (tried < fields.size())
                put(fields[next++ % fields.size()], values, attribute.value());
            else if (strange.insert(attribute.name()).second)
                Log::warning(fmt::format("{}: nothing reads the column {}", table, column));
        }
    }

    void complain(std::string_view column, std::string_view text) const
    {
        Log::warning(fmt::format("{}, row {}: {} cannot be \"{}\"", table, row, column, text));
    }

private:
    void put(const Field &field, void *values, std::string_view text) const
    {
        if (field.type->parse(field.in(values), text))
            return;
        complain(field.name, text);
        if (field.type->kind == FieldType::List)
            putWhatFits(*field.type, field.in(values), text);
    }

    static void putWhatFits(const FieldType &list, void *values, std::string_view text)
    {
        size_t size = 0;
        for (const std::string &piece : split(text, ",")) {
            // A piece that fails leaves size as it is, so the next piece takes its slot, and the
            // last resize cuts off a slot left over. "5,x,7" ends as 5 and 7.
            list.resize(values, size + 1);
            size += list.element().parse(list.at(values, size), piece);
        }
        list.resize(values, size);
    }

    std::unique_ptr<pugi::xml_document> document;
    // Views into the caller's strings, which must outlive the reader.
    std::string_view table, tag;
    pugi::xml_node node;
    int row = 0; // from 1
    std::set<std::string> strange;
};

void LoadDatas::readRows(std::string_view xmlName, std::string_view tag, const FieldTable &fields, bool byId,
                         const AddRow &add)
{
    // The first fields that count as an id. BossInfo begins with MapId, so loading it by id uses
    // that column; a type that begins with another name is keyed by row number.
    static constexpr std::string_view ids[] = {"ID", "RoleID", "MapID", "GiftId", "ItemID", "MapId"};
    const bool hasId = byId && std::ranges::count(ids, fields[0].name) > 0;

    RowReader row(xmlName, tag);
    for (int accepted = 0; row.next();) {
        if (!row.fits() || (!byId && row.isEmpty())) {
            if (!byId)
                MDebug::Log(std::string("Null -- ") + row.name());
            continue;
        }
        int key = ++accepted;
        // The row is added once its key is known, so one with an unreadable id leaves no entry
        // behind.
        if (!hasId || row.number(fields[0].name, key))
            row.fill(fields, add(key));
    }
}

std::map<int, int> LoadDatas::LoadSingleData(std::string_view xml, std::string_view tag,
                                             std::string_view keys, std::string_view values)
{
    // Here the first row of a key holds and a repeat is logged, while in LoadDataToDic the last
    // one holds.
    std::map<int, int> column;
    int key = 0, value = 0;
    for (RowReader row(xml, tag); row.next();)
        if (row.fits() && row.number(keys, key) && row.number(values, value) &&
            !column.emplace(key, value).second)
            row.complain(keys, std::to_string(key));
    return column;
}
