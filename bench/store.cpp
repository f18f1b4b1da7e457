// One changed entry, durable on the disk, in stores of three sizes. Writes below the current folder.
#include "bench.h"

#include "engine/store/preferences.h"

#include <cstdlib>
#include <filesystem>

static void store()
{
    // mkdtemp writes the folder's real name over the six X, so this has to be an array of its own
    // and not a pointer to a literal.
    char folder[] = "bench-storeXXXXXX";
    if (!mkdtemp(folder))
        std::exit(1);
    for (int size : {1, 64, 1024}) {
        Preferences preferences(std::string(folder) + "/" + std::to_string(size) + ".xml");
        // Entries of 1000 characters each, so that their number is roughly the store's size in
        // KiB.
        for (int i = 0; i < size; ++i)
            preferences.setString("entry" + std::to_string(i), std::string(1000, 'x'));
        std::vector<double> times;
        for (int i = 0; i < 100; ++i)
            times.push_back(milliseconds([&] {
                // The value differs from that of the round before, so each flush has a change to
                // write.
                preferences.setInt("changed", i);
                if (!preferences.flush())
                    std::exit(1);
            }));
        report("store_" + std::to_string(size) + "KiB", median(times), "ms");
    }
    std::filesystem::remove_all(folder);
}
static const Workload entry("store", store);
