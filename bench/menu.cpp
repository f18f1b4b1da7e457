// A whole frame of the main menu at 1280 x 720, while nobody touches it.
#include "bench.h"

#include "app/wiring/wiring.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/scene.h"
#include "engine/screen/screen.h"
#include "engine/stage/stage.h"
#include "engine/steps/steps.h"
#include "engine/store/places.h"
#include "stand_in/device/android.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>

static void menuFrame()
{
    char fresh[] = "/tmp/lantern-islesXXXXXX";
    if (!mkdtemp(fresh))
        std::exit(1);
    Places::useDataFolder(fresh);
    const auto startGame = [] {
        Android::ofThisRun();
        Wiring::wireAll();
        Scene::load("first");
    };
    static const StepWord measure("measure", "", [](const StepWords &) {
        Screen screen(1280, 720);
        Stage stage(screen);
        const double time = medianFrame([&] {
            Loop::frame(1.f / 60);
            stage.draw();
        });
        report("menu_frame", time, "ms");
        std::fflush(stdout);
    });
    const Log::Capture quiet;
    const bool played = playSteps("bench/menu.steps", startGame);
    std::filesystem::remove_all(fresh);
    if (!played)
        std::exit(1);
}
static const Workload menu("menu_frame", menuFrame);
