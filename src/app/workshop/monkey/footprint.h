// How much memory the game holds in each tenth of a run.
#pragma once
#include <array>
#include <cstddef>

namespace workshop::monkey {

// Chance has its share in each moment, so each tenth has a mean.
class Footprint {
public:
    void measure(size_t tenth);
    bool hasGrown() const; // by over 5 %, from the second tenth to the last
    void print() const;

private:
    struct Sums {
        double heap = 0, resident = 0, count = 0;
    };
    std::array<Sums, 10> tenths;
};

}
