// Many objects: their frames, their switching off and on, and the memory that they take.
#include "bench.h"

#include "engine/core/loop.h"
#include "engine/core/object.h"
#include "engine/core/time.h"

#include <cstdlib>
#include <malloc.h>

namespace {
// Turns its object by one radian for each second of frame time, so that a frame has real work to
// do on every node of the tree.
struct Turning : Component {
    float time = 0;

    void frame() override
    {
        time += Time::delta;
        // 57.29578 is the number of degrees in a radian: a frame of 1/60 s turns the object by
        // about 0.955 degrees.
        object().setLocalRotation(Quat::around(Vec3::Up, Time::delta * 57.29578f) * object().localRotation());
    }
};

struct Counting : Component {
    // Static, so all objects of the tree add to the same two sums, which subtree1000 checks at its
    // end.
    static inline long on = 0, off = 0;

    void shown() override { ++on; }
    void hidden() override { ++off; }
};
} // namespace

// Never set back to zero, while both workloads compare it with an exact number, so each needs a
// process in which the other has not run.
static int made = 0;

// The outermost object has 9 children, each other one 10.
template<class Kind> static Object &makeTree(Object *parent, int depth)
{
    Object &object = Object::make("node", parent);
    object.setLocalPosition({1, 0, 0});
    object.add<Kind>();
    ++made;
    // Depth 4 gives 1 + 9 + 90 + 900 + 9000 = 10000 objects, depth 3 gives 1000.
    if (depth > 0)
        for (int i = 0; i < (parent ? 10 : 9); ++i)
            makeTree<Kind>(&object, depth - 1);
    return object;
}

static void updatePlaces(const Object &object)
{
    // The result is dropped: the call is there to have the place worked out, the parent's before
    // its children's.
    object.world();
    for (const Object *child : object.children())
        updatePlaces(*child);
}

static void scene10000()
{
    const size_t before = mallinfo2().uordblks;
    const Object &root = makeTree<Turning>(nullptr, 4);
    report("f_scene10000_growth", double(mallinfo2().uordblks - before) / (1 << 20), "MiB");
    if (made != 10000)
        std::exit(1);
    const double frame = medianFrame([&] {
        Loop::frame(1.f / 60);
        updatePlaces(root);
    });
    report("a_scene10000_frame", frame, "ms");
}
static const Workload a("scene10000", scene10000);

static void subtree1000()
{
    Object &root = makeTree<Counting>(nullptr, 3);
    std::vector<double> off, on;
    for (int i = 0; i < 360; ++i) {
        const double offTime = milliseconds([&] { root.setActive(false); });
        const double onTime = milliseconds([&] { root.setActive(true); });
        Loop::frame(1.f / 60);
        // The first 60 rounds only warm up; the median is taken over the other 300.
        if (i >= 60) {
            off.push_back(offTime);
            on.push_back(onTime);
        }
    }
    // 360 rounds over 1000 objects make 360000 calls of each kind; the further 1000 of shown()
    // come from the objects' first showing.
    if (made != 1000 || Counting::on != 361000 || Counting::off != 360000)
        std::exit(1);
    report("b_subtree1000_deactivate", median(off), "ms");
    report("b_subtree1000_activate", median(on), "ms");
}
static const Workload b("subtree1000", subtree1000);
