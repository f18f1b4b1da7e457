#include "combat/arena.h"
#include "combat/core/rules/damage_formulas.h"
#include "combat/core/scene/camera_manager.h"
#include "combat/core/states/enemy_states.h"
#include "combat/ports/battle_hud.h"
#include "combat/skills/body_clones.h"
#include "combat/skills/visuals.h"
#include "engine/core/draws.h"
#include "engine/world/camera.h"
#include "engine/world/effects.h"

namespace {
struct SkillParts : Arena {
    SkillParts() { enter(); }

    // The caster plays "Skill0", 0.9 seconds long, and does nothing by itself. Its timeline shows the part.
    static Object &cast(const std::string &parts, Fighter &caster = hero())
    {
        caster.SetFsmPause();
        caster.CurSkill = 0;
        caster.currentSkill().damage = 100;
        caster.currentSkill().HurtRateAdd = 50;
        caster.currentSkill().damageR = 30;
        caster.PlayAnimation("Skill0");
        pass(0.05f);
        return make("<object>" + parts + "</object>", &caster.object());
    }
    // A whole cast in the caster's skill state, which shows the part as it begins.
    static Object &castInEarnest(const std::string &parts, Fighter &caster)
    {
        Object &part = make(R"(<object active="false">)" + parts + "</object>", &caster.object());
        Skill &skill = caster.roleInfo->skill(0) = plainSkill();
        skill.damage = 100, skill.HurtRateAdd = 50, skill.damageR = 30, skill.hurtType = HurtType::None;
        skill.effectPoints.emplace_back().effectShow = {part};
        caster.CurSkill = 0;
        if (Enemy *enemy = caster.as<Enemy>())
            enemy->enter<EnemySkill>();
        else
            hero().SetSkill(0, true);
        passUntil([&] { return part.isActive(); }, 0.1f);
        return part;
    }
    static size_t clones() { return Scene::findAll<BodyClone>().size(); }
};
} // namespace

TEST_F(SkillParts, aRushCirclesItsTargetAndEndsOnTheFarSide)
{
    Enemy &target = enemyAt({0, 0, 12}), &bystander = enemyAt({0, 0, 40});
    hero().Target = target;
    const Object &part = cast(R"(<MorgathRushSkill waittime="0" lastAttackForce="0"/>)");
    ASSERT_TRUE(passUntil([&] { return !part.isActive(); }, 5));
    EXPECT_NEAR(hero().position().z, 19, 1);
    EXPECT_GT(lost(target), 0);
    EXPECT_EQ(lost(bystander), 0);
    EXPECT_TRUE(hero().isFsmAct);
}

TEST_F(SkillParts, aRushThatIsCutShortFreesHeroAndCamera)
{
    hero().Target = enemyAt({0, 0, 12});
    Object &part = cast(R"(<MorgathRushSkill speed="1"/>)");
    pass(0.3f);
    EXPECT_FALSE(CameraManager::getInstance()->Lookat);
    part.setActive(false);
    EXPECT_TRUE(hero().isFsmAct && CameraManager::getInstance()->Lookat);
}

TEST_F(SkillParts, aHeroWhoFallsInARushFallsToTheEnd)
{
    hero().Target = enemyAt({0, 0, 12});
    castInEarnest(R"(<MorgathRushSkill waittime="0.2"/>)", hero());
    pass(0.1f);
    ASSERT_FALSE(hero().isFsmAct);
    slay(hero());
    EXPECT_TRUE(passUntil([&] { return losses == 1; }, 10));
}

TEST_F(SkillParts, aRushThatAStunKeepsFromBeginningEndsItsCast)
{
    Enemy &boss = enemyAt({0, 0, 12}, EnumRoleType::Boss);
    boss.dizzytime = true; // a fright ended before the stun, and set him going again
    castInEarnest("<MorgathRushSkill/>", boss);
    EXPECT_TRUE(passUntil([&] { return !boss.isIn<EnemySkill>(); }, 3));
}

