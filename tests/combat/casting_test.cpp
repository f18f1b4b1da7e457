// Skills of heroes and enemies, and their timelines.
#include "combat/arena.h"
#include "combat/core/rules/archer_bullet.h"
#include "combat/core/states/casting.h"
#include "combat/core/states/enemy_states.h"
#include "combat/ports/battle_hud.h"
#include "engine/core/scene.h"

namespace {
using Times = std::vector<float>;

struct Casting : Arena {
    // A slot of its own with a hit at each of the times, from which nobody flinches and which nobody dodges.
    static Skill &teach(RoleBase &caster, const Times &hits, int slot = 0)
    {
        Skill &skill = caster.roleInfo->skill(slot) = plainSkill();
        skill.damage = 100, skill.skillCD = 10, skill.hurtType = HurtType::None;
        for (const float time : hits)
            skill.damagePoints.emplace_back().animaPoint = time;
        return skill;
    }
    static void cast(Fighter &caster)
    {
        if (Enemy *enemy = caster.as<Enemy>())
            enemy->faceTarget(), enemy->enter<EnemySkill>();
        else
            hero().SetSkill(0, true);
    }
    static bool isCasting(Fighter &caster)
    {
        return caster.isHero() ? hero().stateType == PlayerStateType::Skill
                               : caster.as<Enemy>()->isIn<EnemySkill>();
    }
    // The times of the animation, in whole tenths, at which the victim was hit.
    static Times hitsOfCast(Fighter &caster, RoleBase &victim)
    {
        victim.roleInfo->missRadio = -100;
        Times times;
        float before = lost(victim);
        cast(caster);
        passUntil([&] {
            if (std::exchange(before, lost(victim)) < lost(victim))
                times.push_back(std::floor(caster.animaInfo.time * 10) / 10);
            return !isCasting(caster);
        });
        return times;
    }
};

struct Buttons final : BattleHud {
    std::vector<int> icons;
    float cooldown = 0;
    bool waitsForStage = false;

    Buttons()
    {
        source = [this]() -> BattleHud & { return *this; };
    }
    ~Buttons() { source = nullptr; }
    void ChangeSkillIcon(int, int id) override { icons.push_back(id); }
    void OpenCDMask(int, float seconds) override { cooldown = seconds; }
    void OpenCDBlue(int) override { waitsForStage = true; }
    void CloseCDBlue(int) override { waitsForStage = false; }
};
} // namespace

TEST_F(Casting, aLoopingSkillHitsInEveryLoopOfAHeroAndInTheLastOfAnEnemy)
{
    enter();
    Enemy &boss = enemyAt({0, 0, 6}, EnumRoleType::Boss);
    for (Fighter *caster : std::initializer_list<Fighter *>{&hero(), &boss}) {
        Skill &skill = teach(*caster, {0.2f, 0.6f});
        skill.isLoop = true, skill.animaEnd = 3;
    }
    EXPECT_EQ(hitsOfCast(boss, hero()), (Times{2.2f, 2.6f}));
    EXPECT_EQ(hitsOfCast(hero(), boss), (Times{0.2f, 0.6f, 1.2f, 1.6f, 2.2f, 2.6f}));
}

TEST_F(Casting, aPreparationIsFollowedByEachSegmentWithItsOwnPoints)
{
    enter();
    Enemy &foe = enemyAt({0, 0, 6});
    hero().animator->states.emplace_back().name = "Skill0-0";
    hero().animator->states.emplace_back().name = "Skill0-1";
    Skill &skill = teach(hero(), {0.1f});
    skill.havaPre = skill.haveMultiAimationName = true;
    for (const float time : {0.5f, 0.3f}) {
        SkillAnimation &part = skill.SkillAniamtions.emplace_back();
        part.animaEnd = 0.9f;
        part.damagePoints.emplace_back().animaPoint = time;
    }
    EXPECT_EQ(hitsOfCast(hero(), foe), (Times{0.5f, 0.3f}));
}

TEST_F(Casting, aStrikeTakesWhoIsInItsSector)
{
    enter();
    const std::pair<Vec3, bool> places[] = {
        {{0, 0, 13.5f}, true}, {{-9, 0, 11.5f}, false}, {{6, 0, 4}, true}, {{-8, 0, 2}, false}};
    std::vector<Enemy *> foes;
    for (const auto &[place, isStruck] : places) {
        foes.push_back(&enemyAt(place));
        foes.back()->roleInfo->missRadio = -100;
    }
    teach(hero(), {0.2f}); // 10 from edge to edge, 60 degrees to either side
    cast(hero());
    pass(0.5f);
    for (size_t i = 0; i < foes.size(); ++i)
        EXPECT_EQ(lost(*foes[i]) > 0, places[i].second) << i;
}

