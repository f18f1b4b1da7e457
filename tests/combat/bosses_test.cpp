// Every boss of the story and of the modes, with the plan of its stage.
#include "combat/arena.h"
#include "combat/core/scene/placing.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/resources.h"
#include "framework/battle/resource_pool.h"
#include "framework/core/state.h"
#include "inventory/heroes/role_data_manager.h"

static const auto bossesAreReadAhead = readAhead().emplace(__BASE_FILE__, Arena::readHeroesAhead);

namespace {

class Bosses : public Arena {
protected:
    Bosses() { ResourcePool::Instance().Roles.clear(); }

    // By stage; without a plan the same one is met only once.
    static std::vector<std::pair<int, EnemyWave>> all()
    {
        std::vector<std::pair<int, EnemyWave>> bosses;
        std::set<int> met;
        for (const auto &[place, waves] : ConfigData::Instance().SceneInfoData)
            for (const AllWaves &wave : waves)
                for (const EnemyWave &entry : wave.waves)
                    if (const int stage = std::stoi(place);
                        entry.isBoss && (met.insert(entry.ID).second || hasPlan(stage)))
                        bosses.emplace_back(stage, entry);
        return bosses;
    }
    static std::string planOf(int stage) { return "BossSetting/AI/" + std::to_string(stage) + "_ai"; }
    static bool hasPlan(int stage) { return Resources::has(planOf(stage) + ".xml"); }

    Enemy &meet(int stage, const EnemyWave &entry)
    {
        HubState::CurrentLevel = stage;
        enter();
        level().isSpeciaBoss = hasPlan(stage);
        if (level().isSpeciaBoss)
            level().BossAI = std::make_shared<LevelBossAI>(
                Resources::pattern(planOf(stage))->get<BossAISeriable>()->freshCopy());
        RoleInfo &info = placeActor(*actorTemplate(entry.enemy), {0, 0, 14}, {});
        info.roleType = EnumRoleType::Boss;
        info.RoleID = entry.ID, info.level = entry.level, info.slv = entry.Slv;
        info.Init();
        level().EnemyAct = true;
        return *info.get<Enemy>();
    }

    // With a blow or a skill, for which it comes as near as it has to.
    static bool beginsToStrike(const Enemy &boss)
    {
        constexpr float patience = 10;
        EnemyStateType before = boss.state;
        bool begins = false;
        return passUntil(
            [&] {
                const bool isNew = std::exchange(before, boss.state) != boss.state;
                return begins |= isNew && (boss.state == EnemyStateType::NormalAttack ||
                                           boss.state == EnemyStateType::Skill);
            },
            patience);
    }
};

} // namespace

// Twice at each, since what it does there may be the last.
TEST_F(Bosses, ActUntilTheyFall)
{
    for (const auto &[stage, entry] : all()) {
        Enemy &boss = meet(stage, entry);
        hero().roleInfo->HP = hero().roleInfo->curHp = 1e9f;
        for (const int percent : {95, 95, 60, 60, 45, 45, 25, 25, 8, 8}) {
            boss.roleInfo->curHp = boss.roleInfo->HP * float(percent) / 100;
            boss.SettingBossAI();
            ASSERT_TRUE(beginsToStrike(boss))
                << boss.name() << " of stage " << stage << " at " << percent << " %";
        }
    }
}

// With their plain blows alone.
TEST_F(Bosses, ReachWhoRunsInCirclesAroundThem)
{
    constexpr float radius = 20, speed = 30, step = 0.02f, patience = 8;
    for (const auto &[stage, entry] : all()) {
        Enemy &boss = meet(stage, entry);
        if (hasPlan(stage) || boss.roleInfo->attack(0).isAncher)
            continue;
        passUntil([&] { return boss.state != EnemyStateType::Show; });
        boss.curSkills.clear();
        hero().roleInfo->missRadio = -100;
        float way = 0;
        EXPECT_TRUE(passUntil(
            [&] {
                way += speed * step / radius;
                hero().object().setPosition(Vec3(std::sin(way), 0, std::cos(way)) * radius);
                return lost(hero()) > 0;
            },
            patience))
            << boss.name() << " of stage " << stage;
    }
}
