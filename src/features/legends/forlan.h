// Forlan's mode: stages give gems, gems call capsules, and capsules are fused into his forms.
#pragma once
#include "inventory/goods_info.h"
#include "inventory/pay.h"
#include <memory>

struct HeroData;

// The day's counts of both lie on the device, not in the archive.
struct ForlanCalls {
    static constexpr int gem = 61, callsADay = 50;
    static constexpr const char *SAVE_FREE_CALL = "flcf", *SAVE_TODAY_REMAIN_NUM = "flcn";

    static bool ReadFreeCall(); // whether today's is left
    static int ReadRemainNum(); // ten at once count as one
    static void ClearData();    // a new day
    static std::vector<int> showPool();

    // They pay, draw and grant. Nothing comes when the call is refused.
    static std::vector<GoodsInfo> callOne(const std::function<void()> &onShort);
    static std::vector<GoodsInfo> callTen(const std::function<void()> &onShort);

protected:
    // Once they are paid for.
    static std::vector<GoodsInfo> CallOneSuccess();
    static std::vector<GoodsInfo> CallTenSuccess();

private:
    static std::vector<GoodsInfo> granted(std::vector<GoodsInfo> won);
    static void SaveFreeCall(bool isLeft);
    static void SaveRemainNum(int remainNum);
};

struct ForlanStages {
    enum Award { NoWin, Due, Taken };
    static constexpr int triesADay = 5, dailyBox = 4020;
    static constexpr const char *SAVE_REMIAN_NUM = "frn", *SAVE_TODAY_AWARD = "sfa";

    static int GetRemainNum();
    static Award ReadTodayGot();
    static void OnSuccess(); // uses up a try, and earns the box
    static bool takeBox();
    static void clearTries(); // a new day
    static void clearAward();

private:
    static void SaveTodayGot(Award award);
};

// One of Forlan's forms, he himself, or another hero who is made of capsules.
struct CapsuleForm {
    static constexpr int forlan = 5040, mostStars = 6;
    int id;

    std::shared_ptr<HeroData> hero() const;   // in the roster
    std::shared_ptr<HeroData> record() const; // its own
    bool isOfForlan() const;
    int skinIndex() const;
    bool isOwned() const;
    int stars() const;
    bool isAtTop() const { return isOwned() && stars() >= mostStars; }
    std::vector<ItemAmount> price() const; // of the fusion, or of the next star

    bool fuse(bool isTest = false) const;
    bool upgrade(bool isTest = false) const;
};
