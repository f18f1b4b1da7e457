#pragma once
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// All heroes have fallen. For ten seconds the player may revive them; then remain another try, the way out
// and the ways to grow. Opened by the hub.
class NormalFailPanel final : public BasePanel<NormalFailPanel> {
public:
    Ref<ModelStand> loser, victor;           // the victor laughs where the fight can't go on
    Ref<Object> CountDownTime, Failed, area; // the area shows what the stage can give
    Ref<Text> CountDown;
    Ref<Image> timeLeft;
    Ref<Cost> ContinueBtn;
    Ref<Object> TryAgainBtn, earlyAgain, BtnPlay, TipsObj, PromoteObj, workshop, cheer, onlyWay;
    Ref<Text> giveUp;
    FIELDS(loser, victor, CountDownTime, Failed, area, CountDown, timeLeft, ContinueBtn, TryAgainBtn,
           earlyAgain, BtnPlay, TipsObj, PromoteObj, workshop, cheer, onlyWay, giveUp)

    void _OnEnable() override;
    void _OnDisable() override;
    void frame() override { UpdateCountDown(); }
    void appPaused(bool paused) override { isAway = paused; }

    void BtnContinue();
    void BtnPlayVideoRelive() { ShowPanel(PanelName::AdsRelive_Window); }
    void Relive(); // once it is paid for, by diamonds or by the promise of a video
    void BtnAgain();
    void BtnExit();
    void PromoteFightPower(int WhichWay);
    OPERATIONS(BtnContinue, BtnPlayVideoRelive, Relive, BtnAgain, BtnExit, PromoteFightPower)

private:
    void refresh();
    void UpdateCountDown();
    void buyDiamonds();
    void fightAgain();
    bool isOpenToChoice() const;
    bool canRevive() const { return isOpenToChoice() && CountDownValue >= 1; }

    float CountDownValue = 0;
    bool NeedCountDown = false; // it waits while the player is asked something
    bool isAway = false;        // and while nobody sees it
    bool isCounted = false;
};
