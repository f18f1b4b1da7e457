// What counts fights: tasks, missions and achievements. Each mode tells them of its own, duels and sweeps
// too; the medal's tasks hear theirs by name, from the EventCenter.
#pragma once
#include "engine/core/event.h"
#include <memory>
#include <vector>

struct HeroData;

struct FightTasks {
    static inline Event<int /*map type*/, int /*map id*/> sevenDayTask;
    static inline Event<int /*condition*/> epicMission, pellanMission;
    static inline Event<int /*task type*/, const std::vector<std::shared_ptr<HeroData>> &> heroTask;
    static inline Event<> prisonCleared, towerCleared; // achievements
    static inline Event<> prisonTried, towerTried;     // steps of a journey: a loss counts, too
};
