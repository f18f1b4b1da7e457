// The rules of the skin shop's pages, which inherit them.
#pragma once
#include "data/tables/rows/shops.h"
#include "economy/shop/summons.h"

struct HeroData;

// Whole skins for diamonds.
struct SkinSale {
    static std::vector<int> offered(bool ofOwnHeroesOnly);
    static int priceOf(int skin);
    static bool isOwned(int skin);
    static bool buy(int skin);
};

// After a fight in a borrowed skin, the first one that is bought costs half.
struct TrialDiscount {
    static constexpr const char *SAVE_FRIST_DISCOUNT = "di35f5ds1af5d4sa5";

    static bool FristDiscount(); // is used up
    static void SaveFristDiscount();
    static int priceOf(const HeroData &skin); // 0: not for sale
    static bool buy(const HeroData &skin, const std::function<void()> &onShort);
};

// Fragments of skins: twelve offers a day, and a legend's at a discount that the player draws.
struct SkinFragments {
    static constexpr int ResetDebrisPrice[] = {200, 300, 400, 500, 600, 700, 800, 900, 1000};
    static inline Event<> changed;

    static std::vector<ShopData> GetDailyGoodsData(); // `BuyMaxDaily` is what is left
    static bool MaxBuyNum(const ShopData &offer);
    static void RecordYeyBuyNum(const ShopData &shop);

    static bool isCanRefresh(); // today's free draw is still to be made
    static float DebrisDiscount();
    static int DiscountSkinID();
    static std::optional<ShopData> CurrentLegendDebris();
    static bool isLegendBought();
    static void RecordLegendBuyNum();
    static std::optional<int> redrawPrice();
    static float GetSellDiscount();
    static bool drawFree();
    static bool redraw();

    static bool isLegend(const ShopData &offer) { return offer.Order == -1; }
    static int priceOf(const ShopData &offer, float discount);
    static bool buy(const ShopData &offer, float discount);

    static void ClearData(); // a new day
};

// A draw of skin fragments for stones. The first single one of a day is free.
struct SkinCall {
    static constexpr int stone = 60, singleBag = 4016, tenBag = 4017;

    static bool isFree();
    static int remainNum();
    static std::vector<int> showPool(); // the prizes of the showcase
    static std::vector<SummonResult> call(bool isTen, const std::function<void()> &onShort);
    static void ClearData(); // a new day
};
