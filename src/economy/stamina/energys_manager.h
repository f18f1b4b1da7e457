#pragma once
#include "framework/core/single_mono.h"
#include <functional>

// Stamina comes back by itself, a point every five minutes, also while the game is closed; but only while the
// clock can be trusted. The count lies in the ledger, which tells of each change.
class EnergysManager final : public SingleMono<EnergysManager> {
public:
    static constexpr int period = 300; // seconds

    float ShowTime = 0; // until the next point
    static int GetEnergys();
    static int GetMaxEnergys();
    static bool isFull() { return GetEnergys() >= GetMaxEnergys(); }

    void AddEnergys(int num, int tag = -1); // also beyond the maximum; the tag is for the log
    // Asks the player nothing when there is too little.
    void UseEnergys(int num, std::function<void()> onSuccess = nullptr,
                    std::function<void()> onFail = nullptr, bool send = true);

    void CalculateBeginEnergys(); // catches up with the clock, each time that is set
    void SaveEnergysInfo();
    void ReadEnergysInfo();
    static void DebugTime(bool paused); // spare: the engine's clocks, for whoever looks into an absence

    void created() override;
    void frame() override;
    void appPaused(bool paused) override;

private:
    void catchUp(int elapsed);
    void resumeAfter(float away);

    int RemainingTime = 0; // until it is full, as of the last save
    double exitTime = 0;   // real time since start until which an absence is counted
    bool isAway = false;   // a minimised window has frames too, but the return counts that time
    bool justResumed = false;
};
