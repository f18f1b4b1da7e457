/*
 * Keeps a stock of loaded ads for each pool and refills it as ads load, fail, time out or close.
 * Control starts in startInit, which registers for the load, play, show and close events before it
 * asks for the first loads. startLoad then takes a batch from the pool's loader, marks each unit
 * as loading under a one-minute timer and hands the batch to the platform. An answer or a timeout
 * passes through loadResult, which frees the unit's place and may lead to another load or to a
 * retry a minute later. Loaders, timers and pending retries are static state shared by all pools.
 */
#include "sdk/ads/loader.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "sdk/ads/ad_store.h"
#include "sdk/ads/load_events.h"
#include <algorithm>
#include <set>

// In milliseconds. The same length is the load timeout, the retry wait and the reset interval, and
// half of it is the rest of a failed unit, so a change here moves all four.
static constexpr int64_t loaderMinute = 60'000;
static constexpr const char *impatientNetwork = "huaweiad"; // gets two tries, and no wait between loads

// --- One pool

std::map<std::string, int> Loader_ECPM::LoadFailTimesMap;

// The pool's number ends the key: "batchSize_" for a pool with the value 4 reads "batchSize_4".
// The default is 3, whichever setting is asked for.
int Loader_ECPM::setting(const char *name) const
{
    return DataHelper::GetInt(name + toText(int(pool)), 3);
}

int Loader_ECPM::GetResetDelay()
{
    return DataHelper::GetInt("resetDelay", 5);
}

int Loader_ECPM::getLoadFailTimes(const AdDetail &unit) const
{
    // Uses find rather than the index operator, so that asking leaves no zero entry behind.
    const auto found = LoadFailTimesMap.find(unit.key());
    return found == LoadFailTimesMap.end() ? 0 : found->second;
}

bool Loader_ECPM::isInLoadings(const AdUnit &unit) const
{
    return std::ranges::count(Loadings, unit);
}

bool Loader_ECPM::isInFailList(const AdUnit &unit) const
{
    return std::ranges::count(Fails, unit);
}

bool Loader_ECPM::isInReadyList(const AdUnit &unit) const
{
    return std::ranges::count(Readys, unit);
}

// The one test of whether a unit may be requested now. With three tries, failure counts of 0 to 2
// pass, and a unit with 3 is held back until a success or ResetFailStatus removes its count.
// Banner units skip the daily play check.
bool Loader_ECPM::checkCanLoad(const AdUnit &unit) const
{
    const int tries = unit->mAdPlat == impatientNetwork ? 2 : setting("retryTimes_");
    return (pool == AdType::Banner || AdCounters::isPushItemHasPlayTimeToday(*unit)) && !isInFailList(unit) &&
           !isInLoadings(unit) && !isInReadyList(unit) && getLoadFailTimes(*unit) < tries;
}

bool Loader_ECPM::CheckCanLoadAd() const
{
    return std::ranges::any_of(PushDataManager::unitsOf(pool),
                               [this](const AdUnit &unit) { return checkCanLoad(unit); });
}

// Loads under way count as stock, so that one gap isn't filled twice: with a cache size of 3, one
// ready and one loading leave room, one ready and two loading do not. This is only a gate, and the
// batch that follows is not cut to the room left.
bool Loader_ECPM::NeedCacheNext() const
{
    const bool oneIsEnough = pool == AdType::Banner || pool == AdType::OpenScreen;
    return !PushDataManager::unitsOf(pool).empty() &&
           int(Readys.size() + Loadings.size()) < (oneIsEnough ? 1 : setting("readyCacheSize_"));
}

