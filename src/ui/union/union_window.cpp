/*
 * Holds what the union's windows have in common: the row of a ranking, the help window, the
 * members' faces and the journeys between the menu and the union's scene. Faces come from a table
 * that fetchFaces() fills from the service and leaderOf() reads, so until a reply has come the
 * others' faces are placeholders. Help is handed over through static fields, which have to be set
 * before its window opens. Both journeys run through one routine, of which a single one can be
 * under way at a time.
 */
#include "ui/union/union_window.h"
#include "data/save/m_player_prefs.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/union.h"
#include "engine/store/preferences.h"
#include "engine/text/delimited.h"
#include "engine/ui/ambience.h"
#include "engine/ui/image.h"
#include "inventory/goods_look.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "shell/hub/displays.h"
#include "shell/hub/loading_pages.h"
#include "shell/hub/ui_game_manager.h"
#include "windows/ui_manager_base.h"
#include <algorithm>
#include <map>

COMPONENT(UnionRankRow)

void UnionRankRow::show(int index, const std::string &uid, const std::string &member, int number)
{
    const bool isPlayer = uid == unions::ownUid();
    unions::showFace(*Face, uid);
    static constexpr const char *medals[] = {"medal_first", "medal_second", "medal_third"};
    // The index counts from 0: 0 to 2 get a medal, and 3 shows the number 4 in its place.
    const bool hasMedal = index < std::ssize(medals);
    Medal->setSprite(hasMedal ? medals[index] : "");
    Medal->setVisible(hasMedal);
    Place->setVisible(!hasMedal);
    Place->set(index + 1);
    Name->set(member);
    get<Image>()->setSprite(isPlayer ? "accent" : "plate");
    Unit->set("");
    Unit->hide();
    Number->set(number);
}

// Explains the window that opened it, in three pictures.
class UnionIntroduction_Window final : public unions::Window<UnionIntroduction_Window> {
public:
    // Static because the window is opened by its name and takes no arguments; showHelp() leaves
    // them here for _OnEnable().
    static inline std::vector<std::string> Introbution;
    static inline unions::Help help = unions::MembersHelp;
    Ref<CellList> IntrobutionTxt;
    FIELDS(IntrobutionTxt)

    void _OnEnable() override
    {
        IntrobutionTxt->fill<Object>(Introbution, [](Object &step, const std::string &line, int i) {
            static constexpr const char *pictures[][3] = {{"hero_Pim", "key", "crown"},
                                                          {"stall", "gift", "coins"},
                                                          {"red-packet", "diamond", "heart"},
                                                          {"scroll", "flag_Contribution", "gift"}};
            static constexpr const char *places[] = {"union", "meadow", "festival"};
            // The remainder keeps the index within the three entries if the message should have
            // more lines: a fourth line starts over with the first place and picture.
            parseField(places[i % 3], step.find("Field")->get<Ambience>()->place);
            // The rows stand in the order of the enum Help, counted from its first value: ShopHelp
            // is 20, so 20 - 19 gives row 1. A new kind of help needs a row here.
            step.find("Field/Picture")->get<Image>()->setSprite(pictures[help - unions::MembersHelp][i % 3]);
            step.find("Line")->get<Text>()->set(line);
            step.find("Step/Number")->get<Text>()->set(i + 1);
            // Joins a step to the next, so the last one has none: with three lines, i = 2 gives 3
            // < 3.
            step.find("Arrow")->setActive(i + 1 < std::ssize(Introbution));
        });
    }
};
WINDOW(UnionIntroduction_Window, UnionIntroduction_Window)

void unions::showHelp(Panel &from, Help help)
{
    // One message holds all the steps, parted by semicolons. It must be split before ShowPanel(),
    // because the window reads the lines as it is enabled.
    UnionIntroduction_Window::Introbution = split(DataManager::GroupMsgs[help]->LDescribe(), ";");
    UnionIntroduction_Window::help = help;
    from.ShowPanel(PanelName::UnionIntroduction_Window);
}

void unions::showIcon(Image &image, const std::string &icon)
{
    if (UnionMembership::IsIconContain(icon))
        image.setSprite(HubDisplays::GetSprite(icon));
}

