// The screens before a fight, at 1280 x 720 unless told, and the ways from one to the next.
#include "bench.h"

#include "engine/stage/stage.h"
#include "engine/steps/steps.h"

// A whole frame while nobody touches the game.
static void atRest(const char *name, const std::vector<const char *> &steps, int width = 1280,
                   int height = 720, float away = 0)
{
    playAsVeteran([&] {
        for (const char *step : steps)
            Steps::play(step);
        Steps::wait(4);
        Screen screen(width, height);
        Stage stage(screen);
        for (int frame = 0; frame < 600; ++frame) // until all that is painted ahead of its time is there
            stage.frame();
        Steps::wait(away);
        reportFrames(name, [&] { stage.frame(); });
    });
}

// The waits of the loading pages pass in no time, and nothing is drawn during them; the picture at the end of
// each stretch is.
static void waysIn()
{
    playAsVeteran([] {
        Screen screen;
        Stage stage(screen);
        const auto pass = [&](const std::vector<const char *> &steps) {
            for (const char *step : steps)
                Steps::play(step), stage.frame();
        };
        reportOnce("start_to_menu", [&] { pass({"shown Cover", "menu"}); });
        reportOnce("stage_entry", [&] { pass({"enter 3", "within 30 shown FightPanel"}); });
    });
}

static const Workload menus[] = {
    {"cover_frame", [] { atRest("cover_frame", {"shown Cover"}); }},
    {"menu_frame", [] { atRest("menu_frame", {"menu"}); }},
    {"town_frame_1080", [] { atRest("town_frame_1080", {"menu"}, 1920, 1080); }},
    {"town_asleep_1080", [] { atRest("town_asleep_1080", {"menu"}, 1920, 1080, 60); }},
    {"full_window_frame",
     [] {
         atRest("full_window_frame", {"menu", "open CardListPanel"});
     }},
    {"ways_in", waysIn}};
