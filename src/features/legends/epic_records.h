// Where the two chains keep their progress.
#pragma once
#include "features/legends/mission_chain.h"
#include <optional>

struct EpicMissionSaveData {
    int ID = 0; // the position in the chain
    int state = 0, missonCount = 0, missionType = 0, totalCount = 0;

    static std::optional<EpicMissionSaveData> Parse(const std::string &text);
    std::string ToString() const;
};

// Tamsivar's chain. Its window inherits this.
struct TamsivarEpic {
    static void ReadData();
    static void AutoCompleteMission(int toId); // developers skip ten, twenty or thirty missions: 0 to 2
};

struct PellanLegendRecord {
    int PLotRemainTime = 5;
    int curMissionID = 0, missionState = 0, missionCount = 0, missionType = 0, totalCount = 0;
    int BossRemianTime = 5;

    static std::optional<PellanLegendRecord> Parse(const std::string &text);
    std::string ToString() const;
};

// All of Pellan's mode: today's tries, which only a win uses up, and his chain.
struct PellanLegendDataManager {
    static constexpr const char *Pellan_Legend_Data = "pnld";
    static constexpr int firstMissionID = 41, bossMap = 1315, triesADay = 5;

    static int GetRemainNum() { return ReadData().PLotRemainTime; }
    static void SetRemainNum(int value); // so many fewer
    static int GetBossRemianTime() { return ReadData().BossRemianTime; }
    static void ReduceBossRemainTime();
    static void ClearData(); // a new day

    static int GetCurMissionID() { return ReadData().curMissionID; }
    static int GetCurMissionProgressID() { return GetCurMissionID() - firstMissionID; }
    static int GetCurMissionState() { return ReadData().missionState; }
    static int GetCurMissionCount() { return ReadData().missionCount; }
    static int GetCurMissionType() { return ReadData().missionType; }
    static int GetCurMissionTotalCount() { return ReadData().totalCount; }
    static MissionProgress progress();
    static void keep(const MissionProgress &now);

private:
    static PellanLegendRecord &ReadData();
};
