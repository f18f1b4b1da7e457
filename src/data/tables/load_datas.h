#pragma once
#include "engine/build_settings.h"
#include "engine/core/fields.h"
#include "engine/core/routine.h"
#include "engine/text/ordered_map.h"
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace pugi {
class xml_document;
}

// Reads static tables. A row fills the fields of its type by name; what its file leaves out keeps its
// default. Data that does not fit is named in the log with its file and row, and takes its default too: only
// a file that cannot be read at all is an error, which names the file. All calls are safe from several
// threads.
class LoadDatas {
public:
    template<class M> using Rows = std::vector<std::shared_ptr<M>>;
    template<class M> using RowsById = OrderedMap<int, std::shared_ptr<M>>;

    // Where the table files are.
    static inline std::string folder = BuildSettings::packedTables;

    // The rows with the given tag, in the order of the file. The name may begin with "ConfigData/".
    template<class M> static Rows<M> LoadData(std::string_view xmlName, std::string_view tag)
    {
        Rows<M> rows;
        readRows(xmlName, tag, fieldsOf<std::remove_const_t<M>>(), false,
                 [&](int) { return added<M>(rows.emplace_back()); });
        return rows;
    }

    // The rows by their id, or by their number from 1 when their type begins with no id. The last of an id
    // holds.
    template<class M> static RowsById<M> LoadDataToDic(std::string_view xmlName, std::string_view tag)
    {
        RowsById<M> rows;
        readRows(xmlName, tag, fieldsOf<std::remove_const_t<M>>(), true,
                 [&](int key) { return added<M>(rows[key]); });
        return rows;
    }

    // One column by another.
    static std::map<int, int> LoadSingleData(std::string_view xml, std::string_view tag,
                                             std::string_view keys, std::string_view values);

    // Adds the rows to a list a frame later, for who can wait. A component runs it.
    template<class M> static Routine YieldLoadData(std::string xmlName, std::string tag, Rows<M> &data)
    {
        co_await nextFrame();
        for (auto &row : LoadData<M>(xmlName, tag))
            data.push_back(std::move(row));
    }

    // The file as it is; its first child is the element that holds the rows.
    static std::unique_ptr<pugi::xml_document> ReadData(std::string_view xmlName);
    static std::string ReadBinData(std::string_view xmlName); // spare: its text, in UTF-16
    // The same by the file's bare name.
    static std::unique_ptr<pugi::xml_document> Downloader(std::string_view path);
    static std::string DownloadBin(std::string_view path);

    // Single values, as rows read them.
    static std::string Decrypt(std::string_view str);
    static std::vector<int> StringToList(std::string_view str); // spare: without what is no number
    static bool IntToBool(int i) { return i != 0; }             // spare

private:
    using AddRow = std::function<void *(int key)>;
    static void readRows(std::string_view xmlName, std::string_view tag, const FieldTable &fields, bool byId,
                         const AddRow &add);

    template<class M> static void *added(std::shared_ptr<M> &place)
    {
        const auto row = std::make_shared<std::remove_const_t<M>>();
        place = row;
        return row.get();
    }
};
