/*
 * An interface whose default bodies already form a complete module that shows nothing. Requests
 * with a callback answer it before they return, with false, and the ad and icon requests add the
 * type derived from the position. Queries give false, 0 or an empty text. A derived module
 * overrides what it supports; what it leaves out keeps refusing.
 */
#pragma once
#include <functional>
#include <string>

enum class PushType { AD = 0, Video = 1, TVXWall = 3 };
enum class AdPlayResultCode { 成功, VIP跳过, CD, 上限, 其他广告播放中, 无数据, 跳过, 未知 };

// The ad module as the overseas SDK uses it. This one is the answer while there is none.
struct Push {
    template <class Value>
    using Played = std::function<void(bool played, PushType, AdPlayResultCode, Value)>;
    using Done = std::function<void(bool)>;

    virtual ~Push() = default;
    virtual void Init() {}

    // Videos have negative positions.
    static PushType typeAt(int position) { return position < 0 ? PushType::Video : PushType::AD; }
    virtual void ShowAdAndVideo(int position, const Played<int> &callback)
    {
        // Called without a test, so the callback must hold a function: an empty std::function
        // throws when it is called.
        callback(false, typeAt(position), AdPlayResultCode::未知, 0);
    }
    virtual void ShowAdAndVideoWithEcpm(int position, const Played<float> &callback)
    {
        callback(false, typeAt(position), AdPlayResultCode::未知, 0);
    }
    virtual void ShowFloatIcon(int position, const std::string &, const std::string &,
                               const Played<int> &callback)
    {
        callback(false, typeAt(position), AdPlayResultCode::未知, 0);
    }
    virtual void closeFloatIcon() {}
    virtual void ShowBanner(int, const std::string & /*colour, ARGB*/, bool /*bottom*/, const Done &callback)
    {
        callback(false);
    }
    virtual int GetBannerHeight() { return 0; }
    virtual void HideBanner() {}
    virtual bool HasBannerShow() { return false; }
    virtual bool canPlayToday(int /*position*/, int /*type*/) { return false; }
    virtual void isVideoReady(const Done &callback) { callback(false); }
    virtual void isAdReady(int, const Done &callback) { callback(false); }
    virtual bool checkCanDisplayVideoEnter(int /*position*/) { return false; }
    virtual std::string getVideoPosInfo() { return ""; } // a JSON list of positions
    virtual void SetIsVIP(bool) {}
};
