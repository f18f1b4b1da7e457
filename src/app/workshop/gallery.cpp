#include "app/workshop/gallery.h"
#include "app/workshop/contrast.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/resources.h"
#include "engine/stage/stage.h"
#include "engine/steps/layout_faults.h"
#include "engine/steps/steps.h"
#include "engine/store/places.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "engine/world/camera.h"
#include "framework/core/state.h"
#include "framework/notice/tips_window.h"
#include "shell/language.h"
#include "windows/ui_manager_base.h"

#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <unistd.h>

namespace workshop {
namespace {

// The usual one comes first.
constexpr Vec2 screensInPixels[] = {{1280, 720}, {1024, 768}, {2560, 1080}};
// Without drawing, the last one shows no fault that the one before lacks.
constexpr LanguageType languages[] = {LanguageType::英文, LanguageType::中文, LanguageType::中文繁体};

class Gallery : public Referable {
public:
    Gallery(const std::string &folder, const std::string &stepsFile, bool withPictures);
    bool play(const std::string &stepsFile, const std::function<void()> &startGame);
    void look(const std::string &title = {}); // of its picture, when a step asks for the look

private:
    bool translate();
    void judge() const;
    void draw(const std::string &file) const;
    void blame(std::string fault, Vec2 pixels) const;
    void write(const std::string &line) const;

