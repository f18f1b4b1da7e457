// The clock's other half: what happens when a day or a week begins, and whether the time can still be
// trusted.
#include "data/clock/clock_rules.h"
#include "data/clock/periods.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/save_data_manager.h"
#include "data/save/server_save_cache.h"
#include "data/tables/data_manager.h"
#include "engine/core/log.h"
#include "engine/core/mistakes.h"
#include "engine/core/time.h"
#include "engine/store/preferences.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/notice/notices.h"
#include "framework/notice/tips_window.h"
#include "framework/text/language_manager.h"
#include "sdk/common/l_log.h"
#include "sdk/common/sdk_host.h"
#include "sdk/common/server_params.h"
#include "sdk/domestic/l_qorvane.h"
#include "sdk/pay/voza_manager.h"

COMPONENT(TimeDataManager)

static const char *const todayKey = "TodayDate", *const weekKey = "WeekData",
                         *const totalKey = "TotalGameDay", *const playedKey = "TodayTotalGameTime";

void DayHandlers::operator()() const
{
    for (const ClearDataOfEveryDay &handler : handlers) {
        try {
            handler();
        } catch (const std::exception &error) {
            Mistakes::report(std::string("a reset of the day failed: ") + error.what());
        }
    }
}

void TimeDataManager::created()
{
    GetServerTime();
    LLog::SetPrintLogTypes(PrintLogLevel::NONE);
    CheckIsServerTime();
    invokeEvery("CheckIsServerTime", 2, 2);
}

// Of a frame that is added to hours, a float drops a part. That is added with the next one.
static void countFrame(float &played)
{
    static float dropped = 0;
    const float before = played, more = Time::unscaledDelta + dropped;
    played += more;
    dropped = more - (played - before);
}

void TimeDataManager::frame()
{
    if (!isServerTime || !SaveDataManager::canSave()) // a save that comes from the cloud has a day of its own
        return;
    static bool yetTips = false;
    if (!std::exchange(yetTips, true)) {
        cancelInvoke("CheckIsServerTime");
        trusted();
    }
    countFrame(TodayTotalGameTime);
    if (Time::frame % 512 == 0)
        SaveTodayTotalGameTime();
    ClearDataOnUpdate(); // in each frame: what is done in a day's first second counts for that day
}

// --- Days and weeks

static void SaveTotalGameDay(DateTime today)
{
    const DateTime known = TimeDataManager::knownDay();
    if (known.isSet() && known < today) // the first day played is not counted
        MPlayerPrefs::SetInt(totalKey, TimeDataManager::GetTotalGameDay() + 1);
}

void TimeDataManager::ClearDataOnUpdate()
{
    if (!isServerTime || !SaveDataManager::canSave() || !DataManager::LoadOver) // resets need the tables
        return;
    if (LoginState::isAwaited) // managers would read another player's save, and keep it
        return;
    const DateTime today = NowTime().date();
    if (isSameDay(knownDay(), today))
        return;
    MDebug::LogError("------------------清除所有存档" + MPlayerPrefs::GetString(todayKey) + "---" +
                     NowTime().text());
    SaveTotalGameDay(today);
    SetWeekData();
    ClearData();
    MPlayerPrefs::SetString(todayKey, today.shortText());
    // Who plays past midnight has played since then.
    TodayTotalGameTime = std::min(TodayTotalGameTime, float(NowTime().timeOfDay().total));
    SaveTodayTotalGameTime();
    newDay();
}

// Monday is the first day.
static int weekday(DateTime date)
{
    return TimeDataManager::GetChineseWeek(date.dayOfWeek());
}

// `mark` is the day on which the last week was begun, which need not be a Monday. One far ahead comes from a
// clock that was wrong: nobody waits until then.
static bool isNewWeek(DateTime mark, DateTime now)
{
    const int days = std::abs(int((now - mark).totalDays()));
    const int difference = weekday(now) - weekday(mark);
    return difference < 0 || (difference > 0 && days > 6) || (difference == 0 && days >= 2);
}

void TimeDataManager::SetWeekData()
{
    takeOverWeek();
    if (const auto mark = DateTime::parse(MPlayerPrefs::GetString(weekKey))) {
        Log::info("周存档：" + mark->text());
        if (!isNewWeek(*mark, NowTime()))
            return;
    }
    DefaultData();
    ClearDataEveryWeek();
}

