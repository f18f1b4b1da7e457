#include "app/wiring/wiring.h"
#include "app/workshop/gallery.h"
#include "data/save/save_data_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/load_datas.h"
#include "economy/videos/video_play_manager.h"
#include "engine/build_settings.h"
#include "engine/core/draws.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/mistakes.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/core/stepping.h"
#include "engine/device/device.h"
#include "engine/draw/font.h"
#include "engine/media/audio.h"
#include "engine/media/clip.h"
#include "engine/screen/screen.h"
#include "engine/stage/stage.h"
#include "engine/steps/steps.h"
#include "engine/store/files.h"
#include "engine/store/log_file.h"
#include "engine/store/places.h"
#include "engine/store/preferences.h"
#include "engine/text/numbers.h"
#include "framework/text/language_manager.h"
#include "net/chat/chat_settings.h"
#include "shell/save_notice.h"
#include "stand_in/device/android.h"
#include "stand_in/publisher/calendar.h"

#include <SDL2/SDL_locale.h>
#include <SDL2/SDL_stdinc.h>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <unistd.h>

struct Options {
    std::string data, picture, gallery, judge;
    std::vector<std::string> steps; // files of them
    int frames = -1;                // no end
    bool display = true, listWindows = false;
};

// Nothing when they make no sense; the log tells which.
static std::optional<Options> readOptions(int count, char **arguments)
{
    Options options;
    const std::map<std::string_view, std::string *> paths = {{"--data", &options.data},
                                                             {"--picture", &options.picture},
                                                             {"--gallery", &options.gallery},
                                                             {"--judge", &options.judge}};
    for (int i = 1; i < count; ++i) {
        const std::string_view option = arguments[i];
        const char *value = i + 1 < count ? arguments[i + 1] : "";
        if (option == "--no-display") {
            options.display = false;
        } else if (option == "--windows") {
            options.listWindows = true;
        } else if (option == "--chat" && *value) {
            ChatSettings::ESB_SERVER_ADDR = ChatSettings::ESB_SERVER_ADDR_ABROAD = value;
            ++i;
        } else if (option == "--steps" && *value) {
            options.steps.push_back(std::filesystem::absolute(value));
            ++i;
        } else if (const auto path = paths.find(option); path != paths.end() && *value) {
            *path->second = std::filesystem::absolute(value);
            ++i;
        } else if (option == "--frames" && toInt(value).value_or(-1) >= 0) {
            options.frames = *toInt(value);
            ++i;
        } else {
            Log::error("cannot use " + std::string(option) + ' ' + value +
                       "; ./run --help lists the options");
            return {};
        }
    }
    return options;
}

static void startGame()
{
    if (!preferences().readingTrouble().empty())
        return UnreadableSave::waitAndThen(startGame);
    SaveDataManager::readCipherKey();
    stand_in::Android::ofThisRun(); // from now on the game has an Android side
    Wiring::wireAll();
    Scene::load("first");
}

// Each run of the files is forked off this process, and finds here what all of them would have to read.
static void readAhead(const std::vector<std::string> &files)
{
    std::string steps;
    for (const std::string &file : files)
        steps += readFile(file).value_or("");
    Mistakes::watch(); // a run tells of those that come to light before it
    for (const TableFile *table : TableFile::all())
        table->read();
    LanguageManager::useRows(LanguageConfigType::林岚的表, &DataManager::LanguageXmlConfigdata.all());
    LanguageManager::useRows(LanguageConfigType::UI显示的文字, &DataManager::LanguageCommonConfigdata.all());
    for (const bool bold : {false, true})
        Typeface::standard().advance(U'船', 1, bold); // opens the fonts
    for (const char *tune : {"lanterns", "harbour"})
        SoundClip::named(tune);
    for (const char *path : {"scenes/first", "scenes/start", "scenes/UIScene", "scenes/0-0",
                             "loading/LoadingBG1", "loading/LoadingBG2", "figures/Moss", "figures/Pim",
                             "windows/Cover", "windows/MainPanel", "windows/HerosPanel"})
        Resources::keep(path);
    for (const std::string &window : Resources::in("windows"))
        if (steps.find(window) != steps.npos)
            Resources::keep("windows/" + window);
    Resources::unloadUnused(); // what was only needed to read them
    Stepping::endFrame();
}

