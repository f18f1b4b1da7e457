// A hero's commands and states.
#include "combat/arena.h"
#include "combat/core/input/joystick.h"
#include "combat/core/input/my_joystick_manager.h"
#include "combat/core/rules/targets.h"
#include "combat/core/states/player_states.h"
#include "engine/core/draws.h"
#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/selectable.h"
#include "engine/world/camera.h"
#include "engine/world/figure.h"
#include "framework/battle/resource_pool.h"

namespace {
using Doing = PlayerStateType;
constexpr int stunBuff = 2, freezeBuff = 5, fearBuff = 12;

struct Hero : Arena {
    static bool comesTo(Doing state, float seconds = 10)
    {
        return passUntil([=] { return hero().stateType == state; }, seconds);
    }
    static SkillData revival()
    {
        SkillData passive;
        passive.ConditionID = 13;
        return passive;
    }
    static JoyStick &showControls()
    {
        Object &controls = make(R"(<object name="Controls"><RectTransform/>
            <MyJoystickManager joystick="Ring/Knob" isTest="true"/>
            <object name="Ring" position="-400,-200"><RectTransform/>
                <object name="Knob"><RectTransform/><JoyStick/></object>
            </object></object>)",
                                Scene::find("Canvas"));
        pass(0.1f);
        return *controls.getBelow<JoyStick>();
    }
    static void key(Key key, bool down)
    {
        EventSystem::handle({.kind = down ? InputEvent::Kind::KeyDown : InputEvent::Kind::KeyUp, .key = key});
    }
    static void finger(InputEvent::Kind kind, Vec2 onScreen)
    {
        EventSystem::handle({.kind = kind, .position = onScreen});
        pass(0.05f);
    }
    static void tap(Vec3 place)
    {
        const Vec2 onScreen(Camera::main()->toScreen(place));
        finger(InputEvent::Kind::PointerDown, onScreen);
        finger(InputEvent::Kind::PointerUp, onScreen);
    }
};
} // namespace

TEST_F(Hero, winsAStageWithTheAttackButtonAlone)
{
    setWaves("Plain", 1, {{enemies(3)}, {enemies(2)}});
    setWaves("Plain", 2, {{enemies(2)}});
    play("Plain");
    showControls();
    MyJoystickManager::Instance->AttackDown();
    ASSERT_TRUE(passUntil([&] { return wins > 0; }, 120));
    EXPECT_EQ(hero().stateType, Doing::Win);
    pass(15);
    EXPECT_EQ(wins, 1);
    EXPECT_EQ(losses, 0);
}

TEST_F(Hero, sameDrawsGiveTheSameFight)
{
    const auto fight = [this] {
        Draws::seed(7);
        setWaves("Plain", 1, {{enemies(6)}});
        PlayerManager::ClearData();
        play("Plain");
        hero().automatic = true;
        pass(6);
        std::vector<float> traces{hero().roleInfo->curHp, hero().position().x, hero().position().z};
        for (const Ref<Enemy> &enemy : level().LevelEnemys)
            traces.insert(traces.end(), {enemy->roleInfo->curHp, enemy->position().x, enemy->position().z});
        GameManager::Instance().gamestate = GameState::Loading;
        pass(0.1f);
        ResourcePool &pool = ResourcePool::Instance();
        const auto heroes = pool.Roles;
        pool.restPool(), pool.init();
        pool.Roles = heroes;
        return traces;
    };
    const auto first = fight();
    EXPECT_EQ(fight(), first);
}

TEST_F(Hero, runsToItsTargetAndGoesRoundItsCombo)
{
    enter();
    const Enemy &foe = enemyAt({0, 0, 40});
    hero().SetAttack();
    EXPECT_EQ(hero().stateType, Doing::Run);
    ASSERT_TRUE(comesTo(Doing::Attack));
    std::vector<int> steps{hero().CurAttack};
    passUntil([&] {
        if (hero().CurAttack != steps.back())
            steps.push_back(hero().CurAttack);
        return steps.size() == 4;
    });
    EXPECT_EQ(steps, (std::vector{0, 1, 2, 0}));
    EXPECT_GT(lost(foe), 0);
}

