/*
 * Builds a scene over several frames and then puts it in place of the open one. load() borrows the
 * template and queues it, openLoadedScenes() works on the front of the queue, and open() destroys
 * the old objects, moves the new ones below top(), wakes them and settles their components.
 * Searches go through top() first and then keptTop(), whose objects open() leaves in place.
 */
#include "engine/core/scene.h"
#include "engine/core/loop.h"
#include "engine/core/resources.h"
#include "engine/core/stepping.h"
#include <algorithm>

static std::string current;

Object &Scene::makeTop()
{
    Object &made = Object::makePattern("");
    made.isRoot = made.activeHere = true;
    return made;
}

Object &Scene::top()
{
    static Object &made = makeTop();
    return made;
}

Object &Scene::keptTop()
{
    static Object &made = makeTop();
    return made;
}

const std::string &Scene::name()
{
    return current;
}

// Goes depth first: a match deep below the first child comes before the second child itself. A
// hidden child is passed over with all that lies below it.
static Object *firstActive(const Object &above, std::string_view name)
{
    for (Object *child : above.children()) {
        if (!child->isShown())
            continue;
        if (child->name() == name)
            return child;
        if (Object *found = firstActive(*child, name))
            return found;
    }
    return nullptr;
}

Maybe<Object> Scene::find(std::string_view path)
{
    // For "menu/list/title" the first active "menu" is taken, and "list/title" is looked for from
    // there. If that fails or is hidden, the search moves on to the kept objects, not to another
    // "menu" under the same root.
    const size_t slash = path.find('/');
    for (Object *root : {&top(), &keptTop()})
        if (Object *first = firstActive(*root, path.substr(0, slash))) {
            const auto found = slash == path.npos ? Maybe(first) : first->find(path.substr(slash + 1));
            if (found && found->isShown())
                return found;
        }
    return nullptr;
}

// --- Loading

namespace {
struct Load {
    std::string name;
    std::shared_ptr<Scene::Loading> loading;
    std::shared_ptr<const Object> pattern;
    Object *built;
    int steps = 0;
};
auto &loads = *new std::vector<Load>; // never destroyed: the patterns in it are needed to the very end
}

std::shared_ptr<const Scene::Loading> Scene::load(const std::string &name)
{
    auto loading = std::make_shared<Loading>();
    loads.push_back({name, loading, Resources::borrow("scenes/" + name), &Object::makePattern(name)});
    return loading;
}

// One of the scene's outermost objects a frame, so that a large scene holds nothing up: first all are made,
// then their fields are filled, for they may refer to each other.
void openLoadedScenes()
{
    if (loads.empty())
        return;
    Load &load = loads.front();
    const int objects = load.pattern ? load.pattern->childCount() : 0;
    // With 3 objects, steps 0 to 2 copy them, steps 3 to 5 fill their fields, and the seventh turn
    // opens the scene; progress goes from 1/7 to 6/7 before that. A missing pattern counts 0
    // objects, so an empty scene opens.
    if (load.steps < 2 * objects) {
        const Object &next = *load.pattern->child(load.steps % objects);
        if (load.steps++ < objects) {
            next.twin = &next.copyTree();
            next.twin->attach(load.built);
        } else {
            next.copyFields();
        }
        load.loading->progress = float(load.steps) / float(2 * objects + 1);
        return;
    }
    // Taken out of the queue before open(), whose hooks may call load(): the vector could then
    // grow and leave the reference dangling.
    const Load ready = std::move(load);
    loads.erase(loads.begin());
    if (ready.pattern)
        ready.pattern->forgetTwins();
    Scene::open(*ready.built, ready.name);
    ready.loading->progress = 1;
    ready.loading->done = true;
}
static const Loop::Turn turn(Loop::Input, openLoadedScenes);

// All objects are there before the first hook runs, and the hooks come in the order of their classes.
void Scene::open(Object &next, const std::string &name)
{
    Object &scene = top();
    while (scene.childCount())
        scene.child(0)->destroyNow();
    current = name;
    const std::vector<Object *> outermost = next.children();
    for (Object *object : outermost) {
        object->detach();
        object->attach(&scene);
    }
    Stepping::bury(next);

    // Refs, because a hook may destroy a component whose turn is still to come; it then reads as
    // none and is skipped.
    std::vector<Ref<Component>> all;
    for (Object *object : outermost)
        object->wake(all);
    std::stable_sort(all.begin(), all.end(), [](const Ref<Component> &a, const Ref<Component> &b) {
        return a->info->order < b->info->order;
    });
    for (const Ref<Component> &component : all)
        if (component)
            component->settle();
}

void Object::wake(std::vector<Ref<Component>> &all)
{
    // Only reached below active parents, so the object's own switch decides. The components of a
    // parent are gathered before those of its children, and the stable sort keeps this order
    // within a class order.
    activeHere = active;
    if (!active)
        return;
    for (const auto &component : components)
        all.emplace_back(component.get());
    for (Object *child : below)
        child->wake(all);
}
