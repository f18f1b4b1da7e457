// Fuel, and what the command tower (CC), the spark furnace (SF) and the core cabin (RC) make.
#include "features/hometown/hometown_data_manager.h"
#include "framework/core/m_debug.h"
#include "framework/notice/notices.h"
#include "inventory/pay.h"

#include <algorithm>
#include <climits>

// --- Fuel

void HometownDataManager::HomeCCTimer_FuelCycle()
{
    const HomeBuildingData &tower = GetHomeBuildingData(Type::指挥塔);
    const float fuelForSecond = tower.effect(hometown::FuelAnHour) / 3600,
                fuelCount = tower.effect(hometown::PotCapacity);
    FuelPot &pot = home().fuel;
    const int64_t elapsed = HavePassTime(pot.time);
    // The time since the stamp is paid out at once and capped: at 3600 an hour, 30 seconds add 30,
    // so 90 in a pot of 100 becomes 100, not 120. A clock set back counts as one second and moves
    // the stamp to now.
    if (pot.value < fuelCount && elapsed != 0) // windows ask more often than once a second
        pot = {std::min(pot.value + fuelForSecond * float(elapsed < 2 ? 1 : elapsed), fuelCount),
               GetTimeStamp()};
}

void HometownDataManager::SetTotalFuel(int num)
{
    // Added in 64 bits and then clamped, so a large gain stops at INT_MAX instead of wrapping. The
    // number may be negative, which is how UsingFuel pays.
    home().totalFuel = int(std::clamp<int64_t>(int64_t(TotalFuel()) + num, 0, INT_MAX));
    SaveGame();
}

bool HometownDataManager::CollectFuel()
{
    FuelPot &pot = home().fuel;
    // Only whole units are paid out, and the fraction goes with the emptied pot: 7.9 gives 7.
    const int units = int(pot.value);
    if (units < 1)
        return false;
    // Emptied before SetTotalFuel, which saves; the other way round, the save would hold the units
    // both in the total and in the pot. The new stamp also drops the time the pot stood full.
    pot = {0, GetTimeStamp()};
    SetTotalFuel(units);
    return true;
}

bool HometownDataManager::UsingFuel(int num)
{
    // Checked first, because the clamp in SetTotalFuel would otherwise let a price be paid in
    // part.
    if (TotalFuel() < num)
        return toast("home_77"), false;
    SetTotalFuel(-num);
    return true;
}

// --- The command tower

void HometownDataManager::fillSlot(TaskReward &record, Type maker)
{
    const BuildReward *pool = GetCCandSFBuildingReward(int(maker), GetHomeBuildingData(maker).level);
    // An item id of 0 marks an empty slot, and the first one is filled.
    const size_t slot = size_t(std::ranges::find(record.itemId, 0) - record.itemId.begin());
    if (!pool || slot == record.itemId.size())
        return;
    // A draw that hits no weight gives a place past the end, and the slot then stays empty.
    if (const size_t drawn = size_t(BlackFaceRandom(pool->Prob)); drawn < pool->ItemId.size()) {
        record.itemId[slot] = pool->ItemId[drawn];
        record.itemNum[slot] = pool->Num.at(drawn);
    }
}

bool HometownDataManager::CheckCCRewardFilled()
{
    return std::ranges::count(home().ccReward.itemId, 0) == 0;
}

int HometownDataManager::crateSeconds()
{
    // The table's minutes are cut to whole ones first: 7.5 becomes 7, or 420 seconds.
    return TransferTimeToSeconds(int(GetHomeBuildingData(Type::指挥塔).effect(hometown::CrateMinutes)));
}

int HometownDataManager::secondsToNextCrate()
{
    const TaskReward &crates = home().ccReward;
    return crates.isStarted() && crates.durationTime ? crates.secondsLeft() : crateSeconds();
}

void HometownDataManager::HomeCCTimer_RewardCycle()
{
    TaskReward &crates = home().ccReward;
    if (CheckCCRewardFilled())
        return;
    // The length is kept in the record, so a crate under way keeps the time it began with when the
    // tower advances.
    if (crates.durationTime <= 0)
        crates.durationTime = crateSeconds();
    if (!crates.isStarted()) {
        crates.startTime = GetTimeStamp();
        return SaveGame();
    }
    // Whole crates since the stamp. The test for a length above 0 guards the division.
    const int64_t intervals =
        crates.durationTime > 0 ? HavePassTime(crates.startTime) / crates.durationTime : 0;
    if (intervals < 1)
        return;
    // No more draws than there are slots, however long the player was away.
    for (int64_t i = 0; i < std::min<int64_t>(intervals, crates.count); ++i)
        fillSlot(crates, Type::指挥塔);
    // The stamp moves by whole crates, so the rest still counts: with 600 seconds a crate, 1500
    // away give two crates and leave 300 towards the third. Once all slots are full the stamp is 0
    // and the time beyond is dropped.
    crates.startTime = CheckCCRewardFilled() ? 0 : crates.startTime + intervals * crates.durationTime;
    crates.durationTime = crateSeconds(); // a new level counts from the next crate on
    SaveGame();
    createItemEvent(Type::指挥塔);
}