TEST_F(SkillParts, blinksLeadBehindTheTargetUnlessAWallIsThere)
{
    const struct {
        const char *part;
        float from, target, to;
    } cases[] = {
        {R"(<MorgathRushAtkSkill meshChange="0.2, 0.5" length="7"/>)", 0, 10, 17},
        {R"(<MorgathRushAtkSkill meshChange="0.2, 0.5" length="7"/>)", 105, 115, 105},
        {R"(<MorgathTeleportSkill meshChange="0.2, 0.5" animationStop="0.1"/>)", 0, 10, 20},
        {R"(<MorgathTeleportSkill meshChange="0.2, 0.5" animationStop="0.1"/>)", 105, 115, 105},
    };
    Enemy &target = enemyAt({0, 0, 10});
    for (const auto &each : cases) {
        hero().object().setPosition({0, 0, each.from});
        target.object().setPosition({0, 0, each.target});
        hero().Target = target;
        Object &part = cast(each.part);
        pass(0.3f);
        EXPECT_FALSE(hero().ski[0]->enabled());
        pass(0.5f);
        EXPECT_TRUE(hero().ski[0]->enabled());
        EXPECT_NEAR(hero().position().z, each.to, 0.1f) << each.part;
        part.destroyNow();
    }
}

TEST_F(SkillParts, aChargeGoesToTheRightFirstAndPassesThroughOthers)
{
    enemyAt({0, 0, 20});
    Object &part = cast(R"(<TovricChongjiSkill eventPoint="0.2, 0.8" stopPoint="0.4"/>)");
    pass(0.5f);
    EXPECT_GT(hero().position().x, 3);
    EXPECT_NEAR(hero().position().z / hero().position().x, 12.f / 7, 0.05f);
    EXPECT_EQ(hero().object().layer, Layer::Passing);
    part.setActive(false);
    EXPECT_EQ(hero().object().layer, Layer::Player);
}

TEST_F(SkillParts, aJumpKeepsFindingFoesUntilNoneIsLeft)
{
    Enemy &first = enemyAt({10, 0, 0}), &second = enemyAt({-10, 0, 0});
    const Object &part = cast(R"(<SKNRandomJumpSkill getTargetAnimaTime="0.3"/>)");
    pass(0.4f);
    EXPECT_GT(hero().object().forward().x, 0.99f);
    slay(first);
    pass(0.1f);
    EXPECT_LT(hero().object().forward().x, -0.99f);
    slay(second);
    pass(0.1f);
    EXPECT_FALSE(part.isActive());
}

TEST_F(SkillParts, aRollingBossTurnsBeforeTheWallAndHurtsByTouch)
{
    Enemy &boss = enemyAt({0, 0, 100}, EnumRoleType::Boss);
    hero().object().setPosition({0, 0, 90});
    boss.object().setRotation({});
    boss.Target = hero();
    Object &part =
        cast(R"(<ImpactSkill/><PlayerSkillTrgDamage/><SphereCollider isTrigger="true" radius="3"/>)", boss);
    pass(2);
    EXPECT_LT(boss.position().z, 90);
    EXPECT_GT(lost(hero()), 0);

    GameManager::Instance().gamestate = GameState::Pause;
    part.setActive(false);
    EXPECT_EQ(boss.object().layer, Layer::Enemy) << "also in a pause";
}

TEST_F(SkillParts, randomStrikesFindEachFoeInTheConeFirst)
{
    const Enemy &left = enemyAt({-8, 0, 12}), &right = enemyAt({8, 0, 12}), &behind = enemyAt({0, 0, -12});
    cast(R"(<RandomTargetSkill damagePoint="0.2, 0.4"/>)").destroyAfter(1);
    pass(1.1f);
    EXPECT_GT(lost(left), 0);
    EXPECT_GT(lost(right), 0);
    EXPECT_EQ(lost(behind), 0);

    cast(R"(<RandomTargetSkill damagePoint="0.2" isRandoomPt="true" randomPoints="P"/>
            <object name="P" position="0,0,-10"/>)");
    pass(1);
    EXPECT_GT(lost(behind), 0);
}

TEST_F(SkillParts, aTransformationLastsItsTime)
{
    RoleInfo &info = *hero().roleInfo;
    info.transSkills = {std::make_shared<Skill>()};
    const Object &part = cast(R"(<TransSkill transtime="3" changeCD="true"/>)");
    EXPECT_TRUE(info.transSkills[0]->isReady());
    EXPECT_EQ(info.transSkills[0]->skillCD, 1);
    pass(2);
    EXPECT_FALSE(part.isActive());
    EXPECT_TRUE(info.isTrans);
    combat::setGameState(GameState::Pause);
    pass(2);
    combat::setGameState(GameState::GameRun);
    EXPECT_FALSE(info.isTrans) << "also in a pause";
}

