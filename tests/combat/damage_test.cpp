#include "combat/core/rules/damage_formulas.h"
#include "combat/core/scene/pvp_manager.h"
#include "duel.h"
#include "engine/core/time.h"

using namespace combat;
using Damage = Duel;

TEST_F(Damage, formulasGiveTheirNumbers)
{
    using Info = RoleInfo &;
    using Formula = float (*)(const RoleInfo &, const RoleInfo &);
    const Formula physical = [](auto &a, auto &t) { return defenceFactor(a, t, AttackType::Phys); };
    const Formula magic = [](auto &a, auto &t) { return defenceFactor(a, t, AttackType::Magic); };
    const Formula other = [](auto &a, auto &t) { return defenceFactor(a, t, AttackType(2)); };
    const Formula dodge = [](auto &a, auto &t) { return dodgeChance(a, t, 0.65f); };
    const struct {
        Formula formula;
        void (*setUp)(Info attacker, Info target);
        float expected;
    } cases[] = {
        {physical, [](Info, Info) {}, 1.f / 301 + 0.1f},
        {physical, [](Info a, Info t) { t.invalidphysics = 400, a.AntiPd = 100; }, 0.6f},
        {physical, [](Info a, Info t) { t.invalidphysics = 300, a.level = 10, a.slv = 2; }, 0.35f},
        {physical, [](Info, Info t) { t.invalidphysics = 300, t.level = 10, t.slv = 2; }, 0.6f},
        {physical, [](Info, Info t) { t.invalidphysics = 100000; }, 0.99f},
        {magic, [](Info a, Info t) { t.invalidmagic = 100, a.AntiMd = -50, a.AntiPd = 90; }, 0.35f},
        {other, [](Info, Info t) { t.invalidphysics = t.invalidmagic = 300; }, 0},
        {dodge, [](Info a, Info t) { t.missRadio = 10, t.Miss = 300, a.HitRate = 50; }, 0.35f},
        {dodge, [](Info, Info t) { t.Miss = 1e6f; }, 0.7f},
        {penetration, [](Info a, Info t) { a.puncture = 20, a.IgnoreDefense = 1500, t.AntiIgoD = 500; },
         0.2625f},
        {penetration, [](Info a, Info) { a.IgnoreDefense = 1e6f; }, 0.1f},
        {penetration, [](Info a, Info) { a.puncture = 80; }, 0.5f},
        {criticalChance, [](Info, Info) {}, 0.05f},
        {criticalChance, [](Info a, Info t) { a.criRate = 15, a.CritChance = 1200, t.AntiCri = 200; }, 0.65f},
        {criticalChance, [](Info a, Info) { a.CritChance = 1e6f; }, 0.7f},
        {criticalMultiplier,
         [](Info a, Info t) { a.critDamage = 50, a.selfCritDamge = 1000, t.AntiCriDmg = 100; }, 2},
        {criticalMultiplier, [](Info a, Info) { a.selfCritDamge = 1e6f; }, 3},
        {pvpFactor, [](Info a, Info t) { a.Increase = 300, t.Reduce = 100; }, 1.2f},
        {pvpFactor, [](Info a, Info t) { a.Increase = 1100, t.Reduce = 2000; }, 0.2f},
    };
    for (const auto &each : cases) {
        RoleInfo attacker, target;
        each.setUp(attacker, target);
        EXPECT_NEAR(each.formula(attacker, target), each.expected, 1e-5) << "case " << &each - cases;
    }
}