AdUnits Loader_ECPM::getNextLoadItems() const
{
    AdUnits taken;
    for (const AdUnit &unit : PushDataManager::unitsOf(pool)) {
        if (!checkCanLoad(unit))
            continue;
        taken.push_back(unit);
        // The batch ends at batchSize_ or at one more than readyCacheSize_, whichever is smaller:
        // with 5 and 2, the third unit is the last.
        if (const int count = int(taken.size());
            count >= setting("batchSize_") || count > setting("readyCacheSize_"))
            break;
    }
    if (taken.empty())
        LogHelper::logI(pool, " 广告池暂时没有可以缓存的广告");
    else
        LogHelper::logI(pool, " 存在可请求广告 ", taken.front()->mAdUnitID);
    return taken;
}

void Loader_ECPM::loadResult(bool ok, const AdUnit &unit)
{
    const std::string key = unit->key();
    failTimeMap.erase(unit);
    std::erase(Loadings, unit);
    if (ok) {
        LoadFailTimesMap.erase(key);
        LogHelper::logI(key, ", 加载成功[", pool, ", ", unit->mAdUnitType, "]， 清除失败次数");
        std::erase(Fails, unit);
        return;
    }
    const int failures = ++LoadFailTimesMap[key];
    LogHelper::logI(key, ", 加载失败[", pool, ", ", unit->mAdUnitType, "]， 当前失败次数为: ", failures);
    failTimeMap[unit] = Clock::seconds();
    Fails.push_back(unit);
    // The rest ends by itself but the failure count stays, so the unit comes back with fewer tries
    // left. The timer holds this, which relies on the loader staying at its address; adLoaders is
    // a std::map, whose elements do not move.
    GHandler::WaitForMillSeconds(loaderMinute / 2, [this, unit] {
        // A success or a reset may have taken the unit off the list earlier, and then there is
        // nothing to log.
        if (std::erase(Fails, unit))
            LogHelper::logI("[", unit->mAdUnitType, ", ", unit->mAdUnitID, "]失败30s, 被移除失败列表");
    });
}

void Loader_ECPM::addReady(const AdUnit &unit)
{
    if (!AdCounters::isPushItemHasPlayTimeToday(*unit))
        return;
    Readys.push_back(unit);
    // Needed after each addition, because getNextReadyAd simply takes the front.
    sortByEcpm(Readys);
}

void Loader_ECPM::RemoveReady(const AdUnit &unit)
{
    if (const auto found = std::ranges::find(Readys, unit); found != Readys.end())
        Readys.erase(found);
}

// Forgets old failures, but only while the pool has nothing ready and nothing loading. With a
// delay of 5 minutes, a failure at second 1000 is kept at 1299 and forgotten at 1300. A delay
// below 1 turns this off.
void Loader_ECPM::ResetFailStatus()
{
    const int64_t delay = GetResetDelay();
    if (delay < 1 || !Readys.empty() || !Loadings.empty())
        return;
    std::erase_if(failTimeMap, [&](const auto &failure) {
        const auto &[unit, time] = failure;
        if (Clock::seconds() - time < delay * 60)
            return false;
        LoadFailTimesMap.erase(unit->key());
        std::erase(Fails, unit);
        Log::info("可重新加载: " + unit->key());
        return true;
    });
}

void Loader_ECPM::printStatus() const
{
    const AdUnits &units = PushDataManager::unitsOf(pool);
    if (units.empty())
        return LogHelper::logI("广告池 ", pool, "没有广告配置数据");
    LogHelper::logI("\n\n\n>>>>>>>>>> 广告池 ", pool, " 的当前状态开始 <<<<<<<<<<");
    for (const AdUnit &unit : units) {
        const auto say = [&](const auto &...state) {
            LogHelper::logI("[", unit->mAdPlat, ", ", unit->mAdUnitID, ", ", unit->mAdUnitECPM, "] ",
                            state...);
        };
        if (isInReadyList(unit))
            say("缓存成功");
        else if (isInLoadings(unit))
            say("缓存中");
        else
            say("失败: ", getLoadFailTimes(*unit), ", 失败列表? ", isInFailList(unit));
    }
    if (Readys.empty())
        LogHelper::logI("广告池", pool, "没有加载好的广告位");
    LogHelper::logI(">>>>>>>>>> 广告池 ", pool, " 的当前状态结束 <<<<<<<<<<\n\n\n");
}

