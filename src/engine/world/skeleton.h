#pragma once
#include "engine/math/vector.h"
#include <string>

struct Pose;

// From Arm on they come in pairs. Arms and legs hang down from their joint, and stretch to their hand or
// foot. Cape, Tail, Orbit and Wing move by themselves.
enum class Bone { Root, Hips, Body, Head, Cape, Tail, Orbit, Arm, Hand, Leg, Foot, Wing, Count };

enum class Build { Plain, Small, Tall, Sturdy, Broad, Round, Giant, Floating, Flying, Squat, Beast };
bool parseField(std::string_view text, Build &build);
void formatField(Build build, std::string &out);

// Where all bones are in a pose, for a figure that is 100 high.
class Skeleton {
public:
    Skeleton(Build build, const Pose &pose, float seconds);
    static float legs(Build build); // their length
    const Place &at(Bone bone, bool isLeft = false) const
    {
        return joints[int(bone)][isLeft && bone >= Bone::Arm];
    }

private:
    struct Measures;
    static const Measures &measuresOf(Build build);
    void placeTrunk(const Measures &measures, const Pose &pose, float seconds);
    void placeSide(const Measures &measures, const Pose &pose, float seconds, bool isLeft);
    Place &joint(Bone bone, bool isLeft = false) { return joints[int(bone)][isLeft]; }

    Place joints[int(Bone::Count)][2];
};
