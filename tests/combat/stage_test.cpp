/*
 * Starts battle scenes and drives them in simulated time to see how fights are won, lost, handed
 * from hero to hero and carried into a next scene. A test first sets global state, such as the
 * line-up, waves or opponents, because play() and enter() build the scene from it. A function
 * given to play() adjusts the level for that start. After that pass() and passUntil() move time
 * on, while slay() and setPosition() force the events that a real fight would bring. Results are
 * read from the wins and losses counts, nextScene, the game state and the log.
 */
#include "combat/arena.h"
#include "combat/core/actors/box.h"
#include "combat/core/scene/area_manager.h"
#include "combat/core/scene/camera_manager.h"
#include "combat/core/scene/pvp_manager.h"
#include "combat/ports/battle_hud.h"
#include "data/save/m_player_prefs.h"
#include "data/stages/fight_setup.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "engine/core/draws.h"
#include "engine/core/resources.h"
#include "engine/core/time.h"
#include "engine/ui/event_system.h"
#include "engine/world/camera.h"
#include "engine/world/collider.h"
#include "framework/battle/resource_pool.h"
#include "framework/core/state.h"
#include "inventory/heroes/role_data_manager.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

namespace {
struct Stages : Arena {
    static size_t onField() { return level().LevelEnemys.size(); }
    static bool is(GameState state) { return combat::gameState() == state; }
    // Whoever comes falls at once.
    static bool slayAllUntil(const std::function<bool()> &holds)
    {
        return passUntil([&] {
            // The loop walks over a copy, because slay() takes its victim off LevelEnemys at once
            // and would upset an iteration over the list itself.
            for (const Ref<Enemy> &enemy : std::vector(level().LevelEnemys))
                if (enemy->state != EnemyStateType::Show && combat::isRunning())
                    slay(*enemy);
            return holds();
        });
    }
    // The stage goes on in a second scene.
    static void chainScenes()
    {
        // Call this before play(). The table row of map 1 is changed in place through the cast,
        // and CurrentLevel has to name that same row for the second scene to be found.
        HubState::CurrentLevel = 1;
        const auto map = std::const_pointer_cast<MapData>(MapDataManager::getMapData(1));
        map->Scene1 = "Plain";
        map->Scene2 = "PlainBoss";
    }
    static void setOpponents(const std::vector<int> &heroes)
    {
        // Slots are filled from 0 upwards, and slots past the end of the list keep what they had.
        // This has to happen before play(), which takes its opponents from here.
        for (size_t slot = 0; slot < heroes.size(); ++slot) {
            PVPEnemyData &opponent = PvpState::EnemyData[slot];
            opponent.roleData = RoleDataManager::CreateRole(heroes[slot], 1, 1);
            opponent.fightAttribute.HP = 500;
        }
    }
};

// What the player is shown.
struct Shown final : BattleHud {
    // Both flags start as the opposite of what a test hopes for, so an expectation can be met only
    // if the call really arrives.
    bool silenced = true, attacks = false;
    // Health is kept as a share of the maximum, for two slots. A slot of 2 or more makes at()
    // throw in UpdateRolesBlood.
    std::vector<float> health = {1, 1};
    std::vector<int> barred;

    Shown()
    {
        // The function holds a bare pointer to this object, so the destructor has to clear source
        // again, or later calls would reach a dead object. Calls made before a Shown exists are
        // not recorded.
        source = [this]() -> BattleHud & { return *this; };
    }
    ~Shown() { source = nullptr; }
    void OpenSilenceMask(bool isOpen) override { silenced = isOpen; }
    void showAttackButton(bool shown) override { attacks = shown; }
    void UpdateRolesBlood(int slot, float current, float maximum) override
    {
        health.at(size_t(slot)) = current / maximum;
    }
    void OpenHeroCDMask(int slot, float) override { barred.push_back(slot); }
};
} // namespace

