// How actors that do not come from the pool get onto the field: heroes, bosses, opponents.
#pragma once
#include "engine/core/object.h"

class RoleInfo;

// The pool's template of a model, loaded if need be. None, with a line in the log, when there is no such
// actor.
Ref<Object> actorTemplate(const std::string &model);

// A new copy at the point, still to be told its role and initialised.
RoleInfo &placeActor(const Object &pattern, Vec3 position, Quat rotation);
