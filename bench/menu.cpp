// A whole frame of the main menu at 1280 x 720, while nobody touches it.
#include "bench.h"

#include "engine/core/loop.h"
#include "engine/screen/screen.h"
#include "engine/stage/stage.h"
#include "engine/steps/steps.h"

#include <cstdio>

static void menuFrame()
{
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
    playInFreshGame("bench/menu.steps");
}
static const Workload menu("menu_frame", menuFrame);
