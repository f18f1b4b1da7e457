#include "app/wiring/server_save.h"
#include "app/wiring/retired_entries.h"
#include "app/wiring/wiring.h"
#include "data/save/get_all_archive.h"
#include "data/save/m_player_prefs.h"
#include "data/save/profile.h"
#include "data/save/save_data_manager.h"
#include "data/save/save_key.h"
#include "data/save/saved.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/time.h"
#include "engine/store/preferences.h"
#include "engine/text/delimited.h"
#include "features/pvp/pvp_data_manager.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/roster.h"
#include "sdk/common/lenient_json.h"
#include "sdk/domestic/l_qorvane.h"
#include <nlohmann/json.hpp>

COMPONENT(ServerSaveManager)

void ServerSaveManager::Load()
{
    if (!MPlayerPrefs::HasKey("readold")) {
        MDebug::Log("no readold");
        OnOldUserLoad();
        MPlayerPrefs::SetInt("readold", 1);
    }
    InitUserData();
    dropRetiredEntries();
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

// --- The way to the server

using SaveEntries = OrderedMap<std::string, std::string>;

static Json asJson(const SaveEntries &entries)
{
    Json all = Json::object();
    for (const auto &[key, entry] : entries)
        all[key] = key == "2" || key == "3" ? ParseToJson(entry) : Json(entry); // the teams are objects
    return all;
}

// A team as its rivals get it, and the records of its heroes. An empty place gets a stock hero of that level.
static void addTeam(SaveEntries &entries, const char *key, const HeroRoster::Heroes &team, int stockLevel)
{
    PvpData record = PVPDataManager::teamOf(team);
    for (size_t place = 0; place < pvp::teamSize; ++place) {
        int &id = record.baseIds[place];
        if (id == 0) {
            id = record.roleIds[place] = 5012 + 2 * int(place);
            record.roleLvs[place] = stockLevel;
            record.roleStars[place] = 3;
        }
        entries[toText(id)] = preferences().getString(toText(id));
    }
    entries[key] = textOf(record.toJson(HubState::gameVersion));
}

void ServerSaveManager::SendCache()
{
    HeroRoster::Heroes three;
    for (const int id : teamArenaLineUp ? teamArenaLineUp() : std::vector<int>())
        three.push_back(HeroRoster::Instance().FindRoleInRolelist(id));
    SendDataCache["1"] = PlayerDataManager::Instance().Player.ToString();
    addTeam(SendDataCache, "2", LineUp::ToPlayRole, 20);
    addTeam(SendDataCache, "3", three.empty() ? LineUp::ToPlayRole : three, 40);
    SendDataCache["30"] = MPlayerPrefs::get30String();
    SendDataCache["31"] = MPlayerPrefs::get31String();
    SendDataCache["32"] = MPlayerPrefs::get32String();
    RecordSeverData(SendDataCache);
}

void ServerSaveManager::LogData()
{
    SaveEntries entries{{"1", PlayerDataManager::Instance().Player.ToString()}};
    for (const char *key : {"2", "3"})
        addTeam(entries, key, LineUp::ToPlayRole, 30);
    MDebug::Log(textOf(asJson(entries)));
}

void ServerSaveManager::RecordSeverData(const SaveEntries &temp)
{
    MDebug::LogError("发送服务器数据缓存data:" + toText(temp.size()));
    LQorvane::Instance()->GameArchive(textOf(asJson(temp)), [](bool success, const std::string &reply) {
        MDebug::LogError(toText(success) + "/" + reply);
        if (!success)
            return;
        isSend = true; // nothing more is recorded in this run
        SendDataCache.clear();
    });
}

// Who has logged in begins the next run with what the account holds. Its number tells whether this device was
// the last to send it, and so knows more. The answer may get lost, so the device remembers what it sent.
void ServerSaveManager::sendArchive()
{
    if (!LoginState::isUserLoad || !SaveDataManager::canSave())
        return;
    constexpr size_t plenty = 200;
    static const std::string numberKey = SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::备用9);
    const std::string number = std::to_string(Clock::ticks());
    auto sent = split(SaveDataManager::GetGameArchiveDic(numberKey), "|");
    sent.push_back(number);
    if (sent.size() > plenty)
        sent.erase(sent.begin());
    SaveDataManager::SaveData(numberKey, join(sent, "|"));
    GetAllArchive::SetAllArchive();
    SendDataCache[numberKey] = number;
    LQorvane::Instance()->GameArchive(textOf(asJson(SendDataCache)), nullptr);
}