TEST_F(Hero, passesByWhoBurrowsForWhoCanBeStruck)
{
    enter();
    Enemy &burrowing = enemyAt({0, 0, 20});
    const Enemy &foe = enemyAt({0, 0, 40});
    burrowing.nochangeState = true;
    pass(0.1f);
    hero().SetAttack();
    EXPECT_EQ(hero().Target.get(), &foe);
}

TEST_F(Hero, obeysNoCommandWhileItIsHeld)
{
    enter();
    enemyAt({0, 0, 40});
    const std::pair<int, Doing> holds[] = {
        {stunBuff, Doing::Dizzy}, {freezeBuff, Doing::Frozen}, {fearBuff, Doing::Run}};
    for (const auto &[buff, state] : holds) {
        hero().addBuffToList(Buff(buff, 1));
        pass(0.2f);
        hero().SetAttack();
        hero().SetSkill(0, true);
        hero().SetMove(1, 0);
        EXPECT_EQ(hero().stateType, state) << buff;
        EXPECT_FALSE(hero().Target);
        EXPECT_TRUE(comesTo(Doing::Idle, 2)) << buff;
        EXPECT_EQ(hero().animator->speed, 1);
    }
}

TEST_F(Hero, castsInALessonThatHoldsTheGameButNotAfterItsWin)
{
    enter();
    level().levelType = LevelType::Guide;
    for (const auto &[game, state] :
         {std::pair{GameState::Win, Doing::Idle}, {GameState::Pause, Doing::Skill}}) {
        combat::setGameState(game);
        hero().SetSkill(0, true);
        EXPECT_EQ(hero().stateType, state) << int(game);
    }
}

TEST_F(Hero, looksLikeItselfWhenTheIceHasMeltedDuringABlow)
{
    enter();
    hero().addBuffToList(Buff(freezeBuff, 1));
    pass(0.8f);
    hero().ReceiveAttack({{}, HurtType::AllHurt, 1}, nullptr);
    pass(0.2f);
    EXPECT_EQ(hero().ski[0]->material.name, "ice");
    pass(1);
    EXPECT_EQ(hero().ski[0]->material.name, hero().skimat[0].name);
}

TEST_F(Hero, castsWhatWasPressedWhileItWasStruck)
{
    enter();
    showControls();
    enemyAt({0, 0, 6});
    hero().enter<PlayerHurt>();
    MyJoystickManager::Instance->SetSkill(0);
    EXPECT_EQ(hero().stateType, Doing::Hurt);
    EXPECT_TRUE(comesTo(Doing::Skill, 1));
}

TEST_F(Hero, castsWhatWasPressedAlthoughTheFirstTargetsFall)
{
    enter();
    showControls();
    Enemy &near = enemyAt({0, 0, 6}), &next = enemyAt({0, 0, 50});
    enemyAt({0, 0, 80});
    hero().roleInfo->skill(0).NeedTarget = true;
    hero().SetAttack();
    ASSERT_TRUE(comesTo(Doing::Attack));
    MyJoystickManager::Instance->SetSkill(0);
    slay(near);
    ASSERT_TRUE(comesTo(Doing::Run, 2));
    slay(next);
    EXPECT_TRUE(comesTo(Doing::Skill, 5));
}

TEST_F(Hero, strikesOnlyWhileTheAttackButtonAnswers)
{
    enter();
    showControls();
    hero().Target = enemyAt({0, 0, 6});
    Object &closed =
        make("<object name='Attack'><RectTransform/><Image/><Button/></object>", Scene::find("Canvas"));
    closed.get<Button>()->setInteractable(false);
    MyJoystickManager &buttons = *MyJoystickManager::Instance;
    buttons.attackButton = closed;
    buttons.AttackDown();
    EXPECT_FALSE(comesTo(Doing::Attack, 1));
    closed.get<Button>()->setInteractable(true);
    buttons.AttackDown();
    EXPECT_TRUE(comesTo(Doing::Attack, 1));
}

