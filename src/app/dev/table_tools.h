// Tables as JSON, XML or texts with commas, and constants for the names in them. Tools of developers: the
// game reads its own tables elsewhere.
#pragma once
#include "engine/core/object.h"
#include <map>
#include <nlohmann/json_fwd.hpp>
#include <variant>

// Rows by their key, and cells by their name, in the order of the file. A cell is a text, or a list of rows.
struct AnalyJson {
    static std::string ReadJson(const std::string &jsonName); // without blanks; an empty text is "null"
    static nlohmann::ordered_json JsonToDic(const std::string &jsonData); // one row, or all under "List"
    static nlohmann::ordered_json JsonToDictionary(const std::string &jsonName, const std::string &indexName);
    // One record with FIELDS for each element.
    template<class T> static std::vector<T> AnalysisJson(const std::string &jsonName)
    {
        std::vector<T> all;
        readRecords(jsonName, fieldType<std::vector<T>>(), &all);
        return all;
    }

private:
    static void readRecords(const std::string &jsonName, const FieldType &type, void *list);
};

struct AnalyTXT {
    using Row = std::map<std::string, std::string>;
    // By the cell of a column, counted from 1.
    static std::map<std::string, Row> txtToDictionary(const std::string &txtName, int indexColumn);
    static std::vector<std::string> txtToList(const std::string &txtName); // up to the first empty line
};

// "_name" and "_text" are texts, "@attribute" too, a tag's name has all children of that tag.
class XMLNode;
class XMLNodeList : public std::vector<XMLNode> {
public:
    XMLNode Pop(); // the last one
};
class XMLNode : public std::map<std::string, std::variant<std::string, XMLNodeList, bool>> {};

struct XMLParser {
    static XMLNode Parse(const std::string &content); // whatever it is
};

// Adds the names of the JSON files in a folder.
struct GetResourcesJson {
    GetResourcesJson(const std::string &path, std::vector<std::string> &jsonName);
};

// Writes a source file with a constant for each table, row and column, when its switch is set.
class CreatEnum final : public Component {
public:
    static inline std::string path = "assets/dev/";
    static inline std::string source = "src/app/dev/collection_of_enum.h";
    static inline std::vector<std::string> jsonName;
    std::string IndexNameInJson = "Name";
    bool Creat = false;

    void creatEnum();
    void created() override;
    void frame() override;
    FIELDS(IndexNameInJson, Creat)
};