TEST_F(Damage, theDrawsDecideAHitOnEitherSide)
{
    const struct {
        std::vector<float> draws;
        float damage, expected;
    } cases[] = {
        {{50}, 100, 0}, // the chance to dodge is 50.999 in 1000
        {{51, 50}, 100, plainHit},
        {{Lands, 49}, 100, plainHit * 1.20033f},
        {{Lands, Ordinary}, 0, 1},
    };
    for (const auto &each : cases) {
        strike(hero, enemy, each.draws, each.damage);
        strike(enemy, hero, each.draws, each.damage);
        for (RoleBase *struck : std::initializer_list<RoleBase *>{&hero, &enemy}) {
            EXPECT_NEAR(lost(*struck), each.expected, 0.01) << "case " << &each - cases;
            struck->roleInfo->curHp = fullHp;
        }
    }
}

TEST_F(Damage, someTargetsRefuseAHit)
{
    for (const auto protect : std::initializer_list<void (*)(RoleBase &)>{
             [](RoleBase &target) { target.nochangeState = true; },
             [](RoleBase &target) { target.invincible = 1; }, [](RoleBase &target) { target.isDead = true; },
             [](RoleBase &target) { target.roleInfo->isClone = true; },
             [](RoleBase &target) { target.roleInfo->isInvalidphysics = true; },
             [](RoleBase &) { GameManager::Instance().gamestate = GameState::Pause; }}) {
        RoleBase &friendly = addHero({}), &hostile = addEnemy({});
        protect(friendly), protect(hostile);
        strike(enemy, friendly, {Lands, Ordinary});
        strike(hero, hostile, {Lands, Ordinary});
        EXPECT_EQ(lost(friendly) + lost(hostile), 0);
    }
}

TEST_F(Damage, anEnemyLivesAtNoHitPointsAndAHeroDoesNot)
{
    addHero({}); // takes over
    hero.roleInfo->curHp = enemy.roleInfo->curHp = 1;
    strike(hero, enemy, {Lands, Ordinary}, 0);
    strike(enemy, hero, {Lands, Ordinary}, 0);
    EXPECT_FALSE(enemy.isDead);
    EXPECT_EQ(hero.stateType, PlayerStateType::Dead);

    combat::strike(enemy, {{}, HurtType::None, 5}, nullptr); // by a projectile whose archer is gone
    EXPECT_EQ(enemy.state, EnemyStateType::Dead);
    EXPECT_TRUE(level.LevelEnemys.empty());
}

TEST_F(Damage, levelsChangeWhatAHeroLoses)
{
    enemy.roleInfo->Increase = 500;
    for (const auto &[type, expected] : {std::pair{LevelType::Guide, 0.f},
                                         {LevelType::TestMod, 0.f},
                                         {LevelType::KillBoss, plainHit},
                                         {LevelType::PVP, plainHit * 1.5f}}) {
        level.levelType = type;
        hero.roleInfo->curHp = fullHp;
        strike(enemy, hero, {Lands, Ordinary});
        EXPECT_NEAR(lost(hero), expected, 0.01) << int(type);
    }
}

TEST_F(Damage, theArenaSlowsBlowsPoisonsAndHealsAlike)
{
    manager<PvPManager>();
    hero.roleInfo->attckNum = 100;
    const auto changeBy = [&](const std::function<void()> &cause) {
        hero.roleInfo->curHp = fullHp / 2;
        cause();
        return hero.roleInfo->curHp - fullHp / 2;
    };
    const auto aSecondOf = [&](void (*setUp)(BuffData &)) {
        return [&, row = buffRow(setUp)] {
            Buff buff(row, 9, 100);
            Time::delta = 0.4f;
            for (int frame = 0; frame < 4; ++frame)
                buff.BuffTick(hero);
        };
    };
    const std::function<void()> causes[] = {
        [&] {
            strike(enemy, hero, {Lands, Ordinary});
        },
        [&] {
            combat::strike(hero, {{}, HurtType::None, 50}, nullptr);
        },
        aSecondOf([](BuffData &row) { row.PerHurt = 50; }),
        aSecondOf([](BuffData &row) { row.PerResumeHp = 50; }),
    };
    for (const auto &cause : causes) {
        PvPManager::Instance->damageShare = 1;
        const float whole = changeBy(cause);
        PvPManager::Instance->damageShare = 0.1f;
        EXPECT_NE(whole, 0);
        EXPECT_NEAR(changeBy(cause), whole / 10, 0.01);
    }
}