// On fresh saves, unless the run names others.
static bool playStepsFile(const std::string &file, const Options &options)
{
    std::string fresh = std::filesystem::temp_directory_path() / "lantern-islesXXXXXX";
    if (!mkdtemp(fresh.data()))
        return false;
    Places::useDataFolder(options.data.empty() ? fresh : options.data);
    VideoPlayManager::isSwitchedOff = true; // until a step asks for videos
    stand_in::Servers::screenAdsAfterDays = stand_in::Servers::never;
    stand_in::Servers::wantsPauses = false;
    stand_in::Servers::firstMoney = 1'000'000; // until a step says what is in the purse
    // A file that sets no clock gets no news: they would depend on the day on which it is played.
    stand_in::hasNews = ('\n' + readFile(file).value_or("")).find("\nclock ") != std::string::npos;
    const bool withPictures = !options.gallery.empty();
    const std::string &folder = withPictures ? options.gallery : options.judge;
    const bool played = folder.empty() ? playSteps(file, startGame)
                                       : workshop::playForGallery(file, startGame, folder, withPictures);
    std::filesystem::remove_all(fresh);
    return played;
}

// Files of steps keep to the machine that the settings describe, whatever theirs is.
static void askMachine()
{
    Device::memory = int((sysconf(_SC_PHYS_PAGES) * (sysconf(_SC_PAGESIZE) >> 10)) >> 10);
    const std::unique_ptr<SDL_Locale, void (*)(void *)> first(SDL_GetPreferredLocales(), SDL_free);
    if (!first || !first->language || std::string_view(first->language).size() != 2) // "C" is none
        return;
    Device::languageCode = first->language;
    Device::countryCode = first->country ? first->country : "";
}

static bool play(const Options &options)
{
    if (!options.data.empty())
        Places::useDataFolder(options.data);
    Draws::seed(uint64_t(std::time(nullptr)));
    const std::unique_ptr<Screen> screen =
        options.display ? openWindow("The Lantern Isles", Places::dataFolder() + "/window")
                        : std::make_unique<Screen>();
    if (!screen)
        return false;
    askMachine();
    const LogFile log; // the terminal only hears why the game can't start, or save
    Stage stage(*screen);
    startGame();
    for (int frame = 0; Loop::running && frame != options.frames; ++frame) {
        options.display ? stage.frame() : Loop::frame(1.f / 60);
        if (frame == 0 && options.display)
            Audio::open(); // the player sees something first
    }
    Audio::close();
    if (options.picture.empty())
        return true;
    stage.draw();
    screen->show();
    return screen->picture().save(options.picture);
}

static bool playAndSave(const Options &options)
{
    bool played = false;
    try {
        played = play(options);
    } catch (const std::exception &error) {
        Log::error(error.what());
    }
    if (finishSaving())
        return played;
    const std::string &unread = preferences().readingTrouble();
    Log::error(unread.empty() ? "the last progress could not be saved in " + Places::dataFolder() + ": " +
                                    writingTrouble()
                              : unread);
    return false;
}

// The options may name places as seen from the folder in which the game was started.
static void startAgain(const std::string &folder, char **arguments)
{
    if (chdir(folder.c_str()) == 0)
        execv("/proc/self/exe", arguments);
    Log::error("the game has to be started by hand");
}

// The build knows the game's folder. If that has been moved since, the program still lies in its build/play.
static bool enterGameFolder()
{
    if (chdir(BuildSettings::gameFolder) == 0)
        return true;
    std::error_code unknown;
    const auto program = std::filesystem::read_symlink("/proc/self/exe", unknown).parent_path();
    LoadDatas::folder = program / "tables";
    return std::filesystem::exists(program / "../../assets", unknown) &&
           chdir((program / "../..").c_str()) == 0;
}

int main(int count, char **arguments)
{
    std::error_code unknown;
    const std::string startedIn = std::filesystem::current_path(unknown);
    const std::optional<Options> options = readOptions(count, arguments);
    if (!options)
        return 1;
    if (!enterGameFolder()) {
        Log::error(std::string("the game's folder is gone: ") + BuildSettings::gameFolder);
        return 1;
    }
    if (options->listWindows)
        return std::fputs(workshop::listOfWindows().c_str(), stdout) < 0;
    if (!options->steps.empty()) {
        readAhead(options->steps);
        bool played = true;
        for (const std::string &file : options->steps)
            played = playStepsFile(file, *options) && played;
        std::fflush(nullptr);
        _exit(played ? 0 : 1); // without tidying up what was read ahead
    }
    const bool done = playAndSave(*options);
    if (done && stand_in::Android::isToStartAgain)
        startAgain(startedIn, arguments);
    return done ? 0 : 1;
}
