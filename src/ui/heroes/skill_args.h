#pragma once
#include "engine/core/event.h"

struct HeroData;

// What LevelUpSkill_Window is opened for.
struct LevelUpSkillArgs {
    static inline std::shared_ptr<HeroData> LevelUpSkillRole;
    static inline int CurLevelSkillIndex = 0; // in the hero's `ownSkills`

    static inline Event<> raised; // for the skills tab below it
};
