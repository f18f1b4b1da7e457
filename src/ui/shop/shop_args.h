// What the small windows of the shops are told before they open. Each inherits its struct.
#pragma once
#include "data/tables/rows/shops.h"
#include "data/tables/rows/union.h"
#include <functional>
#include <memory>
#include <optional>

struct HeroData;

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

// PurchaseConfirmManager's: skin fragments, or else goods of the union's shop.
struct PurchaseConfirmArgs {
    static inline std::optional<ShopData> currentData;
    static inline std::optional<GroupShop> shopData;
    static inline float Discount = 1; // of a legend's fragments and of the union's goods

    static void OnShow(std::optional<ShopData> offer, std::optional<GroupShop> good)
    {
        currentData = std::move(offer);
        shopData = good;
    }
};

// TestSkinEndManager's.
struct TestSkinEndArgs {
    static inline std::shared_ptr<HeroData> showHero; // in the skin that was tried
    static inline std::function<void()> onClose;

    static void OnShow(std::shared_ptr<HeroData> hero, std::function<void()> action)
    {
        if (hero)
            showHero = std::move(hero);
        if (action)
            onClose = std::move(action);
    }
};
