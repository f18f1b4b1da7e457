#include "engine/store/places.h"
#include "engine/store/preferences.h"

#include <gtest/gtest.h>

#include <filesystem>

// Every test program keeps its saves and other files in a folder of its own, since many run at once.
int main(int count, char **arguments)
{
    testing::InitGoogleTest(&count, arguments);
    char folder[] = "/tmp/game-testXXXXXX";
    if (!mkdtemp(folder))
        return 1;
    setenv("TEST_TMPDIR", folder, 1); // testing::TempDir()
    Places::useDataFolder(folder + std::string("/saves"));
    const int result = RUN_ALL_TESTS();
    preferences().flush(); // waits for all files
    std::filesystem::remove_all(folder);
    return result;
}
