// "monkey SEED TAPS": a player without any sense, on a bad day of the network. It presses, drags, types and
// goes back at random, most of all where it has seldom been, and fails as soon as the game is not sound any
// more. With "one-run" it never restarts the game, and tells how much memory each tenth of the run has held;
// a long run fails when that grows.
#include "app/workshop/monkey/footprint.h"
#include "app/workshop/monkey/memory.h"
#include "app/workshop/monkey/secrets.h"
#include "app/workshop/monkey/sights.h"
#include "data/save/m_player_prefs.h"
#include "data/save/save_data_manager.h"
#include "data/tables/data_manager.h"
#include "engine/core/draws.h"
#include "engine/core/loop.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/stage/stage.h"
#include "engine/steps/finding.h"
#include "engine/steps/steps.h"
#include "engine/text/dates.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/input_field.h"
#include "framework/battle/game_manager.h"
#include "framework/core/state.h"
#include "framework/notice/tips_window.h"
#include "sdk/common/open_requests.h"
#include "shell/hub/scene_changes.h"
#include "stand_in/device/android.h"
#include "stand_in/device/methods.h"
#include "stand_in/device/store_deliveries.h"
#include "windows/kept_windows.h"
#include "windows/ui_manager_base.h"

#include <fmt/format.h>

namespace workshop::monkey {
namespace {

// Deeds away from the main menu, after which it wants to go back there; and after which it must have got
// there.
constexpr int homesickAfter = 400, lostAfter = 1500;

// Taps. In a shorter run, the second tenth has not yet seen most of the game.
constexpr int longRun = 200'000;

// --- What it sees

// The top window, and whether a question lies above it.
std::string screenNow()
{
    const Ref<UIManagerBase> windows = UIManagerBase::Instances;
    const Object *window = windows ? windows->JudgeHavePopUpWindow() : nullptr;
    if (windows && !window)
        window = windows->JudgeHaveNormalPanel();
    return (window ? window->name() : "-") + (TipsWindow::isHaveWindow ? "?" : "");
}

// The trial of a hero has no end.
bool isFighting()
{
    return HubState::isInGame && HubState::gameType != GameType::SkillShow &&
           GameManager::Instance().gamestate == GameState::GameRun;
}

// The cells of a list are one control, and the buttons of a question are others for each window that asks.
std::string controlName(const Object &control)
{
    std::string name = TipsWindow::isHaveWindow ? screenNow() : "";
    for (const Object *above = &control; above->parent(); above = above->parent())
        name.insert(0, '/' + above->name());
    std::erase_if(name, [](char c) { return c >= '0' && c <= '9'; });
    return name;
}

// Names are long, and there are thousands of controls.
size_t hashOf(const std::string &name)
{
    return std::hash<std::string>()(name);
}

bool answersLater(const std::string &name)
{
    return std::ranges::any_of(stand_in::androidClasses(), [&](const stand_in::AndroidClass &in) {
        const stand_in::AndroidMethod *method = in.find(name);
        return method && method->to != stand_in::AnswerTo::Caller && method->to != stand_in::AnswerTo::Quit;
    });
}

std::string written(Vec2 spot)
{
    return fmt::format("{:.0f},{:.0f}", spot.x, spot.y);
}

// --- The monkey

class Monkey {
public:
    Monkey(int seed, bool restarts)
        : memory(Memory::recall(seed)), watch(memory.runs % 4 == 3), restarts(restarts)
    {
    }

    void play(int taps);

private:
    struct Control {
        Object *object;
        size_t kind; // the hash of its name
        float appeal = 0;
        Vec2 spot = {};
    };

    void beginRun();
    void act();
    void measureAtRest(size_t tenth);
    void report() const;

    // Deeds
    void press();
    void pressAnywhere();
    void drag();
    void goBack();
    void strikeKey();
    void type(const InputField &field);
    void openHiddenWindow();
    void idle();
    void look();
    void endFight();
    void spoilAnswers();
    void spoil(const char *way, const std::string &method);
    void mendAnswers();
    void passMidnight();
    void restart();
    void compareWindows();

