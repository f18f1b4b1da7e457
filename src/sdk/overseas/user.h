#pragma once
#include "sdk/bridge/java_call.h"
#include <functional>
#include <map>
#include <optional>
#include <vector>

struct GRewardItem;

// The player's account with the store's own games service.
struct PlayGameUserInfo {
    std::string displayName, playerId, name;

    static std::optional<PlayGameUserInfo> Parse(const std::string &text);
};

// The bridge to that service. The game asks nothing of it.
struct PlayGameAPI {
    static JavaClass java() { return JavaClass("com.games.playgames.PlayGameAPI"); }
};

// The player's overseas account, and what the SDK knows of the device. Before Init(), and without the SDK,
// each question has an empty answer.
class User {
    static inline JavaClass rvsdk;
    template<class Signature> using Call = JavaCall<Signature>;
    using Text = const std::string &;

public:
    static void Init();

    static constexpr Call<std::string()> getNickName{rvsdk, "getNickName", "pc"};
    static constexpr Call<std::string()> getChannelId{rvsdk, "getChannelId", "0000001"};
    static constexpr Call<std::string()> getUid{rvsdk, "getUid", "1"};
    static constexpr Call<std::string()> getHelp{rvsdk, "gethelpstr", "help_pc"};
    static constexpr Call<std::string()> getAbout{rvsdk, "getaboutstr", "about_pc"};
    static std::string getCountry();
    static std::string getLanguage();

    static constexpr Call<void()> getAdPage{rvsdk, "getAdPage"};
    static constexpr Call<bool()> getActivityPage{rvsdk, "getActivityPage"};
    static constexpr Call<void()> jumpToRV{rvsdk, "jumpToRV"}; // the game's page in the store
    static constexpr Call<void()> showGoogleReviewPage{rvsdk, "showGoogleReviewPage"};
    static constexpr Call<void()> showComplaintDialog{rvsdk, "showActivityDialog"};
    static constexpr Call<void()> ExitGame{rvsdk, "exitGame"};

    static constexpr Call<void(std::string)> showTestToast{rvsdk, "showTestToast"};
    static constexpr Call<void(std::string)> showTipsDialog{rvsdk, "showDialog"};
    static constexpr Call<void(std::string)> requestPermission{rvsdk, "requestPermission"};
    static void showToast(Text message);

    // Mail. The ids are joined by "|".
    static constexpr Call<int()> getNeverReadMailNum{rvsdk, "getNeverReadMailNum", 1};
    static constexpr Call<void()> showMailDialog{rvsdk, "showMailDialog"};
    static void getMailList(const std::function<void(Text)> &callback);
    static void delMails(Text mailIds, const std::function<void(bool, Text)> &callback);

    // Nickname and gift codes. The rewards of a code without a callback go to the game by themselves.
    static void updateUserInfo(Text nickname, Text phone, std::function<void(bool, Text)> callback);
    static void getCDKey(Text code);
    using Rewards = std::vector<GRewardItem>;
    static void getCDKey(Text code, const std::function<void(Text answer, const Rewards *)> &callback);

    // Friends and groups
    static constexpr Call<bool()> isInstallFB{rvsdk, "isInstallFB", true};
    static constexpr Call<void(std::string)> jumpToFBPage{rvsdk, "jumpToFBPage"};
    static constexpr Call<void()> sendJoinGroupPageShowLog{rvsdk, "sendJoinGroupPageShow"};
    static void shareFackbook(const std::function<void(bool)> &callback, Text imagePath);

    static void sendGameRequest(Text message, const std::function<void(int)> &callback);
    static void sendFBEvent(Text name, const std::map<std::string, std::string> &details = {});
    static void sendFBEvent(Text name, double value);
    static void sendCompletedTutorialEvent() { sendFBEvent("fb_mobile_tutorial_completion"); }
    static void sendCompleLevelEvent(int level);

    // Ranks, and what the SDK's own pages show of the player
    static void uploadRankScore(int score, std::function<void(Text)> callback);
    static void getRankData(std::function<void(Text)> callback);
    static void SetParamJson(int score, int chargeToday, int chargeTotal, int highestLevel, Text items);

    // Parameters that the publisher changes from afar. One without a text counts as missing.
    static bool hasRemoteParam(Text name);
    static bool getRemoteBooleanParam(Text name, bool otherwise);
    static std::int64_t getRemoteLongParam(Text name, std::int64_t otherwise);
    static double getRemoteDoubleParam(Text name, double otherwise);
    static std::string getRemoteStringParam(Text name, Text otherwise);
};
