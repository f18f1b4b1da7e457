/*
 * Drives a frame: sets the clocks, runs the functions registered for each phase, phase by phase,
 * and lets Stepping end the frame. Static Turn objects do the registering. post() and postAfter()
 * queue actions under one lock, and a turn in the Input phase runs at most one of them a frame.
 */
#include "engine/core/loop.h"
#include "engine/core/hold.h"
#include "engine/core/mistakes.h"
#include "engine/core/scene.h"
#include "engine/core/stepping.h"
#include "engine/core/time.h"
#include <algorithm>
#include <deque>
#include <mutex>

static std::vector<void (*)()> &turnsOf(int phase)
{
    // Local to the function, so that it exists however early a static Turn in another file
    // registers; their order across files is not fixed.
    static std::vector<void (*)()> turns[Loop::Phases];
    return turns[phase];
}

Loop::Turn::Turn(Phase phase, void (*run)())
{
    turnsOf(phase).push_back(run);
}

static const Loop::Turn firstFrames(Loop::Steps, [] {
    Stepping::firstFrames();
    Stepping::frames();
});
static const Loop::Turn lateFrames(Loop::LateSteps, Stepping::lateFrames);

void Loop::frame(float seconds, float most)
{
    Time::unscaledDelta = seconds;
    // Capped before it is scaled: 0.5 seconds with at most 0.1 and a scale of 2 give 0.2.
    Time::delta = TimeHold::any() ? 0 : std::min(seconds, most) * Time::scale;
    Time::sinceStart += seconds;
    Time::game += Time::delta;
    Time::physicsSteps += Time::delta > 0;
    ++Time::frame;
    for (int phase = 0; phase < Phases; ++phase)
        for (auto *run : turnsOf(phase))
            run();
    Stepping::endFrame();
}

static void tellAll(void (*tell)(Component &))
{
    for (Component *component : Scene::findAll<Component>())
        guarded(*component, [&] { tell(*component); });
}

void Loop::pause(bool paused)
{
    if (paused)
        tellAll([](Component &component) { component.appPaused(true); });
    else
        tellAll([](Component &component) { component.appPaused(false); });
}

void Loop::quit()
{
    // Cleared before anyone is told, so a second quit, even from appQuit(), tells nobody again.
    if (std::exchange(running, false))
        tellAll([](Component &component) { component.appQuit(); });
}

// --- Actions from other threads, or for later

namespace {
struct Later {
    double when;
    std::function<void()> action;
};
}

static std::mutex guard;
static std::deque<Later> posted;
static std::vector<Later> delayed;

void Loop::post(std::function<void()> action)
{
    const std::lock_guard lock(guard);
    posted.push_back({0, std::move(action)});
}

void Loop::postAfter(double seconds, std::function<void()> action)
{
    const std::lock_guard lock(guard);
    const Later later{Time::sinceStart + seconds, std::move(action)};
    // Keeps the list sorted by time; actions due at the same moment stay in the order they came.
    const auto behind = std::upper_bound(delayed.begin(), delayed.end(), later,
                                         [](const Later &a, const Later &b) { return a.when < b.when; });
    delayed.insert(behind, later);
}

static void runOnePosted()
{
    std::function<void()> action;
    {
        const std::lock_guard lock(guard);
        while (!delayed.empty() && delayed.front().when <= Time::sinceStart) {
            posted.push_back(std::move(delayed.front()));
            delayed.erase(delayed.begin());
        }
        if (posted.empty())
            return;
        // Taken out under the lock but run without it: an action that posts another would
        // otherwise lock a mutex its own thread holds.
        action = std::move(posted.front().action);
        posted.pop_front();
    }
    try {
        action();
    } catch (const std::exception &error) {
        Mistakes::report(std::string("a posted action failed: ") + error.what());
    }
}
static const Loop::Turn onePosted(Loop::Input, runOnePosted);
