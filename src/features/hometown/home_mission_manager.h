/*
 * Keeps timed missions in memory, in one instance shared by the whole program. Missions go in by
 * value and the queries give back filtered copies, so changing a found unit leaves the list as it
 * was. A mission is known by its missionId together with its type.
 */
#pragma once
#include "features/hometown/home_save_data.h"
#include "features/hometown/text_format_util.h"

struct MissionAward {
    std::vector<int> itemId, itemNum;
};

struct MissionUnit {
    HomeBuildingType type{};
    int missionId = 0;
    int64_t startTime = 0;
    float durationTime = 0;
    HomeTaskType missionType = HomeTaskType::无;
    std::vector<MissionAward> awards{};

    // Spare.
    bool IsFinished() const { return double(TimeUtility::TimePassUntilNow(startTime)) >= durationTime; }
};

// A plain list of timed missions, by building.
class HomeMissionManager {
public:
    using Units = std::vector<MissionUnit>;

    static HomeMissionManager &Instance()
    {
        static HomeMissionManager instance;
        return instance;
    }
    const Units &Missions() const { return units; } // spare
    // Nothing checks for duplicates: a mission added twice stands in the list twice until
    // RemoveMission drops both.
    void AddMission(MissionUnit unit) { units.push_back(std::move(unit)); }
    bool StartMission(MissionUnit unit) { return AddMission(std::move(unit)), true; }
    void RemoveMission(const MissionUnit &unit)
    {
        // The id and type are copied into the lambda because `unit` may refer to an element of
        // this very list, which erase_if overwrites as it moves the others up.
        std::erase_if(units, [id = unit.missionId, type = unit.type](const MissionUnit &each) {
            return each.missionId == id && each.type == type;
        });
    }
    bool EndMission(const MissionUnit &unit) { return RemoveMission(unit), true; } // spare
    void ClearMission() { units.clear(); }                                         // spare
    Units GetMissionsForType(HomeBuildingType type) const
    {
        // Filters a copy, so the stored list stays whole.
        Units found = units;
        std::erase_if(found, [=](const MissionUnit &each) { return each.type != type; });
        return found;
    }
    Units GetMissionsForMissionType(HomeBuildingType type, HomeTaskType missionType) const
    {
        Units found = GetMissionsForType(type);
        std::erase_if(found, [=](const MissionUnit &each) { return each.missionType != missionType; });
        return found;
    }

private:
    Units units;
};