TEST_F(Hero, spendsNoSkillOnACrateButOnTheNearestFoe)
{
    enter();
    make(R"(<object template="scenes/battle/Crate" position="0,0,6"/>)");
    hero().roleInfo->skill(0).NeedTarget = true;
    hero().SetSkill(0, true);
    EXPECT_EQ(hero().stateType, Doing::Idle);

    const Enemy &foe = enemyAt({0, 0, 25});
    for (const Doing busy : {Doing::Idle, Doing::Attack}) {
        if (busy == Doing::Attack)
            hero().SetAttack();
        ASSERT_TRUE(comesTo(busy));
        hero().SetSkill(0, true);
        EXPECT_EQ(hero().Target, &foe);
        hero().enter<PlayerIdle>();
    }
}

TEST_F(Hero, castsNextWhatWasPressedDuringACast)
{
    enter();
    showControls();
    hero().Target = enemyAt({0, 0, 6});
    const auto casts = [](int slot) {
        return passUntil([=] { return hero().stateType == Doing::Skill && hero().CurSkill == slot; }, 2);
    };
    MyJoystickManager &buttons = *MyJoystickManager::Instance;
    buttons.AttackDown();
    buttons.SetSkill(0);
    ASSERT_TRUE(casts(0));
    buttons.SetSkill(1);
    buttons.AttackDown();
    EXPECT_TRUE(casts(1)) << "although the attack button is held, and pressed anew";
    buttons.AttackUp();

    buttons.SetSkill(2);
    pass(0.05f);
    hero().enter<PlayerHurt>();
    EXPECT_TRUE(casts(2)) << "although a blow has ended the cast";

    key(Key::W, true);
    buttons.SetSkill(3);
    pass(0.05f);
    hero().Target = nullptr;
    EXPECT_TRUE(casts(3)) << "although the hero runs on, away from everybody";
    key(Key::W, false);
}

TEST_F(Hero, forgetsWhatWasPressedDuringACastThatWasCutShort)
{
    enter();
    hero().Target = enemyAt({0, 0, 6});
    hero().SetSkill(0, true);
    hero().SetSkill(1, true);
    hero().enter<PlayerHurt>();
    ASSERT_TRUE(comesTo(Doing::Idle));
    hero().roleInfo->skill(1).curCDtime = 50;
    hero().SetSkill(2, true);
    ASSERT_EQ(hero().stateType, Doing::Skill);
    EXPECT_FALSE(passUntil([] { return hero().CurSkill == 1; }, 2)) << "it is not ready";
}

TEST_F(Hero, wastesNoSkillWhileABossIntroducesItself)
{
    enter();
    hero().Target = enemyAt({0, 0, 6});
    const Object &part = make(R"(<object active="false"/>)", &hero().object());
    hero().roleInfo->skill(0).effectPoints.emplace_back().effectShow = {part};
    hero().SetSkill(0, true);
    hero().SetSkill(1, true);
    combat::setGameState(GameState::Pause);
    ASSERT_TRUE(passUntil([&] { return part.isActive(); }, 1));
    ASSERT_TRUE(comesTo(Doing::Idle));
    EXPECT_TRUE(hero().roleInfo->skill(1).isReady());
    EXPECT_FALSE(part.isActive()) << "or it would not begin with the next cast";
}

TEST_F(Hero, castsNothingThatTheLastOneWasTold)
{
    lineUp({pim, 5002});
    enter();
    showControls();
    enemyAt({0, 0, 6});
    hero().enter<PlayerHurt>();
    MyJoystickManager::Instance->SetSkill(0);
    pass(0.04f);
    roster().choseRole(1);
    EXPECT_FALSE(comesTo(Doing::Skill, 1));
}

TEST_F(Hero, isKnockedBackUntilItsDragStopsIt)
{
    enter();
    hero().AddForce({0, 0, -30});
    hero().enter<PlayerHurt>();
    hero().animator->speed = 0.5f;
    ASSERT_TRUE(comesTo(Doing::Idle));
    EXPECT_NEAR(hero().position().z, -30 * 30 / (2 * hero().roleInfo->drag), 0.2);
}

