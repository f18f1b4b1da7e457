#pragma once
#include "sdk/ads/ad_store.h"
#include <functional>

// Fetches the ad configuration: from the server, else the last one that came, else the device's own.
struct AdHelper : AdCounters {
    static void LoadADConfig(std::function<void()> configured);
    // Fills the pools. Bad entries are passed over; false when there is nothing to load, or the rest is no
    // use.
    static bool ParseADConfig(const Json &retJson);

    static inline int mAdReloadTimes = 0;
};
