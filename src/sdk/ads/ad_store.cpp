/*
 * Keeps a clock, a file of named numbers and the tables of the configuration for the ad module.
 * The clock gives the day, the day goes into the names of the play counters, and so a new day
 * starts from zero without a reset. The numbers are read from the file at the first use, held in
 * configMap, and written back after each change and every 30 seconds. The tables live in memory
 * and must be filled before checkCanPlayToday can say yes.
 */
#include "sdk/ads/ad_store.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/store/files.h"
#include "engine/store/places.h"
#include "engine/store/preferences.h"
#include "sdk/ads/ad_platform.h"
#include "sdk/common/blanks.h"
#include <algorithm>
#include <nlohmann/json.hpp>

// --- The clock

static std::string adDayOf(DateTime time)
{
    char day[40];
    std::snprintf(day, sizeof day, "%04d-%02d-%02d", time.year(), time.month(), time.day());
    return day;
}

DateTime AdClock::deviceTime()
{
    return DateTime::fromUnix(Clock::seconds());
}

DateTime AdClock::Now()
{
    // Negative means that setNow has not run. After it, the given time moves on with the run: set
    // at second 12, it reads 60 seconds later at second 72.
    return TimeSinceGetAdConfig < 0
               ? deviceTime()
               : EnterGameTime.addSeconds(int64_t(Time::sinceStart - TimeSinceGetAdConfig));
}

void AdClock::setNow(DateTime time)
{
    TimeSinceGetAdConfig = Time::sinceStart;
    EnterGameTime = time;
}

DateTime AdClock::FirstInitTime()
{
    return DateTime::parse(preferences().getString("firstEnterGameTime")).value_or(deviceTime());
}

void AdClock::setFirstInitTime(DateTime time)
{
    // Only the day is stored; the hour is lost.
    preferences().setString("firstEnterGameTime", adDayOf(time));
}

// --- The store

static std::optional<std::map<std::string, std::string>> configMap;

static std::string mConfigPath()
{
    return Places::privateFolder() + "/__sdk_ads.conf";
}

static void keepSavingAds()
{
    // Each round arms the next, and the timer's handle is dropped, so nothing stops it.
    GHandler::WaitForMillSeconds(30'000, [] {
        DataHelper::save();
        keepSavingAds();
    });
}

void DataHelper::load()
{
    if (configMap)
        return;
    configMap.emplace();
    const std::string last = preferences().getString("ads__last_day"), today = AdCounters::GetDayKey();
    // The first run has no last day. Without the check for empty, find("") would match each key
    // and drop it.
    const bool isNewDay = !last.empty() && last != today;
    const Json stored = ParseToJson(readFile(mConfigPath()).value_or(""));
    // With a last day of "2024-05-01", "position_-3_2024-05-01" is left out and
    // "VideoSuccessCount" stays.
    for (const auto &[key, value] : stored.items())
        if (isNewDay && key.find(last) != key.npos)
            Log::info("skip: " + key);
        else
            (*configMap)[key] = textOf(value);
    preferences().setString("ads__last_day", today);
    keepSavingAds();
}

void DataHelper::save()
{
    // Before load there is no map, and writing an empty one would wipe the file.
    if (configMap)
        replaceFileSoon(mConfigPath(), textOf(Json(*configMap)));
}

std::map<std::string, std::string> &DataHelper::getMap()
{
    load();
    return *configMap;
}

int DataHelper::GetInt(const std::string &key, int otherwise)
{
    const auto found = getMap().find(key);
    return found == getMap().end() ? otherwise : toInt(found->second).value_or(otherwise);
}

void DataHelper::SetInt(const std::string &key, int value)
{
    getMap()[key] = toText(value);
    save();
}

int DataHelper::increase(const std::string &key)
{
    // Stops at the largest int instead of overflowing.
    const int next = std::min(GetInt(key, 0), std::numeric_limits<int>::max() - 1) + 1;
    SetInt(key, next);
    return next;
}

// --- Counters

std::string AdCounters::GetDayKey()
{
    return adDayOf(AdClock::Now());
}

