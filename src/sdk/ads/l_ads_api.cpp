/*
 * Decides whether an ad may play, starts it on the device and tells the caller how it went. showAd
 * is the common path: beginAd asks for refusals, takes a ready unit from LoaderManager, hands it
 * to the device and files the callback in callMap under a new request number. The answer arrives
 * through LoadEvents as PlayResultEvent, and tellWhoWaits finds the callback by that number.
 * InitSDK must run first, since it connects those events and starts the loading.
 */
#include "sdk/ads/l_ads_api.h"
#include "engine/core/draws.h"
#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/store/preferences.h"
#include "engine/text/delimited.h"
#include "sdk/ads/ad_helper.h"
#include "sdk/ads/load_events.h"
#include "sdk/ads/loader.h"
#include "sdk/bridge/java_call.h"
#include <nlohmann/json.hpp>

namespace {

constexpr const char *adVipKey = "__ad_vip__";

std::map<int, LAdsAPI::Paid> callMap; // who waits, by the number of the request
std::map<AdType, bool> playStatusMap; // whether an ad of this type began in the last three seconds

struct AdOutcome {
    AdStatus status;
    // Has to view a string literal, since isWorthReporting keeps it after the outcome is gone.
    std::string_view word; // in reports
    std::string platName{};
};

// --- Requests

std::optional<AdOutcome> refusalBetweenScreens(int position, const AdCoverParam *rule, int played)
{
    // Asked for type AD only, so videos, banners and floating icons still play for such a player.
    if (preferences().getInt(adVipKey) == 1)
        return AdOutcome{AdStatus::VIP, "vip"};
    if (!rule) {
        LogHelper::logI("位置", position, " 没有配置高级选项， 不播放插屏");
        return AdOutcome{AdStatus::NO_ADVANCE, "no_advance"};
    }
    const int roll = Draws::upTo(1, 100);
    // With a rate of 30, a roll of 30 passes and 31 is refused.
    const bool shows = roll <= rule->mPushRate;
    LogHelper::logI("位置", position, " 今日已播放", played, " / ", rule->maxPlayTimeOneDay,
                    shows ? "次， 概率通过" : "次， 概率控制不播放插屏", roll, " -> ", rule->mPushRate,
                    shows ? ", 播放插屏" : "");
    return shows ? std::nullopt : std::optional(AdOutcome{AdStatus::RATE_SKIP, "no_rate"});
}

std::optional<AdOutcome> refusalOfAd(int position, AdType pool)
{
    if (!PushDataManager::HasData())
        return AdOutcome{AdStatus::NO_CONFIG, "no_data"};
    if (playStatusMap[pool])
        return AdOutcome{AdStatus::PLAYING, "playing"};
    const AdCoverParam *rule = PushDataManager::findConvertParam(position);
    const int played = AdHelper::GetAdPlayedTimesToDayAtPosition(position);
    // True only where a rule exists, so rule is not null in the log line.
    if (LAdsAPI::isPastLimit(position)) {
        LogHelper::logI("位置", position, " 今日播放次数已超过上限", played, " / ", rule->maxPlayTimeOneDay,
                        "， 不播放广告");
        return AdOutcome{AdStatus::PALY_TIMES_LIMIT, "limit"};
    }
    return pool == AdType::AD ? refusalBetweenScreens(position, rule, played) : std::nullopt;
}

// Anything thrown in here, also by the device's call, becomes an "error" outcome, which showAd
// passes to the callback as false.
AdOutcome beginAd(int position, AdType pool, const AdPlacing &placing, const LAdsAPI::Paid &callback)
try {
    if (const auto refusal = refusalOfAd(position, pool))
        return *refusal;
    const AdUnit unit = LoaderManager::getReadyAd(pool);
    if (!unit) {
        LogHelper::logI("no ready");
        return {AdStatus::NO_READY, "no_ready"};
    }
    // Numbers start at 1, which leaves 0 for an event that names no request.
    static int requests = 0;
    // ShowAd makes the unit's JSON, so these must be set before it.
    unit->placing = placing;
    unit->request = ++requests;
    unit->position = position;
    PlatManager::CurrentPlat().ShowAd(position, pool, *unit); // its events come in later frames
    callMap[unit->request] = callback;
    LoadEvents::awaited[unit->request] = {unit->key(), position};
    playStatusMap[pool] = true;
    // Time alone clears it, whether or not the ad has ended by then.
    GHandler::WaitForMillSeconds(3000, [pool] { playStatusMap[pool] = false; });
    return {AdStatus::PLAYING, "play", unit->mAdPlat};
} catch (const std::exception &error) {
    LogHelper::logE(error.what());
    return {AdStatus::ERROR, "error"};
}

// The publisher's log is spared a player who keeps pressing.
bool isWorthReporting(AdType pool, std::string_view word)
{
    static std::map<AdType, int64_t> playResultLogMap;
    static std::string_view lastSendAction;
    const auto now = int64_t(Time::sinceStart);
    // Notes the time even of a request that goes unreported. Times are whole seconds for each
    // type, while the last word is shared by all types. After "no_ready" at 10.2, a press for the
    // same type at 11.9 is dropped (11 - 10 = 1) and one at 13.0 is reported (13 - 11 = 2).
    const bool isSoonAfter = now - std::exchange(playResultLogMap[pool], now) <= 1;
    if (word == "no_data" || word == "no_advance" ||
        (isSoonAfter && (lastSendAction == "playing" || lastSendAction == "no_ready")))
        return false;
    lastSendAction = word;
    return true;
}

void reportAdRequest(int position, AdType pool, const AdOutcome &outcome)
{
    IPlat &plat = PlatManager::CurrentPlat();
    const std::string event = adName(pool) + "Request", word(outcome.word);
    plat.SendFacebookLog(event, word);
    plat.SendFirebaseLog(event, word);
    // Facebook and Firebase have been told each outcome by now; just this log is thinned, and the
    // icon's requests skip the thinning and go with position 0.
    if (pool == AdType::FloatIcon)
        plat.SendWYLog(outcome.platName, pool, 0, event, word);
    else if (isWorthReporting(pool, outcome.word))
        plat.SendWYLog(outcome.platName, pool, position, event, word);
}

AdStatus showAd(int position, AdType pool, const AdPlacing &placing, const LAdsAPI::Paid &callback)
{
    if (isInEditor()) {
        callback(true, 0);
        return AdStatus::READY;
    }
    const AdOutcome outcome = beginAd(position, pool, placing, callback);
    // Looks at the word, because the status PLAYING stands both for a start and for a refusal
    // while another plays. The reason is stored first, so the callback can read it.
    if (outcome.word != "play") {
        LAdsAPI::failure = outcome.word;
        callback(false, 0);
    }
    reportAdRequest(position, pool, outcome);
    return outcome.status;
}

LAdsAPI::Paid withoutEcpm(const LAdsAPI::Done &callback)
{
    return [callback](bool ok, float) { callback(ok); };
}

void tellWhoWaits(bool ok, int, const EventData &data)
{
    LogHelper::logI("播放成功: ", data.unit);
    LAdsAPI::failure = ok ? "" : "the device has failed, " + data.failure();
    // Taking the entry out before the call means that a repeated answer finds nothing, and that
    // the callback may itself ask for another ad.
    if (const auto waiting = callMap.extract(data.request))
        waiting.mapped()(ok, data.price);
}

AdUnit getNextPlayAd(int position, AdType pool)
{
    // VIP, the rate and the three-second lock are not looked at here, so hasReadyAd can say yes
    // and ShowAd still refuse.
    if (pool == AdType::AD) {
        const AdCoverParam *rule = PushDataManager::findConvertParam(position);
        if (!rule)
            return LogHelper::logI("位置", position, " 没有配置高级选项， 不播放插屏"), nullptr;
        if (const int played = AdHelper::GetAdPlayedTimesToDayAtPosition(position);
            played > rule->maxPlayTimeOneDay) {
            LogHelper::logI("位置", position, " 今日播放次数已超过上限", played, " / ",
                            rule->maxPlayTimeOneDay, "， 不播放插屏");
            return nullptr;
        }
    }
    return LoaderManager::getReadyAd(pool);
}

// The banner that is wanted, if one is.
struct BannerController {
    int mCurrentPosition;
    std::string bgColor;
    bool bottom;
    LAdsAPI::Done mCallback;

