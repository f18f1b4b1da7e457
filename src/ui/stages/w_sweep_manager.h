#pragma once
#include "features/stages/entry_modes.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

class HeroPicker;

// Stage entry: who waits there, what may be found and who goes, with the button that starts the fight. Opened
// by stage select, and by the modes that have a row in StageEntry.
class WSweepManager final : public BasePanel<WSweepManager>, public StageEntry {
public:
    Ref<Text> Name, Level, SceneInfo, BossName, BossFragmentCount, perks;
    Ref<ModelStand> boss;
    Ref<Stars> Star;
    Ref<ItemCell> BossIcon, leaderSkill;
    Ref<ProgressBar> BossFragmentSlider;
    Ref<CellList> PirzeUIList;
    Ref<HeroPicker> SweepHeroUIList;
    Ref<FactLine> ownPower, stagePower;
    Ref<Cost> price, SweepValumCount;
    Ref<Image> BtnSaoDang;
    Ref<Text> sweepOpens; // the VIP level, while the player's is lower
    Ref<Object> Left, Right, freeSweepButton, tooWeak, MoveEnergy;
    FIELDS(Name, Level, SceneInfo, BossName, BossFragmentCount, perks, boss, Star, BossIcon, leaderSkill,
           BossFragmentSlider, PirzeUIList, SweepHeroUIList, ownPower, stagePower, price, SweepValumCount,
           BtnSaoDang, sweepOpens, Left, Right, freeSweepButton, tooWeak, MoveEnergy)

    void _OnEnable() override;
    void _OnDisable() override;

    void ClickStarFight();
    void ClickSweep();
    void BtnOfFreeSweep();
    void ClcikRepalceHero();
    void OnPointDownShowSkill();            // spare, as the next two: a cell that is held tells its name
    void OnPointDownShowDrop(int position); // spare
    void OnPointUp(bool isShowDrop);        // spare
    void ShowPerks();
    void ChangeCheckpoint(int count);
    void ReWriteReturnFuction() { HidePanelSelf(); } // spare
    void ClickShowMonster();                         // in the log
    void CreatSweepValum();                          // spare: for developers
    OPERATIONS(ClickStarFight, ClickSweep, BtnOfFreeSweep, ClcikRepalceHero, OnPointDownShowSkill,
               OnPointDownShowDrop, OnPointUp, ShowPerks, ChangeCheckpoint, ReWriteReturnFuction,
               ClickShowMonster, CreatSweepValum)

private:
    void refresh();
    void showStage(const MapData &record);
    void showFinds(const MapData &record);
    void UpdateSweepHeroUIList(const MapData &record);
    void RefreshVIPAddtionUI();
    void ShowFreeSweepButton();
    bool canSweep() const;
    Object &startButton() const;
    Routine setOut();

    bool isSweepFree = false; // drawn for each showing
    RunningRoutine settingOut;
};
