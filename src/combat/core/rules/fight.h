// What nearly every step of a fight asks or does first.
#pragma once
#include "engine/core/draws.h"
#include "engine/core/object.h"
#include "framework/battle/game_manager.h"

enum class LevelType;
struct Effect;

namespace combat {

inline GameState gameState()
{
    return GameManager::Instance().gamestate;
}
inline void setGameState(GameState state)
{
    GameManager::Instance().gamestate = state;
}
inline bool isRunning()
{
    return gameState() == GameState::GameRun;
}
// The same for what has to be gone when the scene is left: while the game loads, the object is hidden.
bool runsOrLeaves(Object &object);

bool isLevel(LevelType type);
bool isPvpLevel(); // one against one, or side against side
bool isSpecialBossLevel();

// A draw from 0 to 99 is below it.
bool chance(float percent);
// One draw among the entries of a list that is not empty.
size_t drawPlace(const auto &list)
{
    return size_t(Draws::below(0, int(list.size())));
}
const auto &drawOne(const auto &list)
{
    return list[drawPlace(list)];
}
// Whole steps away along x and along z, from -reach to reach - 1.
Vec3 anyPlaceNear(Vec3 point, int reach);

// A copy from the pool. None when there is no such template, or none is named.
Object *spawn(const Ref<Object> &pattern, Vec3 at, Quat rotation = {});
Object *spawn(const std::string &name, Vec3 at, Quat rotation = {});
// By the name when there is one, else by the template.
Object *spawn(const std::string &name, const Ref<Object> &pattern, Vec3 at, Quat rotation = {});
// Gives what was spawned the colour of its source.
Object *dyedBy(const Object &source, Object *spawned);

// At its `pos`, else at `owner`; `at` moves it from there.
Object *spawnEffect(const Effect &effect, Object &owner, std::optional<Vec3> at = {});
void scatter(const Ref<Object> &pickup, Vec3 from, int count); // each is thrown its own way
void showArrival(Object &actor);                               // of one who takes the field in mid-fight

void show(const Ref<Object> &object, bool shown = true);              // if there is one
void setActive(const std::vector<Ref<Object>> &objects, bool active); // those that still exist
void setLayer(Object &object, int layer);                             // of all its parts

// Lets an effect's warnings fade from the ground, which is safe again: they warn nobody any more.
void leaveAfterglow(Object &effect);

constexpr Vec3 flat(Vec3 way)
{
    return {way.x, 0, way.z};
}
void face(Object &object, Vec3 point);                  // and stay upright
void turnTowards(Object &object, Vec3 way, float rate); // `rate`: the part of the turn that a second makes
void moveForward(Object &object, float distance);

} // namespace combat
