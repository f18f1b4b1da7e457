// The fights beside the story. The player tries each as soon as it opens, and then once a day.
#include "app/workshop/playthrough/diary.h"
#include "app/workshop/playthrough/errands.h"
#include "app/workshop/playthrough/hands.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "engine/steps/finding.h"
#include "features/legends/legends.h"
#include "features/legends/spark_data_manager.h"
#include "features/modes/chase/chase.h"
#include "features/modes/world_boss/world_boss.h"
#include "features/pvp/multi_pvp_manager.h"
#include "features/stages/story.h"
#include "inventory/heroes/line_up.h"
#include "inventory/pay.h"
#include "shell/main_menu/menu_gates.h"
#include "ui/kit/kit.h"
#include "ui/pvp/duel_windows.h"
#include "ui/stages/hero_picker.h"

namespace playthrough {
namespace {

template<int stage> bool isPast()
{
    return MenuGates::progress() > stage;
}

// A mode without a gate is open to the player once it has the power that its first map advises.
template<int map> bool isStrongEnough()
{
    return LineUp::GetTotalPower() >= MapDataManager::getMapData(map)->power;
}

template<int stage, int level> bool isPastWithTeamOf()
{
    return isPast<stage>() && std::ranges::all_of(LineUp::ToPlayRole, [](const auto &hero) {
               return hero && hero->Level >= level;
           });
}

// --- The team. Each is false when too few heroes are fresh and of the right kind.

int levelOnCard(const RoleInfoUI *card)
{
    std::string digits = card->HeadImage->level->text();
    std::erase_if(digits, [](char letter) { return letter < '0' || letter > '9'; });
    return toInt(digits).value_or(0);
}

template<size_t fewest = 3> bool startWithBest(const std::string &window)
{
    for (size_t place = 0; place < LineUp::ToPlayRole.size() && sees(window + "/Plus"); ++place) {
        auto cards = Steps::find(window).getAllBelow<RoleInfoUI>();
        std::erase_if(cards, [](const RoleInfoUI *card) { return !card->mayJoin(); });
        if (cards.empty() && place < fewest)
            return false;
        if (cards.empty())
            break;
        press("{}/{}/HeadImage", window, std::ranges::max(cards, {}, levelOnCard)->object().name());
    }
    press("{}/Start", window);
    return true;
}

bool startTrio(const std::string &window)
{
    for (size_t place = 0; place < LineUp::ToPlayRole.size() && sees(window + "/Plus"); ++place)
        press("{}/heros/Cell{}/head", window, place);
    if (sees(window + "/Plus")) // those who fell on Saturday stay away on Sunday
        return false;
    press("{}/Fight", window);
    return true;
}

// Another opponent costs a little gold, and a lost duel costs points.
bool startDuel(const std::string &window)
{
    constexpr int mostChanges = 6;
    const OpponentChoice &choice = *Steps::find(window).get<PVPReadyFightManager>();
    take("shown " + window + "/EnemyInfo");
    const auto isTooStrong = [&] {
        return choice.opponent()->pvpData.power > LineUp::GetTotalPower() * 9 / 10;
    };
    for (int change = 0;
         change < mostChanges && isTooStrong() && canPay({{Currencies::Gold, choice.NeedGold()}}); ++change)
        press("{}/GoldValue", window);
    press("{}/Fight", window);
    return true;
}

// --- The modes

struct Mode {
    const char *name;
    bool (*isOpen)();
    int energy;
    std::vector<const char *> way; // from the main menu into the fight, or to the window that picks its team
    const char *teamWindow = nullptr;
    bool (*start)(const std::string &window) = startWithBest<>;
};

// clang-format off
const Mode modes[] = {
    {"prison", isPast<opensAbove::prison>, 8,
     {"visit Prison", "press WPrisonPanel/Cell0/Hunt", "press WPrisonReadyPanel/Start"}},
    {"duel", isPast<opensAbove::arena>, 0,
     {"press MainPanel/tournament", "press PvpSelectPanel/Duels", "press PVPMainPanel/Ready"},
     "PVPReadyFightPanel", startDuel},
    {"trio", isPastWithTeamOf<opensAbove::arena, MultiPVPManager::leastLevel>, 0,
     {"press MainPanel/tournament", "press PvpSelectPanel/Trios", "press MultiPvp/Ready"},
     "MultiPvpHeroPanel", startTrio},
    {"tower", isPast<opensAbove::tower>, 0,
     {"visit Tower", "press SparkSelectPanel/Floors", "press WPyrelleTowerPanel/Enter"},
     "WChangePanel"},
    {"spark", isPastWithTeamOf<opensAbove::tower, SparkDataManager::leastHeroLevel>, 0,
     {"visit Tower", "press SparkSelectPanel/Trial", "press SparkLevelPanel/Next", "press SparkLevelPanel/Ready"},
     "SparkReadyPanel"},
    {"guard", isPast<opensAbove::guard>, 0,
     {"visit Guard", "press BossSelectPanel/Guard", "press WPolicePanel/Start"},
     "WSetTeamPanel", startWithBest<1>}, // few are of the day's kind, and nothing is lost
    {"world-boss", isPastWithTeamOf<opensAbove::guard, WorldBossTeam::difficult[0]>, 0,
     {"visit Guard", "press BossSelectPanel/Beast", "press WorldBossReadyPanel/Ready",
      "press WorldBossReadyPanel/Start"},
     "WorldSelectHeroPanel"},
    {"chase", [] { return isPast<opensAbove::firstChapter>() && canPay({Chase::stakeOf(0)}); }, 0,
     {"press MainPanel/Chase", "press UniverseChaseOrdersPanel/cards/Cell0/stake",
      "press UniverseChaseOrdersHeroPanel/Start"}},
    {"Vellora", isStrongEnough<1100>, 20,
     {"press MainPanel/Welfare", "press WelfareCenter_Window/Vellora", "press VelloraActivity/Visit",
      "press VelloraLevelChoosePanel/Level0/Enter", "press WSweepPanel/Start"}},
    {"Quenadra", isStrongEnough<1103>, 20,
     {"press MainPanel/Welfare", "press WelfareCenter_Window/Quenadra", "press QuenadraActivity/Visit",
      "press QuenadraLevelChoosePanel/Level0/Enter", "press WSweepPanel/Start"}},
    {"Kavro", [] { return Legends::isOpen(0); }, 20,
     {"press MainPanel/Legends", "press LegendMissionSelect/Kavro", "press LegendMissionSelect/enterMissionButton",
      "press KavRoMainPanel/Challenge", "press KavRoLevelSelect/challengeButton"},
     "KavRoEnterLevelPanel"},
    {"Narvok", [] { return Legends::isOpen(0) && isStrongEnough<601>(); }, 20,
     {"press MainPanel/Legends", "press LegendMissionSelect/Kavro", "press LegendMissionSelect/enterMissionButton",
      "press KavRoMainPanel/Narvok", "press WSweepPanel/Start"}},
    {"Forlan", [] { return Legends::isOpen(2); }, 0,
     {"press MainPanel/Legends", "press LegendMissionSelect/Forlan", "press LegendMissionSelect/enterMissionButton",
      "press ForlanMainPanel/Plot", "press ForlanLegendFightPanel/Cell0/Enter", "press ForlanReadyFightPanel/Start"}},
    {"elite", [] { return Story::isOffered(TOLLGATE_MODE::精英); }, 4,
     {"press MainPanel/Adventure", "wait 1", "press TollgatePanel/Elite", "wait 1", "press TollgatePanel/Onward",
      "press WSweepPanel/Start"}},
};
// clang-format on

void playMode(const Mode &mode)
{
    for (const char *step : mode.way)
        take(step);
    if (mode.teamWindow)
        take(std::string("shown ") + mode.teamWindow);
    if (!mode.teamWindow || mode.start(mode.teamWindow))
        diary().note(mode.name, fight());
}

// What costs the energy of several stages is played only until it is won.
bool isDue(const Mode &mode)
{
    constexpr int dear = 10;
    return mode.isOpen() && diary().foughtToday(mode.name) == 0 && owned(Currencies::Energy) >= mode.energy &&
           (mode.energy < dear || !diary().hasWon(mode.name));
}

} // namespace

void playModes()
{
    constexpr int mostVisits = 2; // at the first one a tutorial may lead elsewhere
    static std::map<std::string, int> visits;
    for (const Mode &mode : modes)
        while (isDue(mode) && visits[mode.name]++ < mostVisits)
            runErrand(mode.name, [&] { playMode(mode); });
    if (Story::isElite()) // the stage select stays as it was left
        runErrand("the way back to the story", [] {
            take({"press MainPanel/Adventure", "wait 1", "press TollgatePanel/Normal"});
        });
}

} // namespace playthrough
