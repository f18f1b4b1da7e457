#pragma once
#include "data/save/save_key.h"
#include "data/stages/fight_setup.h"
#include "features/pvp/replies.h"

// The way to the service that keeps teams, scores and ranks. No two players ever meet: each uploads a team,
// and fights the stored teams of the others.
class PVPDataManager final : public SingleMono<PVPDataManager>, public PvpState {
public:
    using Heroes = std::vector<std::shared_ptr<HeroData>>;
    using Answer = std::function<void(const std::string &reply)>;
    using Outcome = std::function<void(bool success, const std::string &reply)>;

    static inline int rankgrade = 0; // as the latest ranking told it

    // The diamonds for a season, by grade and tier.
    static constexpr int PVPAward[pvp::grades][4] = {{1000, 500, 250, 20},
                                                     {1500, 750, 300, 50},
                                                     {2000, 1000, 500, 80},
                                                     {2500, 1250, 600, 120},
                                                     {3500, 1750, 875, 150}};
    static constexpr int tierOf(int rank) { return (rank > 1) + (rank > 10) + (rank > 50); }
    // Who has no rank yet stands behind the last tier, so that one is the next.
    static constexpr int ownTier(int rank) { return rank > 0 ? tierOf(rank) : 4; }
    static int CalculatePVPScore(bool isWin, int MyScore, int EnemyScore);

    // --- The player's teams

    static void SendPlayerData(SAVE_KEY_ENUM type, Outcome callback = nullptr); // pvp1 or pvp3
    static Json SetPlayerData();
    static Json SetMultiPvpData();
    static int GetTotalPower(const Heroes &list);
    static PvpData teamOf(const Heroes &list);
    static UserData ownEntry(const Heroes &team, const MyInfo &standing); // as a list would have the player

    // --- The service

    static std::string uid(); // empty without an account
    static void GetPvpUserList(Answer callback);
    static void GetPvpUserData(const std::string &fuid, Answer callback);
    static void GetMultiPvpUserData(int group, Answer callback);
    static void AddPvpScore(bool isWin, int enemyScore, int maxCount, int myScore, Answer callback);
    static void AddMultiPvpScore(bool isWin, Answer callback);
    static void getPvpRank(int limit, Answer callback);
    static void getMultiPvpRank(int count, Answer callback); // on weekdays that of the weekend before

    // Fills EnemyData. False, and nothing changes, when the game knows none of the heroes.
    static bool takeOpponents(const RivalTeam &rival);

    // --- What is kept of the duels

    static void SaveGold(int n); // the price of the next change of opponent
    static int ReadGold();
    static void SaveEnemyUID(const std::string &uid);
    static std::string ReadEnemyUID();
    static void SaveChallengeNum(int n);
    static int ReadChallengeNum();
    static void ClearTodayPVPTimes();
    static void SaveNotUpload(const std::string &text); // the result that the service lacks
    static std::string GetNotUpload();

    // --- A duel counts once, whatever becomes of the game and of the answers

    static void beginDuel(int enemyScore, const MyInfo &standing); // lost, until it is reported otherwise
    static void reportDuel(bool isWin, std::function<void(const ScoreReply &)> accepted);
    static void CheckNotUpload(std::function<void()> counted = nullptr); // sends again what was not answered
};
