// How long the player waits for the windows of gear while the bags are full.
#include "bench.h"

#include "engine/core/loop.h"
#include "engine/steps/steps.h"

#include <cstdio>

// The step, and the frame that lays out what it shows.
static const StepWord timed("timed", "NAME STEP", [](const StepWords &given) {
    const double time = milliseconds([&] {
        Steps::play(given[1]);
        Loop::frame(1.f / 60);
    });
    report(given[0], time, "ms");
    std::fflush(stdout);
});

static const Workload gear("gear_windows", [] { playInFreshGame("bench/gear.steps"); });
