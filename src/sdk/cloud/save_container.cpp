/*
 * Joins the files of a save into one string and takes them apart again. A text header gives the
 * offset of the data, the number of files, and a size and key for each; the contents follow back
 * to back. With nothing between them, a file is found only by adding up the sizes before it, so
 * header lines and contents must keep the same order. A container that fails a check gives no
 * files at all.
 */
#include "sdk/cloud/save_container.h"
#include "engine/core/log.h"
#include "engine/text/delimited.h"
#include "sdk/common/blanks.h"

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
    // The fixed width lets the offset count its own line before its digits are known. A single
    // game_archive of 2048 bytes makes a header of 43 bytes, so its data begins at 16 + 43 = 59.
    std::string offset = toText(offsetWidth + header.size());
    offset.resize(offsetWidth, '-');
    return offset + header + data;
}

// Keys name files on the player's device.
static bool isKey(const std::string &text)
{
    return !text.empty() && text != "." && text != ".." && text.find_first_of("/\\") == std::string::npos;
}

// Lines end with LF, CR LF or CR.
static std::optional<std::string> takeHeaderLine(std::string_view &rest)
{
    const size_t end = rest.find_first_of("\r\n");
    if (end == rest.npos)
        return {};
    const std::string line(rest.substr(0, end));
    // CR LF has to go as one ending, or its LF would be taken for an empty next line.
    rest.remove_prefix(end + (rest.substr(end).starts_with("\r\n") ? 2 : 1));
    return line;
}

std::optional<SavedFiles> unZipFile(const std::string &container)
{
    const auto refuse = [](const std::string &why) { return Log::info(why), std::nullopt; };
    std::string_view header = container;
    const auto offsetLine = takeHeaderLine(header), countLine = takeHeaderLine(header);
    if (!offsetLine)
        return refuse("ReadLine 1 error");
    const std::string digits = withoutBlanks(*offsetLine, "-");
    const int offset = toInt(digits).value_or(0);
    if (offset <= 0)
        return refuse("seekPos <= 0 " + digits.substr(0, offsetWidth));
    if (!countLine)
        return refuse("ReadLine 2 error");
    const int count = toInt(*countLine).value_or(0);
    if (count <= 0)
        return refuse("total <= 1");

    SavedFiles files;
    // The contents are found by the offset alone. The line of digits that zipFile puts after the
    // list is not read, as the loop takes just count lines.
    size_t from = size_t(offset);
    for (int i = 0; i < count; ++i) {
        const auto line = takeHeaderLine(header);
        if (!line)
            return refuse("ReadLine 3 error");
        const std::vector<std::string> pieces = split(*line, "|||");
        if (pieces.size() < 2)
            return refuse("strs slipt 3 error " + line->substr(0, 80));
        const int size = toInt(pieces[0]).value_or(0);
        const std::string key = withoutBlanks(pieces[1]);
        // An offset beyond the container fails here too, even for an empty file, so substr below
        // cannot throw.
        if (!isKey(key) || size < 0 || from + size_t(size) > container.size())
            return refuse("no file of that name or size");
        // If a key comes twice, the later content stays.
        files[key] = container.substr(from, size_t(size));
        Log::info(key + " => " + toText(size) + " bytes");
        from += size_t(size);
    }
    return files;
}
