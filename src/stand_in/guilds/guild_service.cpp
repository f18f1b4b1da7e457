// Puts the guilds in the place of the publisher's union service.
#include "engine/device/device.h"
#include "engine/store/files.h"
#include "engine/store/places.h"
#include "framework/core/single_mono.h"
#include "stand_in/guilds/guilds.h"
#include <nlohmann/json.hpp>

// Keeps the guilds' file, and delivers their answers on a later frame.
class GuildPost final : public SingleMono<GuildPost> {
public:
    void send(const std::string &operation, const LAllianceInf::Arguments &arguments,
              LAllianceInf::Callback callback)
    {
        const std::string reply = Device::isOnline() ? answer(operation, arguments) : "";
        if (callback)
            due.emplace_back(callback, reply);
    }

    void frame() override
    {
        for (const auto &[callback, reply] : std::exchange(due, {}))
            callback(reply);
    }

private:
    std::string answer(const std::string &operation, const LAllianceInf::Arguments &arguments)
    {
        const Json before = kept;
        std::string reply;
        try {
            reply = Guilds::answer(kept, operation, arguments);
        } catch (const Json::exception &) { // a damaged file: the guilds begin anew
            replaceFile(file + ".damaged", textOf(std::exchange(kept, Json::object())));
        }
        if (kept != before)
            replaceFileSoon(file, textOf(kept));
        return reply;
    }

    const std::string file = Places::dataFolder() + "/guilds.json";
    Json kept = ParseToJson(readKeptFile(file).value_or(""));
    std::vector<std::pair<LAllianceInf::Callback, std::string>> due;
};

class GuildService final : public LAllianceInf {
    void request(Text operation, const Arguments &arguments, Callback callback) override
    {
        GuildPost::Instance().send(operation, arguments, callback);
    }
};

static const bool servesGuilds = (LAllianceAPI::mAllianceAPI = std::make_unique<GuildService>(), true);
