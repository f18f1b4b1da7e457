// The red marks on the ground: a foe's blow is about to land there. For those who have to see them without
// eyes.
#pragma once
#include "engine/math/vector.h"
#include <optional>
#include <vector>

class GroundMark;
class Player;

namespace combat {

class MarkedGround {
public:
    using Notices = bool (*)(const GroundMark &);
    explicit MarkedGround(Notices notices = nullptr); // all that are there, unless told otherwise

    bool holds(Vec3 point) const;
    std::optional<Vec3> wayOut(Vec3 from) const; // the shortest of eight that ends on safe ground

private:
    struct Mark {
        Vec3 centre, ahead;
        float radius, angle;

        bool holds(Vec3 point) const;
    };
    std::vector<Mark> marks;
};

bool leadsStraight(Vec3 from, Vec3 to); // nothing stands between

// How a hero minds them who fights by himself: a little later than a good player would.
class Caution {
public:
    void look(const Player &hero);

    std::optional<Vec3> wayOut; // off the mark under his feet
    bool waits = false;         // until the ground before his target has been struck

private:
    float stood = 0, waited = 0; // seconds
};

} // namespace combat
