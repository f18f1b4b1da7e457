/*
 * Merges goods by searching what is collected so far, so 5 and then 3 of one item and quality
 * become 8 where the 5 stood.
 */
#include "inventory/goods_sum.h"
#include <algorithm>

std::vector<GoodsInfo> summed(const std::vector<GoodsInfo> &goods)
{
    std::vector<GoodsInfo> sum;
    for (const GoodsInfo &each : goods) {
        const auto same = std::ranges::find_if(sum, [&](const GoodsInfo &other) {
            return other.Type == each.Type && other.Quality == each.Quality;
        });
        if (same == sum.end())
            sum.push_back(each);
        else
            same->Num += each.Num;
    }
    return sum;
}
