#include "combat/projectiles/areas.h"
#include "combat/projectiles/homing.h"
#include "combat/projectiles/thrown.h"
#include "duel.h"
#include "support/pass.h"

namespace {
// Every hit lands and takes one hit point, so what an actor has lost counts its hits.
struct Projectiles : Duel {
    Projectiles()
    {
        hero.Target = enemy;
        enemy.Target = hero;
        steady(hero), steady(enemy);
    }

    static void steady(RoleBase &actor)
    {
        actor.roleInfo->missRadio = actor.roleInfo->criRate = -100;
        actor.roleInfo->neverHurt = true;
    }
    Enemy &another(Vec3 at)
    {
        Enemy &made = addEnemy(at);
        steady(made);
        return made;
    }

    template<class Kind> static Kind &pattern(bool withTrigger = true)
    {
        Object &object = Object::makePattern("projectile");
        if (withTrigger) {
            SphereCollider &trigger = object.add<SphereCollider>();
            trigger.isTrigger = true;
            trigger.radius = 1.5f;
        }
        return object.add<Kind>();
    }

    // From where the archer stands, towards its target.
    template<class Kind> static Kind &fire(Kind &made, RoleBase &archer, Vec3 offset = {0, 0.5f, 0})
    {
        made.object().setPosition(archer.position() + offset);
        made.object().setRotation(Quat::look(archer.Target->position() - archer.position()));
        made.object().setParent(nullptr, true);
        made.BulletInit(AttackParam{{}, HurtType::None}, &archer, {}, {}, nullptr);
        return made;
    }
};
} // namespace

TEST_F(Projectiles, strikeTheOtherSideAndEndUnlessTheyPierce)
{
    Enemy &between = another({0, 0, 10});
    const ArcherBullet &arrow = fire(pattern<ArcherBullet>(), hero);
    fire(pattern<ArcherBullet>(), enemy);
    pass(1);
    EXPECT_EQ((std::vector{lost(hero), lost(between), lost(enemy)}), (std::vector<float>{1, 1, 0}));
    EXPECT_FALSE(arrow.isShown());

    fire(pattern<ArcherBullet>(), hero).isTrgBoom = false;
    pass(1);
    EXPECT_EQ(lost(between), 2);
    EXPECT_EQ(lost(enemy), 1);
}

TEST_F(Projectiles, anExplosionStrikesTheStruckAgain)
{
    Enemy &beside = another({5, 0, 20});
    for (const bool onlyStartles : {false, true}) {
        ArcherBullet &shell = fire(pattern<ArcherBullet>(), hero);
        shell.boomdamage = true, shell.boomradius = 6, shell.Nodamge = onlyStartles;
        pass(1);
    }
    EXPECT_EQ(lost(enemy), 3);
    EXPECT_EQ(lost(beside), 1);
}

TEST_F(Projectiles, aShellExplodesOnTheGround)
{
    ArcherBullet &shell = fire(pattern<ArcherBullet>(false), hero, {0, 5, 17});
    shell.object().setRotation(Quat::euler({90, 0, 0}));
    shell.boomdamage = true, shell.boomradius = 6;
    pass(1);
    EXPECT_EQ(lost(enemy), 1);
    EXPECT_FALSE(shell.isShown());
}

TEST_F(Projectiles, oneWhoseArcherIsGoneKeepsItsSide)
{
    fire(pattern<ArcherBullet>(), enemy).attackParams->damage = 30;
    enemy.object().destroyNow();
    pass(1);
    EXPECT_EQ(lost(hero), 30);
}

TEST_F(Projectiles, leaveDamageOverTimeAndSplinters)
{
    KeepDamageBullet &burn = pattern<KeepDamageBullet>(false);
    burn.damagePoints.resize(3);
    ArcherBullet &arrow = fire(pattern<ArcherBullet>(), hero);
    arrow.isKeepDamage = arrow.isEndBullet = true;
    arrow.keepbullet = burn.object();
    arrow.endBullet = pattern<ArcherBullet>().object();
    arrow.endPoints = {Object::make("ahead", &arrow.object())};
    arrow.endPoints[0]->setLocalPosition({0, 0, 6});
    Enemy &behind = another({0, 0, 40});
    pass(2);
    EXPECT_EQ(lost(enemy), 1 + 3);
    EXPECT_EQ(lost(behind), 1);
}

TEST_F(Projectiles, aBladeCirclesAndThenFliesAtTheLastInItsReach)
{
    Enemy &onCircle = another({-8, 0, 0});
    level.LevelEnemys = {onCircle, enemy};
    CircleBullet &blade = fire(pattern<CircleBullet>(), hero, {0, 0.5f, 8});
    blade.isTrgBoom = false, blade.RotateTime = 0.99f;
    pass(1);
    EXPECT_NEAR(distance(blade.object().position(), {0, 0.5f, 8}), 0, 0.01);
    pass(1);
    EXPECT_EQ(lost(onCircle), 1);
    EXPECT_EQ(lost(enemy), 1);
}

TEST_F(Projectiles, aGrenadeBurstsOnceWhereItLands)
{
    GravityBullet &grenade = fire(pattern<GravityBullet>(false), hero);
    grenade.isRadiusBoom = grenade.boomdisable = true, grenade.radiusboom = 5;
    Enemy &near = another({0, 0, 10});
    pass(2);
    EXPECT_EQ(lost(enemy), 1);
    EXPECT_EQ(lost(near), 0);
    EXPECT_TRUE(grenade.isShown());
}

