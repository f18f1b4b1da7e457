// The stages and enemies that the game ships.
#include "combat/arena.h"
#include "combat/core/scene/area_manager.h"
#include "combat/core/scene/placing.h"
#include "combat/core/scene/pvp_manager.h"
#include "combat/core/scene/summon_manager.h"
#include "combat/props/landscape.h"
#include "data/stages/fight_setup.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "engine/core/resources.h"
#include "engine/world/animator.h"
#include "engine/world/camera.h"
#include "engine/world/collider.h"
#include "engine/world/navigation.h"
#include "engine/world/renderer.h"
#include "engine/world/sight.h"
#include "framework/battle/resource_pool.h"
#include "framework/core/state.h"
#include "inventory/heroes/role_data_manager.h"

#include <gmock/gmock.h>

namespace {
struct ShippedStages : Arena {
    ShippedStages() { ResourcePool::Instance().Roles.clear(); } // the real heroes
    void TearDown() override
    {
        Arena::TearDown();
        for (const char *fault : {"rror", "is no ", "has no ", "no sound"})
            EXPECT_THAT(log.text, testing::Not(testing::HasSubstr(fault)));
    }

    static std::vector<std::string> choose(int map)
    {
        const bool isElite = map > 1000 && map < 1100;
        HubState::tollgateMode = TOLLGATE_MODE(isElite);
        HubState::CurrentLevel = isElite ? map - 1000 : map;
        const auto named = MapDataManager::getMapData(HubState::CurrentLevel)->Scenes();
        return {named.begin(), std::ranges::find(named, "0")};
    }
    static void lineUpOf(const std::vector<int> &heroes, int quality, int heroLevel)
    {
        RoleDataManager &roles = RoleDataManager::Instance();
        for (const int id : heroes)
            if (!roles.IsOwnRole(id))
                roles.RoleActivation(id, heroLevel, quality);
        lineUp(heroes);
    }
    // The automatic fight through all scenes of a map. Tells whether it was won.
    bool fightThrough(int map)
    {
        for (const std::string &scene : choose(map)) {
            nextScene.clear();
            PlayerManager::isAutomod = true;
            play(scene);
            passUntil([&] { return wins || losses || !nextScene.empty(); }, 240);
        }
        return wins == 1;
    }

    static void expectPointsAndModels(const AreaManager &area)
    {
        EXPECT_FALSE(area.EnemyWaves.empty());
        for (const AllWaves &wave : area.EnemyWaves)
            for (const EnemyWave &entry : wave.waves) {
                EXPECT_TRUE(Resources::has((entry.isBoss ? "Roles/" : "Enemy/") + entry.enemy))
                    << entry.enemy;
                const Object &points = entry.isBoss ? *area.object().find("bossPoint")
                                                    : *area.groundPoint.at(size_t(entry.PointName));
                for (const Object *point : points.children())
                    EXPECT_TRUE(Scene::find<Landscape>()->isWalkable(point->position(), -2))
                        << area.name() << ' ' << points.name() << point->name();
            }
    }
    // Warnings lie at the foot of who strikes, or where something will land.
    static void expectMarksOnAllGround()
    {
        constexpr float grass = -0.3f;
        const CharacterController standing;
        for (const Solid *solid : Scene::findAll<Solid>()) {
            const float top = solid->object().position().y + solid->size.y / 2;
            if (solid->object().name() != "Slab" || top < grass + 0.01f)
                continue;
            for (const float mark : {0.f, standing.skinWidth})
                EXPECT_LT(std::abs(top - mark), Sight::Mark::LevelWithin - 0.01f);
        }
    }
    static void expectPlans()
    {
        const auto boss = RoleDataManager::FindRole(level().areas.back()->EnemyWaves.back().waves[0].ID);
        const RoleInfo &model = *actorTemplate(boss->RoleModel)->get<RoleInfo>();
        EXPECT_FALSE(level().BossAI->AI.Aidatas.empty());
        for (const auto &step : level().BossAI->AI.Aidatas)
            for (const int id : step->skills)
                EXPECT_TRUE(std::ranges::count(boss->SkillBox, id) ||
                            std::ranges::count(model.skills, id, &Skill::skillId))
                    << id;
        EXPECT_FALSE(SummonManager::Instance->levelsm.summon.num.empty());
        for (const SummonT &phase : SummonManager::Instance->levelsm.summon.num)
            for (const SummonTs &summon : phase.smTs) {
                EXPECT_TRUE(Resources::pattern("Prefab/" + summon.prefab));
                for (const SummonWave &wave : summon.waves)
                    EXPECT_LT(size_t(wave.Point), SummonManager::Instance->AllPoints.size());
            }
    }
};
} // namespace

