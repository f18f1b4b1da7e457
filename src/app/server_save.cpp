#include "app/server_save.h"
#include "data/save/m_player_prefs.h"
#include "data/save/map_data_manager.h"
#include "data/save/saved.h"
#include "engine/text/numbers.h"
#include "framework/core/m_debug.h"
#include "inventory/items_manager.h"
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

// Small values move into the archive when they are read for the first time.
void ServerSaveManager::OnOldUserLoad()
{
    for (const char *number :
         {"hahi0", "hahi1", "isvipfirstcomein", "Restore_Transcation", "exchange", "YetShow"})
        MPlayerPrefs::GetInt(number);
    for (int level = 1; level <= 12; ++level)
        for (const char *text : {"gotFreeAward", "buyPrivilegeGift"})
            MPlayerPrefs::GetString(text + toText(level));
}

void ServerSaveManager::InitUserData()
{
    static constexpr void (*reads[])() = {
        ItemsManager::ReadData,
        ItemsManager::ResetData,
        MapDataManager::ResetData,
    };
    for (const auto read : reads)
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
