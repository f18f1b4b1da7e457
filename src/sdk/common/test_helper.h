#pragma once
#include "sdk/common/server_params.h"
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

// Who a test build pretends to be.
struct UServerTestConfig {
    int appId = 0;
    std::string channelId = LChannelID::TestChannel;
    std::string uid;
    std::string version = "1";
    std::string uuid, idfv, idfa, androidid;
    int serverId = 0;
    int serverType = -1; // spare
    std::map<std::string, std::string> extras;
};

// What only a test build brings along: a server for the editor, and named functions. Everywhere else nobody
// is there, and every request says so.
struct TestHelper {
    using Data = std::map<std::string, std::string>;
    using Answer = std::function<void(const std::string &)>;
    using Server =
        std::function<void(const std::string &tag, const std::string &plat, const Data &, const Answer &)>;
    using Function = std::function<std::string(const std::vector<std::string> &arguments)>;

    static inline Server server;
    static inline std::map<std::string, Function> functions; // by "Type.method"

    static void setTestConfig(UServerTestConfig given) { config = std::move(given); }
    static const std::optional<UServerTestConfig> &getTestConfig() { return config; }

    // False when there is no test server; the answer never comes then.
    static bool invoke(const std::string &tag, const std::string &plat, const Data &data,
                       const Answer &answer)
    {
        if (server)
            server(tag, plat, data, answer);
        return server != nullptr;
    }
    // None when there is no such function.
    static std::optional<std::string> invokeBlock(const std::string &function,
                                                  const std::vector<std::string> &arguments)
    {
        const auto found = functions.find(function);
        return found == functions.end() ? std::nullopt : std::optional(found->second(arguments));
    }

private:
    static inline std::optional<UServerTestConfig> config;
};
