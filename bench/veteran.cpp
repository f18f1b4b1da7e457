/*
 * Plays a benchmark inside the running game: it gives the game an empty data folder, starts it
 * through a file of steps, and calls the given function wherever those steps say "measure". If the
 * steps fail, the process ends with 1.
 */
#include "bench.h"

#include "app/wiring/wiring.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/steps/steps.h"
#include "engine/store/places.h"
#include "stand_in/device/android.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>

void playAsVeteran(const std::function<void()> &play)
{
    char fresh[] = "/tmp/lantern-islesXXXXXX";
    if (!mkdtemp(fresh))
        std::exit(1);
    Places::useDataFolder(fresh);
    const Log::Capture errorsOnly([](Log::Level level, std::string_view line) {
        if (level == Log::Error)
            std::fprintf(stderr, "%s\n", std::string(line).c_str());
    });
    const StepWord measure("measure", "", [&](const StepWords &) { play(); });
    const bool played = playSteps("bench/veteran.steps", [] {
        Android::ofThisRun();
        Wiring::wireAll();
        Scene::load("first");
    });
    // Removed before the result is looked at, since std::exit below would otherwise leave the
    // folder behind.
    std::filesystem::remove_all(fresh);
    if (!played)
        std::exit(1);
}
