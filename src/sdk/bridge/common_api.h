#pragma once
#include <functional>
#include <string>

// The build as the publisher's services know it.
struct GameInfo {
    int AppId = 0, versionCode = 0;
    std::string channelId, device;
};

// Services that stand beside both facades.
struct LCommonAPI {
    static void AccountCancellation(const std::function<void(bool cancelled)> &callback);
    static const GameInfo &GetGameInfo(); // asked for once
};

// The publisher's own pages.
struct UserJumpAPI {
    static void jumpUserprivacyPage();
    static void jumpUserServerPage(); // the user agreement
};