TEST_F(Damage, buffsRaiseCapAndReflectIt)
{
    enemy.addBuffToList(
        Buff(buffRow([](BuffData &row) { row.Status = Buff::RandomBonus, row.HurtRate = 35; }), 9));
    strike(enemy, hero, {Lands, Ordinary, 99});
    EXPECT_NEAR(lost(hero), plainHit * 1.3f, 0.01);

    hero.roleInfo->curHp = fullHp;
    enemy.roleInfo->bloodsuck = 50;
    hero.addBuffToList(
        Buff(buffRow([](BuffData &row) { row.Status = Buff::DamageCap, row.TriggerRate = 10; }), 9));
    hero.addBuffToList(
        Buff(buffRow([](BuffData &row) { row.Status = Buff::Reflection, row.TriggerRate = 1; }), 9));
    strike(enemy, hero, {Lands, Critical, 0}, 5000);
    EXPECT_EQ(lost(hero), 100);
    EXPECT_EQ(lost(enemy), 200 - 50);
}

TEST_F(Damage, aWaitingHealIsSpentByTheFirstHitThatLands)
{
    hero.roleInfo->curHp = 500;
    hero.roleInfo->suckBlood = 70;
    strike(hero, enemy, {Dodges});
    EXPECT_EQ(lost(hero), 500);
    strike(hero, enemy, {Lands, Ordinary});
    strike(hero, enemy, {Lands, Ordinary});
    EXPECT_EQ(lost(hero), 430);
}

TEST_F(Damage, aBossWithTwoModelsIsNotBeatenInItsFirst)
{
    level.isSpeciaBoss = true;
    enemy.roleInfo->ModelCount = 2;
    enemy.ai->argNum = 60;
    strike(hero, enemy, {Lands, Ordinary}, 1e6f);
    EXPECT_EQ(enemy.roleInfo->curHp, fullHp / 2 - 1);
}

TEST_F(Damage, whoFlinchesDependsOnTheHitAndADraw)
{
    using enum EnumRoleType;
    using enum HurtType;
    const struct {
        EnumRoleType struck;
        HurtType type;
        float draw;
        bool flinches;
    } cases[] = {
        {Enemy, NormalHurt, Fails, true}, {Enemy, None, Passes, false},
        {Boss, None, 24, true},           {Boss, None, 25, false},
        {Boss, NormalHurt, 29, true},     {Boss, NormalHurt, 30, false},
        {Player, NormalHurt, 24, true},   {Player, NormalHurt, 25, false},
        {Player, AllHurt, Fails, true},   {Player, OnlyEnemyHurt, Passes, false},
    };
    for (const auto &each : cases) {
        auto &friendly = addHero({});
        auto &hostile = addEnemy({});
        hostile.roleInfo->roleType = each.struck == Boss ? Boss : Enemy;
        if (each.struck == Player)
            strike(hostile, friendly, {Lands, Ordinary, each.draw}, 1, each.type);
        else
            strike(friendly, hostile, {Lands, Ordinary, each.draw}, 1, each.type);
        EXPECT_EQ(friendly.stateType == PlayerStateType::Hurt || hostile.state == EnemyStateType::Hurt,
                  each.flinches)
            << "case " << &each - cases;
    }
}

// --- Passives

static SkillData passive(int condition, int buffId, int buffTarget, int number = 0)
{
    SkillData row;
    row.ConditionID = condition;
    row.ConditionNum = number;
    row.BuffID = buffId;
    row.BuffTarget = buffTarget;
    row.BuffRound = 5;
    row.BuffRatio = 50;
    row.noTrg = true;
    return row;
}

