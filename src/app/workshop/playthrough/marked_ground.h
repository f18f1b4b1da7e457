// The red marks on the ground: a foe's blow is about to land there. For a player without eyes.
#pragma once
#include "engine/math/vector.h"
#include <optional>
#include <vector>

class GroundMark;

namespace playthrough {

class MarkedGround {
public:
    explicit MarkedGround(bool (*notices)(const GroundMark &)); // those that the player has seen

    bool holds(Vec3 point) const;
    std::optional<Vec3> wayOut(Vec3 from) const; // the shortest of eight that ends on safe ground

private:
    std::vector<const GroundMark *> marks;
};

bool leadsStraight(Vec3 from, Vec3 to); // nothing stands between

} // namespace playthrough
