/*
 * Owns the live state of the hometown: it loads and repairs the save, drives the timers, keeps the
 * icons in step and hands out goods. home() is the way to the record, since it loads and repairs
 * it when a reading is due. Levels and remakes live in buildDatas while the game runs, and
 * SaveGame copies them into the record before it is stored. Once a second, while openTimer is set,
 * catchUp mends the stamps and then runs the production cycles on them.
 */
#include "features/hometown/hometown_data_manager.h"
#include "data/clock/clock_rules.h"
#include "data/save/save_data_manager.h"
#include "engine/core/time.h"
#include "framework/core/m_debug.h"
#include "inventory/goods_sum.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"

#include <algorithm>

std::optional<HomeSaveData> HometownDataManager::parse(const std::string &written)
{
    MDebug::Log("读取数据：" + written);
    bool isSound = true;
    HomeSaveData record = HomeDataToString::StringToData(written, &isSound);
    // The original text is put aside here, because the record that replaces it has defaults in
    // place of the damaged pieces.
    if (!isSound)
        SaveDataManager::putAside(HOME_DATA, written);
    record.hasData |= !isSound; // a damaged save is no new one
    // Id 0 marks the empty records that format() writes to fill a list, so real quests, tasks and
    // marks must have another id.
    for (auto *quests : {&record.firstPort, &record.secondPort, &record.thirdPort})
        std::erase_if(*quests, [](const AirPortTask &task) { return task.id == 0; });
    std::erase_if(record.tasks, [](const AdvanceTask &task) { return task.id == 0; });
    std::erase_if(record.refreshTime, [](const RefreshTime &mark) { return mark.id == 0; });
    return record;
}

// A list without anything in it is written as a row of empty records.
std::string HometownDataManager::format(const HomeSaveData &record)
{
    // Works on a copy, so that the filler records never reach the live lists.
    HomeSaveData whole = record;
    const auto fill = [](auto &list, size_t count) {
        // Only an empty list is filled: no quests become six empty records, while a single quest
        // is written alone.
        if (list.empty())
            list.resize(count);
    };
    fill(whole.tasks, hometown::buildingCount);
    for (auto *quests : {&whole.firstPort, &whole.secondPort, &whole.thirdPort})
        fill(*quests, hometown::buildingCount);
    fill(whole.refreshTime, 3);
    return HomeDataToString::DataToString(whole);
}

HomeSaveData &HometownDataManager::home()
{
    // LoadGame has to run before the record is handed out, since other code indexes its lists
    // without checking their length.
    if (saved.readIfDue())
        LoadGame();
    return *saved;
}

// Gives every list the length that the rules count on.
void HometownDataManager::LoadGame()
{
    using namespace hometown;
    MDebug::Log("data");
    HomeSaveData &record = *saved;
    if (!record.hasData)
        MDebug::Log("数据为空，重新加载新数据...");
    record.buildLevel.resize(buildingCount);
    record.buildBreak.resize(buildingCount);
    buildDatas.clear();
    // A building stands at its type minus one. The constructor corrects the levels, so a saved 0
    // becomes level 1 here and goes back into the record as 1 with the next SaveGame.
    for (size_t i = 0; i < buildingCount; ++i)
        buildDatas.emplace_back(Type(i + 1), record.buildLevel[i], record.buildBreak[i]);

    record.totalFuel = std::max(0, record.totalFuel);
    // Keeps a damaged or absurd amount of fuel between 0 and a billion.
    record.fuel.value = std::clamp(record.fuel.value, 0.f, 1e9f);
    // A stamp of 0 would count as fuel time running since 1970, so the count starts now.
    if (!record.fuel.time)
        record.fuel.time = GetTimeStamp();
    for (TaskReward *run : {&record.ccReward, &record.sfReward}) {
        run->count = rewardSlots;
        run->itemId.resize(rewardSlots);
        run->itemNum.resize(rewardSlots);
    }
    if (record.sfReward.isFull)
        MDebug::Log("火花炉：工作完成");
    // Adds the missing core slots as empty runs and cuts off those beyond six.
    record.rcReward.resize(coreSlots);
    for (TaskReward &slot : record.rcReward)
        slot.count = rewardSlots;
    releaseStrandedHeroes();
}

