// A hero and an enemy who do nothing by themselves, so that a test sees one rule at a time.
#pragma once
#include "combat/core/actors/enemy.h"
#include "combat/core/actors/player.h"
#include "combat/core/rules/targets.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/player_manager.h"
#include "data/tables/data_manager.h"
#include "engine/core/draws.h"
#include "engine/world/collider.h"
#include "engine/world/navigation.h"
#include "framework/battle/resource_pool.h"
#include "support/game_tables.h"

#include <gtest/gtest.h>

// Draws that decide a hit
constexpr float Dodges = 0, Lands = 999, Critical = 0, Ordinary = 999;
// And a chance in percent
constexpr float Passes = 0, Fails = 99;

class Duel : public testing::Test {
protected:
    static constexpr float fullHp = 1000;
    // What a hit of 100 takes from who has no defence.
    static constexpr float plainHit = 89.6685f;

    Duel()
    {
        readGameTables();
        ResourcePool::Instance().init();
        GameManager::Instance().gamestate = GameState::GameRun;
        FightState::curPlayer = hero;
        hero.roleInfo->attckNum = 200;
        enemy.roleInfo->attckNum = 300;
    }

    template<class Part> static Part &idle(Object &object)
    {
        Part &part = object.add<Part>();
        part.setEnabled(false);
        return part;
    }

    template<class Manager> static Manager &manager()
    {
        return *(Manager::Instance = idle<Manager>(Object::make("manager")));
    }

    template<class Actor> static Actor &actor(EnumRoleType type, const char *tag, Vec3 at)
    {
        Object &body = Object::makePattern(tag);
        body.tag = tag;
        body.setPosition(at);
        Actor &made = idle<Actor>(body);
        made.animator = body.add<Animator>();
        made.moveControl = body.add<CharacterController>();
        made.autoAgent = idle<NavigationAgent>(body);
        made.obstacle = idle<NavigationObstacle>(body);
        RoleInfo &info = *(made.roleInfo = body.add<RoleInfo>());
        info.roleType = type;
        info.HP = info.curHp = fullHp;
        for (int slot = 0; slot < RoleInfo::skillsPerModel; ++slot)
            info.skills.emplace_back(std::make_shared<Skill>())->skillId = 10 + slot;
        for (const auto &skill : info.skills)
            skill->damageR = 10;
        info.attacks = {std::make_shared<Attack>()};
        body.setParent(nullptr);
        return made;
    }

    Player &addHero(Vec3 at)
    {
        Player &made = actor<Player>(EnumRoleType::Player, "Player", at);
        made.isInit = true;
        made.stateType = PlayerStateType::Idle;
        roster.roleList.emplace_back(made);
        return made;
    }

    Enemy &addEnemy(Vec3 at)
    {
        Enemy &made = actor<Enemy>(EnumRoleType::Enemy, "Enemy", at);
        level.AddEnemyInList(made);
        return made;
    }

    // Adds a row to the buff table, and tells its id.
    static int buffRow(const std::function<void(BuffData &)> &fill = [](BuffData &) {})
    {
        const auto row = std::make_shared<BuffData>();
        row->ID = 90000 + int(DataManager::Buffs.size());
        row->Influence = "1,1,1,1,1,1,1,1,1,1,1,1,1,1,1,1,1,1,1,1,1";
        fill(*row);
        const_cast<LoadDatas::RowsById<const BuffData> &>(DataManager::Buffs.all())[row->ID] = row;
        return row->ID;
    }
    static int statusRow(int status)
    {
        return buffRow([=](BuffData &row) { row.Status = status; });
    }

    static float lost(const RoleBase &actor) { return actor.roleInfo->HP - actor.roleInfo->curHp; }

    static void strike(RoleBase &attacker, RoleBase &target, std::vector<float> draws, float damage = 100,
                       HurtType type = HurtType::None, const ConditionData *data = nullptr)
    {
        Draws::seed(1);
        Draws::script(std::move(draws));
        combat::strike(target, {{}, type, damage}, &attacker, {}, data);
    }

    LevelManger &level = manager<LevelManger>();
    PlayerManager &roster = manager<PlayerManager>();
    Player &hero = addHero({0, 0, 0});
    Enemy &enemy = addEnemy({0, 0, 20});
};
