#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/tables/data_manager.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/web/http.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/notice/notices.h"
#include "sdk/domestic/l_qorvane.h"
#include <fmt/format.h>
#include <regex>

static DateTime ServerTime;         // as it was last set; until then the device's when the game started
static double StartUpDelayTime = 0; // real time since start, at that moment

static DateTime deviceTime()
{
    return DateTime::fromUnix(Clock::seconds());
}

static double sinceSet()
{
    return Time::sinceStart - StartUpDelayTime;
}

// --- The time

DateTime TimeDataManager::NowTime()
{
    if (!ServerTime.isSet())
        ServerTime = deviceTime().addSeconds(-std::int64_t(sinceSet()));
    return ServerTime.addSeconds(std::int64_t(sinceSet()));
}

void TimeDataManager::setNowTime(DateTime time)
{
    MDebug::LogError("----------------设置时间", time.text());
    ServerTime = time;
    StartUpDelayTime = Time::sinceStart;
    isServerTime = true;
    Instance().InitTodayTotalGameTime();
    Instance().start(tellTimeSet());
}

// Whoever listens may need the tables and the player's save, and the first answer of the server can come
// before them.
Routine TimeDataManager::tellTimeSet()
{
    const auto isReady = [] { return DataManager::LoadOver && !LoginState::isAwaited; };
    if (!isReady())
        co_await until(isReady);
    timeSet();
}

// --- Dates

bool TimeDataManager::IsSameDay(DateTime date1, std::optional<DateTime> date2)
{
    return isSameDay(date1, date2 ? *date2 : NowTime());
}

int TimeDataManager::GetDeltaTime(DateTime time1, DateTime time2)
{
    using Limits = std::numeric_limits<int>;
    return int(std::clamp<std::int64_t>((time1 - time2).total, Limits::min(), Limits::max()));
}

std::string TimeDataManager::CountDown(std::int64_t time)
{
    const std::int64_t seconds = std::abs(time);
    return fmt::format("{:02}:{:02}:{:02}", seconds / 3600, seconds % 3600 / 60, seconds % 60);
}

int TimeDataManager::GetNowTime(TimeData TD)
{
    static constexpr int (DateTime::*parts[])() const = {
        &DateTime::dayOfYear, &DateTime::dayOfWeek, &DateTime::month,  &DateTime::day,
        &DateTime::hour,      &DateTime::minute,    &DateTime::second,
    };
    if (TD == TimeData::MilliSecond)
        return int(sinceSet() * 1000) % 1000;
    return size_t(TD) < std::size(parts) ? (NowTime().*parts[size_t(TD)])() : -1;
}

DateTime TimeDataManager::TodayEndTime()
{
    return NowTime().date().addDays(1).addSeconds(-1);
}

// --- Remembered times

void TimeDataManager::RecordTime(const std::string &Key, int deltaSconend)
{
    MPlayerPrefs::SetString(Key, NowTime().addSeconds(deltaSconend).text());
}

void TimeDataManager::RecordTime(const std::string &Key, const std::string &DeltaValue)
{
    if (DeltaValue.empty())
        return RecordTime(Key);
    MPlayerPrefs::SetString(Key, (NowTime() + TimeSpan::parse(DeltaValue).value()).text());
}

void TimeDataManager::RecordIOSTime(const std::string &Key, const std::string &restoreTime,
                                    const std::string &DeltaValue)
{
    if (DeltaValue.empty())
        return RecordTime(Key);
    const DateTime end = DateTime::parse(restoreTime).value() + TimeSpan::parse(DeltaValue).value();
    MPlayerPrefs::SetString(Key, end.text());
}

DateTime TimeDataManager::GetRecordTime(const std::string &Key)
{
    return DateTime::parse(MPlayerPrefs::GetString(Key)).value_or(NowTime());
}

int TimeDataManager::GetDeltaTime(const std::string &Key, int Default)
{
    return MPlayerPrefs::HasKey(Key) ? GetDeltaTime(GetRecordTime(Key), NowTime()) : Default;
}

// --- Sources

void TimeDataManager::GetTimeFromInternet(int)
{
    if (const Ref<LQorvane> sdk = LQorvane::Instance(); INTERNET_TIME_URL2.empty() && sdk)
        sdk->getPackageListData(); // without a page, the publisher is asked once more
    else if (!INTERNET_TIME_URL2.empty())
        Http::get(INTERNET_TIME_URL2,
                  [](const Http::Answer &page) { Instance().AnalyInternetTime2(page.body); });
}

void TimeDataManager::AnalyInternetTime2(const std::string &htmlString)
{
    Log::error(htmlString);
    // Numbers have a limit, since each repetition takes room on the stack, and any page may come.
    static const std::regex pattern(R"((\d{1,4}-){2}\d{1,2} (\d{1,2}:){1,2}\d{1,2})");
    std::smatch found;
    if (!std::regex_search(htmlString, found, pattern))
        return;
    if (const auto time = DateTime::parse(found.str())) {
        setNowTime(*time);
        toast("kqe_296");
    }
}

void TimeDataManager::UseLocalTime()
{
    setNowTime(deviceTime().date());
}

void TimeDataManager::GetServerTime()
{
    if (!HubState::AllowTestButton)
        return;
    setNowTime(deviceTime());
    MDebug::Log("使用本地时间");
}

void TimeDataManager::OpenSDK()
{
    const bool isPhone = Device::platform == Device::Android || Device::platform == Device::IPhone;
    if (!isPhone)
        HubState::SDK->setActive(true);
}
