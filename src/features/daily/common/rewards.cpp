/*
 * Builds lists of goods from table columns, merges them and grants them. grant returns what really
 * came, and handOver passes that to the window, so the player sees the replacement and not the
 * original.
 */
#include "features/daily/common/rewards.h"
#include "framework/notice/notices.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"
#include "inventory/pay.h"
#include <algorithm>
#include <climits>

namespace daily {

Goods goodsOf(const std::vector<int> &ids, const std::vector<int> &counts, int factor)
{
    Goods goods;
    // The shorter list sets the length: ids 1 and 110 with the single count 500 and factor 2 give
    // one entry of 1000.
    for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i)
        goods.emplace_back(ids[i], counts[i] * factor, 1);
    return goods;
}

int addCapped(int a, int b)
{
    // Adds in 64 bits, so the sum cannot overflow before it is cut to 0 or INT_MAX.
    return int(std::clamp<int64_t>(int64_t(a) + b, 0, INT_MAX));
}

Goods summed(const Goods &goods)
{
    Goods sums;
    // Only the type is compared, so a merged entry keeps the quality of the first.
    for (const GoodsInfo &each : goods)
        if (const auto sum = std::ranges::find(sums, each.Type, &GoodsInfo::Type); sum != sums.end())
            sum->Num = addCapped(sum->Num, each.Num);
        else
            sums.push_back(each);
    return sums;
}

Goods grant(const Goods &goods, OUTPUTTYPE source)
{
    Goods got;
    for (const GoodsInfo &each : goods) {
        if (each.Type == playerExp) {
            Grants::SetPlayData(each.Num);
            got.push_back(each);
            continue;
        }
        got.push_back(Grants::give(each, source));
        // Diamonds that were not asked for show that something was replaced.
        if (got.back().Type == Currencies::Diamond && each.Type != Currencies::Diamond)
            toast("kqe_351"); // a skin that was there already
    }
    return got;
}

void handOver(const Goods &goods, OUTPUTTYPE source)
{
    if (!goods.empty())
        GainedGoods::SetGetWindowUI(grant(goods, source));
}

}
