#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/store/places.h"
#include "engine/text/numbers.h"

#include <cstdlib>
#include <filesystem>
#include <unistd.h>

struct Options {
    std::string data, picture, steps;
    int frames = -1;
    bool display = true;
};

// Nothing when they make no sense; the log tells which.
static std::optional<Options> readOptions(int count, char **arguments)
{
    Options options;
    const std::map<std::string_view, std::string *> files = {
        {"--data", &options.data}, {"--picture", &options.picture}, {"--steps", &options.steps}};
    for (int i = 1; i < count; ++i) {
        const std::string_view option = arguments[i];
        const char *value = i + 1 < count ? arguments[i + 1] : nullptr;
        if (option == "--no-display") {
            options.display = false;
        } else if (const auto file = files.find(option); file != files.end() && value) {
            *file->second = std::filesystem::absolute(value);
            ++i;
        } else if (option == "--frames" && value && toInt(value).value_or(-1) >= 0) {
            options.frames = *toInt(value);
            ++i;
        } else {
            Log::error("what is " + std::string(option) + "? ./run --help lists the options");
            return {};
        }
    }
    return options;
}

int main(int count, char **arguments)
{
    const std::optional<Options> options = readOptions(count, arguments);
    if (!options)
        return 1;
    if (chdir(GAME_FOLDER) != 0) {
        Log::error("the game's folder " GAME_FOLDER " is gone");
        return 1;
    }
    if (!options->data.empty())
        Places::useDataFolder(options->data);
    for (int frame = 0; Loop::running && frame != options->frames; ++frame)
        Loop::frame(1.f / 60);
}
