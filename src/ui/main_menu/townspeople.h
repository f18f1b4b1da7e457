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

// The player's team. Now and then one of them greets another, or the player.
class TeamInTown final : public Living {
public:
    void gather(); // the line-up as it is now, each below a child of this object
    void shown() override;

private:
    Ref<Object> member(int number) const; // they count round and round; none when nobody is there
    Routine greet();
};
