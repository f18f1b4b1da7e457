/*
 * Calls the frame hooks of the components that have joined, and frees dead objects and components
 * when the frame is over. A newcomer first waits for firstFrames(), which joins it again, this
 * time to the lists that frames() and lateFrames() walk from the lowest order up. Its place in a
 * list is stored in the component, so leave() blanks it without a search. What is buried lies in
 * the graveyard until endFrame() empties it.
 */
#include "engine/core/stepping.h"
#include "engine/core/mistakes.h"
#include "engine/core/time.h"
#include <algorithm>
#include <map>

void reportError(const Component &component, const std::exception &error)
{
    Mistakes::report(std::string(component.className()) + " of " + component.object().path() + ": " +
                     error.what());
}

// --- Called each frame

static std::map<int, StepList> frameLists, lateLists;
static std::vector<Ref<Component>> waiting; // for their first frame

static StepList &listFor(std::map<int, StepList> &lists, int order, uint32_t Component::*place)
{
    // A map doesn't move its entries when it grows, so the class info may hold on to the address
    // of its list.
    return lists.try_emplace(order, StepList{{}, place}).first->second;
}

void Stepping::join(Component &component)
{
    const ClassInfo &info = *component.info;
    if (!info.hasFrame && !info.hasLateFrame && !info.hasFirstFrame)
        return;
    if (!component.hadFirstFrame)
        return waiting.emplace_back(component), void();
    if (info.hasFrame) {
        if (!info.frameList)
            info.frameList = &listFor(frameLists, info.order, &Component::framePlace);
        info.frameList->join(component);
    }
    if (info.hasLateFrame) {
        if (!info.lateList)
            info.lateList = &listFor(lateLists, info.order, &Component::latePlace);
        info.lateList->join(component);
    }
}

void Stepping::leave(Component &component)
{
    // A component that still waits is in no list yet; firstFrames() sorts it out by its showing
    // flag.
    if (!component.hadFirstFrame)
        return;
    if (component.info->hasFrame)
        component.info->frameList->leave(component);
    if (component.info->hasLateFrame)
        component.info->lateList->leave(component);
}

void Stepping::firstFrames()
{
    if (waiting.empty())
        return;
    // Who comes to be shown from here on waits for the next frame.
    auto now = std::exchange(waiting, {});
    // The destroyed go before the sort, which reads the class info without asking for none.
    std::erase_if(now, [](const Ref<Component> &component) { return !component; });
    std::stable_sort(now.begin(), now.end(), [](const Ref<Component> &a, const Ref<Component> &b) {
        return a.get()->info->order < b.get()->info->order;
    });
    for (const Ref<Component> &each : now) {
        Component *component = each.get();
        if (!component || !component->showing || component->hadFirstFrame)
            continue; // hidden again, or here twice after being hidden and shown
        // Set before join(), which would otherwise put the component back among the waiting. Both
        // come before the hook, so a hook that hides its own component finds it in the lists and
        // can take it out.
        component->hadFirstFrame = true;
        join(*component);
        guarded(*component, [&] { component->firstFrame(); });
    }
}

// Calls the members and closes the gaps in one pass. With members A, none, B the A stays at 0, B
// moves to 1 before its call, and the list is cut to 2.
static void walk(std::map<int, StepList> &lists, void (Component::*step)())
{
    for (auto &[order, list] : lists) {
        auto &members = list.members;
        const size_t count = members.size(); // who joins meanwhile comes next frame
        size_t kept = 0, next = 0;
        while (next < count) {
            Component *component = nullptr;
            // The try lies around the inner loop, so it is entered again only after an error. As
            // next has already moved on, the walk continues behind the component that threw.
            try {
                while (next < count) {
                    component = members[next++];
                    if (!component)
                        continue;
                    // Moved and given its new place before the call, because the hook may make
                    // this component leave.
                    members[kept] = component;
                    component->*list.place = uint32_t(kept++);
                    (component->*step)();
                }
            } catch (const std::exception &error) {
                reportError(*component, error);
            }
        }
        if (kept == count)
            continue;
        // Those that joined during the walk lie behind count: they move up uncalled, and their
        // places are set anew.
        for (; next < members.size(); ++next)
            if ((members[kept] = members[next]))
                members[kept]->*list.place = uint32_t(kept), ++kept;
        members.resize(kept);
    }
}

void Stepping::frames()
{
    walk(frameLists, &Component::frame);
}
void Stepping::lateFrames()
{
    walk(lateLists, &Component::lateFrame);
}

// --- At the frame's end

namespace {
struct Doomed {
    Ref<Object> object;
    double when;
};
}

static std::vector<Doomed> doomed;

struct Graveyard {
    std::vector<Object *> objects;
    std::vector<std::unique_ptr<Component>> components;
    void clear()
    {
        // The list is swapped out first, so that an object buried by a destructor goes into a
        // fresh list and not into the one being walked.
        for (auto all = std::exchange(objects, {}); Object * object : all)
            free(object);
        components.clear();
    }
    static void free(Object *object)
    {
        for (Object *child : object->below)
            free(child);
        delete object;
    }
};
static auto &graveyard = *new Graveyard; // outlives every static that may still destroy something

void Stepping::destroyLater(Object &object, double when)
{
    doomed.push_back({object, when});
}

void Stepping::bury(Object &object)
{
    graveyard.objects.push_back(&object);
}
void Stepping::bury(std::unique_ptr<Component> component)
{
    // A component buried from within its own hook stays valid until that hook has returned.
    graveyard.components.push_back(std::move(component));
}

void Stepping::endFrame()
{
    std::vector<Doomed> due;
    // Gathered first and destroyed afterwards, since a hook that runs on destruction may call
    // destroyLater() and change the list. A time that equals the game time is due.
    std::erase_if(doomed, [&](const Doomed &one) {
        if (one.when > Time::game)
            return false;
        due.push_back(one);
        return true;
    });
    for (const Doomed &one : due)
        if (one.object)
            one.object->destroyNow();
    graveyard.clear();
}
