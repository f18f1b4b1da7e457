#pragma once
#include "engine/core/event.h"

// Which tutorial the main menu starts when it is shown: at most one, by the tutorial record.
struct DueTutorials {
    static void start();
    static Event<> summonsTaught; // today's free summons come back, or the lesson could not be followed
};
