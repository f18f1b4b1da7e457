#pragma once
#include <cstdint>
#include <vector>

// Every random draw of the game. Tests seed it, or script the numbers that come next.
struct Draws {
    static int below(int low, int end);     // low to end - 1; low when the range is empty
    static int upTo(int low, int high);     // both ends included
    static float between(float a, float b); // both ends included, in either order
    static float unit() { return between(0, 1); }

    static void seed(uint64_t seed);
    // The next draws return these, one after another, held within what each of them asks for.
    static void script(std::vector<float> next);
};
