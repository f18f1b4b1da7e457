// A table file from anywhere: it is read, or refused with a reason. Inputs that begin with "<" are packed
// first, so that the rows are reached as well.
#include "data/tables/load_datas.h"
#include "data/tables/rows/maps.h"
#include "data/tables/table_file.h"
#include "engine/core/log.h"

#include <filesystem>
#include <fstream>
#include <unistd.h>

struct Folder {
    const std::string path = "/dev/shm/fuzz_tables" + std::to_string(getpid()); // in memory, for speed
    Folder() { std::filesystem::create_directories(path); }
    ~Folder() { std::filesystem::remove_all(path); }
};

extern "C" int LLVMFuzzerTestOneInput(const uint8_t *data, size_t size)
{
    static const Folder folder;
    static const Log::Capture quiet([](Log::Level, std::string_view) {});
    LoadDatas::folder = folder.path;

    const std::string_view input(reinterpret_cast<const char *>(data), size);
    std::ofstream(folder.path + "/Map.bin", std::ios::binary)
        << (input.starts_with('<') ? packTable(input) : input);
    try {
        LoadDatas::LoadData<MapData>("Map", "Map");
        LoadDatas::LoadDataToDic<MapData>("Map", "Map");
        LoadDatas::LoadSingleData("Map", "Map", "MapID", "Money");
    } catch (const std::runtime_error &) {
    }
    return 0;
}
