#pragma once
#include "framework/core/state.h"
#include "inventory/stages/fight_state.h"
#include "inventory/stages/stage_drops.h"

enum class SweepKind { One, Ten, Video };

// A story stage that was won with all its stars gives its rewards again without a fight, for stamina and a
// ticket. Each sweep is paid and granted in one step. SweepResultsManager inherits this.
struct Sweeps : SweepState {
    static constexpr int energy = 4, ticket = 20, longestRun = 10;

    struct Loot {
        std::vector<GoodsInfo> goods; // the drops, then the fragments
        int experience = 0, gold = 0;
    };
    enum class Lack { None, Tries, Energy, Ticket };

    static inline std::shared_ptr<const MapData> SweepMapData;
    static inline SweepKind kind = SweepKind::One;
    static inline TOLLGATE_MODE mode = TOLLGATE_MODE::普通; // of the stage
    static std::vector<Loot> loot;                          // of each sweep since begin()

    static int tickets();
    static bool isVideoLeft();   // that brings a free one
    static bool drawFreeSweep(); // whether one is offered for a video, in place of the paid ones
    static Lack lack();          // for a paid one
    static int nextRun();        // how many a run may have: an elite stage has a few tries a day

    // The first sweep; a run of ten goes on with next() while IsSweepIng. What lacks ends it, unpaid.
    // `coins` were picked up in the last fight, and come again with each sweep.
    static Lack begin(SweepKind kind, int coins, TOLLGATE_MODE of = HubState::tollgateMode);
    static Lack next(int coins);
    static void end();

    // One that a video has paid for, whatever else goes on.
    static Loot sweepFree(const MapData &stage, TOLLGATE_MODE of, int coins);

    static Event<int /*map id*/> swept; // after each one, which counts as a won story stage
    static Event<> runCompleted;        // after the tenth of a run: one more, for the achievements alone

private:
    static Lack sweepOnce(int coins);
};
