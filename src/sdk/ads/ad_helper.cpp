/*
 * Fetches the ad configuration, falls back on a stored or built-in one when no answer comes, and
 * hands its units and rules to the push data. A load runs from the request through the choice of a
 * text to the parsing of pools and units, and the caller's callback runs only if that succeeds.
 * Tries are counted across calls, and an answer races a timer for each.
 */
#include "sdk/ads/ad_helper.h"
#include "engine/store/preferences.h"
#include "engine/text/delimited.h"
#include "sdk/ads/ad_platform.h"
#include "sdk/common/blanks.h"
#include <cmath>
#include <nlohmann/json.hpp>

static void reportAdConfig(const std::string &message)
{
    PlatManager::CurrentPlat().SendWYLog("AdConfig", AdType::Null, 0, message, "");
}

// --- Reading

// "platform|app id|app key|unit id|type|plays a day|eCPM"
static AdUnit parseAdUnit(AdType pool, const std::string &text, size_t index)
{
    // Logs the reason and gives a null unit, which parseAdPool skips, so one refused unit doesn't
    // cost the others.
    const auto refuse = [](const auto &...why) { return LogHelper::logI(why...), nullptr; };
    LogHelper::logI("解析: ", text);
    // "net|app|key|unit|1|5|2.5" is a Video unit with 5 plays a day and an eCPM of 2.5.
    const auto pieces = split(text, "|");
    if (text.empty())
        return refuse("广告详情为空: ", index);
    if (pieces.size() < 7)
        return refuse("广告详情格式不正确: ", text, pieces.size() > 1 ? ", 分割长度小于[7]" : "");

    const std::string platform = withoutBlanks(pieces[0]);
    if (platform.empty())
        return refuse("平台名称不能为空字符");
    const auto number = toInt(pieces[4]);
    // Harsher than a refusal: the exception ends the whole parse in ParseADConfig, which then
    // gives false.
    if (!number)
        throw std::runtime_error("the type of a unit is no number");
    const AdType type{*number};
    if (type == AdType::Null)
        return refuse("指定广告类型不正确： ", pieces[4]);
    if (!PlatManager::CurrentPlat().HasAdType(platform, type))
        return refuse("没有实现的广告： [", platform, ", ", type, "]");

    // Infinity and NaN count as 0, since NaN would upset sorting by eCPM.
    const float ecpm = toFloat(pieces[6]).value_or(0);
    const AdDetail unit{
        platform, withoutBlanks(pieces[1]),     withoutBlanks(pieces[2]),      withoutBlanks(pieces[3]), type,
        pool,     toInt(pieces[5]).value_or(0), std::isfinite(ecpm) ? ecpm : 0};
    // Judged once, while parsing: a unit with no plays left today doesn't enter the pool.
    if (!AdCounters::isPushItemHasPlayTimeToday(unit))
        return refuse(unit.ToString(), "   ==>已经没有播放的次数了, 不添加到缓存池");
    return std::make_shared<AdDetail>(unit);
}

static void parseAdPool(const Json &json)
{
    const int number = optInt(json, "pool_type", -1);
    if (number == -1)
        return LogHelper::logI("广告类型下发错误[", number, "]");
    const Json &details = optArray(json, "ad_detail");
    if (!details.is_array())
        return LogHelper::logI("广告详情下发为空");
    // Settings are kept per pool under its number, so pool 1 has "retryTimes_1"; each falls back
    // to 3.
    DataHelper::SetInt("retryTimes_" + toText(number), optInt(json, "retryTimes", 3));
    DataHelper::SetInt("batchSize_" + toText(number), optInt(json, "batchSize", 3));
    DataHelper::SetInt("readyCacheSize_" + toText(number), optInt(json, "cacheSize", 3));

    AdUnits units;
    for (size_t i = 0; i < details.size(); ++i)
        if (AdUnit unit = parseAdUnit(AdType{number}, textOf(details[i]), i))
            units.push_back(std::move(unit));
    // Reached even when each unit was refused, so a pool can be added empty.
    PushDataManager::addAdPoolDatas(AdType{number}, units, optString(json, "pos_control", ""));
}