TEST_F(Hero, revivesOnceAndThenHandsOverUntilTheFightIsLost)
{
    lineUp({pim, 5002});
    enter();
    Player &first = hero();
    first.PassiveSkills.push_back(revival());
    slay(first);
    ASSERT_TRUE(comesTo(Doing::Idle));
    EXPECT_TRUE(first.isControlled());
    EXPECT_EQ(lost(first), 0);

    slay(first);
    ASSERT_TRUE(passUntil([&] { return !first.isControlled(); }));
    slay(hero());
    pass(5);
    EXPECT_EQ(combat::gameState(), GameState::Fail);
    EXPECT_EQ(losses, 1);
}

TEST_F(Hero, hasItsLastingBuffsAgainAfterARevival)
{
    enter();
    SkillData lasting;
    lasting.ConditionID = 8;
    lasting.BuffID = 101;
    lasting.BuffRound = 60;
    hero().PassiveSkills = {revival(), lasting};
    hero().PassiveInit();
    ASSERT_TRUE(hero().IsHaveBuff(101));
    slay(hero());
    ASSERT_TRUE(comesTo(Doing::Idle));
    EXPECT_TRUE(hero().IsHaveBuff(101));
}

TEST_F(Hero, callsATeammateInForOneSkill)
{
    lineUp({pim, 5002});
    enter();
    enemyAt({0, 0, 6});
    Player &mate = *roster().roleList[1];
    mate.curSkills = {1011};
    hero().roleInfo->summonRadioCD = 31;
    hero().SetAttack();
    Draws::script({49});
    ASSERT_TRUE(passUntil([&] { return mate.isShown(); }, 0.2f));
    EXPECT_TRUE(passUntil([&] { return mate.stateType == Doing::Skill; }, 3));
    EXPECT_TRUE(passUntil([&] { return !mate.isShown(); }, 1.5f));
    EXPECT_FALSE(hero().roleInfo->haveSummon);

    Player &caller = hero();
    caller.roleInfo->haveSummon = true;
    roster().choseRole(1);
    EXPECT_FALSE(caller.roleInfo->haveSummon) << "or it would never call again";
}

TEST_F(Hero, aTeammateWhoTakesOverWhileItHelpsHasItsPassives)
{
    lineUp({pim, 5002});
    enter();
    Player &mate = *roster().roleList[1];
    SkillData passive;
    passive.ConditionID = 8;
    passive.BuffID = 101;
    mate.PassiveSkills = {passive};
    roster().summonAssistant(1);
    pass(0.1f);
    roster().choseRole(1, true);
    EXPECT_TRUE(mate.IsHaveBuff(passive.BuffID));
}

TEST_F(Hero, theGuardStagesResultIsAskedForOnce)
{
    enter();
    level().levelType = LevelType::LimitTime;
    level().templimit = 100;
    level().GameWin();
    pass(20);
    EXPECT_EQ(hero().stateType, Doing::Win);
    EXPECT_EQ(wins + losses, 1);
}

TEST_F(Hero, noEffectOfTheFightIsLeftInTheWinnersPicture)
{
    enter();
    const Object &effect = make(R"(<object><autoDestroy t="100"/></object>)");
    level().GameWin();
    EXPECT_TRUE(effect.isActive());
    ASSERT_TRUE(comesTo(Doing::Win));
    EXPECT_FALSE(effect.isActive());
}

TEST_F(Hero, staysDownWhenTheLastFoeFallsWithHim)
{
    enter();
    slay(hero());
    level().GameWin();
    pass(0.02f);
    EXPECT_EQ(hero().figure()->now().state, "Dead");
}

TEST_F(Hero, leapsFromTheFieldToTheWinnersPlace)
{
    enter();
    level().RoleFront = make(R"(<object position="20,0,5"/>)");
    const Object &seen = hero().animator->object();
    level().GameWin();
    ASSERT_TRUE(comesTo(Doing::Win));
    EXPECT_GT(distance(seen.position(), hero().position()), 15);
    pass(1);
    EXPECT_LT(distance(seen.position(), level().RoleFront->position()), 0.1f);
}

