/*
 * Lets the player choose crews and shows what becomes of them, for building quests and for
 * missions. The quest window gathers hero ids in selectedRoles and hands them to home(). The
 * mission panel gathers the heroes themselves in crew and hands them to send(); once they are
 * back, collect() yields an outcome, which is stored in a static before the window that shows it
 * opens. In both, a press changes the choice and then redraws everything from it. The mission
 * panel also redraws at each tick, and compares shownState before and after to notice that a
 * countdown has ended.
 */
#include "ui/hometown/crew_windows.h"
#include "data/clock/time_data_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "engine/tween/tween.h"
#include "features/hometown/hometown_data_manager.h"
#include "features/hometown/text_format_util.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/roster.h"
#include "shell/hub/displays.h"
#include "shell/hub/services.h"
#include "ui/hometown/island.h"
#include "ui/kit/kit.h"

COMPONENT(AirportMissionItem)
COMPONENT(AirportComleteHeroItem)
WINDOW(HomeSelected_Window, HomeSelected_Window)
WINDOW(HomeTaskFail_Window, HomeTaskFail_Window)
WINDOW(AirportPanelManager, AirportPanel)
WINDOW(AirportMissionComplete, AirportMissionComplete_Window)

using hometown::home;

// The faces of those who sit in a ship.
static void showCrew(CellList &seats, const auto &heroes)
{
    seats.fill<ItemCell>(heroes, [](ItemCell &face, int id) {
        const auto hero = HeroRoster::Instance().FindRoleInRolelist(id);
        // An id that isn't found in the roster hides its seat.
        face.object().setActive(bool(hero));
        if (hero)
            face.show(ItemCell::Look{.icon = hero->RoleIcon, .name = hero->LRoleName()});
    });
}

// --- A quest

// A hero who has changed skins since is still away.
static bool isOnQuest(const std::shared_ptr<HeroData> &hero)
{
    // The ids may be those of other skins, so each is compared with the present RoleID and with
    // all skins of the hero.
    return std::ranges::any_of(home().GetUnselectRoles(), [&](int id) {
        return id == hero->RoleID || std::ranges::count(hero->skins, id) > 0;
    });
}

static void SortHeros(AirportMissions::Heroes &heros)
{
    // The highest level comes first, and quality decides between equal levels: (30, 4) stands
    // before (30, 2), and both before (29, 5). Being stable, the sort leaves full ties in the
    // order of the roster.
    std::ranges::stable_sort(heros, std::greater(),
                             [](const auto &hero) { return std::pair(hero->Level, hero->Quality); });
}

void HomeSelected_Window::_OnEnable()
{
    // The window filters and sorts its own list. The places that BtnOfSelectedRole gets are
    // indices into it, so the order has to stay as it was drawn.
    heros = HeroRoster::Instance().roleList;
    std::erase_if(heros, [](const auto &hero) { return !hero->isOwn; });
    SortHeros(heros);
    selectedRoles.clear();
    Refresh();
}

void HomeSelected_Window::Refresh()
{
    const BuildQuest *quest = home().GetBuildingQuestForID(home().curTask);
    if (!quest)
        return;
    roles->fill<ItemCell>(heros, [this](ItemCell &cell, const auto &hero) {
        cell.show(*hero);
        // Heroes who are away stay in the list, greyed. BtnOfSelectedRole refuses them.
        cell.setGrey(isOnQuest(hero));
        const bool isChosen = std::ranges::count(selectedRoles, hero->RoleID) > 0;
        cell.setChosen(isChosen);
        cell.setTicked(isChosen);
    });
    const float success = home().successProb(*quest, selectedRoles);
    const bool isEnough = success >= 1; // no more places wait then
    outlook->set(text(isEnough ? "home_enough" : "home_success"));
    crew->fill<ItemCell>(HometownDataManager::COUNT_SELECTEDROLE, [&](ItemCell &place, size_t i) {
        // With two heroes chosen and a success of 0.8 every place is visible; at 1 only places 0
        // and 1 are.
        place.object().setActive(i < selectedRoles.size() || !isEnough);
        if (i < selectedRoles.size())
            place.show(HeroRoster::Instance().FindRoleInRolelist(selectedRoles[i]));
        else
            place.showEmpty("home_AddHero");
    });
    rewards->fill<ItemCell>(quest->RewardPreview, [](ItemCell &cell, int id) { cell.show(id); });
    level->set(quest->Level);
    chance->set(TextFormatUtil::SetPercentText(success));
    // The building's own effect goes into the duration, so the time depends on which building is
    // looked at.
    const float cut = home().GetCurHomeBuildingData().effect(hometown::QuestCut);
    duration->set(TextFormatUtil::SetTimeText(home().TransferTimeToSeconds(quest->Qtime, cut)));
    startBtn->setInteractable(!selectedRoles.empty());
    sendWord->set(text(selectedRoles.empty() ? "home_choose" : "home_send"));
}

