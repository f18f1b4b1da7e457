#pragma once
#include "engine/text/dates.h"
#include <array>
#include <memory>
#include <vector>

struct AirportData;
struct HeroData;

enum class MISSION_STATE_ENUM { 未开始0, 进行中1, 完成2, 通过3 };
enum class COMPLETE_STATE_ENUM { 失败0, 普通通关1, 优秀通关2, 完美通关3 }; // also the number of fragments

struct AirportMissionData {
    MISSION_STATE_ENUM state = MISSION_STATE_ENUM::未开始0;
    int prob = 0;
    std::array<int, 3> heroID{};
    DateTime beginTime;

    static std::optional<AirportMissionData> Parse(const std::string &text);
    std::string ToString() const;
};

// The missions of the airport window, one for each row of its table. They have nothing to do with the quests
// of the hometown's airports.
struct AirportMissions {
    using Heroes = std::vector<std::shared_ptr<HeroData>>;
    using Records = std::vector<AirportMissionData>;
    using Crew = std::array<std::shared_ptr<HeroData>, 3>; // any place may be empty
    struct Homecomer {
        std::shared_ptr<HeroData> hero;
        bool hasRisen = false;
        float expBefore = 0, expAfter = 0; // of the way to the next level
    };
    struct Outcome {
        COMPLETE_STATE_ENUM completeState{};
        std::vector<int> debrisData;
        std::vector<Homecomer> heroDataList;
        int exp = 0; // that each of them got
    };

    static int GetAllTimes();
    static int GetUnStartNums();
    static bool CanShowRedpoint();

    static Records missions();  // as they stand now
    static Heroes freeHeroes(); // the highest level first
    static int CalculateProb(const Crew &crew, size_t mission);
    static DateTime endOf(const AirportMissionData &record, size_t mission);
    static bool send(size_t mission, const Crew &crew);
    static std::optional<Outcome> collect(size_t mission);

private:
    static Records ReadMissionStateData();
    static Records DealMissionStateData(); // also those beyond the table
    static void SaveMissionStateData(const Records &records);
};
