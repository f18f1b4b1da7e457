// Purchases that were paid while the game did not hear of it. They are stored first and then granted; a unit
// leaves the store in the same save in which its goods come.
#pragma once
#include "economy/purchases/charge_goods.h"

// Reports between "+", each such as {"isles.3":2}.
struct OrderStore {
    struct Product {
        std::string id;
        int units;
        bool operator==(const Product &) const = default;
    };
    std::vector<Product> products;
    bool isSound = true; // nothing had to be left out

    static OrderStore parse(const std::string &text);
    std::string format() const;
};

// Those that the store reports, by its product ids. The hub inherits it.
struct LostOrders {
    static constexpr const char *SAVE_MISSION_ORDERS = "sjs794pxn92186ncrm848"; // reports between "+"
    static ChargeGoods::Tally award;                                            // of this run
    static std::string tips; // what the player was told last

    // From now on, what the store reports comes into this save, once the time can be trusted: a festival
    // counts what is paid while it runs.
    static void takeReports();
    static void givePostponed();                   // as far as somebody can use it by now
    static void GetOrders(const std::string &str); // a report: {"isles.3":2}
    static void AnalyStrData();
};

// Those that name their charge id, as mails do.
struct DealFailedPay {
    static ChargeGoods::Tally award;
    static std::string tips;

    static void AnalyStrData();
    static void GiveGoodsByChargeID(int chargeId);
};
