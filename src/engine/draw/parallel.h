#pragma once
#include "engine/draw/painter.h"
#include <algorithm>
#include <functional>

// Runs `paint(i)` for all i below `count`, on as many threads as that many pixels are worth.
void inParallel(size_t count, size_t pixels, const std::function<void(size_t)> &paint);

// Pixels that are little more than copied are worth a part of others: to wake a thread for a few of them
// costs more than it saves.
inline constexpr size_t QuickPixels = 3;

template<class Paint> void eachPart(std::span<const PixelBox> parts, bool areQuick, const Paint &paint)
{
    size_t pixels = 0;
    for (const PixelBox &part : parts)
        pixels += size_t((part.right - part.left) * (part.bottom - part.top));
    inParallel(parts.size(), areQuick ? pixels / QuickPixels : pixels, [&](size_t i) { paint(parts[i]); });
}

// Runs `paint(top, bottom)` for bands of a picture's rows.
template<class Paint> void eachBand(int width, int height, const Paint &paint)
{
    constexpr int Rows = 32;
    inParallel(size_t((height + Rows - 1) / Rows), size_t(width) * size_t(height),
               [&](size_t band) { paint(int(band) * Rows, std::min(int(band + 1) * Rows, height)); });
}