TEST_F(ShippedStages, everyMapHasItsScenesWavesPointsAndPlans)
{
    GameManager::Instance().isLoading = true; // nobody enters
    for (const auto &[id, row] : DataManager::MapDatas) {
        const std::vector<std::string> scenes = choose(id);
        for (const std::string &scene : scenes) {
            SCOPED_TRACE(std::to_string(id) + ' ' + scene);
            const auto loading = Scene::load(scene);
            ASSERT_TRUE(passUntil([&] { return loading->done; }));
            pass(0.02f);
            EXPECT_EQ(level().levelType == LevelType::JumpToScene, scene != scenes.back());
            EXPECT_EQ(level().bossCout > 0, scene == scenes.back());
            expectMarksOnAllGround();
            for (const Ref<AreaManager> &area : level().areas)
                expectPointsAndModels(*area);
            if (level().isSpeciaBoss)
                expectPlans();
        }
    }
}

TEST_F(ShippedStages, gatesAndWallsLeaveOnlyTheWayFromAreaToArea)
{
    play(choose(3)[0]);
    std::vector<Vec3> way;
    const auto leadsTo = [&](Vec3 goal) { return Navigation::path({}, goal, way) == PathKind::Complete; };
    EXPECT_FALSE(leadsTo(level().areas[1]->object().position()));
    level().NextArea();
    EXPECT_TRUE(leadsTo(level().areas[1]->object().position()));
    EXPECT_FALSE(leadsTo(level().areas[2]->object().position()));
    EXPECT_FALSE(leadsTo({0, 0, 60})); // the sea
    pass(0.1f);
    const Object &arrow = *Scene::find("Arrow");
    EXPECT_GT(dot(arrow.forward(), normalized(level().areas[1]->object().position())), 0.7f);
}

TEST_F(ShippedStages, whoStandsBesideABridgeIsShownAcross)
{
    play(choose(41)[0]);
    level().NextArea();
    hero().object().setPosition({12, 0, 23}); // the way begins with a step to the left
    pass(0.1f);
    EXPECT_GT(Scene::find("Arrow")->forward().z, 0.7f);
}

TEST_F(ShippedStages, whoGetsBehindAWallIsBroughtBack)
{
    play(choose(3).front());
    ASSERT_TRUE(passUntil([] { return !level().LevelEnemys.empty(); }));
    RoleInfo &twin = placeActor(*actorTemplate("Pim"), hero().position(), {});
    twin.isClone = true;
    twin.roleType = EnumRoleType::Player;
    twin.Init();
    roster().clones = {twin.get<Player>()};
    for (Object *fighter : {&hero().object(), &level().LevelEnemys[0]->object(), &twin.object()}) {
        fighter->setPosition({0, 0, 60}); // the sea
        pass(0.1f);
        EXPECT_TRUE(Scene::find<Landscape>()->isWalkable(fighter->position())) << fighter->name();
    }
}

TEST_F(ShippedStages, aBossFightStaysInItsYard)
{
    PlayerManager::isAutomod = true; // the introduction ends by itself
    play(choose(2).front());
    while (level().curArea != level().areas.back())
        level().NextArea();
    hero().roleInfo->HP = hero().roleInfo->curHp = 1e6f;
    const Vec3 yard = level().curArea->object().position(),
               before = level().areas.front()->object().position();
    hero().object().setPosition(yard);
    const Ref<Object> bars = Scene::find<Landscape>()->object().find("Land/Bars");
    EXPECT_FALSE(bars->isShown());
    ASSERT_TRUE(passUntil([&] {
        for (const Ref<Enemy> &enemy : std::vector(level().LevelEnemys))
            if (!enemy->isBoss())
                slay(*enemy);
        return bars->isShown();
    }));
    hero().object().setPosition(before);
    pass(0.1f);
    EXPECT_LT(distance(hero().position(), yard), 45);
}

