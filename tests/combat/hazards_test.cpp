#include "combat/arena.h"
#include "combat/core/actors/nonliving.h"
#include "combat/core/scene/summon_manager.h"
#include "combat/hazards/wind.h"
#include "engine/core/draws.h"

namespace {
struct Hazards : Arena {
    // How often the hero loses hit points in that time.
    static int hitsIn(float seconds)
    {
        int hits = 0;
        passUntil(
            [&] {
                hits += lost(hero()) > 0;
                hero().roleInfo->curHp = hero().roleInfo->HP;
                return false;
            },
            seconds);
        return hits;
    }
};
} // namespace

TEST_F(Hazards, eachStrikesInItsOwnTime)
{
    const struct {
        const char *parts;
        int hitsInFiveSeconds;
    } cases[] = {
        {R"(<Wind damage="50" cycleTime="2"/>)", 3},
        {R"(<Wind damage="50" cycleTime="2" angle="90"/>)", 0}, // the hero stands behind it
        {R"(<Wind damage="50" isTrgDisapear="true"/>)", 1},
        {R"(<Wind damage="50" Trgdamage="true"/><SphereCollider isTrigger="true" radius="5"/>)", 1},
        {R"(<Wind damage="50" Trgdamage="true" isBoomdisapear="true"/><autoDestroy t="1"/>)", 1},
        {R"(<Wind damage="50" Trgdamage="true" isTraiDamage="true" frame="1.1" trailBullet="Piece"/>
            <object name="Piece" active="false"><WindBullet radius="5"/></object>)",
         4},
        {R"(<FollowBullet damage="50" bullet="Shot"/><object name="Shot" active="false"><AutoBullet/></object>)",
         1},
        {R"(<FollowBullet damage="50" active_distance="2"/>)", 0},
        {R"(<Gun Damage="50" attackCd="2" shootTime="0.4"/><Animator/>)", 3},
        {R"(<Dianci damage="50" force="0" shootTime="0.7"/>)", 3},
        {R"(<Gear damage="50"/><SphereCollider isTrigger="true" radius="5"/>)", 1},
        {R"(<MachineGun bulletPre="Blade" ShootTime="2" delay="1.5"/>
            <object name="Blade" active="false">
                <Gear damage="50"/><SphereCollider isTrigger="true" radius="5"/><autoDestroy t="0.2"/>
            </object>)",
         3},
    };
    enter();
    for (const auto &[parts, hits] : cases) {
        Object &hazard = make(std::string(R"(<object position="0,0,4">)") + parts + "</object>");
        EXPECT_EQ(hitsIn(5), hits) << parts;
        hazard.destroyNow();
        hitsIn(1);
    }
}

TEST_F(Hazards, aCrystalStrikesOnlyWhileItsMarkIsSeen)
{
    enter();
    const Object &crystal = make(R"(<object template="scenes/hazards/Prism" position="0,0,4"/>)");
    const Object &mark = *crystal.find("Warning");
    int hits = 0;
    passUntil(
        [&] {
            if (lost(hero()) > 0) {
                hero().roleInfo->curHp = hero().roleInfo->HP;
                EXPECT_TRUE(mark.isActive()) << "hit " << hits;
                ++hits;
            }
            return false;
        },
        60);
    EXPECT_GT(hits, 20);
}

TEST_F(Hazards, aWhirlwindPullsHeroesIn)
{
    enter();
    make(R"(<object position="0,0,15"><Wind Trgdamage="true" isADsorb="true" DamageRadius="20"/></object>)");
    pass(1);
    EXPECT_GT(hero().position().z, 5);
}

TEST_F(Hazards, aSlowingZoneLetsGoOfWhoLeavesAndOfAllAtItsEnd)
{
    enter();
    const Enemy &enemy = enemyAt({0, 0, 8});
    Object &zone = make("<object><SlowArea/></object>");
    pass(0.5f);
    EXPECT_EQ(hero().slowRate, 0.5f);
    hero().object().setPosition({30, 0, 0});
    pass(0.5f);
    EXPECT_EQ(hero().slowRate, 1);
    EXPECT_EQ(enemy.slowRate, 0.5f);
    zone.setActive(false);
    EXPECT_EQ(enemy.slowRate, 1);
}

TEST_F(Hazards, aWinnerIsNotSeenSlowed)
{
    enter();
    make("<object><SlowArea/></object>");
    pass(0.5f);
    ASSERT_TRUE(hero().slowEffect->isActive());
    level().GameWin();
    ASSERT_TRUE(passUntil([] { return hero().stateType == PlayerStateType::Win; }));
    EXPECT_FALSE(hero().slowEffect->isActive());
}