TEST_F(Hero, goesWhereThePlayerTaps)
{
    enter();
    const Enemy &foe = enemyAt({-20, 0, 15});
    PlayerManager::isClickMove = true;
    pass(2);
    tap({15, 0, 10});
    ASSERT_TRUE(comesTo(Doing::Idle));
    EXPECT_LT(distance(hero().position(), {15, 0, 10}), 2);

    make(R"(<object position="0,0,-20"><BoxCollider size="200,20,2"/></object>)").layer = Layer::OnlyWall;
    tap({15, 0, -28});
    pass(0.3f);
    EXPECT_EQ(hero().stateType, Doing::Run);
    EXPECT_TRUE(comesTo(Doing::Idle)) << "it would run on the spot";

    tap(foe.position() + Vec3(6, 0, 0)); // near enough
    ASSERT_TRUE(comesTo(Doing::Attack));
    EXPECT_EQ(hero().Target, &foe);
}

TEST_F(Hero, theStickHasADeadZoneARimAndOneHalfOfTheScreen)
{
    enter();
    JoyStick &stick = showControls();
    const auto at = [](float x, float y) { return Canvas::toScreen({-400 + x, -200 + y}); };
    finger(InputEvent::Kind::PointerDown, at(0, 0));
    ASSERT_TRUE(stick.isTouched);
    Pointer pointer;
    for (int degrees = 0; degrees < 360; ++degrees) {
        pointer.position =
            Vec2{-400, -200} + Vec2{std::cos(degrees * Radians), std::sin(degrees * Radians)} * 5;
        stick.OnDrag(pointer);
    }
    EXPECT_EQ(hero().stateType, Doing::Idle);

    finger(InputEvent::Kind::PointerMove, at(0, 100));
    EXPECT_EQ(stick.object().localPosition(), Vec3(0, 64, 0));
    finger(InputEvent::Kind::PointerMove, at(500, 0));
    pass(1);
    EXPECT_NEAR(hero().position().z, hero().roleInfo->mvoeSpeed, 4);
    EXPECT_NEAR(hero().position().x, 0, 1.5);
    finger(InputEvent::Kind::PointerUp, at(500, 0));
    EXPECT_EQ(hero().stateType, Doing::Idle);
}

TEST_F(Hero, goesOnWithItsComboAfterAStickThatWasLetGoInAPause)
{
    enter();
    showControls();
    enemyAt({0, 0, 6});
    hero().SetAttack();
    ASSERT_TRUE(comesTo(Doing::Attack));
    key(Key::D, true);
    pass(0.05f);
    ASSERT_TRUE(hero().willmove);
    combat::setGameState(GameState::Pause);
    key(Key::D, false);
    pass(0.1f);

    combat::setGameState(GameState::GameRun);
    pass(0.5f);
    hero().SetAttack();
    EXPECT_TRUE(passUntil([] { return hero().CurAttack == 1; }, 3));
}

TEST_F(Hero, keysWorkTheStickAndTheButtons)
{
    enter();
    showControls();
    const Enemy &foe = enemyAt({40, 0, 40});
    key(Key::W, true), key(Key::Right, true);
    pass(0.5f);
    key(Key::W, false), key(Key::Right, false);
    pass(0.1f);
    EXPECT_EQ(hero().stateType, Doing::Idle);
    EXPECT_NEAR(hero().position().x, 10, 1.5);
    EXPECT_NEAR(hero().position().z, 10, 1.5);

    key(Key::Digit2, true);
    pass(0.05f);
    EXPECT_EQ(hero().stateType, Doing::Skill);
    EXPECT_EQ(hero().CurSkill, 2);
    key(Key::J, true);
    EXPECT_TRUE(passUntil([&] { return lost(foe) > 0; }));

    MyJoystickManager::Instance->AttackUp(); // as a boss's introduction does
    combat::setGameState(GameState::Pause);
    pass(1);
    const float before = lost(foe);
    combat::setGameState(GameState::GameRun);
    EXPECT_TRUE(passUntil([&] { return lost(foe) > before; }, 5)) << "the key is still held";
}
