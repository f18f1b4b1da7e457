/*
 * Releases hazards by the level's plan, which is read when the manager is created. The boss's
 * remaining hit points raise the current stage, and its arrival at the centre lets that stage's
 * entries run. Each running frame counts down the delays kept in the entries and releases the
 * waves that are due. A wave picks its points, and at each a hazard appears at once or after a
 * warning. Hazards on a road get a follower that moves them along the spline.
 */
#include "combat/core/scene/summon_manager.h"

#include "combat/core/rules/fight.h"
#include "combat/core/scene/summon_base.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/core/time.h"
#include "engine/world/spline.h"
#include "framework/core/state.h"

#include <fmt/format.h>

COMPONENT(SummonManager)
COMPONENT(SplineAnimatorCustomValue)

void SummonManager::created()
{
    Instance = this;
    const Object *asset =
        Resources::pattern(fmt::format("BossSetting/Level/{}_levels", HubState::CurrentLevel));
    // Without a stored plan levelsm keeps its defaults.
    if (const LevelSeriable *stored = asset ? asset->get<LevelSeriable>() : nullptr)
        levelsm = stored->leveldata;
}

void SummonManager::getArgIndex(int percent)
{
    const std::vector<SummonT> &stages = levelsm.summon.num;
    if (levelsm.summon.type != 1)
        return;
    // The last stage whose num is at least percent wins, and the stage never goes back when the
    // boss heals. With nums 80, 50 and 20, a percent of 45 passes 80 and 50, so argIndex becomes
    // 1.
    for (int stage = argIndex + 1; stage < int(stages.size()); ++stage)
        if (stages[stage].num >= percent)
            argIndex = stage;
}

void SummonManager::bossReachedCenter()
{
    // The cast turns the initial -1 into a huge number, so before the first stage nothing is
    // marked.
    if (size_t(argIndex) < levelsm.summon.num.size())
        for (SummonTs &entry : levelsm.summon.num[argIndex].smTs)
            entry.isIncenter = true;
}

void SummonManager::frame()
{
    if (!combat::isRunning() || !isStart)
        return;
    std::vector<SummonT> &stages = levelsm.summon.num;
    // Entries with IsFreedom go on running after their stage has passed; those waiting for the
    // centre run while their stage is the current one.
    for (int stage = 0; stage <= argIndex && stage < int(stages.size()); ++stage)
        for (SummonTs &entry : stages[stage].smTs)
            if (entry.IsFreedom || (stage == argIndex && entry.isIncenter))
                run(entry);
}

void SummonManager::run(SummonTs &entry)
{
    if (entry.curIndex >= entry.waves.size())
        return;
    // One branch is taken per frame, so a wave comes in the frame after its timer ran out. With
    // firstdel 1 and frames of half a second, two frames count down and the third may release.
    if (entry.firstdel > 0) {
        entry.firstdel -= Time::delta;
    } else if (entry.curdely > 0) {
        entry.curdely -= Time::delta;
    } else {
        const SummonWave &wave = entry.waves[entry.curIndex++];
        // An endless entry starts over after its last wave. Otherwise curIndex stays at the number
        // of waves, and the check at the top ends the entry for good.
        if (entry.isendless)
            entry.curIndex %= entry.waves.size();
        entry.curdely = entry.delay;
        CreatSummons(entry, wave);
    }
}

std::vector<Ref<Object>> SummonManager::getPoints(int index, int count, bool isRoad) const
{
    // The cast catches a negative index as well.
    if (size_t(index) >= AllPoints.size()) {
        Log::error(fmt::format("the scene has no group {} of summon points", index));
        return {};
    }
    std::vector<Ref<Object>> candidates = AllPoints[index].points;
    // Reckoned before a cluster is opened, so it compares count with the points listed in the
    // scene. For a single point with five children, count 3 returns all five, while count 1 draws
    // one child, or on a road keeps the point itself.
    const bool takesAll = int(candidates.size()) < count;
    const bool isCluster = candidates.size() == 1 && candidates[0]->childCount() > 0;
    if (isCluster && (takesAll || !isRoad)) {
        const Object &cluster = *candidates[0];
        candidates.assign(cluster.children().begin(), cluster.children().end());
    }
    if (takesAll)
        return candidates;

    std::vector<Ref<Object>> drawn;
    while (int(drawn.size()) < count && !candidates.empty()) {
        const auto next = candidates.begin() + ptrdiff_t(combat::drawPlace(candidates));
        drawn.push_back(*next);
        // A drawn point leaves the candidates, so one wave does not use the same entry twice.
        candidates.erase(next);
    }
    return drawn;
}

static void summonAt(const SummonTs &entry, const SummonWave &wave, const Object &point)
{
    Spline *road = wave.ptType == PointType::Road ? point.get<Spline>() : nullptr;
    // It strikes as it appears, so it appears where its way begins.
    const Vec3 place = road ? road->at(0).position : point.position();
    Object *hazard = combat::spawn(entry.prefab, place, point.rotation());
    if (!hazard)
        return;
    if (SummonBase *summon = hazard->get<SummonBase>())
        summon->Init(entry.damage, entry.RoteSpeed, entry.AddBuff, entry.BuffLife, entry.BuffTarget,
                     entry.NonlivingHp);
    if (wave.ptType != PointType::Road)
        return;
    // A hazard from the pool may still carry the follower of an earlier use, which is taken up
    // again instead of adding a second.
    auto &follower = hazard->getOrAdd<SplineAnimatorCustomValue>();
    follower.spline = road;
    follower.speed = wave.Speed;
    follower.life = wave.Life;
    if (road && road->closed)
        follower.wrapMode = SplineAnimatorCustomValue::Loop;
}

void SummonManager::CreatSummons(const SummonTs &entry, const SummonWave &wave)
{
    for (const Ref<Object> &point : getPoints(wave.Point, wave.count, wave.ptType == PointType::Road)) {
        if (entry.isHaveWarning)
            start(WaitWarning(entry, wave, point));
        else
            summonAt(entry, wave, *point);
    }
}

// The wave and the point are held by the routine itself, but entry refers into the plan, so the
// plan's lists must stay in place while a warning is pending.
Routine SummonManager::WaitWarning(const SummonTs &entry, SummonWave wave, Ref<Object> point)
{
    const Object &mark = point->childCount() > 0 ? *point->child(0) : *point;
    combat::spawn(entry.WnPrefab, mark.position(), mark.rotation());
    co_await seconds(entry.warinlife);
    // If the fight is not running when the warning ends, this hazard is dropped, not postponed.
    if (combat::isRunning())
        summonAt(entry, wave, *point);
}

// --- Roads

void SplineAnimatorCustomValue::frame()
{
    if (!combat::isRunning() || !spline)
        return;
    // The way is measured in shares of the whole road, not in distance: at speed 0.25 the road
    // takes four seconds.
    passedTime += Time::delta * speed;
    const float way = passedTime + offSet;
    // A way of 1.25 gives 0.25 in a loop, 0.75 on the way back in PingPong, and 1 when clamped.
    const float part = wrapMode == Loop       ? way - std::floor(way)
                       : wrapMode == PingPong ? 1 - std::abs(way - 2 * std::floor(way / 2) - 1)
                                              : clamp(way, 0, 1);
    const Place place = spline->at(part);
    object().setPosition(place.position);
    object().setRotation(place.rotation);
}

void SplineAnimatorCustomValue::hidden()
{
    // The pool may hand the hazard out again. Without a spline frame does nothing, and the next
    // road begins at its start.
    spline = nullptr;
    passedTime = 0;
}
