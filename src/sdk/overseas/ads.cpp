/*
 * Carries the game's ad calls to LAdsAPI in two steps. OverseasAds is what the game calls; for ads
 * to be played it first asks isTest, which answers the callback itself while Payment::test is set.
 * Push then passes the call to the module and widens its plain yes or no into kind, result code
 * and value. Banners, readiness and VIP state take the same way without the test step. Display
 * positions and recommended games are also read from JSON here.
 */
#include "sdk/overseas/ads.h"
#include "engine/core/log.h"
#include "engine/text/numbers.h"
#include "sdk/ads/l_ads_api.h"
#include "sdk/common/lenient_json.h"
#include "sdk/overseas/payment.h"
#include <nlohmann/json.hpp>

// --- The way to the ad module

template<class Value>
static void tellPlayed(const Push::Played<Value> &callback, int position, bool ok, Value value)
{
    // The module says just whether it worked, so every failure becomes 未知 whatever its cause. The
    // kind comes from the sign of the position: -3 is reported as a video, 5 as an ad.
    callback(ok, Push::typeOf(position), ok ? AdPlayResultCode::成功 : AdPlayResultCode::未知, value);
}

void Push::Init()
{
    LAdsAPI::InitSDK();
}

void Push::SetIsVIP(bool isVIP)
{
    LAdsAPI::setVIP(isVIP);
}

void Push::ShowAdAndVideo(int position, const Played<int> &callback)
{
    Log::error("ShowAdAndVideo >>> " + toText(position));
    // The callback and position are captured by copy, so the answer may come after this method has
    // returned.
    LAdsAPI::ShowAd(position, [=](bool ok) { tellPlayed(callback, position, ok, 0); });
}

void Push::ShowAdAndVideoWithEcpm(int position, const Played<float> &callback)
{
    Log::error("ShowAdAndVideo Ecpm >>> " + toText(position));
    // The module's second value is handed on even when the ad failed, so receivers should look at
    // the flag first.
    LAdsAPI::ShowAd(position, [=](bool ok, float ecpm) { tellPlayed(callback, position, ok, ecpm); });
}

void Push::ShowFloatIcon(int position, const std::string &x, const std::string &y,
                         const Played<int> &callback)
{
    Log::error("ShowFloatIcon >>> " + toText(position));
    LAdsAPI::ShowFloatIcon(position, x, y, [=](bool ok) { tellPlayed(callback, position, ok, 0); });
}

void Push::closeFloatIcon()
{
    Log::error("closeFloatIcon");
    LAdsAPI::CloseFloatIcon();
}

void Push::ShowBanner(int position, const std::string &bgColor_argb, bool bottom, const Done &callback)
{
    Log::error("ShowBanner>>>" + toText(position));
    LAdsAPI::ShowBanner(position, bgColor_argb, bottom, callback);
}

int Push::GetBannerHeight()
{
    return LAdsAPI::GetBannerHeight();
}

void Push::HideBanner()
{
    LAdsAPI::HideBanner();
}

bool Push::HasBannerShow()
{
    return LAdsAPI::HasBannerShow();
}

bool Push::canPlayToday(int position, PushType type)
{
    // Whatever isn't AD is asked about as a video, TVXWall included.
    return LAdsAPI::canPlayToday(position, type == PushType::AD ? AdType::AD : AdType::Video);
}

void Push::isVideoReady(const Done &callback)
{
    // The caller names no position, so 0 is asked for. The callback runs before this method
    // returns.
    callback(LAdsAPI::hasReadyAd(0, AdType::Video));
}

void Push::isAdReady(int position, const Done &callback)
{
    callback(LAdsAPI::hasReadyAd(position, AdType::AD));
}

bool Push::checkCanDisplayVideoEnter(int position)
{
    return LAdsAPI::checkCanShowEnter(AdType::Video, position);
}

std::string Push::getVideoPosInfo()
{
    Log::error("由于该方法在不同平台的实现不一样，请改用checkCanDisplayVideoEnter方法调用");
    return LAdsAPI::getDisplayPosInfo(AdType::Video);
}

// --- What the game calls

// While testing, every ad counts as played, and none is shown.
template<class Value> static bool isTest(int position, const Push::Played<Value> &callback)
{
    // The callback is answered here at once, with success and a value of 0. A caller that gets
    // true must stop, or the callback would be called a second time.
    if (Payment::test)
        callback(true, Push::typeOf(position), AdPlayResultCode::未知, 0);
    return Payment::test;
}

void OverseasAds::ShowAdAndVideo(int position, const Push::Played<int> &callback)
{
    if (!isTest(position, callback))
        Push::ShowAdAndVideo(position, callback);
}

void OverseasAds::ShowAdAndVideoWithEcpm(int position, const Push::Played<float> &callback)
{
    if (!isTest(position, callback))
        Push::ShowAdAndVideoWithEcpm(position, callback);
}

void OverseasAds::ShowFloatIcon(int position, int x, int y, const Push::Played<int> &callback)
{
    // The module takes coordinates as text, the game gives whole numbers.
    if (!isTest(position, callback))
        Push::ShowFloatIcon(position, std::to_string(x), std::to_string(y), callback);
}

int OverseasAds::GetBannerHeight()
{
    Log::info("GetBannerHeight");
    return Push::GetBannerHeight();
}

void OverseasAds::GetGamePromotionData(int, int,
                                       const std::function<void(const std::vector<GameShowData> *)> &callback)
{
    Log::info("GetGamePromotionData");
    // Null stands for no data, so receivers must test the pointer before reading the list.
    callback(nullptr);
}

std::vector<int> OverseasAds::getVideoDisplayPosInfo()
{
    std::vector<int> positions;
    for (const Json &position : ParseToJsonList(Push::getVideoPosInfo()))
        if (const auto number = toInt(textOf(position)))
            positions.push_back(*number);
    return positions;
}

std::optional<GameShowData> GameShowData::Parse(const std::string &text)
{
    const Json json = ParseToJson(text);
    const auto id = toInt(optString(json, "id", ""));
    // The id alone decides whether there is a game; the other fields fall back to defaults.
    if (!id)
        return std::nullopt;
    GameShowData game;
    game.id = *id;
    game.title = optString(json, "title", "");
    game.icon = optString(json, "icon", "");
    game.description = optString(json, "description", "");
    game.downloadUrl = optString(json, "download_link", "");
    game.img = optString(json, "img", "");
    game.banner = optString(json, "banner", "");
    game.packageName = optString(json, "url_scheme", "");
    // A screen of 1 means horizontal; any other number, or none, means upright.
    game.isHorizontal = optInt(json, "screen", 0) == 1;
    return game;
}
