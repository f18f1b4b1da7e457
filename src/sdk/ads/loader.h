#pragma once
#include "engine/core/event.h"
#include "sdk/ads/ad_platform.h"
#include <map>

struct EventData;

// Which units of one pool to load next: those that pay best, a few at a time. A unit that failed rests for
// half a minute; one that keeps failing is set aside until the pool has nothing else.
class Loader_ECPM {
public:
    explicit Loader_ECPM(AdType pool) : pool(pool) {}

    AdUnits getNextLoadItems() const;
    AdUnit getNextReadyAd() const { return Readys.empty() ? nullptr : Readys.front(); }
    bool NeedCacheNext() const;
    bool CheckCanLoadAd() const;
    void printStatus() const;

    void AddLoading(const AdUnit &unit) { Loadings.push_back(unit); }
    void loadResult(bool ok, const AdUnit &unit);
    void addReady(const AdUnit &unit);
    void RemoveReady(const AdUnit &unit);
    void ResetFailStatus();

    static int GetResetDelay(); // minutes
    int getLoadFailTimes(const AdDetail &unit) const;
    bool isInLoadings(const AdUnit &unit) const;
    bool isInFailList(const AdUnit &unit) const;
    bool isInReadyList(const AdUnit &unit) const;

private:
    bool checkCanLoad(const AdUnit &unit) const;
    int setting(const char *name) const;

    const AdType pool;
    AdUnits Readys, Fails, Loadings;
    std::map<AdUnit, int64_t> failTimeMap;
    static std::map<std::string, int> LoadFailTimesMap; // by the unit's key
};

// Keeps some units of every pool loaded on the device, so that an ad can begin at once.
struct LoaderManager {
    static void startInit();
    static void startLoad(AdType pool, const std::string &tag); // the tag names the cause in the log
    static AdUnit getReadyAd(AdType pool) { return loaderOf(pool).getNextReadyAd(); }
    static void removeReady(AdType pool, const AdUnit &unit) { loaderOf(pool).RemoveReady(unit); }

    static Event<> bannerLoaded;

private:
    static Loader_ECPM &loaderOf(AdType pool);
    static void keepResetting();
    static void retryLater(AdType pool, const std::string &tag);
    static void awaitAnswer(AdType pool, const AdUnit &unit);
    static void loaded(bool ok, const EventData &data);
    static void loadMore(const EventData &data);
    static void played(bool ok, int position, const EventData &data);
};
