// The game's clock. What depends on the date or on time that has passed asks it, not the device, whose clock
// the player can change: it runs on from the last time that a trusted source has told.
#pragma once
#include "engine/core/event.h"
#include "engine/text/dates.h"
#include "framework/core/single_mono.h"
#include <functional>
#include <optional>

// What happens on a new day or in a new week, in the order in which it was added. One that fails is named in
// the log, and the others go on.
using ClearDataOfEveryDay = std::function<void()>;
class DayHandlers {
public:
    void add(ClearDataOfEveryDay handler) { handlers.push_back(std::move(handler)); }
    void operator()() const;

private:
    std::vector<ClearDataOfEveryDay> handlers;
};

enum class TimeData { DayOfYear = 0, DayOfWeek, Month, Day, Hour, Minute, Second, MilliSecond };

class TimeDataManager final : public SingleMono<TimeDataManager> {
public:
    static inline bool isServerTime = false; // the time can be trusted

    static DateTime NowTime();
    static void setNowTime(DateTime time); // from a trusted source

    static inline Event<> timeSet; // each time, but not before the tables and the player's save are there
    static inline Event<> trusted; // on the first frame of the run with a trusted time

    // Filled before the first scene, in their order, by the app's list of all features.
    static inline DayHandlers ClearData, ClearDataEveryWeek;
    static inline Event<> newDay; // after all of these, for whatever is on the screen

    // --- Dates

    static bool IsSameDay(DateTime date1, std::optional<DateTime> date2 = {}); // without a second: today
    static int GetDeltaTime(DateTime time1, DateTime time2); // seconds; an unset date is long ago
    static std::string CountDown(std::int64_t time);         // 3725 seconds are "01:02:05"
    static int GetNowTime(TimeData TD);                      // Sunday is 0
    static DateTime TodayEndTime();                          // spare
    static bool IsInTimeInterval(DateTime time, DateTime startTime, DateTime EndTime)
    {
        return startTime < time && time < EndTime;
    }
    static DateTime knownDay();   // whose resets were the last; while those of a new day run, the one before
    static int GetTotalGameDay(); // days on which the game was played, without the first
    static int GetChineseWeek(int day) { return day ? day : 7; }

    // --- Times that features remember by name

    static void RecordTime(const std::string &Key, int deltaSconend = 0);          // now, or so much later
    static void RecordTime(const std::string &Key, const std::string &DeltaValue); // "1.02:30:00" later
    static void RecordIOSTime(const std::string &Key, const std::string &restoreTime,
                              const std::string &DeltaValue);
    static DateTime GetRecordTime(const std::string &Key);        // without one: now
    static int GetDeltaTime(const std::string &Key, int Default); // seconds until then

    // Begins the new day if it has come.
    void ClearDataOnUpdate();
    // Some versions went by the calendar alone, and kept no mark of the week: it is that of the last day
    // played.
    static void takeOverWeek();

    // --- Sources

    std::string INTERNET_TIME_URL2; // a page that shows date and time; without one, none is asked
    void GetTimeFromInternet(int id = 0);
    void AnalyInternetTime2(const std::string &htmlString);
    static void readServerParameters(); // they came with the package list
    static void UseLocalTime();         // spare
    static void GetServerTime();        // test builds trust the device
    static void OpenSDK();              // spare

    // --- Hooks

    float TodayTotalGameTime = 0; // seconds

    void created() override;
    void frame() override;
    void appPaused(bool paused) override;
    void CheckIsServerTime(); // asks the publisher for the time until it is known

    FIELDS(INTERNET_TIME_URL2)
    OPERATIONS(CheckIsServerTime)

private:
    static void SetWeekData();
    static void DefaultData(); // marks today as the beginning of a week
    void checkAbsence();
    static Routine tellTimeSet();
    void InitTodayTotalGameTime();
    void SaveTodayTotalGameTime() const;

    DateTime exitTime;   // of the device, when the app went to the background
    double realtime = 0; // since start, at that moment
};
