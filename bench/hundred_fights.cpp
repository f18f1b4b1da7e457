// Short fights one after another, each from the menu and back to it.
#include "bench.h"

#include "combat/core/scene/player_manager.h"
#include "engine/core/scene.h"
#include "engine/steps/steps.h"

#include <malloc.h>

// Counts what lies below, not the object itself: two children, one with a child of its own, make
// 3.
static size_t objectsBelow(const Object &object)
{
    size_t count = object.children().size();
    for (const Object *child : object.children())
        count += objectsBelow(*child);
    return count;
}

static void fightOnce()
{
    for (const char *step : {"give 3 20", "enter 3", "within 30 shown FightPanel", "wait 3"})
        Steps::play(step);
    // Switched on only after the fight's panel is shown; the heroes then have the eight seconds of
    // the next wait to fight by themselves.
    PlayerManager::ChangeAutoMod(true);
    for (const char *step : {"wait 8", "leave", "within 30 hidden LoadingPanel", "wait 3"})
        Steps::play(step);
}

static void hundredFights()
{
    playAsVeteran([] {
        Steps::play("menu");
        for (int fight = 1; fight <= 100; ++fight) {
            fightOnce();
            // Two samples, 90 fights apart: whatever each fight leaves behind shows as a
            // difference between them. Both trees of objects are counted, that of the scene and
            // the kept one.
            if (fight != 10 && fight != 100)
                continue;
            const std::string name = "after_" + std::to_string(fight) + "_fights";
            report(name + "_objects", double(objectsBelow(Scene::top()) + objectsBelow(Scene::keptTop())),
                   "objects");
            report(name + "_heap", double(mallinfo2().uordblks + mallinfo2().hblkhd) / (1 << 20), "MiB");
        }
    });
}
static const Workload hundred("hundred_fights", hundredFights);