// --- All pools

Event<> LoaderManager::bannerLoaded;
static std::map<AdType, Loader_ECPM> adLoaders;
static std::map<AdUnit, GHandler::Timer> loadTimeoutTimers;
static std::set<AdType> poolsAwaitingRetry;

Loader_ECPM &LoaderManager::loaderOf(AdType pool)
{
    // The pool is given twice, as the key and as the constructor's argument. A loader is made when
    // its pool is first asked for.
    return adLoaders.try_emplace(pool, pool).first->second;
}

void LoaderManager::startInit()
{
    keepResetting();
    LoadEvents::LoadResultEvent.listen(loaded);
    LoadEvents::PlayResultEvent.listen(played);
    LoadEvents::ShowEvent.listen([](int position, const EventData &data) {
        PlatManager::CurrentPlat().SendWYLog(data.channel, data.poolType, position, adName(data.poolType),
                                             data.unit);
    });
    LoadEvents::CloseEvent.listen([](int, const EventData &data) {
        if (data.poolType != AdType::OpenScreen && loaderOf(data.poolType).NeedCacheNext())
            startLoad(data.poolType, "startInit > CloseEvent NeedCacheNext");
    });
    // Comes after the listeners, so that an answer given during the call is heard too. The loop
    // needs the AdType values from AD to FloatIcon to have no gaps.
    for (int pool = int(AdType::AD); pool <= int(AdType::FloatIcon); ++pool)
        startLoad(AdType{pool}, "startInit");
}

void LoaderManager::keepResetting()
{
    // Each run books the next, so one call starts an endless chain, and calling startInit again
    // would start a second one.
    GHandler::WaitForMillSeconds(loaderMinute, [] {
        Log::info("重置广告失败状态");
        for (auto &[pool, loader] : adLoaders)
            loader.ResetFailStatus();
        keepResetting();
    });
}

// One retry a pool: each would otherwise begin a chain of its own that never ends.
void LoaderManager::retryLater(AdType pool, const std::string &tag)
{
    if (poolsAwaitingRetry.insert(pool).second)
        GHandler::WaitForMillSeconds(loaderMinute, [pool, tag] {
            // Must come before startLoad: if that finds no unit again it books the next retry,
            // which would be refused while the pool is still marked, and the retries would end.
            poolsAwaitingRetry.erase(pool);
            startLoad(pool, tag);
        });
}

void LoaderManager::startLoad(AdType pool, const std::string &tag)
{
    LogHelper::logI("[", tag, "]开始加载广告池: ", pool);
    if (!loaderOf(pool).NeedCacheNext())
        return LogHelper::logI("当前不需要再缓存广告， 本次请求终止[", pool, "]");
    const AdUnits items = loaderOf(pool).getNextLoadItems();
    if (items.empty()) {
        LogHelper::logI("当前没有可以缓存的广告版位， 本次请求终止[", pool, "]， 等1分钟之后进行重新尝试");
        return retryLater(pool, "startLoad > wait60 > no items");
    }
    for (const AdUnit &unit : items) // first, so that a call that fails is tried again like a silent one
        awaitAnswer(pool, unit);
    PlatManager::CurrentPlat().LoadAd(pool, items);
}

void LoaderManager::awaitAnswer(AdType pool, const AdUnit &unit)
{
    loaderOf(pool).AddLoading(unit);
    loadTimeoutTimers[unit] = GHandler::WaitForMillSeconds(loaderMinute, [pool, unit] {
        LogHelper::logI("[", unit->mAdPlat, ", ", unit->mAdUnitType, ", ", unit->mAdUnitID,
                        "] 加载超时， 尝试下一家加载");
        // Comes first, as it takes the unit off Loadings and lets it rest; startLoad then sees the
        // free place and passes over this unit.
        loaderOf(pool).loadResult(false, unit);
        loadTimeoutTimers.erase(unit);
        startLoad(pool, "startLoad > wait60 > timeout");
    });
}

