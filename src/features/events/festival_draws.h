// The games of chance of a festival. Each pays, draws, grants and saves in one step; its page then only shows
// what came.
#pragma once
#include "features/events/festival.h"

struct PrizeWheelData;

// Where a wheel stops, and what lies there.
struct WheelSpin {
    int sector;
    GoodsInfo prize;
};

// Five spins a festival, each of which pays back more than it costs.
struct DiamondWheel {
    static constexpr int consumeDiamondArray[] = {88, 288, 588, 1288, 2888};
    static constexpr float multiples[] = {6, 1.2f, 4, 1.6f, 10, 1.2f, 1.6f, 2};

    static int currentRotateTimes() { return events::Festivals::GetRotaryCount(); }
    static int spinsLeft() { return std::max(0, int(std::size(consumeDiamondArray)) - currentRotateTimes()); }
    static int nextPrice() { return spinsLeft() ? consumeDiamondArray[currentRotateTimes()] : 0; }
    static int mostToWin();                 // by the next spin: later ones leave out the best sectors
    static std::optional<WheelSpin> spin(); // none when it was not paid
    static bool CanShowRedpoint() { return spinsLeft() > 0; }
};

struct RedContent {
    int startNum = 0, endNum = 0;
    FIELDS(startNum, endNum)
};

// One of three packets a day. The device remembers which.
struct RedPackets {
    static constexpr int items[] = {2, 1, 2032};
    static constexpr int vipPacket = 2, vipLevel = 3;

    static bool isOpened(int packet);
    static bool mayOpen(int packet);
    static void open(int packet, RedContent amount);
    static bool CanShowRedpoint(); // none was opened today
    static void ClearData();
};

struct DailyWishRecord {
    static constexpr size_t slots = 8;

    std::vector<int> rewardsID, isGetRewards;
    int remainingDays = 0, festival = 0; // stamp its day
    bool isFirstDraw = true;

    std::string ToString() const;
    static std::optional<DailyWishRecord> Parse(const std::string &text);
};

// A board of eight prizes, each of which is won once. Each day brings a new one and a free spin.
struct DailyWish {
    static constexpr int spinPrice = 300, boardPrice = 200;

    static void ReadData(); // lays out the day's board if need be, and says so
    static const DailyWishRecord &board();
    static const PrizeWheelData &prizeAt(size_t slot);
    static bool isAllGet();

    static std::optional<WheelSpin> spin(); // none when it was not paid
    static void buyBoard();
    static bool CanShowRedpoint();

private:
    static bool isToday();
    static void ResetRewards();
    static int pickSlot();
};

struct PrizeTest {
    int PrizeID = 0, PrizeNum = 0, PrizeRate = 0;
    FIELDS(PrizeID, PrizeNum, PrizeRate)
};

// What comes out of a box or a bag that a ticket opens.
struct TicketPrizes {
    static constexpr int firstOpenings = 11;

    std::vector<PrizeTest> prizes;
    std::vector<PrizeTest> prizesTen; // only weighs them, by place, for the first openings

    // Grants so many prizes. `tenTimes` counts the first openings.
    events::Goods LotteryRateControl(int openNum, int &tenTimes) const;
    bool comesLater(int item, int tenTimes) const; // not in the first openings
};

// Tickets for diamonds.
struct TicketSale {
    static constexpr int price = 200, MAX_BUY_NUM = 50;

    static inline int itemId = 0, wantBuyNum = 0;
    static inline int festival = 0; // that they are for
    static void OnShow(int item, int count);
    static bool buy();
};
