#include "features/daily/seven_days/seven_day_data_manager.h"
#include "data/clock/occasion.h"
#include "data/clock/pay_sum_data_manager.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/profile.h"
#include "data/save/record_reader.h"
#include "data/save/saved.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/events.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/shops.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/notice/notices.h"
#include "framework/text/text.h"
#include "framework/text/times.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/roster.h"
#include "inventory/item_data_manager.h"
#include "inventory/items_manager.h"
#include "windows/ui_manager_base.h"
#include <algorithm>

using Week = SevenDayDataManager;

// --- The save: "3-1-01/05/2024-1_4_True,2_0_False-1_False"

namespace {
constexpr const char *weekKey = "SevenDaySaveData";

struct WeekRecord {
    int CurDay = 1, firstEnter = 0;
    DateTime curDataTime;       // the day on which it was last read
    std::string tasks, rewards; // as they were read
    bool hasBegun = false, activityInTime = true;

    // Some older devices wrote the date as "2024-01-04".
    static std::string withPlainDate(const std::string &text)
    {
        auto pieces = split(text, "-");
        if (pieces.size() == 7) {
            pieces[2] += '/' + pieces[3] + '/' + pieces[4];
            pieces.erase(pieces.begin() + 3, pieces.begin() + 5);
        }
        return join(pieces, "-");
    }

    static std::optional<WeekRecord> Parse(const std::string &text)
    {
        RecordReader pieces(withPlainDate(text), "-");
        if (pieces.size() != 5)
            return {};
        return WeekRecord{
            pieces.number(), pieces.number(), DateTime::parse(pieces.text()).value_or(DateTime()),
            pieces.text(),   pieces.text(),   true};
    }

    std::string ToString() const
    {
        const auto truth = [](bool isSo) { return isSo ? "_True" : "_False"; };
        std::vector<std::string> taskRows, rewardRows;
        for (const auto &task : DataManager::SevenDayTasks)
            taskRows.push_back(toText(task->ID) + '_' + toText(task->CompleteTimes) +
                               truth(task->IsReceived));
        for (const auto &reward : DataManager::SevenDayRewards)
            rewardRows.push_back(toText(reward->ID) + truth(reward->IsReceived));
        return formatted("{0}-{1}-{2}-{3}-{4}", {CurDay, firstEnter, curDataTime.shortText(),
                                                 join(taskRows, ","), join(rewardRows, ",")});
    }
};

Saved<WeekRecord> savedWeek(weekKey, SavedEntry::Preference);
}

static void saveWeek()
{
    MDebug::Log(savedWeek->ToString());
    savedWeek.save();
}

static void putOnRows(const std::string &tasks, const std::string &rewards)
{
    for (const auto &task : DataManager::SevenDayTasks)
        task->CompleteTimes = 0, task->IsReceived = false;
    for (const auto &reward : DataManager::SevenDayRewards)
        reward->IsReceived = false;

    for (const std::string &row : split(tasks, ","))
        if (RecordReader pieces(row, "_");
            const auto task = DataManager::SevenDayTasks.find(&SevenDayTask::ID, pieces.number())) {
            task->CompleteTimes = pieces.number();
            task->IsReceived = pieces.truth();
        }
    for (const std::string &row : split(rewards, ","))
        if (RecordReader pieces(row, "_");
            const auto reward = DataManager::SevenDayRewards.find(&SevenDayReward::ID, pieces.number()))
            reward->IsReceived = pieces.truth();
}

// --- The days

static int heroesFor(const SevenDayTask &task)
{
    return int(std::ranges::count_if(HeroRoster::Instance().roleList, [&](const auto &hero) {
        return hero->isOwn && hero->Quality >= task.HeroStar && hero->Level >= task.HeroLevel;
    }));
}

// Counts what the player did before the week began.
static void CheckSpecialTask(const Week::Task &task)
{
    const auto type = SevenDayTaskType(task->Type);
    if (type == SevenDayTaskType::Stage && task->MapType == int(MapTypeEnum::Spark))
        task->CompleteTimes += Week::isSparkLevelPassed && Week::isSparkLevelPassed(task->MapID);
    else if (type == SevenDayTaskType::Union && Week::whenInUnion)
        Week::whenInUnion([task] { Week::AddTaskCompleteTimes(*task, 1); });
    else if (type == SevenDayTaskType::Hometown && Week::commandTowerLevel)
        Week::CompleteTask(type, Week::commandTowerLevel(), false);
    else if (type == SevenDayTaskType::Heroes)
        task->CompleteTimes += heroesFor(*task);
}

