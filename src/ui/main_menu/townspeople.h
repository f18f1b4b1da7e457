// Who is about in the harbour town. They walk and talk for the eye alone.
#pragma once
#include "engine/world/effects.h"

// Where somebody stops, and what he does there.
struct Errand {
    Vec3 place;       // beside his own object
    std::string does; // a state of his figure; none: he walks on
    float seconds = 5;
    float looks = 0; // in degrees; 0: on along his way
    FIELDS(place, does, seconds, looks)
};

// Goes from errand to errand, and begins anew after the last.
class Townsman final : public Living {
public:
    std::vector<Errand> errands;
    float speed = 1.3f;
    void shown() override;
    FIELDS(errands, speed)

private:
    Routine goAbout();
};

// The player's team, and whoever stands on the altar. They wait, as people do: one looks around, another
// waves, a third stretches.
class TeamInTown final : public Living {
public:
    Ref<Object> guest; // where the altar's hero stands
    void gather();     // the line-up as it is now, each below another child of this object
    void shown() override;
    FIELDS(guest)

private:
    std::vector<Ref<Object>> members() const;
    Routine passTime();
};
