// The draws that are there on any day, and the shop for what comes with their keys.
#pragma once
#include "features/events/common.h"
#include "features/events/event_tables.h"

struct DrawShop;

struct LuckyDrawRecord {
    int luckyDrawNum = 0;
    std::vector<int> received; // ids of milestones
    DateTime MouthTime;        // in the month that is counted

    std::string ToString() const;
    static std::optional<LuckyDrawRecord> Parse(const std::string &text);
};

// Prizes for star keys, and milestones for the draws of a month.
struct LuckyDrawActivityDataManager {
    static constexpr int UsedItem = 110;

    static int luckyDrawNum() { return ReadData().luckyDrawNum; }
    static DateTime cycleEnd();
    static int GetRandDrawDataByWeight();
    static std::vector<int> DoLuckydraw(int times); // grants them, and tells their rows; the caller has paid
    static events::Goods prizesOf(const std::vector<int> &rows);

    static bool Received(const DrawWeek &milestone)
    {
        return events::holds(ReadData().received, milestone.ID);
    }
    static bool isDue(const DrawWeek &milestone)
    {
        return luckyDrawNum() >= milestone.Target && !Received(milestone);
    }
    static void claim(int milestone);
    static bool ShowRedDot();
    static void ClearData();

private:
    static LuckyDrawRecord &ReadData();
    static void SaveData();
};

struct DrawShopRecord {
    std::vector<int> dataId, exchange; // the day's rows, and how often each was bought
    int day = 0;                       // of the year, by the device's clock

    std::string ToString() const;
    static std::optional<DrawShopRecord> Parse(const std::string &text);
};

// The rows that are always there, filled up with some of the others each day.
struct StarShop {
    static constexpr int currency = 108;

    struct Ware {
        std::shared_ptr<const DrawShop> row;
        GoodsInfo goods;
        int bought;
        bool isSoldOut() const;
    };
    static std::vector<Ware> showData();
    static void Exchange(int id);
    static void ResetShopData();

private:
    static DrawShopRecord &ReadData();
    static std::vector<int> GetRandomList(int num);
};

// Three draws a day on a ring of boxes, with an hour between them. The device keeps its counts.
class RotaryLottery {
public:
    static constexpr int MAX_LOTTERY_NUM = 3, NUM_OF_AWARD = 14, CD_TIME = 3600;

    int costMoney = 0;
    std::vector<LotteryItemInfo> lotteryAward; // the ring

    static int remainLotteryTimes();
    static int GetRemianCD(); // seconds
    static int lastSelectPos();
    static void ClearData();

    void SelectAward();        // a new ring
    std::optional<int> draw(); // the box that was won and granted; none after a refusal

private:
    int Lottery(); // once it is paid for
    static void SaveRemainTimes(int times);
};
