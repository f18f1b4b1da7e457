/*
 * Runs coroutines that pause until a condition holds. start() wraps a routine in a run and steps
 * it at once to its first wait; stepRoutines() then asks the waiting runs each frame and resumes
 * those that are due. A run keeps a stack, since a routine may wait for another, and the innermost
 * is the one resumed. The list here owns the runs, while a RunningRoutine only watches one through
 * a weak pointer.
 */
#include "engine/core/routine.h"
#include "engine/core/component.h"
#include "engine/core/loop.h"
#include "engine/core/object.h"
#include "engine/core/stepping.h"
#include "engine/core/time.h"
#include <algorithm>

// A started routine with those that it waits for, the innermost last.
struct RoutineRun {
    Ref<Component> owner;
    std::vector<Routine> stack;
    std::function<bool()> holds; // what it waits for
    int waitsSince = 0;          // frame
    bool stepping = false, stopped = false;

    // A wait that began in frame 10 is not asked before frame 11, even if its condition holds
    // already.
    bool due() const { return waitsSince < Time::frame && holds(); }
    void push(Routine routine)
    {
        routine.handle.promise().run = this;
        stack.push_back(std::move(routine));
    }
    void step();
    void unwind() // the innermost first: it may refer to what the outer ones hold
    {
        while (!stack.empty())
            stack.pop_back();
    }
    void stop() // the running step goes on; its frames are freed after it
    {
        stopped = true;
        if (!stepping)
            unwind();
    }
};

static std::vector<std::shared_ptr<RoutineRun>> runs;

// Goes on to the next wait.
void RoutineRun::step()
{
    // Emptied first, so that finding no condition after the loop means that the routine has ended
    // or thrown.
    holds = nullptr;
    stepping = true;
    guarded(*owner, [this] {
        while (!stack.empty() && !holds) {
            // A resumed routine may push one that it waits for, and the loop then starts that one
            // in the same frame. One that is through is popped, and the loop goes on with the one
            // that waited for it.
            const size_t depth = stack.size();
            const auto handle = stack.back().handle;
            handle.resume();
            if (handle.done() && stack.size() == depth)
                stack.pop_back();
            if (stopped)
                break;
        }
    });
    stepping = false;
    // After an exception there is no condition either, so the whole stack goes: an outer routine
    // doesn't get to catch what an inner one throws.
    if (stopped || !holds)
        unwind();
}

void until::await_suspend(Routine::Handle handle)
{
    RoutineRun &run = *handle.promise().run;
    run.holds = std::move(holds);
    run.waitsSince = Time::frame;
}

bool Routine::promise_type::Inner::await_suspend(Handle outer)
{
    outer.promise().run->push(std::move(routine));
    return true;
}

until nextFrame()
{
    return until([] { return true; });
}

until seconds(float time)
{
    // The end is fixed when the wait is made: seconds(2) at game time 5 holds from 7 on.
    return until([end = Time::game + time] { return Time::game >= end; });
}

until unscaledSeconds(float time)
{
    return until([end = Time::sinceStart + time] { return Time::sinceStart >= end; });
}

until physicsStep()
{
    return until([step = Time::physicsSteps] { return Time::physicsSteps > step; });
}

void RunningRoutine::stop()
{
    if (const auto found = run.lock())
        found->stop();
}

RunningRoutine::operator bool() const
{
    const auto found = run.lock();
    return found && !found->stopped && (found->stepping || !found->stack.empty());
}

RunningRoutine Component::start(Routine routine)
{
    RunningRoutine running;
    if (ended || !owner->isShown())
        return running;
    auto run = std::make_shared<RoutineRun>();
    run->owner = this;
    run->push(std::move(routine));
    // Listed before the first step, so that stopRoutines() finds the run even when the routine's
    // first lines call it.
    runs.push_back(run);
    hasRoutines = true;
    running.run = run;
    run->step();
    return running;
}

void Component::stopRoutines()
{
    if (!std::exchange(hasRoutines, false))
        return;
    std::vector<std::shared_ptr<RoutineRun>> own; // what ends may start another
    std::ranges::copy_if(runs, std::back_inserter(own),
                         [this](const auto &run) { return run->owner == this; });
    for (const auto &run : own)
        run->stop();
}

static void stepRoutines()
{
    // Runs started meanwhile lie behind count and are left for the next frame. The shared pointer
    // is copied because the list may grow and move while a routine runs.
    for (size_t i = 0, count = runs.size(); i < count; ++i) {
        const auto run = runs[i];
        if (run->stepping || run->stack.empty())
            continue;
        bool due = false, failed = true;
        guarded(*run->owner, [&] { due = run->due(), failed = false; });
        if (failed) // or the same error would come each frame
            run->stop();
        else if (due && !run->stopped) // the condition may have ended it
            run->step();
    }
    std::erase_if(runs, [](const auto &run) { return run->stack.empty() && !run->stepping; });
}
static const Loop::Turn routines(Loop::Routines, stepRoutines);