TEST_F(Stages, aHeroOnItsOwnFightsThroughTheAreasToTheWin)
{
    // Area 1 gets two rows, first two enemies and then one, and area 2 gets a single pair.
    // setWaves() counts areas from 1, while curAreaIndex and areas count from 0.
    setWaves("Plain", 1, {{enemies(2)}, {enemies(1)}});
    setWaves("Plain", 2, {{enemies(2)}});
    // Without input the hero would stand still; with this on it fights and walks by itself, so the
    // test has nothing to press.
    PlayerManager::isAutomod = true;
    play("Plain");
    const Object &gate = *level().areas[0]->AreaDoor;
    EXPECT_TRUE(gate.isActive());

    ASSERT_TRUE(passUntil([] { return level().curAreaIndex == 1; }, 120));
    EXPECT_FALSE(gate.isActive());
    ASSERT_TRUE(passUntil([] { return is(GameState::Win); }, 120));
    // The win slows time to a tenth at first. The 20 seconds that follow must bring the normal
    // speed back and count the win just once.
    EXPECT_EQ(Time::scale, 0.1f);
    pass(20);
    EXPECT_EQ(Time::scale, 1);
    EXPECT_EQ(wins, 1);
    EXPECT_EQ(losses, 0);
}

TEST_F(Stages, wavesWaitForRoomAndForAnEmptyField)
{
    EnemyWave late = enemies(1);
    late.deley = 100;
    setWaves("Plain", 1, {{enemies(8), late}, {enemies(2)}});
    // With this off, six enemies fit on the field. Of the eight, six come at once and two wait;
    // after three deaths the sum is 6 - 3 + 2 = 5.
    GameManager::Instance().HightQulity = false;
    play("Plain", [] { level().EnemyAct = false; });
    pass(3);
    EXPECT_EQ(onField(), 6);

    const auto slaySome = [](size_t count) {
        // The front is taken again and again with no time passing in between, which works because
        // a slain enemy leaves the list at once. The pass afterwards gives the waiting ones time
        // to come.
        for (size_t i = 0; i < count; ++i)
            slay(*level().LevelEnemys.front());
        pass(3);
    };
    slaySome(3);
    EXPECT_EQ(onField(), 5) << "the last two of eight";
    slaySome(5);
    EXPECT_EQ(onField(), 1) << "an empty field cuts the delay short";
    // The row's last enemy is gone, so the second row with its two may begin. It may not start
    // earlier, while the delayed wave is still due.
    slaySome(1);
    EXPECT_EQ(onField(), 2);
}

TEST_F(Stages, aRowOfTwoBossesNeedsBothBeaten)
{
    setWaves("PlainBoss", 1, {{bosses(2)}});
    PlayerManager::isAutomod = true; // needs no press after the introduction
    play("PlainBoss", [] { level().EnemyAct = false; });
    ASSERT_TRUE(passUntil([] { return is(GameState::Pause); }));
    EXPECT_TRUE(level().bossCamera->isActive());
    ASSERT_TRUE(passUntil(combat::isRunning));
    // Switched off again, so that the hero does not beat the second boss by itself during the 15
    // seconds in which the stage must stay open.
    PlayerManager::ChangeAutoMod(false);

    slay(*level().LevelEnemys.front());
    pass(15);
    EXPECT_TRUE(combat::isRunning());
    slay(*level().LevelEnemys.front());
    // Long enough for both ways to a win to run their course: the pose after the last boss and the
    // check that finds the field empty. Together they must add one win.
    pass(30);
    EXPECT_EQ(wins, 1) << "the winner's pose and the idle field do not both pay";
}

TEST_F(Stages, aPressEndsTheIntroductionOnceItsCameraIsThrough)
{
    setWaves("PlainBoss", 1, {{bosses(1)}});
    play("PlainBoss", [] { level().EnemyAct = false; });
    ASSERT_TRUE(passUntil([] { return is(GameState::Pause); }));
    // The loop value is also the expected result. The first press comes while the camera is still
    // on its way and is ignored; five seconds later the same press lets the fight begin.
    for (const bool isThrough : {false, true}) {
        EventSystem::handle({.kind = InputEvent::Kind::PointerDown});
        pass(0.1f);
        EventSystem::handle({.kind = InputEvent::Kind::PointerUp});
        pass(5);
        EXPECT_EQ(combat::isRunning(), isThrough);
    }
}

