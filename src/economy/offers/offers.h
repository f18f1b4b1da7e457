// What is sold for money is a row of the table in offers.cpp, and sellOffer() sells it.
#pragma once
#include "inventory/goods_info.h"
#include <functional>
#include <span>

class Occasion;

struct Offer {
    enum Shown { Everything, WithoutHeroes, Nothing }; // in the window of gains

    int payItem = 0, count = 1; // as the pay configuration knows it
    // Of a hero: its level and its stars. Who has that hero gets the fragments that those stars are worth.
    std::vector<GoodsInfo> goods{};
    std::function<void(std::vector<GoodsInfo> &goods)> record{}; // notes the purchase
    Shown shown = Everything;
    int samsungItem = 0;  // that store has a pay item of its own for it
    bool isLogged = true; // as a recharge, in the log of goods
    // What comes only once, or to whom the usual goods are of no use.
    void (*suit)(std::vector<GoodsInfo> &goods) = nullptr;
    std::string purpose{}; // of its order, for the record to go by

    std::vector<GoodsInfo> goodsNow() const; // what this player gets: all windows show these
    std::vector<int> heroes() const;
    bool hasOwnedHero() const; // fragments come in his place
    int itemOfThisStore() const;
    int charge() const;               // that this store takes; 0: it does not sell the offer
    const Occasion *occasion() const; // none for what is always sold
    std::string price() const;
};

// What has come of an offer.
struct OfferReceipt {
    std::vector<GoodsInfo> goods;
    std::vector<int> newHeroes;
};

struct Offers {
    static std::span<const Offer> all();
    static const Offer &of(int payItem, int count = 1); // which must exist
    static bool isHero(int id) { return id > 5000 && id <= 5100; }

    // The rows of features above this floor, whose lost orders are delivered like the others.
    static inline std::vector<std::vector<Offer> (*)()> ofFeatures;

    static OfferReceipt deliver(const Offer &offer); // goods and record, in one save; shows nothing
    static std::vector<GoodsInfo> deliverLostOrder(int chargeId); // no goods when it is no offer's
    static std::vector<GoodsInfo> goodsOfCharge(int chargeId);
};

// Asks the store. Once it is paid, however late: the delivery, `then`, and the window of gains.
void sellOffer(const Offer &offer, std::function<void(const OfferReceipt &)> then = nullptr,
               std::function<void()> failed = nullptr);

// Grants goods that the player has a right to, and shows them.
void handOut(const std::vector<GoodsInfo> &goods);
