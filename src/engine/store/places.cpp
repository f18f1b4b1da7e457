#include "engine/store/places.h"

#include <cstdlib>
#include <filesystem>

static std::string chosenFolder;

static std::string standardFolder()
{
    // The XDG rules: a relative path counts as unset.
    const char *data = std::getenv("XDG_DATA_HOME");
    if (data && data[0] == '/')
        return std::string(data) + "/lantern-isles";
    const char *home = std::getenv("HOME");
    return std::string(home ? home : ".") + "/.local/share/lantern-isles";
}

void Places::useDataFolder(const std::string &folder)
{
    chosenFolder = std::filesystem::absolute(folder).lexically_normal().string();
    std::filesystem::create_directories(chosenFolder);
}

const std::string &Places::dataFolder()
{
    if (chosenFolder.empty())
        useDataFolder(standardFolder());
    return chosenFolder;
}

std::string Places::preferencesFile()
{
    return dataFolder() + "/preferences.xml";
}

std::string Places::privateFolder()
{
    std::string folder = dataFolder() + "/files";
    std::filesystem::create_directories(folder);
    return folder;
}
