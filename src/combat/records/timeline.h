#pragma once
#include "combat/records/points.h"

namespace combat {

// A list of points that stands in a timeline once for each loop of its animation.
struct Loops {
    float count;          // the animation's `animaEnd`
    size_t pointsPerLoop; // the length of the list

    // How many loops later than its own time the first of so many waiting points is due.
    float delay(size_t waiting) const
    {
        return pointsPerLoop ? count - float(int(float(waiting) / float(pointsPerLoop) + 0.99f)) : 0;
    }
};

// The points of one kind that are still to come in the running animation. They stay in their records, which
// outlive it.
template<class Point> class Timeline {
public:
    bool empty() const { return next == points.size(); }
    size_t size() const { return points.size() - next; }
    const Point &front() const { return *points[next]; }

    void append(const Point &point) { points.push_back(&point); }
    void append(const std::vector<Point> &all, int times = 1)
    {
        for (; times > 0; --times)
            for (const Point &point : all)
                append(point);
    }
    void appendLater(const std::vector<Point> &all, float than)
    {
        for (const Point &point : all)
            if (timeOf(point) > than)
                append(point);
    }
    void refill(const std::vector<Point> &all, int times = 1) { clear(), append(all, times); }
    void clear() { points.clear(), next = 0; }
    void keepFront() { points.resize(next + !empty()); }
    void dropFront()
    {
        if (!empty() && ++next == points.size())
            clear();
    }

    // Fires the first point when `time` has passed it, then drops the first: one a frame at most. Firing may
    // refill this very timeline. Tells whether it fired.
    template<class Fire> bool play(float time, Fire fire) { return play(time, Loops{}, fire); }
    template<class Fire> bool play(float time, Loops loops, Fire fire)
    {
        if (empty() || !(time > timeOf(front()) + loops.delay(size())))
            return false;
        fire(front());
        dropFront();
        return true;
    }

private:
    static float timeOf(const Point &point)
    {
        if constexpr (std::is_same_v<Point, AudioPoint>)
            return point.AnimaPoint;
        else
            return point.animaPoint;
    }

    std::vector<const Point *> points;
    size_t next = 0;
};

} // namespace combat
