#include "bench.h"
#include "engine/screen/screen.h"
#include "engine/stage/stage.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <unistd.h>

static constexpr const char *Inside = "INSIDE_FIRST_FRAME";

static double residentMegabytes()
{
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with("VmRSS:"))
            return std::atof(line.c_str() + 6) / 1024;
    return 0;
}

// A window with a rectangle and a text.
static void showFirstFrame()
{
    const std::unique_ptr<Screen> screen = openWindow("first frame");
    if (!screen)
        return;
    Object &canvas = Object::make("Canvas");
    canvas.add<Canvas>();
    Object::make("Panel", &canvas).add<Image>().setSprite("panel");
    Object::make("Text", &canvas).add<Text>().set("first frame");
    Stage(*screen).frame();
    std::printf("%f\n", residentMegabytes());
    std::fflush(stdout);
    _exit(0);
}

// From starting the program, with all that it links, to its first frame.
static void firstFrame()
{
    if (std::getenv(Inside))
        return showFirstFrame();
    setenv(Inside, "1", true);
    setenv("SDL_VIDEODRIVER", "dummy", true);
    char path[4096] = {};
    if (readlink("/proc/self/exe", path, sizeof path - 1) < 0)
        return;
    double memory = 0;
    const double time = milliseconds([&] {
        FILE *program = popen(("exec '" + std::string(path) + "' first_frame").c_str(), "r");
        if (!program || std::fscanf(program, "%lf", &memory) != 1)
            std::exit(1);
        pclose(program);
    });
    report("e_first_frame", time, "ms");
    report("f_empty_rss", memory, "MiB");
}

static const Workload e("first_frame", firstFrame);
