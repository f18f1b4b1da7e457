#pragma once
#include "engine/core/event.h"
#include "engine/core/fields.h"
#include "engine/text/dates.h"
#include <algorithm>
#include <array>
#include <map>
#include <vector>

struct GiftCenterSaveRecord {
    DateTime monthCard_diamondBuyDate, monthCard_debrisBuyDate; // when the cards end
    DateTime monthCard_diamondGetDate, monthCard_debrisGetDate; // the days of their last awards
    DateTime dayCharging_currentDate;
    std::vector<int> dayCharging_getList = std::vector<int>(7);
    DateTime dayCharging_endTime;
    int dayCharging_todayPay = 0;
    DateTime small_currentDate;
    std::vector<int> small_payStateList = std::vector<int>(4);
    std::vector<int> rebate_buyState = std::vector<int>(5);
    DateTime rebate_endTime;
    int advance_buyNumm = 0;

    // What can't be read takes its default, and the text is put aside.
    static std::optional<GiftCenterSaveRecord> Parse(const std::string &text);
    std::string ToString() const;
};

// What the offers of the gift centre remember. Its window inherits it. A card's `type` is 0 for diamonds.
struct GiftCenterRecord {
    static constexpr const char *SAVE_GIFT_CENTER_DATA = "5";
    static inline Event<> onChange; // pages and red dots draw themselves anew

    static GiftCenterSaveRecord &ReadData(); // as it stands today
    static void SaveData();
    static void ResetData();

    static DateTime GetBuyDate(int type);
    static DateTime GetGetDate(int type);
    static void SetBuyDate(int type);                                // thirty days, counting today
    static void SetMonthCardDiamondBuyDate(const std::string &data); // so long from now: "29.23:59:59"
    static void SetMonthCardDebrisBuyDate(const std::string &data);
    static void SetGetDate(int type);
    static void ResetMonthCard(int type);

    static std::vector<int> GetGetList() { return ReadData().dayCharging_getList; }
    static void SetGetList(int index);
    static DateTime GetEndTime() { return ReadData().dayCharging_endTime; }
    static void SetEndTime(DateTime end); // spare
    static int GetTodayPay() { return ReadData().dayCharging_todayPay; }
    static void SetTodayPay(int todayPay); // adds, until that end

    static std::vector<int> GetPayState() { return ReadData().small_payStateList; }
    static void SetPayState(int index);

    static std::array<bool, 5> GetRebateBuyState();
    static void SetRebateBuyState(int index);
    static DateTime GetRebateEndTime() { return ReadData().rebate_endTime; }
    static void SetRebateEndTime(DateTime end);                                // spare
    static int GetRemainMinutes() { return minutesUntil(GetRebateEndTime()); } // of the rebate

    static int GetAdvanceBuyNum() { return ReadData().advance_buyNumm; }
    static bool HaveGift() { return GetAdvanceBuyNum() < 2; } // one of the two advance gifts is left
    static void SetAdvanceBuyNum(int buyNum);
    static void noteAdvanceGift(int nth) { SetAdvanceBuyNum(std::max(nth, GetAdvanceBuyNum())); }

    static int minutesUntil(DateTime end); // whole ones
};

enum class GIFT_ENUM { 无 = -1, 月卡 = 10, 成长礼包, 充值好礼, 礼包136, 买一送一, 进阶礼包, 塔维 };

struct GiftControlData {
    int GiftId = 0, OffOn = 0;
    FIELDS(GiftId, OffOn)
};

struct GiftControl {
    static bool CheckGiftActive(int giftId); // its switch in the table
};

// Which tabs the gift centre has. Its window inherits it.
struct GiftCenterTabs {
    static constexpr int firstTab = int(GIFT_ENUM::月卡), tabCount = 7;
    static inline std::map<GIFT_ENUM, bool (*)()> dots; // pages that have a red dot enter it here

    static bool CheckButtonActive(int gift);
    static bool hasDot(GIFT_ENUM tab) { return dots.contains(tab) && dots[tab](); }
    static bool ShowMonthCardDot() { return hasDot(GIFT_ENUM::月卡); }       // spare
    static bool ShowDayChargingDot() { return hasDot(GIFT_ENUM::充值好礼); } // spare
    static bool ShowSamllChargingDot() { return hasDot(GIFT_ENUM::礼包136); }
    static bool CanShowRedDot(); // in the main menu
};
