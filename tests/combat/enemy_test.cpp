// An enemy's states, and a special boss's plan.
#include "combat/arena.h"
#include "combat/core/scene/area_manager.h"
#include "combat/core/scene/item.h"
#include "combat/core/scene/placing.h"
#include "combat/core/states/enemy_states.h"
#include "engine/core/resources.h"
#include "engine/world/layers.h"

namespace {
using Busy = EnemyStateType;

struct Foe : Arena {
    static bool comesTo(const Enemy &enemy, Busy state, float seconds = 15)
    {
        return passUntil([&] { return enemy.state == state; }, seconds);
    }
    static void unleash()
    {
        level().EnemyAct = true;
        hero().roleInfo->HP = hero().roleInfo->curHp = 1e6f;
    }
    static std::shared_ptr<AiData> step(int percent, std::vector<int> skills, bool changesModel = false)
    {
        auto step = std::make_shared<AiData>();
        step->argNum = percent;
        step->skills = skills;
        step->skillcd.assign(skills.size(), 9);
        step->isChangeModel = step->isReturnCenter = changesModel;
        return step;
    }
    static void follow(Enemy &boss, std::vector<std::shared_ptr<AiData>> steps)
    {
        level().isSpeciaBoss = true;
        level().BossAI = std::make_shared<LevelBossAI>();
        level().BossAI->AI.Aidatas = steps;
        boss.isInitAI = false;
        boss.curBossAI = 0;
        boss.SettingBossAI();
    }
    static void bringDownTo(Enemy &boss, float percent)
    {
        boss.roleInfo->curHp = boss.roleInfo->HP * percent / 100;
        boss.SettingBossAI();
    }
};
} // namespace

TEST_F(Foe, waitsForAHeroInViewThenRunsWalksAndStrikes)
{
    enter();
    Enemy &foe = enemyAt({0, 0, 70});
    unleash();
    pass(1);
    EXPECT_EQ(foe.state, Busy::Idle);
    hero().object().setPosition({0, 0, 20});
    for (const Busy state : {Busy::Run, Busy::Walk, Busy::NormalAttack, Busy::Idle})
        ASSERT_TRUE(comesTo(foe, state)) << int(state);
    EXPECT_GT(lost(hero()), 0);
    EXPECT_FALSE(comesTo(foe, Busy::NormalAttack, foe.roleInfo->attackCD - 0.1f));
    EXPECT_TRUE(comesTo(foe, Busy::NormalAttack, 0.3f));
}

TEST_F(Foe, standsStillWhileItIsStunnedOrFrozen)
{
    enter();
    Enemy &foe = enemyAt({0, 0, 55});
    unleash();
    for (const int buff : {2, 5}) {
        ASSERT_TRUE(comesTo(foe, Busy::Run));
        pass(0.2f);
        foe.addBuffToList(Buff(buff, 1));
        pass(0.1f);
        const Vec3 place = foe.position();
        pass(0.7f);
        EXPECT_EQ(foe.position(), place) << buff;
        EXPECT_TRUE(comesTo(foe, Busy::Idle, 1));
    }
}

TEST_F(Foe, burrowsToItsTargetAndBlowsUpWhenItDies)
{
    enter();
    Enemy &foe = enemyAt({0, 0, 50}, EnumRoleType::Boss);
    RoleInfo &info = *foe.roleInfo;
    info.ispatrol = true, info.patroltime = 1;
    foe.enter<EnemyShow>();
    unleash();
    ASSERT_TRUE(comesTo(foe, Busy::Patrol));
    EXPECT_TRUE(foe.nochangeState);
    ASSERT_TRUE(comesTo(foe, Busy::Skill));
    EXPECT_LT(foe.distance, float(info.skill(0).skillRadius));

    info.roleType = EnumRoleType::Enemy;
    info.willDeadBoom = true, info.boomRadius = 20, info.damageBase = 300;
    slay(foe);
    pass(1);
    EXPECT_EQ(lost(hero()), 0);
    pass(1);
    EXPECT_GT(lost(hero()), 0);
    EXPECT_FALSE(foe.isShown());
}

TEST_F(Foe, comesUpWhenItFindsNoWayToItsTargetBelow)
{
    enter();
    Enemy &foe = enemyAt({0, 0, 50});
    foe.roleInfo->ispatrol = true;
    foe.roleInfo->skill(0).skillRadius = 0;
    foe.enter<EnemyShow>();
    unleash();
    ASSERT_TRUE(comesTo(foe, Busy::Patrol));
    ASSERT_TRUE(comesTo(foe, Busy::Idle, 10));
    EXPECT_FALSE(foe.nochangeState) << "it can be struck again";
}

