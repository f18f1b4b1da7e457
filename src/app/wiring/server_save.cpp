#include "app/wiring/server_save.h"
#include "app/wiring/wiring.h"
#include "data/save/m_player_prefs.h"
#include "data/save/saved.h"
#include "engine/text/numbers.h"
#include "framework/core/m_debug.h"
#include "sdk/common/lenient_json.h"
#include "sdk/domestic/l_qorvane.h"
#include <nlohmann/json.hpp>

COMPONENT(ServerSaveManager)

void ServerSaveManager::created()
{
    if (!MPlayerPrefs::HasKey("readold")) {
        MDebug::Log("no readold");
        OnOldUserLoad();
        MPlayerPrefs::SetInt("readold", 1);
    }
    InitUserData();
}

// What older versions kept on the device moves into the archive when it is read for the first time. Of some
// marks a feature only asks whether they are there, and would never get rid of them.
void ServerSaveManager::OnOldUserLoad()
{
    static constexpr const char *texts[] = {
        "mdjjj6d2fs",        // the membership was bought
        "des2f21d21f",       // today's gift for members was taken
        "lj35f1d2sa1fa",     // the special box was bought
        "todfa52aa12d",      // it was opened today
        "bsd",               // the month card of the skin shop
        "di35f5ds1af5d4sa5", // the first discount on a skin was used
        "7cn7zl5q0",         // the player was asked about the cloud save
        "worldB",            // heroes that fought the world boss today
    };
    static constexpr const char *numbers[] = {
        "hahi0",    "hahi1",   "isvipfirstcomein", "Restore_Transcation",
        "exchange", "YetShow", "wn8wjyivskgf",     "gsd",
    };
    for (const char *text : texts)
        MPlayerPrefs::GetString(text);
    for (const char *number : numbers)
        MPlayerPrefs::GetInt(number);
    for (int level = 1; level <= 12; ++level)
        for (const char *text : {"gotFreeAward", "buyPrivilegeGift"})
            MPlayerPrefs::GetString(text + toText(level));
    for (const auto &[place, convert] : Wiring::oldSaves)
        convert();
}

void ServerSaveManager::InitUserData()
{
    for (const auto &[place, read] : Wiring::atStart)
        read();
}

void ServerSaveManager::ResetData()
{
    SavedEntry::forgetAll();
}

void ServerSaveManager::RecordSeverData(const OrderedMap<std::string, std::string> &temp)
{
    Json entries = Json::object();
    for (const auto &[key, entry] : temp)
        entries[key] = entry;
    MDebug::LogError("发送服务器数据缓存data:" + toText(temp.size()));
    LQorvane::Instance()->GameArchive(textOf(entries), [](bool success, const std::string &reply) {
        MDebug::LogError(toText(success) + "/" + reply);
        if (!success)
            return;
        isSend = true; // nothing more is recorded in this run
        SendDataCache.clear();
    });
}
