/*
 * Keeps goods in the preferences until they are handed over. add merges new goods into the stored
 * list, take empties it and grants the contents, and handOver also shows them.
 */
#include "features/daily/common/unclaimed.h"
#include "data/save/record_reader.h"
#include "data/save/saved.h"
#include "engine/text/numbers.h"
#include "framework/notice/notices.h"
#include "inventory/grants/gains.h"
#include <algorithm>

// "110_60_1|1_500_1": item, count and quality.
static std::optional<daily::Goods> parseGoods(const std::string &text)
{
    daily::Goods goods;
    for (const std::string &piece : split(text, "|")) {
        RecordReader fields(piece, "_");
        // Item and count are read first because the order in which function arguments are
        // evaluated is not fixed. One damaged piece rejects the whole text.
        const int item = fields.number(), count = fields.number();
        goods.emplace_back(item, count, fields.number());
        if (!fields.sound())
            return std::nullopt;
    }
    return goods;
}

static std::string textOfGoods(const daily::Goods &goods)
{
    std::vector<std::string> pieces;
    for (const GoodsInfo &each : goods)
        pieces.push_back(join(std::vector{each.Type, each.Num, each.Quality}, "_"));
    return join(pieces, "|");
}

static Saved<daily::Goods> savedUnclaimed("unclaimedGoods", parseGoods, textOfGoods, SavedEntry::Preference);

void Unclaimed::add(const daily::Goods &goods)
{
    if (goods.empty())
        return;
    // Appended first and merged after: 60 of item 110 in store and 40 more become one entry of
    // 100.
    std::ranges::copy(goods, std::back_inserter(*savedUnclaimed));
    *savedUnclaimed = daily::summed(*savedUnclaimed);
    savedUnclaimed.save();
}

daily::Goods Unclaimed::take()
{
    if (savedUnclaimed->empty())
        return {};
    // The empty list is saved before anything is granted, so the same goods are not found in store
    // again.
    const daily::Goods goods = std::exchange(*savedUnclaimed, {});
    savedUnclaimed.save();
    return daily::grant(goods, OUTPUTTYPE::不发送);
}

void Unclaimed::handOver()
{
    const daily::Goods goods = take();
    if (goods.empty())
        return;
    // take has granted them already; this only shows what came.
    GainedGoods::SetGetWindowUI(goods);
    toast("daily_unclaimed");
}
