#pragma once
#include <functional>
#include <string>

enum class LOpenLevelType { UpTo = 0, Further = 1, All = 2 };

// What the SDK asks of the game, and hands to it. The game registers one with the facade.
class VOZAInf {
public:
    virtual ~VOZAInf() = default;

    virtual void ShowAlertTip(const std::string &tip) = 0;
    virtual std::string getPackageData() = 0;
    virtual bool ChangeItemCount(int itemId, int count, bool isBasicDataAlreadyChanged) = 0;
    virtual void UpgradeItem(int itemId, int changeLevel, bool isBasicDataAlreadyChanged) = 0;
    virtual int GetGameLevel(bool isMaxLevel) = 0;
    virtual void OpenLevel(int levelCount, LOpenLevelType type) = 0;
    virtual void OnConfirmBuyCurrenty(int itemId, int count, int chargeId, float money,
                                      std::function<void(bool)> chosen) = 0;
    virtual void OnGotServerItemReward(const std::string &serverData) = 0;
};