void TimeDataManager::DefaultData()
{
    Log::info("*************清除周存档***************");
    MPlayerPrefs::SetString(weekKey, NowTime().shortText());
}

void TimeDataManager::takeOverWeek()
{
    const char *const otherMark = "clock_days_of";
    const DateTime known = knownDay();
    if (!MPlayerPrefs::HasKey(otherMark) || !known.isSet())
        return;
    MPlayerPrefs::DeleteKey(otherMark);
    MPlayerPrefs::SetString(weekKey, periods::weekOf(known).shortText());
}

// Unset in a new save, and in an older one whose device wrote dates in its country's way.
DateTime TimeDataManager::knownDay()
{
    return DateTime::parse(MPlayerPrefs::GetString(todayKey)).value_or(DateTime()).date();
}

int TimeDataManager::GetTotalGameDay()
{
    return MPlayerPrefs::GetInt(totalKey);
}

// --- Today's time of play

// It only grows during a day, so the larger of what is counted and what was saved is the newer.
void TimeDataManager::InitTodayTotalGameTime()
{
    TodayTotalGameTime = IsSameDay(GetRecordTime(todayKey))
                             ? std::max(TodayTotalGameTime, preferences().getFloat(playedKey))
                             : 0;
}

void TimeDataManager::SaveTodayTotalGameTime() const
{
    preferences().setFloat(playedKey, TodayTotalGameTime);
    preferences().save();
}

// --- Trust

static void showBanned()
{
    static bool isAsked; // the service tells it again every two seconds
    if (std::exchange(isAsked, true))
        return;
    const auto exit = [] {
        isAsked = false;
        if (const auto sdk = VOZAManager::Instance())
            sdk->sdkInstance->ExitGame();
    };
    const auto text = [](const char *key) { return LanguageManager::GetText(key); };
    TipsWindow::Instance().CreatPopWindow(text("pvp_66") + "\n" + text("pvp_67") + "\n [" + text("pvp_68") +
                                              ":10003]!",
                                          text("kqe_53"), text("kqe_52"), exit, exit);
}

void TimeDataManager::readServerParameters()
{
    const auto time = DateTime::parse(LBaseData::GetServerParamS("datetimes", ""));
    // A refused list leaves the parameters of the last one.
    LBaseData::serverDynamicData.erase("datetimes");
    HubState::CorrectTime = LBaseData::GetServerParamI("IsCorrectionTime", 0);
    MDebug::Log("获取服务器参数", "IsCorrectionTime:" + std::to_string(HubState::CorrectTime));
    if (HubState::AllowTestButton) {
        GetServerTime();
        return MDebug::Log("使用本地时间校正");
    }
    MDebug::Log("获取服务器参数:", isServerTime);
    if (isServerTime)
        return;
    if (LBaseData::GetServerParamI("is_black", 0) == 1) {
        ServerSaveCache::isBlack = true;
        showBanned();
    } else if (time) {
        takeTime(*time);
    }
}

// The list that the publisher answers with carries the time.
void TimeDataManager::CheckIsServerTime()
{
    const auto sdk = LQorvane::Instance();
    if (isServerTime || !sdk || !sdk->IsHaveInternet())
        return;
    MDebug::Log("get packlist");
    sdk->getPackageListData();
    const int isBlack = LBaseData::GetServerParamI("is_black", 0);
    MDebug::Log("is_black:" + std::to_string(isBlack));
    if (isBlack != 1)
        return;
    ServerSaveCache::isBlack = true;
    showBanned();
}

void TimeDataManager::appPaused(bool paused)
{
    if (paused) {
        exitTime = DateTime::fromUnix(Clock::seconds());
        realtime = Time::sinceStart;
    } else if (realtime > 0) {
        checkAbsence();
    }
}

// Some devices stop counting while they sleep, and the player may have changed the clock meanwhile.
void TimeDataManager::checkAbsence()
{
    constexpr double longAbsence = 300, allowedDrift = 5;
    const double away = double((DateTime::fromUnix(Clock::seconds()) - exitTime).total);
    const double counted = Time::sinceStart - realtime;
    if (away >= longAbsence && std::abs(away - counted) >= allowedDrift) {
        if (!SdkHost::isOnline())
            confirm("clock_slept");
        else if (!isServerTime)
            return;
        else if (const auto sdk = LQorvane::Instance()) {
            MDebug::LogError("getPackageListData");
            isServerTime = false;
            sdk->getPackageListData();
        }
    }
    MDebug::LogError("TimeManagerExit");
}
