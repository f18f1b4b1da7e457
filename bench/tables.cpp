// Reading the tables as a start of the game does: 46 files of together 3 MB, into typed rows.
#include "bench.h"

#include "data/tables/table.h"
#include "data/tables/table_file.h"
#include "engine/core/log.h"

#include <cstdlib>
#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <list>
#include <sys/wait.h>
#include <unistd.h>

namespace {
struct Row {
    int Id = 0;
    std::string Name, Icon;
    int Attack = 0;
    float Rate = 0;
    bool Open = false;
    FIELDS(Id, Name, Icon, Attack, Rate, Open)
};
} // namespace

static constexpr int files = 46;

static void writeTables(const std::string &folder)
{
    constexpr int total = 3'000'000, weights = 5 * 36 + 21; // sizes from 15 to 120 kB
    for (int i = 0; i < files; ++i) {
        const size_t size =
            size_t(total) * (1 + i % 8) / weights / 4 * 3 / 2; // two bytes a character, in Base64
        std::string xml = "<Table>\r\n";
        for (int row = 0; xml.size() + 200 < size; ++row)
            xml += fmt::format(
                "  <Row Id=\"{}\" Name=\"TEXT_ITEM_{}\" Icon=\"icon_{}\" Attack=\"{}\" Rate=\"0.{}\" "
                "Open=\"true\" />\r\n",
                10000 + row, row, row * 7 % 991, row * 13 % 5000, row % 97);
        xml += "</Table>";
        xml.resize(size, ' ');
        std::ofstream(fmt::format("{}/table{}.bin", folder, i), std::ios::binary) << packTable(xml);
    }
}

static void tables()
{
    char folder[] = "bench-tablesXXXXXX";
    if (!mkdtemp(folder))
        std::exit(1);
    // In a process of its own, so that the reading begins with cold memory as in the game.
    if (const pid_t writer = fork()) {
        waitpid(writer, nullptr, 0);
    } else {
        writeTables(folder);
        _exit(0);
    }

    LoadDatas::folder = folder;
    std::vector<std::unique_ptr<Table<const Row>>> all;
    std::vector<const TableFile *> files;
    std::list<std::string> names; // the tables refer to them
    for (int i = 0; i < ::files; ++i) {
        const char *name = names.emplace_back(fmt::format("table{}", i)).c_str();
        files.push_back(all.emplace_back(std::make_unique<Table<const Row>>(name, "Row")).get());
    }
    const Log::Capture quiet;
    report("load_46tables", milliseconds([&] { readTables(files); }), "ms");
    std::filesystem::remove_all(folder);
    if (all.back()->empty())
        std::exit(1);
}
static const Workload loading("tables", tables);