TEST_F(Stages, whatIsMissingIsNamedAndTheStageStillEnds)
{
    // Each wave has one fault: an enemy without a model, a boss that does not exist, and a ground
    // point that the scene lacks. None of them may keep the stage from being won.
    EnemyWave noModel = enemies(2), noBoss = bosses(1), noPoint = enemies(1);
    noModel.enemy = "Nobody";
    noBoss.enemy = "NoBoss";
    noPoint.PointName = 7;
    setWaves("PlainBoss", 1, {{noModel, noBoss, noPoint}});
    play("PlainBoss");
    EXPECT_TRUE(slayAllUntil([&] { return wins == 1; }));
    // The last string belongs to number 2 of PlainBoss, for which no waves were set above. That
    // gap has to be reported as well.
    for (const char *missing : {"\"Nobody\"", "\"NoBoss\"", "groundPoint 7", "9000:PlainBoss:2"})
        EXPECT_THAT(log.text, HasSubstr(missing));
    log.text.clear();
}

TEST_F(Stages, anEmptyLineUpLoses)
{
    lineUp({});
    play("Plain");
    pass(1);
    EXPECT_EQ(losses, 1);
}

TEST_F(Stages, theGuardsTimeRunsOnlyWithTheGame)
{
    enter();
    level().levelType = LevelType::LimitTime;
    // Five seconds under Pause are more than the limit of two, yet use up nothing. The same five
    // seconds under GameRun exhaust it and lose the stage.
    level().templimit = 2;
    GameManager::Instance().gamestate = GameState::Pause;
    pass(5);
    EXPECT_EQ(losses, 0);
    GameManager::Instance().gamestate = GameState::GameRun;
    pass(5);
    EXPECT_EQ(losses, 1);
}

TEST_F(Stages, dropsAreDrawnByWeight)
{
    enter();
    // Before any drops are listed the answer is -1, which stands for no drop.
    EXPECT_EQ(level().getLevelDrop(), -1);
    level().bossDrops = {{1, 0}, {2, 3}, {3, 5}};
    // The weights 0, 3 and 5 add up to 8. Draws 0 to 2 fall to id 2 and draws 3 to 7 to id 3, so
    // both edges of each share are tried. Id 1 has no weight and is never hit, not even by a draw
    // of 0.
    for (const auto &[draw, id] : {std::pair{0, 2}, {2, 2}, {3, 3}, {7, 3}}) {
        Draws::script({float(draw)});
        EXPECT_EQ(level().getLevelDrop(), id) << draw;
    }
}

TEST_F(Stages, aFallenHeroHandsOverUntilAllHaveFallen)
{
    lineUp({pim, 5002});
    enter();
    Player &first = hero(), &second = *roster().roleList[1];
    EXPECT_FALSE(second.object().isActive());
    // Moved away from the starting point, so that the successor's position shows it came to where
    // the first one fell.
    first.object().setPosition({10, 0, 10});

    slay(first);
    ASSERT_TRUE(passUntil([&] { return &hero() == &second; }));
    EXPECT_LT(distance(second.position(), {10, 0, 10}), 1);
    roster().choseRole(0);
    EXPECT_EQ(&hero(), &second) << "the fallen cannot be chosen";

    slay(second);
    pass(10);
    EXPECT_EQ(losses, 1);

    // Reviving works even after the stage is lost: the game runs again, a hero is on the field,
    // and both heroes have their full health back.
    roster().Relive();
    pass(1);
    EXPECT_TRUE(combat::isRunning());
    EXPECT_TRUE(hero().isShown());
    EXPECT_EQ(lost(first) + lost(second), 0);
}

TEST_F(Stages, aBlastThatReachesAHeroInReserveIsShown)
{
    lineUp({pim, 5002});
    enter();
    const Shown portraits;
    Player &mate = *roster().roleList[1];
    // A quarter of the maximum is taken from a hero who is not on the field, so its portrait has
    // to fall from 1 to 0.75.
    mate.addHp(-mate.roleInfo->HP / 4);
    pass(0.05f);
    EXPECT_FLOAT_EQ(portraits.health[1], 0.75f);

    mate.PassiveSkills.emplace_back().ConditionID = 13; // its one revival
    // The first death uses up the revival, so the hero is whole again and its slot is not barred.
    // The second death is final, and barred must hold slot 1 exactly once.
    slay(mate);
    EXPECT_EQ(lost(mate), 0);
    EXPECT_FALSE(mate.isDead);
    slay(mate);
    EXPECT_EQ(portraits.barred, std::vector{1});
}

