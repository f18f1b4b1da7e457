/*
 * Reads, writes and evaluates values that change over time. The text becomes keys in rising order
 * of time, and finding a value relies on that order: it looks up the two keys around a time and
 * blends them by their values and slopes. Slopes are per unit of time.
 */
#include "engine/world/curve.h"
#include "engine/core/fields.h"
#include "engine/text/delimited.h"
#include "engine/text/numbers.h"
#include <algorithm>

Curve Curve::line(float fromTime, float from, float toTime, float to)
{
    const float slope = (to - from) / (toTime - fromTime);
    return Curve({{fromTime, from, slope, slope}, {toTime, to, slope, slope}});
}

float Curve::at(float time) const
{
    if (keys.empty())
        return 1;
    const auto after = std::upper_bound(keys.begin(), keys.end(), time,
                                        [](float time, const Key &key) { return time < key.time; });
    if (after == keys.begin())
        return keys.front().value;
    if (after == keys.end())
        return keys.back().value;
    // Here a.time <= time < b.time, so the length is above 0. The slopes are multiplied by it
    // because t runs from 0 to 1 whatever the span.
    const Key &a = after[-1], &b = *after;
    const float length = b.time - a.time, t = (time - a.time) / length, t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * length * a.slopeOut +
           (3 * t2 - 2 * t3) * b.value + (t3 - t2) * length * b.slopeIn;
}

// Without any slopes in the text, each key leads straight to the next.
static void straighten(std::vector<Curve::Key> &keys)
{
    // "0:1 2:5" gives both keys the slope 2 between them. The outer slopes stay 0, as nothing
    // beyond the ends uses them.
    for (size_t i = 1; i < keys.size(); ++i)
        keys[i - 1].slopeOut = keys[i].slopeIn =
            (keys[i].value - keys[i - 1].value) / (keys[i].time - keys[i - 1].time);
}

bool parseField(std::string_view text, Curve &curve)
{
    std::vector<Curve::Key> keys;
    bool hasSlopes = false;
    for (const std::string &part : split(text, " ")) {
        if (part.empty())
            continue;
        std::vector<float> numbers;
        for (const std::string &number : split(part, ":")) {
            const auto value = toFloat(number);
            if (!value)
                return false;
            numbers.push_back(*value);
        }
        // Times must rise strictly, or the slope between two equal ones would divide by 0.
        if (numbers.size() < 2 || numbers.size() > 4 || (!keys.empty() && numbers[0] <= keys.back().time))
            return false;
        hasSlopes |= numbers.size() > 2;
        const bool slopes = numbers.size() > 2;
        // A third number alone serves both sides. One key with slopes is enough to leave those
        // without any level, at 0.
        keys.push_back({numbers[0], numbers[1], slopes ? numbers[2] : 0, slopes ? numbers.back() : 0});
    }
    if (!hasSlopes)
        straighten(keys);
    // Set only once the whole text was understood; a failed read leaves the curve as it was.
    curve.keys = std::move(keys);
    return true;
}

void formatField(const Curve &curve, std::string &out)
{
    const char *between = "";
    for (const Curve::Key &key : curve.keys) {
        out += std::exchange(between, " ");
        formatField(key.time, out);
        // Both slopes are written even when they are 0, so that reading them back does not
        // straighten the curve.
        for (const float number : {key.value, key.slopeIn, key.slopeOut})
            out += ':', formatField(number, out);
    }
}
