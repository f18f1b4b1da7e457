// What the windows before a fight have in common.
#pragma once
#include "engine/core/component.h"
#include "features/stages/team_rules.h"

inline constexpr float EnergyMoveSpeed = 0.5f;

std::string leaderSkillOf(const TeamRules::Team &team); // empty without a leader
std::string perksOf(const TeamRules::Team &team); // what its leader and the VIP level bring, and the next one
Routine flyStamina(Object &icon, const Object &to); // the player's input waits meanwhile
