// 300 moving triggers that tell of each other.
#include "bench.h"

#include "engine/core/loop.h"
#include "engine/core/time.h"
#include "engine/world/collider.h"

#include <cstdlib>

namespace {

struct Wanderer : Component, TriggerListener {
    static inline long entered = 0, left = 0;
    Vec3 velocity;

    void frame() override
    {
        // In a frame of 1/60 s a wanderer goes 2 units. From x = 999 at full speed along x it
        // reaches 1001, is put back to 1000 and turns round. Without the clamp, one still outside
        // after a shorter frame would turn again and stick at the wall.
        Vec3 at = object().localPosition() + velocity * Time::delta;
        if (at.x < 0 || at.x > 1000)
            velocity.x = -velocity.x, at.x = clamp(at.x, 0, 1000);
        if (at.z < 0 || at.z > 1000)
            velocity.z = -velocity.z, at.z = clamp(at.z, 0, 1000);
        object().setLocalPosition(at);
    }
    void triggerEntered(Collider &) override { ++entered; }
    void triggerLeft(Collider &) override { ++left; }
};

} // namespace

static void arena300()
{
    uint32_t state = 12345;
    const auto dice = [&] {
        // Unsigned overflow wraps, and the mask leaves 31 bits, so the division by 2^31 gives 0 to
        // 1. The fixed start repeats the same field in each run.
        state = (state * 1103515245u + 12345u) & 0x7fffffff;
        return float(state / 2147483648.0);
    };
    for (int i = 0; i < 300; ++i) {
        Object &object = Object::make("circle");
        const float x = dice() * 1000, z = dice() * 1000, way = dice() * 6.2831853f;
        object.setLocalPosition({x, 0, z});
        object.add<Wanderer>().velocity = Vec3(std::cos(way), 0, std::sin(way)) * 120;
        SphereCollider &circle = object.add<SphereCollider>();
        circle.isTrigger = true;
        circle.radius = 12;
    }
    report("d_arena300_frame", medianFrame([] { Loop::frame(1.f / 60); }), "ms");
    if (Wanderer::entered < 1000 || Wanderer::left < 1000)
        std::exit(1);
}
static const Workload d("arena300", arena300);