void unions::sewOn(Image &flag, const std::string &icon)
{
    if (UnionMembership::IsIconContain(icon))
        flag.setSprite("sewn_" + icon);
}

// --- Faces

static std::map<std::string, int> leaders; // by the members' ids

// Replies are merged into the table: an id that is missing from a later reply keeps its last
// leader. The optional callback runs after the merge, so it can already draw the new faces.
void unions::fetchFaces(Done then)
{
    const auto take = [then](const UnionModelJson &reply) {
        for (const UnionModelInfo &member : reply.infos)
            leaders[member.uid] = member.role_id;
        if (then)
            then();
    };
    UnionManager::GetModelInfo(UnionMembership::MyUnionID, as<UnionModelJson>(take));
}

int unions::leaderOf(const std::string &uid)
{
    // Looks before it reads, as the map's [] would add an entry for an unknown id.
    if (uid != ownUid())
        return leaders.contains(uid) ? leaders[uid] : 0;
    // The player's own leader comes from the present line-up, not from the service, so a change
    // shows without fetching. Empty slots are passed over: with the first empty and the second
    // filled, the second leads.
    const auto &lineUp = HeroRoster::Instance().fightRoleList;
    const auto first = std::ranges::find_if(lineUp, [](const auto &hero) { return bool(hero); });
    return first == lineUp.end() ? 0 : (*first)->RoleID;
}

void unions::showFace(ItemCell &cell, const std::string &uid, const std::string &name)
{
    const int hero = leaderOf(uid);
    // Guards both lookups below: 0, or a hero missing from the tables, gets the placeholder and
    // quality 1.
    const bool isKnown = DataManager::Roles.contains(hero);
    cell.show({.icon = isKnown ? HubDisplays::GetSprite(hero) : Sprite("name_xinjuese"),
               .name = name,
               .quality = isKnown ? GoodsLook::of(hero).quality : 1});
}

const Object *unions::modelOf(int hero)
{
    return DataManager::Roles.contains(hero) ? HubDisplays::GetRoleModel(HeroRows::FindRole(hero)->RoleModel)
                                             : nullptr;
}

// --- Between the menu and the union's scene

static Routine travel(std::string scene, PanelName window, unions::Done then)
{
    // The cover goes on before loading and comes off only once the new window is there, so the
    // change of scene stays hidden. The parameters are held by value because the routine outlives
    // the call that started it.
    UIManagerBase::IsInCoroutine = true;
    SceneChanges::SetCover_MainMask(true);
    co_await loadScene(scene);
    UIManagerBase::IsInCoroutine = false;
    UIManagerBase::Instances->leaveFor(window);
    SceneChanges::SetCover_MainMask(false);
    if (then)
        then();
}

static void startTravel(const char *scene, PanelName window, unions::Done then)
{
    static RunningRoutine journey;
    // A request made during a journey is dropped, along with its callback. The routine belongs to
    // the game manager, since the window that asked closes on the way.
    if (!journey)
        journey = UIGameManager::Instance().start(travel(scene, window, std::move(then)));
}

void unions::travelToUnion(int id)
{
    // Stored before loading begins, so that it is already there on arrival.
    preferences().setInt(UnionMembership::UNIONID, id);
    startTravel("Union", PanelName::UnionPanel, [] {
        constexpr const char *FIRST_ENTER_UNION = "firstenterunion";
        if (MPlayerPrefs::HasKey(FIRST_ENTER_UNION))
            return;
        // Marked before the tutorial is asked for, so it is asked for once even if it is broken
        // off.
        MPlayerPrefs::SetInt(FIRST_ENTER_UNION, 1);
        HubServices::tutorialWanted("teach_gonghui2");
    });
}

void unions::travelToMenu(Done then)
{
    startTravel("0-0", PanelName::MainPanel, std::move(then));
}

void unions::leaveScene()
{
    // The journey does not wait for this reply, which is merely logged.
    UnionManager::ExitUnion(UnionMembership::MyUnionID, logged("GetExitInfo:"));
    travelToMenu();
}
