#include "engine/core/shipped_file.h"
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

// In one piece: hundreds are read at the start, and nobody changes them meanwhile.
std::optional<std::string> readShippedFile(const std::string &path)
{
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0)
        return {};
    struct stat about = {};
    fstat(file, &about);
    std::string content(size_t(about.st_size), '\0');
    const ssize_t got = read(file, content.data(), content.size());
    close(file);
    if (got < 0)
        return {};
    content.resize(size_t(got));
    return content;
}
