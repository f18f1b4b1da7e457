// The largest windows of heroes, with all heroes owned and 600 zecters in the bag: from the press to the end
// of the frame that answers it, without drawing.
#include "bench.h"

#include "data/tables/rows/heroes.h"
#include "engine/core/loop.h"
#include "engine/stage/stage.h"
#include "engine/steps/steps.h"
#include "engine/ui/layout.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/role_data_manager.h"
#include "ui/heroes/heros_panel_manager.h"
#include "ui/heroes/special_equip_panel_manager.h"
#include "windows/ui_manager_base.h"

static double answerTime(const std::function<void()> &press)
{
    return milliseconds([&] {
        press();
        Loop::frame(1.f / 60);
        LayoutGroup::layOutAll();
    });
}

static void measureHeroWindows()
{
    Steps::play("menu");
    for (const auto &hero : std::vector(RoleDataManager::Instance().roleList))
        if (!hero->isOwn)
            Grants::AddAllData(hero->RoleID);
    Grants::AddAllData(6501, 600);

    const auto open = [](PanelName window) {
        return answerTime([=] { UIManagerBase::Instances->OpenPanel(window); });
    };
    report("collection_open", open(PanelName::HerosMapPanel), "ms");
    report("hero_open", open(PanelName::HerosPanel), "ms");
    report("hero_next", answerTime([] { HerosPanelManager::Instance()->BtnChangeRole(1); }), "ms");
    report("zecters_open", open(PanelName::SpecialEquipmentPanel), "ms");
    report("zecters_select", answerTime([] { SpecialEquipPanelManager::Instance()->Select(1); }), "ms");
}

// How long a frame takes while all heroes of the collection come flying in for the first time. The player has
// looked at the cover and the menu for a second each.
static void measureArrival()
{
    Screen screen(1920, 1080);
    Stage stage(screen);
    for (const char *step : {"shown Cover", "menu"}) {
        Steps::play(step);
        for (int i = 0; i < 60; ++i)
            stage.frame();
    }
    UIManagerBase::Instances->OpenPanel(PanelName::HerosMapPanel);
    std::vector<double> frames, spent;
    for (int i = 0; i < 60; ++i)
        spent.push_back(cpuMilliseconds([&] { frames.push_back(milliseconds([&] { stage.frame(); })); }));
    report("collection_first_frame", frames.front(), "ms");
    report("collection_first_frame_cpu", spent.front(), "ms");
    report("collection_longest_frame", *std::ranges::max_element(frames), "ms");
    report("collection_longest_frame_cpu", *std::ranges::max_element(spent), "ms");
}

static const Workload heroArrival("hero_arrival", [] { playAsVeteran(measureArrival); });
static const Workload heroWindows("hero_windows", [] { playAsVeteran(measureHeroWindows); });
