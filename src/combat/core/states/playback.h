// What the points of a timeline do when their moment has come, for attacks and skills of either side. Each
// `play` fires one point of its kind at most.
#pragma once
#include "combat/core/actors/fighter.h"
#include "combat/core/rules/targets.h"

namespace combat {

// Whether this frame's animation is that of the actor's attack step, or of its skill, in either form.
bool playsAttack(const Fighter &actor);
bool playsSkill(const Fighter &actor, const Skill &skill);
bool isInMoveWindow(const Skill &skill, float time);
bool isThing(const RoleBase &actor); // a box, or a target that does not live
bool movesCamera(const Fighter &actor);

void clearStrikePoints(Fighter &actor); // moves, damage, effects and turns
void queueStrikePoints(Fighter &actor, const Points &points, int times = 1); // the turns only once

void stopPushAfter(Fighter &actor, float time);
void playMoves(Fighter &actor, Loops loops = {});
void playTurns(Fighter &actor);
void playSounds(Fighter &actor);
void playScales(Fighter &actor);
void playEntranceEffects(Fighter &actor);

// A hit of a damage point, with all that travels with it.
struct Hit {
    AttackParam param;
    Ref<Object> effect;
    Condition condition;
    std::shared_ptr<ConditionData> data;
};
Hit hitOf(const Blow &blow, const AnimaPoint &point, float percent = 100);
Vec3 pushOn(const RoleBase &victim, const Fighter &attacker, const AnimaPoint &point);

// A projectile from each fire point: as that faces, or at somebody.
void fireVolley(Fighter &archer, const AnimaPoint &point, const Hit &hit, const RoleBase *at = nullptr);

// A hero measures from edge to edge, an enemy between centres; `around` moves the circle, not the angle.
bool isInSector(const RoleBase &victim, const Fighter &attacker, const Blow &blow,
                std::optional<Vec3> around = {});
void strikeThings(Group things, Fighter &hero, const Blow &blow);

} // namespace combat
