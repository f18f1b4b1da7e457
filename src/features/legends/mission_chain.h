#pragma once
#include "data/tables/rows/challenges.h"
#include "inventory/goods_info.h"
#include "inventory/output_type.h"
#include <memory>

enum class EPIC_MISSION_TYPE {
    通关 = 1,
    消耗,
    装备升级,
    角色升星,
    收集源晶,
    收集卡牌,
    收集变身器,
    使用光之石
};

// Which wins a mission counts. Missions of other types are told a level, a quality or an id in its place.
enum class EPIC_MISSION_CONDITION_TYPE {
    宇宙监狱 = 1,
    莫洛萨恩,
    火花塔,
    竞技场1v1,
    竞技场3v3,
    渊魔兽,
    通关剧情关卡,
    通关佩兰传奇剧情,
};

// How far the player has come in a chain.
struct MissionProgress {
    enum State { Open, Met, ChainDone };
    int position = 0, state = Open;
    int count = 0, type = 0, total = 0;
};

// A hero's epic: missions that are done one after the other, and whose awards make that hero grow.
struct MissionChain {
    static const MissionChain tamsivar, pellan;

    // The awards that are no goods: eight levels from `firstGrowthAward` on, then five stars.
    struct Growth {
        int level = 0;
        bool isStar = false;
        explicit operator bool() const { return level || isStar; }
    };

    int number; // `Mission` in the table
    int hero, firstGrowthAward;
    OUTPUTTYPE output;
    MissionProgress (*progress)();
    void (*keep)(const MissionProgress &);

    std::vector<std::shared_ptr<const EpicMissionInfo>> missions() const;
    const EpicMissionInfo &GetCurEpicMission() const { return *missions().at(size_t(progress().position)); }
    bool allComplete() const { return progress().state == MissionProgress::ChainDone; }
    int GetTotalMissionCount(const EpicMissionInfo &mission) const;
    MissionProgress beginningOf(int position) const;
    Growth growthOf(int award) const;
    GoodsInfo goodsOf(const EpicMissionInfo &mission) const; // none for an award that makes the hero grow

    // `isAuto`: a developer says that it has happened.
    void RecordMissionProgress(EPIC_MISSION_TYPE type, int condition, int consumeNum = 0,
                               bool isAuto = false) const;
    bool CheckIsComplete() const; // looks at stars and backpack anew
    bool handIn() const;
    bool takeAward() const; // and begins the next mission

    static void tellBoth(EPIC_MISSION_TYPE type, int condition);

private:
    void SetNextMission() const;
};
