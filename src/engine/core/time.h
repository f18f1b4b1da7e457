#pragma once
#include <cstdint>

// The time of the frame that is running.
struct Time {
    static inline float delta = 0;         // game time since the last frame
    static inline float unscaledDelta = 0; // real time since the last frame
    static inline double game = 0;         // game time since start
    static inline double sinceStart = 0;   // real time since start
    static inline int frame = 0;
    static inline int physicsSteps = 0; // one in each frame in which game time passes
    // At 0 the game stands still; frames, taps and scene loads go on. The last writer wins.
    static inline float scale = 1;
};

// The device's own clock, in local time. Tests set it; it runs on from there with Time::sinceStart.
struct Clock {
    static int64_t seconds(); // since 1970-01-01 00:00 local time
    static int64_t ticks();   // of 100 ns, since year 1
    static void set(int64_t seconds);
    static void release(); // back to the device's
};
