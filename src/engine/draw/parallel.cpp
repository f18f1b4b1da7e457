#include "engine/draw/parallel.h"
#include <atomic>
#include <condition_variable>
#include <mutex>
#include <sched.h>
#include <system_error>
#include <thread>
#include <unistd.h>

namespace {

// Threads that sleep between their jobs: starting one takes longer than its share of a frame.
class Crew {
public:
    // The caller works too, and waits for nobody who has not begun: a busy machine wakes helpers late.
    void run(size_t helpers, const std::function<void()> &work)
    {
        std::unique_lock lock(mutex);
        helpers = hire(helpers);
        job = &work;
        wanted = helpers;
        lock.unlock();
        for (size_t i = 0; i < helpers; ++i)
            called.notify_one();
        work();
        lock.lock();
        wanted = 0;
        rested.wait(lock, [&] { return working == 0; });
    }

private:
    // As many as the system grants.
    size_t hire(size_t helpers)
    {
        try {
            for (; hired < helpers; ++hired)
                std::thread([this] { help(); }).detach();
        } catch (const std::system_error &) {
        }
        return std::min(hired, helpers);
    }

    [[noreturn]] void help()
    {
        for (std::unique_lock lock(mutex);;) {
            called.wait(lock, [&] { return wanted > 0; });
            --wanted, ++working;
            lock.unlock();
            (*job)();
            lock.lock();
            if (--working == 0)
                rested.notify_one();
        }
    }

    std::mutex mutex;
    std::condition_variable called, rested;
    const std::function<void()> *job = nullptr;
    size_t hired = 0, wanted = 0, working = 0;
};

// It outlives the program's end. A forked process has none of its threads, and begins another.
Crew &crew()
{
    static Crew *all = nullptr;
    static pid_t process = 0;
    if (process != getpid())
        process = getpid(), all = new Crew;
    return *all;
}

// Those that this process may use, which can be fewer than the machine has.
size_t usableCores()
{
    cpu_set_t cores;
    return sched_getaffinity(0, sizeof cores, &cores) == 0 ? size_t(CPU_COUNT(&cores)) : 1;
}

} // namespace

void inParallel(size_t count, size_t pixels, const std::function<void(size_t)> &paint)
{
    constexpr size_t PixelsForThread = 150'000, MostThreads = 8;
    std::atomic<size_t> next = 0;
    const auto work = [&] {
        for (size_t i = next++; i < count; i = next++)
            paint(i);
    };
    static std::atomic_flag isCrewOut; // a job that has jobs of its own does them alone
    const size_t threads = std::min(MostThreads, pixels / PixelsForThread);
    if (threads < 2 || isCrewOut.test_and_set())
        return work();
    crew().run(std::min(threads, usableCores()) - 1, work);
    isCrewOut.clear();
}
