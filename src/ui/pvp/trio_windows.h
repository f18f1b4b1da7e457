// The arena of three against three: its main window, and the choice of the heroes.
#pragma once
#include "features/pvp/multi_pvp_manager.h"
#include "features/pvp/trio_run.h"
#include "ui/kit/fwd.h"
#include "ui/pvp/arena_hall.h"

// The best ten, and the player's run with its chests, or at the weekend the wins.
class MultiPvpPanel final : public ArenaHall<MultiPvpPanel>, public TrioRun {
public:
    Ref<Text> RankTitle, today, weekWin, goal, nextStep;
    Ref<Countdown> nextRun;
    Ref<CellList> PlayerInfo, three, failImage, chestAwards, tierAwards;
    Ref<Object> NormalUI, RongyaoUI, detailUI, awardUI, rongyaoAward, Duels;
    Ref<ProgressBar> MyWinSlider;
    Ref<Image> rankSign, ready;
    Ref<FactLine> winCount;
    FIELDS(RankTitle, today, weekWin, goal, nextStep, nextRun, ready, Duels, PlayerInfo, three, failImage,
           chestAwards, tierAwards, NormalUI, RongyaoUI, detailUI, awardUI, rongyaoAward, MyWinSlider,
           rankSign, winCount)

    void _OnEnable() override;
    void _OnDisable() override { CloseDetail(), CloseAward(), CloseRongyaoAward(); }

    void BtnBack(); // out of a dialog, or else out of the window
    void BtnReady();
    void BtnDuels();     // where the day goes on when its run is over
    void BtnTsetReady(); // spare: for developers: to the heroes, without an opponent
    void RankInfoBtn(int i);
    void GetBoxItem(int num); // one that cannot be claimed shows what all hold
    void ShowDetail() { detailUI->setActive(true); }
    void CloseDetail() { detailUI->setActive(false); }
    void ShowAward() { (ArenaWeek::isWeekend() ? rongyaoAward : awardUI)->setActive(true); }
    void CloseAward() { awardUI->setActive(false); }
    void ShowRongyaoAward() { rongyaoAward->setActive(true); } // spare
    void CloseRongyaoAward() { rongyaoAward->setActive(false); }
    OPERATIONS(BtnBack, BtnReady, BtnDuels, BtnTsetReady, RankInfoBtn, GetBoxItem, ShowDetail, CloseDetail,
               ShowAward, CloseAward, ShowRongyaoAward, CloseRongyaoAward, BtnFamous, BtnStepWiseInfo,
               BtnDetails, BtnHonorMall)

private:
    void RequestServerRankList();
    void DealServerRankList(const std::string &reply);
    void DealServerUserData(const std::string &reply);
    void refresh();
    void InitMyRankInfo();
    std::string goalText() const;
    void showAwards();

    bool isAsking = false; // for the ranking
};

// Three pedestals, and below them all who may fight.
class TrioPicker final : public Component, public TrioChoice {
public:
    Ref<CellList> Models, heros;
    Ref<FactLine> allNum, winNum, fallNum, winRate;
    Ref<Text> teamPower;
    Ref<Object> Fight;
    FIELDS(Models, heros, allNum, winNum, fallNum, winRate, teamPower, Fight)

    void show(MultiPVPManager::Heroes listed);
    void Select(int pos);
    void BtnOfSelectHead(int id); // empties that place
    OPERATIONS(Select, BtnOfSelectHead)

private:
    void UpdateUI();
};

// The window MultiPvpHeroPanel has one of these two, as its template says. This one counts for the tasks.
class MultiPVPReadyPanel final : public BasePanel<MultiPVPReadyPanel> {
public:
    Ref<TrioPicker> picker;
    FIELDS(picker)

    void _OnEnable() override;
    void BtnOfFight();
    OPERATIONS(BtnOfFight)
};

// The plainer one. It lists the heroes in the order in which it first saw them.
class MultiPvpHeroPanel final : public BasePanel<MultiPvpHeroPanel> {
public:
    Ref<TrioPicker> picker;
    FIELDS(picker)

    void _OnEnable() override;
    void BtnOfFight();
    OPERATIONS(BtnOfFight)

private:
    static inline std::vector<int> idList;
};
