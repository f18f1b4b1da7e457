#pragma once
#include "data/save/server_save_cache.h"
#include "engine/core/component.h"

// Stands in the scene of the windows: by then tables and account are there. Brings over what older versions
// of the game have saved, has managers read their saves, and can send the save entries of this run to the
// server.
class ServerSaveManager final : public Component, public ServerSaveCache {
public:
    static void RecordSeverData(const OrderedMap<std::string, std::string> &temp);
    static void SendCache(); // with the profile, both arena teams and their heroes
    static void LogData();   // the like of it, into the log
    static inline std::vector<int> (*teamArenaLineUp)() =
        nullptr; // hero ids; none: the line-up fights there, too

    static void Load();
    static void OnOldUserLoad(); // once for each device
    static void InitUserData();
    static void ResetData(); // the archive was replaced

    void created() override { Load(); }
    void appPaused(bool paused) override
    {
        if (paused) // the game may be ended in the background
            sendArchive();
    }
    void appQuit() override { sendArchive(); }

private:
    static void sendArchive();
};
