// The medal pass in the welfare centre: the choice of a season, and the season.
#pragma once
#include "engine/core/component.h"
#include "features/daily/medal/medal_data_manager.h"
#include "ui/kit/fwd.h"

// One season on offer. skinID serves both as the key for the skin and as the role number in the
// ownership check, while Type is what gets stored on confirming.
struct MedalTypeConfig {
    int skinID = 0, Type = 0;
    FIELDS(skinID, Type)
};

class ChoiseMedalTypePanel final : public Component {
public:
    std::vector<MedalTypeConfig> medalTypeConfigs;
    Ref<CellList> content;
    Ref<ModelStand> selectHero;
    Ref<Text> seasonName;
    // Idle from the moment the panel is shown until Select is called.
    Ref<GoldButton> openMedalPanelBtn;
    FIELDS(medalTypeConfigs, content, selectHero, seasonName, openMedalPanelBtn)

    void shown() override;
    void Select(int index);
    void ConfirmSelect();
    OPERATIONS(Select, ConfirmSelect)

private:
    void Refresh();
    // Index into medalTypeConfigs. It starts at 0, so the first season is marked and modelled
    // before the player has picked one.
    int selectedConfigIndex = 0;
};

// A level with its free and its paid rewards.
class MedalRewardItem final : public Component {
public:
    Ref<Text> levelText;
    Ref<CellList> normalReward, advancedReward;
    // May be unset: UpdateInfo tests it before use, so an item can show a level without a claim
    // button.
    Ref<Object> receiveBtn;
    FIELDS(levelText, normalReward, advancedReward, receiveBtn)

    void UpdateInfo(const MedalReward &row);
};

// Takes its season, claims and change notice from MedalDataManager; what it holds itself are
// references to the widgets.
class MedalPanel final : public Component, public MedalDataManager {
public:
    Ref<Text> medalLevelText, activityDurText, activityText;
    Ref<Image> activityPic;
    Ref<ProgressBar> medalExpSlider;
    Ref<CellList> medalScroll;
    // Drawn by the same UpdateInfo as the rows, but filled by ShowMilestone.
    Ref<MedalRewardItem> milestone;
    Ref<Object> lockPic, upgradeMedalBtn, receiveAllBtn, claimDot;
    FIELDS(medalLevelText, activityDurText, activityText, activityPic, medalExpSlider, medalScroll, milestone,
           lockPic, upgradeMedalBtn, receiveAllBtn, claimDot)

    static bool CanShowRedPoint() { return hasBonusNotReceive(); }
    void shown() override;
    void hidden() override;

    void BtnReceive(int index);
    void BtnReceiveAll();
    void ShowMilestone(); // that follows the last row in sight
    // For developers
    void TestAddExp();
    void TestResetTask(); // spare
    void TestClearAll();  // spare
    void Cleardata();     // spare
    OPERATIONS(BtnReceive, BtnReceiveAll, ShowMilestone, TestAddExp, TestResetTask, TestClearAll, Cleardata)

private:
    void UpdateInfos();
    void UpdateActivityInfo();
    // Start it after UpdateInfos; it waits for the layout before scrolling.
    Routine JumpToCurrentReceivedIndex();
};
