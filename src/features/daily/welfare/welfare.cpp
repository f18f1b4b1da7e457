/*
 * Keeps one saved record of the welfare pages' claims. The shown getters and setters reach it
 * through ReadData, which loads it when due, fills it from the older saves while the new key is
 * empty, and clears daily fields whose date is not today. Setters change the fields and end in
 * SaveData, which writes the record and then raises onChange.
 */
#include "features/daily/welfare/welfare.h"
#include "data/clock/time_data_manager.h"
#include "data/save/record_reader.h"
#include "data/save/save_data_manager.h"
#include "data/save/save_key.h"
#include "data/save/saved.h"
#include "features/daily/welfare/sign_in.h"
#include "sdk/common/server_params.h"
#include <algorithm>

std::string WelfareSaveRecord::ToString() const
{
    // Eleven pieces joined by "_". Parse reads them by place, so a new field must take the same
    // place in both.
    return join(std::vector{toText(sevenDaySign_getNum), sevenDaySign_getDate.text(),
                            toText(monthSign_getNum), monthSign_getDate.text(), toText(monthSign_getMonth),
                            online_currentDate.text(), toText(online_lastGotId), toText(online_totalTime),
                            dayWelfare_currentDate.text(), toText(dayWelfare_noonState),
                            toText(dayWelfare_nightState)},
                "_");
}

std::optional<WelfareSaveRecord> WelfareSaveRecord::Parse(const std::string &text)
{
    RecordReader pieces(text, "_");
    // A date piece that cannot be read becomes an unset DateTime, so its wording alone does not
    // refuse the record.
    const auto date = [&] { return DateTime::parse(pieces.text()).value_or(DateTime()); };
    // Braces evaluate their entries from left to right, which is what hands each field its own
    // piece; the order must not be changed.
    const WelfareSaveRecord record{pieces.number(), date(),          pieces.number(), date(),
                                   pieces.number(), date(),          pieces.number(), pieces.decimal(),
                                   date(),          pieces.number(), pieces.number()};
    return pieces.sound() ? std::optional(record) : std::nullopt;
}

static Saved<WelfareSaveRecord> savedWelfare(SaveKey::SAVE_WELFARE_DATA);

WelfareSaveRecord &Welfare::ReadData()
{
    const bool isRead = savedWelfare.readIfDue();
    WelfareSaveRecord &record = *savedWelfare;
    // Taken over only right after a read and while nothing is stored under the new key. The values
    // stay in memory until a setter saves them.
    if (isRead && SaveDataManager::GetGameArchiveDic(SaveKey::SAVE_WELFARE_DATA).empty()) {
        record.sevenDaySign_getNum = WeekSignIn::GetOldNum();
        record.sevenDaySign_getDate = WeekSignIn::GetOldDate();
        record.monthSign_getDate = MonthSignIn::GetOldDate();
        record.monthSign_getNum = MonthSignIn::GetOldNum();
        record.monthSign_getMonth = MonthSignIn::GetOldMonth();
    }
    // The date itself is not moved here, so the fields are cleared on each read until
    // SetOnlineData stamps the new day.
    if (!daily::isToday(record.online_currentDate)) {
        record.online_lastGotId = -1;
        record.online_totalTime = 0;
    }
    if (!daily::isToday(record.dayWelfare_currentDate))
        record.dayWelfare_noonState = record.dayWelfare_nightState = 0;
    return record;
}

void Welfare::SaveData()
{
    // Saved before onChange, so that listeners ask for their dots when the claim is already
    // stored.
    savedWelfare.save();
    onChange();
}

void Welfare::SetSevenDayData(int getNum, DateTime getDate)
{
    ReadData().sevenDaySign_getNum = getNum;
    ReadData().sevenDaySign_getDate = getDate;
    SaveData();
}

void Welfare::SetMonthSignData(int getNum, DateTime getDate, int month)
{
    ReadData().monthSign_getNum = getNum;
    ReadData().monthSign_getDate = getDate;
    ReadData().monthSign_getMonth = month;
    SaveData();
}

void Welfare::SetOnlineData(int gotId, float totalTime)
{
    // The date goes first. Were gotId 2 written while the date is still yesterday's, the next
    // ReadData would put -1 back.
    ReadData().online_currentDate = TimeDataManager::NowTime();
    ReadData().online_lastGotId = gotId;
    ReadData().online_totalTime = totalTime;
    SaveData();
}

void Welfare::SetDayWelfareData(bool noon)
{
    // This ReadData clears yesterday's two states before the date becomes today's; on the same day
    // the other state stays as it was.
    ReadData().dayWelfare_currentDate = TimeDataManager::NowTime();
    (noon ? ReadData().dayWelfare_noonState : ReadData().dayWelfare_nightState) = 1;
    SaveData();
}

bool Welfare::CanShowRedDot()
{
    return TimeDataManager::isServerTime &&
           std::ranges::any_of(dots, [](const auto &dot) { return dot.second(); });
}

// --- The hero events

DateTime Welfare::velloraBeginTime(2018, 1, 1), Welfare::velloraEndTime(2018, 1, 13),
    Welfare::quenadraBeginTime(2018, 1, 1), Welfare::quenadraEndTime(2018, 1, 13);

// "begin/end". What does not read so changes nothing.
static void readEventDates(const std::string &parameter, DateTime &begin, DateTime &end)
{
    RecordReader pieces(LBaseData::GetServerParamS(parameter, ""), "/");
    const auto from = DateTime::parse(pieces.text());
    const auto to = DateTime::parse(pieces.text());
    // Both dates must read and begin must lie before end; equal ends change nothing.
    if (from && to && *from < *to)
        begin = *from, end = *to;
}

void Welfare::GetActivityTime()
{
    readEventDates("Vellora", velloraBeginTime, velloraEndTime);
    readEventDates("Quenadra", quenadraBeginTime, quenadraEndTime);
    // Shares its dates with "Quenadra" and is read last, so it wins when both are well formed;
    // otherwise the dates set before stay.
    readEventDates("Yuandan", quenadraBeginTime, quenadraEndTime);
}
