#pragma once
#include "engine/core/event.h"
#include "features/daily/common/rewards.h"
#include "features/daily/medal/medal_record.h"

struct Medal;
struct MedalPerk;
struct MedalTask;

// An item's total over a track of the season, and how much of it was claimed.
struct MedalRewardData {
    int rewardTypeId = 0, amount = 0, receivedCount = 0;
};

// The medal pass: a season of 70 days that the player chooses. Weekly tasks and purchases give experience,
// and each level a free reward and one for those who bought a track.
struct MedalDataManager {
    static constexpr const char *KeySave = "MedalSaveKey";

    static const MedalRecord &season();
    static int MedalActivityTypeIndex() { return season().MedalActivityTypeIndex; }
    static const Medal &medalInfo();               // the table's last row while none is chosen
    static inline bool MedalActivityInTime = true; // false: its tables are empty
    static inline Event<> changed;

    static void GetConfigs();
    static void SetType(int type);
    static void CheckMedalTime(); // ends the season after its last day
    static void ClearMedalData();
    static void ClearAllMedalData() { ClearMedalData(); }
    static void SaveMedalData();
    static void CheckMedalActivityPhase(); // spare: as the server's parameters have it
    static void CheckMedalActivityType();  // spare

    // --- Experience

    static void InitMedalTaskEvent(); // once in a run
    static void ExcuteTaskAction(const MedalTask &task);
    static void AddMedalExp(int value, bool isTask);
    static void AddPaidExp(int value);
    static void ResetMedalTask(); // a new week
    static bool ReachLimit();
    static std::shared_ptr<const MedalReward> playerNextMedalReward(); // none without a season

    // --- Rewards

    static bool canReceive(const MedalReward &row);
    static bool hasBonusNotReceive();
    static int GetCurrentReceiveRewardIndex(); // where the list begins
    static int milestoneAfter(int position);   // the next tenth row that is not claimed
    static std::vector<MedalRewardData> ConfigMedalReviewData(bool isNormal);
    static daily::Goods
    GetBonusDataFromMedalReward(const MedalReward &row); // marks it; the caller knows the level
    static void ReceiveBonus(const daily::Goods &lines);
    static void ReceiveAllReword();

    // A track was bought. When the order comes late, and no season runs, it counts for the next one.
    static void NormalAdvance();
    static void SuperAdvance();

    // Run after a grant. Windows that show heroes or skins set them, to draw themselves anew.
    static inline std::function<void()> ItemRewardAction, BonusDataFromAction;
    static void runRewardActions();

private:
    static MedalRecord &record();
    static void AdvanceMedal(const std::vector<MedalPerk> &entries);
};
