#pragma once
#include "engine/core/object.h"
#include <exception>

// The components of one order that are called each frame. Who leaves makes a gap that the next walk closes,
// so showing and hiding cost a store each, also while the list is being walked.
struct StepList {
    std::vector<Component *> members;
    uint32_t Component::*place;
    void join(Component &component)
    {
        component.*place = uint32_t(members.size());
        members.push_back(&component);
    }
    void leave(Component &component) { members[component.*place] = nullptr; }
};

// Who is called each frame, and what is left to do at its end.
struct Stepping {
    static void join(Component &component);
    static void leave(Component &component);
    static void firstFrames();
    static void frames();
    static void lateFrames();

    static void destroyLater(Object &object, double when);
    static void bury(Object &object);
    static void bury(std::unique_ptr<Component> component);
    static void endFrame();
};

void reportError(const Component &component, const std::exception &error);

// Runs a hook; an error inside ends the hook, not the game.
template<class Run> void guarded(const Component &component, Run run)
{
    try {
        run();
    } catch (const std::exception &error) {
        reportError(component, error);
    }
}