void HometownDataManager::SaveGame()
{
    // Calling home() first makes sure that buildDatas is filled from the save before it is written
    // back.
    HomeSaveData &record = home();
    // buildDatas has the last word: a level written straight into record.buildLevel is overwritten
    // here.
    for (size_t i = 0; i < buildDatas.size(); ++i) {
        record.buildLevel[i] = buildDatas[i].level;
        record.buildBreak[i] = buildDatas[i].changeLv;
    }
    saved.save();
    MDebug::Log("保存数据");
    updateIcons();
}

void HometownDataManager::StartHomeTeach()
{
    MDebug::Log("开启航空港教程！");
    home().hasData = true;
    SaveGame();
}

void HometownDataManager::startOver()
{
    // The stored text is emptied before the loaded copy is dropped, so that whoever reads again on
    // the refresh finds the new start.
    SaveDataManager::SaveData(HOME_DATA, "");
    saved.forget();
    refreshInterface();
    MDebug::Log("清空数据，初始化");
}

void HometownDataManager::skipAnHour(Type maker)
{
    // Any maker other than the tower means the furnace. Moving the start back by 3600 seconds lets
    // the run appear an hour older. A run that has not begun, is full, or starts in the future is
    // left alone.
    TaskReward &run = maker == Type::指挥塔 ? home().ccReward : home().sfReward;
    if (HavePassTime(run.startTime) < 0)
        MDebug::Log("还未到达的时间！你是怎么做到的？");
    else if (run.isStarted() && !run.isFull)
        run.startTime -= 3600;
}

void HometownDataManager::frame()
{
    // A frame that finds 1 or more on the counter takes off one second and keeps the rest, so 1.2
    // becomes 0.2. The other frames add their own length.
    const bool isNewSecond = time >= 1;
    time += isNewSecond ? -1 : Time::delta;
    if (openTimer) {
        if (isNewSecond) {
            catchUp();
            delayTimer();
        }
        timer();
    }
    // The request is cleared before the call, so one made during the refresh survives to the next
    // frame. With no listener it is simply dropped.
    if (std::exchange(NeedRefresh, false) && !refreshInterface.empty()) {
        MDebug::Log("家园系统界面刷新！");
        refreshInterface();
    }
}

// What a clock has begun that was wrong, or further east, begins now.
static bool bringStampsBack(HomeSaveData &record)
{
    bool any = false;
    const auto bring = [&](int64_t &stamp) {
        // bringBack changes `since` and tells whether it did, so a stamp is written, and a save
        // asked for, only when something moved.
        if (DateTime since = DateTime::fromUnix(stamp); bringBack(since)) {
            stamp = since.toUnix();
            any = true;
        }
    };
    for (AdvanceTask &task : record.tasks)
        bring(task.startTime);
    for (auto *quests : {&record.firstPort, &record.secondPort, &record.thirdPort})
        for (AirPortTask &quest : *quests)
            bring(quest.startTime);
    for (TaskReward &slot : record.rcReward)
        bring(slot.startTime);
    for (int64_t *stamp : {&record.ccReward.startTime, &record.sfReward.startTime, &record.fuel.time})
        bring(*stamp);
    return any;
}

// A hometown that was never seen rests: a save of its own would cost the player the tutorial.
void HometownDataManager::catchUp()
{
    if (homeTeach())
        return;
    // Comes before the cycles, because they measure from these stamps.
    if (bringStampsBack(home()))
        SaveGame();
    HomeCCTimer_FuelCycle();
    HomeCCTimer_RewardCycle();
    HomeSFTimer_Cycle();
    HomeRCTime_Cycle();
    updateIcons(); // a quest ends without a change
}

const std::vector<HomeBuildingData> &HometownDataManager::GetHomeBuildingDatas()
{
    home(); // is read by now
    return buildDatas;
}

