/*
 * Sends the table's waves of enemies and bosses into one area of a battle scene. On creation the
 * area works out its number and loads its waves; once armed, each frame takes one step: wait,
 * spawn an entry, move to the next wave, or report the area as done. The count of living enemies
 * in the level drives it, since a wave begins on an empty field and a full one holds back the rest
 * of an entry.
 */
#include "combat/core/scene/area_manager.h"

#include "combat/core/actors/enemy.h"
#include "combat/core/rules/fight.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/placing.h"
#include "combat/core/scene/player_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "framework/battle/resource_pool.h"
#include "framework/battle/template_source.h"
#include "framework/core/state.h"
#include "inventory/heroes/rows.h"

#include <algorithm>
#include <fmt/format.h>

COMPONENT(AreaManager)

void AreaManager::created()
{
    const auto &areas = LevelManger::Instance->areas;
    // The number is the place in the level's list plus 1, so that list has to be complete before
    // this runs. loadWaves needs the number for its key.
    area = int(std::find(areas.begin(), areas.end(), this) - areas.begin()) + 1;
    maxEnemyCount = GameManager::Instance().HightQulity ? 10 : 6;
    bossPoint = object().find("bossPoint");
    loadWaves();
}

std::string AreaManager::waveKey() const
{
    const int stage = HubState::CurrentLevel;
    const bool isElite = HubState::tollgateMode == TOLLGATE_MODE::精英 && stage >= 1 && stage <= 99;
    // Elite stages 1 to 99 are stored 1000 higher: elite stage 12 in scene S, area 2, gives
    // "1012:S:2". Outside that range the stage stays as it is.
    return fmt::format("{}:{}:{}", isElite ? stage + 1000 : stage, Scene::name(), area);
}

// A boss who cannot come is not waited for.
void AreaManager::loadWaves()
{
    const auto &table = ConfigData::Instance().SceneInfoData;
    const auto found = table.find(waveKey());
    // Without waves the list stays empty, so once armed the area counts as done as soon as the
    // field is empty.
    if (found == table.end())
        return Log::error("sceneInfo has no waves for " + waveKey());
    EnemyWaves = found->second;
    for (AllWaves &wave : EnemyWaves) {
        std::erase_if(wave.waves,
                      [](const EnemyWave &entry) { return entry.isBoss && !actorTemplate(entry.enemy); });
        for (const EnemyWave &entry : wave.waves)
            if (entry.isBoss)
                LevelManger::Instance->bossCout += entry.count;
    }
}

void AreaManager::frame()
{
    LevelManger &level = *LevelManger::Instance;
    if (!isCreat || (!combat::isRunning() && level.levelType != LevelType::Guide))
        return;
    const bool isFieldEmpty = level.LevelEnemys.empty();
    // Once set, this holds until the wave's last entry is out, so later entries of a wave come by
    // their delay even while enemies stand.
    cancreat |= isFieldEmpty;
    if (!cancreat)
        return;

    if (curwave >= EnemyWaves.size()) {
        // Disarmed first, so that the area is reported only once.
        isCreat = false;
        level.NextArea();
    } else if (curwaveindex >= EnemyWaves[curwave].waves.size()) {
        curwaveindex = 0;
        // The next wave has to wait for an empty field again.
        cancreat = false;
        ++curwave;
    } else if (const EnemyWave &entry = EnemyWaves[curwave].waves[curwaveindex]; temptime >= entry.deley) {
        spawn(entry);
    } else {
        // An empty field cuts the wait short: with a delay of 5 the entry comes in the next frame.
        temptime = isFieldEmpty ? entry.deley : temptime + Time::delta;
    }
}

// A full field holds the entry; it goes on as enemies fall.
void AreaManager::spawn(const EnemyWave &entry)
{
    for (; curCount < entry.count; ++curCount) {
        // curCount and temptime survive this return. If the field fills after two of five, the
        // next frame goes on with the third.
        if (int(LevelManger::Instance->LevelEnemys.size()) >= maxEnemyCount)
            return;
        if (entry.isBoss)
            spawnBoss(entry);
        else
            spawnEnemy(entry);
    }
    temptime = 0;
    curCount = 0;
    ++curwaveindex;
}

static void enlist(RoleInfo &info, EnumRoleType type, const EnemyWave &entry)
{
    info.roleType = type;
    info.RoleID = entry.ID;
    info.level = entry.level;
    info.slv = entry.Slv;
    // Init comes last, when the identity and levels are already in place.
    info.Init();
}

void AreaManager::spawnBoss(const EnemyWave &entry)
{
    // The template can be used unchecked, because loadWaves has removed bosses without one.
    const Object &point = nextPoint(bossPoint.get(), bpindex, "bossPoint");
    RoleInfo &info = placeActor(*actorTemplate(entry.enemy), point.position(), point.rotation());
    info.money = entry.money;
    const auto row = HeroRows::FindRoleNotClone(entry.ID);
    LevelManger::Instance->introduceBoss(row ? row->LRoleName() : "", point);
    // The change of id is made on a copy, since the entry serves the other twins too. With two
    // skins, the second boss takes skins[1], and a third would keep the entry's own id.
    EnemyWave one = entry;
    if (row && curCount > 0 && size_t(curCount) < row->skins.size())
        one.ID = row->skins[size_t(curCount)]; // a twin: his bar is found by his id
    enlist(info, EnumRoleType::Boss, one);
}

void AreaManager::spawnEnemy(const EnemyWave &entry)
{
    const Ref<Object> pattern = TemplateSource::Enemy.load(entry.enemy);
    // The caller counts this copy all the same, so a missing model does not hold up the wave.
    if (!pattern || !pattern->get<RoleInfo>())
        return Log::error("there is no enemy of the model \"" + entry.enemy + '"');
    // A negative PointName becomes huge in the cast and so finds no group, like one that is too
    // large.
    const Object *group =
        size_t(entry.PointName) < groundPoint.size() ? groundPoint[entry.PointName].get() : nullptr;
    const Vec3 place = nextPoint(group, gpindex, fmt::format("groundPoint {}", entry.PointName)).position();
    // The enemy looks towards the heroes' starting point, not to where they stand now.
    const Vec3 toHeroes = PlayerManager::Instance->birthPoint().position() - place;
    const Ref<Object> enemy =
        ResourcePool::Instance().Spawn(pattern, place, Quat::look(combat::flat(toHeroes)), PoolType::Enemy);
    enlist(*enemy->get<RoleInfo>(), EnumRoleType::Enemy, entry);
}

// The area's own place stands in for points that the scene lacks.
const Object &AreaManager::nextPoint(const Object *group, int &counter, const std::string &groupName) const
{
    // Three points are used in the order 0, 1, 2, 0. All ground groups share one counter, so
    // changing the group does not start again at its first point.
    if (group && group->childCount() > 0)
        return *group->child(counter++ % group->childCount());
    Log::error(fmt::format("the area {} has no points under {}", waveKey(), groupName));
    return object();
}
