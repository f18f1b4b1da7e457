#pragma once
#include "engine/math/vector.h"
#include <algorithm>
#include <cmath>
#include <vector>

// Finds room for the names of one frame. A name that would cover an earlier one rises above it.
class NameTags {
public:
    static constexpr float height = 32, gap = 6, edge = 12;

    Vec2 place(Vec2 middle, float width)
    {
        const auto isInTheWay = [&](const Tag &other) {
            return std::abs(other.middle.x - middle.x) < (other.width + width) / 2 + gap &&
                   middle.y < other.middle.y + height && other.middle.y < middle.y + height;
        };
        for (auto other = placed.end(); (other = std::ranges::find_if(placed, isInTheWay)) != placed.end();)
            middle.y = other->middle.y + height;
        placed.push_back({middle, width});
        return middle;
    }

private:
    struct Tag {
        Vec2 middle;
        float width;
    };
    std::vector<Tag> placed;
};
