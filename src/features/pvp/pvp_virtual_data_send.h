#pragma once
#include "framework/core/single_mono.h"
#include "sdk/common/lenient_json.h"

// For developers: fills a new game server with fifty made-up players of the table VirtualData. It needs a
// PCTester in the scene.
class PVPVirtualDataSend final : public SingleMono<PVPVirtualDataSend> {
public:
    void SendPlayerData();
    void SendPlayer1V1Data() { sendTeams("2"); } // spare
    void SendPlayer3V3Data() { sendTeams("3"); } // spare
    void SendPlayer1V1ScoreData();               // spare
    void SendHightRoleNPC();                     // spare
    OPERATIONS(SendPlayerData, SendPlayer1V1Data, SendPlayer3V3Data, SendPlayer1V1ScoreData, SendHightRoleNPC)

    static Json SetPlayerData(int index, const std::string &type);
    static std::vector<std::string> HeadImage(); // the portraits of all heroes and skins

private:
    static void sendTeams(const std::string &type);
    static void SendPlayerDataBack(bool ok, const std::string &text);
    static void AddScoreCallBack(const std::string &text);
};
