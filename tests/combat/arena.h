// A fight without windows: plain scenes and plain actors from tests/combat/assets, which lie over the game's.
//
//     TEST_F(Arena, ...) { enter(); Enemy &foe = enemyAt({0, 0, 5}); hero().SetAttack(); pass(1); ... }
#pragma once
#include "combat/core/actors/enemy.h"
#include "combat/core/actors/player.h"
#include "combat/core/rules/fight.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/player_manager.h"
#include "data/tables/waves.h"
#include "engine/core/log.h"
#include "support/game_tables.h"
#include "support/pass.h"

#include <gtest/gtest.h>

class Arena : public testing::Test {
public:
    static void readAhead(); // what each fight needs
    static void readAhead(const std::vector<std::string> &templates);
    static void readHeroesAhead(); // all of them, whom bosses look like too

protected:
    static constexpr int stage = 9000; // no table knows it
    static constexpr int pim = 5001, moth = 101;

    Arena();

    // --- Before the fight
    static void lineUp(const std::vector<int> &heroes); // Pim alone, unless a test says otherwise
    static void setWaves(const std::string &scene, int area,
                         const std::vector<std::vector<EnemyWave>> &waves);
    static EnemyWave enemies(int count) { return {.enemy = "Plain", .count = count, .Slv = 1, .ID = moth}; }
    static EnemyWave bosses(int count)
    {
        return {.enemy = "Pim", .count = count, .Slv = 1, .ID = pim, .isBoss = true};
    }

    // As the hub does it. `prepare` runs when the scene is open, behind the loading screen. Returns when the
    // heroes have made their entrance.
    void play(const std::string &scene, const std::function<void()> &prepare = {});
    // An empty field on which no wave comes and enemies stand still. The hero is at the origin and looks to
    // +z.
    void enter();

    // --- In the fight
    static LevelManger &level() { return *LevelManger::Instance; }
    static PlayerManager &roster() { return *PlayerManager::Instance; }
    static Player &hero() { return *PlayerManager::curPlayer; }
    // One that has made its entrance, does not dodge and has a million hit points.
    static Enemy &enemyAt(Vec3 place, EnumRoleType type = EnumRoleType::Enemy);
    static Skill plainSkill(); // strikes what is near
    static Object &make(const std::string &xml, Object *parent = nullptr);
    static float lost(const RoleBase &actor) { return actor.roleInfo->HP - actor.roleInfo->curHp; }
    static void slay(RoleBase &actor);
    static bool passUntil(const std::function<bool()> &holds, float seconds = 30);

    // --- What the hub was told, and the log
    int wins = 0, losses = 0;
    std::string nextScene;
    Log::Capture log;

    void TearDown() override;
};

static const auto arenaIsReadAhead = readAhead().emplace(__BASE_FILE__, [] { Arena::readAhead(); });
