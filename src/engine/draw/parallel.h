#pragma once
#include "engine/draw/painter.h"
#include <algorithm>
#include <atomic>
#include <sched.h>
#include <thread>
#include <vector>

// Those that this process may use, which can be fewer than the machine has.
inline size_t usableCores()
{
    cpu_set_t cores;
    return sched_getaffinity(0, sizeof cores, &cores) == 0 ? size_t(CPU_COUNT(&cores)) : 1;
}

// Runs `paint(i)` for all i below `count`, on as many threads as that many pixels are worth.
template<class Paint> void inParallel(size_t count, size_t pixels, const Paint &paint)
{
    constexpr size_t PixelsForThread = 150'000, MostThreads = 8;
    std::atomic<size_t> next = 0;
    const auto work = [&] {
        for (size_t i = next++; i < count; i = next++)
            paint(i);
    };
    std::vector<std::jthread> threads;
    for (size_t i = 1, all = std::min({usableCores(), MostThreads, pixels / PixelsForThread}); i < all; ++i)
        threads.emplace_back(work);
    work();
}

template<class Paint> void eachPart(std::span<const PixelBox> parts, const Paint &paint)
{
    size_t pixels = 0;
    for (const PixelBox &part : parts)
        pixels += size_t((part.right - part.left) * (part.bottom - part.top));
    inParallel(parts.size(), pixels, [&](size_t i) { paint(parts[i]); });
}

// Runs `paint(top, bottom)` for bands of a picture's rows.
template<class Paint> void eachBand(int width, int height, const Paint &paint)
{
    constexpr int Rows = 32;
    inParallel(size_t((height + Rows - 1) / Rows), size_t(width) * size_t(height),
               [&](size_t band) { paint(int(band) * Rows, std::min(int(band + 1) * Rows, height)); });
}
