#include "features/pvp/arena_week.h"
#include "data/clock/time_data_manager.h"
#include "engine/text/numbers.h"
#include "features/pvp/pvp_data_manager.h"
#include "framework/notice/tips_window.h"
#include "framework/text/text.h"
#include "framework/text/times.h"
#include "sdk/common/sdk_host.h"

bool ArenaWeek::isWeekend()
{
    return TimeDataManager::NowTime().dayOfWeek() % 6 == 0;
}

DateTime ArenaWeek::trioRun()
{
    const DateTime today = TimeDataManager::NowTime().date();
    return today.addDays(today.dayOfWeek() == 0 ? -1 : 0);
}

bool ArenaWeek::isSettling()
{
    const DateTime now = TimeDataManager::NowTime();
    return now.dayOfWeek() == 0 && now.hour() == 23;
}

bool ArenaWeek::CheckTime()
{
    if (!isSettling())
        return false;
    const DateTime now = TimeDataManager::NowTime();
    TipsWindow::Instance().CreatPopWindow(
        text("pvp_84") + ",\n" + text("pvp_73") + ": " +
            timeText(TimeSpan(0, 0, 59 - now.minute(), 59 - now.second()).total),
        nullptr);
    return true;
}

std::string ArenaWeek::timeLeftText(int lastHour)
{
    const DateTime now = TimeDataManager::NowTime();
    const DateTime end = now.date() + TimeSpan((7 - now.dayOfWeek()) % 7, lastHour, 59, 59);
    return text("pvp_73") + ": " + timeText(std::max(end - now, TimeSpan()).total);
}

bool ArenaWeek::isOpenToAccount()
{
    if (SdkHost::isOnline() && !PVPDataManager::uid().empty())
        return !CheckTime();
    TipsWindow::Instance().CreatTips(text("pvp_82") + "\n" + text("pvp_83"));
    return false;
}

static std::string codeLine(int code)
{
    return "\n[" + text("pvp_68") + ":" + toText(code) + "]";
}

std::string pvp::accountFailure(const char *whatKey, int code)
{
    return text(whatKey) + "!\n" + text("pvp_67") + codeLine(code);
}

std::string pvp::serviceFailure(int code)
{
    return text("pvp_80") + "，\n" + text("pvp_81") + "！" + codeLine(code);
}
