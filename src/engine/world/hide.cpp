#include "engine/world/hide.h"
#include "engine/draw/parallel.h"
#include "engine/world/noise.h"
#include <algorithm>

// --- What overlaps

namespace {
struct Tuft {
    float across, along; // from -1 to 1, and from its root at 0 to its tip at 1
    float below;         // how far under the tip that hangs over it, in rows
    float dice;
};
} // namespace

// The uppermost one there: each hides the roots of those below. `reach` tells how long one is, from 1 to 3
// rows.
template<class Reach> static Tuft tuftAt(float x, float y, int columns, int rows, Reach reach)
{
    float below = 9;
    for (int above = 2;; --above) {
        const int row = int(y * float(rows)) - above, own = (row + rows) % rows;
        const float place = x * float(columns) + (own % 2 ? 0.5f : 0);
        const int column = int(place);
        const float across = 2 * (place - float(column)) - 1, along = y * float(rows) - float(row);
        const float luck = dice(column % columns, own), length = reach(across, luck);
        if (along < length || !above)
            return {across, along / length, below, luck};
        below = std::min(below, along - length);
    }
}

static float inShadow(const Tuft &tuft, float strength)
{
    return 1 - strength * smooth(0.7f, 0, tuft.below);
}

// Soft locks of fine hair.
Hide::Point Hide::fur(float x, float y)
{
    const float waved = x + 0.05f * noise(x * 5, y * 5, 5), fallen = y + 0.12f * noise(x * 9, y * 3, 9);
    const Tuft tuft = tuftAt(waved, fallen, 6, 5, [](float across, float dice) {
        return 1.1f + (1 - std::abs(across)) * (0.7f + 1.1f * dice);
    });
    const float lock = noise(waved * 22, y * 5, 110), hair = noise(waved * 64, y * 10, 320);
    return {0.25f * tuft.along + 0.4f * lock + 0.22f * hair,
            (0.9f + 0.06f * tuft.along + 0.1f * lock + 0.12f * hair) * inShadow(tuft, 0.07f)};
}

Hide::Point Hide::feathers(float x, float y)
{
    const Tuft tuft = tuftAt(x, y, 4, 4, [](float across, float) {
        const float a2 = across * across;
        return 1.05f + 0.9f * (1 - a2 * a2);
    });
    const float aside = std::abs(tuft.across), barbs = std::sin((tuft.along * 1.4f - aside * 0.7f) * 30);
    const float quill = smooth(0.12f, 0.03f, aside), tip = smooth(0.78f, 0.9f, tuft.along);
    return {0.7f * tuft.along + 0.4f * (1 - aside * aside) + 0.02f * barbs + 0.12f * quill,
            (0.8f + 0.14f * tuft.along + 0.14f * tip + 0.03f * barbs + 0.08f * quill) * inShadow(tuft, 0.3f)};
}

Hide::Point Hide::scales(float x, float y)
{
    const Tuft tuft = tuftAt(x, y, 4, 6, [](float across, float) {
        return 1.02f + 0.8f * std::sqrt(std::max(1 - across * across, 0.f));
    });
    const float rim = smooth(0.82f, 0.96f, tuft.along);
    return {0.9f * tuft.along - 0.35f * tuft.along * tuft.along * tuft.along +
                0.5f * (1 - tuft.across * tuft.across),
            (0.84f + 0.1f * tuft.dice + 0.12f * tuft.along + 0.14f * rim) * inShadow(tuft, 0.34f)};
}

// --- What is hard

// It grew ring by ring.
Hide::Point Hide::shell(float x, float y)
{
    const float rise = y * 4 + 0.3f * noise(x * 3, y * 4, 12), ring = rise - std::floor(rise);
    const float edge = smooth(0, 0.8f, ring) * smooth(1, 0.9f, ring), line = noise(x * 6, y * 48, 48);
    return {0.8f * edge + 0.08f * line, 0.82f + 0.18f * edge + 0.08f * line};
}

