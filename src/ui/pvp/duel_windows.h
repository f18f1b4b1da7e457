// The way into a duel: the choice of the arena, the ladder, and the opponent.
#pragma once
#include "features/pvp/duel.h"
#include "ui/kit/fwd.h"
#include "ui/pvp/arena_hall.h"

class GoldButton;
class PVPReadyFightClass;
class RankInfo;

// Duels or trios. Opened from the main menu.
class PvpSelectPanelManager final : public BasePanel<PvpSelectPanelManager> {
public:
    Ref<ModelStand> champion;
    Ref<CellList> three;
    Ref<GoldButton> Duels;
    Ref<Text> triesLeft;
    FIELDS(champion, three, Duels, triesLeft)

    void _OnEnable() override;
    void BtnOfSeletPVP(int id); // 0: duels
    OPERATIONS(BtnOfSeletPVP)
};

// Sells more challenges, inside the two windows that start one.
class PVPBuyChallengeNum final : public Component, public ChallengeShop {
public:
    Ref<Text> describTxt, gain;
    Ref<Cost> price;
    FIELDS(describTxt, gain, price)

    void OnShow(std::function<void()> bought);
    void BtnBuy();
    void BtnCancel() { object().setActive(false); }
    OPERATIONS(BtnBuy, BtnCancel)

    void shown() override;

private:
    std::function<void()> m_Buy;
};

// The ladder of the duels: the best ten, how the player stands, and how the last season ended.
class PVPMainPanelManager final : public ArenaHall<PVPMainPanelManager> {
public:
    static inline std::vector<UserData> rankList;
    static inline MyInfo myInfo;
    static inline int totalCount = 0;

    Ref<CellList> PlayerInfo;
    Ref<ModelStand> champion;
    Ref<RankInfo> MyCurrRankInfo;
    Ref<Image> rankBG;
    Ref<Text> lastRankText, diamondNumText, RemainningChallgeNum;
    Ref<Object> notJoinTip, lastAward, NewSeason;
    Ref<PVPBuyChallengeNum> buyChallengeWindow;
    FIELDS(PlayerInfo, champion, MyCurrRankInfo, rankBG, lastRankText, diamondNumText, RemainningChallgeNum,
           notJoinTip, lastAward, NewSeason, buyChallengeWindow)

    void _OnEnable() override;
    void RankInfoBtn(int i);
    void BtnToRuler() { BtnDetails(); } // spare
    void BtnReady();
    void ADDChanllageNum(int num) { ChallengeShop::ADDChanllageNum(num), refresh(); }
    OPERATIONS(RankInfoBtn, BtnFamous, BtnStepWiseInfo, BtnDetails, BtnToRuler, BtnHonorMall, BtnReady,
               ADDChanllageNum)

private:
    void RequestServerRankList();
    void DealServerRankList(const std::string &reply);
    void refresh();
    void InitMyRankInfo();
    void SetLastRankInfo();
};

// The player's team faces an opponent's, with the points at stake.
class PVPReadyFightManager final : public BasePanel<PVPReadyFightManager>, public OpponentChoice {
public:
    Ref<PVPReadyFightClass> MySide, EnemyInfo;
    Ref<Text> myScore, enemyScore, WinScore, FailScore, RemainningChallengeNum;
    Ref<Cost> GoldValue;
    Ref<PVPBuyChallengeNum> buyChallengeWindow;
    FIELDS(MySide, EnemyInfo, myScore, enemyScore, WinScore, FailScore, RemainningChallengeNum, GoldValue,
           buyChallengeWindow)

    void _OnEnable() override;
    void _OnDisable() override { yetClick = false; }
    void BtnOfFindEnemy();
    void BtnOfFight();
    OPERATIONS(BtnOfFindEnemy, BtnOfFight)

private:
    void RequestSeverUserList();
    void DealServerUserList(const std::string &reply);
    void DealServerUserData(const std::string &reply);
    void refresh();
    void InitMyInfo();
    void InitFindEnemy();
    void SetEnemyInfo(const UserData &enemy);
    void CalculateScore();

    bool yetClick = false; // a fight was asked for
};