TEST_F(Damage, passivesGiveTheirBuffToWhomTheyName)
{
    enum Who { Nobody, A, T }; // the attacker, the target
    enum Struck { OnEnemy, OnHero };
    constexpr float raw = 100, ofA = 200, ofT = 300;
    const std::vector<float> before{49, Lands, Ordinary}, dodged{Dodges, 49}, critical{Lands, Critical, 49};
    const struct {
        int condition, buffTarget;
        Struck struck;
        Who owner;
        std::vector<float> draws;
        Who recipient;
        float base = 0;
        bool stacks = false;
    } cases[] = {
        {3, 2, OnEnemy, A, before, A, ofA},
        {3, 4, OnHero, A, before, T, raw},
        {3, 4, OnHero, A, {50, Lands, Ordinary}, Nobody},
        {9, 4, OnEnemy, A, before, Nobody}, // it has no harmful buff
        {12, 1, OnEnemy, A, before, A, ofA},
        {12, 1, OnHero, A, before, A, raw},
        {12, 4, OnHero, A, before, T, ofA},
        {12, 4, OnHero, T, before, Nobody},
        {23, 2, OnEnemy, A, before, T, ofA, true},
        {23, 2, OnHero, A, before, A, ofA, true},
        {7, 2, OnEnemy, T, before, Nobody},
        {7, 2, OnHero, T, before, T, raw},
        {7, 4, OnEnemy, T, before, A, ofT},
        {7, 3, OnHero, T, {Passes, Fails, Passes, Lands, Ordinary}, A},
        {26, 4, OnHero, T, before, A, ofT, true},
        {2, 4, OnEnemy, T, {Lands, Ordinary}, T},
        {11, 4, OnEnemy, T, dodged, A, raw},
        {11, 4, OnEnemy, T, critical, Nobody},
        {19, 1, OnEnemy, T, dodged, T, ofA, true},
        {19, 1, OnHero, T, dodged, T, ofT, true},
        {25, 4, OnHero, A, {Dodges, Fails}, T, raw},
        {10, 1, OnEnemy, A, critical, A, raw},
        {10, 4, OnHero, A, critical, T, ofA},
        {22, 1, OnEnemy, A, critical, T, ofA, true},
        {22, 1, OnHero, A, critical, A, ofA, true},
        {24, 4, OnHero, T, {Lands, Critical, Fails}, A},
        {24, 0, OnEnemy, T, {Lands, Ordinary}, Nobody},
    };
    const int id = buffRow();
    for (const auto &each : cases) {
        SCOPED_TRACE(&each - cases);
        level.LevelEnemys = {enemy};
        RoleBase *attacker = &addHero({}), *target = &addEnemy({});
        if (each.struck == OnHero)
            std::swap(attacker, target);
        attacker->roleInfo->attckNum = ofA;
        target->roleInfo->attckNum = ofT;
        target->roleInfo->curHp = 0.4f * fullHp;
        (each.owner == A ? attacker : target)->PassiveSkills = {
            passive(each.condition, id, each.buffTarget, 50)};

        strike(*attacker, *target, each.draws, raw);
        ASSERT_EQ(attacker->IsHaveBuff(id), each.recipient == A);
        ASSERT_EQ(target->IsHaveBuff(id), each.recipient == T);
        if (const Buff *given = (each.recipient == A ? attacker : target)->findBuff(id)) {
            EXPECT_EQ(given->damage, each.base);
            EXPECT_EQ(given->isAdd, each.stacks);
        }
    }
}

TEST_F(Damage, aLastStandHasToBeArmedAgainByAHeal)
{
    const int id = buffRow([](BuffData &row) { row.IsSuperpose = 1; });
    enemy.PassiveSkills = {passive(2, id, 1, 30), passive(4, 0, 0)};
    enemy.PassiveSkills[0].MultiTrg = 1;
    enemy.PassiveSkills[1].ConditionArgu = 60;
    for (const auto &[heal, buffs] : {std::pair{0.f, 1u}, {0.f, 1u}, {300.f, 1u}, {500.f, 2u}}) {
        enemy.addHp(heal);
        enemy.roleInfo->curHp = 200;
        strike(hero, enemy, {Dodges});
        EXPECT_EQ(enemy.buffLists.size(), buffs) << heal;
    }
}

