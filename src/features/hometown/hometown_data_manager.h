#pragma once
#include "data/save/saved.h"
#include "engine/core/event.h"
#include "features/hometown/home_building_data.h"
#include "features/hometown/text_format_util.h"
#include "features/hometown/weighted_draws.h"
#include "framework/core/single_mono.h"
#include <set>

// The player's hometown. All work is a stamp and a duration, so time away is made up by the next look at the
// clock. Each change saves the whole.
class HometownDataManager final : public SingleMono<HometownDataManager>,
                                  public hometown::Tables,
                                  public hometown::WeightedDraws {
public:
    using Type = HomeBuildingType;
    static constexpr const char *HOME_DATA = "39";
    static constexpr int fuelGrant = 100050, redrawDiamonds = 30, COUNT_SELECTEDROLE = 3;

    static inline Event<> timer, delayTimer; // each frame, each second
    static inline Event<> refreshInterface;
    static inline Event<Type> createItemEvent, changeBuildingEvent;
    static inline Event<Type> showIconEvent, hideIconEvent; // goods wait there, or are gone
    static inline Event<int> startAirPortTask;

    Type curHomeBuilding = Type::指挥塔;
    int curTask = 0; // the quest for which heroes are chosen
    bool openTimer = true;

    void frame() override;
    void appPaused(bool paused) override { NeedRefresh = NeedRefresh || !paused; }
    void catchUp(); // with the clock
    void SaveGame();
    static int64_t GetTimeStamp() { return TimeUtility::TimeStamp(); }
    static int64_t HavePassTime(int64_t stamp) { return TimeUtility::TimePassUntilNow(stamp); }
    bool homeTeach() { return !home().hasData; }
    void StartHomeTeach(); // notes that it was begun

    // --- For developers
    void startOver();
    void skipAnHour(Type maker); // of the tower's or the furnace's run

    // --- Buildings
    const std::vector<HomeBuildingData> &GetHomeBuildingDatas();
    const HomeBuildingData &GetHomeBuildingData(Type type);
    const HomeBuildingData &GetCurHomeBuildingData() { return GetHomeBuildingData(curHomeBuilding); }
    void SetBuildTips(Type type, bool show); // it has opened, and the player was not told yet
    const std::set<Type> &GetBuildUnlockTips() const { return needBuildTips; }
    bool isLocked(Type type);
    bool isWorking(Type type);
    bool GetIconState(Type type) const { return showIcons.at(size_t(type) - 1); }
    void SetIconState(Type type, bool state);

    // The table's rows of the building that is looked at. Spare.
    const BuildLevel *GetCurBuildingLevel();
    const BuildBreak *GetCurBuildingBreak();
    const BuildEffect *GetCurBuildingEffect();
    const BuildReward *GetCurCCandSFBuildingReward();
    std::vector<const BuildQuest *> GetCurbuildingQuest();

    // --- Advancing
    bool isLvlWindow() { return GetCurHomeBuildingData().nextStep() == HomeTaskType::升级; }
    std::vector<AdvanceTask> &GetAdvanceTasks() { return home().tasks; }
    AdvanceTask &GetAdvanceTaskForType(Type type);
    static bool CheckAdvanceTask(const AdvanceTask &task) { return task.isDue(); }
    bool HaveAdvanceTask(Type type);
    const AdvanceTask *HaveAdvanceTaskWithReturn(Type type); // completes one whose time is up
    bool AddAdvanceTask(Type type, HomeTaskType taskType);
    void ClearAdvanceTask(Type type);
    static int TransferTimeToSeconds(int mins, float reduce = 0)
    {
        return int((1 - reduce) * float(mins * 60));
    }
    static std::vector<int> GetSpeendList(HomeSpeedType speedType);
    hometown::Timed *workToSpeedUp(Type type, HomeSpeedType speedType, int taskId); // none unless it runs
    bool UsingSpeedUp(Type type, HomeSpeedType speedType, int taskId, int speedItemId, int count);

    // --- Production
    const FuelPot &FuelPool() { return home().fuel; }
    int TotalFuel() { return home().totalFuel; }
    void SetTotalFuel(int num); // adds
    bool CollectFuel();
    bool UsingFuel(int num);

    const TaskReward &GetBuildCCReward() { return home().ccReward; }
    bool CheckCCRewardFilled();
    int secondsToNextCrate();
    void ClearCCReward();

    static int GetSFUseFuel(int level) { return level * 20 + 200; }
    const TaskReward &GetBuildSFReward() { return home().sfReward; }
    bool StartSFTimer(); // for fuel
    void ClearSFReward();

    const std::vector<TaskReward> &GetBuildRCRewards() { return home().rcReward; }
    const TaskReward &GetBuildRCRewardForId(int rcId) { return coreSlot(rcId); }
    bool isCoreOpen(int rcId);
    int coreSeconds(const BuildCore &core);
    void StartRC(int rcId); // for fuel
    void ClearRCReward(int rcId);

    // --- Airports
    std::vector<AirPortTask> &GetAirPortTasks(Type airport);
    AirPortTask *GetAirPortTask(Type airport, int taskId);
    const std::vector<AirPortTask> &todaysQuests(Type airport); // drawn when that is due, and sorted
    bool IsNeedRefresh(Type airport);
    bool buyNewQuests(Type airport);
    bool hasFreeBalloon(Type airport);
    const std::vector<TaskRole> &GetAirPortTaskRoles() { return home().taskRoles; }
    const TaskRole *GetAirPortTaskRole(int taskId); // none unless somebody is away on that quest
    std::vector<int> GetUnselectRoles();            // the heroes who are away, on any quest
    void StartExt(int id) { curTask = id; }         // its heroes are chosen next
    static float successProb(const BuildQuest &quest, const std::vector<int> &heroes);
    bool StartAirPortTask(int taskId, const std::vector<int> &heroes);
    enum class QuestEnd { NotDue, Failed, Rewarded };
    QuestEnd EndAirPortTask(int taskId);

    // A list that the save has, and which nothing in the game uses.
    const std::vector<int> &GetSelectedRoles() { return home().selectedRoleList; }
    void SetSelectedRoles(const std::vector<int> &ids); // spare: adds those that are new

private:
    HomeSaveData &home();
    void LoadGame();
    void releaseStrandedHeroes();
    void updateIcons();
    void CheckAPTaskGoing();
    void grant(const std::vector<int> &ids, const std::vector<int> &counts);
    void UsingRCUnitTask(const TaskReward &made) { grant(made.itemId, made.itemNum); } // of any maker

    bool UsingAdvanceTask(const BuildAdvance &cost);
    void BuildingLevelUp(Type type);
    void BuildingRemake(Type type);

    void HomeCCTimer_FuelCycle();
    void HomeCCTimer_RewardCycle();
    void PreSFTimer();
    void HomeSFTimer_Cycle();
    void HomeRCTime_Cycle();
    int crateSeconds();
    void fillSlot(TaskReward &record, Type maker);
    TaskReward &coreSlot(int rcId) { return home().rcReward.at(size_t(rcId - 1)); }
    void SetBuildRCReward(int rcId, int durationTime);
    void CreateRCItem(int rcId);

    std::vector<RefreshTime> &GetRefreshTime() { return home().refreshTime; }
    RefreshTime &GetAirPortRefreshTime(Type airport);
    void SetAirPortRefreshTime(Type airport);
    void ClearAirPortRefreshTime(Type airport) { GetAirPortRefreshTime(airport).done = false; }
    void drawQuests(Type airport);
    std::vector<int> GetIdsForRandom(Type airport, int level, const std::vector<AirPortTask> &listed);
    void SetAirPortTasks(Type airport, std::vector<AirPortTask> tasks);
    void SetAirPortTaskRole(TaskRole role);
    void ClearAirPortTaskRole(int taskId);
    void SetAirPortData(AirPortTask &task, const BuildQuest &quest); // it begins, and its end is rolled
    void FinishAirPortTask(AirPortTask &task);
    bool UsingAirPortTaskReward(const AirPortTask &task); // false: it has brought nothing

    static std::optional<HomeSaveData> parse(const std::string &written);
    static std::string format(const HomeSaveData &record);
    Saved<HomeSaveData> saved{HOME_DATA, parse, format};
    std::vector<HomeBuildingData> buildDatas;
    std::set<Type> needBuildTips;
    float time = 1;
    std::array<bool, hometown::buildingCount> showIcons{};
    bool NeedRefresh = false;
};