    std::vector<Control> controls();
    std::optional<Control> choose(); // one that a finger can reach
    void awaitWayOn();
    float appealOf(size_t control);
    Vec2 anySpot();
    void step(const std::string &line, const std::string &remark = {});
    void tap(const std::string &line, const std::string &remark = {});

    Memory memory;
    Watch watch;
    const bool restarts;
    std::string screen, firstDay;
    int deedsAway = 0;
    std::vector<std::string> spoilt; // methods of the device
    Footprint footprint;
};

void Monkey::play(int taps)
{
    beginRun();
    while (memory.taps < taps) {
        screen = screenNow();
        act();
        watch.check();
        if (!Loop::running)
            restart();
        if (++deedsAway > lostAfter)
            throw StepFailed("no way leads on from " + screen);
        if (!restarts && memory.taps < taps && memory.oneIn(20))
            measureAtRest(size_t(int64_t(memory.taps) * 10 / taps));
    }
    mendAnswers();
    expectFaithfulRecords();
    report();
    if (!restarts && taps >= longRun && footprint.hasGrown())
        throw StepFailed("the last tenth holds over 5 % more memory than the second");
}

void Monkey::beginRun()
{
    Draws::seed(memory.dice);
    firstDay = MPlayerPrefs::GetString("TodayDate");
    watch.check();
    mendAnswers();
    if (memory.runs++ == 0)
        return;
    const bool compares = !memory.sights.empty();
    if (memory.oneIn(8) && !compares) // what the publisher leaves unanswered now, videos, is away for the run
        spoil("fail {}", "*");
    Steps::play("within 30 shown Cover");
    if (!memory.holdings.empty() && memory.day == MPlayerPrefs::GetString("TodayDate"))
        expectHoldings(memory.holdings);
    if (!compares)
        return;
    Steps::play("menu");
    expectSights(std::exchange(memory.sights, {}));
    Steps::play("tutorials");
}

void Monkey::act()
{
    struct Habit {
        int weight, whenHomesick;
        void (Monkey::*deed)();
    };
    static constexpr Habit habits[] = {
        {8000, 500, &Monkey::press},    {500, 20, &Monkey::pressAnywhere}, {600, 10, &Monkey::drag},
        {250, 400, &Monkey::goBack},    {400, 0, &Monkey::strikeKey},      {100, 50, &Monkey::idle},
        {80, 0, &Monkey::spoilAnswers}, {40, 20, &Monkey::mendAnswers},    {10, 0, &Monkey::passMidnight},
        {4, 0, &Monkey::restart},       {200, 10, &Monkey::look},          {30, 0, &Monkey::compareWindows},
    };
    if (isFighting() && memory.oneIn(15))
        return endFight();
    if (const InputField *field = EventSystem::typing(); field && !memory.oneIn(3))
        return type(*field);

    if (screen == "MainPanel" && memory.oneIn(5)) // most of the town lies off the screen
        return drag();
    if (screen == "MainPanel" && memory.oneIn(40))
        return openHiddenWindow();

    const auto weight = deedsAway > homesickAfter ? &Habit::whenHomesick : &Habit::weight;
    size_t all = 0;
    for (const Habit &habit : habits)
        all += size_t(habit.*weight);
    int drawn = memory.below(all);
    for (const Habit &habit : habits)
        if ((drawn -= habit.*weight) < 0)
            return (this->*habit.deed)();
}

// At the main menu, without what is kept of closed windows: that swings with those which came last.
void Monkey::measureAtRest(size_t tenth)
{
    if (screenNow() != "MainPanel" || GameManager::Instance().isLoading)
        return;
    dropClosedWindows();
    SceneChanges::ClearPrePanel();
    Steps::runFrames(1);
    Resources::unloadUnused();
    footprint.measure(tenth);
}

void Monkey::step(const std::string &line, const std::string &remark)
{
    Steps::leaveTrail(fmt::format("{} in {}: {} {}", memory.taps, screen, line, remark));
    Steps::play("within 0 " + line);
}

// Mostly it lets the screen settle afterwards; but a quarter of its taps come in the middle of something.
void Monkey::tap(const std::string &line, const std::string &remark)
{
    ++memory.taps;
    Memory::Screen &place = memory.screens[hashOf(screen)];
    place.name = screen;
    if (++place.taps == 1) // not lost, while it still comes to new places
        deedsAway = std::min(deedsAway, homesickAfter + 1);
    step(line, remark);
    Steps::runFrames(memory.oneIn(4) ? 0 : 12 + memory.below(12));
}

// --- Fingers and keys

// What was seldom pressed, and leads to where it has seldom been.
float Monkey::appealOf(size_t control)
{
    const auto known = memory.controls.find(control);
    if (known == memory.controls.end() || deedsAway > homesickAfter)
        return 1;
    const auto tapsOn = [&](size_t place) {
        const auto found = memory.screens.find(place);
        return found == memory.screens.end() ? 1.f : 1.f + float(found->second.taps);
    };
    const float lure = tapsOn(hashOf(screen)) / tapsOn(known->second.leadsTo);
    return std::clamp(lure, 0.1f, 10.f) / (1.f + float(known->second.presses));
}

// In an order by chance, in which those with more appeal tend to come first.
std::vector<Monkey::Control> Monkey::controls()
{
    std::vector<Control> all;
    std::map<size_t, int> namesakes;
    for (const PointerTarget *target : Scene::findAll<PointerTarget>())
        if (target->isShown() && (target->takes(Pointer::Click) || target->takes(Pointer::Down)))
            ++namesakes[all.emplace_back(&target->object(), hashOf(controlName(target->object()))).kind];
    for (Control &control : all) {
        const float appeal = appealOf(control.kind) / std::sqrt(float(namesakes[control.kind]));
        control.appeal = std::log(1 - memory.unit()) / appeal;
    }
    std::ranges::stable_sort(all, std::greater(), &Control::appeal);
    return all;
}

std::optional<Monkey::Control> Monkey::choose()
{
    for (Control &control : controls())
        try {
            control.spot = Steps::spotToPress(*control.object);
            return control;
        } catch (const StepFailed &) { // it is covered, or does not answer
        }
    return {};
}

// Longer than the game waits for any answer.
void Monkey::awaitWayOn()
{
    constexpr int patience = 150; // seconds
    Steps::leaveTrail("nothing can be pressed");
    for (int waited = 0; waited < patience; ++waited) {
        Steps::wait(1);
        if (choose())
            return;
        if (waited % 30 == 2)
            pressAnywhere(); // a boss's entrance waits for that
        if (waited == patience / 2)
            goBack();
    }
    const Object *cover = EventSystem::objectAt({});
    throw StepFailed("no way leads on from " + screenNow() + (cover ? ", below " + cover->path() : ""));
}

void Monkey::press()
{
    const std::optional<Control> control = choose();
    if (!control)
        return memory.oneIn(4) ? awaitWayOn() : Steps::wait(0.3f);
    if (controlName(*control->object).find("/MainPanel/") != std::string::npos)
        deedsAway = 0;
    Memory::Control &pressed = memory.controls[control->kind];
    ++pressed.presses;
    const std::string line = "tap " + written(control->spot);
    tap(line + (memory.oneIn(100) ? " 1.5" : ""), control->object->path());
    pressed.leadsTo = hashOf(screenNow());
    if (!Loop::running)
        pressed.presses += 100; // a start takes as long as some hundred taps
    if (memory.oneIn(15))
        tap(line, "again");
}

Vec2 Monkey::anySpot()
{
    return {memory.unit() * Canvas::screenSize().x, memory.unit() * Canvas::screenSize().y};
}

void Monkey::pressAnywhere()
{
    tap("tap " + written(anySpot()));
}

void Monkey::drag()
{
    const Vec2 from = anySpot(), to = anySpot();
    tap("drag " + written(from) + ' ' + written(to));
}

void Monkey::goBack()
{
    tap("key Back");
}

void Monkey::strikeKey()
{
    static constexpr const char *keys[] = {"Enter", "Enter", "Space",    "Tab", "Up",    "Down",
                                           "Left",  "Right", "PageDown", "End", "W 0.5", "A",
                                           "D 1",   "J",     "K",        "1",   "2",     "Backspace"};
    tap(std::string("key ") + memory.anyOf(keys));
}

void Monkey::type(const InputField &field)
{
    static constexpr const char *texts[] = {
        "Momo",
        "WELCOME",
        "灯笼岛",
        "7",
        "0",
        "-1",
        "99999999999",
        " ",
        "a_b+c;d:e,f?g|h=i#j",
        "{0} {} %s \\",
        "\"'",
        "<b><color=red>x",
        "[#1]😀",
        "Pneumonoultramicroscopicsilicovolcanoconiosis and then some more"};
    const Field &secret = *field.commonFields().find("secret");
    const std::string text =
        *static_cast<const bool *>(secret.in(&field)) ? typedPassword : memory.anyOf(texts);
    Steps::leaveTrail("types " + text);
    EventSystem::handle({.kind = InputEvent::Kind::Text, .text = text});
    if (memory.oneIn(2))
        tap("key Enter");
}

// --- What happens around the player

// Those to which no button leads, or only on a rare day.
void Monkey::openHiddenWindow()
{
    using enum PanelName;
    static constexpr PanelName windows[] = {ActivityChargeRebate_Window,
                                            ActivityHonourBattle_Window,
                                            ActivityKavro_Window,
                                            AdsEnergy_Window,
                                            Brakkon_Window,
                                            CardEffect_Window,
                                            CardSell_Window,
                                            FaceBookGroup_Window,
                                            GorthiaGift_Window,
                                            HomeTaskFail_Window,
                                            IOSLegendMemberGift_Window,
                                            InfinityChallenge_Window,
                                            KavroGift_Window,
                                            MakeSureLevelUp_Window,
                                            MembersGift_Window,
                                            MonthCardGift_Window,
                                            NewSelectRoleAdGift_Window,
                                            NoKavro_Window,
                                            Orinth_Window,
                                            ReName_Window,
                                            SelectModel_Window,
                                            SignInSevenDay_Window,
                                            SignPebble_Window,
                                            SixtyYuanGift_Window,
                                            UpgradeSkinFailPanel_Window,
                                            VIP2Tip_Window,
                                            Velmir2_Window,
                                            VipThree_Window,
                                            VipTwo_Window,
                                            WChargingPanel,
                                            WorldBossChallenge_Window,
                                            XendrelGift_Window};
    if (TutorialState::TutorialPlaying || GameManager::Instance().isLoading || deedsAway > 3)
        return;
    const PanelName window = memory.anyOf(windows);
    Steps::leaveTrail(fmt::format("{} is opened", toText(window)));
    UIManagerBase::Instances->OpenPanel(window);
}

void Monkey::idle()
{
    step(memory.oneIn(10) ? "wait 12" : "wait 2");
}

// On screens of all sizes, so that the painter's caches run over. A run that tells its memory leaves them
// empty: they fill and empty by turns.
void Monkey::look()
{
    if (!restarts)
        return;
    const int unit = 20 + memory.below(100);
    Steps::leaveTrail(fmt::format("looks at {} on {} rows", screen, 9 * unit));
    Screen display(16 * unit, 9 * unit);
    Stage stage(display);
    stage.draw();
    display.show();
}

void Monkey::endFight()
{
    try {
        step(memory.oneIn(4) ? "lose" : "win");
        ++memory.fights;
    } catch (const StepFailed &) { // it has ended by itself
    }
}

// Of what the game has asked lately, since that is what it will ask again.
void Monkey::spoilAnswers()
{
    static constexpr const char *ways[] = {"late {} 0.3", "late {} 3", "late {} 40",
                                           "refuse {}",   "never {}",  "twice {}"};
    if (memory.oneIn(12))
        return step("online no");
    if (memory.oneIn(12))
        return spoil("fail {}", "*");
    std::set<std::string> asked;
    for (const std::string &call : stand_in::Android::ofThisRun().calls)
        asked.insert(call.substr(0, call.find('(')));
    const auto anyAsked = [&] { return *std::next(asked.begin(), memory.below(asked.size())); };
    if (!asked.empty())
        spoil("fail {}", anyAsked());
    std::erase_if(asked, [](const std::string &method) { return !answersLater(method); });
    for (int i = 0; i < 3 && !asked.empty(); ++i) {
        const std::string method = anyAsked();
        spoil(memory.anyOf(ways), method);
    }
}

void Monkey::spoil(const char *way, const std::string &method)
{
    spoilt.push_back(method);
    step("device " + fmt::format(fmt::runtime(way), method));
}

void Monkey::mendAnswers()
{
    if (!spoilt.empty() || !Device::online)
        step("online yes", "and all answers are normal");
    for (const std::string &method : std::exchange(spoilt, {}))
        stand_in::Android::ofThisRun().script("normal " + method);
    if (!restarts)
        stand_in::Android::ofThisRun().script("refuse download"); // a save from the cloud needs a restart
}

// The device sleeps until just before a midnight: tonight's, or one of the next weeks.
void Monkey::passMidnight()
{
    const int days = memory.oneIn(4) ? 1 + memory.below(20) : 1;
    const DateTime midnight = DateTime::fromUnix(Clock::seconds()).date().addDays(days);
    step("pause");
    step("clock \"" + midnight.addSeconds(-1 - memory.below(5)).text() + '"');
    step("resume");
    ++memory.midnights;
}

// The game is ended or killed. What was paid and has not arrived, or has come from the cloud, is new to the
// next run.
void Monkey::restart()
{
    if (!restarts) {
        Loop::running = true;
        return;
    }
    expectFaithfulRecords();
    const bool isSettled =
        DataManager::LoadOver && SaveDataManager::canSave() && !HubState::isTry &&
        stand_in::StoreDeliveries::missing(stand_in::Android::ofThisRun().servers).empty() &&
        OpenRequests::areGoodsSettled();
    if (memory.oneIn(2))
        Loop::quit();
    Steps::leaveTrail(Loop::running ? "the game is killed" : "the game is ended");
    memory.holdings = isSettled ? holdingsNow() : Holdings();
    if (!isSettled || firstDay != MPlayerPrefs::GetString("TodayDate")) // a festival counts one day for a run
        memory.sights.clear();
    memory.day = MPlayerPrefs::GetString("TodayDate");
    watch.check();
    memory.keep();
    throw StepGoesOnInNewRun();
}

// A look at all windows, and a restart: the next run has to show the same.
void Monkey::compareWindows()
{
    if (screen != "MainPanel" || !restarts || TutorialState::TutorialPlaying ||
        GameManager::Instance().isLoading)
        return;
    mendAnswers();
    memory.sights = sightsNow();
    watch.check();
    restart();
}

// --- What it tells

void Monkey::report() const
{
    std::set<std::string> windows;
    for (const auto &[hash, place] : memory.screens)
        if (parsePanelName(place.name) != PanelName::Null)
            windows.insert(fmt::format("{}:{}", place.name, place.taps));
    fmt::print("taps by window: {}\n", fmt::join(windows, " "));
    fmt::print("{} taps, {} windows, {} controls, {} fights, {} midnights, {} runs\n", memory.taps,
               windows.size(), memory.controls.size(), memory.fights, memory.midnights, memory.runs);
    if (!restarts)
        footprint.print();
}

void letLoose(const StepWords &given)
{
    Monkey(int(Steps::number(given[0])), given.size() < 3).play(int(Steps::number(given[1])));
}

// In any file of steps, at the main menu. The device has each of the dates for one run in between.
void restartUnchanged(const StepWords &dates)
{
    Memory memory = Memory::recall(0);
    const size_t run = size_t(memory.runs++);
    if (run == 0) {
        memory.sights = sightsNow();
        memory.day = DateTime::fromUnix(Clock::seconds()).text();
    } else {
        Steps::play("menu");
        if (run > dates.size())
            return expectSights(memory.sights, !dates.empty());
        goRound();
    }
    if (!dates.empty())
        Steps::play("clock \"" + (run < dates.size() ? dates[run] : memory.day) + '"');
    memory.keep();
    throw StepGoesOnInNewRun();
}

const StepWord restartWord("restart-unchanged", "[DATE...]", restartUnchanged);
const StepWord monkeyWord("monkey", "SEED TAPS [one-run]", letLoose);

} // namespace
} // namespace workshop::monkey
