// What the ad module remembers: its clock, its counters, and the configuration that it was given.
#pragma once
#include "engine/text/dates.h"
#include "sdk/ads/ad_detail.h"
#include <map>

// The device's time, until the configuration has told the server's. LAdsAPI inherits it.
struct AdClock {
    static DateTime Now();
    static void setNow(DateTime time);
    static DateTime deviceTime();
    static DateTime FirstInitTime();
    static void setFirstInitTime(DateTime time);

    static inline DateTime EnterGameTime;
    static inline double TimeSinceGetAdConfig = -1;
};

// Named numbers in a file of the module's own, which follows each change.
struct DataHelper {
    static int GetInt(const std::string &key, int otherwise);
    static void SetInt(const std::string &key, int value);
    static int increase(const std::string &key); // by one; gives the new number

    static void load(); // once in a run; leaves out the counters of the day that has ended
    static void save();
    static std::map<std::string, std::string> &getMap();
};

// Today's plays. AdHelper inherits it.
struct AdCounters {
    static std::string GetDayKey(); // "2024-05-02"

    static int GetAdPlayedTimesToDayAtPosition(int position);
    static void AddAdPlayedTimesToDayAtPosition(int position);

    static std::string GetUniqueKey(const AdDetail &item);
    static int GetPushItemAlreadyPlayTimesToday(const AdDetail &item);
    static void AddPushItemAlreadyPlayTimesToday(const AdDetail &item);
    static bool isPushItemHasPlayTimeToday(const AdDetail &item);
};

struct PushDataManager {
    static void addConvertItem(const AdCoverParam &param) { mConvertParams[param.position] = param; }
    static const AdCoverParam *findConvertParam(int position);

    static void addAdPoolDatas(AdType pool, const AdUnits &items, const std::string &pos);
    static void sort();
    static bool HasData() { return !mAdMap.empty(); }
    static const AdUnits &unitsOf(AdType pool);
    static AdUnit findAdDetail(AdType pool, const std::string &platform, const std::string &unitId);
    static int findAdDetailIndex(AdType pool, const AdUnit &item);
    static std::string getPosStr(AdType pool); // where its entrances may show: "all", "none" or "-1,-2"
    static bool checkCanPlayToday(int pos, AdType pool);

    static std::map<int, AdCoverParam> mConvertParams;
    static std::map<AdType, AdUnits> mAdMap;
    static std::map<AdType, std::string> mPosControl;
};