void LoaderManager::loaded(bool ok, const EventData &data)
{
    const AdType pool = data.poolType;
    const AdUnit unit = data.configured();
    // A success for a unit that configured() does not find counts as a failure.
    const bool isReady = ok && unit;
    // Done before bannerLoaded is raised, so that a listener can already fetch the unit with
    // getReadyAd.
    if (isReady)
        loaderOf(pool).addReady(unit);
    if (isReady && pool == AdType::Banner)
        bannerLoaded();
    else
        PlatManager::CurrentPlat().SendWYLog(data.channel, pool, 0, isReady ? "loaded" : data.failure(),
                                             data.unit);

    // Left running, the timer would count a failure for a load that was answered. When no timer is
    // found the load may have timed out already, and a late success still clears that failure in
    // loadResult.
    if (const auto timeout = loadTimeoutTimers.extract(unit)) {
        LogHelper::logI("[", data.channel, ", ", unit->mAdUnitType, ", ", data.unit, "], 加载结果", ok,
                        " 取消加载超时等待");
        timeout.mapped().stop();
    }
    if (unit)
        loaderOf(pool).loadResult(ok, unit);
    // Has to follow loadResult, because NeedCacheNext would otherwise still count this unit as
    // loading.
    loadMore(data);
    loaderOf(pool).printStatus();
}

void LoaderManager::loadMore(const EventData &data)
{
    const AdType pool = data.poolType;
    if (pool == AdType::OpenScreen)
        return LogHelper::logI("开屏广告不尝试重新加载");
    if (!loaderOf(pool).NeedCacheNext())
        return LogHelper::logI("广告池", pool, ", 不需要加载广告");
    // Applies the same test as getNextLoadItems, so startLoad will find at least one unit.
    if (loaderOf(pool).CheckCanLoadAd())
        return startLoad(pool, "startInit > loadCB > NeedCacheNext > CheckCanLoadAd");
    LogHelper::logI("当前没有可以加载的广告， 等1分钟之后进行重新尝试");
    if (data.channel == impatientNetwork)
        startLoad(pool, "startInit > loadCB > huaweiad");
    else
        retryLater(pool, "startInit > loadCB > wait60");
}

static void reportAdPlay(bool ok, int position, const EventData &data)
{
    IPlat &plat = PlatManager::CurrentPlat();
    const std::string event = adName(data.poolType) + (ok ? "PlaySuccess" : "PlayFail");
    plat.SendFirebaseLog(event, data.channel);
    // Firebase gets the event a second time with the channel in its name, such as one ending in
    // PlaySuccess_huaweiad.
    plat.SendFirebaseLog(event + "_" + data.channel, "");
    plat.SendFacebookLog(event, data.channel);
    plat.SendWYLog(data.channel, data.poolType, position, ok ? "1" : data.failure(), data.unit);
}

// The next unit is loaded when this one has closed.
void LoaderManager::played(bool ok, int position, const EventData &data)
{
    const AdType pool = data.poolType;
    const AdUnit unit = data.configured();
    reportAdPlay(ok && unit, position, data);
    if (unit) {
        if (ok) {
            VideoEvents::sendEventLogs(pool);
            AdCounters::AddAdPlayedTimesToDayAtPosition(position);
            AdCounters::AddPushItemAlreadyPlayTimesToday(*unit);
        }
        // The unit leaves the stock whether the play succeeded or failed, so it isn't offered
        // again without a new load. A banner stays ready.
        if (pool != AdType::Banner)
            removeReady(pool, unit);
        LogHelper::logI("[", pool, ", ", data.channel, ", ", data.unit, ", ", unit->mAdUnitECPM,
                        "] 播放成功, 已播放次数为: ", AdCounters::GetPushItemAlreadyPlayTimesToday(*unit),
                        " / ", unit->mAdUnitLimit);
    }
    loaderOf(pool).printStatus();
}