TEST_F(SkillParts, whoFallsTransformedHasSizeAndButtonsBack)
{
    struct Buttons final : BattleHud {
        int first = 0;
        Buttons()
        {
            source = [this]() -> BattleHud & { return *this; };
        }
        ~Buttons() { source = nullptr; }
        void ChangeSkillIcon(int index, int skillId) override { first = index ? first : skillId; }
    } shown;
    constexpr int formsSkill = 1012;
    RoleInfo &info = *hero().roleInfo;
    info.transSkills = {std::make_shared<Skill>()};
    info.transSkills[0]->skillId = formsSkill;
    cast(R"(<TransSkill changeScale="true" changeSkillICon="true"/>)");
    hero().animator->object().setLocalScale({2, 2, 2});
    EXPECT_TRUE(passUntil([&] { return shown.first == formsSkill; }, 2));

    hero().SetFsmAct();
    slay(hero());
    pass(0.1f);
    EXPECT_EQ(hero().animator->object().localScale(), Vec3(1, 1, 1));
    EXPECT_EQ(shown.first, info.skill(0).skillId);
}

TEST_F(SkillParts, aTeammateWhoHelpsLeavesAtTheirEndInItsPlainForm)
{
    lineUp({pim, 5002});
    enter();
    Player &mate = *roster().roleList[1];
    roster().summonAssistant(1);
    cast("<TransSkill/>", mate);
    EXPECT_TRUE(mate.roleInfo->isTrans);
    pass(1);
    EXPECT_FALSE(mate.isShown());
    EXPECT_FALSE(mate.roleInfo->isTrans);
}

TEST_F(SkillParts, starsLimitTheModelsToSwitchTo)
{
    RoleInfo &info = *hero().roleInfo;
    info.ModelCount = 3;
    info.slv = 2;
    info.allAnimators = {hero().animator};
    for (int model = 0; model < 3; ++model) {
        info.Kavroattcks.insert(info.Kavroattcks.end(), info.attacks.begin(), info.attacks.end());
        info.Kavroskills.insert(info.Kavroskills.end(), info.skills.begin(), info.skills.end());
        if (model > 0)
            info.allAnimators.push_back(
                make(R"(<object active="false" template="figures/Pim"/>)", &hero().object()).get<Animator>());
    }
    for (const auto &[part, model] :
         {std::pair{"KavModelSwitch", 1}, {"KavModelSwitch", 0}, {"NormalSwitch", 2}}) {
        Draws::script({99}); // the last that can be drawn
        make(std::string("<object><") + part + R"( animatortime="0.5, 0.5, 0.5"/></object>)",
             &hero().object());
        EXPECT_EQ(info.curModel, model) << part;
        EXPECT_EQ(hero().animator, info.allAnimators[model]);
        EXPECT_EQ(hero().animator->current().time, 0.5f);
    }
}

TEST_F(SkillParts, bodyClonesFightForTheirCaster)
{
    const struct {
        const char *clone;
        bool strikes;
    } cases[] = {
        {R"(<BodyClone bullet="@Prefab/PlainBullet"/>)", true},
        {R"(<BodyClone bullet="@Prefab/PlainBullet" attackRadius="5"/>)", false},
        {R"(<FLCloneer><damagePoints animaPoint="0.3" isAncher="true" bulletName="PlainBullet"/></FLCloneer>)",
         true},
        {R"(<NormalClone><skills animaEnd="0.9"/><skills damageR="20" damageAngle="60" animaEnd="0.9"><damagePoints animaPoint="0.3"/></skills></NormalClone>)",
         true},
        {R"(<MorGathBodyClone/>)", false},
    };
    const Enemy &enemy = enemyAt({0, 0, 25});
    for (const auto &[clone, strikes] : cases) {
        cast(R"(<DivideBodySkill point="P" clone="Clone"/><object name="P" position="0,2,10"/>
                <object name="Clone" active="false"><Animator/>)" +
             std::string(clone) + "</object>");
        pass(3);
        EXPECT_EQ(lost(enemy) > 0, strikes) << clone;
        Scene::find<BodyClone>()->object().destroyNow();
        pass(2);
        enemy.roleInfo->curHp = enemy.roleInfo->HP;
    }
}

