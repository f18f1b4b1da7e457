#pragma once
#include "economy/offers/offers.h"
#include "engine/core/event.h"
#include "features/daily/common/rewards.h"

struct SevenDayReward;
struct SevenDayTask;

enum class SevenDayTaskType { None, Stage, Gear, Consume, Union, Hometown, TopUp, Heroes };
enum class MapTypeEnum { None, Story, Arena, Tower, Prison, TeamArena, Chase, Guard, WorldBoss, Spark };
enum class EquipTaskType {
    None,
    EquipmentObtained,
    EquipmentLevelled,
    ZecterObtained,
    ZecterUpgraded,
    CardObtained,
    CardUpgraded,
    RuneObtained,
    RuneUpgraded,
    EquipmentMelted,
};

// The new player's first week: each day brings tasks, whose experience unlocks a row of rewards. The days run
// from the first look at its window. Progress lies on the tables' rows.
struct SevenDayDataManager {
    using Task = std::shared_ptr<SevenDayTask>;
    static constexpr int days = 7, expItem = 111;

    static int CurDay();
    static int CurExp();
    static bool ActivityInTime();
    static bool AllRewardsReceived();
    static DateTime activityEndTime();
    static std::string ActivityRemainTimeString();
    static void OpenSevenDayPanel();
    static void SetFirstEnter();

    static std::vector<Task> GetTasks(int day);
    static int curCompleteTimes(const SevenDayTask &task);
    static bool IsCompleted(const SevenDayTask &task);
    static bool CanReceive(const SevenDayTask &task);
    static bool CanReceive(const SevenDayReward &reward);
    static bool isTaskDue(int day); // a finished one of that day waits for its claim
    static bool isAnythingDue();
    static GoodsInfo ItemDatas(const SevenDayReward &reward);

    // Reports reach the tasks of all days, also of those to come.
    static void CompleteTask(MapTypeEnum mapType, int mapId, int times = 1);
    static void CompleteTask(SevenDayTaskType taskType, int times, bool isAdd);
    static void CompleteEquipTask(EquipTaskType equipTaskType, int quality, int times = 1);
    static void CompleteConsumeTask(int itemId, int count);
    static void CompleteHeroTask(); // counts the heroes anew
    static void AddTaskCompleteTimes(SevenDayTask &task, int times, bool isAdd = true);
    static inline Event<const SevenDayTask *> onTaskProgressChange; // none: any may have changed

    // Whoever offers the claim has asked CanReceive.
    static void ReceiveTaskReward(const Task &finished) { ReceiveTaskRewards({finished}); }
    static void ReceiveTaskRewards(const std::vector<Task> &finished);
    static void ReceiveReward(SevenDayReward &reward);

    // Boxes of experience, for money.
    static Offer expOffer(int box);
    static std::vector<Offer> expOffers();

    // What the player did in other features before the week began. Each fills in its own.
    static inline bool (*isSparkLevelPassed)(int mapId) = nullptr;
    static inline void (*whenInUnion)(std::function<void()> isMember) = nullptr;
    static inline int (*commandTowerLevel)() = nullptr;

    static void TestAddDay();
    static void TestClearData();
    static void TestAddExp();
};
