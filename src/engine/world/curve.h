#pragma once
#include <string>
#include <string_view>
#include <vector>

// A value over time, smooth between its keys and level outside them. Without keys it is 1 everywhere.
class Curve {
public:
    struct Key {
        float time, value, slopeIn = 0, slopeOut = 0;
    };

    Curve() = default;
    Curve(std::vector<Key> keys) : keys(std::move(keys)) {}
    static Curve line(float fromTime, float from, float toTime, float to);

    float at(float time) const;
    bool empty() const { return keys.empty(); }

    std::vector<Key> keys; // by time
};

// "0:1 0.5:2:-1 1:0": time, value, and slope, or slope before and after. Without any slopes the lines are
// straight.
bool parseField(std::string_view text, Curve &curve);
void formatField(const Curve &curve, std::string &out);
