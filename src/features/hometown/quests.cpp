// The quests of the three airports.
#include "data/clock/time_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/draws.h"
#include "features/hometown/hometown_data_manager.h"
#include "inventory/heroes/roster.h"
#include "inventory/pay.h"

#include <algorithm>

// Any type but the first two airports gets the third one's list, so callers must pass an airport.
std::vector<AirPortTask> &HometownDataManager::GetAirPortTasks(Type airport)
{
    HomeSaveData &record = home();
    return airport == Type::第一空港   ? record.firstPort
           : airport == Type::第二空港 ? record.secondPort
                                       : record.thirdPort;
}

AirPortTask *HometownDataManager::GetAirPortTask(Type airport, int taskId)
{
    std::vector<AirPortTask> &tasks = GetAirPortTasks(airport);
    const auto found = std::ranges::find(tasks, taskId, &AirPortTask::id);
    // The airport test is needed because GetAirPortTasks falls back to the third list. The pointer
    // goes into that list, so a redraw or a sort makes it stale.
    return hometown::isAirport(airport) && found != tasks.end() ? &*found : nullptr;
}

// --- The day's list

RefreshTime &HometownDataManager::GetAirPortRefreshTime(Type airport)
{
    std::vector<RefreshTime> &marks = GetRefreshTime();
    const auto found = std::ranges::find(marks, int(airport), &RefreshTime::id);
    // An airport without a mark gets one here. Adding it may move the others, so don't hold a
    // reference to one mark while asking for another.
    return found != marks.end() ? *found : marks.emplace_back(RefreshTime{int(airport)});
}

void HometownDataManager::SetAirPortRefreshTime(Type airport)
{
    GetAirPortRefreshTime(airport) = {int(airport), true, GetTimeStamp()};
}

// More than a question: a true answer also marks the day as done, and the next call that day says
// false. Whoever gets true must draw the list.
bool HometownDataManager::IsNeedRefresh(Type airport)
{
    const RefreshTime &mark = GetAirPortRefreshTime(airport);
    if (mark.done && TimeDataManager::IsSameDay(DateTime::fromUnix(mark.lastTime)))
        return false;
    SetAirPortRefreshTime(airport);
    return true;
}

std::vector<int> HometownDataManager::GetIdsForRandom(Type airport, int level,
                                                      const std::vector<AirPortTask> &listed)
{
    const auto rows = GetBuildingQuestForBuildID(int(airport), level, false);
    const float best = GetHomeBuildingData(airport).effect(hometown::BestQuality);
    std::vector<int> ids;
    // Four draws, then up to a hundred more while there are fewer than two quests. That gives four
    // at most, and perhaps none when the odds or the quality limit rule the rows out.
    for (int draw = 0; !rows.empty() && (draw < 4 || (ids.size() < 2 && draw < 104)); ++draw) {
        const BuildQuest &row = *rows[size_t(Draws::below(0, int(rows.size())))];
        // A row must win its own roll, be within the airport's quality, and be neither drawn
        // already nor on the list.
        if (IsLucky(row.QProb) && float(row.Quality) <= best && !std::ranges::count(ids, row.Id) &&
            !std::ranges::count(listed, row.Id, &AirPortTask::id))
            ids.push_back(row.Id);
    }
    return ids;
}

void HometownDataManager::drawQuests(Type airport)
{
    std::vector<AirPortTask> tasks = GetAirPortTasks(airport);
    // Quests under way survive the redraw, as their heroes are bound to them. The rest make room,
    // and their ids can be drawn again.
    std::erase_if(tasks, [](const AirPortTask &task) { return !task.isGoing(); });
    if (const BuildLevel *row = GetBuildingLevel(int(airport), GetHomeBuildingData(airport).level))
        for (const int level : row->QuestLv)
            for (const int id : GetIdsForRandom(airport, level, tasks)) {
                AirPortTask &task = tasks.emplace_back();
                task.id = id;
                task.level = level;
                task.quality = GetBuildingQuestForID(id)->Quality;
            }
    // Sorted by id, so that the stable sort in todaysQuests shows equal quests by id and not in
    // the order drawn.
    std::ranges::sort(tasks, {}, &AirPortTask::id);
    SetAirPortTasks(airport, std::move(tasks));
}

void HometownDataManager::SetAirPortTasks(Type airport, std::vector<AirPortTask> tasks)
{
    GetAirPortTasks(airport) = std::move(tasks);
    SaveGame();
}