TEST_F(SkillParts, aRingOfClonesHoldsTheCastUntilItIsWholeOrCutShort)
{
    Object &part = cast(R"(<FLCloneCreat Point="P" clone="Clone"/><object name="P" position="0,0,10"/>
                           <object name="Clone" active="false"><Animator/><FLCloneer/></object>)");
    const Skill &skill = hero().currentSkill();
    pass(0.3f);
    ASSERT_EQ(clones(), 2);
    EXPECT_NEAR(Scene::findAll<BodyClone>()[1]->object().position().x, 10, 0.01f);
    EXPECT_EQ(skill.SkillSpeed, 0);
    pass(2);
    EXPECT_EQ(clones(), 4);
    EXPECT_EQ(skill.SkillSpeed, 1);

    part.setActive(true);
    EXPECT_EQ(clones(), 1) << "the ring before is gone";
    const Ref<BodyClone> lent = Scene::find<BodyClone>();
    pass(2);
    lent->parent = enemyAt({0, 0, 40}); // the pool has given it to another caster
    part.setActive(true);
    EXPECT_EQ(clones(), 2);
    EXPECT_TRUE(lent->isShown());
    part.setActive(false);
    EXPECT_EQ(skill.SkillSpeed, 1);
}

TEST_F(SkillParts, aRingOfClonesHoldsABossWhoseMarkIsOut)
{
    Enemy &boss = enemyAt({0, 0, 20}, EnumRoleType::Boss);
    const auto part = [&](const std::string &parts) -> Object & {
        return make(R"(<object active="false">)" + parts + "</object>", &boss.object());
    };
    Skill &skill = boss.roleInfo->skill(0) = plainSkill();
    skill.effectPoints.resize(2);
    skill.effectPoints[0].effectShow = {part(R"(<GroundMark/><SkillWarning radius="6"/>)")};
    skill.effectPoints[1].animaPoint = 0.3f;
    skill.effectPoints[1].effectShow = {part(R"(<FLCloneCreat Point="P" clone="Clone"/>
        <object name="P" position="0,0,10"/>
        <object name="Clone" active="false"><Animator/><FLCloneer/></object>)")};
    skill.damagePoints.emplace_back().animaPoint = 0.8f;
    boss.CurSkill = 0;
    boss.enter<EnemySkill>();
    ASSERT_TRUE(passUntil([] { return clones() == 2; }, 5));
    EXPECT_EQ(skill.SkillSpeed, 0);
}

TEST_F(SkillParts, wholeClonesFightByThemselvesWithAPartOfTheDamage)
{
    const Enemy &enemy = enemyAt({0, 0, 25});
    Object &part = cast(R"(<RoleClone point="P"/><object name="P" position="8,0,0"/>)");
    const Ref<Player> first = roster().clones.at(0);
    pass(5);
    EXPECT_EQ(first->roleInfo->attckNum, hero().roleInfo->attckNum / 2);
    EXPECT_GT(lost(enemy), 0);

    part.setActive(false);
    part.setActive(true);
    EXPECT_FALSE(first);
    EXPECT_EQ(roster().clones.size(), 1);
}

TEST_F(SkillParts, aCloneComesToItsCastersSideOfAWall)
{
    make(R"(<object position="5,0,0"><BoxCollider size="2,20,200"/></object>)").layer = Layer::OnlyWall;
    cast(R"(<RoleClone point="P"/><object name="P" position="8,0,0"/>)");
    EXPECT_LT(roster().clones.at(0)->position().x, 4);
}

TEST_F(SkillParts, looksChangeWhileThePartIsShown)
{
    GameManager::Instance().Quilty = GameQuilty::High;
    Object &part = cast(R"(<SkillChangeSkimesh disapears="Claw"/><OpenBlur/><BladeEffect Frame="1"/>
                           <CorvexMaterail><models render="Claw"><changes glow="1"/></models></CorvexMaterail>
                           <ForlanweaponContrl weapon="Sword"/>
                           <object name="Claw" active="false"><Solid/></object>
                           <object name="Sword"><ForLanWeapon TimeLength="1"/></object>)");
    const Solid &claw = *part.find("Claw")->get<Solid>();
    const Blur &blur = *Camera::main()->get<Blur>();
    pass(0.5f);
    EXPECT_TRUE(claw.isShown() && claw.material.glow == 1 && blur.enabled());
    EXPECT_TRUE(Scene::top().find("Claw")) << "an afterimage";
    EXPECT_TRUE(hero().baseskills.at(0)->isShown());
    pass(1);
    EXPECT_FALSE(hero().baseskills.at(0)->isShown());

    part.setActive(false);
    pass(0.5f);
    EXPECT_FALSE(claw.object().isActive() || claw.material.glow == 1 || blur.enabled());
    EXPECT_FALSE(Scene::top().find("Claw"));

    hero().roleInfo->isTrans = true;
    part.setActive(true);
    EXPECT_NE(claw.material.glow, 1) << "another form has a look of its own";
}

TEST_F(SkillParts, anEffectMovesBetweenItsPoints)
{
    const Object &effect = make(R"(<object><Animator/><CreatEffect>
        <movePoints animaPoint="0.2" force="0,0,10"/><movePoints animaPoint="0.7" force="0,0,-1"/>
        <effects animaPoint="0.5" effectShow="Flame"/></CreatEffect><object name="Flame" active="false"/></object>)");
    pass(2);
    EXPECT_NEAR(effect.position().z, 5, 0.6f);
    EXPECT_TRUE(effect.find("Flame")->isActive());
}

TEST_F(SkillParts, aBossCastsThemAtTheHero)
{
    const std::string divide =
        R"(<DivideBodySkill point="P" clone="Clone"/><object name="P" position="0,2,0"/>
                                  <object name="Clone" active="false"><Animator/>)";
    const struct {
        std::string part;
        bool strikes;
        std::optional<float> endsAtZ = {};
    } cases[] = {
        {R"(<MorgathRushSkill/>)", true, -7},
        {R"(<MorgathRushAtkSkill meshChange="0.2, 0.5"/>)", false, -15},
        {R"(<MorgathTeleportSkill meshChange="0.2, 0.5"/>)", false, -15},
        {R"(<TovricChongjiSkill eventPoint="0.1, 0.3" stopPoint="0.12, 0.5"/><PlayerSkillTrgDamage/>
            <SphereCollider isTrigger="true" radius="5.5"/>)",
         true},
        {R"(<RandomTargetSkill damagePoint="0.2, 0.4"/>)", true, 15},
        {R"(<AdSorpSkill isThisOrRole="false" addforceTime="0.2"/>)", true},
        {divide + R"(<BodyClone bullet="@Prefab/PlainBullet"/></object>)", true, 15},
        {divide +
             R"(<NormalClone><skills damageR="20" damageAngle="60" animaEnd="0.9"><damagePoints animaPoint="0.3"/></skills></NormalClone>
                     </object>)",
         true, 15},
    };
    hero().roleInfo->HP = 1e6f;
    hero().roleInfo->missRadio = -100;
    for (const auto &[part, strikes, endsAtZ] : cases) {
        hero().object().setPosition({});
        hero().roleInfo->curHp = hero().roleInfo->HP;
        Enemy &boss = enemyAt({0, 0, 15}, EnumRoleType::Boss);
        castInEarnest(part, boss);
        pass(3);
        EXPECT_EQ(lost(hero()) > 0, strikes) << part;
        EXPECT_EQ(lost(boss), 0) << part;
        EXPECT_EQ(boss.state, EnemyStateType::Idle) << part;
        EXPECT_NEAR(boss.position().z, endsAtZ.value_or(boss.position().z), 1.5f) << part;
        boss.object().destroyNow();
        pass(1);
    }
}

