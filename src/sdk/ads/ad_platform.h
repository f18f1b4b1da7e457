// What the ad module stands on: the device's side, which holds the ad networks, timers, and a log.
#pragma once
#include "engine/text/numbers.h"
#include "sdk/ads/ad_detail.h"
#include <functional>

// Inside the editor, where there is no ad network, it stays as it is here. A call that fails throws.
class IPlat {
public:
    using Text = const std::string &;
    virtual ~IPlat() = default;

    virtual bool HasAdType(Text /*platName*/, AdType) { return false; }
    virtual void ShowAd(int /*position*/, AdType /*pool*/, const AdDetail &) {}
    virtual void GetAdConfig(std::function<void(Text)> /*answer*/) {}
    virtual std::string GetDefaultAdConfig() { return ""; }
    virtual void LoadAd(AdType /*pool*/, const AdUnits &) {}
    virtual int GetBannerHeight() { return 0; }
    virtual bool IsBannerShown() { return false; }
    virtual void HideBanner() {}
    virtual void CloseFloatIcon() {}
    virtual void setEventObjName(Text) {}
    virtual void SendWYLog(Text /*plat*/, AdType, int /*position*/, Text /*message*/, Text /*unit*/) {}
    virtual void SendFirebaseLog(Text /*category*/, Text /*action*/) {}
    virtual void SendFacebookLog(Text /*eventName*/, Text /*data*/) {}
    virtual void log(Text) {}

    static Json ToJson(AdType poolType, const AdDetail &detail);
};
using PlatEmpty = IPlat;

struct PlatManager {
    static IPlat &CurrentPlat();
};

struct GHandler {
    class Timer {
    public:
        void stop() const { *isStopped = true; }

    private:
        friend GHandler;
        std::shared_ptr<bool> isStopped = std::make_shared<bool>(false);
    };
    // Of real time. Actions that are due together run one in each frame.
    static Timer WaitForMillSeconds(int64_t timeDelay, std::function<void()> callback);
};

// The module's own log, which is off in a shipped game. A line is its pieces in a row.
struct LogHelper {
    static inline bool openLog = false, useSDKLog = false;

    template<class... Pieces> static void logI(const Pieces &...pieces)
    {
        if (openLog)
            write(false, (piece(pieces) + ...));
    }
    static void logE(const std::string &message)
    {
        if (openLog)
            write(true, message);
    }
    static void write(bool isError, const std::string &line); // also while the log is off

private:
    static std::string piece(AdType type) { return enumName(type); }
    static std::string piece(bool truth) { return truth ? "True" : "False"; }
    template<class Value> static std::string piece(const Value &value) { return toText(value); }
};