const std::vector<AirPortTask> &HometownDataManager::todaysQuests(Type airport)
{
    if (IsNeedRefresh(airport))
        drawQuests(airport);
    std::vector<AirPortTask> &tasks = GetAirPortTasks(airport);
    // The length is worked out at each look for quests that are not under way, so a better airport
    // shortens them too, while a running quest keeps its length. 90 minutes with a cut of 0.25
    // become 4050 seconds. Each listed id needs its row in the table here.
    const float cut = GetHomeBuildingData(airport).effect(hometown::QuestCut);
    for (AirPortTask &task : tasks)
        if (!task.isGoing())
            task.durationTime = TransferTimeToSeconds(GetBuildingQuestForID(task.id)->Qtime, cut);
    // Highest first: quests under way, then those not done, then by quality and level. An open
    // quest of quality 2 stands above a done one of quality 5.
    std::ranges::stable_sort(tasks, std::greater(), [](const AirPortTask &task) {
        return std::tuple(task.isGoing(), !task.done, task.quality, task.level);
    });
    return tasks;
}

bool HometownDataManager::buyNewQuests(Type airport)
{
    // Paid before anything changes. The day's mark is left alone, so a bought list doesn't use up
    // the next free one.
    if (!pay({{Currencies::Diamond, redrawDiamonds}}))
        return false;
    drawQuests(airport);
    return true;
}

// --- Heroes

const TaskRole *HometownDataManager::GetAirPortTaskRole(int taskId)
{
    const auto found = std::ranges::find(GetAirPortTaskRoles(), taskId, &TaskRole::taskId);
    return found != GetAirPortTaskRoles().end() ? &*found : nullptr;
}

void HometownDataManager::SetAirPortTaskRole(TaskRole role)
{
    // The old crew goes first, so a quest has one crew at most.
    ClearAirPortTaskRole(role.taskId);
    home().taskRoles.push_back(std::move(role));
}

void HometownDataManager::ClearAirPortTaskRole(int taskId)
{
    std::erase_if(home().taskRoles, [=](const TaskRole &crew) { return crew.taskId == taskId; });
}

std::vector<int> HometownDataManager::GetUnselectRoles()
{
    // A hero found in several crews is listed once.
    std::vector<int> bound;
    for (const TaskRole &crew : GetAirPortTaskRoles())
        for (const int hero : crew.roles)
            if (!std::ranges::count(bound, hero))
                bound.push_back(hero);
    return bound;
}

void HometownDataManager::SetSelectedRoles(const std::vector<int> &ids)
{
    for (const int id : ids)
        if (!std::ranges::count(GetSelectedRoles(), id))
            home().selectedRoleList.push_back(id);
    SaveGame();
}

void HometownDataManager::releaseStrandedHeroes()
{
    std::set<int> going;
    for (const Type airport : {Type::第一空港, Type::第二空港, Type::第三空港}) {
        // Quests that the table no longer has, or has at another airport, go first. Otherwise they
        // would count as under way below and keep their heroes.
        std::erase_if(GetAirPortTasks(airport), [=](const AirPortTask &task) {
            const BuildQuest *quest = GetBuildingQuestForID(task.id);
            return !quest || quest->BuildId != int(airport);
        });
        for (const AirPortTask &task : GetAirPortTasks(airport))
            if (task.isGoing())
                going.insert(task.id);
    }
    // A crew without a running quest could not come back through EndAirPortTask, and
    // GetUnselectRoles would go on listing its heroes as away.
    std::erase_if(home().taskRoles, [&](const TaskRole &crew) { return !going.contains(crew.taskId); });
}

float HometownDataManager::successProb(const BuildQuest &quest, const std::vector<int> &heroes)
{
    int levels = 0;
    for (const int id : heroes)
        if (const auto hero = HeroRoster::Instance().FindRoleInRolelist(id))
            levels += hero->Level;
    // The heroes' levels together against three times the quest's level: 15, 20 and 10 on a quest
    // of level 20 make 45 / 60 = 0.75. Heroes not in the roster add nothing, and a level below 1
    // counts as 1, which keeps the divisor above 0.
    return std::min(1.f, float(levels) / float(std::max(1, quest.Level) * 3));
}

// --- Out and back

bool HometownDataManager::hasFreeBalloon(Type airport)
{
    return float(std::ranges::count_if(GetAirPortTasks(airport), &AirPortTask::isGoing)) <
           GetHomeBuildingData(airport).effect(hometown::QuestsAtOnce);
}

