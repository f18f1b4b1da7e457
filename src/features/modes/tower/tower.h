#pragma once
#include "engine/core/fields.h"
#include "features/modes/common/mode_team.h"
#include "inventory/goods_info.h"

struct ItemData;
struct MapData;

// What is saved of a floor.
struct FCTSaveData {
    std::vector<int> SpecialRoles; // today's, by base id: each of them who wins here brings a zecter
    bool isOpen = false, isPassed = false;
    int EnterTimes = 0; // wins today
    FIELDS(SpecialRoles, isOpen, isPassed, EnterTimes)
};

struct FCTData : FCTSaveData {
    std::shared_ptr<const MapData> map;
    int AwardGold = 0, AwardHonorCoin = 0, AwardBox = 0;
    std::shared_ptr<HeroData> Boss;

    int winsLeft() const;                 // today
    std::vector<GoodsInfo> goods() const; // that a win brings, beside the gold
};

// The tower: eight floors, each opened by the one below. Who wins a floor rests until the next day, so the
// climb takes the whole roster. Floors count from 0.
struct FCTDataManager {
    using Hero = ModeTeam::Hero;
    static constexpr int TotalLevels = 8;

    static inline int CurrentTower = 0;
    static inline ModeTeam RoleChosen;

    static FCTData CreateFCTData(int floor); // as it stands now
    static bool isInSpecialList(const HeroData &hero, int floor);
    static std::vector<Hero> getRoleCanBeUsed(); // for the current floor: its special heroes first

    // --- A fight on the current floor

    static void setOut(); // who is special now stays so for this fight, even past midnight
    static std::vector<GoodsInfo> getDropZecter();
    static std::vector<std::shared_ptr<ItemData>> getDropDribes(int floor); // spare
    static void CompleteLevel();

    // --- The whole tower

    static int GetOpenLevel(); // the number of open floors
    static bool isOpenAllTower() { return GetOpenLevel() == TotalLevels; }
    static int GetMaxScene();      // the highest open floor, from 1
    static int GetMaxCheckpoint(); // the floor to offer first, or -1
    static int winsOfDay();        // on all open floors
    static int GetUnPassedLevel(); // those that are left today
    static bool CanShowRedpoint();

    static void ClearData(); // a new day
    static void ReSetHero();
    static void openAll();

private:
    static inline int specialFighters = 0;
};
