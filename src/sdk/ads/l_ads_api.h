#pragma once
#include "sdk/ads/ad_store.h"
#include <functional>

// What became of a request.
enum class AdStatus {
    VIP,
    NO_ADVANCE, // the position has no rule
    RATE_SKIP,
    NO_CONFIG,
    NO_READY,
    ERROR,
    PLAYING, // this one, or one that began within the last three seconds
    PALY_TIMES_LIMIT,
    READY, // inside the editor, where it counts as played
};

// The ad module: plays the loaded unit that pays best. A callback runs at most once: at once with false for a
// request that is refused, otherwise when the device tells how the ad went.
struct LAdsAPI : AdClock {
    using Done = std::function<void(bool ok)>;
    using Paid = std::function<void(bool ok, float ecpm)>;

    static void InitSDK();
    static void setVIP(bool isVip); // who is spared the ads between screens

    static AdStatus ShowAd(int position, Paid callback); // videos have negative positions
    static AdStatus ShowAd(int position, const Done &callback);
    static inline std::string failure; // for the log: why the latest callback was told false
    static void ShowChargeVideo() {}   // this game has none

    // It is shown again with each banner that has loaded, until it is hidden.
    static AdStatus ShowBanner(int position, const std::string &bgColor_argb, bool bottom,
                               const Done &callback);
    static void HideBanner();
    static int GetBannerHeight();
    static bool HasBannerShow();

    static AdStatus ShowFloatIcon(int position, const std::string &offsetX, const std::string &offsetY,
                                  const Done &callback);
    static void CloseFloatIcon();

    static bool hasReadyAd(int position, AdType poolType);
    static bool canPlayToday(int pos, AdType type);
    static bool isPastLimit(int position);             // of its own for today
    static std::string getDisplayPosInfo(AdType type); // a JSON list
    static bool checkCanShowEnter(AdType type, int pos);
};
