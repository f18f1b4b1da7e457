/*
 * Times a whole program start by running the bench again as a child. The parent measures from the
 * fork until the first output arrives through a pipe; the child shows one frame, prints its
 * resident memory and ends. A variable in the environment tells the two apart, so it has to be set
 * before the fork.
 */
#include "bench.h"
#include "engine/screen/screen.h"
#include "engine/stage/stage.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <sys/wait.h>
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
    // Output to a pipe is buffered and _exit does not flush it; without this line the parent would
    // read nothing.
    std::fflush(stdout);
    _exit(0);
}

static int startAnew()
{
    int ends[2];
    if (pipe(ends) != 0)
        std::exit(1);
    if (fork() == 0) {
        dup2(ends[1], STDOUT_FILENO);
        execl("/proc/self/exe", "bench", "first_frame", nullptr);
        _exit(1);
    }
    // The parent gives up its writing end, or its read would never return if the child ended
    // without a word.
    close(ends[1]);
    return ends[0];
}

// From starting the program, with all that it links, to its first frame.
static void firstFrame()
{
    if (std::getenv(Inside))
        return showFirstFrame();
    setenv(Inside, "1", true);
    setenv("SDL_VIDEODRIVER", "dummy", true);
    char memory[32] = {};
    const double time = milliseconds([&] {
        if (read(startAnew(), memory, sizeof memory - 1) <= 0)
            std::exit(1);
    });
    wait(nullptr);
    report("e_first_frame", time, "ms");
    report("f_empty_rss", std::atof(memory), "MiB");
}

static const Workload e("first_frame", firstFrame);
