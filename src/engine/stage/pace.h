#pragma once

// Of how many of its rows the world is painted: of fewer where the machine can't hold sixty frames a second.
// What stands over it, above all letters, stays sharp.
class Pace {
public:
    void frameTook(double seconds);
    float share() const { return shares[step]; }

private:
    static constexpr float shares[] = {1, 0.83f, 0.67f, 0.5f};
    void judgeSecond();

    int step = 0;
    int frames = 0, late = 0, quick = 0; // of this second
    int calmSeconds = 0, patience = 10;  // twice as long before each new try to do better
};