bool AdHelper::ParseADConfig(const Json &retJson)
try {
    for (const Json &entry : optArray(retJson, "coverParam"))
        if (const auto rule = AdCoverParam::Parse(entry))
            PushDataManager::addConvertItem(*rule);
    DataHelper::SetInt("resetDelay", optInt(retJson, "resetDelay", 5));
    const Json &pools = optArray(retJson, "data");
    for (const Json &pool : pools)
        parseAdPool(pool);
    PushDataManager::sort();
    // True says that pools were listed, not that any unit was accepted. After an exception, the
    // pools added before it stay.
    return !pools.empty();
} catch (const std::exception &error) {
    LogHelper::write(true, std::string("解析广告配置报错: ") + error.what());
    reportAdConfig(std::string("e2:") + error.what());
    return false;
}

// --- Fetching

static constexpr const char *cachedAdConfig = "ad_config_cache_pre";

// A refusal is none: it switches the ads off in this run, and the last good one stays.
static bool isAdConfig(const std::string &answer)
{
    return optInt(ParseToJson(answer), "status", 0) == 1;
}

static std::string spareAdConfig()
{
    std::string config = preferences().getString(cachedAdConfig);
    LogHelper::logI("缓存中读取到配置:", config);
    // The stored text must pass the status check again; the default is returned unchecked, and
    // takeAdConfig checks it. An empty default makes the caller try again.
    if (isAdConfig(config))
        return config;
    config = PlatManager::CurrentPlat().GetDefaultAdConfig();
    LogHelper::logI("本地默认配置:", config);
    if (!config.empty())
        PlatManager::CurrentPlat().SendFirebaseLog("AdConfigCache", "");
    return config;
}

static void takeAdConfig(const std::string &answer, const std::function<void()> &configured)
try {
    LogHelper::logI("从服务器获取到广告配置数据: ", answer);
    // Judged on the answer itself, so a spare configuration is neither stored again nor allowed to
    // set the clock.
    const bool isFresh = isAdConfig(answer);
    if (isFresh)
        preferences().setString(cachedAdConfig, answer);
    // Only an empty answer brings in the spare. A refusal has text, so it goes on and ends at the
    // status check below.
    const std::string text = answer.empty() ? spareAdConfig() : answer;
    if (text.empty()) {
        LogHelper::logI("没有获取到广告控制参数， 间隔30秒重新请求");
        // The new try goes through LoadADConfig and so counts towards its limit.
        GHandler::WaitForMillSeconds(30'000, [configured] { AdHelper::LoadADConfig(configured); });
        return;
    }
    PlatManager::CurrentPlat().SendFirebaseLog("AdConfigSuccess", "");
    const Json config = ParseToJson(text);
    if (optInt(config, "status", 0) != 1)
        return;
    // A stored configuration would carry the time of an earlier answer, so only a fresh one sets
    // the clock.
    if (const auto serverTime = DateTime::parse(optString(config, "dt", "")); serverTime && isFresh)
        AdClock::setNow(*serverTime);
    DataHelper::load();
    if (AdHelper::ParseADConfig(config))
        configured();
} catch (const std::exception &error) {
    LogHelper::logE(error.what());
    PlatManager::CurrentPlat().SendFirebaseLog("AdConfigEx", "");
    reportAdConfig(std::string("e1:") + error.what());
}

void AdHelper::LoadADConfig(std::function<void()> configured)
{
    // With the count at 0, 1 or 2 a load goes ahead; at 3 it is turned away and reported.
    // Successful loads count as well.
    if (mAdReloadTimes > 2) {
        LogHelper::logI("广告配置重复请求3次， 不再重复请求");
        reportAdConfig("empty");
        return PlatManager::CurrentPlat().SendFirebaseLog("AdConfigFail", "");
    }
    ++mAdReloadTimes;
    LogHelper::logI("开始加载广告配置");
    // The flag is shared by the copies of this function that the platform and the timer hold.
    // Whichever calls first clears it, so an answer after the 30 seconds is ignored and the
    // configuration isn't taken twice.
    const auto takeOnce = [configured, isOpen = std::make_shared<bool>(true)](const std::string &answer) {
        if (std::exchange(*isOpen, false))
            takeAdConfig(answer, configured);
    };
    PlatManager::CurrentPlat().GetAdConfig(takeOnce);
    GHandler::WaitForMillSeconds(30'000, [takeOnce] { takeOnce(""); }); // silence is no answer either
}