TEST_F(Casting, anAimedVolleyFiresEachMuzzleAtTheFirstEnemiesInReach)
{
    enter();
    for (const Vec3 place : {Vec3(0, 0, 90), {40, 0, 0}, {-40, 0, 0}, {0, 0, 40}})
        enemyAt(place);
    AnimaPoint &point = teach(hero(), {0.1f}).damagePoints[0];
    point.isAncher = point.isFaceToTarget = point.isMultiTarget = true;
    point.bullet = make(R"(<object name="Dart"><ArcherBullet speed="0"/></object>)");
    point.firePoint.assign(3, hero().bodyCenter());
    point.MaxBulletCount = 2, point.MaxTargetRadius = 50;
    cast(hero());
    pass(0.3f);
    std::multiset<int> headings;
    for (const ArcherBullet *dart : Scene::findAll<ArcherBullet>())
        if (dart->archer)
            headings.insert(int(std::round(dart->object().forward().x)));
    EXPECT_EQ(headings, (std::multiset{-1, -1, -1, 1, 1, 1}));
}

TEST_F(Casting, cooldownAndCostHaveTheirBoundsOnEachSide)
{
    enter();
    Enemy &boss = enemyAt({0, 0, 40}, EnumRoleType::Boss);
    hero().roleInfo->CDnumber = 1;
    const struct {
        Fighter &caster;
        float hpPart, cooldown, hpPartLeft;
    } cases[] = {{hero(), 0.5f, 3, 0.5f}, {boss, 0.75f, 5, 0.25f}};
    for (const auto &[caster, hpPart, cooldown, hpPartLeft] : cases) {
        Skill &skill = teach(caster, {});
        skill.reduceCD = 0.8f, skill.ConsumeHp = 50;
        caster.roleInfo->HP = 1000, caster.roleInfo->curHp = 1000 * hpPart;
        cast(caster);
        EXPECT_FLOAT_EQ(skill.curCDtime, cooldown);
        EXPECT_EQ(caster.roleInfo->curHp, 1000 * hpPartLeft);
    }
}

TEST_F(Casting, aConsumedBuffStrengthensOneCastOnly)
{
    enter();
    Enemy &boss = enemyAt({0, 0, 40}, EnumRoleType::Boss);
    teach(boss, {}).condition = {
        .ConditionID = 28, .ConditionArgu = 30, .ConditionAttri = 0, .ConditionNum = 1};
    boss.addBuffToList(Buff(1, 10, 0, false, 250));
    cast(boss);
    EXPECT_EQ(boss.SkillHurtAddBase, 160);
    EXPECT_FALSE(boss.IsHaveBuff(1));
    cast(boss);
    EXPECT_EQ(boss.SkillHurtAddBase, 100);
}

TEST_F(Casting, aFoesFireBurnsWhomItStrikesAndNobodyElse)
{
    constexpr int fire = 3;
    enter();
    for (const float reach : {1.f, 10.f}) {
        Enemy &foe = enemyAt({0, 0, 6}, EnumRoleType::Boss);
        Skill &skill = teach(foe, {0.5f});
        skill.buffProperties = {fire, combat::ToOpponent, 4, 100};
        skill.damageR = reach;
        const bool isStruck = !hitsOfCast(foe, hero()).empty();
        EXPECT_EQ(isStruck, reach > 6);
        const Buff *given = hero().findBuff(fire);
        EXPECT_EQ(given ? given->damage : 0, isStruck ? foe.roleInfo->attckNum : 0);
    }
}

TEST_F(Casting, aSkillPressedDuringACastFollowsItButNotTheSameOne)
{
    enter();
    hero().Target = enemyAt({0, 0, 6});
    teach(hero(), {}, 0), teach(hero(), {}, 1);
    hero().SetSkill(0, true);
    hero().SetSkill(1, true);
    ASSERT_TRUE(passUntil([] { return hero().CurSkill == 1; }, 2));
    hero().SetSkill(1, true);
    passUntil([] { return !isCasting(hero()); }, 1);
    EXPECT_EQ(hero().stateType, PlayerStateType::Attack);
}

TEST_F(Casting, stagesFollowEachOtherWithinTheirTimeAndShareOneCooldown)
{
    enter();
    Buttons buttons;
    Skill &first = teach(hero(), {});
    first.isSeveralID = true;
    first.skillId = 1, first.skillIDs = {1, 2, 3}, first.SeveralCDs = {2, 2, 2};
    for (const int id : first.skillIDs)
        hero().roleInfo->SeveralSkill.emplace_back(std::make_shared<Skill>(first))->skillId = id;
    const auto press = [] {
        pass(1);
        cast(hero());
        return hero().CurSkillData->skillId;
    };
    EXPECT_EQ(press(), 1);
    EXPECT_EQ(press(), 2);
    EXPECT_TRUE(buttons.waitsForStage);
    EXPECT_EQ(press(), 3);
    EXPECT_EQ(buttons.icons, (std::vector{2, 3, 1}));
    EXPECT_FALSE(buttons.waitsForStage);
    EXPECT_EQ(buttons.cooldown, 10);

    pass(10);
    EXPECT_EQ(press(), 1);
    pass(2);
    EXPECT_EQ(press(), 1);

    pass(1);
    hero().object().setActive(false);
    hero().object().setActive(true);
    EXPECT_EQ(press(), 1) << "who comes from the reserve begins anew";
}