TEST_F(Foe, fadesOutAndHasItsOwnLooksBackForTheNextLife)
{
    enter();
    Enemy &foe = enemyAt({0, 0, 20});
    const Material &looks = foe.ski.at(0)->material, own = looks;
    foe.DeadBlade();
    pass(0.4f);
    EXPECT_LT(looks.color.a, 200);
    pass(0.6f);
    EXPECT_FALSE(foe.isShown());
    EXPECT_TRUE(looks == own);
}

TEST_F(Foe, aBossThatDiesAtExactlyZeroCountsOnce)
{
    enter();
    Enemy &boss = enemyAt({0, 0, 5}, EnumRoleType::Boss);
    level().levelType = LevelType::KillBoss;
    level().bossCout = 2;
    boss.roleInfo->curHp = 0;
    pass(0.1f);
    ASSERT_EQ(boss.state, Busy::Dead);
    boss.ReceiveAttack({{}, HurtType::NormalHurt, 1000}, &hero());
    pass(3);
    EXPECT_EQ(level().bossCout, 1);
    EXPECT_TRUE(combat::isRunning());
}

TEST_F(Foe, aBossRevivesOnceAndItsDeathClearsTheField)
{
    enter();
    Enemy &boss = enemyAt({0, 0, 5}, EnumRoleType::Boss);
    const Enemy &minion = enemyAt({20, 0, 5});
    level().levelType = LevelType::KillBoss;
    level().bossCout = 1;
    boss.PassiveSkills.emplace_back().ConditionID = 13;
    void (*const deaths[])(Enemy &) = {
        [](Enemy &enemy) { enemy.roleInfo->curHp = 0; },
        [](Enemy &enemy) { slay(enemy); },
        [](Enemy &enemy) { slay(enemy), enemy.play("Skill0"); }, // which was under way
        [](Enemy &enemy) { enemy.ReceiveAttack({.force = {}, .damage = 1e9f}, &hero()); },
    };
    for (const auto die : deaths) {
        boss.relived = false;
        die(boss);
        ASSERT_TRUE(comesTo(boss, Busy::Dead));
        ASSERT_TRUE(comesTo(boss, Busy::Idle));
        EXPECT_EQ(lost(boss), 0);
        EXPECT_EQ(level().LevelEnemys.size(), 2u);
        EXPECT_EQ(boss.object().layer, Layer::Enemy);
    }

    slay(boss);
    EXPECT_FALSE(minion.isShown());
    EXPECT_TRUE(passUntil([&] { return wins == 1; }));
}

TEST_F(Foe, aBossWhoIsIntroducedBeforeTheHeroIsWholeInHisPicture)
{
    enter();
    RoleInfo &info = placeActor(*Resources::pattern("Roles/Plain"), {0, 0, -6}, {});
    info.roleType = EnumRoleType::Boss;
    info.RoleID = pim, info.level = info.slv = 1;
    info.Init();
    combat::setGameState(GameState::Pause);
    pass(0.5f);
    EXPECT_EQ(info.get<Enemy>()->ski.at(0)->material.color.a, 255);
}

TEST_F(Foe, aSpecialBossMovesOnButNotPastAChangeOfModel)
{
    enter();
    Enemy &boss = enemyAt({0, 0, 30}, EnumRoleType::Boss);
    for (const bool changesModel : {false, true}) {
        boss.roleInfo->curHp = boss.roleInfo->HP;
        follow(boss, {step(100, {1011}), step(70, {1012}, changesModel), step(40, {101, 107})});
        EXPECT_EQ(boss.curSkills, std::vector{1011});
        bringDownTo(boss, 35);
        EXPECT_EQ(boss.curBossAI, changesModel ? 1 : 2);
        EXPECT_EQ(boss.roleInfo->skill(changesModel ? 1 : 3).skillCD, 9);
    }
}

TEST_F(Foe, aBossOfTwoModelsChangesAtTheCentreStandsAndFightsOn)
{
    enter();
    RoleInfo &info = placeActor(*Resources::pattern("Roles/TwoModels"), {30, 0, 30}, {});
    info.roleType = EnumRoleType::Boss;
    info.RoleID = pim, info.level = info.slv = 1;
    info.Init();
    Enemy &boss = *info.get<Enemy>();
    hero().object().setPosition({40, 0, 0});
    pass(2);
    follow(boss, {step(100, {}), step(50, {1011}, true)});
    level().BossAI->AI.Aidatas[1]->SlientTime = 3;
    bringDownTo(boss, 50);
    unleash();

    ASSERT_TRUE(comesTo(boss, Busy::Run));
    EXPECT_TRUE(boss.nochangeState);
    ASSERT_TRUE(comesTo(boss, Busy::Skill));
    EXPECT_LE(distance(boss.position(), level().SceneCenter->position()), 3);
    ASSERT_TRUE(comesTo(boss, Busy::StandSkill));
    EXPECT_EQ(info.curModel, 1);
    EXPECT_EQ(boss.curSkills, std::vector{1011}) << "the plan goes on";
    EXPECT_EQ(boss.animator->name(), "Second");
    EXPECT_EQ(combat::gameState(), GameState::Pause);
    EXPECT_FALSE(comesTo(boss, Busy::Idle, 2.9f));
    EXPECT_TRUE(combat::isRunning());
    EXPECT_TRUE(comesTo(boss, Busy::NormalAttack));
}