TEST_F(Stages, aHeroWhoFallsAsABossComesHandsOverAfterItsIntroduction)
{
    lineUp({pim, 5002});
    setWaves("PlainBoss", 1, {{bosses(1)}});
    play("PlainBoss", [] { level().EnemyAct = false; });
    ASSERT_TRUE(passUntil([] { return is(GameState::Pause); }));
    // Kept in a reference of its own, since hero() names somebody else once the next hero has
    // taken over.
    const Ref<Player> first = hero();
    slay(*first);
    // Ten seconds would do for a handover in a running game. Here it has to wait, because the
    // introduction still holds the game in Pause.
    pass(10);
    EXPECT_TRUE(is(GameState::Pause));
    PlayerManager::ChangeAutoMod(true); // needs no press
    EXPECT_TRUE(passUntil([&] { return combat::isRunning() && !first->isControlled(); }));
}

TEST_F(Stages, aChainedStageCarriesHeroAndWoundsIntoItsNextScene)
{
    chainScenes();
    lineUp({pim, 5002});
    setWaves("Plain", 1, {{enemies(1)}});
    play("Plain", [] { level().EnemyAct = false; });
    const Object &portal = *level().areas[1]->TransDoor;
    // The door opens once the waves are beaten. As a second scene follows, this must not count as
    // the end of the stage.
    ASSERT_TRUE(slayAllUntil([&] { return portal.isActive(); }));
    pass(1);
    EXPECT_TRUE(combat::isRunning()) << "a first scene is not won";

    // The second hero and an odd health value are picked so that neither can be mistaken for the
    // default of a fresh scene.
    roster().choseRole(1);
    hero().roleInfo->curHp = 77;
    hero().object().setPosition(portal.position());
    pass(0.2f);
    ASSERT_EQ(nextScene, "PlainBoss");

    // Walking into the door just sets nextScene; the test loads that scene itself. The carried
    // hero starts at birth point 0 although it is the second in the line-up.
    play(nextScene);
    EXPECT_EQ(level().levelType, LevelType::KillBoss);
    EXPECT_EQ(hero().roleInfo->RoleID, 5002);
    EXPECT_EQ(hero().roleInfo->curHp, 77);
    EXPECT_LT(distance(hero().position(), roster().birthPoint(0).position()), 1);
}

TEST_F(Stages, aHeroOfSeveralFormsGoesThroughTheDoorInThePresentOne)
{
    constexpr int kavro = 5025;
    ResourcePool::Instance().Roles.clear(); // the game's own figures
    chainScenes();
    lineUp({kavro});
    setWaves("Plain", 1, {{enemies(1)}});
    play("Plain", [] { level().EnemyAct = false; });
    const Object &portal = *level().areas[1]->TransDoor;
    ASSERT_TRUE(slayAllUntil([&] { return portal.isActive(); }));
    hero().roleInfo->curModel = 2;
    hero().object().setPosition(portal.position());
    pass(0.2f);
    play(nextScene);
    EXPECT_EQ(hero().roleInfo->curModel, 2);
    // The number of the form is not enough. The animator in use has to belong to form 2 as well,
    // or the hero would move as another form than the one noted.
    EXPECT_EQ(hero().animator, hero().roleInfo->allAnimators.at(2));
}

TEST_F(Stages, aDoorTakesNoFallenHero)
{
    chainScenes();
    setWaves("Plain", 1, {{enemies(1)}});
    play("Plain", [] { level().EnemyAct = false; });
    const Object &portal = *level().areas[1]->TransDoor;
    ASSERT_TRUE(slayAllUntil([&] { return portal.isActive(); }));
    slay(hero());
    // Standing in the open door takes a living hero on within 0.2 seconds. The fallen one stays
    // there for a whole second and nextScene remains empty.
    hero().object().setPosition(portal.position());
    pass(1);
    EXPECT_EQ(nextScene, "");
}

TEST_F(Stages, aChainedStageWithoutItsDoorEndsInItsFirstScene)
{
    HubState::CurrentLevel = 1;
    const auto map = std::const_pointer_cast<MapData>(MapDataManager::getMapData(1));
    // PlainSummons has no door, so the second scene cannot be reached and the stage has to be won
    // where it began.
    map->Scene1 = "PlainSummons";
    map->Scene2 = "Plain";
    play("PlainSummons");
    EXPECT_TRUE(passUntil([&] { return wins == 1; })) << "nor do the plans that it lacks hold it up";
    EXPECT_THAT(log.text, HasSubstr("no TransDoor"));
    log.text.clear();
}

