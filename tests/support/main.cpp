#include "engine/store/places.h"
#include "engine/store/preferences.h"

#include <gtest/gtest.h>

#include <filesystem>

// Every test program keeps its saves in a folder of its own.
int main(int count, char **arguments)
{
    testing::InitGoogleTest(&count, arguments);
    char folder[] = "/tmp/game-testXXXXXX";
    if (!mkdtemp(folder))
        return 1;
    Places::useDataFolder(folder);
    const int result = RUN_ALL_TESTS();
    preferences().flush(); // waits for all files
    std::filesystem::remove_all(folder);
    return result;
}
