#pragma once
#include "sdk/bridge/java_call.h"
#include "sdk/overseas/sdk_callback.h"
#include <functional>
#include <map>

// The player's overseas account and what the SDK knows of the device. Before Init(), and without the SDK,
// every question has an empty answer.
class User
{
public:
    using Text = const std::string &;
    static void Init();

private:
    static inline JavaClass rvsdk;

public:
    static constexpr JavaCall<std::string()> getNickName{rvsdk, "getNickName"},
        getChannelId{rvsdk, "getChannelId"}, getUid{rvsdk, "getUid"}, getHelp{rvsdk, "gethelpstr"},
        getAbout{rvsdk, "getaboutstr"};
    static constexpr JavaCall<int()> getNeverReadMailNum{rvsdk, "getNeverReadMailNum"};
    static constexpr JavaCall<bool()> isInstallFB{rvsdk, "isInstallFB"},
        getActivityPage{rvsdk, "getActivityPage"};
    static constexpr JavaCall<void()> getAdPage{rvsdk, "getAdPage"}, showMailDialog{rvsdk, "showMailDialog"};
};