TEST_F(Stages, opponentsComeOneAfterAnother)
{
    lineUp({pim, 5002});
    setOpponents({5003, 5004, 5005});
    play("PlainDuel", [] { level().EnemyAct = false; });
    EXPECT_FALSE(roster().roleList[1]->isShown());
    for (const Ref<Enemy> &opponent : PvPManager::Instance->roleList) {
        // Opponents must come in the order of roleList and one at a time. The win is checked
        // before each death, so it cannot come before the last one has fallen.
        ASSERT_TRUE(passUntil([&] { return onField() == 1 && level().LevelEnemys[0] == opponent; }));
        EXPECT_EQ(wins, 0);
        slay(*opponent);
    }
    EXPECT_TRUE(passUntil([&] { return wins == 1; }));
}

TEST_F(Stages, inATeamFightAllFightAndTheMarkerMoves)
{
    // Set beforehand, so that the 0 read after the start proves that the fight itself cleared it.
    MPlayerPrefs::SetInt("IsRelived", 1);
    lineUp({pim, 5002});
    setOpponents({5003, 5004});
    play("PlainDuel", [] { level().levelType = LevelType::MultiPvP; });
    EXPECT_EQ(MPlayerPrefs::GetInt("IsRelived"), 0);
    EXPECT_EQ(onField(), 2);

    Player &first = hero();
    // The reference is compared after the switch: the same marker object has to move to the new
    // hero. The one left behind stays on the field and fights by itself.
    const Ref<Object> marker = first.MultiPvpTag;
    roster().choseRole(1);
    EXPECT_TRUE(first.isShown() && first.automatic);
    EXPECT_FALSE(hero().automatic);
    EXPECT_EQ(hero().MultiPvpTag, marker);

    slay(first);
    roster().choseRole(0);
    EXPECT_FALSE(first.isControlled()) << "there would be nobody to steer";
}

TEST_F(Stages, theNextHeroHasTheButtonsThatTheLastHadLost)
{
    for (const LevelType type : {LevelType::PVP, LevelType::MultiPvP}) {
        lineUp({pim, 5002});
        setOpponents({5003, 5004});
        // The round before ended with the second hero chosen. Starting from slot 0 again makes
        // choseRole(1) a real change in both rounds.
        PlayerManager::RoleID = 0;
        play("PlainDuel", [=] { level().levelType = type; });
        const Shown buttons;
        // The assignment runs from right to left: isRobot becomes true, and silenttime takes the
        // same value, which is 1 as a number.
        hero().silenttime = hero().isRobot = true;
        roster().choseRole(1);
        EXPECT_FALSE(buttons.silenced);
        EXPECT_TRUE(buttons.attacks);
    }
}

TEST_F(Stages, theGuestIsShownAndTheFightGoesOn)
{
    enter();
    BattleHud::DisorderlyRole = RoleDataManager::CreateRole(5003, 1, 1);
    // The game is halted by hand and the guest's entrance has to start it again, after more than
    // 0.9 seconds and within 1.3.
    GameManager::Instance().gamestate = GameState::Pause;
    roster().CreatRandomRole();
    pass(0.9f);
    EXPECT_FALSE(combat::isRunning());
    pass(0.4f);
    EXPECT_TRUE(combat::isRunning());
    EXPECT_TRUE(roster().curRadomRole->isShown());
}

TEST_F(Stages, aTrialHeroTakesTheField)
{
    HubState::CurrentLevel = 6;
    enter();
    Player &before = hero();
    // The line-up changes after the scene has begun, so the new hero is not in it until the next
    // call brings it in.
    lineUp({5003});
    HeroTrialState::function_1();
    pass(3);
    EXPECT_FALSE(before.isShown());
    EXPECT_EQ(hero().roleInfo->RoleID, 5003);
}

