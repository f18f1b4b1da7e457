#pragma once
#include "data/save/stage_numbers.h"
#include "framework/core/enums.h"
#include "framework/core/single_mono.h"
#include <optional>

// What the account has reached. Also describes the opponents of the arena.
struct PlayerData {
    std::string PlayerName, icon;
    int Exp = 0;
    int Scene = 1, EliteScene = 1; // the highest stage reached in each story mode
    int Level = 1, vipLevel = 0, totalPay = 0, todayPay = 0, totalPower = 0;
    int MaxLevel = 30, MaxScene = 54; // not saved

    std::string ToString() const; // "N+name_corvex+0+1+1+1+0+0+0+0"
    static std::optional<PlayerData> Parse(const std::string &text);
};

// Owns the player's profile and the stars earned in each stage. Every change is saved at once, by the
// functions that make it.
class PlayerDataManager final : public SingleMono<PlayerDataManager> {
public:
    PlayerData Player;
    StageNumbers LevelStars, EliteLevelStars;

    void SavePlayerData();
    void SavePlayerDataInCache(); // also while saving is switched off

    bool CanLevelIncreased() const { return Player.Level < Player.MaxLevel; }
    int getLevelUpExp() const { return GetLevelUpExp(Player); }
    static int GetLevelUpExp(const PlayerData &player);
    bool IsExpEnough() const { return Player.Exp > getLevelUpExp(); }
    void AddExp(int amount, bool send = true);
    void LevelUp(bool send = true); // asks neither for the cap nor for the experience
    static void AddExp(PlayerData &player, int amount) { player.Exp += amount; }
    static void LevelUp(PlayerData &player);

    // A stage was reached. Without a mode it is the one that the player has chosen.
    void setCurrentMaxLevel(int value, std::optional<TOLLGATE_MODE> mode = {});
    void setCurrentMaxLevelInCache(int value, std::optional<TOLLGATE_MODE> mode = {});

    void SavePlayerName(const std::string &name);
    void SaveHeadImage(const std::string &icon);
    void SaveVipLevel(int level, bool send);
    void SaveTotalPay(int amount, bool send);

    // Keeps the best result of a stage.
    void setLevelStar(const std::string &level, int stars, TOLLGATE_MODE mode);
    void SaveLevelStars(TOLLGATE_MODE mode);

    void created() override;

private:
    void save(bool send) { send ? SavePlayerData() : SavePlayerDataInCache(); }
    bool raiseStage(int value, std::optional<TOLLGATE_MODE> mode);
    void readProfile();
    void readOldProfile();
    void readStars(TOLLGATE_MODE mode);
    StageNumbers &starsOf(TOLLGATE_MODE mode);
};
