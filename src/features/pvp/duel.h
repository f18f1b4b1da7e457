// The arena of one against one, from buying a challenge to the points that it brings.
#pragma once
#include "engine/core/event.h"
#include "features/pvp/pvp_data_manager.h"

// Ten more challenges for diamonds, as often a day as the VIP level allows.
struct ChallengeShop {
    static constexpr const char *SAVE_YET_BUY_TIMES = "pvpbn";
    static constexpr int EVERY_BUY_ADD_DIAMONDS = 200, challengesSold = 10;

    static int yetBuyTimes();
    static int everyDayBuyTimes();
    static bool isSoldOut() { return yetBuyTimes() >= everyDayBuyTimes(); }
    static bool buy();
    static void ADDChanllageNum(int num);
    static void ClearData();
};

// Whom the player will fight. The first of a visit is free, and each other one costs more than the last.
class OpponentChoice {
public:
    static inline MyInfo myRankInfo;

    bool takeCandidates(const std::string &reply); // false when there is nobody in it
    bool changeOpponent();                         // false when the gold is short
    const UserData *opponent() const;
    int NeedGold() const { return PVPDataManager::ReadGold(); }
    int scoreAtStake(bool isWin) const;

private:
    void draw(int paid);

    std::vector<UserData> userDataList;
    int CurrentEnemyId = -1;
};

struct ArenaDuel {
    static constexpr int honourForComing = 20;
    static inline int WinScoreValue = 0, LoseScoreValue = 0, enemyScore = 0;

    static void challenge(); // tells all who set tasks, and sends the own team
    // Sets all up for the fight. False, at no cost, when the reply holds no team.
    static bool begin(const std::string &reply, const OpponentChoice &choice);

    // What the fight has changed: as expected at first, and as the service says once it has answered.
    static inline int score = 0, winStreakScoreAdd = 0;
    static inline Event<> corrected;
    static void finish(bool isWin); // once for each begin()

private:
    static inline bool isRunning = false;
};