TEST_F(Hazards, aHasteThatOutlastsTheSlowingZoneLeavesNoTrace)
{
    constexpr int haste = 8;
    enter();
    hero().addBuffToList(Buff(haste, 2));
    pass(0.1f);
    const float hastened = hero().slowRate;
    ASSERT_GT(hastened, 1);
    Object &zone = make("<object><SlowArea/></object>");
    pass(0.5f);
    zone.setActive(false);
    EXPECT_FLOAT_EQ(hero().slowRate, hastened);
    pass(2);
    EXPECT_FLOAT_EQ(hero().slowRate, 1);
}

TEST_F(Hazards, whatDoesNotLiveIsDestroyedOrStrengthensTheEnemies)
{
    enter();
    const Enemy &enemy = enemyAt({0, 0, 30});
    Object &orb =
        make(R"(<object position="30,0,30"><RoleInfo/><Nonliving/><Wind isNonliving="true" Trgdamage="true"/>
                          <object name="head"/></object>)");
    for (int life = 0; life < 2; ++life) {
        orb.setActive(true);
        orb.get<Wind>()->Init(0, 0, 1, 60, 1, 10);
        orb.get<Nonliving>()->ReceiveAttack(9);
        EXPECT_EQ(level().Nonlivings.size(), 1) << "in life " << life;
        orb.get<Nonliving>()->ReceiveAttack(1);
        EXPECT_TRUE(level().Nonlivings.empty());
    }
    orb.setActive(true);
    EXPECT_TRUE(passUntil([&] { return !orb.isActive(); }));
    EXPECT_TRUE(enemy.IsHaveBuff(1));
}

TEST_F(Hazards, thePlanFollowsTheBossesHitPoints)
{
    play("PlainSummons", [] { level().curArea = nullptr; });
    level().EnemyAct = false;
    SummonManager &summons = *SummonManager::Instance;
    const auto winds = [] { return Scene::findAll<Wind>(); };
    summons.isStart = true;
    summons.getArgIndex(100);
    pass(0.5f);
    EXPECT_TRUE(winds().empty()) << "the warning comes first";
    pass(5);
    ASSERT_EQ(winds().size(), 2) << "all that the cluster has, once";
    EXPECT_EQ(winds()[0]->damage, 7);

    summons.getArgIndex(69);
    summons.getArgIndex(100);
    EXPECT_EQ(summons.argIndex, 1);
    pass(3);
    EXPECT_EQ(winds().size(), 2) << "waits for the boss to reach the centre";
    const float before = lost(hero()); // who stands where the road has its middle, not its way
    summons.bossReachedCenter();
    pass(2.5f);
    ASSERT_EQ(winds().size(), 5);
    EXPECT_EQ(lost(hero()), before);
    EXPECT_NEAR(winds()[2]->center().z, 40, 0.1f) << "at the end of its road";

    summons.getArgIndex(40);
    pass(3);
    EXPECT_EQ(winds().size(), 5);
    EXPECT_EQ(summons.getPoints(0, 1, false).size(), 1);
}

TEST_F(Hazards, whatFallsOnTheHeroFallsWhereItWasMarked)
{
    play("PlainSummons", [] { level().curArea = nullptr; });
    SummonManager &summons = *SummonManager::Instance;
    summons.AllPoints = {{{make("<object><object><HeroHeels behind='1'/><object/></object></object>")}}};
    SummonTs entry = summons.levelsm.summon.num.at(0).smTs.at(0);
    entry.isHaveWarning = entry.IsFreedom = true;
    entry.warinlife = 1;
    entry.delay = 1;
    entry.waves = {{}, {}};
    summons.levelsm.summon.num = {{100, {entry}}};
    summons.getArgIndex(100);
    pass(0.1f);
    summons.isStart = true;
    pass(0.5f);
    combat::setGameState(GameState::Pause); // the boss has the screen
    pass(1);
    combat::setGameState(GameState::GameRun);
    pass(0.8f);
    EXPECT_TRUE(Scene::findAll<Wind>().empty()) << "nobody could leave the first mark";

    const Vec3 marked = hero().position();
    hero().object().setPosition(marked + Vec3::Right * 20);
    ASSERT_TRUE(passUntil([] { return !Scene::findAll<Wind>().empty(); }, 3));
    EXPECT_NEAR(Scene::findAll<Wind>()[0]->object().position().x, marked.x, 0.1f);
}
