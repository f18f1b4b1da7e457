/*
 * Binds the methods of two Java classes to typed C++ calls and builds the game's logging on them.
 * ILog holds the raw steps of a record, and OverseasLogs puts them together into whole records, so
 * game code needs only one call for each. Some analytics events are bound calls that go straight
 * to Java; others are functions, because they log or build JSON first. Both classes are filled in
 * by InitLogs, which must come before the first call.
 */
#pragma once
#include "sdk/bridge/java_call.h"
#include <vector>

namespace TVXSDKLOG {

// The publisher's log takes one record at a time: it is begun, filled field by field, and sent.
class ILog {
    // The constexpr calls below are bound to this object at compile time, long before it holds a
    // class. They refer to it rather than copy it, so Init has to assign to this same object for
    // them to find the class.
    static inline JavaClass java;
    // Value is the parameter type of the Java setter. Arguments convert to it silently, so a float
    // handed to an int setter would lose its fraction.
    template<class Value> using Set = JavaCall<void(Value)>;

public:
    static void Init() { java = JavaClass("dad.ozeza.va.zero.account.log.LogAPI"); }

    // These numbers go to Java as they are, so they are fixed by the other side and leave a gap
    // between 3 and 8. The enum is unscoped so that a kind converts to the int that InitLog and
    // SendLog take.
    enum Kind { Play = 1, Consume = 2, Charge = 3, Page = 8 };
    static constexpr JavaCall<void(int)> InitLog{java, "initLogT"}, SendLog{java, "sendLog"};

    static constexpr Set<int> SetDeathScore{java, "setDeathScore"};
    static constexpr Set<int> SetDeathDistance{java, "setDeathDistance"};
    static constexpr Set<int> SetDeathRoadName{java, "setDeathRoadName"};
    static constexpr Set<int> SetDeathRevieveCount{java, "setDeathRevieveCount"};
    static constexpr Set<std::string> SetDeathItemCosts{java, "setDeathItemCosts"};
    static constexpr Set<int> SetDeathDiamondNum{java, "setDeathDiamondNum"};
    static constexpr Set<int> SetDeathResult{java, "setDeathResult"};
    static constexpr Set<std::string> SetDeathItems{java, "setDeathItems"};
    static constexpr Set<int> SetDeathGameStar{java, "setDeathGameStar"};
    static constexpr Set<int> SetDeathCoinCollection{java, "setDeathCoinCollection"};
    static constexpr Set<int> SetDeathGameTime{java, "setDeathGameTime"};
    static constexpr Set<int> SetDeathPath{java, "setDeathPath"};
    static constexpr Set<std::string> SetDeathHeroId{java, "setDeathHeroId"};
    static constexpr Set<int> SetConsumeItemId{java, "setConsumeItemId"};
    static constexpr Set<int> SetConsumeDistance{java, "setConsumeDistance"};
    static constexpr Set<int> SetConsumeMaxLevel{java, "setConsumeMaxLevel"};
    static constexpr Set<int> SetConsumeCardNum{java, "setConsumeCardNum"};
    static constexpr Set<int> SetConsumeDiamondNum{java, "setConsumeDiamondNum"};
    static constexpr Set<int> SetConsumePath{java, "setConsumePath"};
    static constexpr Set<std::string> SetConsumeHeroId{java, "setConsumeHeroId"};
    static constexpr Set<float> SetChargeMoney{java, "setChargeMoney"};
    static constexpr Set<int> SetChargeMaxLevel{java, "setChargeMaxLevel"};
    static constexpr Set<int> SetChargeId{java, "setChargeId"};
    static constexpr Set<int> SetChargeLevel{java, "setChargeLevel"};
    static constexpr Set<int> SetChargePath{java, "setChargePath"};
    static constexpr Set<std::string> SetChargeHeroId{java, "setChargeHeroId"};
    static constexpr Set<int> SetPageType{java, "setPageType"};
    static constexpr Set<std::string> SetPageFrom{java, "setPageFrom"};
    static constexpr Set<std::string> SetPageTo{java, "setPageTo"};
    static constexpr Set<std::string> SetPageRemark{java, "setPageRemark"};
};

}

// What the publisher wants to know of a game.
class OverseasLogs {
    // Filled in by InitLogs; the constexpr calls below refer to it in the same way as ILog's do to
    // theirs.
    static inline JavaClass analytics;
    using Text = const std::string &;

public:
    static void InitLogs();

    // A start is a play record with a result of -100, which can't be mistaken for the 0 or 1 of a
    // finished game. Revivals, distance and score are -1, as there are none yet.
    static void SendStartGameLog() { SendPlayLog(-100, -1, 0, 0, -1, -1); }
    static void SendGameOverLog(bool won, int reviveCount, int gameTime, int coins, float distance,
                                float score)
    {
        // The bool becomes the result number: 1 for a game won, 0 for one lost.
        SendPlayLog(won, reviveCount, gameTime, coins, distance, score);
    }
    static void SendPlayLog(int result, int reviveCount, int gameTime, int coins, float distance,
                            float score);
    static void SendConsumeLog(bool isBuyItem, int diamonds, int cards, int itemId, int consumePath);
    static void SendPaymentLog(bool isBuyItem, int chargeIndex, int itemId, int consumePath);
    static void SendPageLog(bool isPage, Text from, Text to, Text remark);

    // Analytics
    static constexpr JavaCall<void(std::string, std::string, std::string)> SendRVLog{analytics, "Send"};
    // This and its neighbours run without a line in our own log, unlike SendStreamEvent.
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