    std::string folder, notes;
    bool withPictures;
    size_t language = 0;
};

Ref<Gallery> watching;
std::vector<std::string> overlooked;

// --- What the player has before their eyes

const Object *topWindow()
{
    const Ref<UIManagerBase> windows = UIManagerBase::Instances;
    if (!windows)
        return nullptr;
    const Object *popUp = windows->JudgeHavePopUpWindow();
    return popUp ? popUp : windows->JudgeHaveNormalPanel();
}

// A question, or else the top window; a full one shares the screen with the currencies.
std::vector<const Object *> partsInView()
{
    if (TipsWindow::isHaveWindow && TipsWindow::Instance().GameWindow->isShown())
        return {TipsWindow::Instance().GameWindow.get()};
    const Object *window = topWindow();
    if (!window)
        return {};
    const Object *currencies = HubState::ConsumeAndSetting.get();
    if (currencies && currencies->isShown() && !currencies->isBelow(*window) &&
        !isPopUp(parsePanelName(window->name())))
        return {window, currencies};
    return {window};
}

void addState(const Object &object, std::string &state)
{
    state += object.name();
    if (const auto text = object.get<Text>())
        std::ranges::copy_if(text->text(), std::back_inserter(state),
                             [](char c) { return c < '0' || c > '9'; });
    for (const Object *child : object.children())
        if (child->isShown())
            addState(*child, state += '/');
}

// The same for a window that shows the same things, whatever numbers they have.
std::string stateOf(const Object &object)
{
    std::string state;
    addState(object, state);
    return state;
}

// In frames that take no time, so that the game stays where it is.
void layOutFor(Vec2 canvas)
{
    if (Canvas::screenSize() == canvas)
        return;
    Canvas::setScreenSize(canvas);
    Camera::screen = canvas;
    Loop::frame(0);
    Loop::frame(0);
}

std::set<std::string> linesOf(const std::string &file)
{
    std::set<std::string> lines;
    std::ifstream stream(file);
    for (std::string line; std::getline(stream, line);)
        lines.insert(line);
    return lines;
}

void lookNow(const StepWords &given)
{
    Steps::wait(given.size() > 1 ? Steps::number(given[1]) : 0.5f);
    if (!topWindow() || topWindow()->name() != given[0].substr(0, given[0].find('-')))
        throw StepFailed("the top window is " + (topWindow() ? topWindow()->name() : "none"));
    if (watching)
        watching->look(given[0]);
}

const StepWord galleryWords[] = {
    {"look", "WINDOW [SECONDS]", lookNow},
    {"overlook", "TEXT", [](const StepWords &given) { overlooked.push_back(given[0]); }, StepWord::Outside},
};

// --- The gallery

Gallery::Gallery(const std::string &folder, const std::string &stepsFile, bool withPictures)
    : folder(folder), withPictures(withPictures)
{
    std::string name = std::filesystem::proximate(stepsFile);
    std::ranges::replace(name, '/', '-');
    notes = folder + "/notes/" + name + ".txt";
    for (const char *inner : {"/notes", "/met", "/chosen"})
        std::filesystem::create_directories(folder + inner);
    std::ofstream{notes};
    watching = this;
    Steps::playerLooks.listen(*this, [this] { look(); });
}

bool Gallery::play(const std::string &stepsFile, const std::function<void()> &startGame)
{
    const auto start = [&] {
        if (language > 0)
            chooseLanguage(languages[language]);
        startGame();
    };
    bool flawless = playSteps(stepsFile, start, [this] { return translate(); });
    for (const std::string &line : linesOf(notes))
        if (line.starts_with("fault ")) {
            Log::error(line);
            flawless = false;
        }
    return flawless;
}

// Not when there was nothing to see.
bool Gallery::translate()
{
    if (linesOf(notes).empty() || ++language == std::size(languages) - (withPictures ? 0 : 1))
        return false;
    const std::string fresh = Places::dataFolder() + "/translated";
    std::filesystem::remove_all(fresh);
    Places::useDataFolder(fresh);
    return true;
}

void Gallery::look(const std::string &title)
{
    static std::set<std::string> judged;
    const auto parts = partsInView();
    if (parts.empty() || (!judged.insert(stateOf(*parts[0])).second && title.empty()))
        return;
    std::string file; // none: it has its picture already
    if (parts[0] == topWindow()) {
        const std::string &window = parts[0]->name();
        write("shown " + window);
        file = folder + (title.empty() ? "/met/" + window : "/chosen/" + title) + ".png";
        if (language > 0 || (title.empty() && std::filesystem::exists(file)))
            file.clear();
    }
    if (withPictures)
        draw(file);
    judge();
}

// A fault is named for the first screen that has it.
void Gallery::blame(std::string fault, Vec2 pixels) const
{
    static std::set<std::string> known;
    std::ranges::replace(fault, '\n', ' ');
    const auto isMeant = [&](const std::string &text) { return fault.find(text) != fault.npos; };
    if (known.insert(fault).second && std::ranges::none_of(overlooked, isMeant))
        write(fmt::format("fault {} ({} x {})", fault, pixels.x, pixels.y));
}

void Gallery::judge() const
{
    const Vec2 before = Canvas::screenSize();
    for (const Vec2 pixels : screensInPixels) {
        layOutFor(pixels / std::min(pixels.x / Screen::ReferenceSize.x, pixels.y / Screen::ReferenceSize.y));
        for (const std::string &fault : layoutFaults(partsInView()))
            blame(fault, pixels);
    }
    layOutFor(before);
}

// Other files are played meanwhile, and may meet the same window.
void Gallery::draw(const std::string &file) const
{
    Screen screen;
    const Vec2 before = Canvas::screenSize();
    layOutFor(screen.size());
    Stage stage(screen);
    stage.draw();
    screen.show();
    const std::string unfinished = file + std::to_string(getpid());
    if (!file.empty() && screen.picture().save(unfinished))
        std::filesystem::rename(unfinished, file);
    for (const std::string &fault : paleTexts(partsInView(), stage, screen))
        blame(fault, screensInPixels[0]);
    layOutFor(before);
}

void Gallery::write(const std::string &line) const
{
    std::ofstream(notes, std::ios::app) << line << '\n';
}

} // namespace

bool playForGallery(const std::string &stepsFile, const std::function<void()> &startGame,
                    const std::string &folder, bool withPictures)
{
    return Gallery(folder, stepsFile, withPictures).play(stepsFile, startGame);
}

std::string listOfWindows()
{
    std::string list;
    for (const PanelName window : allPanelNames())
        if (const std::string name(toText(window));
            Resources::has("windows/" + name) || ClassInfo::find(name))
            list += name + "\n";
    return list;
}

} // namespace workshop
