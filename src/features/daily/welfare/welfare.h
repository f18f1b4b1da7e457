#pragma once
#include "engine/core/event.h"
#include "engine/text/dates.h"
#include <map>

// The tabs of the welfare centre.
enum class WELFARE_ENUM {
    无 = -1,
    七日签到,
    每月签到,
    在线有礼,
    每日福利,
    维洛活动,
    奎纳德活动,
    星辉勋章活动,
    选择星辉勋章,
    星穹夺宝
};

// What was claimed on its pages.
struct WelfareSaveRecord {
    int sevenDaySign_getNum = -1; // the last claimed day, from 0
    DateTime sevenDaySign_getDate;
    int monthSign_getNum = 0; // claims in that month
    DateTime monthSign_getDate;
    int monthSign_getMonth = 0;
    DateTime online_currentDate;
    int online_lastGotId = -1;
    float online_totalTime = 0;
    DateTime dayWelfare_currentDate;
    int dayWelfare_noonState = 0, dayWelfare_nightState = 0;

    std::string ToString() const;
    static std::optional<WelfareSaveRecord> Parse(const std::string &text);
};

// What the pages of the welfare centre keep and share. Its window inherits this.
struct Welfare {
    static int GetSevenDayNum() { return ReadData().sevenDaySign_getNum; }
    static DateTime GetSevenDayDate() { return ReadData().sevenDaySign_getDate; }
    static void SetSevenDayData(int getNum, DateTime getDate);

    static int GetMonthGetNum() { return ReadData().monthSign_getNum; }
    static DateTime GetMonthDate() { return ReadData().monthSign_getDate; }
    static int GetMonthLastMonth() { return ReadData().monthSign_getMonth; }
    static void SetMonthSignData(int getNum, DateTime getDate, int month);

    // These two pages begin their day when the record is read.
    static int GetOnlineGotId() { return ReadData().online_lastGotId; }
    static float GetOnlineTotalTime() { return ReadData().online_totalTime; }
    static void SetOnlineData(int gotId, float totalTime);
    static int GetNoonState() { return ReadData().dayWelfare_noonState; }
    static int GetNightState() { return ReadData().dayWelfare_nightState; }
    static void SetDayWelfareData(bool noon);

    static inline Event<> onChange; // after each claim: red dots

    // A page that can have something to claim enters its question here, in its feature's wiring.
    static inline std::map<WELFARE_ENUM, bool (*)()> dots;
    static bool hasDot(WELFARE_ENUM tab) { return dots.contains(tab) && dots.at(tab)(); }
    static bool CanShowRedDot();

    // When the two hero events run, as the server's parameters tell.
    static DateTime velloraBeginTime, velloraEndTime, quenadraBeginTime, quenadraEndTime;
    static void GetActivityTime();

private:
    static WelfareSaveRecord &ReadData();
    static void SaveData();
};
