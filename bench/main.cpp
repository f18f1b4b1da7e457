#include "bench.h"

#include <cstdio>
#include <ctime>

static std::map<std::string, void (*)()> &workloads()
{
    static std::map<std::string, void (*)()> all;
    return all;
}

Workload::Workload(const char *name, void (*run)())
{
    workloads()[name] = run;
}

static double now()
{
    timespec time{};
    clock_gettime(CLOCK_MONOTONIC, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

double milliseconds(const std::function<void()> &work)
{
    const double start = now();
    work();
    return now() - start;
}

double median(std::vector<double> values)
{
    const auto middle = values.begin() + std::ptrdiff_t(values.size() / 2);
    std::nth_element(values.begin(), middle, values.end());
    return *middle;
}

double medianFrame(const std::function<void()> &frame)
{
    std::vector<double> times;
    for (int i = 0; i < 360; ++i) {
        const double time = milliseconds(frame);
        if (i >= 60)
            times.push_back(time);
    }
    return median(times);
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
