#pragma once
#include "inventory/goods_info.h"
#include <memory>
#include <optional>
#include <vector>

struct GiftData;
struct HeroData;
struct ItemData;

// The festival's hero box stays for a hundred days, and opens once on each.
struct SpecialBox {
    static constexpr const char *SAVE_TSV_REMAIN_TIMES = "lj35f1d2sa1fa",
                                *SAVE_TSV_TODAY_OPEN = "todfa52aa12d";
    static bool isBox(const GiftData &bag);

    static int GetTamSVRemainTimes();
    static bool GetTamSVTodayOpen();
    static void SaveTamSVRemianTimes(); // it was bought
    static void SaveTamSVTodayOpen();
    static void ClearData(); // a new day
};

// What can be done with the things in the backpack. Its window inherits this.
struct Backpack : SpecialBox {
    static constexpr int capacity = 500;
    static constexpr int Potion = 1, ExperienceChip = 2, AdvanceVolume = 4, AnyFragment = 6, Invitation = 10;

    // Without the special box when its days are over. It stays in the save: the date may be wrong.
    static std::vector<std::shared_ptr<const GiftData>> bags();
    static bool CanShowRedPoint() { return !bags().empty(); }

    // Grants what is in it. None: it stays shut.
    static std::optional<std::vector<GoodsInfo>> open(std::shared_ptr<const GiftData> bag);
    static std::vector<std::shared_ptr<HeroData>> heroesFor(const ItemData &volume);
    static bool sell(const ItemData &item, int count);
    static bool swapForFragments(int item, int count, const HeroData &hero); // one for one
};