TEST_F(Stages, aCrateBurstsOnceAndItsCoinsFlyToTheHero)
{
    enter();
    Object &crate = *Resources::make("scenes/battle/Crate");
    crate.setPosition({0, 0, 10});
    Box &box = *crate.get<Box>();
    // However hard, the first blow leaves the crate standing and listed in boxs. Of the two light
    // ones that follow, one bursts it, and the coins must not be paid twice.
    box.ReceiveAttack(1e6f);
    EXPECT_EQ(level().boxs.size(), 1);
    hero().Target = box;
    box.ReceiveAttack(1);
    box.ReceiveAttack(1);
    EXPECT_FALSE(hero().Target);
    pass(5);
    EXPECT_EQ(PlayerManager::coins, 6);
}

TEST_F(Stages, aCupHealsThreeTenths)
{
    enter();
    // Nearly empty, so that the healing is not cut off at the maximum. With a maximum of 1000 the
    // result would be 1 + 300 = 301.
    hero().roleInfo->curHp = 1;
    Resources::make("cup");
    hero().object().setPosition({0, 0, 8});
    pass(5);
    EXPECT_FLOAT_EQ(hero().roleInfo->curHp, 1 + hero().roleInfo->HP * 0.3f);
}

TEST_F(Stages, thoseWhoOverlapStepApart)
{
    enter();
    const Enemy &enemy = enemyAt({0, 0, 1});
    pass(1);
    EXPECT_GE(distance(hero().position(), enemy.position()), 5);
}

TEST_F(Stages, theCameraFollowsUnlessItShakes)
{
    enter();
    CameraManager &camera = *CameraManager::getInstance();
    camera.Shark(1, {1, 1, 0}, 10);
    // The hero moves 30 away while the shake is on. After 0.9 seconds the camera has not followed
    // by even 1, and four seconds later it has caught up.
    hero().object().setPosition({30, 0, 0});
    pass(0.9f);
    EXPECT_LT(camera.object().position().x, 1);
    pass(4);
    EXPECT_NEAR(camera.object().position().x, 30, 0.1f);

    camera.SceneEffect(false, true, nullptr);
    EXPECT_FALSE(Camera::main());
    camera.SceneEffectClose();
    EXPECT_TRUE(Camera::main());
}

TEST_F(Stages, thePoolLoadsTheActorsOfAFightAhead)
{
    ResourcePool &pool = ResourcePool::Instance();
    // Emptied first, so that what is found below was loaded by init() and RoleInit(). Loading
    // takes some frames, hence the pass.
    pool.restPool();
    RoleDataManager::Instance().fightRoleList[0]->RoleModel = "Plain";
    pool.init();
    pool.RoleInit();
    pass(5);
    EXPECT_TRUE(pool.Roles["Plain"]);
    EXPECT_TRUE(pool.find("Yan")->Obj) << "an effect of its skill";
    // The pool knows the coin but has not loaded its object, as nothing in this fight's
    // preparation asked for it.
    EXPECT_FALSE(pool.find("Coin")->Obj);
}

TEST_F(Stages, aHeroWhoFallsAsTheGuardsTimeEndsDoesNotEndItAgain)
{
    lineUp({pim, 5002});
    enter();
    level().levelType = LevelType::LimitTime;
    // The limit ends right after the hero falls, while a second hero could still take over. Two
    // endings meet here, and the stage may be lost just once.
    level().templimit = 0.1f;
    slay(hero());
    pass(5);
    EXPECT_EQ(losses, 1);
}

TEST_F(Stages, aDuelThatIsLostStaysLostWhenTheLastOpponentFallsToo)
{
    setOpponents({5003});
    play("PlainDuel", [] { level().EnemyAct = false; });
    slay(hero());
    // Short enough for the opponent to fall while the loss is still being settled. The later death
    // must not turn it into a win.
    pass(0.2f);
    slay(*PvPManager::PvpRole);
    pass(10);
    EXPECT_EQ(losses, 1);
    EXPECT_EQ(wins, 0);
}