static void rollQuestRewards(AirPortTask &task, const BuildQuest &quest)
{
    using Pool = hometown::WeightedDraws;
    // One set of picks serves ids and counts, so the two lists match by place. No place is picked
    // twice, so the two ordinary items come from different rows of the pool.
    const auto roll = [](int count, const auto &ids, const auto &counts, const auto &weights) {
        const std::vector<int> picks = Pool::RandomWithProbablity(1, count, weights);
        return std::pair(Pool::GetItemWithArraySub(ids, picks), Pool::GetItemWithArraySub(counts, picks));
    };
    std::tie(task.constantIds, task.constantNums) =
        roll(1, quest.Constant, quest.ConstantNum, quest.ConstantProb);
    std::tie(task.norItemIds, task.norItemNums) = roll(2, quest.ItemId, quest.ItemNum, quest.ItemProb);
    task.bigReward = Pool::IsLucky(quest.BigProb);
    if (task.bigReward)
        std::tie(task.rareItemIds, task.rareItemNums) = roll(1, quest.RareId, quest.RareNum, quest.PareProb);
}

void HometownDataManager::SetAirPortData(AirPortTask &task, const BuildQuest &quest)
{
    task.startTime = GetTimeStamp();
    // The crew must be recorded before this, since its chance is read without a check. The outcome
    // is fixed at the start and saved with it. A lost roll leaves the reward lists empty, and
    // EndAirPortTask later reads that as failure.
    if (IsLucky(GetAirPortTaskRole(task.id)->successProb))
        rollQuestRewards(task, quest);
}

// Heroes are bound only to a quest that really starts: midnight may have taken it off the list.
bool HometownDataManager::StartAirPortTask(int taskId, const std::vector<int> &heroes)
{
    const BuildQuest *quest = GetBuildingQuestForID(taskId);
    if (!quest || heroes.empty())
        return false;
    const Type airport = Type(quest->BuildId);
    // Called before the pointer is taken, as it may redraw the list and does sort it. It also sets
    // the length the quest will run for.
    todaysQuests(airport);
    AirPortTask *task = GetAirPortTask(airport, taskId);
    if (!task || task->isStarted() || task->done || !hasFreeBalloon(airport))
        return false;
    SetAirPortTaskRole({taskId, successProb(*quest, heroes), quest->Qtime * 60, heroes});
    SetAirPortData(*task, *quest);
    // One save after both the crew and the start, so neither is written without the other.
    SaveGame();
    startAirPortTask(taskId);
    return true;
}

HometownDataManager::QuestEnd HometownDataManager::EndAirPortTask(int taskId)
{
    const BuildQuest *quest = GetBuildingQuestForID(taskId);
    AirPortTask *task = quest ? GetAirPortTask(Type(quest->BuildId), taskId) : nullptr;
    if (!task || !task->isDue())
        return QuestEnd::NotDue;
    // A copy, because FinishAirPortTask clears the rewards in the list.
    const AirPortTask ended = *task;
    FinishAirPortTask(*task); // first, since the grant saves
    return UsingAirPortTaskReward(ended) ? QuestEnd::Rewarded : QuestEnd::Failed;
}

void HometownDataManager::FinishAirPortTask(AirPortTask &task)
{
    task.startTime = 0;
    // The quest stays on the list but can't be started again; the next draw takes it off.
    task.done = true;
    for (std::vector<int> *rolled : {&task.constantIds, &task.constantNums, &task.norItemIds,
                                     &task.norItemNums, &task.rareItemIds, &task.rareItemNums})
        rolled->clear();
    // This frees the heroes, whether or not the quest succeeded.
    ClearAirPortTaskRole(task.id);
}

bool HometownDataManager::UsingAirPortTaskReward(const AirPortTask &task)
{
    // Items and counts are appended in the same order, so they still pair by place in the single
    // grant.
    std::vector<int> ids, counts;
    const auto gather = [&](const std::vector<int> &items, const std::vector<int> &numbers) {
        ids.insert(ids.end(), items.begin(), items.end());
        counts.insert(counts.end(), numbers.begin(), numbers.end());
    };
    gather(task.constantIds, task.constantNums);
    gather(task.norItemIds, task.norItemNums);
    gather(task.rareItemIds, task.rareItemNums);
    grant(ids, counts);
    return !ids.empty();
}
