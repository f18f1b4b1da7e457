// A backpack filled to its limits: the frame in which it opens, and one in which it scrolls.
#include "bench.h"

#include "engine/core/loop.h"
#include "engine/core/object.h"
#include "engine/screen/screen.h"
#include "engine/stage/stage.h"
#include "engine/steps/steps.h"
#include "engine/ui/recycling_list.h"
#include "ui/backpack/backpack_manager.h"
#include "windows/ui_manager_base.h"

#include <algorithm>
#include <cstdio>

static void measureBackpack(const StepWords &)
{
    Screen screen(1280, 720);
    Stage stage(screen);
    const auto frame = [&] {
        Loop::frame(1.f / 60);
        stage.draw();
    };
    const auto open = [&] {
        UIManagerBase::Instances->OpenPanel(PanelName::MainPanel);
        frame();
        return milliseconds([&] {
            UIManagerBase::Instances->OpenPanel(PanelName::BackpackPanel);
            frame();
        });
    };
    report("backpack_first_opening", open(), "ms");
    std::vector<double> openings(21);
    std::ranges::generate(openings, open);
    report("backpack_opening", median(openings), "ms");

    RecyclingList &list = *BackpackManager::Instance()->Package;
    int row = 0;
    const double scrolling = medianFrame([&] {
        list.reveal(++row % list.count());
        frame();
    });
    report("backpack_scrolling", scrolling, "ms");
    std::fflush(stdout);
}

static void fullBackpack()
{
    static const StepWord measure("measure-backpack", "", measureBackpack);
    playInFreshGame("bench/backpack.steps");
}
static const Workload backpack("backpack", fullBackpack);
