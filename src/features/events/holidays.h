// The rules of the pages that are named after a holiday. Any festival may have them.
#pragma once
#include "features/events/festival.h"

// A token for a wish every five hours, and goods for tokens.
struct WishTokens {
    static constexpr int token = 29;
    static constexpr TimeSpan pause{0, 5, 0, 0};

    std::vector<int> awardId, awardNum, consumeNum; // the rows of the exchange

    static DateTime nextWish();
    static bool CanShowRedpoint() { return events::now() >= nextWish(); }
    static void setLastWish(DateTime time);
    static bool wish();
    bool exchange(int row) const;
};

// The same wish in its older form, which the device remembers. While no end is set, its time is over.
struct ChristmasWish {
    static inline DateTime endTime, closeTime; // of the wishing, and of the exchange

    static bool isOpen() { return events::now() < endTime; }
    static DateTime nextWish();
    static bool CanShowRedpoint() { return events::now() >= nextWish(); }
    static void wish();
};

// A fifth of the diamonds spent on the first seven days comes back on the eighth.
struct DiamondReturn {
    static constexpr int days = 7;

    static bool IsInSpringFestival(); // with both its ends
    static void UpdateLoginDayNum();  // the main menu is shown
    static int loginDays();
    static void SetConsumDiamond(int day, int DiamondNum); // counts only once the page was seen
    static void ClearData();

    static std::vector<int> ReadData(); // what was spent on each day
    static int shareOf(int64_t spent) { return int(float(spent) * 0.2f); }
    static int total();
    static bool isDue() { return loginDays() > days; }
    static bool isInReach() { return loginDays() + events::Festivals::daysAhead() > days; }
    static bool isClaimed();
    static void claim();
};

// Bags for tokens, four of which come each day.
struct LuckyBags {
    static constexpr int token = 88, MaxOpenCount = 3;

    struct Kind {
        int price;
        const char *counter;
        int gift;
    };
    static constexpr const char *Daily_Normal_Open = "sfdno", *Daily_Special_Open = "sfdso",
                                *First_Open_Special = "sffirstopen";
    static constexpr Kind normal{3, Daily_Normal_Open, 4023}, special{10, Daily_Special_Open, 4025};

    static void DailyAddBless(); // the main menu is shown
    static int leftToday(const Kind &kind);
    static void open(const Kind &kind);
    static void ClearData();
};

// Two of eight skins a festival.
struct HalfPriceSkins {
    static constexpr int DiscountSkinID[] = {5121, 5113, 5120, 5123, 5110, 5111, 5112, 5133};
    static constexpr int SkinPrice[] = {500, 500, 500, 375, 375, 375, 375, 375};
    static constexpr int most = 2;

    static int buyCount() { return events::Festivals::GetBuySkinCount(); }
    static bool HasSkinIsBuy(int skinID) { return events::holds(events::Festivals::GetBuySkinID(), skinID); }
    static bool isOwned(int skinID);
    static void buy(int place);
};

// Pays back, once, what was spent in a period that is over. The device remembers it.
struct SpendingReturn {
    static inline DateTime beginTime, endTime;

    static void CheckDiamond(int consumeNum); // spare
    static int ConsumeDiamond();
    static bool IsGet();
    static bool CanGetDiamond() { return events::now() <= endTime || ConsumeDiamond() > 0; } // spare
    static bool CanShowRedpoint() { return !IsGet() && events::now() >= beginTime && ConsumeDiamond() > 0; }
    static void claim();
};
