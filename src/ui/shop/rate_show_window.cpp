/*
 * Shows the chances of the prizes in one or more odds tables. _OnEnable loads and sorts the
 * tables, then Choose lays one out in one of three ways: equal prizes together, a short list as it
 * is, or a longer one by rank through ChooseRank. Rates must be filled before Choose runs, and
 * byRank before ChooseRank, as both index with at().
 */
#include "ui/shop/rate_show_window.h"
#include "inventory/goods_look.h"
#include "ui/kit/kit.h"
#include <cmath>

COMPONENT(OddsRank)
WINDOW(RateShowWindow, RateShow_Window)

constexpr size_t handful = 8; // prizes that are seen at once

static int hundredthsOf(double share) // of a percent
{
    // A share of 0.0125 becomes 125, which is 1.25 percent. Whole numbers also compare without
    // floating-point noise.
    return int(std::lround(share * 10000));
}

static int rankOf(const OddsTable::Prize &prize)
{
    return GoodsLook::of(prize.id, prize.quality).quality;
}

static std::string percentText(double share)
{
    const int hundredths = hundredthsOf(share);
    std::string digits = formatted("{0}.{1}{2}", {hundredths / 100, hundredths / 10 % 10, hundredths % 10});
    // Cuts trailing zeros, then a bare point: 50.00 becomes "50." and then "50". The point stops
    // the cut, so the zeros of the whole part stay.
    digits.resize(digits.find_last_not_of('0') + 1);
    return digits.substr(0, digits.size() - digits.ends_with('.')) + "%";
}

void RateShowWindow::_OnEnable()
{
    Rates = OddsTable::numbered(curId);
    // An empty table stands in, so that Choose(0) has something to index.
    if (Rates.empty())
        Rates.emplace_back();
    for (OddsTable &table : Rates) // the rarest first
        std::ranges::stable_sort(table.prizes, {}, [](const OddsTable::Prize &prize) {
            // The rank is negated to put the highest first in an ascending sort; within a rank the
            // smallest share leads. Choose needs equal ranks side by side.
            return std::pair(-rankOf(prize), hundredthsOf(prize.share));
        });
    // Used for one opening only, as the exchange sets it back to 0. If no table matches, the first
    // one opens.
    const auto first = std::ranges::find(Rates, std::exchange(firstGift, 0), &OddsTable::gift);
    Choose(first == Rates.end() ? 0 : int(first - Rates.begin()));
}

void RateShowWindow::Choose(int index)
{
    const OddsTable &shown = Rates.at(size_t(index));
    packs->fill<ItemCell>(Rates, [&](ItemCell &cell, const OddsTable &table) {
        cell.show(table.gift);
        cell.setChosen(&table == &shown);
    });
    packName->set(GoodsLook::of(shown.gift).name);
    const auto share = [](const OddsTable::Prize &prize) { return hundredthsOf(prize.share); };
    // Equal means equal after rounding to hundredths of a percent. The test for an empty table
    // comes first because front() needs an element.
    const bool isEqual =
        !shown.prizes.empty() &&
        std::ranges::count(shown.prizes, share(shown.prizes.front()), share) == std::ssize(shown.prizes);
    about->set(isEqual
                   ? text(shown.draws > 1 ? "odds_equal_several" : "odds_equal", int64_t(shown.prizes.size()),
                          percentText(shown.prizes.front().share), shown.draws)
                   : text(shown.draws > 1 ? "odds_several" : "odds_one", shown.draws));
    byRank.clear();
    if (!isEqual && shown.prizes.size() > handful)
        for (const OddsTable::Prize &prize : shown.prizes) {
            // Since the prizes are sorted by rank, a new group starts wherever the rank changes:
            // 5, 5, 4 gives a group of two and a group of one.
            if (byRank.empty() || rankOf(byRank.back().front()) != rankOf(prize))
                byRank.emplace_back();
            byRank.back().push_back(prize);
        }
    ranks->object().setActive(!byRank.empty());
    picture->setActive(byRank.empty());
    subject->show(shown.gift);
    alike->object().setActive(isEqual);
    prizes->object().setActive(!isEqual);
    if (isEqual) {
        alike->fill<ItemCell>(shown.prizes, [](ItemCell &cell, const OddsTable::Prize &prize) {
            cell.show(prize.id, 0, prize.quality);
        });
        alike->reveal(0);
    } else if (byRank.empty())
        showPrizes(shown.prizes);
    else
        ChooseRank(0);
}

void RateShowWindow::ChooseRank(int index)
{
    ranks->fill<OddsRank>(byRank, [=](OddsRank &row, const Prizes &rank, int place) {
        double together = 0;
        // Adds the exact shares and rounds once at the end. Three shares of 0.00004 would each
        // show as 0%, but together they show as 0.01%.
        for (const OddsTable::Prize &prize : rank)
            together += prize.share;
        row.rankName->set(text("odds_rank_" + toText(rankOf(rank.front()))));
        row.share->set(percentText(together));
        row.get<Image>()->setSprite(place == index ? "accent" : "plate");
    });
    showPrizes(byRank.at(size_t(index)));
}

void RateShowWindow::showPrizes(const Prizes &shown)
{
    prizes->fill<ItemCell>(shown, [](ItemCell &cell, const OddsTable::Prize &prize) {
        cell.show(prize.id, 0, prize.quality);
        cell.caption->set("<size=28>" + percentText(prize.share) + "</size>\n" + cell.caption->text());
    });
    prizes->reveal(0);
}
