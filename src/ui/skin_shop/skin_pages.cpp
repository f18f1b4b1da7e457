/*
 * Fills the pages of the skin shop and passes their buttons on to the sale, draw and month card
 * classes they inherit from. Whole skins and fragments are redrawn by refresh() after a change,
 * while the call and the month card follow their state in frame(). A skin is bought on the spot,
 * fragments go through the confirmation window, a call ends in the SummonShow of the shop window,
 * and the month card depends on an answer from the store that may come late.
 */
#include "ui/skin_shop/skin_pages.h"
#include "data/clock/periods.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "economy/offers/offers.h"
#include "engine/core/draws.h"
#include "framework/core/m_debug.h"
#include "inventory/goods_look.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/window_pages.h"
#include "shell/hub/scene_changes.h"
#include "ui/heroes/hero_args.h"
#include "ui/kit/kit.h"
#include "ui/shop/shop_args.h"
#include "windows/page_jumps.h"
#include "windows/ui_manager_base.h"

COMPONENT(SkinItem)
COMPONENT(SkinShopPucharseSkin)
COMPONENT(SkinShopPurchaseDebris)
COMPONENT(SkinShopCall)
COMPONENT(SkinShopMonthCard)

void SkinItem::show(const HeroData &skin, int price, bool isGone)
{
    SkinName->set(skin.LBackIcon());
    HeroName->set(skin.LRoleName());
    SkinPrice->show(Currencies::Diamond, price);
    SkinPrice->setVisible(!isGone);
    AllPurchased->setActive(isGone);
}

// Walks the hero table for the row whose SkinDebris is this item. It never returns null: an
// unknown item gives an empty HeroData, so callers dereference the result without a check.
static std::shared_ptr<const HeroData> skinOfFragment(int item)
{
    for (const auto &[id, row] : DataManager::Roles)
        if (row->SkinDebris == item)
            return row;
    return std::make_shared<HeroData>();
}

// --- Whole skins

void SkinShopPucharseSkin::shown()
{
    // refresh() reads the chosen tab, so the remembered one has to be put back first.
    SelectMenus->choose(menu);
    refresh();
}

void SkinShopPucharseSkin::refresh()
{
    listed = offered(SelectMenus->chosen() == 1);
    // A remembered skin that is not in this list gives way to the first one, and an empty list
    // leaves 0. OnClickSelectMenu() relies on this when it sets chosen to 0.
    if (!std::ranges::count(listed, chosen))
        chosen = listed.empty() ? 0 : listed.front();
    SkinItemList->fill<SkinItem>(listed, [this](SkinItem &cell, int skin) {
        const HeroData &row = *DataManager::Roles.at(skin);
        cell.show(row, priceOf(skin), isOwned(skin));
        cell.HeadImage->show({row.RoleIcon, "", row.SkinRarity + 1});
        cell.HeadImage->setChosen(skin == chosen);
    });
    UpdatePreviewSkin(chosen);
}

void SkinShopPucharseSkin::UpdatePreviewSkin(int skin)
{
    static constexpr const char *attributeStr[] = {"mzu_2", "mzu_3", "mzu_4"};
    const auto row = DataManager::Roles.find(skin);
    Model->show(skin);
    // Rarities 2, 3 and 4 take the three texts in turn. Lower ones are held at the first and
    // higher ones at the last: rarity 5 gives 3, clamped to 2.
    BattleAttribute->set(row ? text(attributeStr[std::clamp(row->SkinRarity - 2, 0, 2)]) : "");
    PurchaseBtn->show(Currencies::Diamond, priceOf(skin));
    // The row is null when nothing is listed, and each of these then stays hidden. The parent of
    // PlayBtn is switched, so whatever stands beside the button goes with it.
    PlayBtn->parent()->setActive(row && !isOwned(skin));
    OwnedGo->setActive(row && isOwned(skin));
    // This asks whether the roster entry is owned, which is a separate matter from owning the
    // skin.
    Wear->setActive(row && HeroRoster::Instance().FindRoleInRolelist(*row)->isOwn);
}

void SkinShopPucharseSkin::OnClickSelectMenu()
{
    menu = SelectMenus->chosen();
    chosen = 0;
    refresh();
}

void SkinShopPucharseSkin::OnClickSkinItem(int index)
{
    // The index is a place in the list that filled the cells, so listed must not change without a
    // refresh().
    chosen = listed.at(size_t(index));
    refresh();
}

void SkinShopPucharseSkin::OnClickPurchaseSkin()
{
    if (buy(chosen))
        toast("kqe_294");
    // Runs after a failed purchase too, so the page shows the present state either way.
    refresh();
}

void SkinShopPucharseSkin::OnClickShowSkill()
{
    SendPageJumpManager::SendPageJump("试玩场景");
    SceneChanges::EnterSkillShow(*HeroRows::FindRole(chosen), int(PanelName::SkinShopPanel));
}

