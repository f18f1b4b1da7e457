// How long the player waits for the windows of gear while the bags are full: each shows a cell for every
// piece.
#include "bench.h"

#include "app/wiring/wiring.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/scene.h"
#include "engine/steps/steps.h"
#include "engine/store/places.h"
#include "stand_in/device/android.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>

// The step, and the frame that lays out what it shows.
static const StepWord timed("timed", "NAME STEP", [](const StepWords &given) {
    const double time = milliseconds([&] {
        Steps::play(given[1]);
        Loop::frame(1.f / 60);
    });
    report(given[0], time, "ms");
    std::fflush(stdout);
});

static void fullBags()
{
    char fresh[] = "/tmp/lantern-islesXXXXXX";
    if (!mkdtemp(fresh))
        std::exit(1);
    Places::useDataFolder(fresh);
    const Log::Capture quiet;
    const bool played = playSteps("bench/gear.steps", [] {
        Android::ofThisRun();
        Wiring::wireAll();
        Scene::load("first");
    });
    std::filesystem::remove_all(fresh);
    if (!played)
        std::exit(1);
}
static const Workload gear("gear_windows", fullBags);
