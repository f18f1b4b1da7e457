// Upgrades, remakes and speeding up.
#include "data/tables/rows/items.h"
#include "economy/vip/vip_tower_sys.h"
#include "features/daily/seven_days/seven_day_data_manager.h"
#include "features/hometown/hometown_data_manager.h"
#include "framework/core/m_debug.h"
#include "framework/notice/tips_window.h"
#include "framework/text/text.h"
#include "inventory/item_data_manager.h"
#include "inventory/pay.h"

#include <algorithm>

// Adds an empty task when the type has none, so even a question may lengthen the list. That can
// move its elements: don't keep the reference across a call for another type.
AdvanceTask &HometownDataManager::GetAdvanceTaskForType(Type type)
{
    std::vector<AdvanceTask> &tasks = GetAdvanceTasks();
    if (const auto found = std::ranges::find(tasks, int(type), &AdvanceTask::id); found != tasks.end())
        return *found;
    tasks.emplace_back().id = int(type);
    return tasks.back();
}

bool HometownDataManager::HaveAdvanceTask(Type type)
{
    const AdvanceTask &task = GetAdvanceTaskForType(type);
    return task.taskType != HomeTaskType::无 && task.isStarted();
}

const AdvanceTask *HometownDataManager::HaveAdvanceTaskWithReturn(Type type)
{
    // Finished work takes effect when someone asks for it: ClearAdvanceTask raises the building
    // here. The task is looked up again afterwards, because it may just have been cleared.
    if (HaveAdvanceTask(type) && CheckAdvanceTask(GetAdvanceTaskForType(type)))
        ClearAdvanceTask(type);
    return HaveAdvanceTask(type) ? &GetAdvanceTaskForType(type) : nullptr;
}

bool HometownDataManager::AddAdvanceTask(Type type, HomeTaskType taskType)
{
    if (HaveAdvanceTask(type))
        return MDebug::Log("创建任务失败！错误：已存在任务！"), false;
    const HomeBuildingData &building = GetHomeBuildingData(type);
    const std::optional<BuildAdvance> cost = BuildAdvance::of(building, taskType);
    // A step without a cost row, or one that isn't the building's next, is refused before anything
    // is paid.
    if (!cost || taskType == HomeTaskType::无 || taskType != building.nextStep())
        return false;
    if (!UsingAdvanceTask(*cost))
        return MDebug::Log("创建任务失败！错误：道具不足！"), false;
    // Replaces the type's whole entry. The table's time is multiplied by 60, so 30 becomes 1800.
    GetAdvanceTaskForType(type) = {{GetTimeStamp(), cost->Time * 60}, int(type), taskType};
    SaveGame();
    return true;
}

std::vector<ItemAmount> BuildAdvance::materials() const
{
    std::vector<ItemAmount> price;
    // The two lists belong together by place; at() throws if a material has no number.
    for (size_t i = 0; i < ItemId.size(); ++i)
        price.push_back({ItemId[i], ItemNum.at(i)});
    return price;
}

bool BuildAdvance::canStart() const
{
    // Only asks and takes nothing. UsingAdvanceTask checks the VIP level again and does the
    // paying.
    return VipTowerSys::VipLevel() >= VipLv && canPay(materials()) && canPay({{PriceType, Price}});
}

bool HometownDataManager::UsingAdvanceTask(const BuildAdvance &cost)
{
    if (VipTowerSys::VipLevel() < cost.VipLv)
        return TipsWindow::Instance().CreatTips(text("home_79") + std::to_string(cost.VipLv)), false;
    std::vector<ItemAmount> price = cost.materials();
    // Materials and price go into one payment, so a single answer covers both.
    price.push_back({cost.PriceType, cost.Price});
    return pay(price);
}

void HometownDataManager::ClearAdvanceTask(Type type)
{
    // Cleared first: who hears of the new level may ask for the task again.
    const AdvanceTask task = std::exchange(GetAdvanceTaskForType(type), {{}, int(type)});
    if (task.taskType == HomeTaskType::改造)
        BuildingRemake(type);
    else if (task.taskType == HomeTaskType::升级)
        BuildingLevelUp(type);
    else
        MDebug::LogError("当前建筑无任务。");
    // Saved after the building has changed, so that the emptied task and the new level are stored
    // together.
    SaveGame();
    refreshInterface();
}

void HometownDataManager::BuildingLevelUp(Type type)
{
    static const std::map<int, Type> openedByTower = {{2, Type::第一空港},
                                                      {3, Type::火花熔炉},
                                                      {4, Type::第二空港},
                                                      {5, Type::核心舱},
                                                      {7, Type::第三空港}};
    HomeBuildingData &building = buildDatas.at(size_t(type) - 1);
    // Types count from 1 and places from 0. This writes through the reference, so building.level
    // below is already the new level, which stops at highestLevel.
    building = {type, std::min(building.level + 1, HomeBuildingData::highestLevel), building.changeLv};
    if (hometown::isAirport(type))
        ClearAirPortRefreshTime(type);
    changeBuildingEvent(type);
    if (type != Type::指挥塔)
        return;
    HomeCCTimer_FuelCycle();
    // Only the 指挥塔 gets this far. Its level 3 opens 火花熔炉, for example, while level 6 isn't in the
    // map and opens nothing.
    if (const auto opened = openedByTower.find(building.level); opened != openedByTower.end())
        SetBuildTips(opened->second, true);
    SevenDayDataManager::CompleteTask(SevenDayTaskType::Hometown, building.level, false);
}

void HometownDataManager::BuildingRemake(Type type)
{
    HomeBuildingData &building = buildDatas.at(size_t(type) - 1);
    // A remake keeps the level and raises changeLv alone.
    building = {type, building.level, building.changeLv + 1};
}

std::vector<int> HometownDataManager::GetSpeendList(HomeSpeedType speedType)
{
    return speedType == HomeSpeedType::建筑加速 ? std::vector{62, 63, 64} : std::vector{84, 85, 86};
}

hometown::Timed *HometownDataManager::workToSpeedUp(Type type, HomeSpeedType speedType, int taskId)
{
    hometown::Timed *work = &GetAdvanceTaskForType(type);
    if (speedType == HomeSpeedType::远征加速)
        work = GetAirPortTask(type, taskId);
    // Work that hasn't started or is already due gives null, so no items are spent on it.
    // GetAirPortTask may give null as well.
    return work && work->isStarted() && !work->isDue() ? work : nullptr;
}

bool HometownDataManager::UsingSpeedUp(Type type, HomeSpeedType speedType, int taskId, int speedItemId,
                                       int count)
{
    const auto item = ItemDataManager::getItemInfo(speedItemId);
    hometown::Timed *work = workToSpeedUp(type, speedType, taskId);
    // Payment stands last in the condition, so items are taken only when everything else is in
    // order.
    if (!item || !work || count < 1 || !pay({{speedItemId, count}}))
        return false;
    // The start moves back and the length stays: two items of value 15 move it by 1800. The count
    // is widened first, so that the product is worked out in 64 bits.
    work->startTime -= int64_t(count) * item->Value * 60;
    SaveGame();
    return true;
}