TEST_F(SkillParts, aMarkLiesWhereABossStrikesOrGoesWithWhomItWillStrike)
{
    hero().roleInfo->HP = hero().roleInfo->curHp = 1e6f;
    hero().roleInfo->missRadio = -100;
    for (const bool hunts : {false, true}) {
        hero().object().setPosition({});
        Enemy &boss = enemyAt({0, 0, 6}, EnumRoleType::Boss);
        boss.Target = &hero();
        const std::string warning = hunts ? R"(<SkillWarning radius="6" hunts="true"/>)" : "<SkillWarning/>";
        Object &part =
            make(R"(<object active="false"><GroundMark/>)" + warning + "</object>", &boss.object());
        Skill &skill = boss.roleInfo->skill(0) = plainSkill();
        skill.damage = 100, skill.damageAngle = 180;
        skill.effectPoints.emplace_back().effectShow = {part};
        skill.damagePoints.emplace_back().animaPoint = 0.4f;
        skill.damagePoints[0].isLockTarget = hunts;
        boss.CurSkill = 0;
        boss.enter<EnemySkill>();
        ASSERT_TRUE(passUntil([&] { return part.isActive(); }, 0.1f));
        EXPECT_EQ(part.get<GroundMark>()->material.color.g > 100, hunts) << "red lies, amber follows";

        hero().object().setPosition({20, 0, 0});
        pass(0.1f);
        EXPECT_NEAR(distance(part.position(), (hunts ? hero().position() : boss.position())), 0, 0.1f);
        pass(1);
        EXPECT_EQ(lost(hero()) > 0, hunts);
        boss.object().destroyNow();
    }
}

