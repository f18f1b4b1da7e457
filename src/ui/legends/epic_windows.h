#pragma once
#include "features/legends/epic_records.h"
#include "ui/kit/fwd.h"
#include "windows/panel.h"

class MissionChild final : public Component {
public:
    Ref<Text> missionName;
    Ref<ItemCell> award;
    Ref<Object> select, mask;
    FIELDS(missionName, award, select, mask)
};

// A chain of missions as a road, with its hero beside it. The button leads to where the current one is done,
// or takes its award.
class EpicMissionWindow : public Panel {
public:
    void _OnEnable() override;

    void BtnOfSelectMission(int id);
    void BtnOfBeginMission();
    void BtnOfGetAward();
    void ToOtherLegends() { ShowPanel(PanelName::LegendMissionSelect); }

    struct View {
        Ref<ModelStand> stand;
        Ref<Text> heroLevel, missionName, missionInfo, missionProgress, startCaption;
        Ref<Stars> heroStars;
        Ref<CellList> missionList, gains;
        Ref<ProgressBar> bar;
        Ref<ItemCell> awardImage;
        Ref<Object> startButton, getAwardButton, completedButton, missionPanel, completePanel;
        FIELDS(stand, heroLevel, missionName, missionInfo, missionProgress, heroStars, missionList, gains,
               bar, awardImage, startCaption, startButton, getAwardButton, completedButton, missionPanel,
               completePanel)
    } view;
    int shopTab = 0;               // where the goods to hand in are sold
    bool canLookBack = false;      // at missions that are done
    bool opensFightsEarly = false; // before the story has led to them
    FIELDS(view, shopTab, canLookBack, opensFightsEarly)

protected:
    explicit EpicMissionWindow(const MissionChain &chain) : chain(chain) {}
    void pretendDeed(bool isAuto); // for developers

private:
    void ToCurrentMission();
    void refresh();
    void showGains();
    void RefreshSelectPanel();
    void RefreshMissionInfo(int id);
    void SetButtonState(int state);
    void showAward(ItemCell &cell, const EpicMissionInfo &mission) const;
    void openShop(int tab);

    const MissionChain &chain;
    int selected = 0;
};

class EpicMissionManager final : public EpicMissionWindow, public TamsivarEpic {
public:
    EpicMissionManager() : EpicMissionWindow(MissionChain::tamsivar) {}

    void RandomCompleteMission() { pretendDeed(false); } // spare
    OPERATIONS(BtnOfSelectMission, BtnOfBeginMission, BtnOfGetAward, ToOtherLegends, RandomCompleteMission)
};

class PellanEpicMissionPanel final : public EpicMissionWindow {
public:
    PellanEpicMissionPanel() : EpicMissionWindow(MissionChain::pellan) {}

    void AutoCompleteMission() { pretendDeed(true); }
    OPERATIONS(BtnOfSelectMission, BtnOfBeginMission, BtnOfGetAward, ToOtherLegends, AutoCompleteMission)
};