TEST_F(Casting, theRobotFormSwapsModelAndSkillsForItsTime)
{
    enter();
    RoleInfo &info = *hero().roleInfo;
    const Ref<Animator> own = hero().animator;
    Object &robot = make(R"(<object name="Robot" active="false"><Animator/></object>)", &hero().object());
    Skill &form = teach(hero(), {}, 4);
    form.isRobotSkill = true, form.changeTime = 0.5f, form.robottime = 3;
    form.robotSkillId = {0}, form.robotAnimator = {own, robot.get<Animator>()};
    form.skillIDs = {40, 41}, teach(hero(), {}).skillIDs = {10, 11};
    for (const int id : {10, 11, 40, 41})
        info.SeveralSkill.emplace_back(std::make_shared<Skill>(info.skill(id < 40 ? 0 : 4)))->skillId = id;

    hero().SetSkill(4, true);
    pass(2);
    EXPECT_TRUE(robot.isShown() && !own->isShown());
    EXPECT_EQ(info.skill(0).skillId, 11);
    EXPECT_EQ(hero().stateType, PlayerStateType::Idle);
    pass(2);
    EXPECT_TRUE(!robot.isShown() && own->isShown());
    EXPECT_EQ(info.skill(0).skillId, 10);

    info.skill(4).curCDtime = 0;
    hero().SetSkill(4, true);
    pass(2);
    level().GameWin();
    ASSERT_TRUE(passUntil([] { return hero().stateType == PlayerStateType::Win; }));
    pass(3);
    EXPECT_TRUE(robot.isShown()) << "the winners would be called together again";
}

TEST_F(Casting, aHurtUndoesWhatTheTimelineShowedHidAndScaled)
{
    enter();
    Object &glow = make(R"(<object name="Glow" active="false"/>)"),
           &weapon = make(R"(<object name="Weapon"/>)");
    Skill &skill = teach(hero(), {});
    EffectPoint &point = skill.effectPoints.emplace_back();
    point.effectShow = {glow}, point.disapear = {weapon}, point.isWinshow = true;
    skill.scalePoints.push_back({.animaPoint = 0, .scale = 2, .duration = 1});
    cast(hero());
    pass(0.4f);
    EXPECT_TRUE(glow.isActive() && !weapon.isActive());
    EXPECT_GT(hero().animator->object().localScale().x, hero().orignScale.x);
    hero().react(combat::Reaction::Hurt);
    pass(1);
    EXPECT_TRUE(!glow.isActive() && weapon.isActive());
    EXPECT_EQ(hero().animator->object().localScale(), hero().orignScale);
}

TEST_F(Casting, anAlternatingSkillGoesRoundItsVariants)
{
    enter();
    Skill &skill = teach(hero(), {});
    skill.ChangeOtherskill = true;
    skill.changeSkillID = -1;
    skill.skillIDs = {1, 2};
    for (const int id : skill.skillIDs)
        hero().roleInfo->SeveralSkill.emplace_back(std::make_shared<Skill>(skill))->skillId = id;
    for (const int id : {1, 2, 1}) {
        cast(hero());
        EXPECT_EQ(hero().CurSkillData->skillId, id);
        EXPECT_EQ(hero().roleInfo->skill(0).curCDtime, 10);
        pass(10.1f);
    }
}

TEST_F(Casting, aHeroMovesOnlyInTheWindowOfItsCastOrAroundItsTarget)
{
    enter();
    Skill &skill = teach(hero(), {});
    skill.canMove = true, skill.moveStartAnimapoint = 0.3f, skill.moveEndAnimapoint = 0.8f;
    skill.moveSpeedInSkill = 20;
    cast(hero());
    pass(1);
    EXPECT_NEAR(hero().position().z, 20 * 0.5f * 0.9f, 0.5f) << "half of an animation of 0.9 seconds";

    hero().object().setPosition({});
    enemyAt({0, 0, 10});
    teach(hero(), {});
    skill.NeedTarget = skill.AutoRotate = true;
    skill.Autostart = 0.3f, skill.AutoEnd = 0.8f, skill.AutoSpeed = 200;
    cast(hero());
    passUntil([] { return isCasting(hero()) && hero().animaInfo.time > 0.8f; }, 2);
    EXPECT_LT(distance(hero().position(), {10, 0, 10}), 1) << "a quarter of the way round";
    EXPECT_LT(hero().object().forward().x, -0.99f);
}
