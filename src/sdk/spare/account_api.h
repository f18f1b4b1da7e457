#pragma once
#include "sdk/common/lenient_json.h"
#include <functional>
#include <map>
#include <vector>

struct GameServeritem {
    int id = 0;
    std::string name;
    int status = 0;

    static std::optional<GameServeritem> Parse(const Json &json);
};

// First step: who the player is, and which servers there are.
struct GamePlatLoginResult {
    int status = 0;
    std::string black_uid; // the blacklisted user, for status 1001
    std::map<std::string, std::string> userAccountMap;
    std::map<std::string, std::vector<std::string>> userMultiAccountMap;
    std::vector<GameServeritem> servers;
    std::optional<GameServeritem> lastLoginServer;

    static GamePlatLoginResult Parse(int status, const std::string &message, const Json &json);
};

// Second step: the account on one of them.
struct GameServerLoginResult {
    std::string uid, nickname;
    int Aid = 0;
    float PaySum = 0;
    int ArchiveUploadCtrl = 0;
    std::int64_t regTime = 0, serverTime = 0;
    std::string archiveTime;
    bool isGuestBindMode = false;
    std::string socketHost, pvpSocketHost;
    int socketPort = 0, pvpSocketPort = 0;

    bool IsUploadArchiveImmediately() const { return ArchiveUploadCtrl == 1; }
    static GameServerLoginResult Parse(const Json &user);
};

// The platform's login in two steps. Only test builds in the editor have it; everywhere else it says so at
// once.
class AccountAPI {
public:
    template<class Result> using Action =
        std::function<void(int code, const std::string &message, const Result *)>;

    static void doGameLogin(Action<GamePlatLoginResult> action);
    static void doGameServerLogin(const std::string &serverId, const std::string &guid,
                                  Action<GameServerLoginResult> action);
    static void switchAccount(const std::string &name, const std::string &password);

    // Guests. The answer goes to the receiver of this name.
    static void doGuestGameLogin(const std::string &callbackname);
    static void doGuestGameServerLogin(const std::string &serverId, const std::string &guid,
                                       const std::string &callbackname);
    static void doBindUserAccount(const std::string &serverId, const std::string &guid,
                                  const std::string &callbackname);
    static bool checkHasGuestUIDInLocal() { return true; }
};