TEST_F(ShippedStages, aBossIsAloneInTheCardThatIntroducesHim)
{
    constexpr int guardBuff = 6;
    play(choose(2).front());
    level().bossCout = 2;
    Enemy &fallen = enemyAt({0, 0, 20}, EnumRoleType::Boss);
    slay(fallen);
    hero().addBuffToList(Buff(guardBuff, 5));
    pass(0.1f);
    Object &coin = Resources::pattern("Prefab/Coin")->copy();
    const Camera &eye = *level().bossCamera->getBelow<Camera>(true);
    for (Object *other : {&fallen.object(), &coin, &hero().object(), hero().showDir.get()})
        for (const Renderer *part : other->getAllBelow<Renderer>())
            EXPECT_FALSE(eye.mask >> part->object().layer & 1)
                << other->name() << ' ' << part->object().name();
}

TEST_F(ShippedStages, everyEnemyHurtsAndUsesItsSkills)
{
    for (const auto &row : DataManager::Enemies) {
        SCOPED_TRACE(row->RoleModel);
        setWaves("Plain", 1, {{{.enemy = row->RoleModel, .count = 1, .Slv = 1, .ID = row->RoleID}}});
        setWaves("Plain", 2, {});
        play("Plain");
        hero().roleInfo->HP = hero().roleInfo->curHp = 1e6f;
        ASSERT_TRUE(passUntil([] { return !level().LevelEnemys.empty(); }));
        const Enemy &enemy = *level().LevelEnemys[0];
        EXPECT_TRUE(enemy.roleInfo->skills.empty() ||
                    passUntil([&] { return enemy.state == EnemyStateType::Skill; }));
        EXPECT_TRUE(passUntil([] { return lost(hero()) > 0; }));
        pass(3);
    }
}

TEST_F(ShippedStages, aBossRagesWhenItIsWeak)
{
    setWaves("Plain", 1, {{{.enemy = "Pim", .count = 1, .Slv = 1, .ID = 15201, .isBoss = true}}});
    setWaves("Plain", 2, {});
    PlayerManager::isAutomod = true;
    play("Plain");
    ASSERT_TRUE(passUntil([] { return !level().LevelEnemys.empty(); }));
    const Ref<Enemy> boss = level().LevelEnemys[0];
    constexpr int blaze = 16;
    EXPECT_TRUE(passUntil([&] { return boss->IsHaveBuff(blaze); }, 60));
    EXPECT_LT(boss->roleInfo->curHp, boss->roleInfo->HP * 0.4f);
}

TEST_F(ShippedStages, whoComesToABossFindsTheHeroesFarFromTheArena)
{
    setWaves("Plain", 1,
             {{{.enemy = "Pim", .count = 1, .Slv = 1, .ID = 15201, .isBoss = true},
               {.enemy = "helpers/Moth", .count = 1, .Slv = 1, .ID = 301}}});
    setWaves("Plain", 2, {});
    play("Plain");
    ASSERT_TRUE(passUntil([] { return level().LevelEnemys.size() == 2; }));
    hero().object().setPosition({0, 0, -70});
    const Enemy &moth = *level().LevelEnemys[1];
    EXPECT_TRUE(passUntil([&] { return moth.state == EnemyStateType::Run; }, 5));
}

TEST_F(ShippedStages, aNewPlayerWinsTheFirstStage)
{
    lineUpOf({pim}, 1, 1);
    EXPECT_TRUE(fightThrough(1));
}

TEST_F(ShippedStages, aChainedStageWithASpecialBossIsWonByAStrongTeam)
{
    lineUpOf({5002, 5003, 5004}, 3, 26);
    EXPECT_TRUE(fightThrough(18));
}

TEST_F(ShippedStages, duelsHaveRoomForBothTeams)
{
    for (const char *scene : {"PVP", "MultiPVP"}) {
        PvpState::EnemyData[0].roleData = RoleDataManager::CreateRole(5002, 1, 1);
        PvpState::EnemyData[0].fightAttribute.HP = 500;
        play(scene);
        for (const auto &points : {PvPManager::Instance->points, PvPManager::Instance->escapPoints})
            for (const Ref<Object> &point : points)
                EXPECT_TRUE(Scene::find<Landscape>()->isWalkable(point->position(), -2)) << point->name();
    }
}
