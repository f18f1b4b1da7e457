// A backpack filled to its limits: the frame in which it opens, and one in which it scrolls.
#include "bench.h"

#include "engine/core/object.h"
#include "engine/screen/screen.h"
#include "engine/stage/stage.h"
#include "engine/steps/steps.h"
#include "engine/ui/recycling_list.h"
#include "inventory/grants/grants.h"
#include "ui/backpack/backpack_manager.h"
#include "windows/ui_manager_base.h"

static void fullBackpack()
{
    playAsVeteran([] {
        Screen screen;
        Stage stage(screen);
        Steps::play("shown Cover");
        stage.frame();
        Steps::play("menu");
        // Of many kinds: a row that looks like the one that it replaces is not painted again.
        for (int piece = 0; piece < Backpack::capacity; ++piece)
            Grants::AddAllData(6011 + piece % 6 * 10 + piece / 6 % 8);
        Steps::play("give 1041 60");
        Steps::wait(4);
        const auto open = [&](PanelName window) {
            UIManagerBase::Instances->OpenPanel(window);
            stage.frame();
        };
        const auto openBackpack = [&] { open(PanelName::BackpackPanel); };
        stage.frame();
        reportOnce("backpack_first_opening", openBackpack);
        reportFrames("backpack_opening", openBackpack, [&] { open(PanelName::MainPanel); });

        // Far enough that all rows in sight are new ones.
        RecyclingList &list = *BackpackManager::Instance()->Package;
        int row = 0;
        reportFrames("backpack_scrolling", [&] {
            list.reveal((row += 7) % list.count());
            stage.frame();
        });
    });
}
static const Workload backpack("backpack", fullBackpack);
