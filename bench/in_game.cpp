/*
 * Plays a file of steps against the whole game, with its saves in a temporary folder, and ends the
 * process with 1 if the steps fail. For a veteran, the caller's work is lent to the steps as the
 * word "measure".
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

void playInFreshGame(const char *steps)
{
    char fresh[] = "/tmp/lantern-islesXXXXXX";
    if (!mkdtemp(fresh))
        std::exit(1);
    Places::useDataFolder(fresh);
    const Log::Capture quiet([](Log::Level, std::string_view line) {
        if (line.find("bench/") != line.npos) // the step that failed, and why
            std::fprintf(stderr, "%.*s\n", int(line.size()), line.data());
    });
    const bool played = playSteps(steps, [] {
        stand_in::Android::ofThisRun();
        Wiring::wireAll();
        Scene::load("first");
    });
    // Removed before the result is looked at, since std::exit would leave the folder behind.
    std::filesystem::remove_all(fresh);
    if (!played)
        std::exit(1);
}

void playAsVeteran(const std::function<void()> &play)
{
    const StepWord measure("measure", "", [&](const StepWords &) { play(); });
    playInFreshGame("bench/veteran.steps");
}
