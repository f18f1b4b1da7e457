#pragma once
#include "engine/core/ref.h"
#include "sdk/common/log_data.h"
#include <string>

enum class LLogType;
struct LItemCountChangeEvent;

// Tells the publisher how the game is played: battles, spending, purchases, gains and ways through the
// windows. Purchases and the spending of currency report themselves.
class LLogSender : public Referable {
public:
    void Initialize();
    void InitLog(LLogType type); // begins a record of the platform's
    void SendLog(LLogType type);

    void SendStartGameLog() { sendPlayLog(-100, -1, -1, -1, 0, 0); }
    void sendPlayLog(int code, int revieveCount, float distance, float score, int gameTimeSeconds,
                     int coinCollection);
    void sendConsumeLog(int costCoinOrDiamondCount, int costItemId, const std::optional<LogData> &data);
    void sendPaymentLog(int chargeId, const std::optional<LogData> &data);
    void SendPageLog(bool isPage, const std::string &from, const std::string &to, const std::string &mark);
    void SendPageShownLog(const std::optional<LogData> &) {} // the publisher keeps no such log

    void send307ConsumeLog(int costType, int costForItem, int costCount, int costItemId, int countAfterCost,
                           int levelAfterCost, int pageId);
    void send307PlayLog(int result, int costItemId, int itemCostCount, int modeName, int diamondNumRemain,
                        const std::string &roleIds, int playerLevel, int gameTimeSeconds);
    void send307ProductLog(int type, const std::string &items, const std::string &param1,
                           const std::string &param2);

private:
    void OnPayResult(bool paid, int chargeId, float money, const std::optional<LogData> &data);
    void OnItemCountChanged(const LItemCountChangeEvent &change);
};
