#pragma once
#include "engine/core/object.h"
#include "engine/world/curve.h"
#include "engine/world/pose.h"

// Calls an operation of the animator's object when its state reaches a time.
struct AnimationEvent {
    float time = 0; // seconds from the state's start
    std::string call, argument;
    FIELDS(time, call, argument)
};

// Moves a part while a state plays.
struct AnimationTrack {
    Ref<Object> part;
    std::string moves; // "x", "y", "z", "pitch", "yaw", "roll" or "scale", all local
    Curve curve;       // over the state's seconds
    FIELDS(part, moves, curve)
};

struct AnimationState {
    std::string name;
    float length = 1; // seconds
    bool loop = false;
    std::string next; // follows by itself; "SkillPre0" is followed by "Skill0" without being told
    std::vector<AnimationEvent> events;
    std::vector<AnimationTrack> tracks;
    Motion motion{};   // of a figure
    float blow = 0.4f; // the part of the state at which the motion's blow lands
    FIELDS(name, length, loop, next, motion, blow, events, tracks)
};

// Plays one state at a time, by name. It moves on after the components' steps. When its object comes to be
// shown it begins with its first state.
class Animator final : public Component {
public:
    // An animator without any takes every name for a state of one second.
    std::vector<AnimationState> states;
    float speed = 1;       // 0 stands still
    bool unscaled = false; // goes on while game time stands still

    // What `current` tells changes at once. An unknown name changes nothing, with a line in the log.
    void play(std::string_view state, float time = 0);
    bool has(std::string_view state) const;
    // Of two with one name the later counts, so that a template can replace what it inherits.
    const AnimationState *find(std::string_view state) const;

    struct Now {
        std::string name;
        float time = 0; // 1 is the state's end; grows on past it, also when the state does not loop

        bool is(std::string_view state) const { return name == state; }
    };
    const Now &current() const { return now; }

    void set(const std::string &parameter, float value) { parameters[parameter] = value; }
    float get(const std::string &parameter) const; // 0 until it was set

    void shown() override;
    void hidden() override;
    FIELDS(states, speed, unscaled)

private:
    friend void stepAnimators();
    void advance(float seconds);
    bool raise(const AnimationState &state, float from, float to); // false when an event ended the state
    void place(const AnimationState &state) const;
    void follow(const AnimationState &state);

    Now now;
    std::map<std::string, float> parameters;
    uint32_t plays = 0;
    bool fresh = true; // no event of the state was looked at yet
};