void SkinShopPucharseSkin::OnClickWear()
{
    // The arguments go in before the panel opens, so that it finds the hero and the skin already
    // set.
    HerosPanelArgs::role = HeroRoster::Instance().FindRoleInRolelist(*DataManager::Roles.at(chosen));
    HerosPanelArgs::skinToWear = chosen;
    UIManagerBase::Instances->OpenPanel(PanelName::HerosPanel);
}

// --- Fragments

void SkinShopPurchaseDebris::shown()
{
    // The click handlers here do not redraw the page themselves; this listener does it for as long
    // as the page is shown, and hidden() takes it away again.
    changed.listen(*this, [this] { refresh(); });
    refresh();
}

void SkinShopPurchaseDebris::hidden()
{
    changed.forget(*this);
    // Otherwise a mask left open would still be there on the next visit.
    Mask->setActive(false);
}

void SkinShopPurchaseDebris::refresh()
{
    SkinDebrisItemList->fill<SkinItem>(GetDailyGoodsData(), [](SkinItem &cell, const ShopData &offer) {
        cell.show(*skinOfFragment(offer.GoodsID), offer.Price, offer.BuyMaxDaily < 1);
        cell.HeadImage->show(offer.GoodsID, offer.Num);
    });
    legendCountDown->runUntil(periods::nextDay());

    // Without a legend the page shows the draw of a discount; with one it shows the sale. The two
    // never appear together.
    const std::optional<ShopData> legend = CurrentLegendDebris();
    DiscountGo->setActive(!legend);
    SellSkinDebrisGo->setActive(legend.has_value());
    if (legend)
        ShowDiscountDebrisUI(*legend);
}

void SkinShopPurchaseDebris::ShowDiscountDebrisUI(const ShopData &legend)
{
    // Rounded, because a fraction such as 0.7 may come out just under 7 when multiplied. With 0.7
    // the text gets 30 and 7: thirty percent off, or seven tenths of the price.
    const int tenths = int(std::lround(DebrisDiscount() * 10));
    for (const Ref<Text> &label : {DiscountText, ShowDiscountText})
        label->set(text("skin_discount", 100 - 10 * tenths, tenths));
    for (const Ref<SkinPreview> &preview : {Model, drawnModel})
        preview->show(skinOfFragment(legend.GoodsID)->RoleID);
    // A factor of 1 gives the price before the discount.
    fullPrice->set(priceOf(legend, 1));
    DebrisCount->set(text("qy_skin_01") + ": " + toText(legend.Num));
    SellPrice->show(Currencies::Diamond, priceOf(legend, DebrisDiscount()));
    SellPrice->object().parent()->setActive(!isLegendBought());
    alreadyPurchaseGo->setActive(isLegendBought());
    MDebug::LogError("Daily_Purchase_Times:" + toText(int(isLegendBought())));
    // With no redraw price the 0 is only a filler, as the next line hides it.
    ResetPrice->show(Currencies::Diamond, redrawPrice().value_or(0));
    ResetPrice->setVisible(redrawPrice().has_value());
}

static void confirmFragments(const ShopData &offer)
{
    // Any answer but zero turns the offer away with a toast, and the confirmation does not open.
    if (SkinFragments::MaxBuyNum(offer))
        return toast("qy_skin_04");
    PurchaseConfirmArgs::OnShow(offer, {});
    UIManagerBase::Instances->OpenPanel(PanelName::PurchaseConfirm_Window);
}

void SkinShopPurchaseDebris::OnClickSkinItem(int index)
{
    // The offers are asked for again, so the index fits only while they keep the order in which
    // refresh() drew them.
    confirmFragments(GetDailyGoodsData().at(size_t(index)));
}

void SkinShopPurchaseDebris::OnClickPurchaseLegendDebris()
{
    // Set before the window opens, because the confirmation works out its price from this.
    PurchaseConfirmArgs::Discount = DebrisDiscount();
    // value() throws when there is no legend, so this button belongs to the sale that refresh()
    // shows only when there is one.
    confirmFragments(CurrentLegendDebris().value());
}

void SkinShopPurchaseDebris::SetSpecialUIAdapte()
{
    drawDiscountText->setFontSize(20);
}

void SkinShopPurchaseDebris::SetNormalUIAdapte()
{
    drawDiscountText->setFontSize(33);
}

void SkinShopPurchaseDebris::OnClickExtractDiscount()
{
    // The mask comes up only if the draw took place.
    Mask->setActive(drawFree());
}

void SkinShopPurchaseDebris::OnClickResetDebrisDiscount()
{
    if (!redraw())
        return;
    Mask->setActive(true);
    toast("qy_skin_02");
}

void SkinShopPurchaseDebris::OnClickConfirm()
{
    Mask->setActive(false);
}

