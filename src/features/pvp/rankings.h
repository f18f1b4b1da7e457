#pragma once
#include "engine/core/event.h"
#include "features/pvp/pvp_data_manager.h"

// Tells the service the player's values for the six rankings, and asks for them.
class SendRankInfo final : public SingleMono<SendRankInfo> {
public:
    using Answer = PVPDataManager::Answer;

    // Nobody waits for the answer. A test goes to the game server itself, in the name of `uid`.
    static void SendRankData(RANK_TYPE type, int value, const HeroData *heroData = nullptr,
                             const std::string &uid = "", bool isTest = false);
    static void GetRankData(RANK_TYPE type, Answer onGetOver);
    static std::optional<ServerRankData> AnalyRankData(const std::string &jsonStr); // tells of a failure

private:
    static void WWWSend(RANK_TYPE type, const std::string &value);
    static void WWWGet(RANK_TYPE type, Answer onGetOver);
};

// Once a day the best of each ranking may be saluted, for gold.
struct RankWorship {
    static constexpr const char *SAVE_MOBAI_DATA = "mobai";
    static constexpr int gold = 20000;

    static std::array<int, pvp::rankTypes> ReadData(); // how often today, by type
    static bool isDone(RANK_TYPE type) { return ReadData()[size_t(type) - 1] > 0; }
    static bool isLeft();                // for one of them at least
    static bool worship(RANK_TYPE type); // false when it is done
    static inline Event<> worshipped;
    static void ClearData();
};
