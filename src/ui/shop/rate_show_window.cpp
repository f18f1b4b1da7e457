#include "ui/shop/rate_show_window.h"
#include "inventory/goods_look.h"
#include "ui/kit/kit.h"
#include <cmath>

COMPONENT(OddsCell)
WINDOW(RateShowWindow, RateShow_Window)

static std::string percentText(double share)
{
    const int hundredths = int(std::lround(share * 10000));
    return formatted("{0}.{1}{2}%", {hundredths / 100, hundredths / 10 % 10, hundredths % 10});
}

void RateShowWindow::_OnEnable()
{
    Rates = OddsTable::numbered(curId);
    if (Rates.empty())
        Rates.emplace_back();
    for (OddsTable &table : Rates) // the finest first
        std::ranges::stable_sort(table.prizes, std::greater(), [](const OddsTable::Prize &prize) {
            return GoodsLook::of(prize.id, prize.quality).quality;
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
    about->set(shown.draws > 1 ? text("odds_several", shown.draws) : text("odds_one"));
    prizes->fill<OddsCell>(shown.prizes, [](OddsCell &cell, const OddsTable::Prize &prize) {
        cell.prize->show(prize.id, 0, prize.quality);
        cell.share->set(percentText(prize.share));
    });
    prizes->reveal(0);
}
