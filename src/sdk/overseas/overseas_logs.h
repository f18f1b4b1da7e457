#pragma once
#include "sdk/bridge/java_call.h"
#include <vector>

// What the publisher wants to know of a game: one record at a time, filled field by field and sent.
class OverseasLogs {
    static inline JavaClass analytics;
    using Text = const std::string &;

public:
    static void InitLogs();

    static void SendStartGameLog() { SendPlayLog(-100, -1, 0, 0, -1, -1); }
    static void SendGameOverLog(bool won, int reviveCount, int gameTime, int coins, float distance,
                                float score)
    {
        SendPlayLog(won, reviveCount, gameTime, coins, distance, score);
    }
    static void SendPlayLog(int result, int reviveCount, int gameTime, int coins, float distance,
                            float score);
    static void SendConsumeLog(bool isBuyItem, int diamonds, int cards, int itemId, int consumePath);
    static void SendPaymentLog(bool isBuyItem, int chargeIndex, int itemId, int consumePath);
    static void SendPageLog(bool isPage, Text from, Text to, Text remark);
    // Any other record: of a battle, of spending, of a payment or of a page. Each value goes to a setter of
    // the SDK's; it has more of them than are used here, such as setDeathItemCosts, setDeathDiamondNum,
    // setDeathItems, setDeathGameStar, setDeathPath, setDeathHeroId and setConsumeDistance.
    enum LogKind { Play = 1, Consume = 2, Charge = 3, Page = 8 };
    struct LogField {
        const char *setter;
        JavaValue value;
    };
    static void SendLog(LogKind kind, const std::vector<LogField> &fields);

    // Analytics
    static constexpr JavaCall<void(std::string, std::string, std::string)> SendRVLog{analytics, "Send"};
    static constexpr JavaCall<void(std::string, std::string)> SetFirebaseUserProperty{analytics,
                                                                                      "setUserProperty"};
    static constexpr JavaCall<void(int, std::string)> SendTiktok{analytics, "SendTiktok"};
    static void SendStreamEvent(Text name, Text parameter, bool isNewUserEvent);
    static void SendStreamEventJson(Text name, Text json, bool isNewUserEvent);
    // The pages on which charges are seen, asked for and paid
    static void SendViewCharges(Text page, const std::vector<int> &chargeIndexes);
    static void SendCallCharge(Text page, int chargeIndex);
    static void SendChargeSuccess(Text page, int chargeIndex);
};