static void beginWeek()
{
    *savedWeek = {1, savedWeek->firstEnter, TimeDataManager::NowTime().date(), "", "", true};
    putOnRows("", "");
    for (const auto &task : DataManager::SevenDayTasks)
        if (task->New == 1)
            CheckSpecialTask(task);
    saveWeek();
}

// The days run on from the first look, also while the player stays away. A run keeps its day past midnight.
static void goOnWithWeek(WeekRecord &week)
{
    const DateTime today = TimeDataManager::NowTime().date();
    if (week.curDataTime.isSet() && week.curDataTime <= today) { // today's may be over, in an older save
        const int passed = (today - week.curDataTime).days();
        week.CurDay = week.firstEnter == 1 ? daily::addCapped(week.CurDay, passed) : 1;
        week.activityInTime = week.CurDay <= Week::days;
        if (!week.activityInTime)
            return;
    }
    week.CurDay = std::clamp(week.CurDay, 1, Week::days);
    week.curDataTime = today;
    putOnRows(week.tasks, week.rewards);
    saveWeek();
}

static WeekRecord &thisWeek()
{
    if (savedWeek.readIfDue()) {
        savedWeek->hasBegun ? goOnWithWeek(*savedWeek) : beginWeek();
        if (savedWeek->activityInTime)
            MPlayerPrefs::SetInt("RestSevenDay", 1);
    }
    return *savedWeek;
}

int Week::CurDay()
{
    return thisWeek().CurDay;
}

int Week::CurExp()
{
    return ItemDataManager::Instance().getItemAmount(expItem);
}

bool Week::AllRewardsReceived()
{
    thisWeek();
    const auto isReceived = [](const auto &row) { return row->IsReceived; };
    return std::ranges::all_of(DataManager::SevenDayTasks, isReceived) &&
           std::ranges::all_of(DataManager::SevenDayRewards, isReceived);
}

bool Week::ActivityInTime()
{
    return thisWeek().activityInTime && !AllRewardsReceived();
}

DateTime Week::activityEndTime()
{
    return thisWeek().curDataTime.addDays(days + 1 - CurDay());
}

// Also for a player who has claimed everything. A run that is left open over the last midnight still shows
// the week, but sells nothing more for it.
static bool weekRuns()
{
    return thisWeek().activityInTime && TimeDataManager::NowTime() < Week::activityEndTime();
}

static const Occasion firstWeek("firstWeek", weekRuns, "week_over", {81, 82, 83});

std::string Week::ActivityRemainTimeString()
{
    const TimeSpan left = activityEndTime() - TimeDataManager::NowTime();
    if (left.total < 0)
        return "";
    return text("week_time_left", timeText(left.total));
}

void Week::OpenSevenDayPanel()
{
    ActivityInTime() ? UIManagerBase::Instances->OpenPanel(PanelName::SevenDayPanel) : toast("week_over");
}

void Week::SetFirstEnter()
{
    if (thisWeek().activityInTime && std::exchange(thisWeek().firstEnter, 1) != 1)
        saveWeek();
}

// --- Tasks

std::vector<Week::Task> Week::GetTasks(int day)
{
    thisWeek();
    std::vector<Task> tasks = DataManager::SevenDayTasks.all();
    std::erase_if(tasks, [day](const Task &task) { return task->Day != day; });
    return tasks;
}

int Week::curCompleteTimes(const SevenDayTask &task)
{
    if (task.Type != int(SevenDayTaskType::TopUp))
        return task.CompleteTimes;
    const int before = PaySumDataManager::getPaySum(weekKey);
    return std::max(PlayerDataManager::Instance().Player.totalPay - before, 0);
}

bool Week::IsCompleted(const SevenDayTask &task)
{
    return curCompleteTimes(task) >= task.Target;
}

void Week::AddTaskCompleteTimes(SevenDayTask &task, int times, bool isAdd)
{
    if (IsCompleted(task))
        return;
    task.CompleteTimes = daily::addCapped(isAdd ? task.CompleteTimes : 0, times);
    onTaskProgressChange(&task);
    saveWeek();
}

static std::vector<Week::Task> runningTasks(SevenDayTaskType type)
{
    std::vector<Week::Task> tasks;
    if (Week::ActivityInTime())
        std::ranges::copy_if(DataManager::SevenDayTasks, std::back_inserter(tasks),
                             [type](const Week::Task &task) { return task->Type == int(type); });
    return tasks;
}