// Chips, each flat and with a lean of its own.
Hide::Point Hide::stone(float x, float y)
{
    constexpr int Chips = 5;
    const float atX = x * Chips + 0.35f * noise(x * 10, y * 10, 10),
                atY = y * Chips + 0.35f * noise(y * 10, x * 10, 10);
    float nearest = 9, next = 9, leaning = 0, luck = 0;
    for (int dy = -1; dy <= 1; ++dy)
        for (int dx = -1; dx <= 1; ++dx) {
            const int column = int(std::floor(atX)) + dx, row = int(std::floor(atY)) + dy;
            const int ownX = (column + Chips) % Chips, ownY = (row + Chips) % Chips;
            const float fromX = atX - float(column) - 0.15f - 0.7f * dice(ownX, ownY),
                        fromY = atY - float(row) - 0.15f - 0.7f * dice(ownX + 9, ownY);
            const float away = std::sqrt(fromX * fromX + fromY * fromY);
            next = std::min(next, std::max(away, nearest));
            if (away < nearest) {
                nearest = away, luck = dice(ownX + 30, ownY);
                leaning = fromX * (dice(ownX, ownY + 30) - 0.5f) + fromY * (dice(ownX, ownY + 60) - 0.5f);
            }
        }
    const float groove = smooth(0, 0.16f, next - nearest), grain = noise(x * 40, y * 40, 40);
    return {1.4f * leaning + 0.5f * groove + 0.1f * grain,
            (0.86f + 0.18f * luck + 0.06f * grain) * (0.66f + 0.34f * groove)};
}

// --- The square

template<Hide::Pattern pattern> const Hide *Hide::made(float depth)
{
    static const Hide hide(pattern, depth);
    return &hide;
}

const Hide *Hide::of(Sight::Stuff stuff)
{
    switch (stuff) {
    case Sight::Stuff::Fur:
        return made<fur>(3.5f);
    case Sight::Stuff::Feathers:
        return made<feathers>(7);
    case Sight::Stuff::Scales:
        return made<scales>(8);
    case Sight::Stuff::Shell:
        return made<shell>(8);
    case Sight::Stuff::Stone:
        return made<stone>(12);
    default:
        return nullptr;
    }
}

Hide::Hide(Pattern *pattern, float depth)
{
    constexpr size_t Work = 8; // a point takes as long as so many pixels
    std::vector<Point> points(size_t(Size) * Size);
    inParallel(Size, points.size() * Work, [&](size_t y) {
        for (size_t x = 0; x < Size; ++x)
            points[y * Size + x] = pattern((float(x) + 0.5f) / Size, (float(y) + 0.5f) / Size);
    });
    levels.push_back(looksOf(points, depth));
    while (levels.back().size() > 1)
        levels.push_back(halved(levels.back()));
}

std::vector<uint32_t> Hide::looksOf(const std::vector<Point> &points, float depth)
{
    float mean = 0; // from afar it is as bright as what is smooth
    for (const Point &point : points)
        mean += point.tone / float(points.size());
    const auto at = [&](int x, int y) { return points[size_t((y & (Size - 1)) * Size + (x & (Size - 1)))]; };
    const auto byte = [](float value) { return uint32_t(clamp(value, 0, 255) + 0.5f); };
    const auto leaning = [&](Point before, Point after) {
        return byte(128 + 64 * clamp((before.height - after.height) * depth, -1.5f, 1.5f));
    };
    std::vector<uint32_t> looks;
    for (int y = 0; y < Size; ++y)
        for (int x = 0; x < Size; ++x)
            looks.push_back(leaning(at(x - 1, y), at(x + 1, y)) | leaning(at(x, y - 1), at(x, y + 1)) << 8 |
                            byte(128 + 160 * (at(x, y).tone - mean)) << 16);
    return looks;
}

std::vector<uint32_t> Hide::halved(const std::vector<uint32_t> &large)
{
    const size_t wide = size_t(std::sqrt(float(large.size())));
    std::vector<uint32_t> half;
    for (size_t y = 0; y < wide; y += 2)
        for (size_t x = 0; x < wide; x += 2) {
            const uint32_t *upper = &large[y * wide + x], *lower = upper + wide;
            const auto mean = [&](int shift) {
                const auto part = [&](uint32_t look) { return look >> shift & 255; };
                return (part(upper[0]) + part(upper[1]) + part(lower[0]) + part(lower[1]) + 2) / 4 << shift;
            };
            half.push_back(mean(0) | mean(8) | mean(16));
        }
    return half;
}

int Hide::level(float squares) const
{
    int level = 0;
    for (float texels = squares * Size; texels > 1.4f && level + 1 < int(levels.size()); texels /= 2)
        ++level;
    return level;
}
