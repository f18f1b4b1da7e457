// What a festival gives for paying, for coming, for fighting and for wishing. The pages inherit these. A
// claim that is not due does nothing.
#pragma once
#include "data/tables/data_manager.h"
#include "data/tables/rows/events.h"
#include "features/events/festival.h"

// For the amount that was paid.
struct FestivalRebate {
    static constexpr const char *festivalCNName = "十一充值返利";

    static void CheckPay(int payNum);
    static int TotalPay() { return events::Festivals::GetTotalPay(); }
    static int tierCount();
    static bool isGotAward(int tier);
    static bool isDue(int tier);
    static void claim(int tier);
    static bool CanShowRedpoint();
};

// For the days on which something was paid. They need not follow one another.
struct PayingDays {
    static void SaveChargeDayCount();
    static int days() { return std::max(0, daily::addCapped(events::Festivals::GetChargeCount(), 1)); }
    static int tierCount();
    static bool isInReach(int tier); // enough days are left
    static bool isGetAward(int tier);
    static void claim(int tier);
    static bool CanShowRedpoint();
};

enum class SevenDayType { 普通签到 = 1, 高级签到 };

struct FestivalSevenLoginRecord {
    DateTime LoginTime;
    int LoginDay = 1;
    std::vector<int> ReceiveDayIDs;
    int BuyHighLogin = 0;

    std::string ToString() const;
    static std::optional<FestivalSevenLoginRecord> Parse(const std::string &text);
};

// Two rows of gifts for the days on which the player came; the second one is bought.
struct SevenDayLoginManager {
    static const FestivalSevenLoginRecord &ReadData();
    static void SetTime(); // the main menu is shown
    static void Addday();
    static void ClearData();
    // Clears the record, unless only the festival's end has moved, or a wrong date had ended it.
    static void beginFestival(const events::Period &last);

    static int days() { return int(DataManager::FestivalSevenDatas.size()) / 2; }
    static int lastDayInReach(); // the last gift that can still be had by coming each day from now on
    static bool IsBuyHighLogin() { return ReadData().BuyHighLogin == 1; }
    static void SetHigh();
    static void BuyHigh();

    static std::shared_ptr<const FestivalSevenData> GetFestivalSevenData(int Day, SevenDayType sevenDayType);
    static bool IsReceive(const FestivalSevenData &row)
    {
        return events::holds(ReadData().ReceiveDayIDs, row.ID);
    }
    static bool IsCanReveive(const FestivalSevenData &row);
    static void ReceiveInitData(const FestivalSevenData &row);
    static bool IsHaveReceive();
};

// One gift for each day of the festival on which the game was started.
struct LoginGifts {
    static bool IsReceived(const AnniversaryCheck &row);
    static bool IsCanReceived(const AnniversaryCheck &row)
    {
        return events::Festivals::ReadData().Day >= row.Day;
    }
    static bool isInReach(const AnniversaryCheck &row)
    {
        return events::Festivals::ReadData().Day + events::Festivals::daysAhead() >= row.Day;
    }
    static void ReceivedDay(const AnniversaryCheck &row);
    static bool ShowDayLoginRedPoint();
};

// It grows with the stamina that is spent.
struct FestivalCake {
    static bool IsReceivd(const AnniversaryCake &step);
    static bool IsCanReceived(const AnniversaryCake &step);
    static void OnReceivedCakes(const AnniversaryCake &step);
    static bool ShowCakeRedPoint();
};

enum class WishType { None, 青铜, 白银, 黄金 };

// One of three wishes is chosen, and comes true on the next day.
struct FestivalWishes {
    using Wish = std::shared_ptr<const AnniversaryWish>;
    static constexpr int reshufflePrice = 200;

    static Wish GetAnniversaryWish(WishType type); // the first, which names the tier's VIP level
    static Wish GetAnniversaryWish(WishType type, int id);
    static Wish tasteOf(WishType type); // one of its rarest: the finer the tier, the rarer
    static bool mayOpen(WishType type);
    static std::vector<Wish> offered(WishType type);
    static Wish chosen();
    static bool mayPay(); // for other wishes: not on the last day, since wishes come true on the next

    static void RandomWish(WishType wishType, bool isRefresh); // `isRefresh` keeps an offer that is there
    static int RandomID(WishType wishType, const std::vector<int> &Wishids); // none of these; 0: none is left
    static void ResetWish(WishType wishType);                                // free once a day; then it asks

    static void OnWishSelect(const AnniversaryWish &wish);
    static void OnWishReceived(const AnniversaryWish &wish);
    static bool ShowWishRedPoint();
};
