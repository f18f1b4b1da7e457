/*
 * Merges two folder trees into a third one of symbolic links, descending only where both have a
 * folder of the same name.
 */
#pragma once

#include <filesystem>

namespace fs = std::filesystem;

// Links to what both folders hold; the upper one's file wins.
inline void layOver(const fs::path &upper, const fs::path &lower, const fs::path &both)
{
    fs::create_directories(both);
    // Absolute, since a relative link would be resolved from its own folder. The upper folder
    // comes first, so its names are taken already when the lower one's turn comes.
    for (const fs::path &folder : {fs::absolute(upper), fs::absolute(lower)})
        for (const auto &entry : fs::directory_iterator(folder)) {
            const fs::path name = entry.path().filename();
            if (fs::exists(both / name))
                continue;
            if (entry.is_directory() && fs::is_directory(upper / name) && fs::is_directory(lower / name))
                layOver(upper / name, lower / name, both / name);
            else
                fs::create_symlink(entry.path(), both / name);
        }
}