    static std::optional<BannerController> request;
    static void onBannerLoaded()
    {
        // A copy, because ShowBanner writes request anew while its arguments are still in use, and
        // the callback may hide the banner.
        if (const auto wanted = request)
            LAdsAPI::ShowBanner(wanted->mCurrentPosition, wanted->bgColor, wanted->bottom, wanted->mCallback);
    }
};
std::optional<BannerController> BannerController::request;

// The device asks here for a video after a purchase.
struct ADChargeCallback final : Component {
    void showAd()
    {
        LogHelper::logI("request showAd");
        LAdsAPI::ShowChargeVideo();
    }
    OPERATIONS(showAd)
};

template<class Receiver> const std::string &makeAdReceiver(const char *name)
{
    Object &object = Object::make(name);
    // The device is told the event receiver's name once, so the object has to outlast the scene
    // that made it.
    object.keepAcrossScenes();
    object.add<Receiver>();
    return object.name();
}

} // namespace

void LAdsAPI::InitSDK()
{
    Log::info("Init Ads Module");
    EnterGameTime = deviceTime();
    setFirstInitTime(EnterGameTime);
    // Listeners come before the loading starts, so its first results find them.
    LoadEvents::PlayResultEvent.listen(tellWhoWaits);
    LoaderManager::bannerLoaded.listen(BannerController::onBannerLoaded);
    if (!isInEditor()) {
        // The device learns the receiver's name before the configuration is asked for, since the
        // load results go to that object.
        PlatManager::CurrentPlat().setEventObjName(makeAdReceiver<LoadEvents>("__dynamic_event__"));
        AdHelper::LoadADConfig(LoaderManager::startInit);
    }
    makeAdReceiver<ADChargeCallback>("AdChargeObj");
}