TEST_F(Damage, aBuffGrowsWithTheDamageTaken)
{
    const int id = buffRow();
    hero.PassiveSkills = {passive(14, id, 1, 10)};
    for (const int percentage : {0, 10, 10, 30}) {
        strike(enemy, hero, {Lands, Ordinary});
        EXPECT_EQ(hero.IsHaveBuff(id) ? hero.findBuff(id)->percentage : 0, percentage);
    }
}

TEST_F(Damage, aBossCountsItsStagesByTheKindOfHit)
{
    const int id = buffRow();
    const struct {
        HurtType type;
        std::vector<int> percentages;
    } cases[] = {{HurtType::None, {10, 10, 10, 10}}, {HurtType::NormalHurt, {0, 10, 10, 30}}};
    for (const auto &[type, percentages] : cases) {
        Enemy &boss = addEnemy({});
        boss.roleInfo->roleType = EnumRoleType::Boss;
        boss.PassiveSkills = {passive(14, id, 1, 10)};
        for (const int percentage : percentages) {
            strike(hero, boss, {Lands, Ordinary, Fails}, 100, type);
            EXPECT_EQ(boss.IsHaveBuff(id) ? boss.findBuff(id)->percentage : 0, percentage);
        }
    }
}

TEST_F(Damage, aCurseIsAnsweredAndACriticalHitRenewsTheAnswer)
{
    const int answer = buffRow();
    hero.PassiveSkills = {passive(21, answer, 1), passive(17, 0, 0, answer)};
    Draws::script({Passes});
    hero.addBuffToList(Buff(buffRow([](BuffData &row) { row.isBad = 1; }), 9));
    ASSERT_TRUE(hero.IsHaveBuff(answer));
    hero.findBuff(answer)->templift = 1;
    strike(hero, enemy, {Lands, Critical, Passes});
    EXPECT_EQ(hero.findBuff(answer)->templift, 5);
}

TEST_F(Damage, aCarriedStackNeedsACriticalHitOnAnEnemyOnly)
{
    ConditionData data;
    data.condition = {22, 0, 0, 3};
    data.buff = {buffRow(), 4, 5, 100};
    strike(hero, enemy, {Lands, Ordinary}, 1, HurtType::None, &data);
    strike(enemy, hero, {Lands, Ordinary}, 1, HurtType::None, &data);
    EXPECT_TRUE(enemy.buffLists.empty());
    EXPECT_EQ(hero.buffLists.size(), 1u);
    for (int hits = 0; hits < 5; ++hits)
        strike(hero, enemy, {Lands, Critical}, 1, HurtType::None, &data);
    EXPECT_EQ(enemy.buffLists.at(0)->curAddcount, 3);
}

TEST_F(Damage, aCriticalHitMeetsTheDefenceFromBeforeItsOwnPassives)
{
    SkillData &shred = hero.PassiveSkills.emplace_back();
    shred.ConditionID = 22, shred.ConditionNum = 5, shred.BuffRatio = 100, shred.BuffRound = 10;
    shred.BuffID = buffRow([](BuffData &row) { row.PhysicsDefenseAdd = -150; });
    enemy.roleInfo->invalidphysics = 450;
    enemy.addBuffToList(Buff(shred.BuffID, 10).stacking(5), true);
    enemy.BuffUpdate();

    strike(hero, enemy, {Lands, Critical, Passes});
    EXPECT_EQ(enemy.roleInfo->invalidphysics, 150);
    EXPECT_NEAR(lost(enemy), 1.2f * 40, 0.1f);
}
