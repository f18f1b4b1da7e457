/*
 * Handles a shortage of summoning stones and previews what a summon may bring. The shortage window
 * hands the stone and the number on to the purchase window, which stays open after buying. The
 * preview groups its heroes by rank and leads on to the odds. All three take their input from
 * static arguments that are read in _OnEnable, so these have to be set before a window opens.
 */
#include "ui/shop/stone_windows.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "inventory/goods_look.h"
#include "inventory/grants/gains.h"
#include "inventory/pay.h"
#include "inventory/window_pages.h"
#include "shell/hub/displays.h"
#include "ui/kit/kit.h"
#include "windows/ui_manager_base.h"
#include <algorithm>
#include <map>

COMPONENT(PreviewHero)
COMPONENT(PreviewRank)
WINDOW(NoEnoughStoneWindow, NoEnoughStone_Window)
WINDOW(BuyLightStoneWindow, BuyLigthStone_Window)
WINDOW(PreviewWindow, Preview_Window)

void StoneShortageArgs::open(int stone, int needed)
{
    OnShow(stone, needed);
    UIManagerBase::Instances->OpenPanel(PanelName::NoEnoughStone_Window);
}

void NoEnoughStoneWindow::_OnEnable()
{
    stone->show(stoneId);
    stone->about->hide(); // the question is enough
    // With 10 needed and 4 held, 6 are lacking. With 12 held the result is -2 and the line stays
    // hidden.
    const int64_t lacking = needNum - ItemsManager::Instances().GetItems(stoneId);
    missing->setVisible(needNum > 1 && lacking > 0); // some ask for a single one though they need ten
    missing->set(text("events_missing", lacking));
}

void NoEnoughStoneWindow::BtnOfGoBuyStone()
{
    HidePanelSelf();
    StonePurchaseArgs::OnShow(stoneId, needNum);
    ShowPanel(PanelName::BuyLigthStone_Window);
}

void BuyLightStoneWindow::_OnEnable()
{
    whileShown(ItemsManager::onAddItems, [this] { RefreshUI(); });
    showBuyNum->setRange(0, MAX_BUY_NUM);
    showBuyNum->set(wantBuyNum);
    RefreshUI();
}

void BuyLightStoneWindow::RefreshUI()
{
    // The opener's number only seeds the picker; from here on wantBuyNum follows it, so
    // BtnOfSureBuy buys what the window shows.
    wantBuyNum = showBuyNum->value();
    const int price = wantBuyNum * priceOf(stoneId);
    stone->show(stoneId, wantBuyNum);
    showTotalPrice->showWords(text("rvo_136") + ": " + toText(price), GoodsLook::of(Currencies::Diamond).icon,
                              !canPay({{Currencies::Diamond, price}}));
}

void BuyLightStoneWindow::BtnOfSureBuy()
{
    if (wantBuyNum < 1)
        return toast("rvo_285");
    if (!buy(stoneId, wantBuyNum))
        return;
    // Has to come before the reset, because RefreshUI sets wantBuyNum to 0 as well.
    GainedGoods::SetGetWindowUI(stoneId, wantBuyNum, 1);
    showBuyNum->set(0); // who taps on after "Thank you" buys no more of them
    RefreshUI();
}

// Ten summons draw from the shown pool, and those for the rare stone from a second one that is part of it.
static int certainOf(const std::vector<int> &shown, const GiftData &bag)
{
    // An empty second pool counts as shown, since all_of is true for no elements.
    const bool isSecondShown =
        std::ranges::all_of(bag.GoodID_2, [&](int id) { return std::ranges::count(shown, id) > 0; });
    // If GoodNum_3 is 9 and GoodNum_2 is 1, the result is 10 when the whole second pool is among
    // the shown heroes, and 9 otherwise.
    return bag.GoodNum_3 + (isSecondShown ? bag.GoodNum_2 : 0);
}

void PreviewWindow::_OnEnable()
{
    if (const auto pack = DataManager::GiftBags.find(curId))
        note->set(text("summon_preview_note", certainOf(iconId, *pack)));
    std::map<int, std::vector<int>, std::greater<>> ranks; // the rarest first
    for (const int id : iconId)
        ranks[GoodsLook::of(id).quality].push_back(id);
    const auto rankName = [](int rank) { return text("odds_rank_" + toText(rank)); };
    // Takes the highest rank out of the map, so the grid below lists only the others. With no
    // heroes the node is empty, and both title and list stay blank.
    const auto first = ranks.empty() ? decltype(ranks)::node_type() : ranks.extract(ranks.begin());
    bestRank->set(first ? rankName(first.key()) : "");
    best->fill<PreviewHero>(first ? first.mapped() : std::vector<int>(), [](PreviewHero &hero, int id) {
        if (const auto row = DataManager::Roles.find(id))
            hero.stand->show(HubDisplays::GetRoleModel(row->RoleModel));
        // The number is added only from two upwards, so a single hero has no "×1".
        hero.heroName->set(GoodsLook::of(id).name + (num > 1 ? " ×" + toText(num) : ""));
    });
    gridList->fill<PreviewRank>(ranks, [&](PreviewRank &rank, const auto &each) {
        rank.rankName->set(rankName(each.first));
        rank.heroes->fill<ItemCell>(each.second,
                                    [](ItemCell &cell, int id) { cell.show(id, num > 1 ? num : 0); });
        rank.heroes->flyIn();
    });
}

void PreviewWindow::ShowRateWindow(int id)
{
    // RateShowWindow loads its tables by this id as it opens, so it is set before the jump.
    RateShowPage::curId = id;
    InterfaceJump(PanelName::RateShow_Window);
}
