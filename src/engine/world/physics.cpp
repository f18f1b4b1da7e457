#include "engine/world/physics.h"
#include "engine/core/loop.h"
#include "engine/core/stepping.h"
#include "engine/core/time.h"
#include "engine/draw/lanes.h"
#include <algorithm>

namespace {

// A shown collider with its shape, which is made anew only after its object has moved.
struct Body {
    Collider *collider;
    uint32_t number;
    Vec3 low, high;
    Shape shape;
    Place place;
    Vec3 center;
    bool known = false;

    void refresh()
    {
        const Place &now = collider->object().world();
        if (known && place == now && center == collider->center)
            return;
        place = now, center = collider->center, known = true;
        shape = collider->shape();
        const Vec3 reach = shape.reach();
        low = shape.center - reach, high = shape.center + reach;
    }
};

// The upright box around a body.
struct Extent {
    Vec3 low, high;
    uint32_t body;

    // All at once: in a crowd nobody could guess which of them ends it.
    bool isNear(const Extent &other) const
    {
        return (low.x <= other.high.x) & (other.low.x <= high.x) & (low.z <= other.high.z) &
               (other.low.z <= high.z) & (low.y <= other.high.y) & (other.low.y <= high.y);
    }
};

// As many of them as can be compared at once: each step of a crowd looks through all.
struct ExtentGroup {
    Vec3s low = every(Vec3::One * 1e30f), high = every(Vec3::One * -1e30f);
    std::array<uint32_t, Lanes> bodies{};

    void set(int lane, const Extent &extent)
    {
        low.x[lane] = extent.low.x, low.y[lane] = extent.low.y, low.z[lane] = extent.low.z;
        high.x[lane] = extent.high.x, high.y[lane] = extent.high.y, high.z[lane] = extent.high.z;
        bodies[size_t(lane)] = extent.body;
    }
    Ints areNear(const Extent &other) const
    {
        return (low.x <= other.high.x) & (high.x >= other.low.x) & (low.z <= other.high.z) &
               (high.z >= other.low.z) & (low.y <= other.high.y) & (high.y >= other.low.y);
    }
};

// Two colliders by their numbers, the smaller one first.
struct Touch {
    uint32_t a, b;
    Collider *one, *other;

    uint64_t key() const { return uint64_t(a) << 32 | b; }
    friend bool operator<(const Touch &x, const Touch &y) { return x.key() < y.key(); }
};

std::vector<Body> bodies;
std::vector<Extent> order;          // of all along x
std::vector<ExtentGroup> solidOnes; // where they stood when somebody first met one of them in this frame
int solidsSeenIn = -1;              // the frame
std::vector<Touch> touches, before;
uint32_t lastNumber = 0;

// By layer, the layers that pass through it.
std::array<uint32_t, 32> apart = [] {
    std::array<uint32_t, 32> all{};
    for (const int layer : {Layer::Passing, Layer::Enemy, Layer::Player}) {
        all[Layer::Passing] |= 1u << layer;
        all[size_t(layer)] |= 1u << Layer::Passing;
    }
    return all;
}();

} // namespace

static bool isSolidBox(const Collider &collider)
{
    return !collider.isTrigger && dynamic_cast<const BoxCollider *>(&collider);
}

void Physics::join(Collider &collider)
{
    solids += isSolidBox(collider);
    collider.number = ++lastNumber;
    order.push_back({{}, {}, uint32_t(bodies.size())});
    bodies.push_back({&collider, collider.number, {}, {}, {}, {}, {}});
    solidsSeenIn = -1;
}

void Physics::leave(Collider &collider)
{
    solids += isSolidBox(collider);
    const auto body = std::ranges::find(bodies, &collider, &Body::collider);
    if (body != bodies.end()) {
        const uint32_t gap = uint32_t(body - bodies.begin());
        bodies.erase(body);
        std::erase_if(order, [=](const Extent &extent) { return extent.body == gap; });
        for (Extent &extent : order)
            extent.body -= extent.body > gap;
        solidsSeenIn = -1;
    }
    std::erase_if(touches,
                  [&](const Touch &touch) { return touch.one == &collider || touch.other == &collider; });
    collider.number = 0;
}

void Physics::separate(int layer, int other, bool areApart)
{
    for (const auto &[a, b] : {std::pair(layer, other), std::pair(other, layer)})
        apart[a & 31] = areApart ? apart[a & 31] | 1u << (b & 31) : apart[a & 31] & ~(1u << (b & 31));
}
bool Physics::areSeparate(int layer, int other)
{
    return apart[layer & 31] >> (other & 31) & 1;
}

static bool mayTouch(const Collider &a, const Collider &b)
{
    return (a.isTrigger || b.isTrigger) && &a.object() != &b.object() &&
           !Physics::areSeparate(a.object().layer, b.object().layer);
}

RayHit Physics::cast(const Ray &ray, float length, int mask)
{
    RayHit nearest;
    nearest.distance = length;
    for (Body &body : bodies) {
        if (!(mask >> (body.collider->object().layer & 31) & 1))
            continue;
        body.refresh();
        const float distance = enters(ray.origin, ray.direction, nearest.distance, body.shape);
        if (distance >= 0 && (!nearest || distance < nearest.distance))
            nearest = {body.collider, ray.at(distance), distance};
    }
    return nearest;
}

