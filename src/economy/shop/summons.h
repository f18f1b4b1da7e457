#pragma once
#include "engine/core/event.h"
#include "engine/text/dates.h"
#include "inventory/goods_info.h"

struct SummonRecord {
    DateTime currentDate;
    int freeToday = -1;     // 0 once it is taken
    DateTime lastSFreeDate; // of the weekly free one
    int normalNum = 0;      // paid summons today; ten at once count as one
    std::string tenCallNum = "0|0";

    static std::optional<SummonRecord> Parse(const std::string &text);
    std::string ToString() const;
};

// What a summon brought. A hero who is in the crew already sends fragments.
struct SummonResult {
    int drawn = 0;
    GoodsInfo goods;
    bool isNew = false;
};

// Heroes for light stones, with one free each day and a better one each week. The page inherits this.
struct Summons {
    enum Pack { One = 4011, Ten, SuperOne, SuperTen };
    static constexpr int LightStone = 22, ShiningStone = 23, dailyLimit = 50;

    struct Price {
        int stone, count;
    };
    static Price priceOf(int pack);
    // Pays, draws and grants. Nothing comes when it is refused.
    static std::vector<SummonResult> summon(int pack, const std::function<void()> &onShort);
    static int remainTimes();

    static bool areFreeOnesOpen(); // after the fifth stage
    static bool HaveFreeCall();
    static bool HaveSuperFree();
    static bool CanShowRedpoint() { return HaveSuperFree() || HaveFreeCall(); }
    static bool IsTutorialAward();
    static bool isFree(int pack);

    static void ResetTeach(); // gives back both free summons, which the lesson uses
    static void RecordFreeCall();
    static void SaveSuperFreeWeek();
    static void SaveTodayTenCall(int index);
    static std::string GetTodayTenCall();

    static Event<int /*stone*/, int /*count*/> paid; // stones: a free summon isn't among them
};

// Stones for watching videos, twice a day.
struct StoneVideo {
    int position, stone, needed;
    const char *dateKey, *countKey;

    static const StoneVideo light, shining;

    int secondsToWait() const;
    int watched() const;
    bool countVideo() const; // true: it was the last one needed, and the stone is granted
};

// All kinds of stones are sold for diamonds.
struct StoneSale {
    static constexpr int MAX_BUY_NUM = 50;

    static int priceOf(int stone); // 0: not for sale
    static bool buy(int stone, int count);
};
