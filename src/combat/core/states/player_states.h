// What a hero can be doing. All heroes share the one object of each state.
#pragma once
#include "combat/core/actors/player.h"

namespace combat {
void resetCamera(); // ends whatever a skill that was cut short has left on the screen
}

// The entrance; the fight begins when it ends.
struct PlayerShow final : combat::State<PlayerShow, Player> {
    void Enter(Player &hero) override;
    void Execute(Player &hero) override;
};

// Waits for a command; an automatic hero looks for a target.
struct PlayerIdle final : combat::State<PlayerIdle, Player> {
    void Enter(Player &hero) override;
    void Execute(Player &hero) override;
};

// By the stick, to a target or a place, or away in fear.
struct PlayerRun final : combat::State<PlayerRun, Player> {
    void Enter(Player &hero) override;
    void Execute(Player &hero) override;
};

// The step `CurAttack` of the combo.
struct PlayerNormalAttack final : combat::State<PlayerNormalAttack, Player> {
    void Enter(Player &hero) override;
    void Execute(Player &hero) override;
    void Exit(Player &hero) override;
};

// Casts the skill in the slot `CurSkill`.
struct PlayerSkill final : combat::State<PlayerSkill, Player> {
    void Enter(Player &hero) override;
    void Execute(Player &hero) override;
    void Exit(Player &hero) override;
};

struct PlayerHurt final : combat::State<PlayerHurt, Player> {
    void Enter(Player &hero) override;
    void Execute(Player &hero) override;
};

struct PlayerDizzy final : combat::State<PlayerDizzy, Player> {
    void Enter(Player &hero) override;
    void Execute(Player &hero) override;
};

// In ice, or stopped in time.
struct PlayerFrozen final : combat::State<PlayerFrozen, Player> {
    void Enter(Player &hero) override;
    void Execute(Player &hero) override;
};

// Ends with a revival, with the next hero taking over, or with the lost fight.
struct PlayerDead final : combat::State<PlayerDead, Player> {
    void Enter(Player &hero) override;
    void Execute(Player &hero) override;
};

// The winner's pose; the result follows it.
struct PlayerWin final : combat::State<PlayerWin, Player> {
    void Enter(Player &hero) override;
    void Execute(Player &hero) override;
    static void gatherAround(Player &winner); // before the win camera

private:
    bool hastensOn(const Player &winner);
    bool isoP = false; // the result was asked for
    bool isHurried = false;
};
