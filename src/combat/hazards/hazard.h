// What all hazards do to heroes.
#pragma once
#include "combat/core/rules/targets.h"

class Collider;

namespace combat {
// A hit that comes from nobody.
void harm(RoleBase &hero, float damage, HurtType hurt = HurtType::None, Vec3 force = {});

RoleBase *controlledHero();             // or none
RoleBase *heroOf(const Collider &body); // or none
} // namespace combat
