/*
 * Fills the shop's shelves and carries a tap through to a purchase. For limited goods and plain
 * shelves the tap copies the row into ShelfChoice::CurrentData, then opens a window that confirms,
 * buys and calls ChangeShopData to show the gain. Value packs have no such window: BtnOfBuyGift
 * buys at once and redraws the list when the purchase calls back.
 */
#include "ui/shop/shelf_pages.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/shops.h"
#include "economy/purchases/pay_manager.h"
#include "engine/ui/gold_button.h"
#include "engine/world/pose.h"
#include "framework/core/m_debug.h"
#include "inventory/goods_look.h"
#include "inventory/grants/gains.h"
#include "inventory/pay.h"
#include "inventory/support_offer.h"
#include "shell/hub/displays.h"
#include "ui/kit/kit.h"
#include "ui/shop/w_shop_manager.h"
#include "windows/ui_manager_base.h"
#include <algorithm>

COMPONENT(GoodUI)
COMPONENT(AllCommodityManager)
COMPONENT(aLLGloryMallManager)
COMPONENT(_ItemAllValue)
COMPONENT(AllValuePromotionUI)
WINDOW(MackSureBuyGodManager, MackSureBuyGod_Window)
WINDOW(MakeSureBuyHorner, MakeSureBuyHorner_Window)

void GoodUI::show(const ShopData &row, int currency, bool isBest, const std::string &left, bool isSoldOut)
{
    shine->setActive(isBest);
    // The best piece gets the bright button only if the player can pay for it; its shine does not
    // depend on that.
    goodPrice->get<Image>()->setSprite(isBest && canPay({{currency, row.Price}}) ? "button-main" : "button");
    goodIcon->show(row.GoodsID);
    goodIcon->setGrey(isSoldOut);
    goodName->set(GoodsLook::named(row.GoodsID, row.Num));
    canBuyNum->set(left);
    canBuyNum->setVisible(!left.empty());
    goodPrice->show(currency, row.Price);
    goodPrice->setVisible(!isSoldOut);
    HaveBuyGood->setActive(isSoldOut);
}

static std::string buysLeftText(std::optional<int> left, bool isDaily)
{
    // No limit gives an empty text, and a negative rest is shown as 0.
    return left ? text(isDaily ? "rvo_156" : "rvo_157") + ": " + toText(std::max(0, *left)) : "";
}

static void ChangeShopData(const ShopData &bought, int times)
{
    if (const auto shop = WShopManager::Instance())
        shop->ChoiceShop(shop->CurShopIndex);
    // A row of 5 pieces bought 3 times is shown as a gain of 15.
    GainedGoods::SetGetWindowUI(bought.GoodsID, bought.Num * times);
}

// The rarest of those in sight is the shelf's best piece.
static auto bestOf(const auto &rows)
{
    constexpr int inSight = 6;
    return rarestOf(rows, &ShopData::GoodsID, inSight);
}

// --- Limited goods

void AllCommodityManager::shown()
{
    // A place on the shelf, not an id: it is compared with the slot of each cell.
    const auto best = bestOf(LimitedGoodDataList());
    LimitedGoodList->fill<GoodUI>(LimitedGoodDataList(), [=, this](GoodUI &cell, const auto &row, int slot) {
        cell.show(*row, currencyOf(*row), slot == best, buysLeftText(buysLeft(*row), row->BuyMaxDaily != -1),
                  MaxBuyNum(*row));
    });
}

void AllCommodityManager::ClickBuyGod(int slot)
{
    const auto row = LimitedGoodDataList().at(size_t(slot));
    // Answers whether the row is sold out, whatever its name suggests; shown() passes the same
    // call to the cell as isSoldOut.
    if (MaxBuyNum(*row))
        return toast("rvo_154");
    // A copy of the row, so the window does not depend on the list it came from.
    ShelfChoice::CurrentData = *row;
    UIManagerBase::Instances->OpenPanel(PanelName::MackSureBuyGod_Window);
}

void MackSureBuyGodManager::_OnEnable()
{
    const int currency = LimitedGoods::currencyOf(CurrentData);
    goods->show(CurrentData.GoodsID, CurrentData.Num);
    godPrice->show(currency, CurrentData.Price);
    makeSureBuy->set(toText(CurrentData.Price) + " " + GoodsLook::of(currency).name);
}

void MackSureBuyGodManager::_OnDisable()
{
    SupportOffer::endVisit();
}

void MackSureBuyGodManager::ClickBtnSure()
{
    // A purchase that fails leaves the window open with the same choice.
    if (!LimitedGoods::buy(CurrentData))
        return;
    HidePanelSelf();
    ChangeShopData(CurrentData, 1);
}

void MackSureBuyGodManager::ClickBtnCancel()
{
    MDebug::Log("取消购买当前物品");
    HidePanelSelf();
}

// --- Goods without limits

