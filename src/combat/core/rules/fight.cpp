/*
 * Answers the questions fight code asks about the state of the game and the kind of level, and
 * does the small jobs it shares: drawing chances, spawning from the pool, showing, turning and
 * moving objects. The spawn functions lead to ResourcePool and may return null, which dyedBy and
 * spawnEffect pass on, so callers have to test the result. Nothing is kept here between calls;
 * state lives in GameManager, LevelManger and the objects themselves.
 */
#include "combat/core/rules/fight.h"
#include "combat/core/scene/level_manager.h"
#include "combat/records/points.h"
#include "engine/core/time.h"
#include "engine/tween/tween.h"
#include "engine/world/effects.h"
#include "engine/world/wardrobe.h"
#include "framework/battle/resource_pool.h"

namespace combat {

bool isLevel(LevelType type)
{
    // Without a level manager the answer is no for every type.
    return LevelManger::Instance && LevelManger::Instance->levelType == type;
}

bool isPvpLevel()
{
    return isLevel(LevelType::PVP) || isLevel(LevelType::MultiPvP);
}

bool isSpecialBossLevel()
{
    return LevelManger::Instance && LevelManger::Instance->isSpeciaBoss;
}

bool runsOrLeaves(Object &object)
{
    if (gameState() == GameState::Loading)
        object.setActive(false);
    return isRunning();
}

bool chance(float percent)
{
    // 25 is met by the draws 0 to 24; 0 never succeeds and 100 always does.
    return float(Draws::below(0, 100)) < percent;
}

Vec3 anyPlaceNear(Vec3 point, int reach)
{
    const int x = Draws::below(-reach, reach), z = Draws::below(-reach, reach);
    return point + Vec3(float(x), 0, float(z));
}

Object *spawn(const Ref<Object> &pattern, Vec3 at, Quat rotation)
{
    return pattern ? ResourcePool::Instance().Spawn(pattern, at, rotation).get() : nullptr;
}

Object *spawn(const std::string &name, Vec3 at, Quat rotation)
{
    return name.empty() ? nullptr : ResourcePool::Instance().Spawn(name, at, rotation).get();
}

Object *spawn(const std::string &name, const Ref<Object> &pattern, Vec3 at, Quat rotation)
{
    // A name that yields nothing does not fall back to the template.
    return name.empty() ? spawn(pattern, at, rotation) : spawn(name, at, rotation);
}

Object *dyedBy(const Object &source, Object *spawned)
{
    if (spawned)
        Dye::handOn(source, *spawned);
    return spawned;
}

Object *spawnEffect(const Effect &effect, Object &owner, std::optional<Vec3> at)
{
    // `at` replaces the position only; rotation and parent still come from `pos`.
    Object &pos = effect.pos ? *effect.pos : owner;
    Object *made = spawn(effect.effectName, effect.effect, at.value_or(pos.position()), pos.rotation());
    // dyedBy returns what it was given, so this also tests for null.
    if (dyedBy(owner, made) && effect.Isparent)
        made->setParent(&pos, true);
    return made;
}

void scatter(const Ref<Object> &pickup, Vec3 from, int count)
{
    for (; count > 0; --count) {
        const int x = Draws::upTo(-4, 4), z = Draws::upTo(-4, 4);
        spawn(pickup, from, Quat::look({float(x), 0, float(z)}));
    }
}

void showArrival(Object &actor)
{
    if (Object *effect = spawn("BianShen", actor.position(), actor.rotation()))
        effect->setParent(&actor, true);
}

void show(const Ref<Object> &object, bool shown)
{
    if (object)
        object->setActive(shown);
}

void setActive(const std::vector<Ref<Object>> &objects, bool active)
{
    // Goes by index and holds its own Ref, since growth of the list would invalidate iterators and
    // references into it.
    for (size_t i = 0; i < objects.size(); ++i) // what is shown may add to the list
        show(Ref(objects[i]), active);
}

void leaveAfterglow(Object &effect)
{
    constexpr float lasts = 0.35f;
    constexpr Color pale = Color::hex(0xFFE6C8); // the colours of warnings mean danger
    for (const GroundMark *mark : effect.getAllBelow<GroundMark>()) {
        if (mark->sortingOrder <= 0 || !mark->isShown())
            continue;
        // The fading is done on what still() returns, so the effect's own mark is left alone.
        Object &left = mark->still();
        left.get<GroundMark>()->passed = mark->passed;
        Material &seen = left.get<GroundMark>()->material;
        // The pale colour borrows the mark's alpha, so mixing half of it in changes the hue but
        // not the opacity.
        seen.color = towards(seen.color, pale.withAlpha(float(seen.color.a) / 255), 0.5f);
        // Read before the fade starts, so each step counts from the first opacity: 0.8 at a
        // quarter of the time gives 0.6.
        const float whole = float(seen.color.a) / 255;
        Tween::run(left, lasts,
                   [&seen, whole](float part) { seen.color = seen.color.withAlpha(whole * (1 - part)); })
            .realTime() // or it would still lie there before the winners
            .onEnd([&left] { left.destroy(); });
    }
}

void setLayer(Object &object, int layer)
{
    object.layer = layer;
    for (Object *child : object.children())
        setLayer(*child, layer);
}

void face(Object &object, Vec3 point)
{
    // A point straight above or below leaves no direction once flattened, and the object keeps its
    // rotation.
    if (const Vec3 way = flat(point - object.position()); way != Vec3())
        object.setRotation(Quat::look(way));
}

void turnTowards(Object &object, Vec3 way, float rate)
{
    // Takes a share of the turn still left: rate 5 in a frame of 0.02 s covers a tenth.
    object.setRotation(slerp(object.rotation(), Quat::look(way), rate * Time::delta));
}

void moveForward(Object &object, float distance)
{
    // Not scaled by time, so the caller passes the distance for this one step.
    object.setPosition(object.position() + object.forward() * distance);
}

} // namespace combat
