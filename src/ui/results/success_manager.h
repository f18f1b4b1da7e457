#pragma once
#include "features/results/outcome.h"
#include "inventory/stages/fight_state.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

class ExpRow;
class PlayerManager;

// Celebrates a won fight: stars, experience, a chest, the rewards. A tap ends an act. All was granted when
// the fight was won, so the player may leave at any moment of the show. Opened by the hub.
class SuccessManager final : public BasePanel<SuccessManager>, public ResultState {
public:
    Ref<Object> Celebration; // all of it
    Ref<ModelStand> winner;
    std::vector<Ref<ModelStand>> crew; // beside him
    Ref<ModelStand> beaten;            // the beast, behind them
    Ref<Text> triumph, stageName;
    Ref<Object> First, Second, Box, Rewards; // the acts of the show
    std::vector<Ref<Object>> SuccessStars;
    Ref<Stars> earned;
    Ref<ExpRow> player;
    Ref<CellList> successHeroUIList;
    Ref<Object> ImageParent, baoxiang; // the chest, shut and open
    Ref<Object> coins, purse;          // out of it, and where they fly to

    Ref<RollingNumber> MoneyNum;
    Ref<Text> timePrice;
    Ref<Object> missingStar;   // says what it wanted
    Ref<Object> Summary, area; // the drop template goes into the area
    Ref<Object> GetFragmetHero;
    Ref<ItemCell> fragmentHero;
    Ref<Text> fragmentName, LeaveFragmentCount, callCaption;
    Ref<ProgressBar> fragmentBar;
    Ref<Object> BtnCallHero, waysOn, BtnContinue_UI, BtnExit_UI, videoButton;
    FIELDS(Celebration, winner, crew, beaten, triumph, stageName, First, Second, Box, Rewards, SuccessStars,
           earned, player, successHeroUIList, ImageParent, baoxiang, coins, purse, MoneyNum, timePrice,
           missingStar, Summary, area, GetFragmetHero, fragmentHero, fragmentName, LeaveFragmentCount,
           callCaption, fragmentBar, BtnCallHero, waysOn, BtnContinue_UI, BtnExit_UI, videoButton)

    void _OnEnable() override;
    void _OnDisable() override { ResetUI(); }

    void OpneBox();
    void CallHero();
    void BtnOfPlayVideo();
    void BtnContinue();
    void BtnExit();
    void OnPointDownShowItem(int ItemPosion); // spare, as the next one: a reward that is held tells its name
    void OnPointUpCloseItem();                // spare
    OPERATIONS(OpneBox, CallHero, BtnOfPlayVideo, BtnContinue, BtnExit, OnPointDownShowItem,
               OnPointUpCloseItem)

private:
    void beginShow();
    void ResetUI();

    Routine celebrate();
    Routine linger(float time); // unless the player hurries
    Routine fadeOut(Object &act);
    void showTeam();
    Routine cheer();
    void hopChest();
    float emptyChest(); // the seconds that it takes
    void payOut();
    void showScene();
    Routine ShowCheckpointStar();
    void stowStars();
    void dismissRows();
    std::vector<Object *> rows() const; // of experience
    Routine showExperience();
    void LevelUp(); // the heroes' bars run
    Routine showChest();
    void ShowPirce();
    void leadOn();
    void showAct(const Object &act);
    void refresh();
    void ShowCheckpointInfo();
    void ShowVideoButton();
    void ShowGetHeroFragemt();

    void GiftCloseContinue();

    Ref<PlayerManager> shownFight;
    Victory victory;
    bool isHurried = false, offersVideo = false;
};
