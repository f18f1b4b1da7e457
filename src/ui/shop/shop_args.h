// What the small windows of the shops are told before they open. Each inherits its struct.
#pragma once
#include "data/tables/rows/shops.h"
#include <memory>

struct GroupShop;

// NoEnoughStoneWindow's.
struct StoneShortageArgs {
    static inline int stoneId = 0, needNum = 0;
    static void OnShow(int stone, int needed) { stoneId = stone, needNum = needed; }
    static void open(int stone, int needed);
};

// BuyLightStoneWindow's.
struct StonePurchaseArgs {
    static inline int stoneId = 0, wantBuyNum = 0;
    static void OnShow(int stone, int wanted) { stoneId = stone, wantBuyNum = wanted; }
};

// PreviewWindow's.
struct PreviewArgs {
    static inline std::vector<int> iconId;
    static inline int num = 0;
    static inline int curId = 0; // the pack

    static void OnShow(std::vector<int> ids, int count) { iconId = std::move(ids), num = count; }
    static void OnShowJ(int pack) { curId = pack; }
};

// Of the windows that confirm the purchase of a row from a shelf.
struct ShelfChoice {
    static inline ShopData CurrentData;
};
