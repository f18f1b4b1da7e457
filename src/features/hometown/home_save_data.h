// What the save holds of the hometown. Stamps are whole seconds since 1970, by the trusted clock.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

enum class HomeBuildingType { 指挥塔 = 1, 火花熔炉, 核心舱, 第一空港, 第二空港, 第三空港, Max = 106 };
enum class HomeTaskType { 无, 升级, 改造 };
enum class HomeSpeedType { 建筑加速 = 1, 远征加速 };

namespace hometown {

inline constexpr int buildingCount = 6, coreSlots = 6, rewardSlots = 4;

// Work that takes its time, also while the game is shut.
struct Timed {
    int64_t startTime = 0; // 0: not begun
    int durationTime = 0;

    bool isStarted() const { return startTime != 0; }
    int secondsLeft() const; // never more than it takes, wherever the clock stands
    bool isDue() const { return isStarted() && secondsLeft() == 0; }
    float part() const; // that is done, 0 to 1
};

}

struct FuelPot {
    float value = 0;
    int64_t time = 0;
};

struct AdvanceTask : hometown::Timed {
    int id = 0;
    HomeTaskType taskType = HomeTaskType::无;

    std::string I18N_taskType() const;
};

struct AirPortTask : hometown::Timed {
    int id = 0, level = 0, quality = 0;
    bool done = false, bigReward = false;
    std::vector<int> constantIds, constantNums, norItemIds, norItemNums, rareItemIds, rareItemNums;

    bool isGoing() const { return isStarted() && !done; }
    bool isDue() const; // when more than its time has passed
};

struct RefreshTime {
    int id = 0;
    bool done = false;
    int64_t lastTime = 0;
};

// The heroes who are out on a quest.
struct TaskRole {
    int taskId = 0;
    float successProb = 0;
    int durationTime = 0;
    std::vector<int> roles;
};

// The run of the tower, the furnace or a core slot, and what it has made.
struct TaskReward : hometown::Timed {
    int id = 0, count = hometown::rewardSlots;
    bool isFull = false, extra = false;
    std::vector<int> itemId = std::vector<int>(hometown::rewardSlots), itemNum = itemId;

    bool hasItems() const { return !itemId.empty() && itemId[0] != 0; }
    void emptySlots();
    void Reset();
};

struct HomeSaveData {
    bool hasData = false; // the player has visited it. A grant of fuel before the first visit is saved too
    FuelPot fuel;
    int totalFuel = 0;
    std::vector<int> buildLevel = std::vector<int>(hometown::buildingCount), buildBreak = buildLevel;
    std::vector<AdvanceTask> tasks;
    TaskReward ccReward, sfReward;
    std::vector<TaskReward> rcReward;
    std::vector<AirPortTask> firstPort, secondPort, thirdPort;
    std::vector<RefreshTime> refreshTime;
    std::vector<int> selectedRoleList; // no part of the game fills it; older saves have it
    std::vector<TaskRole> taskRoles;   // who is away

    std::string ToString() const;
};

struct HomeDataToString {
    static std::string DataToString(const HomeSaveData &record);
    // What is damaged reads as its default, and clears `isSound`.
    static HomeSaveData StringToData(const std::string &text, bool *isSound = nullptr);
};
