/*
 * Finds the chat gateway and tells the chat who the player is. The answers come from the SDK, the
 * saved preferences and the device, and are read again with each call, so a change of account or
 * union shows without a reset.
 */
#include "net/chat/chat_settings.h"
#include "data/save/m_player_prefs.h"
#include "engine/device/device.h"
#include "engine/store/preferences.h"
#include "engine/text/numbers.h"
#include "framework/core/m_debug.h"
#include "net/chat/chat_msg.h"
#include "net/chat/older_accounts.h"
#include "sdk/domestic/l_qorvane.h"

void ChatSettings::FitSocketServer()
{
    static constexpr const char *names[] = {"Tarnwick_Online", "Tarnwick_Test", "Tarnwick_Debug"};
    // Server is the index here, so the names must follow the order of its values.
    MDebug::Log(std::string("FitSocketServer -> server : ") + names[Server]);
    if (Server == Tarnwick_Online)
        GameCenter::setiOSAboard(false);
}

std::string ChatSettings::gateway()
{
    // The test server uses the home address even for players abroad.
    const bool isAbroad = isGoogle || GameCenter::iOSAboard();
    const std::string &address =
        isAbroad && Server != Tarnwick_Test ? ESB_SERVER_ADDR_ABROAD : ESB_SERVER_ADDR;
    // An empty address falls back to localGateway; if that isn't set either, the result is empty.
    return address.empty() && localGateway ? localGateway() : address;
}

std::optional<uint64_t> ChatSettings::userId()
{
    const auto sdk = LQorvane::Instance();
    return sdk ? toUserId(sdk->UID()) : std::nullopt;
}

int ChatSettings::channelId()
{
    const auto sdk = LQorvane::Instance();
    // An id that isn't a number gives 0, just as a missing SDK does.
    return sdk ? toInt(sdk->getChannelID()).value_or(0) : 0;
}

int ChatSettings::serverId()
{
    return MPlayerPrefs::GetInt("ServerId");
}

int ChatSettings::unionId()
{
    return preferences().getInt("unionID");
}

std::string ChatSettings::unionName()
{
    // The union's id decides, so a name still saved without a union is not returned.
    return unionId() < 1 ? "" : preferences().getString("unionname");
}

std::string ChatSettings::languageName()
{
    static const std::map<std::string_view, const char *> names = {
        {"ar", "Arabic"},  {"de", "German"},     {"en", "English"}, {"es", "Spanish"},
        {"fr", "French"},  {"id", "Indonesian"}, {"it", "Italian"}, {"ja", "Japanese"},
        {"ko", "Korean"},  {"pt", "Portuguese"}, {"ru", "Russian"}, {"th", "Thai"},
        {"tr", "Turkish"}, {"vi", "Vietnamese"}, {"zh", "Chinese"},
    };
    // Codes must match exactly; one that isn't listed, such as "nl", gives "Unknown".
    const auto known = names.find(Device::language());
    return known == names.end() ? "Unknown" : known->second;
}
