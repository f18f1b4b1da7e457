#include "ui/shop/stone_windows.h"
#include "inventory/grants/gains.h"
#include "inventory/window_pages.h"
#include "ui/kit/kit.h"
#include "windows/ui_manager_base.h"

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
    const int lacking = needNum - ItemsManager::Instances().GetItems(stoneId);
    stone->show(stoneId);
    stone->held->setVisible(lacking > 0); // the draws that take ten name only one
    stone->held->set(text("summon_lacking", lacking));
}

void NoEnoughStoneWindow::BtnOfGoBuyStone()
{
    HidePanelSelf();
    StonePurchaseArgs::OnShow(stoneId, needNum);
    ShowPanel(PanelName::BuyLigthStone_Window);
}

void BuyLightStoneWindow::_OnEnable()
{
    showBuyNum->setRange(1, MAX_BUY_NUM);
    showBuyNum->set(wantBuyNum);
    RefreshUI();
}

void BuyLightStoneWindow::RefreshUI()
{
    wantBuyNum = showBuyNum->value();
    stone->show(stoneId, wantBuyNum);
    stone->about->set(text("summon_buys", wantBuyNum));
    showTotalPrice->show(Currencies::Diamond, wantBuyNum * priceOf(stoneId));
}

void BuyLightStoneWindow::BtnOfSureBuy()
{
    if (buy(stoneId, wantBuyNum))
        GainedGoods::SetGetWindowUI(stoneId, wantBuyNum, 1);
}

void PreviewWindow::_OnEnable()
{
    gridList->fill<ItemCell>(iconId, [](ItemCell &cell, int id) { cell.show(id, num > 1 ? num : 0); });
    gridList->flyIn();
}

void PreviewWindow::ShowRateWindow(int id)
{
    RateShowPage::curId = id;
    InterfaceJump(PanelName::RateShow_Window);
}
