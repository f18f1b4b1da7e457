// Whatever lies in the place of the save is read or put aside, and what was read survives the next save.
#include "engine/core/log.h"
#include "engine/store/preferences.h"
#include "engine/store/seal.h"

#include <filesystem>
#include <fstream>
#include <unistd.h>

static void readAndSave(const std::string &xml)
{
    const std::string folder = "/dev/shm/fuzz_preference_file" + std::to_string(getpid()),
                      file = folder + "/save";
    std::filesystem::create_directory(folder);
    std::ofstream(file) << xml;
    Preferences store(file);
    if (store.isFallback() != std::filesystem::exists(file + ".damaged") || !store.flush())
        __builtin_trap();
    const Preferences again(file);
    if (again.isFallback() || again.asText("own") != store.asText("own"))
        __builtin_trap();
    std::filesystem::remove_all(folder);
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t *data, size_t size)
{
    const Log::Capture quiet;
    std::string xml(reinterpret_cast<const char *>(data), size);
    readAndSave(xml);
    closeSeal(xml); // or hardly anything would get past the checksum
    readAndSave(xml);
    return 0;
}
