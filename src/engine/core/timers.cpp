/*
 * Calls operations of components by name when game time reaches them. Components add and cancel
 * timers, and the loop's Timers turn runs those that are due, then clears out the ended ones.
 */
#include "engine/core/component.h"
#include "engine/core/loop.h"
#include "engine/core/time.h"
#include <algorithm>

namespace {
struct Timer {
    Ref<Component> owner;
    std::string operation;
    double next;
    float period; // 0: only once
    bool cancelled = false;
};
}

static std::vector<std::shared_ptr<Timer>> timers;

void Component::invokeEvery(std::string_view operation, float first, float period)
{
    timers.push_back(std::make_shared<Timer>(this, std::string(operation), Time::game + first, period));
}

void Component::cancelInvoke(std::string_view operation)
{
    // Only marked, as erasing here would shift the list under a running stepTimers.
    for (const auto &timer : timers)
        if (timer->owner == this && (operation.empty() || timer->operation == operation))
            timer->cancelled = true;
}

static void stepTimers()
{
    const size_t due = timers.size(); // those that are set meanwhile wait for the next frame
    for (size_t i = 0; i < std::min(due, timers.size()); ++i) {
        // Shared, because the call may add timers and move the vector's storage.
        const std::shared_ptr<Timer> timer = timers[i];
        // Catches up: with next at 0.1 and period 0.1, a frame at 0.25 calls twice.
        while (!timer->cancelled && timer->owner && Time::delta > 0 && timer->next <= Time::game) {
            timer->next += timer->period;
            // Set before the call, or it would overwrite a cancelInvoke made inside it.
            timer->cancelled = timer->period <= 0;
            timer->owner->call(timer->operation);
        }
    }
    std::erase_if(timers, [](const auto &timer) { return timer->cancelled || !timer->owner; });
}
static const Loop::Turn turn(Loop::Timers, stepTimers);
