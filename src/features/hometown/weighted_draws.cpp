/*
 * Draws places from lists of weights and turns them into items. One weighted draw serves the three
 * public variants through drawPlaces; they differ in tries, repeats and barred places. The results
 * are indexes, which callers apply to parallel lists.
 */
#include "features/hometown/weighted_draws.h"
#include "engine/core/draws.h"

#include <algorithm>
#include <numeric>

namespace hometown {

bool WeightedDraws::IsLucky(float prob)
{
    return Draws::unit() <= prob;
}

int WeightedDraws::BlackFaceRandom(const Numbers &weights, int tot)
{
    // A total of 0 means the sum of the weights. With 10, 30, 60 and a roll of 35, 25 is left
    // after the first and -5 after the second, so place 1 wins. If no weight is reached, the
    // result is the list's size.
    int left = Draws::below(1, tot ? tot : std::accumulate(weights.begin(), weights.end(), 0));
    return int(std::ranges::find_if(weights, [&](int weight) { return (left -= weight) <= 0; }) -
               weights.begin());
}

static std::vector<int> drawPlaces(float prob, int count, int tries, const std::vector<int> &weights,
                                   std::vector<int> barred, bool mayRepeat)
{
    std::vector<int> found;
    for (; tries > 0 && int(found.size()) < count; --tries) {
        const int place = WeightedDraws::BlackFaceRandom(weights);
        // A lost roll or a barred place still uses up a try, which ends the loop even when too few
        // places are left.
        if (!WeightedDraws::IsLucky(prob) || std::ranges::count(barred, place))
            continue;
        found.push_back(place);
        if (!mayRepeat)
            barred.push_back(place);
    }
    return found;
}

std::vector<int> WeightedDraws::RandomWithProbablity(float prob, int count, const Numbers &weights)
{
    return drawPlaces(prob, count, 1000, weights, {}, false);
}

std::vector<int> WeightedDraws::RandomWithSameProbablity(float prob, int count, const Numbers &weights)
{
    return drawPlaces(prob, count, 1000, weights, {}, true);
}

std::vector<int> WeightedDraws::RandomWithProbablityExceptSome(float prob, int count, const Numbers &weights,
                                                               const Numbers &except)
{
    // As many tries as places wanted, so count is a maximum here.
    return drawPlaces(prob, count, count, weights, except, true);
}

std::vector<int> WeightedDraws::GetItemWithArraySub(const Numbers &values, const Numbers &indexes)
{
    Numbers picked;
    for (const int index : indexes)
        if (size_t(index) < values.size())
            picked.push_back(values[size_t(index)]);
    return picked;
}

}
