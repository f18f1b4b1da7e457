#pragma once
#include "features/events/common.h"
#include "features/events/event_tables.h"
#include "features/events/festival_record.h"
#include <map>

enum class EnumFestival { 端午, 暑假, 国庆, 双旦, 春节, 五一 };

// The pages that a festival can have.
enum class EnumFestivalActivity {
    金蛋礼盒,
    充值返利,
    钻石转盘,
    限时连充,
    节日红包,
    塔维宝箱,
    许愿,
    钻石返还,
    新春福袋,
    暑期半价,
    每日许愿,
    星穹夺宝,
    七日登录 = 13,
    登录送礼 = 16,
    周年蛋糕,
    特惠礼包,
    周年许愿,
};

// Knows which festival runs, and keeps the record that most of its pages share.
struct FestivalActivityDataManager {
    // The one that was found last. It stays when its time is over.
    static inline std::shared_ptr<const Festival> CurFestival;
    static inline int CurActivity = 0; // its EnumFestival
    static inline DateTime beginTime, endTime;

    static void GetActivityTime(); // looks for the one that runs now, and counts the player's day in it
    static bool HaveActivity();
    static bool isInFestival(); // looks for the next one when the last is over
    static int daysAhead();     // of it, after today

    static std::vector<std::shared_ptr<const Activity>> CurrentActivityList();
    static std::shared_ptr<const Activity> GetActivityById(int id);
    static bool CheckActivity(EnumFestivalActivity activity);

    // A record of another period, also of one whose end was moved, is begun anew when it is read.
    static FestivalSaveRecord &ReadData();
    static SummerSkinSaveRecord &summerSkins();
    static void SaveData();

    // What the pages keep in these records. Each setter saves.
    static const std::vector<int> &GetIsGotAward() { return ReadData().charge_isGotAward; }
    static void SetIsGotAward(int index);
    static int GetTotalPay() { return ReadData().charge_totalPay; }
    static void SetTotalPay(int totalPay);
    static int GetChargeCount() { return ReadData().conCharge_chargeCount; }
    static DateTime GetChargeDate() { return ReadData().conCharge_chargeDate; }
    static void SetChargeInfo(int chargeCount); // of today
    static const std::vector<int> &GetConChargeGot() { return ReadData().conCharge_isGet; }
    static void SetConChargeGot(int index);
    static int GetRotaryCount() { return ReadData().diamondRotary_rotaryCount; }
    static void SetRotaryCount(int count);
    static int GetTenTimes() { return ReadData().openBox_tenTime; }
    static void SetTenTimes(int times);
    static int GetBuySkinCount() { return summerSkins().buySkinCount; }
    static void SetBuySkinCount(int num);
    static const std::vector<int> &GetBuySkinID() { return summerSkins().buySkinArray; }
    static void SetBuySkinID(int skinID, int index);

    // Tells the period before. Pages with a record of their own clear it.
    static inline Event<const events::Period &> begun;

    static void SetTime();             // a new day
    static void CheckPower(int power); // stamina was spent, or given back

    // A page that can have something to collect enters its question here.
    static inline std::map<EnumFestivalActivity, bool (*)()> dots;
    static bool CheckActivityRedPoint(EnumFestivalActivity activity);
    static bool CanShowRedDot();

private:
    static void InitBaseData();

    static inline std::string periodText;
    static inline bool readTime = false; // a day was counted in this run
};

namespace events {
using Festivals = FestivalActivityDataManager;
}
