#include "engine/stage/pace.h"

#include <algorithm>
#include <iterator>

void Pace::frameTook(double seconds)
{
    constexpr double due = 1 / 60.0;
    late += seconds > due;
    quick += seconds < due / 2; // quick enough to paint more rows and still be in time
    if (++frames == 60)
        judgeSecond();
}

// A single hitch, such as a new scene, says nothing about the machine.
void Pace::judgeSecond()
{
    calmSeconds = quick > frames * 9 / 10 ? calmSeconds + 1 : 0;
    if (late > frames / 2 && step + 1 < int(std::size(shares))) {
        ++step;
    } else if (calmSeconds >= patience && step > 0) {
        --step;
        calmSeconds = 0;
        patience = std::min(patience * 2, 3600);
    }
    frames = late = quick = 0;
}