const HomeBuildingData &HometownDataManager::GetHomeBuildingData(Type type)
{
    // Max and other values outside 1 to 6 would index past the list. They get an empty building
    // instead, static so that the returned reference stays valid.
    if (int(type) < 1 || int(type) > hometown::buildingCount) {
        static const HomeBuildingData none(Type(0), 0);
        MDebug::LogError(formatted("不存在的建筑id:{0}", {type}));
        return none;
    }
    return GetHomeBuildingDatas()[size_t(type) - 1];
}

void HometownDataManager::SetBuildTips(Type type, bool show)
{
    if (show)
        needBuildTips.insert(type);
    else
        needBuildTips.erase(type);
}

const BuildLevel *HometownDataManager::GetCurBuildingLevel()
{
    return GetBuildingLevel(int(curHomeBuilding), GetCurHomeBuildingData().level);
}

const BuildBreak *HometownDataManager::GetCurBuildingBreak()
{
    return GetBuildingBreak(int(curHomeBuilding), GetCurHomeBuildingData().changeLv);
}

const BuildEffect *HometownDataManager::GetCurBuildingEffect()
{
    return GetBuildingEffect(int(curHomeBuilding), GetCurHomeBuildingData().level);
}

const BuildReward *HometownDataManager::GetCurCCandSFBuildingReward()
{
    return GetCCandSFBuildingReward(int(curHomeBuilding), GetCurHomeBuildingData().level);
}

std::vector<const BuildQuest *> HometownDataManager::GetCurbuildingQuest()
{
    return GetBuildingQuestForBuildID(int(curHomeBuilding));
}

bool HometownDataManager::isLocked(Type type)
{
    // The tower is exempt, as it is the measure for the others. With tarLv 5 a building is locked
    // at tower level 4 and opens at 5.
    return type != Type::指挥塔 && GetHomeBuildingData(Type::指挥塔).level < GetHomeBuildingData(type).tarLv;
}

bool HometownDataManager::isWorking(Type type)
{
    // Taking the work as Timed means that airport quests are judged by Timed::isDue here and not
    // by their own.
    const auto runs = [](const hometown::Timed &work) { return work.isStarted() && !work.isDue(); };
    if (type == Type::指挥塔)
        return !CheckCCRewardFilled();
    if (type == Type::火花熔炉)
        return runs(home().sfReward);
    return type == Type::核心舱 ? std::ranges::any_of(GetBuildRCRewards(), runs)
                                : std::ranges::any_of(GetAirPortTasks(type), runs);
}

void HometownDataManager::SetIconState(Type type, bool state)
{
    // Stores the new state and compares it with the old, so the events fire only on a change and
    // updateIcons may run every second. A type outside showIcons makes at() throw.
    if (std::exchange(showIcons.at(size_t(type) - 1), state) != state)
        (state ? showIconEvent : hideIconEvent)(type);
}

void HometownDataManager::updateIcons()
{
    // The tower's icon shows as soon as its first slot holds an item, the furnace's only once the
    // run is full.
    SetIconState(Type::指挥塔, home().ccReward.hasItems());
    SetIconState(Type::火花熔炉, home().sfReward.isFull);
    SetIconState(Type::核心舱, std::ranges::any_of(GetBuildRCRewards(), &TaskReward::hasItems));
    CheckAPTaskGoing();
}

void HometownDataManager::CheckAPTaskGoing()
{
    for (const Type airport : {Type::第一空港, Type::第二空港, Type::第三空港})
        SetIconState(airport, std::ranges::any_of(GetAirPortTasks(airport), &AirPortTask::isDue));
}

// Saves too, so the caller empties its record first.
void HometownDataManager::grant(const std::vector<int> &ids, const std::vector<int> &counts)
{
    std::vector<GoodsInfo> given;
    // Lists of unequal length are read up to the shorter one, and empty slots are skipped: ids 5
    // and 0 with counts 3 and 2 give three of item 5 and nothing else.
    for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i)
        if (ids[i] > 0 && counts[i] > 0) {
            Grants::AddAllData(ids[i], counts[i]);
            given.emplace_back(ids[i], counts[i]);
        }
    // Runs even when nothing was given, because the caller's emptied record still has to be
    // stored.
    SaveGame();
    if (!given.empty())
        GainedGoods::SetGetWindowUI(summed(given));
}
