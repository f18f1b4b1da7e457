// The accounts from before the publisher's SDK. The chat falls back on their user id.
#pragma once
#include "sdk/bridge/java_class.h"

struct SocialNet {
    static constexpr auto playerKey = "WyPlayerKey";
    static uint64_t UserID(); // 0: none was stored
    static void setUserID(uint64_t id);
    static int GameID();
    static void allEntityLoaded(); // spare
};

struct GameCenter {
    static inline std::string token = "token", status;
    static inline JavaClass bridge;           // none in this game
    static inline std::string accountService; // its address; none in this game
    static inline int channel = 0;

    static bool iOSAboard();
    static void setiOSAboard(bool isAbroad);
    static void initCallback(const std::string &userId); // spare
    static uint64_t GetUid() { return SocialNet::UserID(); }
    static bool IsQorIdTokenValide() { return GetUid() != 0 && !token.empty(); } // spare
    static bool CheckStatus() { return status == "1"; }                          // spare
    static std::string GetBundleVersion();                                       // spare

    // The list of packs, from the device or from the account service. It is only logged.
    static void getPacksList();
    static void getDate();
    static void packsCallback(const std::string &packs);
};
