#pragma once
#include "inventory/output_type.h"
#include "sdk/common/log_data.h"
#include "sdk/common/voza_inf.h"
#include <map>

// The game's side of the publisher's SDK: tells it how far the player is, and takes the rewards of its
// servers.
class DefaultSDKInfImpl final : public VOZAInf {
public:
    void ShowAlertTip(const std::string &) override {} // the game has words of its own
    std::string getPackageData() override;
    bool ChangeItemCount(int itemId, int count, bool isBasicDataAlreadyChanged) override;
    void UpgradeItem(int itemId, int changeLevel, bool isBasicDataAlreadyChanged) override;
    int GetGameLevel(bool isMaxLevel) override;
    void OpenLevel(int levelCount, LOpenLevelType type) override;
    void OnConfirmBuyCurrenty(int itemId, int count, int chargeId, float money,
                              std::function<void(bool)> chosen) override;
    void OnGotServerItemReward(const std::string &serverData) override;

    static void RegisterItemCountChanged(
        std::function<void(int item, int change, const std::optional<LogData> &)> action);
    // What stands in place of an item id in a reward.
    enum Code {
        Experience = 30,
        VipZero = 90020, // and the level
        Membership = 90037,
        AllStages = 99999,
        NoMail = 100012,
        AllEliteStages = 100021,
        NoCards = 100025,
    };
    static constexpr int stageReward = 3; // a type that opens all stages, whatever the code

    // "type_code_count": an item, or a code that changes the player's state. False when it can't be read.
    static bool AnalysisString(const std::string &entry, OUTPUTTYPE type);
    // By code. Features enter theirs: NoMail, Membership.
    static std::map<int, std::function<void()>> commands;
};
