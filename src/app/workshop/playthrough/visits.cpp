// The features that have no fight of their own. The player does the first deed of each as soon as it opens.
#include "app/workshop/playthrough/diary.h"
#include "app/workshop/playthrough/errands.h"
#include "app/workshop/playthrough/hands.h"
#include "features/hometown/airport_missions.h"
#include "inventory/pay.h"
#include "shell/main_menu/menu_gates.h"

namespace playthrough {
namespace {

struct Visit {
    const char *name;
    bool (*isOpen)();
    std::vector<const char *> way; // the last step shows that the deed is done
};

bool canBuild()
{
    constexpr int core = 18, crystal = 19, plenty = 10; // more than a first level costs
    return diary().hasWon("hometown") &&
           canPay({{core, plenty}, {crystal, plenty}, {Currencies::Gold, 1000 * plenty}});
}

bool isCrewBack()
{
    return diary().hasWon("airport") && AirportMissions::missions().at(0).state == MISSION_STATE_ENUM::完成2;
}

// clang-format off
const Visit firstVisits[] = {
    {"hometown", [] { return MenuGates::progress() > opensAbove::airport; },
     {"visit Airport", "wait 2", "shown HomeBuildingPanel/tower"}}, // its tutorial leads there
    {"building", canBuild,
     {"visit Airport", "wait 2", "press HomeDisplayPanel/labels/Cell0", "press HomeCameraNearPanel/levelup",
      "press HomeAdvance_Window/price", "shown HomeCameraNearPanel/workProcess"}},
    {"airport", [] { return MenuGates::progress() > opensAbove::airport && sees("MainPanel/dailyTaskButton"); },
     {"press MainPanel/dailyTaskButton", "press DailyTask_Window/rows/Cell6", "press AirportPanel/heroList/Cell0",
      "press AirportPanel/Action", R"(expect AirportPanel.currentStatusTxt "Under way")"}},
    {"airport-pay", isCrewBack,
     {"press MainPanel/dailyTaskButton", "press DailyTask_Window/rows/Cell6", "press AirportPanel/Action",
      "press AirportMissionComplete_Window/Ok"}},
    {"union", [] { return MenuGates::progress() > opensAbove::unions; },
     {"press MainPanel/Union", "wait 2", "type SearchGameUnionPanel/InputFieldIDName Lamplighters",
      "press SearchGameUnionPanel/Search", "press SearchGameUnionPanel/unions/Cell0/Join", "wait 2",
      "press UnionPanel/Tasks", "press UnionDailyTaskManager_Window/DailyTaskItem/Cell0/Collect"}},
};
// clang-format on

} // namespace

void payVisits()
{
    constexpr int mostTries = 2; // at the first one a tutorial may lead elsewhere
    static std::map<std::string, int> tries;
    for (const Visit &visit : firstVisits)
        while (visit.isOpen() && !diary().hasWon(visit.name) && tries[visit.name]++ < mostTries)
            runErrand(visit.name, [&] {
                for (const char *step : visit.way)
                    take(step);
                diary().noteVisit(visit.name);
            });
}

} // namespace playthrough