void Week::CompleteTask(MapTypeEnum mapType, int mapId, int times)
{
    for (const Task &task : runningTasks(SevenDayTaskType::Stage))
        if (task->MapType == int(mapType) && task->MapID == mapId)
            AddTaskCompleteTimes(*task, times);
}

void Week::CompleteTask(SevenDayTaskType taskType, int times, bool isAdd)
{
    for (const Task &task : runningTasks(taskType))
        AddTaskCompleteTimes(*task, times, isAdd);
}

void Week::CompleteEquipTask(EquipTaskType equipTaskType, int quality, int times)
{
    for (const Task &task : runningTasks(SevenDayTaskType::Gear))
        if (task->EquType == int(equipTaskType) && (!task->EquStar || task->EquStar == quality))
            AddTaskCompleteTimes(*task, times);
}

void Week::CompleteConsumeTask(int itemId, int count)
{
    for (const Task &task : runningTasks(SevenDayTaskType::Consume))
        if (task->UseItem == itemId)
            AddTaskCompleteTimes(*task, count);
}

void Week::CompleteHeroTask()
{
    for (const Task &task : runningTasks(SevenDayTaskType::Heroes))
        if (const int heroes = heroesFor(*task); heroes != task->CompleteTimes)
            AddTaskCompleteTimes(*task, heroes, false);
}

// --- Claims

bool Week::CanReceive(const SevenDayTask &task)
{
    return !task.IsReceived && IsCompleted(task);
}

bool Week::CanReceive(const SevenDayReward &reward)
{
    return !reward.IsReceived && CurExp() >= reward.AwardSeven;
}

bool Week::isTaskDue(int day)
{
    return day <= CurDay() &&
           std::ranges::any_of(GetTasks(day), [](const Task &task) { return CanReceive(*task); });
}

bool Week::isAnythingDue()
{
    for (int day = 1; day <= days; ++day)
        if (isTaskDue(day))
            return true;
    return std::ranges::any_of(DataManager::SevenDayRewards,
                               [](const auto &reward) { return CanReceive(*reward); });
}

GoodsInfo Week::ItemDatas(const SevenDayReward &reward)
{
    RecordReader pieces(reward.Item, ":");
    return pieces.size() < 2 ? GoodsInfo() : GoodsInfo{pieces.number(), pieces.number(), 1};
}

void Week::ReceiveTaskRewards(const std::vector<Task> &finished)
{
    daily::Goods goods;
    for (const Task &task : finished)
        if (!std::exchange(task->IsReceived, true))
            std::ranges::move(daily::goodsOf(task->Item, task->ItemNum), std::back_inserter(goods));
    if (goods.empty())
        return;
    saveWeek();
    daily::handOver(daily::summed(goods), OUTPUTTYPE::不发送);
    onTaskProgressChange(nullptr);
}

void Week::ReceiveReward(SevenDayReward &reward)
{
    if (std::exchange(reward.IsReceived, true))
        return;
    saveWeek();
    daily::handOver({ItemDatas(reward)}, OUTPUTTYPE::不发送);
    onTaskProgressChange(nullptr);
}

// --- Experience for sale

Offer Week::expOffer(int box)
{
    constexpr bool unlogged = false;
    const auto row = DataManager::giftBoxData.find(&GiftBoxData::ID, box);
    return {
        box, 1,       row ? daily::goodsOf(row->Good, row->GoodNum) : daily::Goods(), {}, Offer::Everything,
        0,   unlogged};
}

std::vector<Offer> Week::expOffers()
{
    return {expOffer(7020), expOffer(7021), expOffer(7022)};
}

// --- For developers

void Week::TestAddDay()
{
    if (!HubState::AllowTestButton)
        return;
    thisWeek().CurDay = std::clamp(CurDay() + 1, 1, days);
    saveWeek();
    onTaskProgressChange(nullptr);
}

void Week::TestClearData()
{
    if (!HubState::AllowTestButton)
        return;
    beginWeek();
    ItemsManager::Instances().UseItem(expItem, CurExp());
    onTaskProgressChange(nullptr);
}

void Week::TestAddExp()
{
    if (!HubState::AllowTestButton)
        return;
    Grants::AddAllData(expItem, 10);
    onTaskProgressChange(nullptr);
}
