#include "combat/core/rules/buff_area.h"
#include "duel.h"
#include "engine/core/time.h"
#include "support/pass.h"

namespace {
struct Buffs : Duel {
    // In frames of an eighth of a second, which add up exactly.
    static void tick(RoleBase &carrier, float seconds = 0.125f)
    {
        for (Time::delta = 0.125f; seconds > 0; seconds -= Time::delta) {
            carrier.BuffUpdate();
            carrier.BuffCdUpdate();
        }
    }
    RoleInfo &info = *hero.roleInfo;
};
} // namespace

TEST_F(Buffs, addTheirSharesAndTakeThemBack)
{
    const int id = buffRow([](BuffData &row) {
        row.AttackAdd = 10, row.HurtRate = 20, row.PhysicsDefenseAdd = 25, row.Critup = 15, row.CritRate = 9;
        row.SpeedAdd = -25, row.Cooldown = 50, row.Invalidmagic = 1;
        row.Influence = "1,1,1,1,1,1,1,0,1,1,1,1,1,1,1,1,1,1,1,1,1"; // the critical rate is always whole
    });
    info.skills[0]->HurtRate = 200, info.skills[0]->HurtRateAdd = 7;
    info.transSkills = {std::make_shared<Skill>()};
    info.transSkills[0]->HurtRate = 300;
    const auto numbers = [&] {
        return std::vector<float>{info.attckNum,
                                  float(info.invalidphysics),
                                  info.CritChance,
                                  info.criRate,
                                  hero.slowRate,
                                  info.skills[0]->reduceCD,
                                  float(info.isInvalidmagic),
                                  info.attacks[0]->damage,
                                  info.skills[0]->damage,
                                  info.transSkills[0]->damage};
    };

    hero.addBuffToList(Buff(id, 2, 0, false, 50));
    tick(hero, 2);
    EXPECT_EQ(numbers(), (std::vector<float>{225, 12, 7, 9, 0.75f, 0.25f, 1, 225, 457, 682}));
    tick(hero);
    EXPECT_TRUE(hero.buffLists.empty());
    EXPECT_EQ(numbers(), (std::vector<float>{200, 0, 0, 0, 1, 0, 0, 200, 407, 607}));
}

TEST_F(Buffs, aShorterCooldownIsTakenFromTheRecordThatGotIt)
{
    const auto before = info.skills[0];
    hero.addBuffToList(Buff(buffRow([](BuffData &row) { row.Cooldown = 25; }), 9));
    tick(hero);
    info.skills[0] = std::make_shared<Skill>();
    hero.BuffClear();
    EXPECT_EQ(before->reduceCD, 0);
    EXPECT_EQ(info.skills[0]->reduceCD, 0);
}

TEST_F(Buffs, admissionMergesRefusesOrDoubles)
{
    const struct {
        int superposable;
        bool replace, willcd;
        std::vector<float> lives;
    } cases[] = {
        {0, false, false, {3}}, {0, false, true, {9}}, {0, true, false, {4}}, {1, false, false, {3, 9}}};
    for (const auto &each : cases) {
        const int id = buffRow([&](BuffData &row) { row.IsSuperpose = each.superposable; });
        hero.addBuffToList(Buff(id, 4));
        tick(hero, 1);
        hero.addBuffToList(Buff(id, 9), each.replace, false, each.willcd);
        std::vector<float> lives;
        for (const auto &buff : hero.buffLists)
            lives.push_back(buff->templift);
        EXPECT_EQ(lives, each.lives) << "case " << &each - cases;
        hero.BuffClear();
    }

    hero.nochangeState = true;
    const int stun = statusRow(Buff::Stun);
    hero.addBuffToList(Buff(stun, 4));
    EXPECT_FALSE(hero.IsHaveBuff(stun));
    EXPECT_TRUE(hero.BuffIsInCD(stun));
}

TEST_F(Buffs, stacksGrowToTheirLimitAndLeaveNothing)
{
    const Buff stack = Buff(buffRow([](BuffData &row) { row.AttackAdd = 10; }), 4).stacking(3);
    hero.addBuffToList(stack, true);
    hero.addBuffToList(stack, true); // before the first was applied
    tick(hero);
    EXPECT_EQ(info.attckNum, 220);
    hero.addBuffToList(stack, true);
    hero.addBuffToList(stack, true);
    EXPECT_EQ(info.attckNum, 230);
    hero.BuffClear();
    EXPECT_EQ(info.attckNum, 200);
}

TEST_F(Buffs, aGrowingOneRisesFromNothing)
{
    for (const int seconds : {4, 0}) { // a row without a time has its strength at once
        hero.addBuffToList(Buff(
            buffRow([=](BuffData &row) { row.AttackAdd = 100, row.TimeInf = 1, row.MaxTime = seconds; }), 9));
        tick(hero);
        EXPECT_EQ(info.attckNum, seconds ? 200 : 300);
        tick(hero, 2.5f);
        EXPECT_EQ(info.attckNum, seconds ? 262 : 300);
        tick(hero, 3);
        EXPECT_EQ(info.attckNum, 300);
        hero.BuffClear();
    }
}

