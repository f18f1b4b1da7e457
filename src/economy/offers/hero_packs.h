// Packs that are sold once, outside the gift centre.
#pragma once

struct Offer;

// Selvo, Dravik, and both together.
struct DravikGiftDataManager {
    static constexpr const char *Save_DravikGift = "dvslgift";
    static constexpr int payItems[] = {90045, 90046, 90047};

    static bool isBought(int pack);
    static bool CheckSelvoGift() { return isBought(0); }
    static bool CheckDravikGift() { return isBought(1); }
    static bool CheckBrotherBuy() { return isBought(2); }
    static bool BuyAllGift() { return CheckSelvoGift() && CheckDravikGift() && CheckBrotherBuy(); }

    static void SaveBuySelvoGift() { noteBought(0); }
    static void SaveBuyDravikGift() { noteBought(1); }
    static void SaveBuyBrotheGrift() { noteBought(2); }

private:
    static void noteBought(int pack);
};

// The five amounts of the rebate. Its page in the gift centre and its own window each sell them once.
struct DiamondBundles {
    static constexpr int diamondCount[] = {2176, 4096, 12416, 18816, 20736};

    static constexpr const char *page = "page", *window = "window"; // who sells them
    static Offer offerOf(int slot, const char *seller);
    static void notePaid(int slot);
    static bool isBoughtInWindow(int slot);
};
