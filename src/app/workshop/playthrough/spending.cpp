// How a player who pays spends the day's play money, and the diamonds that it brings.
#include "app/workshop/playthrough/errands.h"
#include "app/workshop/playthrough/hands.h"
#include "data/tables/rows/shops.h"
#include "economy/shop/shelves.h"
#include "inventory/pay.h"

namespace playthrough {
namespace {

bool wasInStore = false; // each day is a run of its own

bool buy(const char *button)
{
    press("{}", button);
    press("StoreQuestion/Buy");
    if (!sees("StoreQuestion/Declined"))
        return true;
    press("StoreQuestion/Cancel");
    return false;
}

// The gift centre's pages that lift a team, the best first. What is left buys the smallest heap of diamonds.
constexpr struct {
    const char *tab, *button;
} bargains[] = {
    {"GiftCenter_Window/Scrolls", "GiftCenter_Window/Advance/Buy"},
    {"GiftCenter_Window/SmallPacks", "GiftCenter_Window/packs/Cell0/Buy"},
    {"GiftCenter_Window/Cards", "GiftCenter_Window/Diamonds/Buy"},
};

void goToStore()
{
    wasInStore = true;
    for (const auto &[tab, button] : bargains) {
        press("MainPanel/Gifts");
        if (sees(tab))
            press("{}", tab);
        if (sees(button))
            buy(button);
        goHome();
    }
    press("ConsumeAndSettingPanel/Diamonds");
    while (buy("ChargePanel_Window/diamondContent/Cell5/Buy"))
        settle();
}

// Fragments for a star first, then stones for summons, then tea.
std::optional<size_t> placeOnShelf()
{
    const auto shelf = LimitedGoods::LimitedGoodDataList();
    for (const int wanted : {200, 22, 9})
        for (size_t place = 0; place < shelf.size(); ++place)
            if (const ShopData &row = *shelf[place];
                row.GoodsID == wanted && LimitedGoods::currencyOf(row) == Currencies::Diamond &&
                row.Price <= owned(Currencies::Diamond) && !LimitedGoods::MaxBuyNum(row))
                return place;
    return {};
}

void buyFromShelf()
{
    take({"press MainPanel/Shop", "press WShopPanel/Limited"});
    press("WShopPanel/LimitedGoodList/Cell{}", *placeOnShelf());
    press("MackSureBuyGod_Window/godPrice");
}

constexpr Errand purchases[] = {
    {"the store", [] { return !wasInStore; }, goToStore},
    {"the shelf", [] { return placeOnShelf().has_value(); }, buyFromShelf},
};

} // namespace

std::span<const Errand> spending()
{
    return purchases;
}

} // namespace playthrough
