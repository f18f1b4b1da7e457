// A stage of the story with its HUD: three heroes who fight by themselves, 30 enemies and 100 projectiles.
// SEED=NUMBER plays another such fight.
#include "bench.h"

#include "combat/core/actors/enemy.h"
#include "combat/core/actors/player.h"
#include "combat/core/actors/role_info.h"
#include "combat/core/rules/archer_bullet.h"
#include "combat/core/rules/fight.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/player_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/draws.h"
#include "engine/core/loop.h"
#include "engine/stage/stage.h"
#include "engine/steps/steps.h"
#include "engine/text/numbers.h"
#include "engine/world/camera.h"
#include "framework/battle/resource_pool.h"
#include "framework/battle/template_source.h"

#include <cstdlib>

namespace {
// Keeps the field full: nobody falls, and each projectile that ends or leaves the picture is replaced.
class Crowd {
public:
    // All places start empty; the first refill fills them. With `times` at 4 there are 400 shots
    // and at least 120 enemies.
    explicit Crowd(size_t times) : shots(100 * times)
    {
        for (const char *step : {"menu", "enter 3", "within 30 shown FightPanel", "wait 4"})
            Steps::play(step);
        const char *seed = std::getenv("SEED");
        // Seeded before the crowd draws its first place. Without SEED it is 1, so runs can be
        // compared.
        Draws::seed(seed ? std::atoi(seed) : 1);
        PlayerManager::ChangeAutoMod(true);
        // The kinds take turns. The list of the level is what is counted, so enemies that the
        // stage brought itself count towards the 30.
        for (size_t kind = 0; enemies().size() < 30 * times; ++kind)
            addEnemy(*DataManager::Enemies[kind % DataManager::Enemies.size()]);
        for (int frame = 0; frame < 120; ++frame) // their entrance
            refill(), Steps::runFrames(1);
    }

    // Has to run before each frame, and is passed as `prepare` so that its cost stays out of the
    // figures. A fight that has ended throws, as its frames would no longer measure a full field.
    void refill()
    {
        if (!combat::isRunning())
            throw StepFailed("the fight has stopped");
        PlayerManager &team = *PlayerManager::Instance;
        for (size_t slot = 0; slot < team.roleList.size(); ++slot) {
            if (!team.roleList[slot]->isShown()) // the other two come for one skill at a time
                team.summonAssistant(int(slot));
            keepFighting(*team.roleList[slot]);
        }
        for (const Ref<Enemy> &enemy : enemies())
            keepFighting(*enemy);
        for (size_t i = 0; i < shots.size(); ++i) {
            // A shot keeps its place only while it is shown and in view. One that flew out is
            // still shown, so it is hidden before its place is given up.
            if (shots[i] && shots[i]->isShown() && isInView(*shots[i]))
                continue;
            combat::show(shots[i], false);
            shots[i] = nullptr;
        }
        // The enemies shoot in turn: with 30 of them, place 31 goes to enemy 1. The remainder
        // needs at least one enemy.
        for (size_t i = 0; i < shots.size(); ++i)
            if (!shots[i])
                shots[i] = shoot(*enemies()[i % enemies().size()]);
    }

private:
    static std::vector<Ref<Enemy>> &enemies() { return LevelManger::Instance->LevelEnemys; }
    static Vec3 anyPlace() { return combat::anyPlaceNear(PlayerManager::curPlayer->object().position(), 20); }
    static bool isInView(const Object &object)
    {
        // The viewport runs from 0 to 1 both ways; a point exactly on the edge counts as outside.
        const Vec2 at = Camera::main()->toViewport(object.position());
        return at.x > 0 && at.x < 1 && at.y > 0 && at.y < 1;
    }

    static void addEnemy(const auto &row)
    {
        const Ref<Object> pattern = TemplateSource::Enemy.load(row.RoleModel);
        RoleInfo &info =
            *ResourcePool::Instance().Spawn(pattern, anyPlace(), {}, PoolType::Enemy)->get<RoleInfo>();
        info.roleType = EnumRoleType::Enemy;
        info.RoleID = row.RoleID;
        info.level = info.slv = 1;
        info.Init();
        // Each new enemy costs a frame of fighting, so those already there are topped up at once
        // and last until the field is full.
        Steps::runFrames(1);
        for (const Ref<Enemy> &enemy : enemies())
            keepFighting(*enemy);
    }
    static void keepFighting(RoleBase &actor)
    {
        // Health goes back to 8 million of 10 million before each frame, so only a loss of that
        // size within one frame could fell anybody. Whoever has left the view is brought back near
        // the current hero.
        actor.roleInfo->HP = 1e7f, actor.roleInfo->curHp = 8e6f;
        if (!isInView(actor.object()))
            actor.object().setPosition(anyPlace());
    }
    static Object *shoot(Enemy &archer)
    {
        // Place and direction are both drawn at random, so the seed decides them too. The damage
        // of 10 is nothing beside the health that keepFighting restores.
        Object *shot =
            combat::spawn("FoeShot", anyPlace() + Vec3(0, 4, 0), Quat::euler({0, Draws::between(0, 360), 0}));
        ArcherBullet::of(shot)->BulletInit(AttackParam{.force = {}, .damage = 10}, &archer, nullptr, {},
                                           nullptr);
        return shot;
    }

    // Of fixed length after construction; an empty reference marks a place that refill has to
    // fill.
    std::vector<Ref<Object>> shots;
};
} // namespace

static void fightLogic(const char *name, size_t times)
{
    // No Screen or Stage is made here, so the figure is that of Loop::frame alone.
    playAsVeteran([&] {
        Crowd crowd(times);
        reportFrames(
            name, [] { Loop::frame(1.f / 60); }, [&] { crowd.refill(); });
    });
}

// PICTURE=FILE keeps the last frame.
static void fightFrame(int height)
{
    keepToTwoCores();
    playAsVeteran([&] {
        Crowd crowd(1);
        // The width follows from 16:9: 1080 gives 1920, and 2160 gives 3840.
        Screen screen(height * 16 / 9, height);
        Stage stage(screen);
        reportFrames(
            "fight_frame_" + toText(height), [&] { stage.frame(); }, [&] { crowd.refill(); });
        // Saved after the measuring, so that writing the file is not counted.
        if (const char *file = std::getenv("PICTURE"))
            screen.picture().save(file);
    });
}

static const Workload fights[] = {{"fight_logic", [] { fightLogic("fight_logic", 1); }},
                                  {"fight_logic_x4", [] { fightLogic("fight_logic_x4", 4); }},
                                  {"fight_frame_1080", [] { fightFrame(1080); }},
                                  {"fight_frame_2160", [] { fightFrame(2160); }}};
