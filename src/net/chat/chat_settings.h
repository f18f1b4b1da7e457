#pragma once
#include "net/socket/ipv6_util.h"

#include <cstdint>
#include <optional>
#include <string>

// Where the chat connects, and as who.
struct ChatSettings : GoogleSymble {
    enum ChooseServer { Tarnwick_Online, Tarnwick_Test, Tarnwick_Debug };
    static inline ChooseServer Server = ChooseServer(BuildSettings::chatServer);
    static void FitSocketServer(); // at each start

    // The domestic and the overseas gateway, as "HOST:PORT"; whoever runs one listens on port 60000.
    static inline std::string ESB_SERVER_ADDR = BuildSettings::chatGateway,
                              ESB_SERVER_ADDR_ABROAD = BuildSettings::chatGatewayAbroad;
    static inline std::string (*localGateway)() = nullptr; // asked when the build has none
    static std::string gateway();

    static std::optional<uint64_t> userId(); // none while the SDK knows no player
    static int channelId();
    static std::string languageName();
    static int serverId();
    static int unionId(); // below 1: the player is in none
    static std::string unionName();
};
