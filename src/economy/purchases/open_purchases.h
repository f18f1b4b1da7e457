// What the store was asked to sell and has not answered yet. It is saved: an order that is only reported at a
// later start is known by it.
#pragma once
#include "engine/text/dates.h"
#include <string>
#include <vector>

struct OpenPurchase {
    int charge = 0;
    DateTime asked;       // on this day
    std::string promised; // "type_id_count,..." of the servers; without it come the charge's own goods
    bool operator==(const OpenPurchase &) const = default;
};

struct OpenPurchases {
    std::vector<OpenPurchase> all; // the latest last

    static std::optional<OpenPurchases> Parse(const std::string &text);
    std::string ToString() const;

    static OpenPurchase begin(int charge, const std::string &promised = "");
    static void settle(const OpenPurchase &purchase);
    static OpenPurchase takeLost(int charge); // of an earlier run; as of today when nothing is known of it

    // What is sold once can't be bought again before the store has answered, however long it takes.
    static bool isInTheWay(int charge);
};

// While it stands, what the purchase brings is granted. The limits that it uses up are those of the day on
// which it was asked for.
class Delivery {
public:
    explicit Delivery(const OpenPurchase &purchase);
    ~Delivery();
    Delivery(const Delivery &) = delete;
    Delivery &operator=(const Delivery &) = delete;

    static bool isOfToday();

private:
    const DateTime before;
};
