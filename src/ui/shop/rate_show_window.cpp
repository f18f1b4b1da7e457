#include "ui/shop/rate_show_window.h"
#include "inventory/goods_look.h"
#include "ui/kit/kit.h"
#include <cmath>

COMPONENT(OddsGroup)
WINDOW(RateShowWindow, RateShow_Window)

static int hundredthsOf(double share) // of a percent
{
    return int(std::lround(share * 10000));
}

static std::string percentText(double share)
{
    const int hundredths = hundredthsOf(share);
    std::string digits = formatted("{0}.{1}{2}", {hundredths / 100, hundredths / 10 % 10, hundredths % 10});
    digits.resize(digits.find_last_not_of('0') + 1);
    return digits.substr(0, digits.size() - digits.ends_with('.')) + "%";
}

void RateShowWindow::_OnEnable()
{
    Rates = OddsTable::numbered(curId);
    if (Rates.empty())
        Rates.emplace_back();
    for (OddsTable &table : Rates) // the rarest first
        std::ranges::stable_sort(table.prizes, {}, [](const OddsTable::Prize &prize) {
            return std::pair(hundredthsOf(prize.share), -GoodsLook::of(prize.id, prize.quality).quality);
        });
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
    std::vector<std::vector<OddsTable::Prize>> groups;
    for (const OddsTable::Prize &prize : shown.prizes) {
        if (groups.empty() || hundredthsOf(groups.back().front().share) != hundredthsOf(prize.share))
            groups.emplace_back();
        groups.back().push_back(prize);
    }
    about->set(text(groups.size() == 1 ? "odds_equal"
                    : shown.draws > 1  ? "odds_several"
                                       : "odds_one",
                    shown.draws));
    prizes->fill<OddsGroup>(groups, [](OddsGroup &row, const std::vector<OddsTable::Prize> &group) {
        const double share = group.front().share;
        row.share->set(percentText(share));
        const bool isSeldom = share < 0.2; // else "1 in 2" would be too rough
        row.each->set(group.size() > 1 ? text("odds_each", int64_t(group.size()))
                      : isSeldom       ? text("odds_in", std::lround(1 / std::max(share, 1e-4)))
                                       : "");
        row.only->set(group.size() > 1 ? "" : GoodsLook::of(group.front().id, group.front().quality).name);
        row.goods->fill<ItemCell>(group, [](ItemCell &cell, const OddsTable::Prize &prize) {
            cell.show(prize.id, 0, prize.quality);
        });
    });
    prizes->reveal(0);
}
