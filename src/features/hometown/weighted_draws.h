#pragma once
#include <vector>

namespace hometown {

// Draws from the pools of the tables. All give places in the list of weights.
struct WeightedDraws {
    using Numbers = std::vector<int>;

    static bool IsLucky(float prob);
    // The last entry has one chance less than its weight says. Past the end when no weight is reached.
    static int BlackFaceRandom(const Numbers &weights, int tot = 0);
    static Numbers RandomWithProbablity(float prob, int count, const Numbers &weights); // all different
    static Numbers RandomWithSameProbablity(float prob, int count, const Numbers &weights);
    static Numbers RandomWithProbablityExceptSome(float prob, int count, const Numbers &weights,
                                                  const Numbers &except);
    static Numbers GetItemWithArraySub(const Numbers &values, const Numbers &indexes); // those that are there
};

}