TEST_F(Projectiles, aBoomerangStrikesOnBothWays)
{
    RebackBullet &boomerang = fire(pattern<RebackBullet>(), hero);
    boomerang.backSpeed = 2;
    pass(3);
    EXPECT_EQ(lost(enemy), 2);
    EXPECT_FALSE(boomerang.isShown());
}

TEST_F(Projectiles, aVortexPullsAndStrikesAfterEachPull)
{
    enemy.roleInfo->neverHurt = false;
    Enemy &firm = another({5, 0, 20});
    firm.damagNohurt = true;
    hero.currentSkill().hurtType = HurtType::None;
    fire(pattern<AdSorpSkill>(false), hero, {0, 0, 10});
    pass(1.3f);
    EXPECT_LT(enemy.position().z, 15);
    EXPECT_EQ(firm.position().z, 20);
    EXPECT_EQ(lost(enemy), 2);
    EXPECT_EQ(lost(firm), 2);
}

TEST_F(Projectiles, aVortexFromThePoolMovesAgain)
{
    AdSorpSkill &vortex = fire(pattern<AdSorpSkill>(false), hero);
    vortex.speed = 10, vortex.stopTime = 0.49f;
    for (const float reached : {5.f, 10.f}) {
        pass(1);
        EXPECT_NEAR(vortex.object().position().z, reached, 0.01);
        vortex.object().setActive(false);
        vortex.object().setActive(true);
    }
}

TEST_F(Projectiles, aBombExplodesOnceHoweverItEnds)
{
    Enemy &beside = another({5, 0, 20});
    fire(pattern<BombSkill>(), hero);
    pass(2);
    EXPECT_EQ(lost(enemy), 2);
    EXPECT_EQ(lost(beside), 1);

    BombSkill &stopped = fire(pattern<BombSkill>(), hero);
    stopped.dump = 60;
    pass(2);
    stopped.object().setActive(false);
    EXPECT_EQ(lost(enemy), 3);
}

TEST_F(Projectiles, blastsAndEmittersRepeatTheirVolleys)
{
    RandomBoom &rain = fire(pattern<RandomBoom>(false), enemy, {0, 0, -20});
    rain.RamdonRange = 5, rain.Count = 2;
    LoopBullet &emitter = fire(pattern<LoopBullet>(false), hero);
    emitter.Looptime = 0.6f;
    emitter.firePoints = {emitter.object(), emitter.object(), emitter.object()};
    emitter.BulletName = "Yan";
    ResourcePool::Instance().find("Yan")->Obj = pattern<ArcherBullet>().object();
    pass(1.4f);
    EXPECT_EQ(lost(hero), 3 * 2);
    EXPECT_EQ(lost(enemy), 3);
}

TEST_F(Projectiles, anOrbGoesToAnAllyWhicheverWayItLooks)
{
    hero.roleInfo->curHp = 500;
    hero.roleInfo->skills[0]->HurtRateAdd = 40;
    CurveBullet &orb = fire(pattern<CurveBullet>(), hero, {0, 0, 10});
    orb.object().setRotation(Quat::euler({0, 180, 0}));
    pass(1);
    EXPECT_EQ(lost(hero), 420);
    EXPECT_FALSE(orb.isShown());
}

TEST_F(Projectiles, aTornadoTurnsToAnEnemy)
{
    enemy.object().setPosition({35, 0, 0});
    TornadoBullet &tornado = fire(pattern<TornadoBullet>(), hero);
    tornado.object().setRotation({});
    tornado.speed = 20, tornado.RotateSpeed = 10;
    pass(2);
    EXPECT_EQ(lost(enemy), 1);
    EXPECT_TRUE(tornado.isShown());
}

TEST_F(Projectiles, aMissileHoversHomesAndGoesOnToTheOthers)
{
    Enemy &second = another({8, 0, 20});
    MissilSkill &missile = fire(pattern<MissilSkill>(false), hero);
    missile.isTrgBoom = false, missile.isStop = true, missile.RoteSpeed = 15, missile.delaytime = 0.1f;
    Draws::script({71}); // first the archer's own target
    pass(4);
    EXPECT_EQ(lost(enemy), 2);
    EXPECT_EQ(lost(second), 1);
    EXPECT_FALSE(missile.isShown());
}

TEST_F(Projectiles, aDartBouncesAsOftenAsItMay)
{
    fire(pattern<RanVeilDart>(false), hero);
    pass(2);
    EXPECT_EQ(lost(enemy), 1);

    Enemy &second = another({8, 0, 20});
    fire(pattern<RanVeilDart>(false), hero);
    pass(2);
    EXPECT_EQ(lost(enemy), 1 + 2);
    EXPECT_EQ(lost(second), 1);
}

TEST_F(Projectiles, aCarriedBladeCutsWithTheRunningSkill)
{
    hero.currentSkill().damage = 100;
    Object &blade = pattern<RanVeilDartWeapon>().object();
    blade.setLocalPosition(enemy.position());
    blade.setParent(&hero.object());
    pass(1);
    EXPECT_NEAR(lost(enemy), plainHit, 0.01);
}
