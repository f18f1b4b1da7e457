#pragma once
#include "features/daily/achievements/achievement_data_manager.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// The daily goals and the permanent achievements in four tabs, and their rewards to claim. Opened by the main
// menu.
class AchievementManager final : public BasePanel<AchievementManager>, public AchievementDataManager {
public:
    static inline int ButtonID = 0;             // the tab to open with,
    static inline bool IsFromAchievent = false; // when an announcement leads here

    Ref<Tabs> ButtonLabel;
    Ref<CellList> AchLabels, awards;
    Ref<Object> PopLayer, CollectAll;
    Ref<Text> won; // how many of the tab's
    FIELDS(ButtonLabel, AchLabels, awards, PopLayer, CollectAll, won)

    void _OnEnable() override;

    void ChangedAchevement(int tab);
    void BtnSatrtAch(int index);
    void BtnComplete(int index);
    void BtnCollectAll();
    void SureToGetAward();
    void Back(); // from the reward, or else out of the window
    OPERATIONS(ChangedAchevement, BtnSatrtAch, BtnComplete, BtnCollectAll, SureToGetAward, Back)

private:
    void refresh();
    void ShowHintPoint();
    void UpdateAchieveList();
    void claim(const Rows &rows);
    void showAwards(const daily::Goods &goods);

    Rows AchDataList;
};