void LAdsAPI::setVIP(bool isVip)
{
    preferences().setInt(adVipKey, isVip);
    preferences().save();
}

AdStatus LAdsAPI::ShowAd(int position, Paid callback)
{
    // Position -3 asks for a video; 0 and 5 ask for type AD.
    return showAd(position, position < 0 ? AdType::Video : AdType::AD, {}, callback);
}

AdStatus LAdsAPI::ShowAd(int position, const Done &callback)
{
    return ShowAd(position, withoutEcpm(callback));
}

// --- Banner and floating icon

AdStatus LAdsAPI::ShowBanner(int position, const std::string &bgColor_argb, bool bottom, const Done &callback)
{
    LogHelper::logI("ShowBanner: ", bottom, ", ", bgColor_argb);
    // Remembered before the attempt, so a refusal for want of a ready banner is made good through
    // onBannerLoaded when one loads.
    BannerController::request = {position, bgColor_argb, bottom, callback};
    return showAd(position, AdType::Banner, {bottom, bgColor_argb}, withoutEcpm(callback));
}

void LAdsAPI::HideBanner()
{
    // Forgotten first, or the next banner to load would bring it back.
    BannerController::request.reset();
    PlatManager::CurrentPlat().HideBanner();
}

int LAdsAPI::GetBannerHeight()
{
    return PlatManager::CurrentPlat().GetBannerHeight();
}

bool LAdsAPI::HasBannerShow()
{
    return PlatManager::CurrentPlat().IsBannerShown();
}

AdStatus LAdsAPI::ShowFloatIcon(int position, const std::string &offsetX, const std::string &offsetY,
                                const Done &callback)
{
    LogHelper::logI("ShowFloatIcon: ", offsetX, ", ", offsetY);
    // Both offsets are set here, even when empty, so ToJson sends them.
    return showAd(position, AdType::FloatIcon, {.offsetX = offsetX, .offsetY = offsetY},
                  withoutEcpm(callback));
}

void LAdsAPI::CloseFloatIcon()
{
    PlatManager::CurrentPlat().CloseFloatIcon();
}

// --- Questions

bool LAdsAPI::hasReadyAd(int position, AdType poolType)
{
    return isInEditor() || getNextPlayAd(position, poolType);
}

bool LAdsAPI::isPastLimit(int position)
{
    const AdCoverParam *rule = PushDataManager::findConvertParam(position);
    return rule && AdHelper::GetAdPlayedTimesToDayAtPosition(position) > rule->maxPlayTimeOneDay;
}

bool LAdsAPI::canPlayToday(int pos, AdType type)
{
    return isInEditor() || PushDataManager::checkCanPlayToday(pos, type);
}

std::string LAdsAPI::getDisplayPosInfo(AdType type)
{
    std::vector<int> positions;
    for (const std::string &piece : split(PushDataManager::getPosStr(type), ",")) {
        // "1,-2" gives -1 and -2; a word such as "all" or "none" gives 0.
        const int position = toInt(piece).value_or(0);
        positions.push_back(position > 0 ? -position : position);
    }
    return textOf(Json(positions));
}

bool LAdsAPI::checkCanShowEnter(AdType type, int pos)
{
    if (isInEditor())
        return true;
    const std::string positions = PushDataManager::getPosStr(type);
    // Compares as written, with no change of sign: "-1,-2" admits -1 but not 1. "none" is no
    // number and admits nothing; an empty text or "all" admits each position that can still play
    // today.
    const auto isThisOne = [pos](const std::string &piece) { return toInt(piece) == pos; };
    return canPlayToday(pos, type) &&
           (positions.empty() || positions == "all" || std::ranges::any_of(split(positions, ","), isThisOne));
}