static std::string adPositionKey(int position)
{
    return "position_" + toText(position) + "_" + AdCounters::GetDayKey();
}

int AdCounters::GetAdPlayedTimesToDayAtPosition(int position)
{
    return DataHelper::GetInt(adPositionKey(position), 0);
}

void AdCounters::AddAdPlayedTimesToDayAtPosition(int position)
{
    DataHelper::increase(adPositionKey(position));
}

std::string AdCounters::GetUniqueKey(const AdDetail &item)
{
    // The pool is not part of it, so a unit that stands in two pools has one count.
    return GetDayKey() + "_pushitem_" + enumName(item.mAdUnitType) + "_" + item.mAdAppID + "_" +
           item.mAdUnitID;
}

int AdCounters::GetPushItemAlreadyPlayTimesToday(const AdDetail &item)
{
    return DataHelper::GetInt(GetUniqueKey(item), 0);
}

void AdCounters::AddPushItemAlreadyPlayTimesToday(const AdDetail &item)
{
    DataHelper::increase(GetUniqueKey(item));
}

bool AdCounters::isPushItemHasPlayTimeToday(const AdDetail &item)
{
    // A limit of 3 lets the unit through at 0, 1 and 2 plays; a limit of 0 shuts it out.
    return GetPushItemAlreadyPlayTimesToday(item) < item.mAdUnitLimit;
}

// --- The configuration

std::map<int, AdCoverParam> PushDataManager::mConvertParams;
std::map<AdType, AdUnits> PushDataManager::mAdMap;
std::map<AdType, std::string> PushDataManager::mPosControl;

const AdCoverParam *PushDataManager::findConvertParam(int position)
{
    const auto found = mConvertParams.find(position);
    return found == mConvertParams.end() ? nullptr : &found->second;
}

void PushDataManager::addAdPoolDatas(AdType pool, const AdUnits &items, const std::string &pos)
{
    // Creates the pool even for an empty list, after which HasData() is true. A second call for
    // the same pool appends units but replaces pos.
    AdUnits &units = mAdMap[pool];
    units.insert(units.end(), items.begin(), items.end());
    mPosControl[pool] = pos;
}

void PushDataManager::sort()
{
    for (auto &[pool, units] : mAdMap) {
        sortByEcpm(units);
        LogHelper::logI("广告池[", pool, "]的排序为： ");
        for (const AdUnit &unit : units)
            LogHelper::logI("\t", unit->ToString());
    }
}

const AdUnits &PushDataManager::unitsOf(AdType pool)
{
    // Using find and this shared empty list keeps a mere question from creating a pool, which
    // would turn HasData() true.
    static const AdUnits none;
    const auto found = mAdMap.find(pool);
    return found == mAdMap.end() ? none : found->second;
}

AdUnit PushDataManager::findAdDetail(AdType pool, const std::string &platform, const std::string &unitId)
{
    for (const AdUnit &unit : unitsOf(pool))
        if (unit->mAdPlat == platform && unit->mAdUnitID == unitId)
            return unit;
    return nullptr;
}

int PushDataManager::findAdDetailIndex(AdType pool, const AdUnit &item)
{
    const AdUnits &units = unitsOf(pool);
    const auto found = std::ranges::find(units, item);
    return found == units.end() ? -1 : int(found - units.begin());
}

std::string PushDataManager::getPosStr(AdType pool)
{
    const auto found = mPosControl.find(pool);
    return found == mPosControl.end() ? "" : withoutBlanks(found->second);
}

bool PushDataManager::checkCanPlayToday(int pos, AdType pool)
{
    // Type AD needs a rule for the position and a play left under it; other types ask just the
    // units. An empty or unknown pool gives false.
    if (pool == AdType::AD) {
        const AdCoverParam *rule = findConvertParam(pos);
        if (!rule || AdCounters::GetAdPlayedTimesToDayAtPosition(pos) >= rule->maxPlayTimeOneDay)
            return false;
    }
    return std::ranges::any_of(
        unitsOf(pool), [](const AdUnit &unit) { return AdCounters::isPushItemHasPlayTimeToday(*unit); });
}