TEST_F(Foe, aTreeSleepsUntilAHeroComesAndNeverLeavesItsPlace)
{
    enter();
    unleash();
    const Enemy &tree = *make(R"(<object name="Tree" tag="Enemy" layer="9" position="0,0,30">
        <RoleInfo roleType="TreeMonster" viewRadius="20" HP="100000" curHp="100000">
            <attacks template="PlainMove" damage="50"><damagePoints animaPoint="0.4"/></attacks>
        </RoleInfo>
        <TreeMonster/></object>)")
                             .get<Enemy>();
    pass(2);
    EXPECT_TRUE(tree.isIn<TreeSleep>());
    hero().object().setPosition({0, 0, 24});
    EXPECT_TRUE(passUntil([] { return lost(hero()) > 0; }));
    hero().SetAttack();
    EXPECT_TRUE(passUntil([&] { return lost(tree) > 0; }));
    EXPECT_EQ(tree.position(), Vec3(0, 0, 30));
}

TEST_F(Foe, missingAnimationsAreLoggedAndTheFightStillEnds)
{
    const auto forgetAnimations = [](const RoleBase &actor) {
        std::erase_if(actor.animator->states,
                      [](const AnimationState &state) { return state.name != "Idle"; });
    };
    enter();
    Enemy &boss = enemyAt({0, 0, 30}, EnumRoleType::Boss);
    forgetAnimations(hero()), forgetAnimations(boss);
    hero().roleInfo->skill(0).havaPre = true;
    boss.enter<EnemyShow>();
    boss.roleInfo->curHp = 8 * hero().roleInfo->attckNum;
    level().levelType = LevelType::KillBoss;
    level().bossCout = 1;
    unleash();
    hero().automatic = true;
    EXPECT_TRUE(passUntil([&] { return wins == 1; }, 90));
    for (const char *state : {"Show", "Attack0", "Dead", "Win"})
        EXPECT_NE(log.text.find(std::string("has no state ") + state), std::string::npos) << state;
}

TEST_F(Foe, aGuardStageWaitsForTheLootOfItsLastBoss)
{
    enter();
    Enemy &boss = enemyAt({0, 0, 60}, EnumRoleType::Boss);
    level().levelType = LevelType::LimitTime;
    level().templimit = 100;
    level().CtEnd = true;
    level().areas.back()->isCreat = false;
    boss.roleInfo->money = 250;
    slay(boss);
    ASSERT_TRUE(passUntil([&] { return GameManager::Instance().gamestate == GameState::Win; }));
    EXPECT_EQ(roster().bossmoney, 250);
}

TEST_F(Foe, aBossWhoFallsAsTheGuardsTimeEndsIsPaid)
{
    enter();
    Enemy &boss = enemyAt({0, 0, 10}, EnumRoleType::Boss);
    level().levelType = LevelType::LimitTime;
    level().templimit = 0.1f;
    level().bossDrops = {{77, 1}};
    boss.roleInfo->money = 250;
    slay(boss);
    ASSERT_TRUE(passUntil([&] { return GameManager::Instance().gamestate == GameState::Fail; }));
    EXPECT_EQ(roster().bossmoney, 250);
    EXPECT_EQ(PlayerManager::dropitems, std::vector{77});
}

TEST_F(Foe, aGuardStagesBossLeavesCoinsAFindAndItsMoney)
{
    enter();
    Enemy &boss = enemyAt({0, 0, 60}, EnumRoleType::Boss);
    level().levelType = LevelType::LimitTime;
    level().bossDrops = {{77, 1}};
    boss.roleInfo->money = 250;
    slay(boss);
    ASSERT_TRUE(passUntil([&] { return !boss.isShown(); }));
    EXPECT_EQ(roster().bossmoney, 250);

    pass(3);
    hero().object().setPosition({0, 0, 60});
    pass(3);
    EXPECT_EQ(PlayerManager::coins, 10);
    EXPECT_EQ(PlayerManager::dropitems, std::vector{77});
}