void aLLGloryMallManager::shown()
{
    const auto best = bestOf(GloryMallDataList());
    GloryMallList->fill<GoodUI>(GloryMallDataList(), [=](GoodUI &cell, const auto &row, int slot) {
        // Without the last two arguments the cell hides its count and never looks sold out.
        cell.show(*row, row->PriceType, slot == best);
    });
}

void aLLGloryMallManager::ClickBuyGloryMallGood(int slot)
{
    ShelfChoice::CurrentData = *GloryMallDataList().at(size_t(slot));
    UIManagerBase::Instances->OpenPanel(PanelName::MakeSureBuyHorner_Window);
}

void MakeSureBuyHorner::_OnEnable()
{
    // New items can change whether the price can be paid, so it is worked out again.
    whileShown(ItemsManager::onAddItems, [this] { RefreshUI(); });
    // Opens at 1, but 0 can still be picked; ClickBtnSure turns that down.
    buyTimes->setRange(0, PlainShelf::mostAtOnce);
    buyTimes->set(1);
    RefreshUI();
}

void MakeSureBuyHorner::_OnDisable()
{
    SupportOffer::endVisit();
}

void MakeSureBuyHorner::RefreshUI()
{
    // Goods and price grow together: 10 pieces for 30, taken 3 times, show as 30 pieces for 90.
    goods->show(CurrentData.GoodsID, CurrentData.Num * buyTimes->value());
    const int currency = CurrentData.PriceType, price = CurrentData.Price * buyTimes->value();
    allPrice->showWords(text("rvo_136") + ": " + toText(price) + " " + GoodsLook::of(currency).name, {},
                        !canPay({{currency, price}}));
}

void MakeSureBuyHorner::ClickBtnSure()
{
    if (buyTimes->value() < 1)
        return toast("rvo_285");
    if (!PlainShelf::buy(CurrentData, buyTimes->value()))
        return;
    HidePanelSelf();
    // The picker is read once more after the window has closed, so closing must not reset it.
    ChangeShopData(CurrentData, buyTimes->value());
}

void MakeSureBuyHorner::ClickBtnCancel()
{
    MDebug::Log("取消购买当前物品");
    HidePanelSelf();
}

// --- Value packs

void _ItemAllValue::show(int pack)
{
    using Packs = AllValuePromotionManager;
    const std::optional<int> buysLeft = Packs::buysLeft(pack);
    // A pack without a limit counts as 1 and stays in sight; one with nothing left is hidden.
    // RefreshUI reads this state right after show().
    object().setActive(buysLeft.value_or(1) > 0);

    const GiftBoxData &box = Packs::box(pack);
    const Packs::Goods contents = Packs::goodsOf(pack);
    describ->set(box.LInfo());
    left->set(buysLeftText(buysLeft, !Packs::hasTotalLimit(pack)));
    // Every pack needs at least one item: at(0) throws otherwise, and the list below starts from
    // the second.
    const GoodsInfo &best = contents.at(0);
    picture->show(best.Type);
    // If the id is a hero's, the model takes the place of the picture.
    const auto wearer = DataManager::Roles.find(best.Type);
    picture->object().setActive(!wearer);
    figure->object().setActive(bool(wearer));
    if (wearer) {
        figure->show(HubDisplays::GetRoleModel(wearer->RoleModel));
        figure->feel(Mood::Happy);
    }
    name->set(GoodsLook::named(best.Type, best.Num));
    goods->showGoods(Packs::Goods(contents.begin() + 1, contents.end()));
    goods->object().setActive(contents.size() > 1);
    if (Packs::isForMoney(pack))
        price->showWords(PayManager::priceOf(box.ID));
    else
        price->show(Currencies::Diamond, int(box.Price));
}

void AllValuePromotionUI::shown()
{
    RefreshUI();
    // Started after RefreshUI, since the list needs its packs before it can scroll to one.
    start(showSought());
}

Routine AllValuePromotionUI::showSought()
{
    co_await seconds(0); // until the packs have their places
    // A negative index becomes 0, which reveals the first pack.
    ShopListUI->reveal(std::max(0, AllValuePromotionManager::packWith(ShopPage::sought)));
}

void AllValuePromotionUI::RefreshUI()
{
    bool isFirst = true; // which the shop recommends
    ShopListUI->fill<_ItemAllValue>(
        size_t(AllValuePromotionManager::MaxShopCount()), [&](_ItemAllValue &cell, int pack) {
            cell.show(pack);
            // The exchange runs only for a visible cell, so hidden packs do not use up the mark.
            // With packs 0 and 1 sold out, pack 2 gets it.
            const bool isBest = cell.object().isActive() && std::exchange(isFirst, false);
            cell.First->setActive(isBest);
            if (isBest)
                cell.Buy->means = GoldButton::Best;
        });
}

void AllValuePromotionUI::BtnOfBuyGift(int pack)
{
    // The page may be gone when the purchase ends, so the callback holds a Ref and tests it before
    // redrawing.
    AllValuePromotionManager::buy(pack, [page = Ref(*this)] {
        if (page)
            page->RefreshUI();
    });
}