TEST_F(SkillParts, theAfterglowOfAMarkWarnsNobodyAndIsSoonGone)
{
    Object &part =
        make(R"(<object><GroundMark sortingOrder="1"><material color="#FF2010B4"/></GroundMark></object>)");
    combat::leaveAfterglow(part);
    part.setActive(false);
    const auto left = [] {
        std::vector<GroundMark *> warnings = Scene::findAll<GroundMark>();
        std::erase_if(warnings, [](const GroundMark *mark) { return mark->sortingOrder == 0; });
        return warnings;
    };
    ASSERT_EQ(left().size(), 1);
    EXPECT_GT(left()[0]->material.color.g, 100) << "red is for danger";
    pass(0.5f);
    EXPECT_TRUE(left().empty());
}

TEST_F(SkillParts, aMarkThatStayedBehindItsCasterLiesBeforeHimAgainAtTheNextCast)
{
    Enemy &boss = enemyAt({0, 0, 6}, EnumRoleType::Boss);
    boss.Target = &hero();
    Object &part = make(
        R"(<object active="false" position="0,0,9"><GroundMark/><SkillWarning radius="6" runsOff="0.1"/></object>)",
        &boss.object());
    Skill &skill = boss.roleInfo->skill(0) = plainSkill();
    skill.effectPoints.emplace_back().effectShow = {part};
    skill.damagePoints.emplace_back().animaPoint = 0.4f;
    boss.CurSkill = 0;
    for (const float runsTo : {30.f, 60.f}) {
        boss.enter<EnemySkill>();
        ASSERT_TRUE(passUntil([&] { return part.isActive(); }, 0.1f));
        EXPECT_NEAR(distance(part.position(), boss.position()), 9, 0.5f);
        pass(0.2f);
        boss.object().setPosition({runsTo, 0, 6});
        ASSERT_TRUE(passUntil([&] { return !part.isActive(); }));
        pass(1);
    }
}

TEST_F(SkillParts, aBossesCloneFightsAndItsDeathWinsNothing)
{
    Enemy &boss = enemyAt({0, 0, 40}, EnumRoleType::Boss);
    level().levelType = LevelType::KillBoss;
    level().bossCout = 1;
    hero().roleInfo->HP = hero().roleInfo->curHp = 1e6f;
    boss.roleInfo->viewRadius = 0;
    level().EnemyAct = true;
    castInEarnest(R"(<RoleClone point="P"/><object name="P" position="8,0,0"/>)", boss);
    ASSERT_TRUE(passUntil([] { return lost(hero()) > 0; }));

    Enemy &clone = *Scene::findAll<Enemy>().back();
    ASSERT_EQ(clone.cloneParent, &boss);
    clone.addHp(-10); // as a reflected hit does
    EXPECT_TRUE(passUntil([&] { return !clone.isShown(); }));
    EXPECT_TRUE(combat::isRunning());
    EXPECT_EQ(level().bossCout, 1);
}

TEST_F(SkillParts, aRushEndsAlsoWhenItsCasterIsFrozenOrLacksTheAnimations)
{
    constexpr int freezeBuff = 5;
    Enemy &moth = enemyAt({0, 0, 12});
    hero().Target = moth;
    const Object &frozen = castInEarnest("<MorgathRushSkill/>", hero());
    hero().addBuffToList(Buff(freezeBuff, 0.5f));
    pass(4);
    EXPECT_FALSE(frozen.isActive());
    EXPECT_EQ(hero().stateType, PlayerStateType::Idle);

    moth.roleInfo->skills = {std::make_shared<Skill>()};
    const Object &unanimated = castInEarnest("<MorgathRushSkill/>", moth);
    pass(4);
    EXPECT_FALSE(unanimated.isActive());
}

TEST_F(SkillParts, aHeroStandsStillForAMomentAfterATeleport)
{
    hero().Target = enemyAt({0, 0, 10});
    castInEarnest(R"(<MorgathTeleportSkill meshChange="0.2, 0.5" animationStop="0.1, 0.4"/>)", hero());
    passUntil([] { return hero().animaInfo.time > 0.5f; });
    pass(0.3f);
    EXPECT_LT(hero().animaInfo.time, 0.56f);
    pass(0.3f);
    EXPECT_GT(hero().animaInfo.time, 0.6f);
}

TEST_F(SkillParts, randomStrikesKeepTheDamageThatTheCastBeganWith)
{
    const Enemy &enemy = enemyAt({0, 0, 12});
    enemy.roleInfo->missRadio = -100;
    cast(R"(<RandomTargetSkill damagePoint="0.5"/>)");
    hero().currentSkill().damage = 0;
    pass(1);
    EXPECT_GT(lost(enemy), 10);
}

TEST_F(SkillParts, theTransformedFormPlaysItsOwnTimelinesWithThePlainNumbers)
{
    Enemy &boss = enemyAt({0, 0, 8}, EnumRoleType::Boss);
    boss.damagNohurt = true;
    hero().Target = boss;
    hero().roleInfo->HP = hero().roleInfo->curHp = 1e6f;
    for (const auto &[caster, victim] : {std::pair<Fighter *, Fighter *>{&hero(), &boss}, {&boss, &hero()}}) {
        RoleInfo &info = *caster->roleInfo;
        victim->roleInfo->missRadio = info.criRate = -100;
        info.transSkills = {std::make_shared<Skill>(plainSkill())};
        info.transSkills[0]->damagePoints.resize(2);
        castInEarnest(R"(<TransSkill transtime="6"/>)", *caster);
        pass(3);
        ASSERT_TRUE(info.isTrans);
        EXPECT_EQ(caster->animaInfo.name, "TransIdle");
        EXPECT_EQ(caster->ski[0]->material.name, "gold");

        caster->faceTarget();
        const Object &plainPart = castInEarnest("", *caster);
        EXPECT_EQ(caster->animaInfo.name, "TransSkill0");
        pass(2);
        const float hit = combat::landedDamage(info, *victim->roleInfo, {.force = {}, .damage = 100});
        EXPECT_NEAR(lost(*victim), 2 * hit, 0.5f);
        EXPECT_FALSE(plainPart.isActive());

        pass(2);
        EXPECT_FALSE(info.isTrans);
        EXPECT_NE(caster->ski[0]->material.name, "gold");
    }
}

TEST_F(SkillParts, aStunOrItsDeathEndsWhatABossWasCasting)
{
    constexpr int stunBuff = 2;
    const std::function<void(Enemy &)> ends[] = {
        [](Enemy &boss) { boss.addBuffToList(Buff(stunBuff, 3)); },
        [](Enemy &boss) { slay(boss); },
    };
    hero().roleInfo->missRadio = -100;
    for (const char *part :
         {R"(<MorgathRushSkill/>)", R"(<MorgathRushAtkSkill meshChange="0.3, 0.5"/>)",
          R"(<MorgathTeleportSkill meshChange="0.3, 0.5"/>)", R"(<TovricChongjiSkill eventPoint="0.3"/>)",
          R"(<ImpactSkill/>)", R"(<RandomTargetSkill damagePoint="0.3"/>)"}) {
        for (const auto &end : ends) {
            Enemy &boss = enemyAt({0, 0, 15}, EnumRoleType::Boss);
            castInEarnest(part, boss);
            pass(0.1f);
            end(boss);
            pass(0.1f);
            const Vec3 place = boss.position();
            pass(0.7f);
            EXPECT_LT(distance(boss.position(), place), 0.1f) << part;
            EXPECT_EQ(lost(hero()), 0) << part;
            boss.object().destroyNow();
        }
    }
}

TEST_F(SkillParts, aHeroWhoComesBackDoesNotRepeatWhatItCastBefore)
{
    lineUp({pim, 5002});
    enter();
    hero().Target = enemyAt({0, 0, 12});
    const Player &first = hero();
    castInEarnest(R"(<MorgathRushAtkSkill meshChange="0.2, 0.5"/><autoDestroy t="1.4"/>)", hero());
    ASSERT_TRUE(passUntil([&] { return first.stateType != PlayerStateType::Skill; }, 3));
    for (const int slot : {1, 0}) {
        roster().choseRole(slot);
        pass(0.1f);
    }
    const Vec3 place = first.position();
    pass(2);
    EXPECT_LT(distance(first.position(), place), 0.1f);
}