TEST_F(Stages, theNextOpponentStandsWhereTheLastFellAndFightsOn)
{
    setOpponents({5003, 5004});
    play("PlainDuel", [] { level().EnemyAct = false; });
    Enemy &first = *PvPManager::PvpRole, &second = *PvPManager::Instance->roleList[1];
    const Vec3 heroStood = hero().position(), place = heroStood + Vec3(0, 0, 8);
    // The first opponent falls 8 in front of the hero, a place that the second could not hit by
    // chance.
    first.object().setPosition(place);
    slay(first);
    ASSERT_TRUE(passUntil([&] { return second.isShown(); }));
    EXPECT_LT(distance(second.position(), place), 0.5f);
    EXPECT_GT(second.invincible, 0.9f);
    EXPECT_EQ(second.roleInfo->curHp, 150);
    EXPECT_TRUE(second.bossGuanghuan);
    pass(0.3f);
    // The newcomer stands on the far side in z, so being thrown back means a smaller z, by more
    // than 3 within 0.3 seconds.
    EXPECT_LT(hero().position().z, heroStood.z - 3) << "thrown back";

    // Enemies were kept idle until the positions had been measured. The wide view radius lets this
    // one notice the hero wherever the throw has left it.
    level().EnemyAct = true;
    second.roleInfo->viewRadius = 100;
    EXPECT_TRUE(passUntil([] { return lost(hero()) > 0; }));
}

TEST_F(Stages, theGuestFightsNearTheControlledHeroAndFollows)
{
    enter();
    BattleHud::DisorderlyRole = RoleDataManager::CreateRole(5003, 1, 1);
    roster().RandomRoleEnter(false);
    Player &guest = *roster().curRadomRole;
    // The enemy stands 45 from the hero and is left alone. With the hero at 20 the gap is 25, and
    // the guest attacks.
    Enemy &far = enemyAt({0, 0, 45});
    pass(3);
    EXPECT_EQ(lost(far), 0);

    hero().object().setPosition({0, 0, 20});
    ASSERT_TRUE(passUntil([&] { return lost(far) > 0; }));
    // The enemy turns on the controlled hero although the guest hit it, and the guest itself loses
    // no health when struck.
    EXPECT_EQ(far.Target, &hero());
    guest.ReceiveAttack({.force = {}, .damage = 10}, nullptr);
    EXPECT_EQ(lost(guest), 0);

    slay(far);
    hero().object().setPosition({0, 0, -40});
    EXPECT_TRUE(passUntil([&] { return distance(guest.position(), hero().position()) < 10; }));
}

TEST_F(Stages, triggersAnswerHeroesAlone)
{
    setWaves("Plain", 1, {{enemies(1)}});
    enter();
    level().curArea = level().areas[0];
    // Two triggers share one spot: AreaTrg starts the waves of curArea and then switches itself
    // off, and CheckCollider lights the mark while a hero is inside.
    const Object &trigger = make(R"(<object position="0,2,-30">
        <SphereCollider isTrigger="true" radius="8"/><AreaTrg/></object>)");
    make(
        R"(<object position="0,2,-30"><SphereCollider isTrigger="true" radius="8"/><CheckCollider/></object>)");
    Object &mark = *hero().object().child(0);
    mark.setActive(false);
    // The enemy is slain on arrival, so the field is empty again and the later count of one can
    // come only from the trigger.
    slay(enemyAt({0, 0, -30}));
    pass(0.5f);
    EXPECT_TRUE(trigger.isActive());
    EXPECT_EQ(onField(), 0);

    hero().object().setPosition({0, 0, -30});
    pass(0.5f);
    EXPECT_FALSE(trigger.isActive());
    EXPECT_EQ(onField(), 1);
    EXPECT_TRUE(mark.isActive());
    // A distance of 30 is well outside the radius of 8, so the mark has to go out.
    hero().object().setPosition({30, 0, -30});
    pass(0.1f);
    EXPECT_FALSE(mark.isActive());
}

TEST_F(Stages, aBossThatLeftWithoutDyingHoldsTheStageForTenSeconds)
{
    enter();
    level().levelType = LevelType::KillBoss;
    level().bossCout = 1;
    level().CtEnd = true;
    pass(9.8f);
    EXPECT_EQ(wins, 0);
    GameManager::Instance().gamestate = GameState::Fail; // the last hero fell meanwhile
    // The ten seconds run out during this wait, but a lost stage pays no win. Once the game runs
    // again, 0.1 seconds are enough for it.
    pass(5);
    EXPECT_EQ(wins, 0);
    GameManager::Instance().gamestate = GameState::GameRun;
    pass(0.1f);
    EXPECT_EQ(wins, 1);
}
