/*
 * Keeps the register of workloads, runs the one named on the command line, and supplies the
 * clocks, medians and output that the workloads share. Workload objects enter themselves while
 * statics are initialised, before main looks for the name. Figures for frames go through Times,
 * which takes both clocks around a single run of the work.
 */
#include "bench.h"

#include <cstdio>
#include <ctime>
#include <numeric>
#include <sched.h>

// Made at its first use, because the Workload objects of other files may be constructed before any
// global of this one.
static std::map<std::string, void (*)()> &workloads()
{
    static std::map<std::string, void (*)()> all;
    return all;
}

Workload::Workload(const char *name, void (*run)())
{
    // A later workload of the same name takes the place of the earlier.
    workloads()[name] = run;
}

static double now(clockid_t clock = CLOCK_MONOTONIC)
{
    timespec time{};
    clock_gettime(clock, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

double milliseconds(const std::function<void()> &work)
{
    const double start = now();
    work();
    return now() - start;
}

double cpuMilliseconds(const std::function<void()> &work)
{
    const double start = now(CLOCK_PROCESS_CPUTIME_ID);
    work();
    return now(CLOCK_PROCESS_CPUTIME_ID) - start;
}

// Takes a copy because nth_element reorders it. There must be at least one value; of an even
// number it gives the upper middle, so index 150 of 300.
double median(std::vector<double> values)
{
    const auto middle = values.begin() + std::ptrdiff_t(values.size() / 2);
    std::nth_element(values.begin(), middle, values.end());
    return *middle;
}

namespace {
struct Times {
    std::vector<double> passed, spent;

    void take(const std::function<void()> &work)
    {
        // One timer inside the other, so the work runs once for both figures.
        spent.push_back(cpuMilliseconds([&] { passed.push_back(milliseconds(work)); }));
    }
    void reportAs(const std::string &name) const
    {
        // Of many frames each may take its turn at what is slow, so what they cost is their mean.
        report(name, median(passed), "ms");
        report(name + "_cpu", std::accumulate(spent.begin(), spent.end(), 0.) / double(spent.size()), "ms");
    }
};
} // namespace

static Times timeFrames(const std::function<void()> &frame, const std::function<void()> &prepare)
{
    Times times;
    for (int i = 0; i < 360; ++i) {
        prepare();
        i < 60 ? frame() : times.take(frame);
    }
    return times;
}

double medianFrame(const std::function<void()> &frame)
{
    return median(timeFrames(frame, [] {}).passed);
}

void reportOnce(const std::string &name, const std::function<void()> &work)
{
    Times times;
    times.take(work);
    times.reportAs(name);
}

void reportFrames(const std::string &name, const std::function<void()> &frame,
                  const std::function<void()> &prepare)
{
    timeFrames(frame, prepare).reportAs(name);
}

// The last two of those that it may use.
void keepToTwoCores()
{
    cpu_set_t all, two;
    sched_getaffinity(0, sizeof all, &all);
    CPU_ZERO(&two);
    // Counts down from the highest: with cores 0 to 7 allowed it picks 7 and 6. If only one is
    // allowed, that one is kept.
    for (int core = CPU_SETSIZE - 1; core >= 0 && CPU_COUNT(&two) < 2; --core)
        if (CPU_ISSET(core, &all))
            CPU_SET(core, &two);
    // 0 means the calling thread. Threads that it starts later inherit the limit; those already
    // running do not, so this has to be called early.
    sched_setaffinity(0, sizeof two, &two);
}

void report(const std::string &name, double value, const char *unit)
{
    std::printf("ours_%s: %.4f %s\n", name.c_str(), value, unit);
}

// Without a name it lists the workloads. Each is meant for a process of its own.
int main(int count, char **arguments)
{
    if (count < 2) {
        for (const auto &[name, run] : workloads())
            std::puts(name.c_str());
        return 0;
    }
    const auto workload = workloads().find(arguments[1]);
    if (workload == workloads().end())
        return 1;
    workload->second();
    return 0;
}
