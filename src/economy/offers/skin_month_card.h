#pragma once
#include "engine/text/dates.h"
#include <functional>

// For thirty days, fragments of a skin that the player chooses each day. Its page inherits this.
struct SkinMonthCard {
    static constexpr const char *SAVE_BUY_DATE = "bsd", *SAVE_GOT = "gsd";
    static constexpr int payItem = 90038, samsungPayItem = 95004, dailyFragments = 40;

    static bool todayGot();
    static void SaveGot(bool todayGot); // false: today's fragments wait
    static bool claim(int item);
    static void askWhetherItRuns(std::function<void(bool)> answer);
    static std::optional<DateTime> keptEnd();

    static void noteBought();
    static void SaveSkinMCard(); // it came by a letter, of which the store may not know
    static void PaySuccess();    // it comes as goods, with its diamonds
    static void SanXingPaySuccess() { PaySuccess(); }
    static void ClearData(); // a new day
};