void HomeSelected_Window::BtnOfSelectedRole(int place)
{
    const auto &hero = heros.at(size_t(place));
    // Erasing also answers whether the hero was chosen, so a second press takes him back. Only
    // when nothing was erased may he be added, and then only if he isn't away and a place is free.
    const bool wasChosen = std::erase(selectedRoles, hero->RoleID) > 0;
    if (!wasChosen && !isOnQuest(hero) && selectedRoles.size() < HometownDataManager::COUNT_SELECTEDROLE)
        selectedRoles.push_back(hero->RoleID);
    Refresh();
}

void HomeSelected_Window::SendBack(int place)
{
    // An empty place can be pressed too and changes nothing. When a hero leaves, those after him
    // move up by one.
    if (size_t(place) < selectedRoles.size())
        selectedRoles.erase(selectedRoles.begin() + place);
    Refresh();
}

void HomeSelected_Window::BtnOfStartTask()
{
    // The window closes either way; the toast is the only sign that the quest didn't start.
    if (!home().StartAirPortTask(home().curTask, selectedRoles))
        toast("home_73");
    HidePanelSelf();
}

void HomeTaskFail_Window::_OnEnable()
{
    showCrew(*faces, crew);
}

// --- The missions

static std::string GetStatusString(MISSION_STATE_ENUM state)
{
    // The order has to follow the values of MISSION_STATE_ENUM. The first is null because a
    // mission that hasn't begun shows no status.
    static constexpr const char *keys[] = {nullptr, "mission_running", "mission_over", "mission_cleared"};
    const char *key = keys[int(state)];
    return key ? text(key) : "";
}

static std::string GetButtonString(MISSION_STATE_ENUM state)
{
    static constexpr const char *keys[] = {"mission_start", "mission_away", "mission_collect",
                                           "mission_cleared"};
    return text(keys[int(state)]);
}

static std::string pictureOfMission(size_t place)
{
    static constexpr const char *pictures[] = {
        "mailbox", "palette",   "whale", "storm-cloud", "lighthouse", "compass", "umbrella", "strawberry",
        "bird",    "bell",      "moon",  "kite",        "fog",        "teapot",  "sailboat", "jar",
        "duck",    "snowflake", "note",  "bottle",      "masks",      "broom",   "anchor",   "comet"};
    // Starts over after the 24 pictures: place 24 gets the mailbox again.
    return pictures[place % std::size(pictures)];
}

void AirportPanelManager::_OnEnable()
{
    constexpr int activityPage = 6;
    HubServices::IsOpenActivityWindow(activityPage);
    // Reads and clears the flag in one step, so this is logged only once for as long as the flag
    // lives.
    if (std::exchange(firstEnter, false))
        MDebug::LogError("选中第一个");
    // Heroes who were picked but not sent are dropped on opening, while the selected mission is
    // kept.
    crew = {};
    refresh();
    whileShown(HometownDataManager::delayTimer, [this] {
        // Has to be read before refresh() overwrites it: away before and over after means that the
        // time ran out since the last redraw.
        const bool wasAway = shownState == MISSION_STATE_ENUM::进行中1;
        refresh();
        if (wasAway && shownState == MISSION_STATE_ENUM::完成2)
            MDebug::LogError("倒计时结束");
    });
    home(); // whose seconds tick here too
}

static size_t firstOpen(const AirportMissions::Records &records)
{
    // Gives records.size() when no mission is open. refresh() offers Next only below that, and so
    // ToNextMission can use the result as an index.
    const auto open = std::ranges::find(records, MISSION_STATE_ENUM::未开始0, &AirportMissionData::state);
    return size_t(open - records.begin());
}

void AirportPanelManager::refresh()
{
    const Records records = missions();
    missionList->fill<AirportMissionItem>(
        records, [this](AirportMissionItem &item, const AirportMissionData &record, int k) {
            // Record k and row k of the table belong to the same mission, so both have to keep the
            // same order.
            const AirportData &row = *DataManager::Airport[size_t(k)];
            item.picture->setSprite(pictureOfMission(size_t(k)));
            item.mName->set(row.LName());
            item.mLevel->set(text("home_34") + " " + toText(row.NeedLevel));
            item.mStatus->set(GetStatusString(record.state));
            item.selectBox->setActive(size_t(k) == beselectMissionID);
            item.stamp->setActive(record.state == MISSION_STATE_ENUM::通过3);
        });
    details->setActive(beselectMissionID < records.size());
    if (beselectMissionID < records.size())
        showMission(records[beselectMissionID]);
    // Stands after showMission(), which sets shownState. The next mission is offered only while
    // the selected one is away or cleared and leaves nothing to do.
    const bool waits = shownState == MISSION_STATE_ENUM::进行中1 || shownState == MISSION_STATE_ENUM::通过3;
    Next->setActive(waits && firstOpen(records) < records.size());
}

