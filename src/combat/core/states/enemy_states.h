// What an enemy can be doing. All enemies share the one object of each state.
#pragma once
#include "combat/core/actors/enemy.h"

// The entrance, during which it cannot be hit.
struct EnemyShow final : combat::State<EnemyShow, Enemy> {
    void Enter(Enemy &enemy) override;
    void Execute(Enemy &enemy) override;
};

// Looks out for heroes, and chooses what to do next.
struct EnemyIdleState final : combat::State<EnemyIdleState, Enemy> {
    void Enter(Enemy &enemy) override;
    void Execute(Enemy &enemy) override;
};

// The last steps to the target.
struct EnemyWalkState final : combat::State<EnemyWalkState, Enemy> {
    void Enter(Enemy &enemy) override;
    void Execute(Enemy &enemy) override;
    void Exit(Enemy &enemy) override;
};

// To the target, away in fear, or, for a boss, back to where it belongs.
struct EnemyRunState final : combat::State<EnemyRunState, Enemy> {
    void Enter(Enemy &enemy) override;
    void Execute(Enemy &enemy) override;
    void Exit(Enemy &enemy) override;
};

// Burrows around its target, and comes up with a skill.
struct EnemyPatrol final : combat::State<EnemyPatrol, Enemy> {
    void Enter(Enemy &enemy) override;
    void Execute(Enemy &enemy) override;
};

// A combo of normal attacks; a pause follows it.
struct EnemyNormalAttck final : combat::State<EnemyNormalAttck, Enemy> {
    void Enter(Enemy &enemy) override;
    void Execute(Enemy &enemy) override;
    void Exit(Enemy &enemy) override;
};

// Casts the skill in the slot `CurSkill`.
struct EnemySkill final : combat::State<EnemySkill, Enemy> {
    void Enter(Enemy &enemy) override;
    void Execute(Enemy &enemy) override;
};

struct EnemyHurt final : combat::State<EnemyHurt, Enemy> {
    void Enter(Enemy &enemy) override;
    void Execute(Enemy &enemy) override;
};

struct EnemyDizzy final : combat::State<EnemyDizzy, Enemy> {
    void Enter(Enemy &enemy) override;
    void Execute(Enemy &enemy) override;
};

// In ice, or stopped in time.
struct EnemyFrozen final : combat::State<EnemyFrozen, Enemy> {
    void Enter(Enemy &enemy) override;
    void Execute(Enemy &enemy) override;
};

// Ends in the pool, or with a boss's revival.
struct EnemyDead final : combat::State<EnemyDead, Enemy> {
    void Enter(Enemy &enemy) override;
    void Execute(Enemy &enemy) override;
};

// A special boss stands at the centre of the arena, while the boss camera plays and the game is paused.
struct BossStandSkillState final : combat::State<BossStandSkillState, Enemy> {
    static constexpr std::string_view BossChange = "BOSS change", BossStand = "Stand", Stand = "Idle";

    void Enter(Enemy &enemy) override;
    void Execute(Enemy &enemy) override;
    void Exit(Enemy &enemy) override;
    static void arriveAtCentre(Enemy &boss);

private:
    std::vector<Ref<Object>> effects; // a stage has one special boss
};

// A tree monster waits for a hero to come into view.
struct TreeSleep final : combat::State<TreeSleep, Enemy> {
    void Enter(Enemy &enemy) override;
    void Execute(Enemy &enemy) override;
};
