#pragma once
#include "features/daily/common/rewards.h"

// What was earned in a festival, a month or a season, and was not claimed at its end. Whoever ends one marks
// it as claimed in the record, which a right date may bring back, and leaves it here. The main menu hands it
// over.
struct Unclaimed {
    static void add(const daily::Goods &goods);
    static daily::Goods take(); // grants all of it
    static void handOver();     // and shows it
};