void AirportPanelManager::showMission(const AirportMissionData &record)
{
    using enum MISSION_STATE_ENUM;
    const AirportData &row = *DataManager::Airport[beselectMissionID];
    const bool isOpen = record.state == 未开始0, isAway = record.state == 进行中1,
               isCleared = record.state == 通过3;
    // Crew() has nothing but empty seats, so a single hero is enough to make an open mission
    // ready. Any other is ready only once it is over and can be collected.
    const bool isReady = isOpen ? crew != Crew() : record.state == 完成2;
    const DateTime now = TimeUtility::TimeNow();
    // A mission that hasn't begun is treated as if it started now, so the time left equals its
    // full length.
    const DateTime end = isOpen ? now.addSeconds(row.Time * 60) : endOf(record, beselectMissionID);
    shownState = record.state;
    picker->setActive(isOpen);
    voyage->setActive(!isOpen && !isCleared);
    facts->setActive(!isCleared);
    todayRemianTime->object().setActive(isCleared);
    beSelectHeroIcon->object().setActive(isOpen);
    showComplete->setActive(isCleared);
    Action->setActive(!isAway && !isCleared);
    currentStatusTxt->object().setActive(isAway); // over the time that is left
    setReady(*Action, isReady);
    // The seconds until the day ends: at 23:00 it is 86400 - 1 - 82800 = 3599.
    todayRemianTime->set(
        text("mission_again", TimeDataManager::CountDown(TimeSpan::day - 1 - now.timeOfDay().total)));
    totalTime->set(text("mission_minutes", row.Time));
    banner->show(row.LName(), row.LDescribe(), pictureOfMission(beselectMissionID));
    // While the crew is being picked, its chance is worked out anew at each redraw. After the
    // start, the chance kept in the record counts.
    const int success = isOpen ? CalculateProb(crew, beselectMissionID) : record.prob;
    chance->set(toText(success) + "%");
    // Held at 0 once the end has passed, which also keeps the bar below from going over 1.
    const int64_t left = std::max<int64_t>(0, (end - now).total);
    timeLeft->set(TimeDataManager::CountDown(left));
    // A mission of 30 minutes with 600 seconds left gives 1 - 600 / 1800, so two thirds of the
    // way.
    way->showPart(1 - float(left) / float(row.Time * 60));
    const auto learns = [](const auto &hero) { return hero && hero->Level < hero->MaxLevel(); };
    // An empty crew still shows the full reward. It turns to 0 only when heroes are seated and
    // none of them can rise any further.
    experience->set(crew == Crew() || std::ranges::any_of(crew, learns) ? row.AwardExp : 0);
    const std::string doing = GetButtonString(record.state);
    currentStatusTxt->set(doing);
    Action->getBelow<Text>(true)->set(doing);
    beSelectHeroIcon->fill<ItemCell>(crew.size(), [&](ItemCell &cell, int place) {
        // Neither case applies once the mission has begun, as these seats are hidden then.
        if (isOpen && !crew[size_t(place)])
            cell.showEmpty("home_AddHero");
        else if (isOpen)
            cell.show(crew[size_t(place)]);
    });
    showCrew(*aboard, record.heroID);
    heroList->fill<ItemCell>(freeHeroes(), [&](ItemCell &cell, const auto &hero) {
        cell.show(*hero);
        cell.setTag(learns(hero) ? "" : text("mission_no_exp"));
        // Compares pointers, not ids: freeHeroes() has to give the same objects that sit in the
        // crew.
        cell.setTicked(std::ranges::count(crew, hero) > 0);
    });
}

void AirportPanelManager::BtnOfSelectMission(int missionID)
{
    MDebug::LogError(missionID);
    // The crew is dropped only when the mission really changes. Pressing the selected one again
    // keeps the heroes who were picked.
    if (std::exchange(beselectMissionID, size_t(missionID)) != size_t(missionID))
        crew = {};
    refresh();
}

void AirportPanelManager::BtnOfSelectHero(int heroPos)
{
    MDebug::LogError(heroPos);
    if (missions().at(beselectMissionID).state != MISSION_STATE_ENUM::未开始0)
        return MDebug::LogError("不能上阵");
    // The list is built anew, so it must come in the same order as the one that was drawn, or the
    // place would mean another hero.
    const auto hero = freeHeroes().at(size_t(heroPos));
    // A seated hero leaves his seat at a second press; another takes the first empty one. With all
    // seats taken, nothing changes.
    if (const auto seat = std::ranges::find(crew, hero); seat != crew.end())
        seat->reset();
    else if (const auto free = std::ranges::find(crew, Crew::value_type()); free != crew.end())
        *free = hero;
    refresh();
}