void HometownDataManager::ClearCCReward()
{
    // Copied, because the slots are emptied before the goods are granted.
    const TaskReward made = home().ccReward;
    if (CheckCCRewardFilled())
        home().ccReward = {};
    else
        home().ccReward.emptySlots();
    UsingRCUnitTask(made);
}

// --- The spark furnace

bool HometownDataManager::StartSFTimer()
{
    // Paying stands last in the condition, so a furnace that runs or waits to be emptied costs
    // nothing. Level 3 asks for 260 fuel.
    const TaskReward &run = GetBuildSFReward();
    if (run.isStarted() || run.isFull || !UsingFuel(GetSFUseFuel(GetHomeBuildingData(Type::火花熔炉).level)))
        return false;
    PreSFTimer();
    return true;
}

void HometownDataManager::PreSFTimer()
{
    TaskReward &run = home().sfReward;
    run.startTime = GetTimeStamp();
    run.durationTime = int(GetHomeBuildingData(Type::火花熔炉).effect(hometown::RunMinutes) * 60);
    SaveGame();
    MDebug::Log(formatted("火花炉开始工作时间：{0}持续时间：{1}剩余时间：{1}",
                          {TimeUtility::TimeNow().text(), run.durationTime}));
}

void HometownDataManager::HomeSFTimer_Cycle()
{
    TaskReward &run = home().sfReward;
    // The run stays due until it is collected, so isFull is what stops a second roll.
    if (run.isFull || !run.isDue())
        return;
    const HomeBuildingData &furnace = GetHomeBuildingData(Type::火花熔炉);
    run.extra = IsLucky(furnace.effect(hometown::FlareChance));
    run.itemId[0] = Currencies::Diamond;
    // Cut to a whole number: 25 diamonds with a factor of 1.5 give 37.
    run.itemNum[0] =
        int(furnace.effect(hometown::RunDiamonds) * (run.extra ? furnace.effect(hometown::FlareFactor) : 1));
    // Slot 0 holds the diamonds. The counter only limits the draws, since fillSlot finds the empty
    // slot itself.
    for (int slot = 1; slot < run.count; ++slot)
        fillSlot(run, Type::火花熔炉);
    run.isFull = true;
    SaveGame();
    createItemEvent(Type::火花熔炉);
    MDebug::Log("火花炉停止工作");
}

void HometownDataManager::ClearSFReward()
{
    if (!home().sfReward.isFull)
        return;
    const TaskReward made = std::exchange(home().sfReward, {});
    UsingRCUnitTask(made);
}

// --- The core cabin

bool HometownDataManager::isCoreOpen(int rcId)
{
    return rcId <= int(GetHomeBuildingData(Type::核心舱).effect(hometown::OpenSlots));
}

int HometownDataManager::coreSeconds(const BuildCore &core)
{
    // The cut is a share of the time: 60 minutes with a cut of 0.25 take 2700 seconds.
    return TransferTimeToSeconds(core.Time, GetHomeBuildingData(Type::核心舱).effect(hometown::CoreCut));
}

void HometownDataManager::StartRC(int rcId)
{
    const BuildCore *core = GetRCBuildingReward(rcId);
    // The fuel is taken last, after each other reason to refuse. Slots count from 1, and coreSlot
    // throws on an id outside the list.
    if (core && isCoreOpen(rcId) && !coreSlot(rcId).isStarted() && UsingFuel(core->Power))
        SetBuildRCReward(rcId, coreSeconds(*core));
}

void HometownDataManager::SetBuildRCReward(int rcId, int durationTime)
{
    TaskReward &slot = coreSlot(rcId);
    slot.id = rcId;
    slot.startTime = GetTimeStamp();
    slot.durationTime = durationTime;
    SaveGame();
}

void HometownDataManager::HomeRCTime_Cycle()
{
    for (int rcId = 1; rcId <= hometown::coreSlots; ++rcId)
        if (coreSlot(rcId).isDue() && !coreSlot(rcId).hasItems())
            CreateRCItem(rcId);
}

void HometownDataManager::CreateRCItem(int rcId)
{
    const BuildCore *core = GetRCBuildingReward(rcId);
    if (!core)
        return;
    // Three picks that may repeat, then two tries at even odds for places not among them, so three
    // to five items as a rule.
    Numbers picks = RandomWithSameProbablity(1, 3, core->Prob);
    const Numbers extra = RandomWithProbablityExceptSome(0.5f, 2, core->Prob, picks);
    picks.insert(picks.end(), extra.begin(), extra.end());
    // The same picks index both lists, which keeps each item beside its count.
    coreSlot(rcId).itemId = GetItemWithArraySub(core->ItemId, picks);
    coreSlot(rcId).itemNum = GetItemWithArraySub(core->ItemNum, picks);
    SaveGame();
}

void HometownDataManager::ClearRCReward(int rcId)
{
    const TaskReward made = coreSlot(rcId);
    if (!made.hasItems())
        return MDebug::Log("错误！不存在任务数据！");
    coreSlot(rcId).Reset();
    UsingRCUnitTask(made);
}