static void seeSolids()
{
    if (std::exchange(solidsSeenIn, Time::frame) == Time::frame)
        return;
    solidOnes.clear();
    int lane = 0;
    for (uint32_t i = 0; i < bodies.size(); ++i)
        if (!bodies[i].collider->isTrigger) {
            bodies[i].refresh();
            if (lane == 0)
                solidOnes.emplace_back();
            solidOnes.back().set(lane, {bodies[i].low, bodies[i].high, i});
            lane = (lane + 1) % Lanes;
        }
}

// The solid bodies that a mover may meet within a box. Who leaps farther than a stride is met a frame later.
static void findSolids(const Collider &mover, const Extent &box, std::vector<const Body *> &found)
{
    static constexpr Vec3 stride = Vec3::One * 3;
    found.clear();
    seeSolids();
    const int layer = mover.object().layer;
    const Extent around{box.low - stride, box.high + stride, 0};
    for (const ExtentGroup &group : solidOnes) {
        const Ints areNear = group.areNear(around);
        for (int lane = any(areNear) ? 0 : Lanes; lane < Lanes; ++lane) {
            if (!areNear[lane])
                continue;
            Body &body = bodies[group.bodies[size_t(lane)]];
            if (body.collider == &mover || Physics::areSeparate(layer, body.collider->object().layer))
                continue;
            body.refresh();
            if (box.isNear({body.low, body.high, 0}))
                found.push_back(&body);
        }
    }
}

Vec3 Physics::pushOut(const Collider &mover, Shape shape)
{
    // All bodies are looked at once, and again only after a push that led far.
    static std::vector<const Body *> near;
    const float margin = shape.radius;
    const Vec3 reach = shape.reach(), around = reach + Vec3::One * margin;
    Vec3 lookedFrom;
    for (int round = 0; round < 4; ++round) { // leaving one wall may lead into the next
        if (round == 0 || distance(lookedFrom, shape.center) > margin) {
            lookedFrom = shape.center;
            findSolids(mover, {lookedFrom - around, lookedFrom + around, 0}, near);
        }
        bool isFree = true;
        for (const Body *body : near) {
            if (!Extent{shape.center - reach, shape.center + reach, 0}.isNear({body->low, body->high, 0}))
                continue;
            const Vec3 out = wayOut(shape, body->shape);
            if (out.squared() < 1e-10f)
                continue;
            shape.center += out;
            isFree = false;
        }
        if (isFree)
            break;
    }
    return shape.center;
}

// Along the x axis each body meets only those that begin before it ends. From one step to the next their
// order hardly changes, which is when sorting by insertion costs nothing.
void Physics::findTouches()
{
    for (size_t i = 0; i < order.size(); ++i) {
        Body &body = bodies[order[i].body];
        body.refresh();
        const Extent extent{body.low, body.high, order[i].body};
        size_t place = i;
        for (; place > 0 && order[place - 1].low.x > extent.low.x; --place)
            order[place] = order[place - 1];
        order[place] = extent;
    }
    for (size_t i = 0; i < order.size(); ++i)
        for (size_t j = i + 1; j < order.size() && order[j].low.x <= order[i].high.x; ++j) {
            if (!order[i].isNear(order[j]))
                continue;
            const Body &a = bodies[order[i].body], &b = bodies[order[j].body];
            if (!mayTouch(*a.collider, *b.collider) || !overlap(a.shape, b.shape))
                continue;
            if (a.number < b.number)
                touches.push_back({a.number, b.number, a.collider, b.collider});
            else
                touches.push_back({b.number, a.number, b.collider, a.collider});
        }
    std::sort(touches.begin(), touches.end());
}

static void tell(Object &object, Collider &other, void (TriggerListener::*what)(Collider &))
{
    for (Component *component : object.allComponents())
        if (auto *listener = dynamic_cast<TriggerListener *>(component))
            guarded(*component, [&] { (listener->*what)(other); });
}

void stepPhysics()
{
    if (Time::delta <= 0)
        return;
    std::swap(before, touches);
    touches.clear();
    Physics::findTouches();

    // What is told may hide or destroy anyone, so first all changes are noted.
    struct Change {
        Ref<Collider> one, other;
        void (TriggerListener::*what)(Collider &);
    };
    std::vector<Change> changes;
    const auto note = [&](const std::vector<Touch> &from, const std::vector<Touch> &without, auto what) {
        auto same = without.begin();
        for (const Touch &touch : from) {
            while (same != without.end() && *same < touch)
                ++same;
            if (same == without.end() || touch < *same)
                changes.push_back({touch.one, touch.other, what});
        }
    };
    note(before, touches, &TriggerListener::triggerLeft);
    note(touches, before, &TriggerListener::triggerEntered);
    const auto live = [](const Change &change) {
        return change.one && change.other && change.one->isShown() && change.other->isShown();
    };
    for (const Change &change : changes) {
        if (live(change))
            tell(change.one->object(), *change.other, change.what);
        if (live(change))
            tell(change.other->object(), *change.one, change.what);
    }
}
static const Loop::Turn physicsTurn(Loop::Physics, stepPhysics);
