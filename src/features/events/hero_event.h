#pragma once
#include "data/tables/rows/events.h"
#include "engine/text/ordered_map.h"
#include "features/events/common.h"

struct HeroData;

// The fights that count. Each odd one asks for the hero that its row names; a row's id is one more.
enum class HerotaskType {
    Story,
    StoryWithHero,
    Prison,
    PrisonWithHero,
    WorldBoss,
    WorldBossWithHero,
    Guard,
    GuardWithHero,
    Tower,
    TowerWithHero,
    Arena,
    ArenaWithHero,
    TeamArena,
    TeamArenaWithHero,
    Chase,
};

struct HeroEventRecord {
    int KavroGift_328 = 0, KavroGift_648 = 0;
    std::vector<int> heroTargetIds; // claimed
    OrderedMap<int, int> heroTaskTimeDics;
    std::vector<int> heroTaskIds;  // whose points were claimed
    std::vector<int> NoReceiveIds; // claimed rewards for points

    std::string ToString() const;
    static std::optional<HeroEventRecord> Parse(const std::string &text);
};

// The event around one hero: goods for owning and raising him, points for fights, and two packs. Each time it
// comes, all of that begins anew.
struct HeroKavroManager {
    using Target = std::shared_ptr<const HerotargetData>;
    using Task = std::shared_ptr<const HeroTaskData>;

    static constexpr int hero = 5010;
    static constexpr const char *heldUntil = "HERO_LumivaneKEY_until"; // the entry with its record's last day
    static inline events::Period period;
    static bool IsOpenActivity();

    // --- Targets

    static bool IsComplete(const HerotargetData &target);
    static bool IsReceive(const HerotargetData &target);
    static std::vector<Target> GetSortList(); // without the last one, the grand target
    static events::Goods GetGoodsInfos(const HerotargetData &target);
    static void ReceiveItems(const HerotargetData &target);
    static bool IsHaveCanReceiveTarget();

    // --- Tasks and their points

    static void CompleteHeroTask(HerotaskType kind, const std::vector<std::shared_ptr<HeroData>> &heroes = {},
                                 int count = 1, bool isTest = false);
    static Task GetHeroTaskDataByID(int id);
    static int CompleteTime(const HeroTaskData &task);
    static bool IsComplete(const HeroTaskData &task) { return CompleteTime(task) >= task.Time; }
    static bool IsReceive(const HeroTaskData &task);
    static std::vector<Task> GetSortTaskList();
    static void ReceiveData(const HeroTaskData &task);

    static int AllPoint();
    static int CompletePoint();
    static bool IsComplete(const HeroTaskRewardData &reward) { return CompletePoint() >= reward.PointNeed; }
    static bool IsReceive(const HeroTaskRewardData &reward);
    static void ReceiveRewardData(const HeroTaskRewardData &reward);
    static bool isHaveCanReceiveTaskData();

    template<class Row> static bool isDue(const Row &row) { return IsComplete(row) && !IsReceive(row); }

    // --- Packs. Buying one does not set its flag: both are sold without end.

    static void Buy648Gift(), Buy328Gift();
    static void SetKavro648Gift(), SetKavro328Gift();     // the first is spare
    static bool IsBuyKavroGift648(), IsBuyKavroGift328(); // the first is spare
};

// An earlier layout of the event keeps a list of its own of the targets that were claimed.
struct HeroTargetManager {
    static std::vector<int> NoReceiveIds();
    static void ReceiveItems(const HerotargetData &target);
};
