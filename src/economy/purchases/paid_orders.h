#pragma once
#include <string>

// Notes in the save which purchases it has had. When another copy of an account's save takes the place of
// this device's, those that the copy lacks come again as lost orders.
struct PaidOrders {
    static const std::string saveKey;

    static void note(int chargeId);
    static void bringBack(const std::string &notedBefore);

    // From now on, what the store reports comes into this save.
    static void takeReports();
};
