/*
 * Declares the two layers of static calls through which ads are shown, and the types they share.
 * OverseasAds forwards to Push and fills in what the game leaves out, and Push speaks to the ad
 * module. Outcomes of showing an ad come through callbacks, while questions about banners and
 * daily limits are answered by return value. Neither struct holds data of its own.
 */
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

// The numbers matter, because OverseasAds::canPlayToday turns the game's int straight into this
// type. There is no name for 2.
enum class PushType { AD = 0, Video = 1, TVXWall = 3 };
// `Push` tells only of the first and the last.
enum class AdPlayResultCode { 成功, VIP跳过, CD, 上限, 其他广告播放中, 无数据, 跳过, 未知 };

// The ad module as the SDK uses it.
struct Push {
    // The last argument is 0 for plain plays and the module's ecpm for ShowAdAndVideoWithEcpm.
    template<class Value> using Played = std::function<void(bool played, PushType, AdPlayResultCode, Value)>;
    using Done = std::function<void(bool)>;

    static void Init();
    static void SetIsVIP(bool isVIP);

    static void ShowAdAndVideo(int position, const Played<int> &callback);
    static void ShowAdAndVideoWithEcpm(int position, const Played<float> &callback);
    // The coordinates are text here; OverseasAds converts them from whole numbers.
    static void ShowFloatIcon(int position, const std::string &x, const std::string &y,
                              const Played<int> &callback);
    static void closeFloatIcon();
    static void ShowBanner(int position, const std::string &bgColor_argb, bool bottom, const Done &callback);
    static int GetBannerHeight();
    static void HideBanner();
    static bool HasBannerShow();

    static bool canPlayToday(int position, PushType type);
    // This and isAdReady answer through the callback before they return, so the caller must be
    // ready for it at once.
    static void isVideoReady(const Done &callback);
    static void isAdReady(int position, const Done &callback);
    static bool checkCanDisplayVideoEnter(int position);
    static std::string getVideoPosInfo(); // a JSON list of positions

    // Videos have negative positions.
    static PushType typeOf(int position) { return position < 0 ? PushType::Video : PushType::AD; }
};

// Another game of the publisher's, to be recommended.
struct GameShowData {
    int id = 0;
    // Parse fills these from the JSON except logoFilePath, which it leaves empty.
    std::string title, icon, description, downloadUrl, img, banner, packageName, logoFilePath;
    bool isHorizontal = false;

    static std::optional<GameShowData> Parse(const std::string &text); // none without an id
};

// Ads for the game.
struct OverseasAds {
    // While testing, this and the next two calls answer success straight away and don't reach the
    // module.
    static void ShowAdAndVideo(int position, const Push::Played<int> &callback);
    static void ShowAdAndVideoWithEcpm(int position, const Push::Played<float> &callback);
    static void ShowFloatIcon(int position, int x, int y, const Push::Played<int> &callback);
    static void closeFloatIcon() { Push::closeFloatIcon(); }
    static void ShowBanner(int position, const std::string &colour, bool bottom, const Push::Done &callback)
    {
        Push::ShowBanner(position, colour, bottom, callback);
    }
    // The shorter forms of ShowBanner lead into the longer ones: without a colour an empty text is
    // passed on, and without a place the banner goes to the bottom.
    static void ShowBanner(int position, bool bottom, const Push::Done &callback)
    {
        ShowBanner(position, "", bottom, callback);
    }
    static void ShowBanner(int position, const Push::Done &callback) { ShowBanner(position, true, callback); }
    static int GetBannerHeight();
    static void HideBanner() { Push::HideBanner(); }
    static bool HasBannerShow() { return Push::HasBannerShow(); }
    // The number isn't checked. Since Push asks about a video for whatever isn't AD, 0 asks about
    // an ad, and 1, 2 or 3 about a video.
    static bool canPlayToday(int position, int type) { return Push::canPlayToday(position, PushType{type}); }
    static void checkIsVideoReady(const Push::Done &callback) { Push::isVideoReady(callback); }
    static void checkIsScreenAdReady(int position, const Push::Done &callback)
    {
        Push::isAdReady(position, callback);
    }
    static bool checkCanDisplayVideoEnter(int position) { return Push::checkCanDisplayVideoEnter(position); }
    // The positions from Push::getVideoPosInfo as numbers, without the entries that can't be read.
    // Each call also writes that method's error line to the log.
    static std::vector<int> getVideoDisplayPosInfo();
    static void SetIsVIP(bool isVip) { Push::SetIsVIP(isVip); }
    // Says yes to any type without asking the module, so it is no sign that an ad is ready.
    static bool hasAdType(int /*type*/) { return true; }

    // Ads within a page, and recommendations: the ad module has none, and whoever asks hears so.
    static void ShowNative(int /*x*/, int /*y*/, int /*width*/, int /*height*/, int /*position*/,
                           const Push::Done &callback)
    {
        callback(false);
    }
    static void ShowNativeHorizontalCenter(int y, int width, int height, int position,
                                           const Push::Done &callback)
    {
        // The caller gives no x, so -1 takes its place; the answer is false as for any native ad.
        ShowNative(-1, y, width, height, position, callback);
    }
    static void ShowNative2() {}
    static void HideNative() {}
    static bool canShowMoreGame() { return false; }
    static void startMoreGame() {}
    static void SendGamePromotionLog() {}
    static void CallPushEvent(int /*position*/) {}
    // Type and count have no effect; the callback gets null at once.
    static void GetGamePromotionData(int type, int count,
                                     const std::function<void(const std::vector<GameShowData> *)> &callback);
};