void AirportPanelManager::SendBack(int place)
{
    // The seat stays empty and the others keep theirs, unlike in the quest window, where they move
    // up.
    crew.at(size_t(place)).reset();
    refresh();
}

void AirportPanelManager::ToNextMission()
{
    BtnOfSelectMission(int(firstOpen(missions())));
    missionList->reveal(int(beselectMissionID));
}

void AirportPanelManager::BtnOfStartMission()
{
    static constexpr const char *pressedIn[] = {"开始任务", "任务进行中", "完成任务", "任务奖励"};
    const MISSION_STATE_ENUM state = missions().at(beselectMissionID).state;
    MDebug::Log(pressedIn[int(state)]);
    if (state == MISSION_STATE_ENUM::未开始0) {
        // The crew is handed over and the seats are emptied in one step, so the redraw below
        // begins with none seated whatever send() answers.
        if (!send(beselectMissionID, std::exchange(crew, {})))
            toast("kqe_269");
    } else if (const auto outcome = collect(beselectMissionID)) {
        // Has to be set before the window opens, since its _OnEnable reads it.
        AirportMissionComplete::outcome = *outcome;
        ShowPanel(PanelName::AirportMissionComplete_Window);
    } else {
        toast("kqe_270");
    }
    refresh();
}

void AirportComleteHeroItem::show(const AirportMissions::Homecomer &homecomer, int exp, bool isGlad)
{
    const float after = homecomer.expAfter;
    const HeroData &hero = *homecomer.hero;
    figure->show(HubDisplays::GetRoleModel(hero.RoleModel));
    if (isGlad)
        figure->play("Win");
    gain->set(exp && homecomer.expBefore < 1 ? text("mission_gain", exp) : ""); // none at the highest level
    // The level and the percentage jump to their new values at once, and only the bar moves.
    // expAfter is a share: 0.25 is shown as 25%.
    expSlider->numbers->set(text("kit_level", hero.Level) + "  " + toText(int(after * 100)) + "%");
    Image &fill = *expSlider->fill;
    // A tween left from an earlier show would go on writing to the same bar, so it is stopped
    // before the start value is set.
    Tween::kill(fill);
    fill.setFillAmount(homecomer.expBefore);
    // A rise takes two runs: from 0.7 to an after of 0.2, the bar fills up to 1, drops to 0 and
    // climbs to 0.2. Without a rise, or when the goal is a full bar, one run will do.
    if (!homecomer.hasRisen || after >= 1)
        Tween::fillTo(fill, after, 0.2f);
    else
        Tween::fillTo(fill, 1, 0.2f).onEnd([&fill, after] {
            // Runs after show() has returned: after is a copy, and fill refers to the image itself
            // and not to a local, so the image has to outlive the tween.
            fill.setFillAmount(0);
            Tween::fillTo(fill, after, 0.5f);
        });
}

void AirportMissionComplete::_OnEnable()
{
    static constexpr const char *grades[] = {"mission_failed", "mission_common", "mission_excellent",
                                             "mission_perfect"};
    // completeState runs from 0 to 3: it is shown out of 3 and also picks the word from grades.
    grade->show(int(outcome.completeState), 3);
    grade->flyIn();
    result->set(text(grades[int(outcome.completeState)]));
    Ok->set(text(outcome.debrisData.empty() ? "kqe_53" : "kit_collect"));
    heroInfoItem->fill<AirportComleteHeroItem>(
        outcome.heroDataList, [](AirportComleteHeroItem &item, const AirportMissions::Homecomer &homecomer) {
            item.show(homecomer, outcome.exp, !outcome.debrisData.empty());
        });
    // The first pass only lays out the empty places. SetDebrisShow fills the same list half a
    // second later, with the effect switched on.
    debrisIcon->fill<Object>(outcome.debrisData, [](Object &place, int) {
        place.find("debrisEffect")->setActive(false);
        place.find("Fragment")->get<ItemCell>()->showEmpty();
    });
    // One or two pieces are drawn at 1.2 times the size; from three on they keep the normal one.
    debrisIcon->object().setLocalScale(Vec3::One * (outcome.debrisData.size() > 2 ? 1 : 1.2f));
    start(SetDebrisShow());
}

Routine AirportMissionComplete::SetDebrisShow()
{
    co_await seconds(0.5f);
    debrisIcon->fill<Object>(outcome.debrisData, [](Object &place, int id) {
        place.find("debrisEffect")->setActive(true);
        place.find("Fragment")->get<ItemCell>()->show(id, 1);
    });
    debrisIcon->flyIn();
}
