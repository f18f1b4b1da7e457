// What the windows before a fight have in common.
#pragma once
#include "engine/core/component.h"
#include "features/stages/team_rules.h"
#include "ui/kit/fwd.h"

inline constexpr float EnergyMoveSpeed = 0.5f;

std::string leaderSkillOf(const TeamRules::Team &team);            // empty without a leader
void showLeaderSkill(ItemCell &cell, const TeamRules::Team &team); // who holds it reads what it does
std::string GetVIPAddtion(int vip);                                // its perks, and those of the next level

// False: the team is far too weak.
bool showPowers(const TeamRules::Team &team, int recommended, FactLine &ownPower, FactLine &stagePower);
void moveView(Object &view, int index); // of a row of foes: each in another place, or they look alike
Routine flyStamina(Object &icon, const Object &to); // the player's input waits meanwhile
