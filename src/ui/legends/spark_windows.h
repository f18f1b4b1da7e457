#pragma once
#include "features/legends/spark_data_manager.h"
#include "features/modes/common/mode_team.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

class HeroPicker;

// The door of the Spark Tower: to the week's trial, or to the floors.
class SparkSelectPanel final : public BasePanel<SparkSelectPanel> {
public:
    void BtnOfSelectMenu(int id)
    {
        ShowPanel(id ? PanelName::WPyrelleTowerPanel : PanelName::SparkLevelPanel);
    }
    OPERATIONS(BtnOfSelectMenu)
};

// Lies over the tower of `Spark3DManager`. Where a step has two levels, the player chooses the one that suits
// the heroes who are still fresh.
class SparkLevelPanel final : public BasePanel<SparkLevelPanel>, public SparkDataManager {
public:
    void _OnEnable() override;
    void _OnDisable() override;

    void Refresh();
    void EventClick(const SparkLevel &level);
    void BtnOfNextLevel();
    void BtnOfEnterReady() { ShowPanel(PanelName::SparkReadyPanel); }
    void Return();
    void BtnOfTestClear();    // spare
    void BtnOfTestAutoPass(); // spare
    OPERATIONS(Refresh, BtnOfNextLevel, BtnOfEnterReady, Return, BtnOfTestClear, BtnOfTestAutoPass)

    Ref<CellList> needs, views;
    Ref<Text> curLevel, title, needHeroText, tipsText, against;
    Ref<Countdown> lastTime;
    Ref<ItemCell> gift;
    Ref<Object> enterObj, allLevelPassUI, Next;
    Ref<ModelStand> foe;
    FIELDS(foe, needs, views, curLevel, title, needHeroText, tipsText, against, lastTime, gift, enterObj,
           allLevelPassUI, Next)

private:
    void RefreshEnterWindow(const SparkLevel &level);
};

// Three heroes for the chosen level. Each card tells how many fights its hero has left this week.
class SparkReadyPanel final : public BasePanel<SparkReadyPanel>, public SparkDataManager {
public:
    void _OnEnable() override;

    void Refresh();
    void BtnOfStartFighting();
    void BtnOfTest();
    OPERATIONS(Refresh, BtnOfStartFighting, BtnOfTest)

    Ref<HeroPicker> picker;
    Ref<ModelStand> foe;
    Ref<Text> levelName, needHeroText, tipsText;
    Ref<CellList> needs;
    Ref<FactLine> teamPower, advised;
    FIELDS(picker, foe, levelName, needHeroText, tipsText, needs, teamPower, advised)

private:
    ModeTeam heroTeam;
};