TEST_F(Buffs, damageOverTimeStrikesAtOnceThenEachSecondAndMayKill)
{
    enemy.roleInfo->invalidmagic = 200;
    enemy.addBuffToList(Buff(buffRow([](BuffData &row) { row.PerHurt = 50; }), 60, 1600));
    enemy.addBuffToList(Buff(buffRow([](BuffData &row) { row.AttackAdd = 10; }), 60));
    tick(enemy, 1);
    EXPECT_NEAR(lost(enemy), 400, 0.01);
    tick(enemy, 2);
    EXPECT_TRUE(enemy.isDead);
    EXPECT_TRUE(level.LevelEnemys.empty());
    enemy.BuffClear();
    EXPECT_EQ(enemy.roleInfo->attckNum, 300);
}

TEST_F(Buffs, controlsHoldAnActorUnlessItResists)
{
    const struct {
        int status;
        bool RoleBase::*flag;
        PlayerStateType state;
    } cases[] = {{Buff::Stun, &RoleBase::dizzytime, PlayerStateType::Dizzy},
                 {Buff::Paralysis, &RoleBase::paralysistime, PlayerStateType::Dizzy},
                 {Buff::Freeze, &RoleBase::freezetime, PlayerStateType::Frozen},
                 {Buff::TimeStop, &RoleBase::timeStop, PlayerStateType::Frozen},
                 {Buff::Fear, &RoleBase::fearstime, PlayerStateType::Run}};
    Enemy &standing = addEnemy({});
    standing.state = EnemyStateType::StandSkill;
    for (const auto &[status, flag, state] : cases) {
        SCOPED_TRACE(status);
        Player &held = addHero({});
        for (RoleBase *actor : std::initializer_list<RoleBase *>{&held, &enemy, &standing}) {
            actor->addBuffToList(Buff(statusRow(status), 1));
            tick(*actor);
            EXPECT_EQ(actor->*flag, actor != &standing);
            EXPECT_TRUE(actor != &held || held.stateType == state);
            tick(*actor, 1);
            EXPECT_FALSE(actor->*flag);
        }
    }
}

TEST_F(Buffs, purgesTakeWhatIsTheirs)
{
    const int harmful = buffRow([](BuffData &row) { row.isBad = 1, row.AttackAdd = -50; });
    const int helpful = buffRow(), ofPassive = buffRow();
    hero.addBuffToList(Buff(harmful, 9));
    hero.addBuffToList(Buff(helpful, 9));
    hero.addBuffToList(Buff(ofPassive, 9), false, true);
    hero.addBuffToList(Buff(statusRow(Buff::Cleansing), 9));
    tick(hero);
    EXPECT_FALSE(hero.IsHaveBuff(harmful));
    EXPECT_TRUE(hero.IsHaveBuff(helpful));
    EXPECT_EQ(info.attckNum, 200);

    hero.addBuffToList(Buff(statusRow(Buff::Purge), 9));
    tick(hero);
    EXPECT_EQ(hero.buffLists.size(), 2u);
    EXPECT_TRUE(hero.IsHaveBuff(ofPassive));
    EXPECT_FALSE(hero.BuffIsInCD(helpful));
}

TEST_F(Buffs, anExecutionSparesOnlyTheInvincible)
{
    hero.invincible = 1;
    for (RoleBase *actor : std::initializer_list<RoleBase *>{&hero, &enemy}) {
        actor->addBuffToList(Buff(statusRow(Buff::Execution), 1));
        tick(*actor);
    }
    EXPECT_EQ(info.curHp, 1);
    EXPECT_TRUE(enemy.isDead);
}

TEST_F(Buffs, badRowsDoNoHarm)
{
    const Log::Capture log;
    hero.addBuffToList(Buff(777777, 1));
    EXPECT_NE(log.text.find("777777"), std::string::npos);
    hero.addBuffToList(
        Buff(buffRow([](BuffData &row) { row.AttackAdd = 10, row.Influence = "x"; }), 1, 0, false, 50));
    tick(hero);
    EXPECT_EQ(hero.buffLists.size(), 1u);
    EXPECT_EQ(info.attckNum, 210);
}

TEST_F(Buffs, anAreaPulsesOnThoseInItsReach)
{
    Enemy &weak = addEnemy({0, 0, 21}), &second = addEnemy({0, 0, 22}), &far = addEnemy({0, 0, 30});
    weak.roleInfo->curHp = 1; // leaves the list while it is walked
    enemy.roleInfo->invalidmagic = second.roleInfo->invalidmagic = 400;
    BuffArea &area = Object::make("area").add<BuffArea>();
    area.object().setPosition(enemy.position());
    area.type = BuffAreaType::Damage;
    area.castBy(hero, 50);
    pass(1.5f);
    EXPECT_TRUE(weak.isDead);
    EXPECT_EQ(lost(enemy), 100);
    EXPECT_EQ(lost(second), 100);
    EXPECT_EQ(lost(far), 0);

    area.type = BuffAreaType::Hp;
    area.castBy(enemy, 10);
    pass(1);
    EXPECT_EQ(lost(enemy), 70);

    area.type = BuffAreaType::AddBuff;
    area.buffID = buffRow();
    pass(1.1f);
    EXPECT_EQ(enemy.buffLists.at(0)->life, 0.98f);
}
