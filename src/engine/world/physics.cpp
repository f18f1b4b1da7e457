/*
 * Holds the colliders that have joined and answers from them what a ray hits first, how a shape
 * gets out of the solid bodies it overlaps, and which pairs with a trigger have begun or ceased to
 * overlap. Shapes are kept in bodies and renewed on demand. Boxes sorted along x sift the
 * candidates before the exact tests: one line serves the touches, another, built at most once a
 * frame unless somebody joins or leaves, serves the pushes. Each step compares its touches with
 * those of the step before and tells listeners of the differences.
 */
#include "engine/world/physics.h"
#include "engine/core/loop.h"
#include "engine/core/stepping.h"
#include "engine/core/time.h"
#include "engine/draw/lanes.h"
#include <algorithm>
#include <bit>

namespace {

// A shown collider with its shape, which is made anew only after its object has moved.
struct Body {
    Collider *collider;
    // Stays the same while the collider is joined, unlike its index in bodies, which moves down
    // when an earlier one leaves.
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
    // An index into bodies, not the collider's number, so leave() has to correct it after an
    // erasure.
    uint32_t body;
    int layer = 0; // of its object
    bool isTrigger = false;

    bool isNear(const Extent &other) const
    {
        // Boxes that just touch count as near. The single & evaluates all six comparisons without
        // branching.
        return (low.x <= other.high.x) & (other.low.x <= high.x) & (low.z <= other.high.z) &
               (other.low.z <= high.z) & (low.y <= other.high.y) & (other.low.y <= high.y);
    }
};

// Extents in their order along x. Each of a crowd looks for its neighbours, so it compares as many at once as
// the processor can.
class Line {
public:
    std::vector<Extent> members;

    // From one step to the next their order hardly changes, which is when sorting by insertion costs nothing.
    void sort()
    {
        for (size_t i = 1; i < members.size(); ++i) {
            const Extent own = members[i];
            size_t place = i;
            for (; place > 0 && members[place - 1].low.x > own.low.x; --place)
                members[place] = members[place - 1];
            members[place] = own;
        }
        // Rounded up: with 4 lanes, 10 members make (10 + 3) / 4 = 3 groups, the last one with two
        // lanes unused.
        groups.assign((members.size() + Lanes - 1) / Lanes, {});
        for (size_t i = 0; i < members.size(); ++i)
            groups[i / Lanes].set(i % Lanes, members[i]);
    }
    // Runs with the members near `extent`, from the one of that number on.
    template<class Run> void eachNear(const Extent &extent, size_t first, Run run) const
    {
        // A group's first lane has its smallest low x, so once that lies beyond the extent, no
        // later group can reach it either. This holds only if sort() has run since the members
        // last changed.
        for (size_t i = first / Lanes; i < groups.size() && groups[i].low.x[0] <= extent.high.x; ++i) {
            uint32_t near = bits(groups[i].areNear(extent));
            // Drops the lanes before the first wanted member: with 4 lanes and first = 6 it starts
            // in group 1 and clears lanes 0 and 1, which are members 4 and 5.
            if (i == first / Lanes)
                near &= ~0u << first % Lanes;
            // Each round takes the lowest set bit and then clears it, so members come in their
            // order along x.
            for (; near; near &= near - 1)
                run(members[i * Lanes + size_t(std::countr_zero(near))]);
        }
    }

private:
    struct Group {
        // An unused lane keeps this inside-out box, which is near to nothing, so the last group
        // needs no count of its members.
        Vec3s low = every(Vec3::One * 1e30f), high = every(Vec3::One * -1e30f);

        void set(size_t lane, const Extent &extent)
        {
            low.x[lane] = extent.low.x, low.y[lane] = extent.low.y, low.z[lane] = extent.low.z;
            high.x[lane] = extent.high.x, high.y[lane] = extent.high.y, high.z[lane] = extent.high.z;
        }
        Ints areNear(const Extent &other) const
        {
            return (low.x <= other.high.x) & (high.x >= other.low.x) & (low.z <= other.high.z) &
                   (high.z >= other.low.z) & (low.y <= other.high.y) & (high.y >= other.low.y);
        }
    };
    std::vector<Group> groups;
};

// Two colliders by their numbers, the smaller one first.
struct Touch {
    uint32_t a, b;
    Collider *one, *other;

    uint64_t key() const { return uint64_t(a) << 32 | b; }
    friend bool operator<(const Touch &x, const Touch &y) { return x.key() < y.key(); }
};

std::vector<Body> bodies;
Line everybody;
Line solidOnes;        // where they stood when somebody first met one of them in this frame
int solidsSeenIn = -1; // the frame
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
    // The index is taken before the body is added, so it is the one the body is about to get. The
    // box stays empty until renew() fills it.
    everybody.members.push_back({{}, {}, uint32_t(bodies.size())});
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
        std::erase_if(everybody.members, [=](const Extent &extent) { return extent.body == gap; });
        // Bodies behind the gap have moved down by one: after body 3 is erased, index 5 becomes 4
        // and index 2 stays.
        for (Extent &extent : everybody.members)
            extent.body -= extent.body > gap;
        solidsSeenIn = -1;
    }
    // Touches hold plain pointers, and the next step makes references from them, so none may
    // outlast its collider. It also means that no triggerLeft is told for these pairs.
    std::erase_if(touches,
                  [&](const Touch &touch) { return touch.one == &collider || touch.other == &collider; });
    collider.number = 0;
}