// --- The call

void SkinShopCall::shown()
{
    stones->showOwned(stone);
    ten->show(stone, 10);
    // Called once by hand so that prices and texts are right before the first tick.
    frame();
    start(showPrizes());
}

void SkinShopCall::frame()
{
    // A free call shows words in place of its price.
    isFree() ? one->showWords(text("qy_skin_19")) : one->show(stone, 1);
    nextFreeText->runUntil(periods::nextDay());
    nextFreeText->setVisible(!isFree());
    remainNumText->set(text("qy_skin_18") + ": x" + toText(remainNum()));
}

Routine SkinShopCall::showPrizes()
{
    for (;;) {
        // A copy of the pool, taken anew each round, so the erasing below does not use it up.
        std::vector<int> pool = showPool();
        showcase->fill<SkinPreview>(std::min<size_t>(3, pool.size()), [&](SkinPreview &place, int) {
            // What is drawn is erased, so no entry fills two places at once. A pool of two fills
            // two places, not three.
            const auto drawn = pool.begin() + Draws::below(0, int(pool.size()));
            place.show(skinOfFragment(*drawn)->RoleID);
            pool.erase(drawn);
        });
        showcase->flyIn();
        co_await seconds(5);
    }
}

void SkinShopCall::callWithShow(bool isTen)
{
    const Ref<SummonShow> show = SkinShopManager::Instance()->summonShow;
    // Checked before the call, so that a tap during a show neither draws again nor replaces the
    // results being shown.
    if (show->isShown())
        return;
    const auto tellWhatIsShort = [] { StoneShortageArgs::open(stone, 1); };
    // An empty answer means nothing was drawn, and play() must not be given an empty list.
    if (auto drawn = SkinCall::call(isTen, tellWhatIsShort); !drawn.empty())
        show->play(stone, std::move(drawn));
}

void SkinShopCall::BtnOfShowProbability()
{
    MDebug::LogError("显示概率");
    RateShowPage::curId = 12;
    UIManagerBase::Instances->OpenPanel(PanelName::RateShow_Window);
}

// --- The month card

void SkinShopMonthCard::created()
{
    TimeDataManager::newDay.listen(*this, [this] { // the last one may have been the card's last
        // A hidden page need not ask, since shown() asks when it returns.
        if (isShown())
            askStore();
    });
}

void SkinShopMonthCard::shown()
{
    buyButton->showWords(Offers::of(payItem).price());
    SelectItem(selected);
    askStore();
}

void SkinShopMonthCard::askStore()
{
    // Forgets the old answer, so until the new one comes the page shows waiting and neither of its
    // buttons.
    runs.reset();
    askWhetherItRuns([page = Ref(*this)](bool isValid) {
        // The answer may come after the page is gone, so the reference is tested before it is
        // used.
        if (page)
            page->runs = isValid;
    });
    frame();
}

void SkinShopMonthCard::frame()
{
    const std::optional<DateTime> end = keptEnd();
    // An empty answer also compares unequal to true. So none shows waiting, false shows the
    // purchase, and true shows either the claim or the mark that today's was taken.
    const bool isRunning = runs == true;
    waiting->setActive(!runs);
    buyButton->object().parent()->setActive(runs && !isRunning);
    getButton->setActive(isRunning && !todayGot());
    yetGet->setActive(isRunning && todayGot());
    // An empty end compares as earlier than any time, so hasEnd is false then and the end is not
    // read below.
    const bool hasEnd = end > TimeDataManager::NowTime(); // the store may know of a longer one
    remainTime->setVisible(isRunning && hasEnd);
    if (hasEnd)
        remainTime->runUntil(*end);
}

void SkinShopMonthCard::SelectItem(int id)
{
    auto showPool = DataManager::GetMonthCardDataByType(1);
    // Places are counted after this filter. With qualities 3, 4, 4 in the table, id 0 is the
    // second row.
    std::erase_if(showPool, [](const auto &row) { return row->Quality != 4; });
    selected = id;
    itemList->fill<ItemCell>(showPool, [=](ItemCell &cell, const auto &row, int place) {
        cell.show(row->ItemID);
        cell.setChosen(place == id);
    });
    // at() throws for a place outside the filtered list, an empty one included.
    modelParent->show(showPool.at(size_t(id))->HeroId);
}

void SkinShopMonthCard::BtnOfBuy()
{
    sellOffer(Offers::of(payItem), [page = Ref(*this)](const OfferReceipt &) {
        // A receipt is proof enough; the store is not asked again, and frame() brings up the
        // claim.
        if (page)
            page->runs = true;
    });
}

void SkinShopMonthCard::BtnOfOpenSelect()
{
    UIManagerBase::Instances->OpenPanel(PanelName::SkinShopMonthCardSelect_Window);
}
