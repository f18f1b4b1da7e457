/*
 * Keeps the user id and an overseas flag in the preferences, and asks for the list of packs. The
 * list comes over the device bridge or by HTTP, and either way is meant to end in the same
 * callback. Google builds leave the bridge alone and go on with empty text.
 */
#include "net/chat/older_accounts.h"
#include "engine/core/log.h"
#include "engine/device/device.h"
#include "engine/store/preferences.h"
#include "engine/web/http.h"
#include "net/chat/requests.h"
#include "net/socket/ipv6_util.h"

uint64_t SocialNet::UserID()
{
    // Stored text that is no number also reads as 0.
    return toUserId(preferences().getString(playerKey)).value_or(0);
}

void SocialNet::setUserID(uint64_t id)
{
    // Spares a write to the preferences when nothing changes.
    if (id == UserID())
        return;
    preferences().setString(playerKey, std::to_string(id));
    preferences().save();
}

int SocialNet::GameID()
{
    return GoogleSymble::isGoogle ? 100050 : 333;
}

// The server gets the code alone.
void SocialNet::allEntityLoaded()
{
    WYGame::FmRequest::Send(NetProtocols::C_UI_LOAD_PLAYER_INFORMATION);
}

bool GameCenter::iOSAboard()
{
    // The flag counts on an iPhone alone. Its key must stay spelled as in the setter, or flags
    // already saved would no longer be found.
    return Device::platform == Device::IPhone && preferences().getString("isAborad") == "true";
}

void GameCenter::setiOSAboard(bool isAbroad)
{
    preferences().setString("isAborad", isAbroad ? "true" : "false");
    preferences().save();
}

void GameCenter::initCallback(const std::string &userId)
{
    // An unreadable id leaves the stored one as it was, and the packs are asked for all the same.
    if (const auto id = toUserId(userId))
        SocialNet::setUserID(*id);
    getPacksList();
}

std::string GameCenter::GetBundleVersion()
{
    if (GoogleSymble::isGoogle)
        return "";
    const auto version = bridge.call<std::string>("getGamePackageVersion");
    Log::info("package version : " + version);
    return version;
}

void GameCenter::getPacksList()
{
    GoogleSymble::isGoogle ? packsCallback("") : bridge.call("getPacksListT", "packsCallback");
}

void GameCenter::getDate()
{
    // Without an address the callback is not called at all, whereas a failed request calls it with
    // empty text.
    if (!accountService.empty())
        Http::get(accountService + "/tallfin/getPacksList?app_id=" + std::to_string(SocialNet::GameID()) +
                      "&channel_id=" + std::to_string(channel),
                  [](const Http::Answer &answer) { packsCallback(answer.isGood() ? answer.body : ""); });
}

void GameCenter::packsCallback(const std::string &packs)
{
    Log::info("packsCallback" + packs);
}
