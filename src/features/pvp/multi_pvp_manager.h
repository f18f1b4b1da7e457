#pragma once
#include "engine/core/event.h"
#include "features/modes/common/multi_hero_data.h"
#include "features/pvp/pvp_data_manager.h"

// The arena of three against three. Its heroes carry their wounds and their uses from fight to fight, for a
// weekday or for the whole weekend. Heroes go by their base ids here.
class MultiPVPManager final : public SingleMono<MultiPVPManager>, public MultiPvpState {
public:
    using Heroes = PVPDataManager::Heroes;

    static constexpr const char *SAVE_ROLE_HP = "mrhp", *SAVE_ROLE_COUNT = "mrct",
                                *SAVE_PLAY_ROLE_LIST = "mpp", *SAVE_ROLE_RELIVE = "mprl", *SAVE_DAY = "mpday";
    static constexpr int leastLevel = 40, usesOfHero = 5;

    static inline std::map<int, int> MutliPvPCout; // the uses that are left
    static inline Heroes MulToPlayRole;            // the three of the latest fight

    std::vector<UserData> Ranklist;
    std::string EnemyName, EnemyHead;
    int EnemyVip = 0;

    // --- The heroes

    static void ClearData(); // heals them if another day has come
    static std::map<int, float> GetRoleHP();
    static void SaveRoleHP();
    static std::map<int, int> GetRoleCount();
    static void SaveRoleCount();
    static int GetRoleRelive(); // spare
    static void SaveRoleRelive(int value);
    static std::vector<int> GetPlayRoleList(); // -1 for an empty place
    static void SavePlayRoleList(const std::vector<int> &ids);

    static Heroes CheckCanUseHeros(); // owned, and grown enough
    static std::vector<MultiHeroData> GetMultiHeros(const Heroes &canUse);
    static float healthPart(const MultiHeroData &state); // 0 to 1

    // --- A fight

    bool takeRival(const std::string &reply); // false when it holds no team
    static void beginFight(const Heroes &team, PVPDataManager::Outcome uploaded = nullptr);
    static void announceFight();                                             // to those who set tasks
    static void finishFight(bool isWin, const std::map<int, float> &health); // once for each beginFight()
    static void settleFights(const MyInfo &standing);                        // reports again what it lacks
    static inline Event<> counted; // a report has changed the player's standing

private:
    static inline bool isFighting = false;
};

// The three who will fight. It is saved with each change, and nobody who is worn out stays in it.
class TrioChoice {
public:
    static constexpr size_t TEAM_COUNT = pvp::teamSize;

    std::array<int, TEAM_COUNT> HeroTeamIDs{}; // 0 for an empty place
    MultiPVPManager::Heroes CanUseHeros;
    std::vector<MultiHeroData> saveDatas; // one for each of them

    void RefreshData(MultiPVPManager::Heroes heroes = MultiPVPManager::CheckCanUseHeros());
    const MultiHeroData *FindFightMultiHeroData(int id) const;
    int isContainID(int id) const; // the place, or -1
    bool CheckHeroCanUse(int heroId) const;
    bool isFull() const { return isContainID(0) < 0; }
    MultiPVPManager::Heroes team() const;

    void ChooseRole(int heroId); // into the first empty place, or out of the team
    void SetRole(int heroId, size_t place);
    void RemoveRole(size_t place) { SetRole(0, place); }
};
