#include "sdk/cloud/save_container.h"
#include "engine/text/delimited.h"
#include <sstream>

static constexpr size_t offsetWidth = 16;

// 71--------------
// 1
// 2048|||game_archive
// 0123456789876543210
std::string zipFile(const SavedFiles &files)
{
    std::string header = '\n' + toText(files.size()) + '\n', data;
    for (const auto &[key, content] : files) {
        header += toText(content.size()) + "|||" + key + '\n';
        data += content;
    }
    header += "0123456789876543210\n";
    std::string offset = toText(offsetWidth + header.size());
    offset.resize(offsetWidth, '-');
    return offset + header + data;
}

// Keys name files on the player's device.
static bool isKey(const std::string &text)
{
    return !text.empty() && text != "." && text != ".." && text.find_first_of("/\\") == std::string::npos;
}

std::optional<SavedFiles> unZipFile(const std::string &container)
{
    std::istringstream lines(container);
    std::string line;
    std::getline(lines, line);
    const int offset = toInt(split(line, "-")[0]).value_or(0);
    std::getline(lines, line);
    const int count = toInt(line).value_or(0);
    if (offset <= 0 || size_t(offset) > container.size() || count <= 0)
        return {};

    SavedFiles files;
    size_t from = size_t(offset);
    for (int i = 0; i < count; ++i) {
        if (!std::getline(lines, line))
            return {};
        const std::vector<std::string> pieces = split(line, "|||");
        const int size = toInt(pieces[0]).value_or(-1);
        if (pieces.size() < 2 || !isKey(pieces[1]) || size < 0 || size_t(size) > container.size() - from)
            return {};
        files[pieces[1]] = container.substr(from, size_t(size));
        from += size_t(size);
    }
    return files;
}
