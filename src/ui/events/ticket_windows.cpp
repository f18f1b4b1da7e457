// The pop-ups that serve all games of chance: their tickets and prizes.
#include "inventory/goods_look.h"
#include "ui/events/ticket_args.h"
#include "ui/kit/kit.h"
#include "windows/base_panel.h"

class BuyXiaoJianDaoWindow final : public BasePanel<BuyXiaoJianDaoWindow>, public TicketSale {
public:
    Ref<ItemCell> stoneImage;
    Ref<Text> stoneNameTxt;
    Ref<AmountPicker> showBuyNum;
    Ref<Cost> showTotalPrice;
    FIELDS(stoneImage, stoneNameTxt, showBuyNum, showTotalPrice)

    void _OnEnable() override
    {
        showBuyNum->setRange(0, MAX_BUY_NUM);
        showBuyNum->set(wantBuyNum);
        Refresh();
    }
    void Refresh()
    {
        wantBuyNum = showBuyNum->value();
        stoneImage->show(itemId);
        stoneNameTxt->set(GoodsLook::of(itemId).name + "<color=#ECB50F> x" + toText(wantBuyNum) + "</color>");
        showTotalPrice->show(Currencies::Diamond, price * wantBuyNum);
    }
    void BtnOfSureBuy() { buy(); }
    OPERATIONS(Refresh, BtnOfSureBuy)
};
WINDOW(BuyXiaoJianDaoWindow, BuyXiaoJianDao_Window)

class NoEnoughXJDWindow final : public BasePanel<NoEnoughXJDWindow> {
public:
    Ref<ItemCell> stoneImage;
    FIELDS(stoneImage)

    void _OnEnable() override { stoneImage->showNeed(TicketSale::itemId, TicketSale::wantBuyNum); }
    void BtnOfGoBuyStone()
    {
        HidePanelSelf();
        UIManagerBase::Instances->OpenPanel(PanelName::BuyXiaoJianDao_Window);
    }
    OPERATIONS(BtnOfGoBuyStone)
};
WINDOW(NoEnoughXJDWindow, NoEnoughXJD_Window)

class FuDaiPreviewWindow final : public BasePanel<FuDaiPreviewWindow>, public FuDaiPreviewArgs {
public:
    Ref<CellList> gridList;
    FIELDS(gridList)

    void _OnEnable() override
    {
        gridList->fill<ItemCell>(iconId, [](ItemCell &cell, int id) { cell.show(id); });
    }
};
WINDOW(FuDaiPreviewWindow, FuDaiPreview_Window)
