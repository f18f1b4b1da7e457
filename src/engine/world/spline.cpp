/*
 * Finds a place on a curve through the positions of child objects, giving each span between them
 * an equal share of `part`, whatever its length.
 */
#include "engine/world/spline.h"
#include <algorithm>

COMPONENT(Spline)

Place Spline::at(float part) const
{
    const int nodes = object().childCount(), spans = closed ? nodes : nodes - 1;
    if (spans < 1)
        return nodes ? object().child(0)->world() : object().world();
    const auto node = [&](int i) {
        // Beyond the ends of an open way, its end child counts again.
        return object().child(closed ? (i + nodes) % nodes : std::clamp(i, 0, nodes - 1))->position();
    };
    const float along = clamp(part, 0, 1) * float(spans);
    // The very end stays in the last span: of 4, it gives span 3 and a t of 1.
    const int span = std::min(int(along), spans - 1);
    const float t = along - float(span);
    const Vec3 before = node(span - 1), a = node(span), b = node(span + 1), after = node(span + 2);
    // Through a and b, in the direction of the neighbours of each.
    const Vec3 leaving = (b - before) / 2, arriving = (after - a) / 2;
    const Vec3 bend = (a - b) * 2 + leaving + arriving, rise = (b - a) * 3 - leaving * 2 - arriving;
    const Vec3 heading = (bend * (3 * t) + rise * 2) * t + leaving;
    return {((bend * t + rise) * t + leaving) * t + a, Quat::look(heading), Vec3::One};
}
