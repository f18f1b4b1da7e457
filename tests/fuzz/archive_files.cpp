// Copies of a save that come from elsewhere are read or refused, and write nothing outside their folder.
#include "data/spare/ios_archive_manager.h"
#include "engine/store/files.h"
#include "engine/store/places.h"
#include "sdk/cloud/lzma_text.h"
#include "sdk/cloud/save_container.h"

#include <filesystem>
#include <unistd.h>

// The process id keeps fuzzers that run side by side apart. Saves go into a data folder one level
// down, so anything written outside it appears next to it in path.
struct Folder {
    const std::string path = "/dev/shm/fuzz_archive_files" + std::to_string(getpid());
    Folder() { Places::useDataFolder(path + "/data"); }
    ~Folder() { std::filesystem::remove_all(path); }
};

static void unpack(const std::string &input)
{
    // A runtime_error is the accepted way to refuse the input; any other exception ends the run.
    try {
        unZipFile(DecompressFileLZMA(input));
    } catch (const std::runtime_error &) {
    }
    // What unpacks must survive being packed and unpacked again with the same files.
    const auto files = unZipFile(input);
    if (files && unZipFile(zipFile(*files)) != files)
        __builtin_trap();
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t *data, size_t size)
{
    static const Folder folder;
    const std::string input(reinterpret_cast<const char *>(data), size);
    unpack(input);
    replaceFile(IOSArchiveManager::GetIosArchivePath(), input);
    IOSArchiveManager::WriteAllBin();
    // Only the data folder may be here.
    const auto outside = std::filesystem::directory_iterator(folder.path);
    if (std::distance(begin(outside), end(outside)) != 1)
        __builtin_trap();
    return 0;
}
