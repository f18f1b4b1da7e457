#pragma once
#include <atomic>
#include <thread>
#include <vector>

// Runs `paint(top, bottom)` for bands of a picture's rows, on several threads.
template<class Paint> void eachBand(int top, int bottom, const Paint &paint)
{
    constexpr int Rows = 32;
    std::atomic<int> next = top;
    const auto work = [&] {
        for (int row = next.fetch_add(Rows); row < bottom; row = next.fetch_add(Rows))
            paint(row, std::min(row + Rows, bottom));
    };
    std::vector<std::jthread> threads;
    // Starting a thread costs as much as a band of a small picture.
    static const int cores = std::min(int(std::thread::hardware_concurrency()), 8);
    for (int i = 1; i < std::min(cores, (bottom - top) / Rows / 2); ++i)
        threads.emplace_back(work);
    work();
}