void Physics::separate(int layer, int other, bool areApart)
{
    // Both directions are written, so areSeparate() gives the same answer whichever layer comes
    // first. Layers 3 and 5 set bit 5 in apart[3] and bit 3 in apart[5].
    for (const auto &[a, b] : {std::pair(layer, other), std::pair(other, layer)})
        apart[a & 31] = areApart ? apart[a & 31] | 1u << (b & 31) : apart[a & 31] & ~(1u << (b & 31));
}
bool Physics::areSeparate(int layer, int other)
{
    return apart[layer & 31] >> (other & 31) & 1;
}

static bool mayTouch(const Extent &a, const Extent &b)
{
    // Two solid bodies never make a touch; they are kept apart by pushOut() instead.
    return (a.isTrigger || b.isTrigger) && !Physics::areSeparate(a.layer, b.layer);
}

// Triggers are hit like solid bodies; only the mask leaves anyone out. If nothing is hit, the
// result has no collider and its distance is still the full length.
RayHit Physics::cast(const Ray &ray, float length, int mask)
{
    RayHit nearest;
    nearest.distance = length;
    for (Body &body : bodies) {
        if (!(mask >> (body.collider->object().layer & 31) & 1))
            continue;
        body.refresh();
        const float distance = enters(ray.origin, ray.direction, nearest.distance, body.shape);
        // A negative distance is a miss. At equal distances the body that joined first is kept.
        if (distance >= 0 && (!nearest || distance < nearest.distance))
            nearest = {body.collider, ray.at(distance), distance};
    }
    return nearest;
}

static void renew(Extent &extent)
{
    Body &body = bodies[extent.body];
    body.refresh();
    // Layer and trigger are read anew even if the body hasn't moved, as refresh() looks only at
    // place and center.
    extent = {body.low, body.high, extent.body, body.collider->object().layer, body.collider->isTrigger};
}

static void seeSolids()
{
    // The exchange marks the frame as seen at once. Joining or leaving sets it back to -1, since
    // the indices in solidOnes no longer fit then.
    if (std::exchange(solidsSeenIn, Time::frame) == Time::frame)
        return;
    solidOnes.members.clear();
    for (Extent &each : everybody.members)
        if (!bodies[each.body].collider->isTrigger)
            renew(each), solidOnes.members.push_back(each);
    solidOnes.sort();
}

// The solid bodies that a mover may meet within a box. Who leaps farther than a stride is met a frame later.
static void findSolids(const Collider &mover, const Extent &box, std::vector<const Body *> &found)
{
    static constexpr Vec3 stride = Vec3::One * 1.5f;
    found.clear();
    seeSolids();
    const int layer = mover.object().layer;
    // The boxes in the line may be older than the bodies' places, so the search is widened by a
    // stride and each find is then tested where it is now. A body first seen at x = 3 and now at 2
    // is still found by a box that ends at 2.2, as the search goes to 3.7.
    solidOnes.eachNear({box.low - stride, box.high + stride, 0}, 0, [&](const Extent &each) {
        Body &body = bodies[each.body];
        if (body.collider == &mover || Physics::areSeparate(layer, body.collider->object().layer))
            return;
        body.refresh();
        if (box.isNear({body.low, body.high, 0}))
            found.push_back(&body);
    });
}

Vec3 Physics::pushOut(const Collider &mover, Shape shape)
{
    // All bodies are looked at once, and again only after a push that led far.
    static std::vector<const Body *> near;
    const float margin = shape.radius;
    // The margin is added to the searched box, so a shape that has moved by no more than its
    // radius is still wholly inside what was searched.
    const Vec3 reach = shape.reach(), around = reach + Vec3::One * margin;
    Vec3 lookedFrom;
    // After the fourth round the place is returned as it is, even if the last push led into
    // another body.
    for (int round = 0; round < 4; ++round) { // leaving one wall may lead into the next
        if (round == 0 || distance(lookedFrom, shape.center) > margin) {
            lookedFrom = shape.center;
            findSolids(mover, {lookedFrom - around, lookedFrom + around, 0}, near);
        }
        bool isFree = true;
        for (const Body *body : near) {
            // Tested from the current center, because a push by an earlier body in this round may
            // have moved the shape away from this one or into it.
            if (!Extent{shape.center - reach, shape.center + reach, 0}.isNear({body->low, body->high, 0}))
                continue;
            const Vec3 out = wayOut(shape, body->shape);
            // A push shorter than 0.00001 counts as none, or rounding alone could use up the
            // rounds.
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

// Adds to touches without clearing them, so the caller must have emptied them first.
void Physics::findTouches()
{
    for (Extent &each : everybody.members)
        renew(each);
    everybody.sort();
    size_t next = 0;
    // The search starts right behind the member itself, so each pair is met once and nobody meets
    // himself.
    for (const Extent &one : everybody.members)
        everybody.eachNear(one, ++next, [&](const Extent &other) {
            const Body &a = bodies[one.body], &b = bodies[other.body];
            if (!mayTouch(one, other) || &a.collider->object() == &b.collider->object() ||
                !overlap(a.shape, b.shape))
                return;
            // Order along x changes as bodies move; order by number doesn't, so a lasting pair has
            // the same key in every step.
            if (a.number < b.number)
                touches.push_back({a.number, b.number, a.collider, b.collider});
            else
                touches.push_back({b.number, a.number, b.collider, a.collider});
        });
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
    // While time stands still the touches stay as they are, and nobody enters or leaves.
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
    // Walks two sorted lists side by side and notes what is only in the first. With 1-2 and 1-3
    // before, and 1-3 and 2-4 now, the first call notes 1-2 as left and the second 2-4 as entered.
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
        // Asked again, because the listener just told may have hidden or destroyed either of the
        // two.
        if (live(change))
            tell(change.other->object(), *change.one, change.what);
    }
}
static const Loop::Turn physicsTurn(Loop::Physics, stepPhysics);
