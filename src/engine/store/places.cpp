#include "engine/store/places.h"

#include "engine/core/log.h"
#include "engine/store/files.h"

#include <cerrno>
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <pwd.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

static std::string chosenFolder;

static std::string standardFolder()
{
    // The XDG rules: a relative path counts as unset.
    const char *data = std::getenv("XDG_DATA_HOME");
    if (data && data[0] == '/')
        return std::string(data) + "/lantern-isles";
    const char *home = std::getenv("HOME");
    const passwd *user = home ? nullptr : getpwuid(getuid());
    return std::string(home ? home : user ? user->pw_dir : ".") + "/.local/share/lantern-isles";
}

// Two games would write over each other's saves, so the second one ends here. The lock ends with the process
// and those that it forks.
static void lockFolder(const std::string &folder)
{
    static int lock = -1;
    if (lock >= 0)
        close(lock);
    lock = openToWrite(folder + "/lock", O_RDWR);
    if (lock < 0 || flock(lock, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK)
        return;
    Log::error("the game is already running with the saves in " + folder);
    std::exit(1);
}

void Places::useDataFolder(const std::string &folder)
{
    chosenFolder = std::filesystem::absolute(folder).lexically_normal().string();
    std::error_code error;
    std::filesystem::create_directories(chosenFolder, error);
    if (error) {
        Log::error("cannot make the folder for the saves, " + chosenFolder + ": " + error.message() +
                   "; --data names another one");
        std::exit(1);
    }
    lockFolder(chosenFolder);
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

std::string Places::ownFolder(const std::string &path)
{
    if (std::error_code unknown; std::filesystem::is_symlink(path, unknown))
        unlink(path.c_str());
    mkdir(path.c_str(), 0700); // if that fails, so does writing into it
    return path;
}

std::string Places::privateFolder()
{
    return ownFolder(dataFolder() + "/files");
}
