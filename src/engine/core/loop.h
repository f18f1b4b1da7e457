#pragma once
#include <functional>

// One frame after another. The parts of the engine take their turn in this order.
struct Loop {
    enum Phase { Input, Steps, Physics, Animators, Tweens, Routines, Timers, LateSteps, Screen, Phases };

    // In the .cpp of a part: static const Loop::Turn turn(Loop::Physics, stepPhysics);
    struct Turn {
        Turn(Phase phase, void (*run)());
    };

    // After so much real time. Game time grows by no more than `most`: after a hitch the game goes on where
    // it was, and does not jump.
    static void frame(float seconds, float most = 1e9f);
    static void pause(bool paused); // tells every component that the app went to or came from the background
    static void quit();             // ends the run with this frame; tells every component first
    static inline bool running = true;

    // From any thread: runs `action` on the game thread, one action a frame, while game time stands still
    // too.
    static void post(std::function<void()> action);
    // The same, after real time has passed.
    static void postAfter(double seconds, std::function<void()> action);
};
