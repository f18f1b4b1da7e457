#pragma once

#include <string>

// Where the game keeps what is the player's: "$XDG_DATA_HOME/lantern-isles", unless the run names another
// folder. Each function makes the folder that it names. Only one game at a time can use a data folder.
namespace Places {
void useDataFolder(const std::string &folder); // before anything is read

const std::string &dataFolder();
std::string preferencesFile();
std::string privateFolder();                    // files of the app itself
std::string ownFolder(const std::string &path); // and one in there, never a link to some other folder
} // namespace Places
